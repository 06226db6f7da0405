#pragma once

#include <functional>
#include <map>
#include <set>
#include <string>
#include <vector>

#include "engine/scene/Sequence.h"
#include "game/games/XiaoYaoYouModel.h"
#include "game/ui/DragScrollSprite.h"

// The player on the board.
class TanagerCharacterView : public Node {
 public:
  TanagerCharacterView() {
    name("player");
    touchable(false);
  }
  void stand(int direction) { show(getAvatarDJName(direction), direction); }
  void run(int direction) { show(getAvatarName(direction), direction); }

 private:
  void show(const std::string& clip, int direction);

  std::string looks_;
};

// What waits at a point.
class XYYBuildView : public Node {
 public:
  XYYBuildView(const XYYPointInfo& point, int type, std::function<void()> tapped);
  void invite(bool invites);  // an arrow hovers above it, and it can be tapped

 private:
  Ref<Node> arrow_;
};

// The land with all its points. It goes along with the player.
class XYYMapScene : public DragScrollSprite {
 public:
  explicit XYYMapScene(const std::function<void(int point)>& tapped);
  static std::vector<std::string> pictures();  // to be loaded before

  void stand();                               // where the model has him
  void pointAt(const std::set<int>& points);  // these can be tapped, and no others
  // Glides no further than it takes to see these, where nothing covers the screen.
  void reveal(const std::set<int>& points, const std::vector<Rect>& covered);
  void follow();
  Sequence walk();  // along the way that the last throw gave

 private:
  void put(Point place);
  Point beside(int point) const;  // where he comes from, so that he hides nobody whom he visits
  void addMark(const XYYLineVo& line);
  static Point cornerAt(Point place);

  const XiaoYaoYouModel& game_ = model<XiaoYaoYouModel>();
  Node &marks_ = add(), &way_ = add();
  std::map<int, XYYBuildView*> points_;
  TanagerCharacterView& figure_ = add<TanagerCharacterView>();
};
