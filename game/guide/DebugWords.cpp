/*
 * Turns lines typed with a "#:" prefix into debug actions, and does so only while the saved
 * debugWords setting is on. A line enters at obey, which answers some itself, passes open orders
 * to callOut and sends the others through backStage as messages on the Console channel. callOut
 * handles a few words by hand and looks the rest up in WORDS to open a module. Both can be called
 * without obey, so each checks the setting again.
 */
#include "game/guide/DebugWords.h"

#include <algorithm>

#include "game/core/Cell.h"
#include "game/core/Settings.h"
#include "game/core/Split.h"
#include "game/core/TessarConfig.h"
#include "game/guide/GuideModel.h"
#include "game/net/GameSocket.h"
#include "game/player/UserModel.h"
#include "game/ui/Modules.h"
#include "game/ui/TraceView.h"
#include "proto/Ask.h"
#include "proto/Chat.h"
#include "proto/social.pb.h"

namespace {

// One entry of the lookup table; several words may lead to the same module, but each word should
// stand only once, as the first match wins.
struct Word {
  std::string_view word;
  const char* module;
  const char* usual = "";  // what it opens with where nothing else is said
};
constexpr Word WORDS[] = {{"zhuangbei", "EQUIPMENT"},
                          {"xuanren", "SELECT_ROLE"},
                          {"lingdi", "HOME"},
                          {"fubei", "STORYLINE", "301"},
                          {"xuanzheguanka", "STORYLINE_SELECT"},
                          {"tiaozhan", "CHALLENGE", "1"},
                          {"juqing", "STORY_DIALOGUE"},
                          {"zhaomu", "RECRUIT"},
                          {"zhenfa", "ZHENGFA", "2"},
                          {"junshi", "ARMY_ADVISER"},
                          {"tongmeng", "BUND"},
                          {"qitatongmeng", "OTHER_BUND"},
                          {"fuhu", "HUFU"},
                          {"yaoqianshu", "MONEY_TREE"},
                          {"tianshu", "BOOK"},
                          {"gongxun", "GONGXUN"},
                          {"shilie", "TRAINING_UI"},
                          {"caishi", "QUARRY"},
                          {"shengji", "LEVEL_UP"},
                          {"jingji", "ARENA"},
                          {"shengwang", "REPUTATION"},
                          {"richang", "DAILY"},
                          {"qiandao", "DAY_SIGN"},
                          {"xqiandao", "DAY_SIGN"},
                          {"digong", "DIGONG"},
                          {"chongzhi", "FILLMONEY"},
                          {"jingcaihuodong", "EXCITING_ACTIVITY"},
                          {"paihangbang", "RANK_LIST"},
                          {"shangdian", "STORE"},
                          {"shengmishangdian", "MYSTICAL_STORE"},
                          {"fasdd", "GOLDORE"},
                          {"vip", "VIP"},
                          {"youjian", "MAIL_BOX"},
                          {"tongmengzhan", "BUND_BATTLE"},
                          {"haoyou", "HAILFELLOW"},
                          {"songhua", "SENDFLOWER"},
                          {"gsdf", "GONGFU_MATCH"},
                          {"baoku", "TREASURY"},
                          {"meirifenglu", "SALARY"},
                          {"denglulibao", "LANDING_AWARD"},
                          {"duozhongwanfa", "GAMEWJFA"},
                          {"vsfd", "GAMEWJFA"},
                          {"sgsdf", "DANCE_SOUL"},
                          {"fsdg", "FORGE_SOUL"},
                          {"fsadf", "PRIVILEGE_AWARD"},
                          {"s", "SEVEN_DAY_AWARD"},
                          {"worldboss", "WORLD_BOSS"},
                          {"yunbiao", "DELIVERY"}};

// Each parameter is converted through Cell to an int, and the numbers keep their order in the
// request.
void test(const std::vector<std::string>& parameters) {
  std::vector<int> numbers;
  for (const std::string& parameter : parameters) numbers.push_back(Cell(parameter));
  send(request(Ask::Test, numbers));
}

// An unknown word does nothing and leaves the chat open. With "fubei" and no argument STORYLINE
// opens with "301"; with the argument "305" it gets that instead.
void openBy(std::string_view word, const std::string& argument) {
  const auto* known = std::ranges::find(WORDS, word, &Word::word);
  if (known == std::end(WORDS)) return;
  openByText(known->module, argument.empty() ? known->usual : argument);
  close(CHAT);
}

}  // namespace

// One set of flags for the whole program, made at the first call. It is returned by reference, so
// what callOut sets is seen by whoever asks later.
DebugFlags& debugFlags() {
  static DebugFlags flags;
  return flags;
}

// Off unless the setting has been saved as true.
bool allowsDebugWords() { return savedVar("debugWords", false); }

// No value means that the line was not an order, or that debug words are off. An empty string
// means it was carried out with nothing to show; other text is the reply.
std::optional<std::string> obey(const std::string& line) {
  constexpr std::string_view OPEN = "#:open:", BLOCK = "#:shie:", UNBLOCK = "#:undo:", TEST = "#:undi:";
  if (!allowsDebugWords()) return {};
  if (line == "#:id") return std::to_string(user().userId);
  if (line == "#:username") return tessarConfig().test.openId;
  // For "#:open:vip,3" the order is 7 long and the comma stands at 10, so 3 characters remain:
  // "vip". Without a comma the count is huge, and substr stops at the end of the line.
  const auto upToComma = [&line](std::string_view order) {
    return line.substr(order.size(), line.find(',') - order.size());
  };
  if (line.starts_with(OPEN)) {
    // The first piece is the order together with its word, so the parameters begin at the second.
    // They are copied into strings, as the pieces are only views.
    const std::vector<std::string_view> words = split(line, ',');
    std::vector<std::string> parameters(words.begin() + 1, words.end());
    // Two parameters are kept, but three or more are cut down to the first: "#:open:test,1,2,3"
    // sends only 1.
    if (parameters.size() > 2) parameters.resize(1);
    callOut(upToComma(OPEN), parameters);
  } else if (line.starts_with(BLOCK)) {
    backStage(upToComma(BLOCK), ChatCode::Block);
  } else if (line.starts_with(UNBLOCK)) {
    backStage(upToComma(UNBLOCK), ChatCode::Unblock);
  } else if (line.starts_with(TEST)) {
    // Whatever follows the prefix is ignored; the code alone tells what is meant.
    backStage("", ChatCode::Test);
  } else {
    return {};
  }
  return "";
}

void callOut(std::string_view word, const std::vector<std::string>& parameters) {
  if (!allowsDebugWords()) return;
  if (word == "z") return saveVar("voluntarilyLanding", false);
  if (word == "test") return test(parameters);
  // Both words share this branch, and only the one beginning with "show" passes true.
  if (word == "show_@msg" || word == "hide_@msg") return showTrace(word.starts_with("show"));
  if (word == "jisha") {
    debugFlags().jisha = true;
    return;
  }
  if (word == "guid") {
    emit(GuiComplete{});
    return close(CHAT);
  }
  if (word == "denglu" || word == "tianjiatubiao") return close(CHAT);  // they run as long as the game
  // No return here: the flag is set first, and then the word opens its module through WORDS like
  // any other.
  if (word == "yunbiao") debugFlags().yabiao = true;
  // Only the first parameter reaches the module; a second one counts for "test" alone.
  openBy(word, parameters.empty() ? "" : parameters.front());
}

// The message carries the user's own id as sender; the code tells block, unblock and test apart,
// and content names the target where there is one.
void backStage(const std::string& content, int code) {
  if (!allowsDebugWords()) return;
  msg::ChatReqMsg line;
  line.set_channel(ChatChannel::Console);
  line.set_sender(user().userId);
  line.set_content(content);
  line.set_code(code);
  send(line);
}
