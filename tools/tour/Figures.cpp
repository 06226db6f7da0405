// A hero in all facings and actions, and the clips with packs of their own.

#include "game/core/Resources.h"
#include "game/ui/DisplayAvatarClip.h"
#include "game/ui/Effects.h"
#include "game/ui/Placing.h"
#include "tools/tour/Catalogue.h"

namespace {

// Lays out figures and effects on catalogue sheets and takes a picture of each sheet. Both parts
// load their packs first, fill a sheet by fixed steps across and down, let some time pass so that
// the clips are in motion, and remove the sheet afterwards. name writes the captions for both, and
// stand places the figures of this hero.
constexpr auto HERO = "GuanYu";

void name(Catalogue& sheet, const std::string& text, Point middle) {
  constexpr float WIDTH = 120;
  // Starts half a width to the left, so centred text has its middle at middle.x: for 70 the label
  // reaches from 10 to 130.
  auto& label = sheet.put<Label>({middle.x - WIDTH / 2, middle.y}, text,
                                 TextStyle{.size = 11, .color = Catalogue::INK});
  label.align(Align::Center);
  label.width(WIDTH);
}

// The figure belongs to the node it is added to, so the reference is good only until that sheet is
// removed.
DisplayAvatarClip& stand(Node& on, const std::string& hero, int face, Point at) {
  auto& figure = on.add<DisplayAvatarClip>(hero, face);
  figure.position(at.x, at.y);
  figure.runOn(stage().clock());
  return figure;
}

void showFacings(Catalogue& sheet) {
  Point at{70, 105};
  // The names must follow the numbers of the facings, because face simply counts up from FACE_UP.
  // The eight figures stand from x 70 to 728.
  for (int face = FACE_UP; const char* facing : {"上", "右上", "右", "右下", "下", "左下", "左", "左上"}) {
    stand(sheet, HERO, face++, at);
    name(sheet, facing, {at.x, at.y + 28});
    at.x += 94;
  }
}

void showActions(Catalogue& sheet, int face) {
  // The return type is written out because a plain auto would return a copy instead of the figure
  // on the sheet.
  auto figure = [&](int column, float y, const std::string& action) -> DisplayAvatarClip& {
    Point at{90.f + 145.f * static_cast<float>(column), y};
    name(sheet, action, {at.x, at.y + 28});
    return stand(sheet, HERO, face, at);
  };
  figure(0, 235, "站立").hold();
  figure(1, 235, "闪移").move();
  figure(2, 235, "奔跑").attack(6);
  figure(3, 235, "受击").attacked();
  figure(4, 235, "阵亡").die();
  // Blows count from 1 and columns from 0, so blow 5 stands in column 4, at x 670.
  for (int blow = 1; blow <= 5; ++blow) figure(blow - 1, 360, "招式" + std::to_string(blow)).attack(blow);
}

const TourPart figures(1, [](Tour& tour) {
  std::vector<std::string> packs;
  for (int face = FACE_UP; face <= FACE_DOWN; ++face) packs.push_back(avatarPack(HERO, face));
  tour.load(packs);
  for (auto [face, picture] :
       {std::pair{FACE_UP_LEFT, "001-figure-up-left"}, {FACE_DOWN_RIGHT, "001-figure-down-right"}}) {
    Catalogue& sheet = openCatalogue(tour, "武将");
    showFacings(sheet);
    showActions(sheet, face);
    tour.pass(500ms);
    tour.picture(picture);
    sheet.remove();
  }
});

const TourPart effects(2, [](Tour& tour) {
  std::vector<std::string> packs;
  for (const char* blow :
       {"SKTDaoGuang", "SKTZhan", "SKTHuoQiu", "SKTLeiDian", "SKTZhiYu", "SKTHuoLong", "SKTQingLong",
        "SKTJianYu", "SKTXiangTa", "SKTFuZhou", "BUFFNuing", "BUFFFaShuHuDun", "BUFFZhongDu", "BUFFXuanYun"})
    packs.push_back(battleMovie(blow));
  for (const char* other : {"BiaoCheLV5", "FanPai", "XYYDice", "UpStarMovieTwo"})
    packs.push_back(movie(other));
  tour.load(packs);

  Catalogue& sheet = openCatalogue(tour, "特效");
  constexpr int COLUMNS = 6;
  for (int i = 0; const std::string& pack : packs) {
    // Whole division gives the row and the remainder the column: pack 13 stands in column 1 of row
    // 2, at 214, 354.
    Point middle{90.f + 124.f * static_cast<float>(i % COLUMNS),
                 110.f + 122.f * static_cast<float>(i / COLUMNS)};
    Clip& clip = addEffect(sheet.body, pack);
    // Shrinks a clip to fit 118 by 90 but never enlarges it: one of 236 by 90 is halved. Scaling
    // comes before centring, so the final size is what gets centred.
    clip.scale(std::min({1.f, 118 / clip.width(), 90 / clip.height()}));
    centerAt(clip, middle);
    name(sheet, pack, {middle.x, middle.y + 46});
    ++i;
  }
  tour.pass(400ms);
  tour.picture("002-effects");
  sheet.remove();
});

}  // namespace
