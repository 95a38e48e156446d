#include "client/progression/tours/TourManager.h"

#include <map>

#include "client/army/commanders/CommanderInfoWindow3.h"
#include "client/army/commanders/CommanderListPopup.h"
#include "client/army/units/ArmyLoadoutUI.h"
#include "client/army/units/UnitInfoPopup.h"
#include "client/fx/FloatingTextManager.h"
#include "client/modes/GameModeCog.h"
#include "client/modes/world/WorldModeInitData.h"
#include "client/progression/dailies/DailyObjectivesWindow.h"
#include "client/progression/events/EventCenterPopup.h"
#include "client/progression/quests/region/QuestViewUtils.h"
#include "client/progression/tours/LocationInfo.h"
#include "client/region/data/BaseData.h"
#include "client/region/data/LocalBuildingUtils.h"
#include "client/region/RegionManager.h"
#include "client/region/scene/RegionGameObjectStore.h"
#include "client/region/windows/BuildPopup.h"
#include "client/region/windows/BuildQueueModal.h"
#include "client/rules/data/BuildingRows.h"
#include "client/rules/data/RulesFacade.h"
#include "client/rules/world/FindCommands.h"
#include "client/rules/world/HexUtils.h"
#include "client/sdk/hub/Hub.h"
#include "client/session/LocalPlayerUtils.h"
#include "client/social/chat/ChatPopup.h"
#include "client/store/StoreManager.h"
#include "client/store/StoreWindow.h"
#include "client/ui/items/ItemSourceInfo.h"
#include "client/ui/view/Dispatcher.h"
#include "client/world/data/WorldManager.h"
#include "client/world/map/SelectionActions.h"
#include "client/world/sacred-sites/SiteLocationViews.h"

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

// The nearest one. For what only open ones give, the player hears when the next one opens where all are closed.
static void GoToSacredSite(const std::string& item) {
  const bool isAnyGood = item == "SacredSite";
  const auto onFound = [item, isAnyGood](const WorldManager::Entities* sites) {
    const auto context = WorldManager::PrimaryContinentContext();
    const auto home = context ? context->GetHomeBaseEntity() : nullptr;
    if (!sites || !home) return;
    const auto away = [&](const auto& site) {
      return WorldShared::HexUtils::GetHexDistance(home->pos.next, site->pos.next);
    };
    const WorldShared::EntityData* nearest = nullptr;
    std::int64_t opensAt = 0;
    for (const auto& site : *sites) {
      if (isAnyGood || site->ssState != WorldShared::SacredSiteState::Inactive) {
        if (!nearest || away(site) < away(nearest)) nearest = site.get();
      } else if (site->expireTS > 0 && (opensAt == 0 || site->expireTS < opensAt)) {
        opensAt = site->expireTS;
      }
    }
    nearest ? GoToHex(nearest->pos.next) : GotoSacredSiteView::Open(item, opensAt);
  };
  constexpr auto kType = static_cast<std::int32_t>(WorldShared::EntityType::SacredSite);
  if (auto* world = Hux::Zentro::Hub::Find<WorldManager>()) {
    world->GetEntitiesByType(LocalPlayerUtils::cid(), kType, onFound);
  }
}

bool TourManager::GoThere(const LocationInfo& location) {
  if (location.itemType == LocationInfo::ItemType::WorldPos) return GoToHex(location.instance.As<HexPos>()), true;
  if (location.itemType == LocationInfo::ItemType::SacredSite) return GoToSacredSite(location.item), true;
  if (location.itemType != LocationInfo::ItemType::BuildingConfig) return false;
  const BuildingConfig* config = RulesFacade::Instance().GetBuildingConfig(location.item, true);
  if (!config) return false;
  GoToBuildingOf(*config, location.location == Location::BuildUI);
  return true;
}

// The nearest place on the map that the command means.
static void Search(const WorldManager::Command& command) {
  const auto onFound = [](const std::shared_ptr<WorldShared::Response>& response) {
    const auto* found = dynamic_cast<const WorldShared::FindObjectResponse*>(response.get());
    if (found && found->pos != HexPos::Invalid) return GoToHex(found->pos);
    FloatingTextManager::SpawnTextUI("ID_WORLD_ITEM_NOT_AVAILABLE");
  };
  if (auto* world = Hux::Zentro::Hub::Find<WorldManager>()) world->FindObject(LocalPlayerUtils::cid(), command, onFound);
}

static void ShowPlace(const std::optional<engine::Vector3>& place) {
  RegionManager* region = RegionManager::Instance();
  if (region && place) region->MoveToPos(*place, {}, {}, 1.5f);
}

static void OpenUnit(const std::string& id) {
  if (id.empty()) {
    ArmyLoadoutUI::Open();
  } else {
    UnitInfoPopup::Open(id);
  }
}

// The store's sections by their own names, "StoreItems", or those of what they sell, "itemStore".
static void OpenStoreAt(std::string name) {
  constexpr std::string_view kStore = "Store";
  name.erase(name.find(kStore), kStore.size());
  const StoreTab byStore = StoreManager::GetStoreTabByStoreId(name);
  const StoreTab tab = engine::ParseEnum<StoreTab>(name).value_or(byStore);
  StoreWindow::Open(false, tab == StoreTab::Count ? StoreTab::Offers : tab);
}

void TourManager::OpenScreen(const std::string& name) {
  static const std::map<std::string_view, void (*)()> screens = {
      {"ChatUI", &ChatPopup::Open},
      {"AllianceChatUI", &ChatPopup::OpenAtAllianceDefault},
      {"AllianceDonateUI", &ChatPopup::OpenAtAllianceDonate},
      {"AllianceHelpUI", &ChatPopup::OpenAtAllianceHelp},
      {"CommanderUI", [] { CommanderListPopup::Open(); }},
      {"EventCenter", [] { EventCenterPopup::Open(false); }},
      {"DailyObjectives", &DailyObjectivesWindow::Open},
      {"max_build_queues", [] { BuildQueueModal::Open(BuildQueueModal::Style::QueuesFull); }}};
  if (const auto screen = screens.find(name); screen != screens.end()) return screen->second();
  if (name.find("Store") != std::string::npos) return OpenStoreAt(name);
  if (name != "TradePost") return;
  const BuildingPtr post = LocalPlayerUtils::HomeBase()->GetBuildingDataByClass(BuildingConfig::ORDER);
  if (post) GoToBuilding(*post);
}

void TourManager::GoThere(const ItemSourceInfo& source) {
  using enum ItemSourceInfo::ItemSourceType;
  if (source.sourceType == OpenUI) return OpenLater([name = source.item] { OpenScreen(name); });
  if (source.sourceType == Commander) return OpenLater([id = source.item] { CommanderInfoWindow3::Open(id); });
  if (!source.location) return;
  const LocationInfo& location = *source.location;
  if (source.sourceType == Unit) return OpenLater([id = location.item] { OpenUnit(id); });
  if (const auto* command = location.instance.If<WorldManager::Command>()) return Search(*command);
  if (const auto* text = location.instance.If<std::string>()) return FloatingTextManager::SpawnTextUI(*text);
  if (source.sourceType == Giver) return ShowPlace(QuestViewUtils::GetGiverPosition(source.item));
  if (const auto* building = location.instance.If<BuildingPtr>()) {
    GoToBuilding(**building);
  } else if (location.location == Location::RegionPosition) {
    ShowPlace(location.instance.As<engine::Vector3>());
  } else {
    GoThere(location);
  }
}

void TourManager::GoToBuildingOf(const BuildingConfig& config, bool isNew) {
  const BuildingPtr building = LocalBuildingUtils::GetHighestLevelBuildingOfType(config.BuildingType);
  if (building && !isNew) return GoToBuilding(*building);
  const BuildingConfig* first = RulesFacade::Instance().GetFirstBuilding(config.BuildingType, config.Faction);
  OpenLater([option = first ? first->id : config.id] { OfferBuilding(option); });
}

void TourManager::GoToBuilding(const BuildingData& building) {
  RegionManager* region = RegionManager::Instance();
  if (!region) return WylGameplay::GameModeCog::GetInstance()->TransitionTo(WylGameplay::GameModeCog::MODE_REGION);
  if (auto* model = RegionGameObjectStore::Instance().Get(building.entityId)) region->MoveToAndOpen(false, *model);
}

void TourManager::OfferBuilding(const std::string& option) {
  if (!RegionManager::Instance()) {
    return WylGameplay::GameModeCog::GetInstance()->TransitionTo(WylGameplay::GameModeCog::MODE_REGION);
  }
  BuildPopup::Open({}, [option] {
    if (BuildPopup* menu = BuildPopup::Instance()) menu->CalloutOption(option, 5);
  });
}

void TourManager::OpenLater(Hux::Action<> open) {
  open_ = std::move(open);
  const Hux::Action<> now(this, &TourManager::OpenNow);
  NoxPopup::onCloseAllPopupsComplete -= now;
  NoxPopup::onCloseAllPopupsComplete += now;
}

void TourManager::OpenNow() {
  NoxPopup::onCloseAllPopupsComplete -= {this, &TourManager::OpenNow};
  std::exchange(open_, {})();
}
