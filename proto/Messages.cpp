#include "proto/Messages.h"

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

int idOf(const Descriptor& type) { return type.options().GetExtension(msg::id); }

// One message of each file leads to all of them.
template <class... OneOfEach>
std::unordered_map<int, const Descriptor*> collect() {
  std::unordered_map<int, const Descriptor*> types;
  for (const FileDescriptor* file : {OneOfEach::descriptor()->file()...})
    for (int i = 0; i < file->message_type_count(); ++i) {
      const Descriptor* type = file->message_type(i);
      const int id = idOf(*type);
      if (id && !types.emplace(id, type).second)
        throw std::logic_error("重复添加消息映射类型：" + std::to_string(id));
    }
  return types;
}

const Descriptor* typeOf(int id) {
  static const auto types =
      collect<msg::BattleReqMsg, msg::ZillionEvent, msg::TrialResMsg, msg::IntReqMsg, msg::ArenaResMsg,
              msg::ZhenfaReqMsg, msg::HeroResMsg, msg::BookResMsg, msg::ItemMove, msg::LeagueReqMsg,
              msg::PlayerInfoResMsg, msg::TransFoodReqMsg, msg::ChatReqMsg, msg::StoreResMsg, msg::Quest>();
  const auto found = types.find(id);
  return found == types.end() ? nullptr : found->second;
}

}  // namespace

int idOf(const Message& message) { return idOf(*message.GetDescriptor()); }

std::unique_ptr<Message> newMessage(int id) {
  const Descriptor* type = typeOf(id);
  if (!type) return nullptr;
  return std::unique_ptr<Message>(
      google::protobuf::MessageFactory::generated_factory()->GetPrototype(type)->New());
}
