/*
 * Keeps the two-way table between message types and their numbers on the wire. collect fills it
 * from the id option of the generated types, ours holds that first state unchanged, and numbers
 * holds the copy that idOf and newMessage look into. renumber builds a new table from ours and
 * puts it in place of that copy.
 */
#include "proto/Messages.h"

#include <algorithm>
#include <ranges>
#include <stdexcept>
#include <string>
#include <unordered_map>

#include "proto/battle.pb.h"
#include "proto/board.pb.h"
#include "proto/campaign.pb.h"
#include "proto/connection.pb.h"
#include "proto/contest.pb.h"
#include "proto/formation.pb.h"
#include "proto/hero.pb.h"
#include "proto/home.pb.h"
#include "proto/id.pb.h"
#include "proto/item.pb.h"
#include "proto/league.pb.h"
#include "proto/player.pb.h"
#include "proto/road.pb.h"
#include "proto/social.pb.h"
#include "proto/store.pb.h"
#include "proto/welfare.pb.h"

namespace {

using google::protobuf::Descriptor;
using google::protobuf::FileDescriptor;

struct Numbers {
  std::unordered_map<int, const Descriptor*> types;
  std::unordered_map<const Descriptor*, int> ids;

  void add(int id, const Descriptor* type) {
    if (!types.emplace(id, type).second)
      throw std::logic_error("重复添加消息映射类型：" + std::to_string(id));
    ids[type] = id;
  }
};

// One message of each file leads to all of them.
template <class... OneOfEach>
Numbers collect() {
  Numbers numbers;
  for (const FileDescriptor* file : {OneOfEach::descriptor()->file()...})
    for (int i = 0; i < file->message_type_count(); ++i)
      if (const int id = file->message_type(i)->options().GetExtension(msg::id))
        numbers.add(id, file->message_type(i));
  return numbers;
}

const Numbers& ours() {
  static const Numbers all =
      collect<msg::BattleReqMsg, msg::ZillionEvent, msg::TrialResMsg, msg::IntReqMsg, msg::ArenaResMsg,
              msg::ZhenfaReqMsg, msg::HeroResMsg, msg::BookResMsg, msg::ItemMove, msg::LeagueReqMsg,
              msg::PlayerInfoResMsg, msg::TransFoodReqMsg, msg::ChatReqMsg, msg::StoreResMsg, msg::Quest>();
  return all;
}

Numbers& numbers() {
  static Numbers all = ours();
  return all;
}

}  // namespace

int idOf(const Message& message) {
  const auto known = numbers().ids.find(message.GetDescriptor());
  return known == numbers().ids.end() ? 0 : known->second;
}

void renumber(const std::multimap<std::string, int>& agreed) {
  Numbers now;
  // Equal keys keep the order in which they were inserted, so the last number agreed on ends up in
  // ids.
  for (const auto& [type, id] : ours().ids)
    for (auto [other, end] = agreed.equal_range(type->name()); other != end; ++other)
      now.add(other->second, type);
  // Where A is 5 and B is 6 and only A is given the new number 6, B's own is taken, so B has none
  // and idOf gives 0 for it.
  for (const auto& [type, id] : ours().ids)
    if (!now.ids.contains(type) && !std::ranges::count(agreed | std::views::values, id)) now.add(id, type);
  // Put in place only now, so the old table stays if add throws.
  numbers() = std::move(now);
}

std::unique_ptr<Message> newMessage(int id) {
  const auto known = numbers().types.find(id);
  if (known == numbers().types.end()) return nullptr;
  const Descriptor* type = known->second;
  return std::unique_ptr<Message>(
      google::protobuf::MessageFactory::generated_factory()->GetPrototype(type)->New());
}
