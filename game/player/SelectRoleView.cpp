/*
 * Leads a new player from an intro to the choice of a figure and a name. SelectRoleView puts up
 * the background, the border and the intro; a touch on the intro runs handOver, which slides the
 * choice in while the intro fades out. In the choice, tapping a figure, drawing a name and typing
 * one all work on isMan_ and showsDrawnName_, and go sends what they have led to. The screen is
 * left on ChooseSexSuccess, or on login data when the user has a sex.
 */
#include "game/player/SelectRoleView.h"

#include "engine/scene/Tween.h"
#include "game/core/Language.h"
#include "game/core/Random.h"
#include "game/core/TessarConfig.h"
#include "game/net/Questions.h"
#include "game/player/RandomName.h"
#include "game/ui/Alert.h"
#include "game/ui/Anchors.h"
#include "game/ui/Loading.h"
#include "game/ui/ModuleSpec.h"
#include "game/ui/ScreenBorder.h"
#include "proto/Ask.h"
#include "proto/Awards.h"
#include "proto/player.pb.h"

namespace {

constexpr auto PACK = "UIResSelectMap";
constexpr float BELOW_THE_SCREEN = 900;

const ModuleSpec selectRole = module<SelectRoleView>(
    SELECT_ROLE,
    {.form = Form::Scene,
     .layouts = {"UISelectRole", "UISelectRoleBodyMan", "UISelectRoleBodyWoman", "UISelectRoleShowText"},
     .packs = {PACK},
     .music = "xuanren"});

struct CreateRole {
  std::string name, sex;
  auto message() const {
    msg::ChooseSexReqMsg choice;
    choice.set_name(name);
    choice.set_sex(sex);
    return choice;
  }
  // Nothing in the answer is compared with the question: whatever comes with this type ends it.
  bool isAnswer(const msg::ChooseSexResMsg&) const { return true; }
};

// One of the two large figures, with its light and wind.
class Body : public View {
 public:
  explicit Body(const char* layout) : View(layout) {
    constexpr float QUICK = 30;
    for (int i = 0; i < children(); ++i)
      if (auto* clip = dynamic_cast<Clip*>(&child(i))) clip->rate(QUICK);
  }
};

}  // namespace

// ---- The intro

SelectRoleShowTextView::SelectRoleShowTextView(std::function<void()> seen)
    : View(UI_NAME), seen_(std::move(seen)) {
  Fill& dusk = adopt(std::make_unique<Fill>(3 * Stage::BASE_WIDTH, 3 * Stage::BASE_HEIGHT),
                     0);  // behind the words, on any stage
  // Three base sizes large and moved back by one, it reaches a whole base size beyond the view on
  // each side.
  dusk.position(-Stage::BASE_WIDTH, -Stage::BASE_HEIGHT);
  dusk.alpha(0.55f);
  // Their order counts, as reveal uncovers them one after the other.
  for (int i = 1; i <= 7; ++i) columns_.push_back(&element<Node>(("img_" + std::to_string(i)).c_str()));
  img_skip.visible(false);
  reveal();
  onFrame([this] { reveal(); });
  after(6s, [this] {
    img_skip.visible(true);
    stage().onTouch(*this, [this](Touch& touch) {
      // seen_ is emptied before it is called, so a second touch does nothing and reveal stops
      // where it is.
      if (touch.phase == Phase::Began && seen_) std::exchange(seen_, nullptr)();
    });
  });
}

void SelectRoleShowTextView::reveal() {
  if (!seen_) return;  // it stays as it is
  constexpr float SPEED = 5;
  line_ += SPEED;
  float above = 0;
  for (Node* column : columns_) {
    const Size size = column->size();
    // line_ runs through the heights of all columns together. With columns of 100 and 80 and line_
    // at 130, the first shows all its 100, the second 30, and those after it 0.
    const float shown = std::clamp(line_ - above, 0.f, size.height);
    // The clip is in the column's own units, so its scale is divided out of the size.
    column->clip(Rect{0, 0, size.width / column->scaleX(), shown / column->scaleY()});
    above += size.height;
  }
}

// ---- The moving background

SelectRoleMapView::SelectRoleMapView() {
  touchable(false);
  for (Image*& map : maps_) map = &add<Image>(partOf("img_map", PACK));
  // The second one is the first one's mirror image, so that no seam shows where they meet.
  maps_[1]->pivot(maps_[1]->picture().size.width, 0);
  fit();
  stage().onResize(*this, [this] { fit(); });
  shoot();
  onFrame([this] { frame(); });
}

// One of them is as large as the stage, so that two always cover it.
void SelectRoleMapView::fit() {
  Size map = maps_[0]->picture().size;
  // The larger ratio fills both directions: a map of 1000 by 500 on a stage of 1200 by 700 is
  // scaled by 1.4, as 1.2 would leave it only 600 high.
  float scale = std::max(stage().width() / map.width, stage().height() / map.height);
  maps_[0]->scale(scale);
  // The minus mirrors it about the pivot at its right edge, so it still reaches to the right of
  // its x and both maps can be moved alike.
  maps_[1]->scale(-scale, scale);
  maps_[0]->x(0);
  maps_[1]->x(maps_[0]->width() - 1);
}

void SelectRoleMapView::frame() {
  for (int i : {0, 1}) maps_[i]->x(maps_[i]->x() - 1);
  // Both have moved by now, so the one that is out on the left goes behind the other's present
  // end, with one pixel of overlap. At a width of 1280 the first one is out at -1281, when the
  // second is at -2, and goes to 1277.
  for (int i : {0, 1})
    if (maps_[i]->x() < -maps_[i]->width()) maps_[i]->x(maps_[1 - i]->x() + maps_[1 - i]->width() - 1);

  constexpr float WEIGHT = 0.3f;
  for (Arrow& arrow : arrows_) {
    // An arrow starts with -3 and gains 0.3 in each frame, so it climbs for about ten frames and
    // then falls faster and faster.
    arrow.speed.y += WEIGHT;
    arrow.clip->position(arrow.clip->x() + arrow.speed.x, arrow.clip->y() + arrow.speed.y);
    // Turned after each step, so that it points along its present flight.
    arrow.clip->rotation(std::atan2(arrow.speed.y, arrow.speed.x));
  }
  // Clip and entry go together: an entry left behind would have frame move a clip that is no
  // longer in the scene.
  std::erase_if(arrows_, [](const Arrow& arrow) {
    bool gone = arrow.clip->y() > stage().height() + 20;
    if (gone) arrow.clip->remove();
    return gone;
  });
  if (randomBelow(10) == 0) shoot();
}

void SelectRoleMapView::shoot() {
  Clip& clip = adopt(makeClip("mov_gongjian", PACK));
  clip.scale(-1, 1);
  // It starts wholly beyond the right edge, somewhere in the upper half of the stage.
  centerAt(clip, {stage().width() + clip.width() / 2,
                  static_cast<float>(randomBelow(static_cast<int>(stage().height() / 2)))});
  clip.runOn(stage().clock());
  arrows_.push_back({&clip, {static_cast<float>(-20 - randomBelow(5)), -3}});
}

// ---- The choice

SelectRoleMainUIView::SelectRoleMainUIView()
    : View(UI_NAME),
      txt_name_(con_input.add<TextInput>(180.f, 36.f, TextStyle{.size = 16})),
      man_{con_man, con_man.y(), ""},
      woman_{con_woman, con_woman.y(), ""} {
  con_man.add<Body>("UISelectRoleBodyMan");
  con_woman.add<Body>("UISelectRoleBodyWoman");
  // The woman is chosen at first, so the man waits out of sight. man_ has noted his y before this
  // line moves him, and choose brings him back there.
  con_man.y(BELOW_THE_SCREEN);
  btn_woman.enabled(false);

  txt_name_.name("txt_name");
  txt_name_.position(20, -6);
  txt_name_.allow("a-zA-Z0-9_\u4E00-\u9FA5");
  txt_name_.limit(Draft::UNLIMITED, 8);
  txt_name_.prompt(lang("selectRoleNamePrompt"));
  txt_name_.onFocus([this](bool focused) { keepName(focused); });
  drawName();

  btn_man.onTap([this] { choose(true); });
  btn_woman.onTap([this] { choose(false); });
  btn_randomName.onTap([this] { drawName(); });
  btn_go.onTap([this] { go(); });

  on<ChooseSexSuccess>([this](auto&) {
    if (tessarConfig().isSmallPackage) send(request(Ask::TakeGift, {GiftType::NewRole, 1}));
    leave();
  });
  on<ChooseSexFailure>([this](const ChooseSexFailure& failure) {
    alert(*this, lang(failure.isNameUnlawful ? "selectRoleNameUnlawful" : "selectRoleNameRepeat"));
    if (showsDrawnName_) drawName();  // else he would be offered it again
  });
  on<UserLoginDataOk>([this](auto&) {  // or the role is there, and only its answer was lost
    if (!user().sex.empty()) leave();
  });
}

void SelectRoleMainUIView::choose(bool man) {
  isMan_ = man;
  btn_man.enabled(!man);
  btn_woman.enabled(man);
  // isMan_ is set by now, so chosen() is the new figure. It comes up from below even if it was
  // still on its way out.
  chosen().body.y(BELOW_THE_SCREEN);
  tween(chosen().body, 2s, Ease::Out).y(chosen().y);
  tween((man ? woman_ : man_).body, 1s, Ease::Out).y(BELOW_THE_SCREEN);
  // A name of the player's own stays when he changes the figure; only a drawn one is exchanged.
  if (!showsDrawnName_) return;
  // Each sex keeps its last drawn name, so going back and forth shows the same two names and draws
  // no new ones.
  if (chosen().drawn.empty()) return drawName();
  txt_name_.text(chosen().drawn);
}

void SelectRoleMainUIView::drawName() {
  showsDrawnName_ = true;
  chosen().drawn = getRandomName(isMan_ ? "m" : "w");
  txt_name_.text(chosen().drawn);
}

// A drawn name makes room for the player's own; an own one that stays empty gives the place back.
void SelectRoleMainUIView::keepName(bool focused) {
  if (focused) {
    // Noted before the field is emptied, or there would be nothing to put back when the focus goes
    // and no text has come.
    nameAtFocus_ = txt_name_.text();
    if (std::exchange(showsDrawnName_, false)) txt_name_.text("");
  } else if (txt_name_.text().empty()) {
    txt_name_.text(nameAtFocus_);
    showsDrawnName_ = true;
  }
}

void SelectRoleMainUIView::go() {
  constexpr size_t LONGEST = 6;
  std::string name = txt_name_.text();
  // This counts characters and not bytes: six Chinese ones take 18 bytes in UTF-8 and still pass.
  if (characters(name).size() > LONGEST) return alert(*this, lang("selectRoleNameTooLong"));
  UserVo& user = model<UserModel>().userVo;
  user.name = name;
  user.sex = isMan_ ? "m" : "w";
  // The callback itself holds the loading view, and lets go of it however the question ends.
  ask(*this, CreateRole{user.name, user.sex},
      [loading = holdLoadingView()](Ending) mutable { loading = {}; });
}

void SelectRoleMainUIView::leave() {
  open(STORYLINE, model<UserModel>().userStorylineVo.storylineMapId);
  if (!isOpen(STORYLINE)) open(HOME);  // the campaign has no map
}

// ---- The scene

SelectRoleView::SelectRoleView() {
  add<SelectRoleMapView>();
  buildScreenBorder(*this);
  Node& intro = add<SelectRoleShowTextView>([this] { handOver(); });
  anchor(intro, Anchor::Center);
  intro_ = intro;
  stage().announceSize();
}

void SelectRoleView::handOver() {
  Node& choice = add<SelectRoleMainUIView>();
  anchor(choice, Anchor::Center);
  // Read after the anchor has placed the choice and before it is moved aside, since the tween has
  // to end here.
  float place = choice.x();
  choice.x(1024);
  tween(choice, 2s, Ease::Out).x(place);
  // The intro is removed only when it has faded. Until then its touches do nothing, as seen_ is
  // empty, so the choice isn't added twice.
  tween(*intro_, 1500ms).x(-200).alpha(0).then([this] { intro_->remove(); });
}
