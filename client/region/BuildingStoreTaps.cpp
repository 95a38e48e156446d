// Handles the player's taps on buildings.

#include "client/core/runtime/Time.h"
#include "client/economy/crafting/CraftUtils.h"
#include "client/fx/AudioClick.h"
#include "client/fx/AudioManager.h"
#include "client/fx/FloatingTextManager.h"
#include "client/modes/GameModeCog.h"
#include "client/progression/tutorial/rules/NUEUtils.h"
#include "client/progression/unlocks/UnlockPopup.h"
#include "client/region/BuildingStore.h"
#include "client/region/BuildingWindow.h"
#include "client/region/data/LocalBuildingUtils.h"
#include "client/region/data/RegionHarvestUtils.h"
#include "client/region/data/RegionViewUtils.h"
#include "client/region/harvest/HarvesterPopup.h"
#include "client/region/harvest/HarvestingManager.h"
#include "client/region/scene/RegionGameObjectStore.h"
#include "client/region/windows/BuildingRushISDP.h"
#include "client/region/windows/BuildingUpgradePopup.h"
#include "client/rules/data/BuildingRows.h"
#include "client/rules/data/GameData.h"
#include "client/rules/data/GlobalValues.h"
#include "client/rules/goods/BuffRules.h"
#include "client/session/commands/CraftingCommands.h"
#include "client/session/commands/RegionCommands.h"
#include "client/session/FeatureBlockerManager.h"
#include "client/session/FeatureKillManager.h"
#include "client/session/LocalPlayerFacts.h"
#include "client/session/LocalPlayerUtils.h"
#include "client/session/ZindleManager.h"
#include "client/social/AllianceUtils.h"
#include "client/store/OffersManager.h"
#include "client/ui/items/ItemSelectorPopup.h"
#include "client/ui/UISurfaceQueueManager.h"

namespace {

// Equals any empty string, so OnTapped stays silent for it.
constexpr std::string_view kNoSound;
constexpr std::string_view kLockedSound = "ui_generic_locked";

bool IsEnabled(GameElement element) { return FeatureBlockerManager::Instance().IsElementEnabled(element); }

bool IsLockedType(std::string_view buildingType) {
  // Types without a row among the unlocks count as unlocked, whatever the player's progress.
  return RulesFacade::Instance().GetUnlocksConfig(buildingType) && !LocalPlayerUtils::IsUnlocked(buildingType);
}

// Shows how to speed up a running upgrade. If there is none, shows what the next level costs.
void ShowUpgradeWindow(const std::shared_ptr<BuildingData>& building) {
  if (building->IsUpgrading()) {
    ItemSelectorPopup::Open(std::make_shared<BuildingRushISDP>(building));
  } else {
    BuildingUpgradePopup::Open(building);
  }
}

// Returns false if no BuildingWindow is registered for this class, or if its element is blocked.
bool OpenOwnWindow(const std::shared_ptr<BuildingData>& building, std::string_view buildingClass) {
  const BuildingWindow* window = BuildingWindow::Find(buildingClass);
  if (!window || !IsEnabled(window->element)) return false;
  window->open(building);
  return true;
}

}  // namespace

// Runs the checks that apply to every tap, then leaves the choice of the action to HandleTap. Taps
// during a change of mode, or while the tutorial or another window blocks them, are dropped
// silently before the building is even looked up, so only a tap that should have worked can log an
// error.
void BuildingStore::OnTapped(const std::string& entityId, bool isPick) {
  if (WylGameplay::GameModeCog::IsTransitioning()) return;
  if (!IsEnabled(GameElement::BUILDING_TAP)) return;
  if (UISurfaceQueueManager::IsRegionUIBlocked()) return;
  const Building building = GetBuildingData(entityId);
  if (!building) return log.Error("Failed to get buildingData for entityId: {0}", entityId);

  // Relies on WithBuildings, which admits only buildings that have a row in the rules.
  const BuildingConfig& config = *building->Config();
  std::string lockedFeature;
  // Hidden features never get this far, since WithBuildings leaves their buildings out. This
  // concerns buildings that are displayed but disabled; the call fills in the feature that the
  // popup explains.
  if (FeatureKillManager::IsFeatureDisabled(config, lockedFeature)) {
    WylGameplay::AudioManager::Play(kLockedSound);
    UnlockPopup::Open(lockedFeature, {}, RegionGameObjectStore::Instance().Get(entityId), entityId);
    return;
  }
  const std::string_view sound = HandleTap(building, config, isPick);
  // If the bubble above the building was tapped, it has already played its own sound.
  if (!isPick && sound != kNoSound) WylGameplay::AudioManager::Play(sound);
}

// Collects finished crafts. Returns false if there are none, or if they can't be collected.
static bool CollectCrafts(BuildingData& building, const std::string& baseId) {
  RegionViewUtils::RecordTapPosition(building);
  // Must come before the checks below, which would otherwise miss crafts that finished since the
  // last update.
  CraftUtils::CatchUpToNow(building, Hux::Time::NowMS());
  if (CraftUtils::CanCollectReadyCrafts(building)) {
    // If the command is refused, this returns false without the text about storage, which is meant
    // only for crafts that can't be collected.
    return ZindleManager::TryCommand(
        std::make_shared<Zindle::Crafting::CollectBuildingCrafts>(baseId, building.entityId));
  }
  // With 2 crafts ready but not collectable the player sees the text; with none ready nothing is
  // shown.
  if (CraftUtils::GetNumReady(building) > 0) FloatingTextManager::SpawnTextUI("Storage Full");
  return false;
}

void BuildingStore::TapCraftBuilding(std::string_view entityId) {
  const Building building = GetBuildingData(entityId);
  if (!building) return;
  // The result is ignored, so the window opens even after a successful collection. HandleTap
  // differs: there, a collection ends the tap.
  CollectCrafts(*building, baseId);
  OpenOwnWindow(building, building->Config()->BuildingClass);
}

// Tries the possible actions in a fixed order and stops at the first that applies: finish the
// upgrade, ask for help, harvest, collect crafts, open a window. Changing the order changes what a
// tap does when several are possible at once.
std::string_view BuildingStore::HandleTap(const Building& building, const BuildingConfig& config, bool isPick) {
  if (building->IsUpgrading()) {
    // An upgrade that has run out and one short enough to complete for free are finished by the
    // same command.
    if (LocalBuildingUtils::IsUpgradeComplete(*building) || LocalBuildingUtils::CanFreeRushUpgrade(building.get())) {
      Finalize(building);
      return AudioClick::id;
    }
    // If help can't be requested, the tap goes on below, so a building under upgrade can still be
    // harvested or open a window.
    if (LocalBuildingUtils::CanAskForHelp(*building) && NUEUtils::CanAskForHelp()) {
      AskForHelp(*building);
      return AudioClick::id;
    }
  }
  if (RegionViewUtils::IsHarvestReady(*building) && IsEnabled(GameElement::HARVEST)) {
    if (!isPick) RegionViewUtils::RecordTapPosition(*building);
    // A ready harvest ends the tap even if Collect returns false; then there is neither a sound
    // nor a window.
    return HarvestingManager::Instance().Collect(building) ? AudioCollect::id : kNoSound;
  }
  // A workshop at level 0 skips this and goes on to OpenWindow, which can offer its first upgrade.
  if (config.BuildingClass == BuildingConfig::CRAFTING && building->level > 0) {
    if (!IsEnabled(GameElement::CRAFTING)) return kNoSound;
    // Only a successful collection ends the tap. With full storage, the player sees the text and
    // then the window.
    if (CollectCrafts(*building, baseId)) return AudioCollect::id;
  }
  return OpenWindow(building, config);
}

// Returns the unlock that the player needs before using the building, or an empty string.
static std::string_view RequiredUnlock(const BuildingConfig& config) {
  // A TECH building needs the unlock named like its own type, while all TECH_ORDER buildings share
  // one. For other classes the empty result makes OpenWindow skip the check.
  if (config.BuildingClass == BuildingConfig::TECH) return config.BuildingType;
  return config.BuildingClass == BuildingConfig::TECH_ORDER ? "techOrder" : "";
}

// Falls back to the upgrade window if no BuildingWindow is registered for the building's class, or if its element is
// blocked. Harvesters, the trading post and the buildings of the tech tree have no such fallback.
std::string_view BuildingStore::OpenWindow(const Building& building, const BuildingConfig& config) {
  const bool isHarvester = config.BuildingClass == BuildingConfig::HARVESTER;
  const bool isUpgradable = LocalBuildingUtils::IsUpgradable(*building);
  // Such a harvester has nothing to open, so the tap is silent.
  if (isHarvester && !isUpgradable && RegionHarvestUtils::IsRegionHarvester(*building)) return kNoSound;

  // Comes before the checks by class, so at level 0 even a harvester or a tech building shows its
  // upgrade instead of its own window. If upgrades are blocked, the branches below decide.
  if (building->level == 0 && isUpgradable && IsEnabled(GameElement::BUILDING_UPGRADE)) {
    if (IsLockedType(config.BuildingType)) {
      UnlockPopup::Open(config.BuildingType, {}, RegionGameObjectStore::Instance().Get(building->entityId),
                        building->entityId);
      return kLockedSound;
    }
    ShowUpgradeWindow(building);
  } else if (isHarvester) {
    // Ends the chain even when harvesting is blocked, so a harvester never reaches the upgrade
    // window below.
    if (IsEnabled(GameElement::HARVEST)) HarvesterPopup::Open(building);
  } else if (const std::string_view requiredUnlock = RequiredUnlock(config);
             !requiredUnlock.empty() && !LocalPlayerUtils::IsUnlocked(requiredUnlock)) {
    UnlockPopup::Open(requiredUnlock, {}, RegionGameObjectStore::Instance().Get(building->entityId));
    return kLockedSound;
  } else if (!OpenOwnWindow(building, config.BuildingClass) && requiredUnlock.empty() &&
             config.BuildingClass != BuildingConfig::ORDER && IsEnabled(GameElement::BUILDING_UPGRADE)) {
    // OpenOwnWindow opens the window as part of the condition above and so has to stay first in
    // it. If requiredUnlock.empty() were tested before it, an unlocked tech building would never
    // open its window.
    ShowUpgradeWindow(building);
  }
  return AudioClick::id;
}

// Requests for upgrades also come from the map, perhaps before the town is first displayed, so they look the building
// up in the home base.
static std::shared_ptr<BuildingData> FindAtHome(std::string_view entityId) {
  // HomeBase throws if the player has no base, so these requests need a completed login.
  return LocalPlayerUtils::HomeBase()->BuildingDataForEntityId(entityId);
}

void BuildingStore::HandleShowBuildingUpgradeUI(const ShowBuildingUpgradeUI& action) {
  // Skips the checks of OnTapped and OpenWindow, so whoever sends this action decides whether the
  // window may be shown.
  if (const Building building = FindAtHome(action.entityId)) return ShowUpgradeWindow(building);
  log.Error("HandleShowBuildingUpgradeUI buildingData == null entityId={0}", action.entityId);
}

// ---- Requests to the server

bool BuildingStore::Queue(std::shared_ptr<ZindleCommand> command) {
  const bool hasSucceeded = ZindleManager::TryCommand(std::move(command));
  // A refused command changes no building, so no update would follow by itself, and the views are
  // notified here instead.
  if (!hasSucceeded) Notify();
  return hasSucceeded;
}

void BuildingStore::HandleStartBuildingUpgrade(const StartBuildingUpgrade& action) {
  const Building building = FindAtHome(action.entityId);
  if (!building) return log.Error("BuildingData should not be null. entityId={0}", action.entityId);
  if (!Queue(std::make_shared<Zindle::Region::StartBuildingUpgrade>(LocalPlayerUtils::HomeBase()->baseId,
                                                                    action.entityId, action.buyMissing)))
    return;
  // Reached only once the command is accepted, so a refused upgrade triggers no offer.
  OffersManager::MaybeShowOfferForTrigger(building->Config()->BuildingType);
}

void BuildingStore::HandleFinalizeBuildingUpgrade(const FinalizeBuildingUpgrade& action) {
  // An unknown building is ignored without a log entry, unlike in the two handlers above.
  if (const Building building = FindAtHome(action.entityId)) Finalize(building);
}

// Doesn't check whether the upgrade is done. HandleTap does so before calling, but the action's
// handler does not, so there it is up to the command to refuse.
void BuildingStore::Finalize(const Building& building) {
  Queue(std::make_shared<Zindle::Region::FinalizeBuildingUpgrade>(LocalPlayerUtils::HomeBase()->baseId,
                                                                  building->entityId));
}

void BuildingStore::AskForHelp(const BuildingData& building) const {
  const BuildingConfig& config = *building.Config();
  // The buff is added to the global limit: a limit of 5 and a buff of 2 allow 7 helps.
  const std::int32_t maxHelps = BalanceDataFacade::Instance().global_values().MaxTimerHelps +
                                BuffRules::GetBuffAmount(LocalPlayer(), "max_timer_helps", 1, Hux::Time::NowMS());
  // Sends the level that the upgrade leads to, so a building whose row has Level 3 is announced
  // with 4.
  AllianceUtils::RequestTimerHelp(baseId, building.entityId, LocalPlayerUtils::Name(), config.id, config.Level + 1,
                                  maxHelps, {});
}

void BuildingStore::HandleMoveBuilding(const MoveBuilding& action) {
  const Building building = GetBuildingData(action.entityId);
  if (!building) return;
  // An unsuitable place is caught before a command is created; the player sees a text and the
  // building stays where it is.
  if (!RegionViewUtils::CanMoveBuildingToPos(building->buildingConfigId, action.pos)) {
    return FloatingTextManager::SpawnTextUI("ID_BUILDOPTION_INVALIDLOCATION");
  }
  Queue(std::make_shared<Zindle::Region::MoveBuilding>(LocalPlayerUtils::HomeBase()->baseId, action.entityId,
                                                       action.pos));
}
