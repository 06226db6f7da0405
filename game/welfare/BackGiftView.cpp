/*
 * Shows the gift that GiftModel holds, with its title, its text and up to four awards, and lets
 * the player take it. The constructor reads the gift once and moves the text and then the awards
 * into a scroller, as the awards are placed by the height of the text. Nothing is refreshed later:
 * the next BackGiftUpdate removes the view.
 */
#include <algorithm>

#include "engine/controls/Scroller.h"
#include "game/award/ItemIcon.h"
#include "game/award/TakeWithRoom.h"
#include "game/net/Questions.h"
#include "game/ui/FitInto.h"
#include "game/ui/ModuleSpec.h"
#include "game/ui/View.h"
#include "game/welfare/GiftModel.h"
#include "proto/Ask.h"
#include "proto/welfare.pb.h"

namespace {

struct TakeCompensation {
  int id;
  auto message() const { return request(Ask::TakeCompensation, {id}); }
  // Any message of this type answers the request; the id is not compared.
  bool isAnswer(const msg::CompenInfoResMsg&) const { return true; }
};

// A gift that makes up for something. The server's next word about any closes it.
class BackGiftView : public View {
  static constexpr auto UI_NAME = "UIBackGift";
  ELEMENT(Node, img_dadikuang);
  ELEMENT(Node, img_hui);
  ELEMENT(Label, lb_date);
  ELEMENT(Label, lb_content);
  ELEMENT(Button, btn_get);
  ELEMENT(Button, btn_guanbibutton);

 public:
  BackGiftView() : View(UI_NAME) {
    // Without a gift an empty one that counts as closed stands in, so the button for taking it
    // stays hidden.
    const BackGiftVo gift = model<GiftModel>().backGift.value_or(BackGiftVo{.isclose = true});
    lb_date.text(gift.title);
    fitInto(lb_date.bounds(), lb_date, lb_date.style().size);
    lb_content.wrap();
    lb_content.text(std::string(7, ' ') + gift.content);
    // Four things and their names reach beyond the frame at its sides.
    constexpr float ASIDE = 6, EDGE = 3;
    paper_.position(ASIDE, img_hui.y() + EDGE);
    paper_.size(img_dadikuang.width() - 2 * ASIDE, img_hui.height() - 2 * EDGE);
    // Turns the label's place in the view into one in the scroller, so that it stays where it was
    // drawn. The scroller must have its position by now.
    lb_content.position(lb_content.x() - paper_.x(), lb_content.y() - paper_.y());
    lb_content.moveTo(paper_.content());
    paper_.thinBar();
    std::vector<ItemShowVo> awards;
    for (const auto& [type, count] : gift.awards) awards.push_back(EasyGet::getAward(type, count));
    show(awards);
    btn_get.visible(!gift.isclose);
    // The awards and the id are copied, so the button takes the gift that is shown even if the
    // model has changed since.
    btn_get.onTap([this, awards, id = gift.compenId] {
      takeWithRoom(*this, awards, [id] { ask(TakeCompensation{id}); });
    });
    btn_guanbibutton.onTap([this] { remove(); });
    on<BackGiftUpdate>([this](auto&) { remove(); });
  }

 private:
  // In the middle, below the words.
  void show(const std::vector<ItemShowVo>& awards) {
    constexpr int PLACES = 4;
    constexpr float FRAME = 71, STEP = 101, ICON = 58;
    const int count = std::min(static_cast<int>(awards.size()), PLACES);
    // Each step includes the gap to the next frame, and the last has none: three awards take 3 ×
    // 101 - 30 = 273.
    const float row = static_cast<float>(count) * STEP - (STEP - FRAME),
                y = lb_content.y() + lb_content.height() + 10;
    float x = std::trunc((paper_.width() - row) / 2);
    // Goes through all four places, whatever the count, to hide the parts of those without an
    // award.
    for (int i = 0; i < PLACES; ++i, x += STEP) {
      const std::string place = std::to_string(i + 1);
      // Looked up before they move, as element searches the view's own children and not the
      // scroller's content.
      Node &frame = element<Node>(("img_d" + place).c_str()), &icon = element<Node>(("con_" + place).c_str());
      auto& words = element<Label>(("lb_" + place).c_str());
      showIf(i < count, {&frame, &icon, &words});
      if (i >= count) continue;
      for (Node* part : {&frame, &icon, static_cast<Node*>(&words)}) part->moveTo(paper_.content());
      const ItemShowVo& item = awards[static_cast<size_t>(i)];
      frame.position(x, y);
      icon.adopt(makeIcon(item, {ICON, ICON}));
      // Centres the icon in its frame, 6.5 in from each side.
      icon.position(x + (FRAME - ICON) / 2, y + (FRAME - ICON) / 2);
      words.text(item.name + "x" + std::to_string(item.number));
      words.outline();
      words.position(x - 15, y + FRAME + 2);
    }
  }

  Scroller& paper_ = add<Scroller>();
};

const ModuleSpec backGift = module<BackGiftView>(BACK_GIFT, {.layouts = {"UIBackGift"}, .isNews = true});

}  // namespace
