/*
 * Lets the player place and move buildings, and routes taps on other objects in the base. Placing
 * starts with an input mode; RequestBuildingPlacement then checks position and level, and
 * DoBuildingPlacement checks the build queue and sends the command. If the costs are missing, a
 * popup offers to find the items or to pay with gems, and paying repeats the last step for the
 * building and position saved in m_requestBuildingConfig and m_requestPos. Taps are matched by the
 * name of the tapped object, after a check of its unlock.
 */
#include "client/economy/rush/LocalGameExchange.h"
#include "client/fx/AudioManager.h"
#include "client/fx/FloatingTextManager.h"
#include "client/progression/unlocks/UnlockPopup.h"
#include "client/region/data/BaseData.h"
#include "client/region/data/LocalBuildingUtils.h"
#include "client/region/data/RegionViewUtils.h"
#include "client/region/input/RegionGameModeDragBuilding.h"
#include "client/region/RegionActions.h"
#include "client/region/RegionManager.h"
#include "client/region/scene/BuildingBlockerManager.h"
#include "client/region/windows/BuildPopup.h"
#include "client/region/windows/BuildQueueModal.h"
#include "client/rules/data/BuildingRows.h"
#include "client/rules/data/RegionRows.h"
#include "client/rules/data/RulesFacade.h"
#include "client/session/commands/RegionCommands.h"
#include "client/session/LocalPlayerUtils.h"
#include "client/session/ZindleManager.h"
#include "client/ui/items/CostButton.h"
#include "client/ui/items/CraftDeficitPopup.h"
#include "client/ui/kit/GenericModal.h"
#include "client/ui/view/Dispatcher.h"
#include "engine/core/Find.h"

// ---- Placing and moving buildings

void RegionManager::BeginBuildingPlacement(const BuildingConfig& buildingConfig, engine::Vector2 startTouchPos,
                                           bool buyMissing) {
  if (IsBuildingPlacementModeActive()) {
    engine::log::Warning("Can't add RegionGameModePlaceBuilding because the mode is already active");
    return;
  }
  PushGameMode(std::make_shared<RegionGameModePlaceBuilding>(*this, buildingConfig, startTouchPos, buyMissing),
               /*preventSame=*/true);
}

bool RegionManager::IsBuildingPlacementModeActive() const {
  // Looks only at the top of the stack, so a placement mode covered by another mode does not count
  // as active.
  return !m_gameModeStack.empty() && dynamic_cast<RegionGameModePlaceBuilding*>(m_gameModeStack.back().get());
}

void RegionManager::BeginBuildingMove(const std::shared_ptr<BuildingData>& buildingData,
                                      engine::Vector2 startTouchPos) {
  // StateReady is false before RefreshMapPost and after RegionShutdown, so a touch during entry or
  // exit cannot start a move.
  if (!StateReady) return;
  PushGameMode(std::make_shared<RegionGameModeMoveBuilding>(*this, *buildingData, startTouchPos, false),
               /*preventSame=*/false);
}

// Copies the pointer to keep the mode alive, because the mode may leave the stack during the call.
void RegionManager::ConfirmBuildingMove() {
  // Acts on whichever mode is on top, so the stack must not be empty here.
  const auto mode = m_gameModeStack.back();
  mode->ConfirmAndExit();
}
void RegionManager::CancelBuildingMode() {
  const auto mode = m_gameModeStack.back();
  mode->ExitMode();
}

void RegionManager::ShowPlacementError(const std::string& message) {
  GenericModal::OpenSingle("ID_ERROR", message, "ID_UI_OKAY", {}, GenericModal::StyleColor::Primary);
}

void RegionManager::RequestBuildingPlacement(const BuildingConfig& buildingConfig, RegionPos gridPos, bool buyMissing) {
  // Without a blocker manager, only the buildable region limits the position. A blocker gives the
  // same message as leaving the region.
  const auto* blockers = BuildingBlockerManager::Instance();
  if (!RegionViewUtils::IsBuildingWithinBuildableRegion(buildingConfig, gridPos) ||
      (blockers && blockers->IsBuildingIntersectingAnyBlocker(buildingConfig, gridPos))) {
    return ShowPlacementError("ID_UI_BUILDING_BOUNDS");
  }
  if (RegionViewUtils::IsBuildingIntersectingAnyBuilding(buildingConfig, gridPos)) {
    return ShowPlacementError("ID_UI_BUILDING_STACKED");
  }
  // Saved before the remaining checks, because OnDeficitGemRush needs both values after this call
  // has ended. Only the pointer is kept, so the config must outlive the popup.
  m_requestBuildingConfig = &buildingConfig;
  m_requestPos = gridPos;
  if (CheckForPlacement(buildingConfig)) DoBuildingPlacement(buildingConfig, gridPos, buyMissing);
}

// Returns false, and shows why, if the player's level is too low or the rules lack the building. The command checks the
// remaining conditions.
bool RegionManager::CheckForPlacement(const BuildingConfig& buildingConfig) const {
  using enum LocalPlayerUtils::BuildCheck;
  const auto check = LocalPlayerUtils::CanBuildBuilding(LocalPlayerUtils::HomeBase()->baseId, buildingConfig.id);
  // Other results, such as missing costs, pass on purpose: DoBuildingPlacement needs to reach the
  // command to offer the popup for them.
  if (check != InsufficientLevel && check != NoConfig) return true;
  FloatingTextManager::SpawnTextUI(BuildPopup::ObstacleText(buildingConfig, check));
  return false;
}

static std::string FreeEntityId(const BaseData& base) {
  // Starts at the number of buildings and counts up to the first free id. With the ids "0", "1"
  // and "3", it starts at 3, finds that taken and returns "4"; the gap at "2" stays unused.
  std::size_t number = base.buildingData.size();
  while (base.BuildingDataForEntityId(std::to_string(number))) ++number;
  return std::to_string(number);
}

void RegionManager::DoBuildingPlacement(const BuildingConfig& buildingConfig, RegionPos gridPos, bool buyMissing) {
  if (!LocalBuildingUtils::IsBuildQueueAvailable(buildingConfig)) {
    // The window about full queues needs an upgrade in progress. Without one only the log tells of
    // the problem, and in both cases nothing is placed.
    if (RegionViewUtils::GetUpgradingBuilding()) {
      BuildQueueModal::Open(BuildQueueModal::Style::QueuesFull);
    } else {
      engine::log::Error("GetUpgradingBuilding Failed to find a building");
    }
    return;
  }
  const auto base = LocalPlayerUtils::HomeBase();
  const bool isBuilt = ZindleManager::TryCommand(std::make_shared<Zindle::Region::AddNewBuilding>(
      base->baseId, FreeEntityId(*base), buildingConfig.id, gridPos, buyMissing));
  // The player may have spent the costs on something else since choosing the building.
  if (!isBuilt && !LocalPlayerUtils::CanAffordBuildCosts(buildingConfig.id)) {
    // Opens only if the costs are what is missing; a command that fails for another reason shows
    // nothing here.
    CraftDeficitPopup::Open(buildingConfig.spends, {this, &RegionManager::OnCraftFindButton},
                            {this, &RegionManager::OnDeficitGemRush});
  }
}

// ---- Missing costs

void RegionManager::OnDeficitGemRush() {
  CraftDeficitPopup::Close();
  // Worked out when the player taps, so it reflects what is missing now, not when the popup
  // opened.
  const std::int32_t price = LocalGameExchange::HCCostForDeficit(m_requestBuildingConfig->spends);
  if (LocalPlayerUtils::CanAffordHardCurrency(price)) {
    // Goes straight to the last step, since position and level were checked by the request. The
    // build queue is checked again, as it may have filled up meanwhile.
    DoBuildingPlacement(*m_requestBuildingConfig, m_requestPos, /*buyMissing=*/true);
  } else {
    FloatingTextManager::SpawnTextUI("ID_MISSING_GEM");
  }
}

void RegionManager::OnCraftFindButton(CostButton* costButton) {
  const auto redeemData = costButton->RedeemData();  // closing may destroy the button
  CraftDeficitPopup::Close();
  if (redeemData) HomeMapController::RegionFindItem(redeemData->data, "Collect");
}

// ---- Taps on other objects

template <class Clicked>
static void DispatchClicked(engine::SceneObject& regionObject) {
  // Each action class yields its own function with the same signature, so that the table below can
  // hold plain function pointers.
  Clicked action;
  action.RegionObject = &regionObject;
  action.fromMode = "Region";
  ReactiveViewLayer::Dispatcher::Dispatch(std::move(action));
}

using ClickHandler = void (*)(engine::SceneObject&);

static const std::map<std::string, ClickHandler, std::less<>>& RegionObjectActionIds() {
  static const auto handlers = [] {
    std::map<std::string, ClickHandler, std::less<>> actions{
        {"ChallengeHub_Tehlani", DispatchClicked<ChallengeGiverClicked>},
        {"ChallengeHub_Kovant", DispatchClicked<ChallengeGiverClicked>},
        {"GiverObj", DispatchClicked<QuestGiverClicked>},
        {"Campaign_Tehlani", DispatchClicked<CampaignClicked>},
        {"Campaign_Kovant", DispatchClicked<CampaignClicked>}};
    // Adds ten entries, "ThrumbirdPerch1" to "ThrumbirdPerch5" and "SkyreaverPerch1" to
    // "SkyreaverPerch5", to the five above. The names must match those of the scene objects
    // exactly.
    for (const std::string perch : {"ThrumbirdPerch", "SkyreaverPerch"}) {
      for (int number = 1; number <= 5; ++number) {
        actions[perch + std::to_string(number)] = DispatchClicked<PerchObjectClicked>;
      }
    }
    return actions;
  }();
  return handlers;
}

void RegionManager::NotifyGroundObjectTapped(engine::SceneObject& hitObject) {
  engine::SceneObject* regionObject = hitObject.Parent();
  if (!regionObject) return;
  const std::string& id = regionObject->Name();
  const RegionObjects* row = RulesFacade::Instance().GetRegionObjectsConfig(id);
  // Objects without a row or an unlock id count as unlocked. Perches of the view type
  // "SkyreaverPerch" skip the check, so a tap on a locked one still reaches its click handler.
  if (row && !row->unlockId.empty() && row->viewType != "SkyreaverPerch" &&
      !LocalPlayerUtils::IsUnlocked(row->unlockId)) {
    WylGameplay::AudioManager::Play("ui_generic_locked");
    UnlockPopup::Open(row->unlockId, {}, regionObject);
    return;
  }
  // A tap on "SkyreaverPerch3" dispatches PerchObjectClicked with that object. Names without an
  // entry, such as those of buildings, find no handler and the tap has no effect.
  if (const ClickHandler onClick = engine::FindByKey(RegionObjectActionIds(), id)) onClick(*regionObject);
}
