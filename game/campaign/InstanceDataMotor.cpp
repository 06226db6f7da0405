/*
 * Holds the points of one map and changes their flags singly. init replaces everything without an
 * event, so listeners hear only of later changes through set.
 */
#include "game/campaign/InstanceDataMotor.h"

#include <algorithm>
#include <utility>

void InstanceDataMotor::init(InstanceMapData newMap, std::vector<InstancePointData> newPoints, int current) {
  map = std::move(newMap);
  points = std::move(newPoints);
  currentPointId = current;
}

const InstancePointData* InstanceDataMotor::getPointData(int pointId) const {
  const auto point = std::ranges::find(points, pointId, &InstancePointData::pointId);
  return point == points.end() ? nullptr : &*point;
}

void InstanceDataMotor::set(int pointId, bool InstancePointData::*flag, bool value) {
  const auto point = std::ranges::find(points, pointId, &InstancePointData::pointId);
  // exchange writes the new value and returns the old one; if they are equal, no event goes out.
  if (point == points.end() || std::exchange((*point).*flag, value) == value) return;
  emit(InstancePointDataChange{pointId});
}
