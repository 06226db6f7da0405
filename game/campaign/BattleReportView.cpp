// Who has won at a point of the campaign, and how: each of these fights can be watched.

#include "game/campaign/BattleReportModel.h"
#include "game/campaign/WatchReport.h"
#include "game/core/Language.h"
#include "game/net/Questions.h"
#include "game/ui/MainView.h"
#include "game/ui/ModuleSpec.h"
#include "game/ui/UIPanelBase.h"
#include "proto/Ask.h"
#include "proto/battle.pb.h"

namespace {

// The question that the panel waits for. It takes the point from the model, so nowBattleType and
// nowPointId must be set before the panel is opened.
struct PointReports {
  static constexpr bool REPEATABLE = true;
  auto message() const {
    const BattleReportModel& reports = model<BattleReportModel>();
    return request(Ask::PointReports, {reports.nowBattleType, reports.nowPointId});
  }
  bool isAnswer(const msg::PveRecordResMsg&) const { return true; }
};

class BattleReportItem : public View {
  static constexpr auto UI_NAME = "UIBattleReportItem";
  ELEMENT(Label, lb_text);
  ELEMENT(Label, lb_text2);
  ELEMENT(Label, lb_text3);
  ELEMENT(Button, btn_guanzhanbutton);

 public:
  explicit BattleReportItem(const BattleReportVo& report) : View(UI_NAME) {
    lb_text.text(report.lv);
    lb_text2.text(report.power);
    lb_text3.text(report.name);
    // The button keeps its own WatchReport and not the reference: the fastest report lies in a
    // local vector of BattleReportView's constructor, which is gone by the time of a tap.
    btn_guanzhanbutton.onTap([question = WatchReport{report.reportId}] {
      // Given to the main view, since the next line closes the panel that holds this button.
      watchReport(mainView(), question);
      close(BATTLE_REPORT);
    });
  }
};

class BattleReportView : public View {
  static constexpr auto UI_NAME = "UIBattleReport";
  ELEMENT(Node, con_1);
  ELEMENT(Node, con_2);
  ELEMENT(Node, con_3);
  ELEMENT(Node, con_4);
  ELEMENT(Node, con_5);
  ELEMENT(Node, img_icozuizao);
  ELEMENT(Node, img_icoguanjun);
  ELEMENT(Node, img_icoyajun);

 public:
  BattleReportView() : View(UI_NAME) {
    const BattleReportModel& reports = model<BattleReportModel>();
    // None or one, as a list, so that fill treats the fastest like the others.
    std::vector<BattleReportVo> first;
    if (reports.fast) first.push_back(*reports.fast);
    fill(first, {{&con_1, &img_icozuizao}});
    fill(reports.lowests, {{&con_2, &img_icoguanjun}, {&con_3, &img_icoyajun}});
    fill(reports.latests, {{&con_4}, {&con_5}});
  }

 private:
  struct Place {
    Node* row;
    Node* badge = nullptr;
  };

  // The places decide, not the reports: with one report for two places the second row says that
  // there is nobody and its badge is hidden, while a third report would not be shown.
  static void fill(const std::vector<BattleReportVo>& reports, const std::vector<Place>& places) {
    for (size_t i = 0; i < places.size(); ++i) {
      const auto& [row, badge] = places[i];
      const bool isThere = i < reports.size();
      if (badge) badge->visible(isThere);
      // The cast gives both branches the type void, which the conditional needs.
      isThere ? void(row->add<BattleReportItem>(reports[i])) : sayThatNobody(*row);
    }
  }

  static void sayThatNobody(Node& row) {
    Label& words = row.add<Label>(lang("battleReport_none"), TextStyle{.size = 16, .color = 0xC9A878});
    // Halfway down the row: words 20 high in a row of 50 begin at 15.
    words.position(8, std::round((row.height() - words.height()) / 2));
  }
};

class BattleReportBaseView : public UIPanelBase {
  static constexpr auto UI_NAME = "UIBattleReportBase";
  ELEMENT(Node, con_1);

 public:
  BattleReportBaseView() : UIPanelBase(UI_NAME) { con_1.add<BattleReportView>(); }
};

// The view reads the model just once, in its constructor, hence the wait for the answer.
const ModuleSpec battleReport = module<BattleReportBaseView>(
    BATTLE_REPORT, {.layouts = {"UIBattleReportBase", "UIBattleReport", "UIBattleReportItem"},
                    .waitsFor = answer<PointReports>(),
                    .again = Again::Replace});

}  // namespace
