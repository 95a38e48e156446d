/*
 * Plays a short effect on its owner's position or scale, one step per late update. Setting an
 * effect stores the transform to return to; each update then advances the clock and derives the
 * step from it. Once the duration has passed, the stored transform is put back and the component
 * idles until the next effect is set.
 */
#include "client/ui/view/SelectionUpdater.h"

#include "engine/core/Time.h"
#include "engine/scene/SceneObject.h"
#include "toolkit/sprites/Sprite.h"

namespace ReactiveViewLayer {

REGISTER_CLASS(SelectionUpdater, engine::Component);

void SelectionUpdater::SetSelectionUpdater(SelectionTypes selection) {
  Vector3 start = startSize_, end = endSize_;
  if (selection == SelectionTypes::BOUNCE) start = Vector3(0), end = {0, 0.5f, 0};
  if (selection == SelectionTypes::GROW) start = Vector3(1), end = {1.5f, 1, 1.5f};
  // Plays only half of the way to the end values: with a duration of 0.5, a growing object gets to
  // about 1.25 in x and z.
  SetSelectionUpdater(selection, start, end, 0.5f);
}

void SelectionUpdater::SetSelectionUpdater(SelectionTypes selection, const Vector3& startSize, const Vector3& endSize,
                                           float startTime, float totalDuration) {
  RestoreTransform();  // ends an effect that is still running
  currentSelection_ = selection;
  startSize_ = startSize;
  endSize_ = endSize;
  startTime_ = startTime;
  totalDuration_ = totalDuration;
  // Must be read after RestoreTransform, or the state of a half-played effect would become the one
  // to return to.
  initialSize_ = selection == SelectionTypes::GROW ? Owner().LocalScale() : Owner().LocalPosition();
}

void SelectionUpdater::OnLateUpdate() {
  if (currentSelection_ == SelectionTypes::END) return;
  timeElapsed_ += engine::time::FrameTime() * 5;
  const float elapsed = timeElapsed_ - startTime_;
  if (elapsed > totalDuration_) {
    RestoreTransform();
    timeElapsed_ = 0;
    currentSelection_ = SelectionTypes::END;
    return;
  }
  const Vector3 size = engine::Lerp(startSize_, endSize_, elapsed);
  if (elapsed >= 0 && isFadeEffectActive_) Fade(engine::Clamp01(elapsed));
  if (currentSelection_ == SelectionTypes::GROW) {
    Owner().SetLocalScale(size);
  } else {
    // Adds to the current position, so the offsets of successive frames pile up until
    // RestoreTransform undoes them.
    Owner().SetLocalPosition(Owner().LocalPosition() + size);
  }
}

void SelectionUpdater::RestoreTransform() {
  if (currentSelection_ == SelectionTypes::GROW) Owner().SetLocalScale(initialSize_);
  if (currentSelection_ == SelectionTypes::BOUNCE) Owner().SetLocalPosition(initialSize_);
}

void SelectionUpdater::Fade(float alpha) {
  if (auto* sprite = Owner().Get<toolkit::Sprite>()) sprite->SetAlpha(alpha);
}

}  // namespace ReactiveViewLayer
