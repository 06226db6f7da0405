// The pictures by themselves: one hero in all his facings and actions, an army on each side of a battlefield,
// the parts that screens are made of, and a map that is dragged to its edge.

#include "game/app/Tour.h"
#include "game/core/Resources.h"
#include "game/ui/DisplayAvatarClip.h"
#include "game/ui/DisplayImageLoader.h"
#include "game/ui/DragScrollSprite.h"
#include "game/ui/Effects.h"
#include "game/ui/Parts.h"

namespace {

// Covers the whole stage, so nothing beneath gets into the picture. Whoever asks for a scene
// removes it when done.
Node& newScene() { return stage().root().add<Fill>(stage().width(), stage().height(), 0x2A3A4A); }

// Returns when the names are loaded, so the caller can use the pictures at once. The wait also
// keeps the local flag alive until the callback has set it.
void loadAll(Tour& tour, Node& scene, const std::vector<std::string>& names) {
  bool loaded = false;
  load(scene, names, [&](auto&) { loaded = true; });
  tour.waitFor("the pictures", [&] { return loaded; });
}

// The figures run on the stage's clock, so they move together as the tour lets time pass.
DisplayAvatarClip& addFigure(Node& scene, const std::string& hero, int face, Point place) {
  auto& figure = scene.add<DisplayAvatarClip>(hero, face);
  figure.position(place.x, place.y);
  figure.runOn(stage().clock());
  return figure;
}

void showFacings(Tour& tour) {
  Node& scene = newScene();
  std::vector<std::string> packs;
  // Packs are asked for up to FACE_DOWN. The row below goes on to FACE_UP_LEFT, so the later
  // facings have to make do with these packs.
  for (int face = FACE_UP; face <= FACE_DOWN; ++face) packs.push_back(avatarPack("GuanYu", face));
  loadAll(tour, scene, packs);
  // 90 apart: number 1 stands at x 85, number 2 at 175.
  for (int face = FACE_UP; face <= FACE_UP_LEFT; ++face)
    addFigure(scene, "GuanYu", face, {static_cast<float>(face) * 90 - 5, 90});
  // Two rows, one for each facing, with the blows 1 to 5 from x 130 to 690.
  for (int face : {FACE_DOWN_RIGHT, FACE_UP_LEFT})
    for (int blow = 1; blow <= 5; ++blow)
      addFigure(scene, "GuanYu", face,
                {static_cast<float>(blow) * 140 - 10, face == FACE_DOWN_RIGHT ? 230.f : 360.f})
          .attack(blow);
  // Long enough for the blows to be under way, so the picture shows them in mid-movement.
  tour.pass(450ms);
  tour.picture("01-facings");
  scene.remove();
}

void showBattlefield(Tour& tour) {
  constexpr const char* OURS[] = {"LiuBei", "GuanYu", "ZhangFei", "ZhuGeLiang", "ZhaoYun", "HuangYueYing"};
  constexpr const char* THEIRS[] = {"LvBu", "DiaoChan", "DongZhuo", "HuaXiong", "JiaXu", "ZhangLiao"};
  Node& scene = newScene();
  // The first entry gives the picture the name "field", by which pictureOf finds it below.
  std::vector<std::string> names{img("field", "img/ZZ_ZD_GuanKou.jpg"), battleMovie("SKTQingLong")};
  for (const char* hero : OURS) names.push_back(avatarPack(hero, FACE_UP_RIGHT));
  for (const char* hero : THEIRS) names.push_back(avatarPack(hero, FACE_DOWN_LEFT));
  loadAll(tour, scene, names);
  // Added before the figures, so it lies beneath them.
  scene.add<Image>(pictureOf("field"));
  // Three in a row, two ranks deep, the second rank further from the enemy. For i = 4, row and
  // rank are both 1: theirs stands at 615, 133 and ours at 195, 322.
  for (int i = 0; i < 6; ++i) {
    const auto row = static_cast<float>(i % 3), rank = static_cast<float>(i / 3);
    addFigure(scene, THEIRS[i], FACE_DOWN_LEFT, {470 + row * 95 + rank * 50, 130 + row * 45 - rank * 42});
    addFigure(scene, OURS[i], FACE_UP_RIGHT, {150 + row * 95 - rank * 50, 235 + row * 45 + rank * 42});
  }
  addEffect(scene, "SKTQingLong").position(390, 130);
  tour.pass(600ms);
  tour.picture("02-battlefield");
  scene.remove();
}

void showParts(Tour& tour) {
  Node& scene = newScene();
  loadAll(tour, scene, {pack("UIResCommonMobile"), pack("UIResCommon"), "ImageIcon"});
  // Adds one part of the common pack at a place and a size of its own, so the parts can be seen
  // stretched.
  const auto put = [&](const char* part, float x, float y, float width, float height) -> Node& {
    Node& node = scene.adopt(makePicture(part, "UIResCommonMobile"));
    node.position(x, y);
    node.size(width, height);
    return node;
  };
  put("img_dadikuang", 0, 0, 800, 450);
  put("img_782liang", 0, 0, 800, 44);
  // This frame and the next hold the icons below: the faces start at x 42 in the left one, the
  // things at 428 in the right one.
  put("img_daojudk", 24, 66, 360, 240);
  put("img_xibiank", 404, 66, 370, 240);
  int i = 0;
  // Six buttons, 124 apart, from x 34 to 654.
  for (const char* colour : {"btn_red", "btn_jade", "btn_blue", "btn_violet", "btn_gold", "btn_wood"}) {
    Button& button = scene.adopt(makeButton(colour, "UIResCommonMobile"));
    button.position(34 + static_cast<float>(i++) * 124, 330);
    button.caption("出征");
  }
  const auto showIcons = [&](std::initializer_list<const char*> icons, float left, float step) {
    int at = 0;
    for (const char* icon : icons) {
      const int column = at % 4, line = at / 4;
      scene.add<DisplayImageLoader>(icon).position(left + static_cast<float>(column) * 84,
                                                   84 + static_cast<float>(line) * step);
      ++at;
    }
  };
  showIcons({"Face_GuanYu.png", "Face_ZhangFei.png", "Face_ZhaoYun.png", "Face_MaChao.png",
             "Face_HuangZhong.png", "Face_DiaoChan.png", "Face_LvBu.png", "Face_CaoCao.png"},
            42, 100);
  // Twelve icons make three lines, at y 84, 154 and 224, which is why the step is smaller than for
  // the eight faces.
  showIcons({"SJ_hulu.jpg", "SJ_chituzong.jpg", "SJ_qixingdeng.jpg", "SJ_xuanwujia.jpg",
             "FB_QingLongYanYue.png", "FB_BaiYuShan.png", "HF_JinHuFu.png", "img_BS_Hong4.png",
             "Icon_GoldCoin.png", "Icon_Coin.png", "JN_1908.png", "JS_JN_1.png"},
            428, 70);
  tour.pass(100ms);
  tour.picture("03-parts");
  scene.remove();
}

void dragMap(Tour& tour) {
  Node& scene = newScene();
  loadAll(tour, scene, {img("map", "img/ZZ_ChiBi.jpg")});
  auto& map = scene.add<DragScrollSprite>(Size{1440, 900});
  map.add<Image>(pictureOf("map"));
  // One drag can go no further than the screen is wide. The two together pull by 1080 and 630, so
  // that the map meets its edge.
  tour.drag({400, 200}, {790, 440});
  tour.drag({100, 50}, {790, 440});
  tour.picture("04-map-at-its-edge");
  scene.remove();
}

const TourPart gallery(1, [](Tour& tour) {
  showFacings(tour);
  showBattlefield(tour);
  showParts(tour);
  dragMap(tour);
});

}  // namespace
