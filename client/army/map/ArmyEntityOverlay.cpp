/*
 * Shows an army's name, icon and harvest timer on the screen above its place on the map. Render
 * decides which of these widgets exist, and UpdatePos moves those that do, with the help of a
 * uiHelper that is created on mounting. Ticks, resizing and camera movement trigger new positions,
 * while timers mark the view dirty when a harvest or march of the player is due to end. Taps on
 * the icon are sent on as selection actions.
 */
#include "client/army/map/ArmyEntityOverlay.h"

#include "client/army/map/ArmyStatusText.h"
#include "client/fx/AudioClick.h"
#include "client/rules/data/CommanderRows.h"
#include "client/rules/data/WorldRulesFacade.h"
#include "client/rules/world/HarvestUtils.h"
#include "client/rules/world/MovementUtils.h"
#include "client/rules/world/RallyUtils.h"
#include "client/session/FeatureKillManager.h"
#include "client/session/LocalPlayerUtils.h"
#include "client/session/NoxTimeManager.h"
#include "client/ui/kit/FromScreen.h"
#include "client/ui/view/Dispatcher.h"
#include "client/world/camera/GroundCameraDirector.h"
#include "client/world/camera/WorldCameraStore.h"
#include "client/world/map/objects/WorldViewUtils.h"
#include "client/world/map/PathUtils.h"
#include "client/world/map/SelectionActions.h"

using engine::Vector2;
using engine::Vector3;
using ReactiveViewLayer::Dispatcher;
using WorldShared::HarvestUtils;
using WorldShared::MovementUtils;

static constexpr Vector3 kAboveWorldOffset{0, 14, 0}, kFrontWorldOffset{0, 0, -3.75f};
static constexpr Vector3 kLevelIndicatorScale{0.55f, 0.55f, 0.55f};
static constexpr float kIconStep = 65, nameOffsetY = -70, nameOffsetYMoving = -15;  // in units of the screen

// ---- Rendering

ReactiveViewLayer::ElementPtr ArmyEntityOverlay::Render() {
  auto root = GetComponentRoot();
  const WorldShared::EntityData& army = *props->data;
  const auto& continent = (*continentContext)->continent();
  // A standing army shows its name only if it counts as the owner of its hex, so armies sharing a
  // hex don't all print names at the same place.
  if (props->isNameVisible && (MovementUtils::IsMoving(army) || continent.IsHexOwner(army))) {
    WorldViewUtils::SetupNameAndIcon(
        *root->Add(Prefab("NameGO", "UI/SharedComponents/Widgets/ui_nameOverlay_01_pre", {}, Flags::PooledUI)), army);
  }
  if (WantsTimer()) {
    root->Add(Prefab("TimerGO", "UI/SharedComponents/Widgets/ui_timer3_01_pre", {}, Flags::PooledUI));
  }
  const CommanderConfig* commander = WorldRulesFacade::Instance().GetCommanderConfig(army.configId);
  // An army whose configId has no commander config gets no icon.
  if (props->isIconVisible && commander) {
    const auto icon = root->Add(
        Prefab("ArmyGO", "UI/SharedComponents/Widgets/ui_armyIcon_01_pre",
               GOP().SetOnClick(this, &ArmyEntityOverlay::OnIconClicked).SetColliderEnabled(true), Flags::PooledUI));
    icon->Add(Bind("CommanderIcon", GOP().SetTexturePath(commander->radialSpriteName)));
    icon->Add(Bind("LevelContainer"))
        ->Add(Prefab("LevelIndicator", "UI/SharedComponents/UI01/LevelIndicator",
                     GOP().SetLocalScale(kLevelIndicatorScale), Flags::PooledUI))
        ->Add(Bind("Label", GOP().SetLabelText(std::to_string(army.level))));
  }
  return root;
}

// Returns true for harvests in which the player takes part.
bool ArmyEntityOverlay::WantsTimer() const {
  const WorldShared::EntityData& army = *props->data;
  // The timer needs the icon or the name to be visible, a harvest in progress and the feature
  // switched on. Besides the army's owner, a player who is involved in its rally sees it too.
  return (props->isIconVisible || props->isNameVisible) && army.harvestData &&
         FeatureKillManager::IsFeatureActive(FeatureKillManager::NODE_PROGRESS_BAR) &&
         ((*continentContext)->IsLocalEntity(army) ||
          WorldShared::RallyUtils::IsUserInvolved(army, LocalPlayerUtils::uid()));
}

void ArmyEntityOverlay::UpdateNodeProgressTimer() {
  const WorldShared::EntityData& army = *props->data;
  // The widget exists only if Render asked for it, and the harvest may have ended since.
  if (!timerGO || !army.harvestData) return;
  const std::int64_t seconds = (army.harvestData->endTS - army.harvestData->startTS) / 1000;
  // The harvest's times are in milliseconds, so the total is divided by 1000 to match the
  // remaining seconds. The timer doesn't update itself; this method is called again on each
  // OnHuxTick.
  timerGO->InitTimer(HarvestUtils::GetSecondsRemaining(**continentContext, army), static_cast<double>(seconds),
                     /*bWantsBar=*/true, {}, /*selfUpdate=*/false);
  timerGO->SetTitle(ArmyStatusText::Harvesting(**continentContext, army));
}

void ArmyEntityOverlay::OnIconClicked() {
  const WorldShared::EntityData& army = *props->data;
  AudioClick::Play();
  // A moving army is followed by its eid because its hex keeps changing. A standing one can be
  // selected through the hex it is on.
  if (MovementUtils::IsMoving(army)) {
    Dispatcher::Dispatch(SelectAndFollowEntity{army.eid});
  } else {
    Dispatcher::Dispatch(SelectAndCenterOnHex{army.pos.next});
  }
}

// ---- Lifecycle

void ArmyEntityOverlay::ComponentDidMount() {
  // The callback reads the props whenever it is called, so the position follows the army as it
  // moves. The helper must exist before UpdateFromProps below, or UpdatePos would return without
  // placing anything.
  uiHelper.emplace(
      *worldCamera, *uiCamera,
      [this] {
        const Vector3 offset(0, props->isPoppedUp ? 1 : 0.5f, 0);
        return PathUtils::CalcCurrentWorldPosition(**continentContext, *props->data) + offset;
      },
      refGameObject);
  Listen(NoxTimeManager::Instance().OnLateUpdate, &ArmyEntityOverlay::Tick);
  Listen(FromScreen::OnResize(), &ArmyEntityOverlay::UpdatePos);
  Listen(NoxTimeManager::Instance().OnHuxTick, &ArmyEntityOverlay::UpdateNodeProgressTimer);
  UpdateFromProps();
}

// Pending timers would otherwise call MarkDirty on a view that is gone.
void ArmyEntityOverlay::ComponentWillUnmount() { timer_.CancelAll(); }

void ArmyEntityOverlay::UpdateFromProps() {
  const WorldShared::EntityData& army = *props->data;
  const ClientContinentContext& context = **continentContext;
  UpdatePos();
  // Only the player's own armies get the timers below.
  if (!context.IsLocalEntity(army)) return;
  const Hux::Action<> markDirty(this, &ArmyEntityOverlay::MarkDirty);
  if (army.harvestData) {
    // The end of a harvest or march is a matter of time and need not come with new data, so the
    // view asks for a new rendering at that moment.
    timer_.SetTimer("harvestReady", markDirty, static_cast<float>(HarvestUtils::GetSecondsRemaining(context, army)));
  }
  if (MovementUtils::IsMoving(army)) {
    timer_.SetTimer("moveComplete", markDirty, MovementUtils::GetSecondsRemaining(context, army));
  }
}

// ---- Position

void ArmyEntityOverlay::Tick() {
  const auto* director = WorldCameraStore::Instance().CameraDirector();
  // An army that stands still changes its place on the screen only when the camera moves, which
  // saves the work in other frames.
  if (MovementUtils::IsMoving(*props->data) || (director && director->IsMoving())) UpdatePos();
}

// Returns how high above the army its icon is, in steps: icons of a player's armies on the same hex are stacked.
float ArmyEntityOverlay::IconHeightInSteps() const {
  const WorldShared::EntityData& army = *props->data;
  if (MovementUtils::IsMoving(army)) return 1;
  float armiesBelow = 0;
  for (const auto& entity : (*continentContext)->continent().GetEntitiesAt(army.pos.next)) {
    // Only armies of the same player listed before this one raise it. The first is at 1 step, the
    // second at 2.5 and the third at 4, or 65, 162.5 and 260 units.
    if (entity->eid == army.eid) return 1 + 1.5f * armiesBelow;
    if (entity->uid == army.uid) ++armiesBelow;
  }
  // Reached if the army isn't listed at its hex; it is then placed like the lowest one.
  return 1;
}

void ArmyEntityOverlay::UpdatePos() {
  if (!uiHelper) return;
  // The name of a moving army sits closer to it, at -15 instead of -70.
  const float nameOffset = MovementUtils::IsMoving(*props->data) ? nameOffsetYMoving : nameOffsetY;
  if (iconGO) uiHelper->SetPosition(*iconGO, kAboveWorldOffset, Vector2(0, kIconStep * IconHeightInSteps()));
  if (nameGO) uiHelper->SetPosition(*nameGO, kFrontWorldOffset, Vector2(0, nameOffset));
  // The timer shares the icon's point in the world but gets no screen offset, so it stays below
  // the icons however high they are stacked.
  if (timerGO) uiHelper->SetPosition(timerGO->Owner(), kAboveWorldOffset);
}
