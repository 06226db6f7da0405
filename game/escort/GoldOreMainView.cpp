// The gold mines: all levels at a glance, or the holes of one of them.

#include "game/battle/FightModel.h"
#include "game/battle/KeepCurrent.h"
#include "game/core/Resources.h"
#include "game/escort/GoldOreInfo.h"
#include "game/escort/GoldOreQuestions.h"
#include "game/escort/GoldOreViews.h"
#include "game/main/MainUIView.h"
#include "game/player/UserModel.h"
#include "game/ui/Anchors.h"
#include "game/ui/Backdrop.h"
#include "game/ui/ModuleSpec.h"
#include "game/ui/Parts.h"
#include "game/ui/ScreenBorder.h"
#include "game/ui/Tips.h"

namespace {

constexpr auto BACKGROUND = "jinkuang.jpg";

class GoldOreTopView : public View {
  static constexpr auto UI_NAME = "UIGoldOreTop";
  ELEMENT(Node, img_icoqianbi);
  ELEMENT(Label, lb_qianbi);
  ELEMENT(Node, img_icoyuanbao);
  ELEMENT(Label, lb_yuanbao);

 public:
  GoldOreTopView() : View(UI_NAME) {
    setIconTip(img_icoqianbi, "money");
    setIconTip(img_icoyuanbao, "goldCoin");
    keepCurrent<UserBaseDataChange>(*this, [this] { refresh(); });
    refresh();
  }

 private:
  void refresh() {
    lb_qianbi.text(user().getCoin());
    lb_yuanbao.text(user().getGold());
  }
};

// Takes the levels to be numbered from 1 without gaps, so that the number of rows is also the
// highest level. The -1 of a player without a hole is none.
bool isLevel(int level) { return level > 0 && level <= static_cast<int>(table<GoldOreInfo>().size()); }

class GoldOreMainView : public Node {
 public:
  GoldOreMainView() {
    constexpr float AS_DRAWN = 1;
    addBackdrop(*this, BACKGROUND, AS_DRAWN).touchable(false);
    buildScreenBorder(*this);
    auto& levels = add<GoldOreTitleView>();
    auto& holes = add<GoldOreView>(levels);
    // Holds the menu, so that it can be shown and hidden together with the holes in one step.
    Node& main = add();
    auto& buttons = main.add<MiniMainUI>();
    buttons.foldRow();
    buttons.moveNotices({-290, 102});
    // Once moved out of main, the notices no longer vanish when main is hidden.
    buttons.find("notices")->moveTo(*this);  // they show before the levels too
    for (Node* middle : {static_cast<Node*>(&levels), static_cast<Node*>(&holes)})
      anchor(*middle, Anchor::Center);
    anchor(add<GoldOreTopView>(), Anchor::Top);
    Button& btn_guangbi = adopt(makeButton("btn_guanbibutton", "UIResCommonMobile"));
    btn_guangbi.name("btn_guanbibutton");
    btn_guangbi.position(584, 1);
    anchor(btn_guangbi, Anchor::TopRight);

    // Levels and holes are never shown together. Which of them is visible is the only record of
    // where he is, and the handlers below ask holes.visible() for it.
    const auto change = [&levels, &holes, &main](bool isAtHoles) {
      levels.visible(!isAtHoles);
      holes.visible(isAtHoles);
      main.visible(isAtHoles);
    };
    // Reads the level when it is called, not now. Whoever emits EnterKdds must therefore have set
    // it with lookAt() before.
    const auto look = [] { ask(LookAtHoles{model<GoldOreModel>().selectedType}); };
    // One step back at a time: from the holes to the levels, from the levels home.
    btn_guangbi.onTap([&holes] { holes.visible() ? emit(OutKdds{}) : open(HOME); });
    on<EnterKdds>([change, look](auto&) {
      change(true);
      look();
    });
    // The holes are hidden before the question goes out. Its answer emits GoldOreCom, and were
    // they still visible, that would ask for the holes again.
    on<OutKdds>([change](auto&) {
      change(false);
      ask(MinesAtAGlance());
    });
    // After a new login the server doesn't know at which he looks.
    on<GoldOreCom>([&holes, look](auto&) {
      if (holes.visible()) look();
    });
    // Not every server tells by itself whose hole it is after a fight.
    on<BattleLeft>([&holes, look](auto&) {
      if (holes.visible() && !hasOurRules()) look();
    });
    // Begins at the levels; this sets the visibility on which the handlers rely.
    change(false);

    // He comes to see his own hole.
    GoldOreModel& mines = model<GoldOreModel>();
    if (!isLevel(mines.baseVo.myIndex)) return;
    // Must stay at the end: the level is set first, then EnterKdds switches over and asks for its
    // holes, which needs the handlers above to be in place. With myIndex 3 he lands at the holes
    // of level 3.
    mines.lookAt(mines.baseVo.myIndex);
    emit(EnterKdds{});
  }
};

// Waiting for the overview gives the constructor a myIndex to go by. The same message is sent once
// more on closing, as it is how the server learns that he has left the holes.
const ModuleSpec goldOre = module<GoldOreMainView>(
    GOLDORE,
    {.form = Form::Scene,
     .layouts = MainUIView::getLoadUIResList(
         {"UIGoldOreTitle", "UIGoldOreTitleItem", "UIGoldOreTop", "UIGoldOreRob", "UIGoldOreRob1"}),
     .optional = [](auto&) { return std::vector{img(BACKGROUND, std::string("img/") + BACKGROUND)}; },
     .waitsFor = answer<MinesAtAGlance>(),
     .entersAgain = true,
     .again = Again::Nothing,
     .blanksFirst = false,
     .music = "tiaozhan",
     .closed = [] { send(MinesAtAGlance().message()); }});

}  // namespace
