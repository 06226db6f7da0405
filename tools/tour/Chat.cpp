// What others say, and who they are to the player.

#include "proto/Chat.h"
#include <stdexcept>

#include "engine/controls/List.h"
#include "engine/scene/Stage.h"
#include "game/core/Json.h"
#include "game/net/Handles.h"
#include "game/social/HailFellowModel.h"
#include "game/social/NewsListView.h"
#include "game/ui/Modules.h"
#include "proto/Friends.h"
#include "proto/social.pb.h"
#include "tools/tour/Tour.h"

namespace {

// The two differ for the game only through the friend list: the tour enters FRIEND there and
// leaves STRANGER out.
constexpr int64_t STRANGER = 77, FRIEND = 78;

std::string person(int64_t id, const std::string& name) {
  return Json{{"type", ChatPiece::Player}, {"userId", std::to_string(id)}, {"name", name}}.dump();
}

// The line goes through handle() like one from the server. Without a code the field stays unset,
// and the line consists of the pieces and the words.
void hear(int channel, const std::vector<std::string>& pieces, const std::string& words, int code = 0) {
  msg::ChatResMsg line;
  line.set_channel(channel);
  if (code) line.set_code(code);
  for (const std::string& piece : pieces) line.add_appenddata(piece);
  line.set_inputmsg(words);
  handle(line);
}

void hearAll() {
  const std::string stranger = person(STRANGER, "阿布"), known = person(FRIEND, "云中鹤");
  constexpr int HIRED = 2, LIT = 8;
  // The order of these lines matters: the tour finds them by counting back from the newest. The
  // last is 0, the friend's line to the league 3, the hired hero 4 and the stranger's words 5. A
  // line added at the end shifts all of these.
  hear(ChatChannel::World, {stranger}, "天下大势，分久必合，合久必分");
  hear(ChatChannel::System, {known, Json{{"type", ChatPiece::Hero}, {"id", 3}}.dump()}, "", HIRED);
  hear(ChatChannel::League, {known}, "今晚同盟战，城门口见。");
  hear(ChatChannel::Private, {known, person(1, "霸王")}, "上次借你的马，什么时候还？");
  hear(ChatChannel::World, {known},
       "张角摆的是鱼鳞阵，前排顶得住，后排一碰就倒。带上一个能打后排的，三回合就能散伙，剩下的时间正好回城收"
       "粮。");
  hear(ChatChannel::System, {stranger, Json{{"type", ChatPiece::HeroSkill}, {"id", 102}}.dump()}, "", LIT);
}

// The finger on a character of a line, counted from the newest.
Point letter(int line, int index) {
  auto& list = dynamic_cast<NewsListView&>(Tour::the("con_list").child(0));
  const Node* row = list.row(list.count() - 1 - line);
  if (!row) throw std::runtime_error("the line is out of sight");
  const Label& text = dynamic_cast<Label&>(row->child(0));
  // The middle of the character is measured within the label and then turned into a place on the
  // stage, which is what tapAt() needs.
  return text.toStage(text.layout().character(index).center());
}

void showWhatIsBehind(Tour& tour, Point letter, std::string_view picture) {
  tour.tapAt(letter);
  tour.pass(300ms);
  tour.picture(picture);
  // A tap beside what has opened closes it, so that the next letter can be reached.
  tour.tapAt({400, 440});
}

const TourPart chat(60, [](Tour& tour) {
  tour.comeAs("veteran");
  // The friend has to be in the model before his name is tapped, or he would be asked the same as
  // a stranger.
  model<HailFellowModel>().addHailFellow({.userId = FRIEND, .name = "云中鹤", .type = FriendList::Friends});
  hearAll();
  open(HOME);
  tour.waitFor("the city", there("btn_chat"));
  tour.tap("btn_open");
  tour.pass(1s);
  tour.picture("200-news-beside-the-chat");
  tour.tap("btn_open");

  tour.visit(CHAT, "txt_input", "200-chat");
  tour.tap("img_shousuo");
  tour.pass(300ms);
  tour.picture("200-channels-to-speak-on");
  tour.tapAt({400, 440});
  // The second number is the character within the line as it is shown, with all that the chat puts
  // before the words. Another wording or a longer name moves it.
  showWhatIsBehind(tour, letter(4, 13), "200-who-a-hero-is");
  showWhatIsBehind(tour, letter(5, 5), "200-what-a-stranger-is-asked");
  showWhatIsBehind(tour, letter(3, 5), "200-what-a-friend-is-asked");
  tour.leave(CHAT.name);
});

}  // namespace
