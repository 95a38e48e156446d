/*
 * Each frame, CheckInput sorts the touches by their number: one finger can press, rest, drag and
 * tap, and two or more can zoom. Whenever the number changes, the old gesture is ended before the
 * new one begins, so listeners see its closing events first. CheckWheel runs later in the frame
 * and presents turns of the wheel as a zoom with two fingers. A replaceable filter decides which
 * touches and turns belong to widgets. The components at the end install such filters.
 */
#include "client/world/input/InputManager.h"

#include <algorithm>
#include <cmath>
#include <utility>

#include "client/rules/data/BalanceDataFacade.h"
#include "client/rules/data/GlobalValues.h"
#include "client/ui/kit/QueltWindowLayer.h"
#include "client/ui/window/WindowManager.h"
#include "engine/core/Find.h"
#include "engine/core/Screen.h"
#include "engine/core/Time.h"
#include "engine/scene/LayerMask.h"
#include "engine/scene/Layers.h"
#include "engine/scene/SceneObject.h"
#include "toolkit/input/HitTest.h"

REGISTER_CLASS(InputManager, engine::Component);
REGISTER_CLASS(InputManagerFilterAllGui, engine::Component);
REGISTER_CLASS(InputManagerFilterUiEvents, engine::Component);
REGISTER_CLASS(InputManagerFilterUiLayers, engine::Component);

// A pinch that widens by 200 pixels on a screen of 1000 zooms by 200 / 1000 * 3 = 0.6.
static constexpr float kZoomPerScreenWidth = 3;
static constexpr float kWheelTimeoutSeconds = 0.45f;  // a longer break between notches ends the zoom
static constexpr int kWheelFinger = -1;               // passed to touch filters instead of a finger

static engine::Ref<InputManager> latestInputManager;

// The thresholds are squared as well: 100 stands for 10 pixels.
static float SqrLength(engine::Vector2 vector) { return glm::dot(vector, vector); }

InputManager* InputManager::Instance() { return latestInputManager.Get(); }

void InputManager::OnCreate() {
  latestInputManager = this;
  Owner().KeepAcrossScenes();
}

// Changes the present manager only. One that is created later has no long presses until this is
// called again.
void InputManager::ConfigureFromConfig() {
  InputManager* manager = Instance();
  if (!manager) return;
  const GlobalValues::Info& values = BalanceDataFacade::Instance().global_values();
  manager->m_longPressHintThreshold = values.LongPressHintThreshold;
  manager->m_longPressThreshold = values.LongPressThreshold;
}

InputManager::GlobalTouchFilterDelegate InputManager::GlobalTouchFilter() {
  return Instance() ? Instance()->globalTouchFilterFunc : nullptr;
}

// Without a manager the filter is dropped, not kept for a later one.
void InputManager::SetGlobalTouchFilter(GlobalTouchFilterDelegate filter) {
  if (InputManager* manager = Instance()) manager->globalTouchFilterFunc = std::move(filter);
}

bool InputManager::ShouldProcessTouch(int fingerIndex, Vector2 position) const {
  return !globalTouchFilterFunc || globalTouchFilterFunc(fingerIndex, position);
}

void InputManager::CheckInput() {
  const auto touches = engine::input::Touches();
  // Must come before UpdateSingleTouch, so that the zoom is released before the remaining finger
  // can start a drag.
  if (touches.size() < 2) EndPinch();
  if (touches.size() == 1) return UpdateSingleTouch(touches[0]);
  EndSingleTouch();
  // These flags outlast a pinch: a finger that began on a widget still belongs to it after the
  // second finger has gone.
  if (touches.empty()) {
    filteredOut = clearFilterForDragOnly = false;
  } else {
    UpdatePinch(touches);
  }
}

// ---- One finger

void InputManager::UpdateSingleTouch(const Touch& touch) {
  const bool isNew = touch.phase == Touch::Phase::Began;
  if (isNew) m_dispatcher.PressUnfiltered(touch.position);
  if (!clearFilterForDragOnly && BelongsToWidget(touch)) return;
  // The distance of a drag counts from here, not from where such a finger first landed.
  if (isNew || (!singleTouchActive && !touch.IsOver())) {  // the finger that remains after a pinch is followed, too
    singleTouchActive = true;
    firstTouchPos = touch.position;
  }
  // A finger taken over later gets no press, and therefore neither a release nor a tap.
  if (isNew && !clearFilterForDragOnly) {
    m_longPressDuration = 0;
    press_ = {touch.position, true};
    m_dispatcher.Press(touch.position);
  }
  // The drag comes first, because an active drag stops the long press from counting. The lift
  // comes last, so that DragEnd follows the last Drag.
  UpdateDrag(touch);
  UpdateLongPress(touch);
  if (touch.IsOver()) OnFingerLifted(touch);
}

// The filter is only asked when the finger lands, because the touched widget may disappear before the finger is lifted.
bool InputManager::BelongsToWidget(const Touch& touch) {
  // The frame of the lift still belongs to the widget; the flag is cleared for the next touch.
  if (filteredOut) {
    filteredOut = !touch.IsOver();
    return true;
  }
  filteredOut = touch.phase == Touch::Phase::Began && !ShouldProcessTouch(touch.finger, touch.position);
  return filteredOut;
}

void InputManager::UpdateDrag(const Touch& touch) {
  const bool isFar = singleTouchActive && SqrLength(touch.position - firstTouchPos) > DragSqrThreshold;
  // Once begun, a drag is reported in each frame, even if the finger rests or returns to its
  // start.
  if (!m_drag.isActive && !isFar) return;
  const Vector2 previousPosition = touch.position - touch.delta;
  const bool isNew = !m_drag.isActive;
  m_drag = {touch.position, true};
  // The first frame raises both events, so listeners of OnDrag alone don't miss its movement. What
  // the finger moved in earlier frames, below the threshold, isn't reported.
  if (isNew) m_dispatcher.DragStart(previousPosition, touch.position);
  m_dispatcher.Drag(previousPosition, touch.position);
}

void InputManager::UpdateLongPress(const Touch& touch) {
  if (m_drag.isActive || !press_.isActive || m_isLongPress || m_longPressThreshold <= 0) return;
  // The frame in which the finger lands counts, too. Both comparisons below are strict, so the
  // hint can reach exactly 1 one frame before the long press.
  m_longPressDuration += engine::time::FrameTime();
  if (m_longPressDuration > m_longPressThreshold) {
    m_isLongPress = true;
    m_dispatcher.LongPress(touch.position);
  } else if (m_longPressHintThreshold > 0 && m_longPressDuration > m_longPressHintThreshold) {
    m_dispatcher.LongPressHint(touch.position, m_longPressDuration / m_longPressThreshold);
  }
}

void InputManager::OnFingerLifted(const Touch& touch) {
  m_isLongPress = singleTouchActive = filteredOut = clearFilterForDragOnly = false;
  if (std::exchange(press_.isActive, false)) {
    const Vector2 pressedPosition = press_.position;
    m_dispatcher.Release(touch.position);
    // Only the distance between landing and lifting counts. A long press or a drag that returns to
    // its start still ends in a tap, unless RemoveActivePress was called.
    if (SqrLength(touch.position - pressedPosition) < TapSqrThreshold) m_dispatcher.Tap(touch.position);
  }
  if (std::exchange(m_drag.isActive, false)) m_dispatcher.DragEnd(touch.position - touch.delta, touch.position);
}

// Ends the press and the drag of a finger that wasn't lifted, for example because a second one has landed.
void InputManager::EndSingleTouch() {
  m_isLongPress = singleTouchActive = false;
  if (std::exchange(m_drag.isActive, false)) m_dispatcher.DragEnd(m_drag.position, m_drag.position);
  // Reports where the finger landed, not where it is now. There is no tap, because the finger
  // wasn't lifted.
  if (std::exchange(press_.isActive, false)) m_dispatcher.Release(press_.position);
}

// ---- Two fingers, and the wheel

void InputManager::UpdatePinch(std::span<const Touch> touches) {
  const Touch* found = engine::Find(touches, 0, &Touch::finger);
  if (!found) return EndPinch();
  const Touch& first = *found;
  // The last touch that isn't finger 0: for the fingers 1 and 0, in this order, that is finger 1.
  const Touch& second = touches.back().finger != 0 ? touches.back() : *(touches.end() - 2);
  const auto isNew = [](const Touch& touch) { return touch.phase == Touch::Phase::Began; };
  const auto beganOnWidget = [&](const Touch& touch) {
    return isNew(touch) && !ShouldProcessTouch(touch.finger, touch.position);
  };
  // Both fingers must land in the same frame to be refused. A finger that landed earlier isn't
  // new, so the zoom begins even if both are on widgets.
  if (!clearFilterForDragOnly && beganOnWidget(first) && beganOnWidget(second)) return EndPinch();

  // Closes the simulated press of the wheel before TwoPress opens another one.
  EndWheel(engine::input::PointerPosition());
  const Vector2 firstBefore = first.position - first.delta, secondBefore = second.position - second.delta;
  const bool begins = isNew(first) || isNew(second);
  // If one finger lands while the other lifts, the landing wins and the pinch ends in a later
  // frame.
  const bool ends = !begins && (first.IsOver() || second.IsOver());
  if (begins) {
    m_pinch.Start(firstBefore, secondBefore);
  } else {
    m_pinch.Update(firstBefore, secondBefore);
  }
  m_pinch.Update(first.position, second.position);
  // Read before EndPinch, which ends m_pinch.
  const float delta = m_pinch.Delta();
  if (begins) m_dispatcher.TwoPress(first.position, second.position);
  if (ends) EndPinch();
  if (std::max(SqrLength(first.delta), SqrLength(second.delta)) <= PinchDragSqrThreshold) return;
  m_dispatcher.MouseWheel(delta / static_cast<float>(engine::screen::Width()) * kZoomPerScreenWidth,
                          (first.position + second.position) * 0.5f);
}

void InputManager::EndPinch() {
  if (!m_pinch.Active) return;
  const Vector2 first = m_pinch.Touch0CurrentPosition, second = m_pinch.Touch1CurrentPosition;
  m_pinch.End(first, second);
  m_dispatcher.TwoRelease(first, second);
}

// Cameras only zoom between the press and the release of two fingers, so the mouse wheel simulates both.
void InputManager::CheckWheel() {
  const float wheelTurn = engine::input::Axis("Mouse ScrollWheel");
  const Vector2 pointer = engine::input::PointerPosition();
  const bool isPinch = engine::input::Touches().size() > 1;
  if (std::abs(wheelTurn) <= 1e-5f) {
    if (!m_isWheelZoom) return;
    m_wheelSecondsLeft -= engine::time::UnscaledFrameTime();
    if (m_wheelSecondsLeft <= 0) EndWheel(pointer);
    return;
  }
  if (!isPinch) {
    // The filter is asked at each notch, so a turn over a widget ends the zoom at once instead of
    // after the timeout.
    if (!ShouldProcessTouch(kWheelFinger, pointer)) return EndWheel(pointer);
    if (!std::exchange(m_isWheelZoom, true)) m_dispatcher.TwoPress(pointer, pointer);
    // Each notch restarts the timeout, so a series of notches is a single zoom.
    m_wheelSecondsLeft = kWheelTimeoutSeconds;
  }
  m_dispatcher.MouseWheel(wheelTurn * ScrollWheelZoomScale, pointer);
}

void InputManager::EndWheel(Vector2 pointer) {
  if (std::exchange(m_isWheelZoom, false)) m_dispatcher.TwoRelease(pointer, pointer);
}

// Labels and buttons over the scene let the mouse wheel through. Windows don't, because somebody who reads them doesn't
// want to zoom.
static bool IsWheelForWidgets(engine::Vector2 position) {
  engine::SceneObject* widget = toolkit::HitTest(position).object;
  const auto* windows = Hux::WindowManager::Instance();
  // With a window open, any widget under the pointer keeps the wheel, even if it can't scroll.
  if (widget && windows && windows->IsCovered(QueltWindowLayer::GameplayOverlay())) return true;
  return toolkit::FindHandler("OnScroll", widget);
}

void InputManagerFilterAllGui::OnStart() {
  // Filters return whether the scene gets the touch, hence the negation. Each of these components
  // replaces the filter set before, so the one that starts last counts.
  InputManager::SetGlobalTouchFilter([](int finger, engine::Vector2 position) {
    return !(finger == kWheelFinger ? IsWheelForWidgets(position) : toolkit::IsOverUI(position));
  });
}

void InputManagerFilterUiLayers::OnStart() {
  InputManager::SetGlobalTouchFilter([](int, engine::Vector2 position) {
    // Only the layer of the widget that was hit matters. The finger is ignored, so the wheel
    // follows the same rule.
    const engine::SceneObject* widget = toolkit::HitTest(position).object;
    return !widget || !engine::LayerMask(engine::layers::Mask({"UI", "GUI"})).Has(widget->Layer());
  });
}

void InputManagerFilterUiEvents::OnStart() {
  InputManager::SetGlobalTouchFilter([](int, engine::Vector2 position) { return !toolkit::IsOverUI(position); });
}
