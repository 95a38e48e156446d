/*
 * Moves a panel's content by finger, wheel, fling and spring. Hold, StartDrag and Drag act while a
 * finger is down; the last release turns the finger's recent movement into `currentMomentum`, and
 * OnUpdate then calls Step in each frame until the content rests. FindRange, built on Region and
 * Bounds, measures from the current position, so its result is valid only until the next move.
 * While `isMovedBySpring_` is set, Step only waits for the SpringPanel to end.
 */
#include "toolkit/scroll/ScrollView.h"

#include <algorithm>
#include <cmath>

#include "engine/core/NotifyAll.h"
#include "engine/core/Time.h"
#include "toolkit/input/Touch.h"
#include "toolkit/scroll/SpringPanel.h"

namespace toolkit {

REGISTER_CLASS(ScrollView, Layout);

namespace {

constexpr float kTolerance = 0.01f;           // units; positions closer than this count as equal
constexpr float kInvisibleDistance = 0.5f;    // units; a shorter movement is invisible
constexpr float kOverscrollFactor = 0.55f;    // fraction of a drag that content follows just beyond its ends
constexpr float kSpringRate = 14;             // how fast content springs back
constexpr float kFlingSampleSeconds = 0.05f;  // only the finger's last movement determines the speed of a fling
constexpr float kWheelStep = 100;             // units for each notch of the wheel
constexpr float kWheelDamping = 14;           // as `dampenStrength`, for movements by the wheel
constexpr float kTooFastToClick = 60;         // units per second

// Returns how far content moves beyond its end when the finger has moved `finger` units beyond it. The content follows
// less and less, and never moves more than `viewLength` beyond its end.
float ContentOverscroll(float finger, float viewLength) {
  // With a view of 300, a finger 100 beyond the end gives a ratio of 0.183, and the content moves
  // 46.5.
  const float ratio = std::abs(finger) * kOverscrollFactor / viewLength;
  return std::copysign(viewLength * ratio / (ratio + 1), finger);
}

// The inverse of ContentOverscroll: returns how far the finger is beyond the end.
float FingerOverscroll(float content, float viewLength) {
  // The limit of 0.99 keeps the divisor above zero when something else has moved the content by a
  // whole view length or more.
  const float fraction = std::min(std::abs(content) / viewLength, 0.99f);
  return std::copysign(viewLength / kOverscrollFactor * fraction / (1 - fraction), content);
}

}  // namespace

// ---- Content and region

bool ScrollView::MovesAlong(int axis) const {
  switch (movement) {
    case Movement::Horizontal: return axis == 0;
    case Movement::Vertical: return axis == 1;
    case Movement::Custom: return customMovement[axis] != 0;
    default: return true;
  }
}

const Vector4& ScrollView::Bounds() {
  const std::uint32_t version = Owner().TreeVersion();
  if (areBoundsKnown_ && version == treeVersion_) return bounds_;
  areBoundsKnown_ = true;
  treeVersion_ = version;
  const engine::Bounds box = CalculateBounds(Owner(), Owner());
  bounds_ = {Vector2(box.Min()), Vector2(box.Max())};
  std::vector<LongContent*> contents;
  Owner().GetAllInChildren(contents);
  for (const LongContent* content : contents) content->Extend(bounds_);
  return bounds_;
}

Vector4 ScrollView::Region() const {
  const Panel* panel = GetPanel();
  if (!panel) return Vector4(0);
  const Vector2 border = panel->clipping == Panel::Clipping::SoftClip ? panel->clipSoftness : Vector2(0);
  return panel->Sides() + Vector4(border, -border);
}

float ScrollView::Range::Nearest(float offset) const { return std::clamp(offset, low, high); }

// Sides are stored as low x, low y, high x, high y. A region from -150 to 150 with content from
// -1850 to 150 gives the range 0 to 1700: no way down, 1700 up. For content that fits, `low` would
// align the upper ends and `high` the lower ones, and the pivot chooses between them.
ScrollView::Range ScrollView::FindRange(int axis) {
  const Vector4 region = Region();
  const Vector4& content = Bounds();
  const float low = region[axis + 2] - content[axis + 2], high = region[axis] - content[axis];
  if (low < high) return {low, high};
  const float offset = glm::mix(high, low, PivotOffset(contentPivot)[axis]);
  return {offset, offset};
}

void ScrollView::MoveRelative(const Vector2& offset) {
  if (Panel* panel = GetPanel()) panel->Scroll({offset, 0});
}

void ScrollView::ResetPosition() {
  const Vector2 pivot = PivotOffset(contentPivot);
  SetDragAmount(pivot.x, 1 - pivot.y);
  // LayOut compares the position with this to see whether anything has moved the content since.
  start_ = Owner().LocalPosition();
}

void ScrollView::SetDragAmount(float x, float y) {
  // A spring that is still enabled would pull the content away again.
  if (SpringPanel* spring = Spring()) spring->SetEnabled(false);
  currentMomentum = {0, 0};
  InvalidateBounds();
  // Positive y is up, but amounts count from the top: 1 for y becomes 0 here, which selects `high`
  // and shows the bottom end.
  const Vector2 amount(x, 1 - y);
  Vector2 offset(0);
  for (int axis = 0; axis < 2; ++axis) {
    if (!MovesAlong(axis)) continue;
    const Range range = FindRange(axis);
    offset[axis] = glm::mix(range.high, range.low, amount[axis]);
  }
  MoveRelative(offset);
}

Vector2 ScrollView::DragAmount() {
  const auto amountAlong = [this](int axis, float whenItFits) {
    const Range range = FindRange(axis);
    return range.IsSinglePosition() ? whenItFits : engine::Clamp01(range.high / (range.high - range.low));
  };
  return {amountAlong(0, 0), 1 - amountAlong(1, 1)};
}

Vector2 ScrollView::VisibleFraction() {
  const Vector4 region = Region();
  const Vector4& content = Bounds();
  Vector2 fraction(1);
  for (int axis = 0; axis < 2; ++axis) {
    const float length = content[axis + 2] - content[axis];
    if (length > 0) fraction[axis] = engine::Clamp01((region[axis + 2] - region[axis]) / length);
  }
  return fraction;
}

void ScrollView::RestrictWithinBounds(bool instant) {
  InvalidateBounds();
  if (!instant) {
    isMoving_ = true;
    return;
  }
  currentMomentum = {0, 0};
  Vector2 offset(0);
  for (int axis = 0; axis < 2; ++axis) {
    if (MovesAlong(axis)) offset[axis] = FindRange(axis).Nearest(0);
  }
  MoveRelative(offset);
}

void ScrollView::Notify(const Action<>& listeners) const {
  engine::NotifyAll([this] { return "a ScrollView event of " + ObjectName(); }, listeners);
}

void ScrollView::Remember(engine::InitialState& initialState) {
  Layout::Remember(initialState);
  initialState.Keep(onDragStarted, onDragFinished, onMomentumMove, onStoppedMoving, currentMomentum, isMoving_, start_);
  initialState.Add([this] { InvalidateBounds(); });
}

// ---- Touches and the wheel

SpringPanel* ScrollView::Spring() const {
  auto* spring = Owner().Get<SpringPanel>();
  return spring && spring->IsEnabled() ? spring : nullptr;
}

void ScrollView::Hold(bool isDown) {
  if (!IsActiveAndEnabled()) return;
  if (!isDown) {
    // OnDisable sets the count to 0, so a release can arrive for a finger that is no longer
    // counted.
    if (fingers_ == 0) return;
    --fingers_;
    if (fingers_ == 0) Release();
    return;
  }
  ++fingers_;
  if (fingers_ > 1) return;
  // A touch stops content that is moving. If the content was fast, the touch does not click anything, either.
  if (SpringPanel* spring = Spring()) {
    spring->SetEnabled(false);
    // Makes Step run after the release, so that content which the spring left beyond its ends
    // returns.
    isMoving_ = true;
  }
  isMovedBySpring_ = false;
  if (isMoving_ && glm::length(currentMomentum) > kTooFastToClick) CurrentTouch()->canClick = false;
  currentMomentum = moved_ = recentMovement_ = {0, 0};
  recentTime_ = 0;
  InvalidateBounds();
}

void ScrollView::StartDrag() {
  if (fingers_ == 0) return;
  isDragged_ = isMoving_ = true;
  Notify(onDragStarted);
}

void ScrollView::Drag(Vector2 delta) {
  if (!isDragged_) return;
  if (movement == Movement::Custom) delta *= customMovement;
  for (int axis = 0; axis < 2; ++axis) {
    if (!MovesAlong(axis) || (disableDragIfFits && FindRange(axis).IsSinglePosition())) delta[axis] = 0;
  }
  // Adds up the finger's movement, not the content's, so resistance at an end does not lower the
  // measured speed.
  moved_ += delta;
  MoveRelative({ContentMovement(0, delta.x), ContentMovement(1, delta.y)});
}

// Returns how far the content moves when the finger moves by `delta`.
float ScrollView::ContentMovement(int axis, float delta) {
  if (delta == 0) return 0;
  const Range range = FindRange(axis);
  const Vector4 region = Region();
  const float viewLength = std::max(region[axis + 2] - region[axis], 1.0f);
  // The content is now `-end` beyond its end. Turning that into the finger's distance, adding
  // `delta` and turning it back makes the position depend only on where the finger is: 100 out and
  // 100 back ends where it began, in any number of steps.
  const float end = range.Nearest(0);
  const float finger = end + FingerOverscroll(-end, viewLength) + delta;
  const float newEnd = range.Nearest(finger);
  return newEnd + ContentOverscroll(finger - newEnd, viewLength);
}

void ScrollView::MeasureSpeed(float seconds) {
  // Movement and time fade by the same factor, so their quotient is a weighted average speed: a
  // steady 20 units per 1/60 second gives 1200, however many frames it lasts. A finger held still
  // adds time but no movement, so the speed fades.
  const float decay = std::exp(-seconds / kFlingSampleSeconds);
  recentMovement_ = recentMovement_ * decay + moved_;
  recentTime_ = recentTime_ * decay + seconds;
  moved_ = {0, 0};
}

void ScrollView::Release() {
  if (isDragged_) {
    if (moved_ != Vector2(0)) MeasureSpeed(engine::time::UnscaledFrameTime());
    if (recentTime_ > 0) currentMomentum = recentMovement_ / recentTime_;
    // The lower limit keeps the divisions by `damping_` finite.
    damping_ = std::max(dampenStrength, 0.1f);
    isDragged_ = false;
  }
  // Called after the momentum is set, because listeners such as CenterOnChild ask where the fling
  // will end. A touch that merely stopped moving content gets here, too, so that they can choose a
  // new place.
  if (isMoving_) Notify(onDragFinished);
}

void ScrollView::Wheel(float notches) {
  if (fingers_ > 0 || !IsActiveAndEnabled()) return;
  if (SpringPanel* spring = Spring()) spring->SetEnabled(false);
  const int axis = MovesAlong(1) ? 1 : 0;
  if (!MovesAlong(axis)) return;
  const float ahead = damping_ == kWheelDamping ? RemainingFlingDistance()[axis] : 0;  // several notches add up
  const float offset = FindRange(axis).Nearest(ahead + notches * kWheelStep * (axis == 1 ? -1 : 1));
  const bool wasMoving = std::exchange(isMoving_, true);
  isMovedBySpring_ = false;
  damping_ = kWheelDamping;
  currentMomentum = {0, 0};
  // RemainingFlingDistance divides by the same damping, so this speed covers `offset`: 100 units
  // need 1400 per second.
  currentMomentum[axis] = offset * damping_;
  if (!wasMoving) Notify(onDragStarted);
  Notify(onDragFinished);
}

// ---- Motion

Vector2 ScrollView::RemainingFlingDistance() const { return currentMomentum / damping_; }

void ScrollView::LayOut() {
  if (startsAtPivot && (!start_ || *start_ == Owner().LocalPosition())) ResetPosition();
}

void ScrollView::OnDisable() {  // content that was moving comes to rest when this is enabled again
  fingers_ = 0;
  isDragged_ = false;
  currentMomentum = {0, 0};
}

void ScrollView::OnUpdate() {
  const float seconds = engine::time::UnscaledFrameTime();
  if (seconds <= 0) return;
  if (fingers_ > 0) {
    if (isDragged_) MeasureSpeed(seconds);
  } else if (isMoving_) {
    Step(seconds);
  }
}

void ScrollView::YieldToSpring() {
  currentMomentum = {0, 0};
  // If the content was at rest, no stop has to be reported when the spring ends.
  isMovedBySpring_ = isMoving_;
}

void ScrollView::FinishMoving() {
  isMoving_ = isMovedBySpring_ = false;
  Notify(onStoppedMoving);
}

void ScrollView::Step(float seconds) {
  if (isMovedBySpring_) {
    if (!Spring()) FinishMoving();
    return;
  }
  const Vector2 offset(Step(0, seconds), Step(1, seconds));
  MoveRelative(offset);
  if (offset != Vector2(0)) Notify(onMomentumMove);
  // A listener of onMomentumMove may have handed the content to a spring, so the flag is checked
  // again here.
  if (currentMomentum == Vector2(0) && glm::length(offset) < kTolerance && !isMovedBySpring_) FinishMoving();
}

// Calculates both the spring and the fling exactly, so that content stops at the same position at any frame rate.
float ScrollView::Step(int axis, float seconds) {
  float& speed = currentMomentum[axis];
  if (!MovesAlong(axis)) {
    speed = 0;
    return 0;
  }
  const Range range = FindRange(axis);
  const float end = range.Nearest(0);
  // Content flung against its end is still within the range but has no room left. The spring takes
  // over with the remaining speed, so the content swings out and comes back.
  const bool isAtEnd = speed > 0 ? range.high < kTolerance : speed < 0 && range.low > -kTolerance;
  if (std::abs(end) > kTolerance || isAtEnd) {
    // A critically damped spring, solved for the whole frame. Content 100 beyond its end and at
    // rest is still 73.6 beyond it after 1/14 second.
    const float push = speed - kSpringRate * end;
    const float decay = std::exp(-kSpringRate * seconds);
    const float next = (push * seconds - end) * decay;  // distance from the end
    speed = (speed - kSpringRate * push * seconds) * decay;
    // Speed counts as well, since content can pass the end while moving fast. Below both limits it
    // goes exactly to the end.
    if (std::abs(next) > kInvisibleDistance || std::abs(speed) > kInvisibleDistance * kSpringRate) return end + next;
    speed = 0;
    return end;
  }
  // This is the whole way still to go; 1200 units per second with a damping of 2 makes 600. Each
  // frame covers the share 1 - `decay` of it, so two short frames move as far as a long one.
  const float ahead = speed / damping_;
  if (std::abs(ahead) < kInvisibleDistance) {
    speed = 0;
    return range.Nearest(ahead);
  }
  const float decay = std::exp(-damping_ * seconds);
  speed *= decay;
  return range.Nearest(ahead * (1 - decay));
}

}  // namespace toolkit
