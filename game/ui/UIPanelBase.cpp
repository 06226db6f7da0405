#include "game/ui/UIPanelBase.h"

#include "game/ui/Anchors.h"

UIPanelBase::UIPanelBase(std::string_view layout) : View(layout) {
  struct Kept {
    const char* part;
    Anchor at;
  };
  for (auto [part, at] : {Kept{"img_huabianz", Anchor::TopLeft}, Kept{"img_huabiany", Anchor::TopRight},
                          Kept{"btn_guanbibutton", Anchor::TopRight}, Kept{"img_title", Anchor::TopLeft}})
    if (Node* found = find(part)) anchor(*found, at);
  if (auto* button = dynamic_cast<Button*>(find("btn_guanbibutton"))) button->onTap([this] { close(); });
  stretch();
  stage().onResize(*this, [this] { stretch(); });
}

void UIPanelBase::stretch() {
  if (Node* frame = find("img_dadikuang")) frame->size(stage().width(), stage().height());
  if (Node* bar = find("img_782liang")) bar->width(stage().width() - 2 * bar->x());
}

std::optional<Rect> UIPanelBase::extent() const { return Rect{0, 0, stage().width(), stage().height()}; }

void UIPanelBase::initBG(std::unique_ptr<Node> picture) {
  if (!picture) throw std::invalid_argument("背景图不能为空");
  Node& shown = adopt(std::move(picture), 0);
  auto centre = [&shown] {
    shown.position(std::round((stage().width() - shown.width()) / 2),
                   std::round((stage().height() - shown.height()) / 2));
  };
  centre();
  stage().onResize(shown, centre);
}
