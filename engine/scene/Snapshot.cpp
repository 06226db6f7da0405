/*
 * Paints its children into a picture the size of their extent, moved to its corner, and reuses
 * that until refresh() drops it.
 */
#include "engine/scene/Snapshot.h"

void Snapshot::refresh() {
  picture_ = {};
  redraw();
}

void Snapshot::renderContent(Painter& painter, const Look& look) {
  if (!picture_) {
    at_ = extent().value_or(Rect{});
    if (at_.empty()) return;
    painter.beginPicture({at_.width, at_.height});
    Node::renderContent(painter, {Matrix::shift({-at_.x, -at_.y})});
    picture_ = painter.endPicture();
  }
  painter.picture(look.moved(Matrix::shift({at_.x, at_.y})), picture_);
}
