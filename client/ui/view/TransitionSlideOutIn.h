#pragma once

#include "engine/core/Callback.h"
#include "engine/scene/Routine.h"
#include "toolkit/core/Widget.h"

namespace ReactiveViewLayer {

// In units and seconds.
struct TransitionSlideOutInConfig {
  float distance = 0;
  float durationOut = 0;
  float alphaOut = 1;  // at the end of its way out
  float durationPause = 0;
  float durationIn = 0;

  static void describe(auto& type) {
    Fields<&TransitionSlideOutInConfig::distance, &TransitionSlideOutInConfig::durationOut,
           &TransitionSlideOutInConfig::alphaOut, &TransitionSlideOutInConfig::durationPause,
           &TransitionSlideOutInConfig::durationIn>(type);
  }
};

// Turns pages: a widget leaves to one side and comes back from the other, where it had been when this was made. Whoever
// changes what it shows does so before it comes back:
//
//   slide_.Run(-1, [this] { ShowNextPage(); });
class TransitionSlideOutIn {
 public:
  TransitionSlideOutIn(const engine::Ref<toolkit::Widget>& widget, const TransitionSlideOutInConfig& config);

  // To the right with 1, to the left with -1. Nothing happens while it is on its way.
  void Run(float direction, const engine::Action<>& onPause = {});

 private:
  struct Page {
    engine::Ref<toolkit::Widget> widget;
    float alpha = 1;
    engine::Vector3 position{0};
    TransitionSlideOutInConfig config;
    void Place(float x, float newAlpha) const;
  };
  static engine::Routine Slide(Page page, float way, engine::Action<> onPause);

  Page page_;
  engine::RoutineHandle run_;
};

}  // namespace ReactiveViewLayer
