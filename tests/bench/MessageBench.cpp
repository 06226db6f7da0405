#include <benchmark/benchmark.h>

#include "proto/Codec.h"
#include "proto/Frame.h"
#include "proto/battle.pb.h"

namespace {

// A long battle: about 30 KB, close to the most that a frame can hold.
std::string battle() {
  msg::BattleResMsg battle;
  battle.set_type(1);
  auto& fight = *battle.add_list();
  fight.set_bt(1);
  fight.set_mn("赵云,m,51");
  fight.set_en("20013");
  fight.set_fv("1200,980");
  fight.set_cl("51|5,4,2,3,1:0");
  for (int i = 0; battle.ByteSizeLong() < 30'000; ++i) {
    auto& action = *fight.add_bre();
    action.set_rd(i / 10 + 1);
    action.set_aid(i % 16);
    action.set_sd(i % 2 + 1);
    action.set_rg(25);
    auto& hit = *action.add_atk();
    hit.set_did(i % 16);
    hit.set_sid(300 + i % 40);
    for (int target = 0; target < 3; ++target) {
      auto& result = *hit.add_sre();
      result.set_pos(target);
      result.set_sd(2 - i % 2);
      result.set_t(2);
      result.set_hp(std::to_string(-1000 - i));
      result.set_sts(target);
    }
  }
  return encode(battle);
}

constexpr int BATTLE = 5001;

void parse(benchmark::State& state) {
  const std::string body = battle();
  for (auto _ : state) {
    const auto message = newMessage(BATTLE);
    benchmark::DoNotOptimize(message->ParsePartialFromString(body));
  }
}
BENCHMARK(parse)->Name("Message/Parse")->Unit(benchmark::kMicrosecond);

// All that lies between the socket and the function that handles the message. At most half as long again.
void receive(benchmark::State& state) {
  const std::string frame = pack({0, BATTLE, battle()});
  FrameCutter cutter;
  for (auto _ : state) {
    cutter.add(frame);
    const auto cut = cutter.next();
    benchmark::DoNotOptimize(decode(cut->id, cut->body));
  }
}
BENCHMARK(receive)->Name("Message/Receive")->Unit(benchmark::kMicrosecond);

}  // namespace
