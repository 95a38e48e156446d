#pragma once

#include "engine/core/Callback.h"
#include "engine/scene/Routine.h"
#include "toolkit/core/Widget.h"

namespace ReactiveViewLayer {

// Distances are in units, durations in seconds.
struct TransitionSlideOutInConfig {
  float distance = 0;
  float durationOut = 0;
  float alphaOut = 1;  // alpha after sliding out
  float durationPause = 0;
  float durationIn = 0;

  static void describe(auto& type) {
    Fields<&TransitionSlideOutInConfig::distance, &TransitionSlideOutInConfig::durationOut,
           &TransitionSlideOutInConfig::alphaOut, &TransitionSlideOutInConfig::durationPause,
           &TransitionSlideOutInConfig::durationIn>(type);
  }
};

// Turns pages: a widget slides out to one side, and comes back from the other to its original position. `onPause`
// changes its contents in between:
//
//   slide_.Run(-1, [this] { ShowNextPage(); });
class TransitionSlideOutIn {
 public:
  TransitionSlideOutIn(const engine::Ref<toolkit::Widget>& widget, const TransitionSlideOutInConfig& config);

  // `direction`: 1 slides out to the right, -1 to the left. Does nothing while a slide is running.
  void Run(float direction, const engine::Action<>& onPause = {});

 private:
  struct Page {
    engine::Ref<toolkit::Widget> widget;
    float alpha = 1;
    engine::Vector3 position{0};
    TransitionSlideOutInConfig config;
    void Place(float x, float newAlpha) const;
  };
  static engine::Routine Slide(Page page, float distance, engine::Action<> onPause);

  Page page_;
  engine::RoutineHandle run_;
};

}  // namespace ReactiveViewLayer
