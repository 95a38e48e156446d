#pragma once

#include "engine/core/Math.h"
#include "engine/scene/Component.h"

namespace ReactiveViewLayer {

enum class SelectionTypes { END = 0, BOUNCE = 1, GROW = 2 };  // END: nothing is played

// Highlights a selected object: it bounces or grows for a moment. The effect's clock runs five times as fast as the
// game's, so a duration of 1 is a fifth of a second. An effect that replaces a running one continues its clock.
class SelectionUpdater : public engine::Component {
 public:
  using Vector3 = engine::Vector3;

  void SetSelectionUpdater(SelectionTypes selection);
  // Changes the offset or scale from `startSize` towards `endSize`. `totalDuration` does not change the speed:
  // `endSize` would be reached after a duration of 1.
  void SetSelectionUpdater(SelectionTypes selection, const Vector3& startSize, const Vector3& endSize,
                           float totalDuration) {
    SetSelectionUpdater(selection, startSize, endSize, 0, totalDuration);
  }
  void SetSelectionUpdater(SelectionTypes selection, const Vector3& startSize, const Vector3& endSize, float startTime,
                           float totalDuration);
  void AddFadeEffect() { isFadeEffectActive_ = true; }  // its sprite fades in during the effect

 private:
  void OnLateUpdate() override;
  void RestoreTransform();
  void Fade(float alpha);

  SelectionTypes currentSelection_ = SelectionTypes::END;
  Vector3 startSize_{0}, endSize_{0};
  float startTime_ = 0, totalDuration_ = 0;
  float timeElapsed_ = 0;
  Vector3 initialSize_{0};  // original scale or position
  bool isFadeEffectActive_ = false;
};

}  // namespace ReactiveViewLayer
