/*
 * Places a button on an ellipse around the middle of the screen, in the direction of a map
 * position, and hides it while that position is in view. Mounting looks up the parts of the
 * template and subscribes to the regular updates, each of which recomputes visibility, arrow,
 * place and distance. The distance last shown is kept, because a click chooses its sound by it.
 * WorldBaseOffScreenTarget wraps this button for a base and supplies the position, the distance in
 * hexes and the click action.
 */
#include "client/world/map/OffScreenTarget.h"

#include <cmath>

#include "client/core/runtime/Util.h"
#include "client/fx/AudioClick.h"
#include "client/fx/AudioManager.h"
#include "client/rules/data/BalanceDataFacade.h"
#include "client/rules/data/BalanceSections.h"
#include "client/rules/world/HexUtils.h"
#include "client/session/FeatureBlockerManager.h"
#include "client/session/NoxTimeManager.h"
#include "client/ui/kit/SidebarConfig.h"
#include "client/ui/view/Dispatcher.h"
#include "client/world/camera/WorldCameraActions.h"
#include "client/world/data/HexGrid.h"
#include "client/world/input/InputManager.h"
#include "engine/core/Time.h"
#include "toolkit/input/Listener.h"

using engine::Vector2;
using engine::Vector3;
using ReactiveViewLayer::ElementPtr;

// Templates of the button, by style.
static constexpr const char* kTargetButtons[] = {
    "UI/SharedComponents/Widgets/ui_visibleTargetButton_01_pre", "UI/SharedComponents/AvE/AvEPlayerOffscreenTarget",
    "UI/SharedComponents/AvE/AvERewardOffscreenTarget", "UI/SharedComponents/AvE/AvEBossOffscreenTarget"};

ElementPtr OffScreenTarget::Render() {
  auto root = GetComponentRoot();
  // The style is the index into kTargetButtons, so the table has to keep the order of the enum:
  // AvEReward is 2 and picks the third template.
  root->Add(Prefab("TargetButton", kTargetButtons[static_cast<std::size_t>(props->style)]));
  return root;
}

void OffScreenTarget::ComponentDidMount() {
  mainWidget = Hux::Util::GetObjectExactMatch(button, "MainWidget");
  arrow = Hux::Util::GetObjectExactMatch(button, "Arrow");
  label = Hux::Util::FindComponent<toolkit::Label>(button, "Label");
  if (label) label->SetText("");
  // Without this widget there is nothing to click or to hide, so the button gets neither listeners
  // nor updates.
  if (!mainWidget) return;
  auto& listener = toolkit::Listener::Get(*mainWidget);
  listener.onClick = AudioClick::Add({this, &OffScreenTarget::HandleClicked});
  listener.onDrag = {this, &OffScreenTarget::HandleDrag};
  Listen(NoxTimeManager::Instance().OnUpdate, &OffScreenTarget::OnUpdate);
  // Places the button at once instead of leaving it where the template has it until the next
  // update.
  OnUpdate();
}

// Moves the button along an ellipse on the screen, in the direction of the target.
void OffScreenTarget::OnUpdate() {
  const auto& [mapCamera, interfaceCamera] = std::tie(*worldCamera, *uiCamera);
  const SidebarConfig* sidebar = SidebarConfig::Instance();
  if (!mapCamera || !interfaceCamera || !mainWidget || !sidebar) return;
  const Vector3 viewportPoint = mapCamera->WorldToViewport(props->worldPos);
  // Viewport coordinates run from 0 to 1 across the screen; a target exactly on the border still
  // counts as out of sight.
  const bool isSeen = viewportPoint.x > 0 && viewportPoint.x < 1 && viewportPoint.y > 0 && viewportPoint.y < 1;
  mainWidget->SetActive(!isSeen);
  if (isSeen) return;

  const auto& config = sidebar->baseIndicator;
  const engine::Rect screen = interfaceCamera->PixelRect();
  // The offset is a fraction of the screen height: 0.1 on a screen of 1000 pixels puts the center
  // at 600 instead of 500.
  const Vector2 center(screen.width * 0.5f, screen.height * (0.5f + config.kMinorHeightOffset));
  const engine::Ray centerRay = mapCamera->ScreenToRay(center);
  // The point of the ground in the middle of the view, from which direction and distance are
  // measured.
  const Vector3 lookAt = centerRay.At(engine::Plane().Intersect(centerRay).distance);
  ShowDistance(lookAt);
  const Vector2 offset(props->worldPos.x - lookAt.x, props->worldPos.z - lookAt.z);
  // A target straight down the screen gives -90 + 90 = 0, the unrotated arrow; one to the right
  // gives 0 + 90 = 90.
  if (arrow) arrow->SetRotation(engine::AngleAxis(glm::degrees(std::atan2(offset.y, offset.x)) + 90, {0, 0, 1}));
  const float length = glm::length(offset);
  // Guards against division by zero when the view is centered on the target; the button then stays
  // at the center.
  const Vector2 direction = length > 0 ? offset / length : Vector2(0);
  const Vector2 radii(screen.width * config.kMajorRadiusModifier, screen.height * config.kMinorRadiusModifer);
  // Each axis has its own radius: direction (0.6, 0.8) with radii (800, 400) puts the button 480
  // pixels right of the center and 320 above it.
  button->SetPosition(interfaceCamera->ScreenToWorld({center + direction * radii, 0}));
  const Vector3& position = button->LocalPosition();
  // The conversion from the screen also sets a depth; resetting it keeps the button in the plane
  // of its parent.
  button->SetLocalPosition({position.x, position.y, 0});
}

// Updates only now and then, so that the number stays readable while the map moves.
void OffScreenTarget::ShowDistance(const Vector3& lookAt) {
  if (!label || !props->getDistance) return;
  const int distance = props->getDistance(lookAt);
  const float now = engine::time::Real();
  // Both fields change only together with the label, so a distance that is skipped here is tried
  // again on the next update.
  if (distance == prevDist ||
      now <= lastDistUpdate + SidebarConfig::Instance()->baseIndicator.kMinTimeBetweenDistUpdates) {
    return;
  }
  prevDist = distance;
  lastDistUpdate = now;
  label->SetText(std::to_string(distance));
}

std::string OffScreenTarget::GotoSound(int distance) {
  std::string sound;
  // Looks for the largest minimum that the distance reaches: with minimums 0, 10 and 50, a
  // distance of 30 picks the sound for 10. Starting at -1 lets a minimum of 0 match, and of equal
  // minimums the first one wins.
  int bestMinDistance = -1;
  for (const auto& [id, minDistance] : BalanceDataFacade::Instance().Section(&BalanceData::audio).WorldGotoDistances) {
    if (minDistance > distance || minDistance <= bestMinDistance) continue;
    bestMinDistance = minDistance;
    sound = id;
  }
  return sound;
}

void OffScreenTarget::HandleClicked(engine::SceneObject*) {
  if (FeatureBlockerManager::Instance().IsElementDisabled(GameElement::WM_OFFSCREEN_INDICATOR)) return;
  // This is the distance on the label, which can lag behind the camera a little. It stays 0 for
  // targets without getDistance.
  if (const std::string sound = GotoSound(prevDist); !sound.empty()) WylGameplay::AudioManager::Play(sound);
  if (props->onClick) props->onClick();
}

// A drag that begins on the button moves the map.
void OffScreenTarget::HandleDrag(engine::SceneObject*, Vector2) {
  if (auto* input = InputManager::Instance()) input->ClearFilter();
}

// ---- The button for a base

ElementPtr WorldBaseOffScreenTarget::Render() {
  auto root = GetComponentRoot();
  // Button and distance both use pos.next, so they refer to the same hex while the entity's
  // position changes.
  root->Add(OffScreenTarget::CreateElement(
      props->entityData->eid, {.worldPos = HexGrid::HexToWorld(props->entityData->pos.next),
                               .onClick = {this, &WorldBaseOffScreenTarget::OnBaseIndicatorClicked},
                               .getDistance = {this, &WorldBaseOffScreenTarget::GetBaseIndicatorDistance}}));
  return root;
}

int WorldBaseOffScreenTarget::GetBaseIndicatorDistance(Vector3 lookAt) {
  return WorldShared::HexUtils::GetHexDistance(HexGrid::WorldToHex(lookAt), props->entityData->pos.next);
}

void WorldBaseOffScreenTarget::OnBaseIndicatorClicked() {
  ReactiveViewLayer::Dispatcher::Dispatch(CenterOnEntity{props->entityData->eid});
}
