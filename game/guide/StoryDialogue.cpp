// A short scene over everything else: its figures speak in turn, and the player taps to go on.

#include <pugixml.hpp>

#include "engine/platform/Files.h"
#include "engine/platform/Log.h"
#include "engine/scene/Sequence.h"
#include "game/battle/FightModel.h"
#include "game/core/Resources.h"
#include "game/hero/HeroModel.h"
#include "game/player/UserModel.h"
#include "game/ui/Alert.h"
#include "game/ui/Anchors.h"
#include "game/ui/Backdrop.h"
#include "game/ui/DisplayImageLoader.h"
#include "game/ui/Effects.h"
#include "game/ui/MainView.h"
#include "game/ui/ModuleSpec.h"
#include "game/ui/Parts.h"
#include "game/ui/TextTypewriter.h"
#include "game/ui/View.h"

namespace {

constexpr auto PACK = "UIResStoryDialogue";
constexpr std::string_view ROLE = "role";            // in a script: the player
constexpr int OPENING = 100;                         // ends in the campaign's first battle
constexpr auto FIRST_FIELD = "BJ_ZD_TaoFaLvBu.jpg";  // in front of the pass that it tells of

const UserVo& player() { return user(); }

// What his name brings in is left alone.
std::string withPlayersName(std::string text) {
  const std::string& name = player().name;
  for (size_t at = 0; (at = text.find(ROLE, at)) != text.npos; at += name.size())
    text.replace(at, ROLE.size(), name);
  return text;
}

// A line can be meant for a player who has a hero, or for one who has not: with="2", without="2".
bool isMeantForHim(pugi::xml_node speech) {
  const auto has = [&speech](const char* who) {
    return model<HeroModel>().getHeroVo(speech.attribute(who).as_int()) != nullptr;
  };
  return (!speech.attribute("with") || has("with")) && !has("without");
}

class StoryDialogueView : public View {
  static constexpr auto UI_NAME = "UIStoryDialogueLeft";
  ELEMENT(Node, img_dhzidi);
  ELEMENT(Node, con_1);
  ELEMENT(Label, lb_name);
  ELEMENT(Label, lb_txt);

 public:
  enum class Side { Left = 1, Right };

  StoryDialogueView(Side side, const std::string& name, const std::string& face, const std::string& text)
      : View(side == Side::Left ? UI_NAME : "UIStoryDialogueRight"),
        typewriter_(add<TextTypewriter>(lb_txt, text)) {
    // As large on both sides, so that what is said stays in line.
    constexpr float WIDTH = 690, HEIGHT = 234, FOOT = 60;
    const bool isLeft = side == Side::Left;
    position(isLeft ? 0 : Stage::BASE_WIDTH - WIDTH, Stage::BASE_HEIGHT - HEIGHT - FOOT);
    anchor(*this, isLeft ? Anchor::BottomLeft : Anchor::BottomRight);
    lb_name.text(name);
    lb_txt.wrap();
    lb_txt.lineSpacing(6);
    standInMiddle(text);
    showFace(face, isLeft);
  }

  bool ifShowAll() const { return typewriter_.ifShowAll(); }
  void showAll() { typewriter_.showAll(); }

 private:
  // Where the whole text has as much room above as below, though it begins with its first character.
  void standInMiddle(const std::string& text) {
    const std::string begun = lb_txt.text();
    lb_txt.text(text);
    lb_txt.y(std::round(img_dhzidi.bounds().center().y - lb_txt.layout().size().height / 2));
    lb_txt.text(begun);
  }

  void showFace(const std::string& file, bool isMirrored) {
    const Size room = con_1.size();
    Node& side = con_1.add();
    side.add<DisplayImageLoader>(file, room, "ImageFace");
    if (!isMirrored) return;
    side.scaleX(-1);
    side.x(room.width);
  }

  TextTypewriter& typewriter_;
};

pugi::xml_document scriptOf(int story) {
  const std::string file = "story/" + std::to_string(story) + ".xml", text = readFile(file).value_or("");
  pugi::xml_document script;
  if (!script.load_buffer(text.data(), text.size())) trace(file + " is missing or torn");
  return script;
}

std::vector<std::string> sightsOf(int story) {
  std::vector<std::string> sights;
  const pugi::xml_document script = scriptOf(story);
  for (const auto& part : script.document_element().children()) {
    if (part.attribute("movieRes")) sights.push_back(movie(part.attribute("movieRes").value()));
    const std::string place = part.attribute("sceneRes").value();
    if (!place.empty()) sights.push_back(img(place, "img/" + place));
  }
  return sights;
}

// It lies on the stage itself. What it can't show is skipped, so that it always comes to its end.
class StoryDialogue : public Node {
 public:
  explicit StoryDialogue(int story) : story_(story) {
    Node& backdrop = adopt(makePicture("img_bg", PACK));
    const auto stretch = [&backdrop] { backdrop.size(stage().size()); };
    stretch();
    stage().onResize(backdrop, stretch);
    showHint();
    alpha(0);
    tween(*this, 400ms).alpha(1);
    // Whatever the player is asked meanwhile lies below, and can't wait.
    onFrame([this] { visible(!isPlayerAsked()); });
  }

 private:
  void entered() override {
    moveTo(stage());
    play(*this, tell());
  }

  void showHint() {
    constexpr float MARGIN = 10;
    Node& hint = adopt(makePicture("img_dianjizuojianjixu", PACK));
    hint.position(Stage::BASE_WIDTH - hint.width() - MARGIN, Stage::BASE_HEIGHT - hint.height() - MARGIN);
    anchor(hint, Anchor::BottomRight);
    tween(hint, 800ms).alpha(0.4f).repeat().toAndFro();
  }

  Sequence tell() {
    const pugi::xml_document script = scriptOf(story_);
    for (const pugi::xml_node part : script.document_element().children()) {
      const std::string_view kind = part.name();
      if (kind == "speak" && isMeantForHim(part)) co_await speak(part);
      if (kind == "movie") co_await show(part.attribute("movieRes").value());
      if (kind == "scene") goTo(part.attribute("sceneRes").value());
    }
    if (story_ == OPENING) beginFirstBattle();
    remove();
  }

  Sequence speak(pugi::xml_node speech) {
    Ref<StoryDialogueView> bubble;
    guarded("story", [&] { bubble = bubbleFor(speech); });
    if (!bubble) co_return;
    co_await tap();
    if (!bubble->ifShowAll()) {
      bubble->showAll();
      co_await tap();
    }
    bubble->remove();
  }

  Ref<StoryDialogueView> bubbleFor(pugi::xml_node speech) {
    const auto side = StoryDialogueView::Side(speech.attribute("showType").as_int());
    if (side != StoryDialogueView::Side::Left && side != StoryDialogueView::Side::Right) return {};
    const std::string name = speech.attribute("roleName").value(),
                      face = speech.attribute("roleImageRes").value();
    return add<StoryDialogueView>(side, name == ROLE ? player().name : name,
                                  face == ROLE ? player().bodyImgRes() : face,
                                  withPlayersName(speech.attribute("roleSpeak").value()));
  }

  // Anywhere on the screen, but for what lies above the story.
  Wait<> tap() {
    return Wait<>([this](const Owner& wait, const std::function<void()>& go) {
      stage().onTouch(wait, [this, go](const Touch& touch) {
        if (touch.phase == Phase::Ended && visible()) go();
      });
    });
  }

  // What follows is said there; or where the player is, when the scene has no picture.
  void goTo(const std::string& picture) {
    constexpr milliseconds TIME = 800ms;
    if (place_) tween(*place_, TIME).alpha(0).then([place = place_] { place->remove(); });
    if (picture.empty()) return;
    place_ = adopt(std::make_unique<Node>(), 1);  // over the veil
    addBackdrop(*place_, picture);
    place_->alpha(0);
    tween(*place_, TIME).alpha(1);
  }

  // They are painted at half their size.
  Sequence show(std::string pack) {
    if (!isLoaded(pack)) co_return;
    Clip& movie = addEffect(*this, pack);
    movie.scale(2);
    co_await over(movie);
    movie.remove();
  }

  static void beginFirstBattle() {
    Node& lock = lockStage(mainView());
    lock.after(1s, [&lock] { lock.remove(); });
    registerOnceBattle(FIRST_FIELD);
  }

  const int story_;
  Ref<Node> place_;
};

const ModuleSpec storyDialogue =
    module<StoryDialogue>(STORY_DIALOGUE, {.form = Form::Free,
                                           .layouts = {"UIStoryDialogueLeft", "UIStoryDialogueRight"},
                                           .optional = from<int>(sightsOf)});

}  // namespace
