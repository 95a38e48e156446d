/*
 * Places two arrows beside a point on a march line and turns taps on them into camera actions. The
 * constructor fixes both ends of the line, Render lays out the arrows along its direction on the
 * screen, and ComponentDidMount stores the screen position that UpdatePosition then projects back
 * onto the line in each late update. MoveCameraTowards compares that point with the army's
 * progress to choose between following the army and centering on an end.
 */
#include "client/world/map/SelectedLineMenu.h"

#include <cmath>
#include <glm/gtx/closest_point.hpp>

#include "client/fx/AudioClick.h"
#include "client/rules/world/MovementUtils.h"
#include "client/session/NoxTimeManager.h"
#include "client/ui/view/Dispatcher.h"
#include "client/world/camera/WorldCameraActions.h"
#include "client/world/data/HexGrid.h"
#include "client/world/map/SelectionActions.h"

using engine::Vector2;
using engine::Vector3;
using ReactiveViewLayer::Dispatcher;
using WorldShared::MovementUtils;

SelectedLineMenu::SelectedLineMenu(const Properties& properties) {
  // Without the entity both ends become the touched hex. Equal ends make Render and
  // ComponentDidMount stop early, so the menu stays empty and never starts to listen.
  const auto entity = properties.context->continent().TryGetEntity(properties.entityId);
  m_prev = entity ? entity->pos.prev : properties.position;
  m_next = entity ? entity->pos.next : properties.position;
}

ReactiveViewLayer::ElementPtr SelectedLineMenu::Render() {
  constexpr float kArrowDistance = 30;
  auto root = GetComponentRoot();
  if (!*worldCamera || m_prev == m_next) return root;
  const Vector3 center = HexGrid::HexToWorld(props->position);
  const Vector3 step = glm::normalize(HexGrid::HexToWorld(m_next) - HexGrid::HexToWorld(m_prev));
  // The angle has to be measured on the screen, as the camera's view can differ from the direction
  // on the ground. Two points on either side of the center give that direction.
  const Vector2 direction =
      Vector2((*worldCamera)->WorldToScreen(center + step) - (*worldCamera)->WorldToScreen(center - step));
  const float angle = std::atan2(direction.y, direction.x);
  const float degrees = glm::degrees(angle);
  // For a line straight up the screen, `direction` is like (0, 5) and the angle 90 degrees: the
  // right arrow lands at (0, 30), and the left one at (0, -30), turned by 270 degrees.
  const Vector3 offset = Vector3(std::cos(angle), std::sin(angle), 0) * kArrowDistance;
  const auto arrow = [&](const char* id, const Vector3& at, float turned, HexPos to) {
    root->Add(Prefab(id, "UI/SharedComponents/SelectedLineButton",
                     GOP()
                         .SetLocalPosition(at)
                         .SetLocalRotation(engine::FromEuler({0, 0, turned}))
                         .SetOnClick(this, &SelectedLineMenu::MoveCameraTowards, to),
                     Flags::PooledUI));
  };
  arrow("RightButton", offset, degrees, m_next);
  arrow("LeftButton", -offset, degrees + 180, m_prev);
  return root;
}

void SelectedLineMenu::ComponentDidMount() {
  if (!*worldCamera || m_prev == m_next) return;
  m_linePos = HexGrid::HexToWorld(props->position);
  m_screenPos = (*worldCamera)->WorldToScreen(m_linePos);
  Listen(NoxTimeManager::Instance().OnLateUpdate, &SelectedLineMenu::UpdatePosition);
}

void SelectedLineMenu::UpdatePosition() {
  if (!refGameObject || !*worldCamera || !*uiCamera) return;
  const auto entity = props->context->continent().TryGetEntity(props->entityId);
  // An army that has stopped ends the selection. One that is no longer found leaves the arrows in
  // place.
  if (entity && !MovementUtils::IsMoving(*entity)) return Dispatcher::Dispatch(ClearSelectionAction(), this);
  const Vector3 ground = HexGrid::ScreenToWorld(Vector2(m_screenPos));
  const Vector3 from = HexGrid::HexToWorld(m_prev);
  const Vector3 to = HexGrid::HexToWorld(m_next);
  // The nearest point stops at the ends of the march, so the arrows can't slide past them.
  m_linePos = glm::closestPointOnLine(ground, from, to);
  const Vector3 point = (*worldCamera)->WorldToScreen(m_linePos);
  refGameObject->SetPosition((*uiCamera)->ScreenToWorld({point.x, point.y, 0}));
}

void SelectedLineMenu::MoveCameraTowards(HexPos hex) {
  AudioClick::Play();
  const auto entity = props->context->continent().TryGetEntity(props->entityId);
  if (!m_following && entity) {
    const Vector3 currentPosition = glm::mix(HexGrid::HexToWorld(m_prev), HexGrid::HexToWorld(m_next),
                                             MovementUtils::GetProgress(*props->context, *entity));
    // A positive product means that the army and the tapped end lie on the same side of the
    // arrows. With the arrows at 4, the army at 7 and the end at 10, it is 3 * 6 = 18, so the
    // camera follows; for the end at 0 it is 3 * -4 = -12.
    m_following = glm::dot(HexGrid::HexToWorld(hex) - m_linePos, currentPosition - m_linePos) > 0;
    if (m_following) return Dispatcher::Dispatch(FollowEntity{props->entityId}, this);
  }
  // Reached when the army is missing or lies the other way, or on the next tap after following
  // began. Resetting the flag lets a later tap follow again.
  m_following = false;
  Dispatcher::Dispatch(FollowEntity(), this);
  Dispatcher::Dispatch(CenterOnHex{hex}, this);
}
