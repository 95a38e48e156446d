#pragma once

#include "engine/core/Math.h"
#include "engine/scene/Component.h"

namespace ReactiveViewLayer {

enum class SelectionTypes { END = 0, BOUNCE = 1, GROW = 2 };  // END: nothing is played

// Shows that its object was chosen: it jumps, or grows, for a moment. The effect's clock runs five times as fast as the
// game's, and a duration is in its seconds.
class SelectionUpdater : public engine::Component {
 public:
  using Vector3 = engine::Vector3;

  void SetSelectionUpdater(SelectionTypes selection);
  // From one offset or scale towards another, which it reaches after a second.
  void SetSelectionUpdater(SelectionTypes selection, const Vector3& startSize, const Vector3& endSize,
                           float totalDuration) {
    SetSelectionUpdater(selection, startSize, endSize, 0, totalDuration);
  }
  void SetSelectionUpdater(SelectionTypes selection, const Vector3& startSize, const Vector3& endSize, float startTime,
                           float totalDuration);
  void AddFadeEffect() { isFadeEffectActive_ = true; }  // its sprite fades in meanwhile

 private:
  void OnLateUpdate() override;
  void PutBack();
  void Fade(float alpha);

  SelectionTypes currentSelection_ = SelectionTypes::END;
  Vector3 startSize_{0}, endSize_{0};
  float startTime_ = 0, totalDuration_ = 0;
  float timeElapsed_ = 0;
  Vector3 initialSize_{0};  // or place: what the object goes back to
  bool isFadeEffectActive_ = false;
};

}  // namespace ReactiveViewLayer
