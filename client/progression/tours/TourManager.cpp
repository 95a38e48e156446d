#include "client/progression/tours/TourManager.h"

#include "client/fx/FloatingTextManager.h"
#include "client/modes/GameModeCog.h"
#include "client/modes/world/WorldModeInitData.h"
#include "client/progression/tours/LocationInfo.h"
#include "client/region/data/LocalBuildingUtils.h"
#include "client/region/RegionManager.h"
#include "client/region/scene/RegionGameObjectStore.h"
#include "client/region/windows/BuildPopup.h"
#include "client/rules/data/BuildingRows.h"
#include "client/rules/data/RulesFacade.h"
#include "client/rules/world/FindCommands.h"
#include "client/sdk/hub/Hub.h"
#include "client/session/LocalPlayerUtils.h"
#include "client/ui/items/ItemSourceInfo.h"
#include "client/ui/view/Dispatcher.h"
#include "client/world/data/WorldManager.h"
#include "client/world/map/SelectionActions.h"

using BuildingPtr = std::shared_ptr<BuildingData>;
using Location = LocationInfo::Location;

static void GoToHex(HexPos hex) {
  using WylGameplay::GameModeCog;
  GameModeCog* modes = GameModeCog::GetInstance();
  if (modes->GetCurrentStateName() == GameModeCog::MODE_WORLD) {
    return ReactiveViewLayer::Dispatcher::Dispatch(SelectAndCenterOnHex{hex});
  }
  modes->TransitionTo(GameModeCog::MODE_WORLD,
                      WorldModeInitData{.param1 = "hex", .param2 = std::to_string(hex.GetHashCode())});
}

bool TourManager::GoThere(const LocationInfo& location) {
  if (location.itemType == LocationInfo::ItemType::WorldPos) return GoToHex(location.instance.As<HexPos>()), true;
  if (location.itemType != LocationInfo::ItemType::BuildingConfig) return false;
  const BuildingConfig* config = RulesFacade::Instance().GetBuildingConfig(location.item, true);
  if (!config) return false;
  GoToBuildingOf(*config, location.location == Location::BuildUI);
  return true;
}

// The nearest one on the map.
static void GoToObject(const WorldShared::FindObjectCommand& wanted) {
  const auto onFound = [](const std::shared_ptr<WorldShared::Response>& response) {
    const auto* found = dynamic_cast<const WorldShared::FindObjectResponse*>(response.get());
    if (!found || found->pos == HexPos::Invalid) {
      return FloatingTextManager::SpawnTextUI("ID_WORLD_ITEM_NOT_AVAILABLE");
    }
    ReactiveViewLayer::Dispatcher::Dispatch(SelectAndCenterOnHex{found->pos});
  };
  if (auto* world = Hux::Zentro::Hub::Find<WorldManager>()) world->FindObject(LocalPlayerUtils::cid(), wanted, onFound);
}

void TourManager::GoThere(const ItemSourceInfo& source) {
  if (!source.location) return;
  const LocationInfo& location = *source.location;
  if (const auto* wanted = location.instance.If<WorldShared::FindObjectCommand>()) return GoToObject(*wanted);
  RegionManager* region = RegionManager::Instance();
  if (const auto* building = location.instance.If<BuildingPtr>()) {
    GoToBuilding(**building);
  } else if (location.location == Location::RegionPosition && region) {
    region->MoveToPos(location.instance.As<engine::Vector3>(), {}, {}, 1.5f);
  } else {
    GoThere(location);
  }
}

void TourManager::GoToBuildingOf(const BuildingConfig& config, bool isNew) {
  const BuildingPtr building = LocalBuildingUtils::GetHighestLevelBuildingOfType(config.BuildingType);
  if (building && !isNew) return GoToBuilding(*building);
  const BuildingConfig* first = RulesFacade::Instance().GetFirstBuilding(config.BuildingType, config.Faction);
  buildOption_ = first ? first->id : config.id;
  // Who sends the player there closes what is open.
  const Hux::Action<> offer(this, &TourManager::OfferBuilding);
  NoxPopup::onCloseAllPopupsComplete -= offer;
  NoxPopup::onCloseAllPopupsComplete += offer;
}

void TourManager::GoToBuilding(const BuildingData& building) {
  RegionManager* region = RegionManager::Instance();
  if (!region) return WylGameplay::GameModeCog::GetInstance()->TransitionTo(WylGameplay::GameModeCog::MODE_REGION);
  if (auto* model = RegionGameObjectStore::Instance().Get(building.entityId)) region->MoveToAndOpen(false, *model);
}

void TourManager::OfferBuilding() {
  NoxPopup::onCloseAllPopupsComplete -= {this, &TourManager::OfferBuilding};
  if (!RegionManager::Instance()) {
    return WylGameplay::GameModeCog::GetInstance()->TransitionTo(WylGameplay::GameModeCog::MODE_REGION);
  }
  BuildPopup::Open({}, [option = buildOption_] {
    if (BuildPopup* menu = BuildPopup::Instance()) menu->CalloutOption(option, 5);
  });
}
