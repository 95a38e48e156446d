#pragma once

#include <string>
#include <string_view>
#include <vector>

#include "client/progression/tours/BTBehavior.h"
#include "engine/core/Math.h"

// Points at one widget after the other, each as soon as it is there. The text has a step for each, such as
// "UIEventListener:Events:60;0;0:-90": its kind, its name, how far from its middle, and how the arrow is turned. A text
// that is broken leads nowhere.
struct BT_OpenUIStackTour : BTSequence {
  explicit BT_OpenUIStackTour(std::string_view stack);

  // What such texts are made of.
  static std::string GetItemString(std::string_view kind, std::string_view name, const engine::Vector3& offset,
                                   float arrowRotation);
  static std::string ConcatItems(const std::vector<std::string>& items);
};
