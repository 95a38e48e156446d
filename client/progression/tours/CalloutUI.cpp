/*
 * Lends out CalloutPointers from a pool and flies an extra arrow to positions far from the last
 * touch. The static functions find the open window, take a pointer from GetPointer and start it
 * with PointTo or one of its variants. When a pointer completes, Recycle cleans it up and parks it
 * in m_pendingReady, and MakeReady moves it to m_inactivePointers at the end of the frame.
 * FlyCircle runs on its own and follows m_lastPointer for as long as that is in use.
 */
#include "client/progression/tours/CalloutUI.h"

#include <algorithm>
#include <cmath>

#include "client/core/runtime/Util.h"
#include "client/ui/kit/QueltWindowLayer.h"
#include "client/ui/window/WindowManager.h"
#include "client/world/camera/CameraUtils.h"
#include "engine/core/Find.h"
#include "engine/core/Time.h"
#include "toolkit/input/Touch.h"

REGISTER_CLASS(CalloutUI, Hux::Window);

using TargetType = CalloutPointer::TargetType;

static engine::Ref<CalloutUI> calloutWindow;

CalloutUI* CalloutUI::Instance() { return calloutWindow.Get(); }

void CalloutUI::Initialize() {
  if (Instance()) return;
  Hux::WindowManager::Instance()->Open(QueltWindowLayer::ForegroundOverlay(), "CalloutUI", {}, {},
                                       /*forceSyncLoad=*/true);
}

void CalloutUI::SetupWindow() {
  Window::SetupWindow();
  calloutWindow = this;
}

void CalloutUI::TeardownWindow() {
  Window::TeardownWindow();
  // Only the registered window clears the reference, so tearing down another one leaves the
  // current window reachable.
  if (calloutWindow == this) calloutWindow = nullptr;
}

// ---- Showing

std::string CalloutUI::PointToUI(SceneObject& target, const Vector3& offset, float rotation, float duration,
                                 std::string_view iconPath) {
  CalloutUI* window = Instance();
  if (!window) return {};
  window->RecordPress();
  return window->GetPointer().PointTo(&target, {}, TargetType::UIElement, offset, rotation, duration, iconPath);
}

std::string CalloutUI::PointToSceneObject(SceneObject& target, const Vector3& offset, float rotation, float duration,
                                          std::string_view iconPath) {
  CalloutUI* window = Instance();
  if (!window) return {};
  return window->GetPointer().PointTo(&target, {}, TargetType::SceneObject, offset, rotation, duration, iconPath);
}

std::string CalloutUI::PointToWorldPos(const Vector3& pos, float rotation, float duration, const Vector3& offset,
                                       std::string_view iconPath) {
  CalloutUI* window = Instance();
  if (!window) return {};
  return window->GetPointer().PointTo({}, pos, TargetType::WorldSpace, offset, rotation, duration, iconPath);
}

std::string CalloutUI::PointToUIPosition(const Vector3& pos, float rotation, float duration,
                                         std::string_view iconPath) {
  constexpr float kMinDistance = 400;
  CalloutUI* window = Instance();
  if (!window) return {};
  window->RecordPress();
  CalloutPointer& pointer = window->GetPointer();
  std::string key = pointer.PointToUISpace(pos, rotation, duration, iconPath);
  window->m_lastPointer = &pointer;
  window->m_cocStartPos = window->m_press;
  window->m_cocEndPos = pointer.Owner().LocalPosition();
  // From a touch at (0, 0), a pointer at (300, 400) is 500 away and gets the flying arrow; one at
  // (0, 400) is exactly at the limit and doesn't.
  if (glm::distance(window->m_cocStartPos, window->m_cocEndPos) > kMinDistance) {
    window->StopRoutine(window->m_circle);
    window->m_circle = window->StartRoutine(window->FlyCircle());
  }
  return key;
}

CalloutPointer& CalloutUI::GetPointer() {
  if (!CircleCallout) CreateCircle();
  CalloutPointer* pointer = nullptr;
  if (m_inactivePointers.empty()) {
    // Pointers hidden earlier in this frame are still in m_pendingReady, so a new one is created
    // even if they would do.
    pointer = Hux::Util::AddChild(&Owner(), PointerTemplate)->Get<CalloutPointer>();
  } else {
    pointer = m_inactivePointers.front().Get();
    m_inactivePointers.erase(m_inactivePointers.begin());
  }
  pointer->OnComplete = {this, &CalloutUI::Recycle};
  // Appending keeps the list in order of showing, which HideAllPointers relies on to find the
  // oldest at the front.
  m_activePointers.emplace_back(pointer);
  return *pointer;
}

// ---- Hiding

void CalloutUI::HidePointer(std::string_view key) {
  // Calls made without the window return empty keys, so these are ignored here.
  CalloutUI* window = key.empty() ? nullptr : Instance();
  if (!window) return;
  auto* found = engine::Find(window->m_activePointers, key,
                             [](const auto& each) { return std::string_view(each->CurrentKey()); });
  if (found) found->Complete();
}

void CalloutUI::HideAllPointers() {
  if (!m_activePointers.empty()) m_activePointers.front()->Complete();
}

void CalloutUI::HidePointers() {
  if (CalloutUI* window = Instance()) window->HideAllPointers();
}

void CalloutUI::Recycle(CalloutPointer* pointer) {
  // Cleanup ends the use, so a second completion stops here and can't put the pointer into the
  // pool twice.
  if (!pointer->IsInUse()) return;
  pointer->OnComplete = {};
  std::erase(m_activePointers, pointer);
  pointer->Cleanup();
  m_pendingReady.emplace_back(pointer);
  // One routine is enough for the whole frame: if two pointers are hidden, the second call
  // replaces the first routine, and the new one moves both.
  StopRoutine(m_pending);
  m_pending = StartRoutine(MakeReady());
}

engine::Routine CalloutUI::MakeReady() {
  co_await engine::EndOfFrame();
  m_inactivePointers.insert(m_inactivePointers.end(), m_pendingReady.begin(), m_pendingReady.end());
  m_pendingReady.clear();
}

// ---- The arrow that flies to a distant pointer

void CalloutUI::CreateCircle() {
  CircleCallout = Hux::Util::AddChild(&Owner(), CircleCalloutTemplate);
  CircleCalloutArrow = CircleCallout->Find("Pointer");
  CircleCalloutArrowWidget = CircleCalloutArrow->Get<toolkit::Widget>();
  CircleCalloutArrowWidget->SetAlpha(0);
  CircleCallout->SetActive(false);
}

void CalloutUI::RecordPress() {
  const engine::Camera* camera = CameraUtils::UICamera();
  // Without a camera or parent, m_press keeps the previous touch.
  if (!camera || !Owner().Parent()) return;
  m_press = Owner().Parent()->ToLocal(camera->ScreenToWorld({toolkit::LastEventPosition(), 0}));
  m_press.z = 0;
}

engine::Routine CalloutUI::FlyCircle() {
  constexpr float kSeconds = 1, kMinRotationDistance = 4, kUnstretchedStep = 30;
  co_await engine::NextFrame();
  CircleCallout->SetLocalPosition(m_cocStartPos);
  CircleCallout->SetActive(true);
  for (float progress = 0, elapsed = 0; m_lastPointer && m_lastPointer->IsInUse() && progress < 1;) {
    elapsed += engine::time::FrameTime();
    progress = engine::Clamp01(elapsed / kSeconds);
    // Read again in each frame, so that the flight ends at the pointer even if it moves meanwhile.
    m_cocEndPos = m_lastPointer->Owner().LocalPosition();
    const Vector3 oldPosition = CircleCallout->LocalPosition();
    const Vector3 position = glm::mix(m_cocStartPos, m_cocEndPos, Curve.At(progress));
    CircleCallout->SetLocalPosition(position);
    // Stretches the arrow with its speed: a step of 60 units gives a factor of 2, steps of up to
    // 30 leave it unstretched, and from 90 on it stays at 3.
    CircleCalloutArrow->SetLocalScale(
        {1, std::clamp(glm::distance(oldPosition, position) / kUnstretchedStep, 1.f, 3.f), 1});
    CircleCalloutArrowWidget->SetAlpha(CircleCalloutAlphaCurve.At(progress));
    const Vector3 fromTarget = position - m_cocEndPos;
    // Close to the target the direction is no longer meaningful, so the last rotation is kept.
    // Farther away the arrow faces the target: from straight above, the angle is 90 and the
    // rotation 0, which is down; from the left, 180 gives 90, which is right.
    if (glm::length(fromTarget) > kMinRotationDistance) {
      const float angle = glm::degrees(std::atan2(fromTarget.y, fromTarget.x));
      CircleCalloutArrow->SetLocalRotation(engine::FromEuler({0, 0, angle - 90}));
    }
    co_await engine::NextFrame();
  }
  CircleCalloutArrowWidget->SetAlpha(0);
  CircleCallout->SetActive(false);
  m_lastPointer = nullptr;
}
