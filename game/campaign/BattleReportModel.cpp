#include "game/campaign/BattleReportModel.h"

#include "game/core/Json.h"
#include "game/net/Handles.h"
#include "game/net/Questions.h"
#include "proto/Ask.h"
#include "proto/battle.pb.h"

namespace {

struct PointReports {
  int battleType, pointId;
  auto message() const { return request(Ask::PointReports, {battleType, pointId}); }
  bool isAnswer(const msg::PveRecordResMsg&) const { return true; }
};

std::optional<BattleReportVo> reportOf(const std::string& text) {
  const Json report = readJson(text);
  if (!report.is_object()) return {};
  return BattleReportVo{.name = textIn(report, "0"),
                        .lv = static_cast<int>(numberIn(report, "1")),
                        .power = static_cast<int>(numberIn(report, "2")),
                        .reportId = textIn(report, "3")};
}

std::vector<BattleReportVo> reportsOf(const google::protobuf::RepeatedPtrField<std::string>& texts) {
  std::vector<BattleReportVo> reports;
  for (const std::string& text : texts)
    if (const auto report = reportOf(text)) reports.push_back(*report);
  return reports;
}

const Handles<msg::PveRecordResMsg> reports{[](const msg::PveRecordResMsg& message) {
  BattleReportModel& reports = model<BattleReportModel>();
  reports.fast = reportOf(message.fastest());
  reports.lowests = reportsOf(message.lowest());
  reports.latests = reportsOf(message.latest());
  emit(BattleReportDataReceived{});
}};

}  // namespace

void BattleReportModel::askForReports() const { ask(PointReports{nowBattleType, nowPointId}); }
