/*
 * Shows an arrow with an optional icon, keeps it on its target and fades it out again. PointTo
 * stores the request and picks how to follow: OnLateUpdate moves the arrow along with a widget, a
 * UIFollowWorldTarget handles targets in the world, and a position in UI space stays where it was
 * set. Expire, a vanished widget or a caller ends the showing through Complete, whose handler in
 * CalloutUI runs Cleanup and keeps the arrow for reuse.
 */
#include "client/progression/tours/CalloutPointer.h"

#include <cmath>

#include "client/progression/tutorial/store/NUEStore.h"
#include "client/world/camera/CameraUtils.h"
#include "client/world/camera/MainGameCamera.h"
#include "client/world/camera/WorldCameraStore.h"

REGISTER_CLASS(CalloutPointer, engine::Component);

using toolkit::AlphaTween;

// Whether pointers stay until the player has done what they point at. They do during the tutorial, except in the last
// step of a module.
static bool StaysUntilDone() {
  const auto state = NUEStore::Instance().GetState();
  return state->NUEActive() && !state->OnLastStepInModule();
}

void CalloutPointer::OnCreate() {
  m_ft = &Owner().GetOrAdd<UIFollowWorldTarget>();
  m_ft->SetEnabled(false);
}

std::string CalloutPointer::PointToUISpace(const Vector3& pos, float rotation, float duration,
                                           std::string_view iconPath) {
  // PointTo doesn't place pointers of type UISpace, so the position has to be set here.
  Owner().SetLocalPosition(pos);
  return PointTo({}, pos, TargetType::UISpace, Vector3(0), rotation, duration, iconPath);
}

std::string CalloutPointer::PointToWorldSpace(const Vector3& pos, float rotation, float duration,
                                              std::string_view iconPath) {
  return PointTo({}, pos, TargetType::WorldSpace, Vector3(0), rotation, duration, iconPath);
}

std::string CalloutPointer::PointTo(const Target& target, const Vector3& position, TargetType targetType,
                                    const Vector3& offset, float rotation, float duration, std::string_view iconPath) {
  Owner().SetActive(true);
  m_rotation = rotation;
  Icon->SetBaseTexturePath(std::string(iconPath));
  ItemContainer->Owner().SetActive(!iconPath.empty());
  PointerContainer->Owner().SetLocalRotation(engine::FromEuler({0, 0, rotation}));
  std::vector<toolkit::Tween*> jumps;
  PointerSprite->Owner().GetAllInChildren(jumps, engine::Inactive::Included);
  for (toolkit::Tween* jump : jumps) {
    jump->ResetToBeginning();
    jump->SetEnabled(true);
  }
  UpdateItemPosition();

  m_target = target;
  m_targetType = targetType;
  m_offset = offset;
  m_duration = duration;
  m_playing = true;
  if (targetType == TargetType::UIElement) {
    FollowElement();
  } else if (targetType != TargetType::UISpace) {
    FollowWorld(targetType, position);
  }
  // A routine left from an earlier call would end this showing too soon. StaysUntilDone is asked
  // only here, so a tutorial that ends later doesn't give this pointer a time limit.
  StopRoutine(m_expiry);
  if (!StaysUntilDone()) m_expiry = StartRoutine(Expire());
  CalloutContainer->Owner().SetActive(true);
  CalloutContainer->SetAlpha(0);
  m_ta = AlphaTween::Begin(CalloutContainer->Owner(), 0.5f, 1);
  m_currentKey = fmt::format("pointer_{}", ++callCount);
  active = true;
  return m_currentKey;
}

void CalloutPointer::FollowWorld(TargetType targetType, const Vector3& position) {
  engine::Camera* camera = WorldCameraStore::Instance().Camera();  // null while no map is shown
  const auto* mainCamera = MainGameCamera::Instance();
  if (!camera && mainCamera) camera = mainCamera->Camera();
  m_ft->mainCamera = camera;
  m_ft->uiCamera = CameraUtils::UICamera();
  // Without a target, the follower has only targetPosition to go by.
  m_ft->target = targetType == TargetType::WorldSpace ? Target() : m_target;
  m_ft->targetPosition = position;
  m_ft->worldOffset = m_offset;
  m_ft->SetEnabled(true);
}

// Points at the center of the widget, wherever its pivot is.
bool CalloutPointer::FollowElement() {
  if (!m_target) return false;
  const auto* widget = m_target->Get<toolkit::Widget>();
  const Vector3 center(widget ? widget->Center() : engine::Vector2(0), 0);
  // The offset is added before the transformation, so it scales and turns with the target. The
  // result is in the space of the arrow's parent, as SetLocalPosition needs.
  const Vector3 position(m_target->MatrixTo(Owner().Parent()) * engine::Vector4(center + m_offset, 1));
  if (position != Owner().LocalPosition()) Owner().SetLocalPosition(position);
  return true;
}

void CalloutPointer::UpdateItemPosition() {
  if (!ItemContainer->Owner().IsActive()) return;
  constexpr float kMargin = 24, kMaxHeight = 50;
  const float height = PointerSprite->Owner().LocalPosition().y;
  // The icon sits behind the arrow's tail. Rotation 0 points down, so the angle is 90 and the icon
  // is straight above; with the default D1 and D2 and a height of 40, its distance is 75 + 10 + 24
  // = 109.
  const float angle = glm::radians(m_rotation + 90);
  const float distance = D1 + D2 * height + kMargin;
  engine::SceneObject& item = ItemContainer->Owner();
  item.SetLocalPosition({distance * std::cos(angle), distance * std::sin(angle), 0});
  if (D3 != 0) item.SetLocalScale(Vector3(1 + D3 * (1 - (height + kMargin) / kMaxHeight)));
}

void CalloutPointer::OnLateUpdate() {
  if (!active) return;
  // A missing widget ends the pointer even during the tutorial, when Expire isn't running.
  if (!m_playing || (m_targetType == TargetType::UIElement && !FollowElement())) return Complete();
  UpdateItemPosition();
}

// With a duration of 3, the fade starts after 3 seconds and m_playing ends after 4. OnLateUpdate
// then calls Complete, so Cleanup, which stops all routines, doesn't run inside this one.
engine::Routine CalloutPointer::Expire() {
  co_await engine::Seconds(m_duration);
  m_ta = AlphaTween::Begin(CalloutContainer->Owner(), 1, 0);
  co_await engine::Seconds(1);
  m_playing = false;
}

void CalloutPointer::Complete() {
  if (OnComplete) OnComplete(this);
}

void CalloutPointer::HideItem() { ItemContainer->Owner().SetActive(false); }

void CalloutPointer::SetDepth(int depth) { PointerSprite->SetDepth(depth); }

void CalloutPointer::Cleanup() {
  StopAllRoutines();
  // A fade that is still running would overwrite the alpha set next.
  if (m_ta) m_ta->SetEnabled(false);
  CalloutContainer->SetAlpha(1);
  CalloutContainer->Owner().SetActive(false);
  m_ft->SetEnabled(false);
  m_ft->target = nullptr;
  Icon->SetBaseTexturePath({});
  m_target = nullptr;
  m_targetType = TargetType::None;
  m_currentKey.clear();
  m_offset = Vector3(0);
  m_rotation = m_duration = 0;
  m_playing = active = false;
  Owner().SetActive(false);
}
