/*
 * Turns the server's answer about the fights at a point into BattleReportModel. Each report is a
 * JSON text with the keys "0" to "3", and each answer replaces all that the model held of the one
 * before.
 */
#include "game/campaign/BattleReportModel.h"

#include "game/core/Json.h"
#include "game/net/Handles.h"
#include "proto/battle.pb.h"

namespace {

std::optional<BattleReportVo> reportOf(const std::string& text) {
  const Json report = readJson(text);
  // Text that is no JSON object gives nothing: fast becomes empty, and reportsOf drops the entry,
  // so later ones move up.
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
}};

}  // namespace
