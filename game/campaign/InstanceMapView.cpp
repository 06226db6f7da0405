#include "game/campaign/InstanceMapView.h"

#include "engine/Unicode.h"
#include "engine/platform/Cursor.h"
#include "engine/scene/Gestures.h"
#include "game/award/ItemShowVo.h"
#include "game/campaign/InstanceEnemyInfoPanel.h"
#include "game/core/Language.h"
#include "game/core/Resources.h"
#include "game/ui/DisplayAvatarClip.h"
#include "game/ui/Parts.h"
#include "game/ui/Placing.h"
#include "game/ui/Tips.h"
#include "game/ui/ToolTip.h"
#include "proto/Battle.h"

namespace {

constexpr auto PACK = "UIResCommon";
constexpr Color AWARD_COLOR = 0xFF9710, MEADOW = 0x7D8F5A;

// Who stands there and what he guards.
class InstancePointToolTip : public BaseTip {
 public:
  explicit InstancePointToolTip(const InstancePointData& point) {
    const TextStyle small{.size = 12}, orange{.size = 12, .color = AWARD_COLOR};
    line(lang("instanceTipName") + point.pointName, small);
    line(lang("instanceTipLevel") + std::to_string(point.pointLevel) + lang("label_level_end"), small);
    std::string awards;
    for (const ItemShowVo& award : getAwardList(point.awardId)) awards += award.name + " ";
    if (!awards.empty()) line(lang("instanceTipAward") + awards, orange);
  }
};

// What follows the flags of a point.
class PointView : public Node {
 protected:
  explicit PointView(const InstancePointData& point) : pointId_(point.pointId) {
    name(std::to_string(pointId_));
    onTap(*this, [this](Touch&) {
      if (data().ifClick) openEnemyInfoPanel(data());
    });
    on<InstancePointDataChange>([this](const InstancePointDataChange& change) {
      if (change.pointId == pointId_) show();
    });
  }

  const InstancePointData& data() const { return *model<InstanceDataMotor>().getPointData(pointId_); }
  virtual void show() { cursor(data().ifClick ? HAND : ""); }

 private:
  int pointId_;
};

class InstancePointAvatarView : public PointView {
 public:
  explicit InstancePointAvatarView(const InstancePointData& point) : PointView(point) {
    position(point.position.x, point.position.y);
    toolTip(*this, tip<InstancePointToolTip>(point));
    InstancePointAvatarView::show();
  }

 private:
  // The room that a figure takes, without the air around it: neighbours stand close.
  std::optional<Rect> area() const override { return Rect{-34, -74, 68, 92}; }

  void show() override {
    PointView::show();
    visible(data().ifVisible);
    if (data().ifVisible && children() == 0) buildFigure();
  }

  void buildFigure() {
    constexpr float RAISED = 22;
    Node& shadow = adopt(makePicture("img_renwuyingzi", PACK));
    centerAt(shadow, {});
    shadow.touchable(false);
    addAvatar(*this, data().modelRes, data().face, [](DisplayAvatarClip& figure) {
      figure.position(0, -RAISED);
      figure.touchable(false);
    });
  }
};

class InstancePointPopView : public PointView {
 public:
  explicit InstancePointPopView(const InstancePointData& point) : PointView(point) {
    constexpr float HEAD = 72, SHORT_FOOT = 18;
    const Rect rest = restOf(point);
    Node& bubble = adopt(makePicture(isLeft(point) ? "btn_qipaoLeft" : "btn_qipaoRight", PACK));
    bubble.size(WIDTH, std::max(point.position.y - HEAD - rest.y, HEIGHT + SHORT_FOOT));  // down to the head
    bubble.alpha(0.8f);
    write(point.speakPopup, isLeft(point));
    position(rest.x, rest.y);
    tween(*this, 1s, Ease::InOut).y(rest.y - 8).repeat().toAndFro();
    // Whoever makes way for its words is not to rise and sink with them.
    on<IsEnemyHeard>([this, rest](const IsEnemyHeard& question) {
      if (shown() && !parent()->toStage().around(rest).common(question.place).empty())
        question.isTaken = true;
    });
    InstancePointPopView::show();
  }

  // Where it stands at rest: above the point, as high as its table says, so that it hides few others. Where
  // the land ends, that would be beneath what the screen shows at its top: there it speaks from beside its
  // shoulder.
  static Rect restOf(const InstancePointData& point) {
    const float covered = isChallenge() ? 110 : 155;
    const float lift = point.height ? 60 + 30 * static_cast<float>(point.height) : 120;
    Point corner{point.position.x - (isLeft(point) ? WIDTH : 0), point.position.y - lift - HEIGHT};
    if (corner.y < covered) corner = {corner.x + (isLeft(point) ? -ASIDE : ASIDE), covered};
    return {corner.x, corner.y, WIDTH, HEIGHT};
  }

 private:
  static constexpr float WIDTH = 300, HEIGHT = 66, ASIDE = 20;
  std::optional<Rect> extent() const override { return Rect{0, 0, WIDTH, HEIGHT}; }  // without its foot
  static bool isChallenge() {
    return model<InstanceDataMotor>().mapData().battleType == BattleType::Challenge;
  }
  // It stands to the left of a point that lies far to the right. A challenge's window shows less of its land,
  // to 1000.
  static bool isLeft(const InstancePointData& point) {
    return point.position.x > (isChallenge() ? 1000 - WIDTH - ASIDE : 1100);
  }

  void show() override {
    PointView::show();
    visible(data().ifShowPop);
  }

  // A short call is large, a longer one has two lines.
  void write(const std::string& text, bool left) {
    constexpr size_t SHORT = 9;
    const bool isShort = characters(text).size() <= SHORT;
    Label& words = add<Label>(text, TextStyle{.size = isShort ? 22.f : 17.f, .color = BLACK, .bold = true});
    words.touchable(false);
    words.width(220);
    words.wrap(!isShort);
    words.position(left ? 10.f : 70.f, isShort ? 15.f : std::round((HEIGHT - 10 - words.height()) / 2));
  }
};

}  // namespace

std::string landPicture(const std::string& mapRes) { return img(mapRes, "img/" + mapRes); }

InstanceMapView::InstanceMapView() : DragScrollSprite(LAND) {
  const InstanceDataMotor& motor = model<InstanceDataMotor>();
  if (const Picture land = pictureOf(landPicture(motor.mapData().mapRes))) {
    add<Image>(land).size(LAND.width, LAND.height);
  } else {
    add<Fill>(LAND.width, LAND.height, MEADOW);  // its points can be fought all the same
  }
  Node& figures = add();
  for (const InstancePointData& point : motor.pointsData()) {
    figures.add<InstancePointAvatarView>(point);
    bubbles_.add<InstancePointPopView>(point);
  }
  bubbles_.raise();
  on<MoveToCurrentNowPoint>([this](const MoveToCurrentNowPoint& move) { moveToMapPoint(move.pointId); });
}

const Node& InstanceMapView::callOf(int pointId) const { return *bubbles_.find(std::to_string(pointId)); }

void InstanceMapView::moveToMapPoint(int pointId, bool glides) {
  const InstancePointData* point = model<InstanceDataMotor>().getPointData(pointId);
  if (!point) return;
  const Point middle = InstancePointPopView::restOf(*point).center();
  const Point corner{middle.x - stage().width() / 2, middle.y - stage().height() / 2};
  glides ? glideTo(corner) : moveTo(corner);
}
