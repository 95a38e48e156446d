/*
 * Shows one of five states of a building's upgrade and turns a tap into the action that fits.
 * Changes to the building or the inventory, new properties and the clock lead to Refresh, which
 * derives the state anew instead of storing it. Refresh also decides whether the clock is needed:
 * OnTick is subscribed only while a countdown is visible, and hands back to Refresh when the
 * countdown ends.
 */
#include "client/ui/hud/UpgradeBarViewComponent.h"

#include <utility>

#include "client/fx/AudioClick.h"
#include "client/progression/tutorial/store/NUEStore.h"
#include "client/region/BaseManager.h"
#include "client/region/BuildingActions.h"
#include "client/region/data/LocalBuildingUtils.h"
#include "client/region/windows/BuildingRushISDP.h"
#include "client/sdk/hub/Hub.h"
#include "client/session/LocalPlayerUtils.h"
#include "client/session/NoxInventoryListener.h"
#include "client/session/NoxTimeManager.h"
#include "client/session/TimeUtils.h"
#include "client/ui/hud/WindowHeader.h"
#include "client/ui/items/ItemSelectorPopup.h"
#include "client/ui/kit/CTAButton.h"
#include "toolkit/controls/Button.h"
#include "toolkit/input/Listener.h"

using ReactiveViewLayer::Dispatcher;
using WYL::NoxInventoryListener;

void UpgradeBarViewComponent::ComponentDidMount() {
  toolkit::Listener::Get(*refGameObject->Find("Button")).onClick +=
      AudioClick::Add({this, &UpgradeBarViewComponent::OnTap});
  NoxInventoryListener::OnInventoryChange += {this, &UpgradeBarViewComponent::OnInventoryChange};
  if (auto* bases = Hux::Zentro::Hub::Find<BaseManager>()) {
    bases->onBuildingFinalized += {this, &UpgradeBarViewComponent::OnBuildingChanged};
    bases->onBuildingUpgradeStarted += {this, &UpgradeBarViewComponent::OnBuildingChanged};
  }
  if (auto* header = WindowHeader::Instance()) {
    header->UpgradeBarButton = refGameObject->Find("Button")->Get<toolkit::Sprite>();
  }
  Refresh();
}

// OnTick may not be subscribed at this moment, as Refresh manages it, but it has to be removed in
// case a countdown is running. A handler left behind would call into a component that is gone.
void UpgradeBarViewComponent::ComponentWillUnmount() {
  NoxTimeManager::Instance().OnHuxTick -= {this, &UpgradeBarViewComponent::OnTick};
  NoxInventoryListener::OnInventoryChange -= {this, &UpgradeBarViewComponent::OnInventoryChange};
  if (auto* bases = Hux::Zentro::Hub::Find<BaseManager>()) {
    bases->onBuildingFinalized -= {this, &UpgradeBarViewComponent::OnBuildingChanged};
    bases->onBuildingUpgradeStarted -= {this, &UpgradeBarViewComponent::OnBuildingChanged};
  }
}

void UpgradeBarViewComponent::OnBuildingChanged(const std::shared_ptr<BuildingData>& building) {
  // Compares ids rather than pointers, because a reloaded base may hold a different object for the
  // same building.
  if (building->entityId == props->buildingData->entityId) Refresh();
}

// Looks the building up again, because the base may have been reloaded since the header got it.
std::shared_ptr<BuildingData> UpgradeBarViewComponent::Building() const {
  const auto building = LocalPlayerUtils::HomeBase()->BuildingDataForEntityId(props->buildingData->entityId);
  return building ? building : props->buildingData;
}

static bool CanFinishForFree(const BuildingData& building) {
  return LocalBuildingUtils::IsUpgradeComplete(building) || LocalBuildingUtils::CanFreeRushUpgrade(&building);
}

// Exactly one of the five parts ends up active. Without a next level it is Complete; during an
// upgrade it is Free or Active; otherwise it is Ready or Idle, depending on CanUpgrade.
void UpgradeBarViewComponent::Refresh() {
  using enum toolkit::Button::State;
  const auto building = Building();
  const bool hasNext = LocalBuildingUtils::IsUpgradable(*building);
  const bool isUpgrading = hasNext && building->IsUpgrading();
  const bool canUpgrade = hasNext && !isUpgrading && LocalBuildingUtils::CanUpgrade(*building);
  const bool isFree = isUpgrading && CanFinishForFree(*building);
  const auto findPart = [this](const char* name) { return refGameObject->Find(name); };
  // Must run before the part is activated below: its old state tells whether the free phase has
  // just begun. In the other order the part would already be active and the action would never be
  // dispatched.
  if (isFree && !findPart("Free")->IsActive() && NUEStore::Instance().GetState()->NUEActive()) {
    Dispatcher::Dispatch(BuildingFreeTimeActivated());
  }
  findPart("Idle")->SetActive(hasNext && !isUpgrading && !canUpgrade);
  findPart("Ready")->SetActive(canUpgrade);
  findPart("Active")->SetActive(isUpgrading && !isFree);
  findPart("Free")->SetActive(isFree);
  findPart("Complete")->SetActive(!hasNext);

  auto& button = *findPart("Button")->Get<toolkit::Button>();
  const bool isPrimary = canUpgrade || isFree;  // the player can do something now
  const char* normal = isPrimary ? CTAButton::primaryButtonNormal : CTAButton::secondaryButtonNormal;
  button.SetSprite(Normal, normal);
  button.SetSprite(Hover, normal);
  button.SetSprite(Pressed, isPrimary ? CTAButton::primaryButtonPressed : CTAButton::secondaryButtonPressed);

  // Removing the handler before adding it keeps a single subscription however often Refresh runs,
  // and drops it as soon as there is nothing to count down.
  NoxTimeManager::Instance().OnHuxTick -= {this, &UpgradeBarViewComponent::OnTick};
  if (!isUpgrading || isFree) return;
  NoxTimeManager::Instance().OnHuxTick += {this, &UpgradeBarViewComponent::OnTick};
  OnTick();
}

void UpgradeBarViewComponent::OnTick() {
  const auto building = Building();
  // This does not recurse endlessly: for a building that is finished, or free to finish, Refresh
  // returns before it calls OnTick.
  if (!building->IsUpgrading() || CanFinishForFree(*building)) return Refresh();
  refGameObject->Find("Active/Label")
      ->Get<toolkit::Label>()
      ->SetText(TimeUtils::GameFormatMS(LocalBuildingUtils::GetCurrentUpgradeDurationMS(*building)));
}

// Decides by the building's present state, not by the part on display, which may be up to a tick
// old. A building that is not being upgraded leads to its upgrade window even at the maximum
// level; a free one is finalized at once, and otherwise the player chooses an item to speed it up.
void UpgradeBarViewComponent::OnTap(engine::SceneObject*) {
  const auto building = Building();
  if (!building->IsUpgrading()) return Dispatcher::Dispatch(ShowBuildingUpgradeUI{building->entityId});
  if (CanFinishForFree(*building)) return Dispatcher::Dispatch(FinalizeBuildingUpgrade{building->entityId});
  ItemSelectorPopup::Open(std::make_shared<BuildingRushISDP>(building));
}
