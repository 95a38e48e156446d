#pragma once

#include <string>
#include <string_view>
#include <vector>

#include "client/progression/tours/BTBehavior.h"
#include "engine/core/Math.h"

// Points at one widget after the other, each as soon as it appears. `stack` is a comma-separated list of steps, such as
// "UIEventListener:Events:60;0;0:-90": kind, name, offset from the widget's center, and rotation of the arrow. The tour
// ends before the first step that lacks a part or has an unknown kind. Numbers that cannot be read count as 0.
struct BT_OpenUIStackTour : BTSequence {
  explicit BT_OpenUIStackTour(std::string_view stack);

  // Returns a step as a string.
  static std::string GetItemString(std::string_view kind, std::string_view name, const engine::Vector3& offset,
                                   float arrowRotation);
  static std::string ConcatItems(const std::vector<std::string>& items);  // joins steps to the constructor's `stack`
};
