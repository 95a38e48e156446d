/*
 * Draws the bubble or rental timer over an object in the home base and keeps it in place on the
 * screen. Render stores the state it shows and the object's id. The tick handler compares the
 * current state with the stored one to decide whether to draw again, and the position helper uses
 * the id to find the target. Position updates follow each tick, each redraw and the movement of
 * the camera. A tap opens the rental selector or the unlock popup, or dispatches
 * UnlockObjectTapped, depending on what the unlock belongs to.
 */
#include "client/progression/unlocks/UnlockableOverlay.h"

#include <algorithm>

#include "client/army/commanders/ClientCommanderUtils.h"
#include "client/army/map/ArmyItems.h"
#include "client/army/map/SidebarStore.h"
#include "client/core/runtime/Time.h"
#include "client/core/runtime/Util.h"
#include "client/fx/AudioManager.h"
#include "client/progression/unlocks/UnlockPopup.h"
#include "client/region/data/LocalBuildingUtils.h"
#include "client/region/data/RegionViewUtils.h"
#include "client/region/RegionActions.h"
#include "client/region/RegionManager.h"
#include "client/region/scene/RegionGameObjectStore.h"
#include "client/rules/data/RegionRows.h"
#include "client/rules/data/RulesFacade.h"
#include "client/session/LocalPlayerUtils.h"
#include "client/session/NoxTimeManager.h"
#include "client/session/TimeUtils.h"
#include "client/ui/kit/FromScreen.h"
#include "client/ui/kit/UIUtils.h"
#include "client/ui/view/Dispatcher.h"
#include "client/world/input/InputManager.h"
#include "engine/core/Log.h"
#include "engine/core/Text.h"
#include "toolkit/input/Listener.h"

static bool IsRental(std::string_view unlockId) { return engine::ContainsText(unlockId, "rental"); }

ReactiveViewLayer::ElementPtr UnlockableOverlay::Render() {
  // Stored for UpdateState, which compares against it, and for the tap sound.
  guitarPickState = UIUtils::GetGuitarPickState(props->unlockId);
  const RegionObjects* object = FindObject();
  objectId = object ? object->id : "";
  auto root = GetComponentRoot();
  // The pick state goes first: a rental gets its timer only while there is no bubble to show.
  if (guitarPickState != GuitarPickState::None) {
    root->Add(Prefab("GuitarPickGO", "UI/SharedComponents/GuitarPicks2", GOP(), Flags::LoadPrefabSync))
        ->Add(Bind("container", GOP().SetOnClick(this, &UnlockableOverlay::HandlePickClick)));
  } else if (IsRental(props->unlockId)) {
    root->Add(Prefab("Timer", "UI/SharedComponents/Timer", GOP(), Flags::LoadPrefabSync))
        ->Add(Bind("timerLabel", GOP().SetLabelText(RentalTime())));
  }
  return root;
}

const RegionObjects* UnlockableOverlay::FindObject() const {
  const auto objects = RulesFacade::Instance().GetRegionObjectsConfigForFaction(LocalPlayerUtils::Faction());
  const auto found = std::ranges::find(objects, props->unlockId, &RegionObjects::unlockId);
  return found == objects.end() ? nullptr : *found;
}

std::string UnlockableOverlay::RentalTime() const {
  // Any id other than "rental1" reads the second slot. The time left can't fall below 0: an expiry
  // of 1000 gives 60 at time 940 and 0 at time 1010. Without a rental the text is empty.
  const auto rentals =
      props->unlockId == "rental1" ? ClientCommanderUtils::GetRentedSlot1() : ClientCommanderUtils::GetRentedSlot2();
  return rentals.empty() ? "" : TimeUtils::ShortFormatDuration(std::max(0, rentals.front()->expiry - Hux::Time::Now()));
}

// Called once a second, since rentals count down.
void UnlockableOverlay::UpdateState() {
  const GuitarPickState newState = UIUtils::GetGuitarPickState(props->unlockId);
  // Timers are shown in the state None, where the state stays equal while the text changes, so
  // None always draws again.
  if (newState != guitarPickState || newState == GuitarPickState::None) MarkDirty();
  UpdatePickPosition();  // the object may only just have loaded
}

// ---- Position

void UnlockableOverlay::ComponentDidMount() {
  const RulesFacade& rules = RulesFacade::Instance();
  if (!rules.GetRegionLocatorConfig(props->locatorId)) {
    engine::log::Warning("locator config missing for {}", props->locatorId);
  }
  if (!IsRental(props->unlockId) && !rules.GetUnlocksConfig(props->unlockId)) {
    engine::log::Warning("unlock config missing for {}", props->unlockId);
  }
  // The handlers registered below dereference uiHelper, so it must exist before the first Listen.
  uiHelper.emplace(*worldCamera, *uiCamera,
                   Hux::Function<engine::Vector3>(this, &UnlockableOverlay::FindTargetPosition), refGameObject);
  Listen(NoxTimeManager::Instance().OnHuxTick, &UnlockableOverlay::UpdateState);
  // Runs in the late update, so that the bubble follows where the camera has moved in this frame.
  Listen(NoxTimeManager::Instance().OnLateUpdate, &UnlockableOverlay::FollowCamera);
  Listen(FromScreen::OnResize(), &UnlockableOverlay::UpdateState);
  // Gives the bubble its first state and position without waiting for a tick.
  ComponentDidUpdate();
}

void UnlockableOverlay::ComponentDidUpdate() {
  if (guitarPick) guitarPick->SetState(guitarPickState);
  UpdatePickPosition();
}

// Prefers the "UIOverlayTarget" inside the loaded object, then the position of the locator, and
// last the origin. The helper calls this again for each update, so the bubble moves to the
// object's own target once that exists.
engine::Vector3 UnlockableOverlay::FindTargetPosition() {
  engine::SceneObject* sceneObject = RegionGameObjectStore::Instance().Get(objectId);
  const engine::SceneObject* target =
      sceneObject ? Hux::Util::GetObjectExactMatch(sceneObject, "UIOverlayTarget") : nullptr;
  if (target) return target->Position();
  return LocalBuildingUtils::GetLocatorPosition(props->locatorId).value_or(engine::Vector3(0));
}

void UnlockableOverlay::UpdatePickPosition() { uiHelper->Update(); }

void UnlockableOverlay::FollowCamera() {
  const GroundCameraDirector* camera = RegionManager::ActiveCameraDirector();
  // While the camera rests, the tick alone updates the position, which saves the search for the
  // target in each frame.
  if (camera && camera->IsMoving()) UpdatePickPosition();
}

// ---- Taps

void UnlockableOverlay::OnGuitarPickChanged(GuitarPick* pick) {
  // `pick` may be null, and then there is nothing to attach the drag handler to.
  engine::SceneObject* container = pick ? pick->Owner().Find("container") : nullptr;
  if (container) toolkit::Listener::Get(*container).onDragStart += {this, &UnlockableOverlay::OnDragStart};
}

// A drag that begins on the bubble moves the scene.
void UnlockableOverlay::OnDragStart(engine::SceneObject*) {
  if (auto* input = InputManager::Instance()) input->ClearFilter();
}

// Chooses by what stands behind the unlock: rentals open the item selector, unlocks without an
// object or with a building type open UnlockPopup, and other objects are left to the handlers of
// UnlockObjectTapped.
void UnlockableOverlay::HandlePickClick() {
  WylGameplay::AudioManager::Play(guitarPickState == GuitarPickState::Locked ? "ui_generic_locked"
                                                                             : "ui_generic_click");
  const std::string& unlockId = props->unlockId;
  if (IsRental(unlockId)) return UIUtils::ShowArmyRentalItemSelector(unlockId);
  const RegionObjects* object = FindObject();
  if (!object) {  // no object in the town would handle UnlockObjectTapped
    UnlockPopup::Open(unlockId);
    return;
  }
  if (!object->buildingType.empty()) {
    const auto buildings = LocalBuildingUtils::GetBuildingsOfType(object->buildingType);
    // The camera should look at a building that stands in the base, so the first one of the type
    // is the giver. If the player has none, the entity from the props takes its place.
    const std::string& giverId = buildings.empty() ? props->entityId : buildings.front()->entityId;
    UnlockPopup::Open(unlockId, {}, RegionGameObjectStore::Instance().Get(giverId), props->entityId);
    return;
  }
  // The first army slot must be unlocked before the second one.
  const bool wantsFirst = unlockId.starts_with("slot2") && RegionViewUtils::ShouldUnlockSlot1Perch();
  ReactiveViewLayer::Dispatcher::Dispatch(UnlockObjectTapped{wantsFirst ? SidebarStore::GetUnlockId(0) : unlockId});
}
