// Tutorial actions that lead the player to something.

#include "client/army/units/LocalUnitUtils.h"
#include "client/core/runtime/Coroutines.h"
#include "client/fx/AudioManager.h"
#include "client/progression/quests/model/QuestManager.h"
#include "client/progression/quests/model/QuestUtils.h"
#include "client/progression/quests/region/QuestGiverActions.h"
#include "client/progression/tours/BT_GachaTour.h"
#include "client/progression/tours/BT_UnitTour.h"
#include "client/progression/tours/CalloutUI.h"
#include "client/progression/tours/LocationInfo.h"
#include "client/progression/tours/TourManager.h"
#include "client/progression/tutorial/actions/StepPositions.h"
#include "client/progression/tutorial/actions/StepTable.h"
#include "client/progression/tutorial/rules/NUEUtils.h"
#include "client/progression/tutorial/store/NUEStore.h"
#include "client/region/data/LocalBuildingUtils.h"
#include "client/region/scene/HomeMapController.h"
#include "client/rules/data/BuildingRows.h"
#include "client/rules/data/CommanderData.h"
#include "client/rules/data/CommanderRows.h"
#include "client/rules/data/RulesFacade.h"
#include "client/rules/data/TutorialRows.h"
#include "client/rules/data/UnitRows.h"
#include "client/rules/world/ContinentUtils.h"
#include "client/rules/world/FindCommands.h"
#include "client/session/LocalPlayerUtils.h"
#include "client/ui/view/ViewStateTracker.h"
#include "client/world/data/WorldManager.h"
#include "client/world/map/SelectionActions.h"

// Supplies the tutorial steps that direct the player's attention, whether by an arrow, a tour, a
// camera focus or a search on the map. GuidanceActions returns the table that ties each keyword to
// its handler, and a handler reads its arguments from the StepCall it is given. Arrows and tours
// go through the one shared TourManager, so a step can affect what an earlier step has left on
// screen. An arrow at a building is requested at once, while an arrow at a hex is left to a
// coroutine that waits for the map.
void LeadToAllianceLeader() { HomeMapController::RegionFindItem("uar", "Tags"); }

// ---- The arrow

static void PointToBuilding(const std::string& type) {
  // 3600 seconds is one hour, the duration passed for each arrow at a building.
  constexpr float kOffset = 5, kHelpOffset = 15, kSeconds = 3600;
  auto building = FirstOf(LocalBuildingUtils::GetBuildingsOfType(type));
  // RequestingHelp is a fallback and not an ordinary type: if the type lookup does find a building
  // under that name, it is used with the normal offset of 5. Only the building found through
  // NUEUtils gets the offset of 15.
  const bool isHelp = !building && type == "RequestingHelp";
  if (isHelp) building = NUEUtils::GetBuildingRequestingHelp();
  if (!building) return engine::log::Info("PointTo failed");
  TourManager::Instance().PointToBuilding(building->entityId, /*wantsPointer=*/true, /*wantsCameraMove=*/true, kSeconds,
                                          isHelp ? kHelpOffset : kOffset);
}

// Points at a hex as soon as the map is ready, since the first step on the map begins before that. A tour that begins
// meanwhile keeps the arrow, because the player has asked for it; the step points again after it.
static engine::Routine PointOnceReady(const NUEStore& store, HexPos hex) {
  // Sampled before the wait, so that a tour already running when the step began does not suppress
  // the arrow. Only one that starts during the wait does.
  const bool hadTour = TourManager::Instance().HasTour();
  const NUEStepsConfig* step = store.CurrentStep();
  // The id is copied because the step is fetched again after each frame. The loop ends once the
  // current step has another id or is gone, so a late arrow cannot appear for a step that has
  // passed. The store is held by reference across frames and must outlive the coroutine.
  for (const std::string id = step ? step->id : ""; step && step->id == id; step = store.CurrentStep()) {
    if (!hadTour && TourManager::Instance().HasTour()) co_return;
    const auto* views = ReactiveViewLayer::ViewStateTracker::Instance();
    // A missing tracker counts as ready; otherwise the coroutine would go on waiting until the
    // step changed.
    if (!views || views->CanPointAtWorldObjects()) {
      // Closes the menu of the selected hex, which the arrow would cover.
      ReactiveViewLayer::Dispatcher::Dispatch(ClearSelectionAction());
      co_return TourManager::Instance().PointToWorldHex(hex);
    }
    // Gives the frame back before checking again. Without this the loop would spin and the map
    // could never become ready.
    co_await engine::NextFrame();
  }
}

// Hex coordinates in the row are relative to the map tile of the player's base.
static void PointToHex(const StepCall& call) {
  // This hex stays the target unless both coordinates are given.
  HexPos hex = call.store.centeredHexPos;
  if (call.parts.size() >= 3) {
    const auto& context = call.store.context;
    const auto home = context ? context->GetHomeBaseEntity() : nullptr;
    if (!home) return;
    using WorldShared::ContinentUtils;
    // Part 0 is the word hex, so the coordinates are parts 1 and 2. With the parts hex, 4 and 7,
    // the local position {4, 7} is converted within the tile that holds the base's pos.next.
    hex = ContinentUtils::LocalToGlobal(*context, {call.Integer(1), call.Integer(2)},
                                        ContinentUtils::GetTileIndex(*context, home->pos.next));
  }
  Hux::Coroutines::Run(PointOnceReady(call.store, hex));
}

// The empty path makes FromHome return the base's own hex. With no context or no base there is no
// position, and the step shows nothing.
static void PointToHome(const StepCall& call) {
  if (const auto home = StepPositions::FromHome(call.store, {}))
    Hux::Coroutines::Run(PointOnceReady(call.store, *home));
}

// The tour manager wants the id of a building and not a type, so the type is first resolved to its
// first building for the player's faction. If there is none, no arrow is shown.
static void PointToBuildOption(const std::string& type) {
  const BuildingConfig* firstBuilding = RulesFacade::Instance().GetFirstBuilding(type, LocalPlayerUtils::Faction());
  if (firstBuilding) TourManager::Instance().PointToBuildOption(firstBuilding->id);
}

// Part 0 selects the kind of target and the later parts are its arguments. An unknown kind is only
// logged, so a misspelled row does not stop the tutorial here.
static void PointTo(const StepCall& call) {
  if (call.Text() == "building") return PointToBuilding(call.Text(1));
  if (call.Text() == "buildOption") return PointToBuildOption(call.Text(1));
  if (call.Text() == "hex") return PointToHex(call);
  if (call.Text() == "home") return PointToHome(call);
  engine::log::Info("PointTo doesn't support {}", call.Text());
}

// ---- Tours

static void TourToUnitUpgrade(const StepCall& call) {
  using State = LocalUnitUtils::UpgradeState;
  TourManager& tours = TourManager::Instance();
  // A running tour wins, so repeating this step does not replace or restart it.
  if (tours.HasTour()) return;
  // Tests and starts in one go: true means that a tour has been started, and the caller must then
  // stop searching.
  const auto startIfUpgradable = [&tours](std::string_view unitId) {
    if (LocalUnitUtils::CanUpgradeUnit(unitId) != State::CanUpgrade) return false;
    tours.StartTour(std::make_unique<BT_UnitTour>(std::string(unitId)));
    return true;
  };
  const auto& units = RulesFacade::Instance().rules->UnitConfigs;
  if (!call.value.empty()) {
    // The named unit is only a preference. An unknown id is logged, and both that case and a unit
    // that cannot be upgraded now fall through to the search below.
    if (!units.Find(call.value)) {
      engine::log::Error("TourToUnitUpgrade invalid UnitConfig={}", call.value);
    } else if (startIfUpgradable(call.value)) {
      return;
    }
  }
  // Takes the first upgradable unit in the order of the config table. If none qualifies, the step
  // ends without a tour.
  for (const auto& [id, unit] : units) {
    if (startIfUpgradable(id)) return;
  }
}

// The parts are the harvestable's id, the tier and the radius. With the id alone, the tier is 1
// and the radius 0.
static void TourToHarvestableAtTier(const StepCall& call) {
  ItemSourceInfo source("", ItemSourceInfo::ItemSourceType::WorldHarvest);
  source.location = std::make_shared<LocationInfo>();
  source.location->location = LocationInfo::Location::World;
  source.location->itemType = LocationInfo::ItemType::WorldFind;
  const int tier = call.Integer(1, /*defaultValue=*/1);
  const int spawnIfOutsideRadius = call.Integer(2, /*defaultValue=*/0);
  // The find command is sent only for an id that the world rules know. For another id the instance
  // keeps its default, and GoThere still runs with the general world location.
  if (WorldRulesFacade::Instance().worldRules->WorldHarvestables.Find(call.Text())) {
    source.location->instance = WorldManager::Command(
        WorldShared::FindHarvestableAtTierCommand{LocalPlayerUtils::uid(), call.Text(), tier, spawnIfOutsideRadius});
  }
  TourManager::Instance().GoThere(source);
}

// Goes from a commander to its config, then to its class and that class's first valid action. If a
// link is missing, no search is started.
static void FindPossibleRally(const StepCall&) {
  const auto commander = FirstOf(NUEUtils::GetPossibleRallyCommanders());
  if (!commander) return;
  const WorldRulesFacade& rules = WorldRulesFacade::Instance();
  const CommanderConfig* config = rules.GetCommanderConfig(commander->commanderId);
  const CommanderClassConfig* commanderClass = config ? rules.GetCommanderClassConfig(config->classId) : nullptr;
  if (!commanderClass || commanderClass->validActions.empty()) return;
  // The tag is built from the action's name: an action called hunt would give wmh.hunt.rally.
  HomeMapController::RegionFindItem("wmh." + commanderClass->validActions.front() + ".rally", "Tags");
}

// Produces the click sound and the action for a tap without any input from the player. The value
// names the quest giver, and the quest id is looked up in the player's quest log.
static void TapQuestGiver(const StepCall& call) {
  WylGameplay::AudioManager::Play("ui_generic_click");
  const std::string questId = QuestUtils::GetQuestIdForQuestGiver(LocalPlayerUtils::QuestLog(), call.value);
  ReactiveViewLayer::Dispatcher::Dispatch(QuestGiverTapped{questId, call.value});
}

// GiverUnfocus must later be called with the same value to release this focus. Both do nothing
// while there is no quest manager.
static void GiverFocus(const StepCall& call) {
  if (auto* quests = QuestManager::Instance()) quests->GiveQuestGiverCameraFocus({}, call.value);
}

static void GiverUnfocus(const StepCall& call) {
  if (auto* quests = QuestManager::Instance()) quests->ReleaseQuestGiverCameraFocus(call.value);
}

// Ends the tour and also hides the pointers. The HidePointers keyword does only the second part
// and leaves a running tour alone.
static void CancelTours(const StepCall&) {
  TourManager::Instance().CancelActiveTour();
  CalloutUI::HidePointers();
}

// The two numbers in a row are the fewest and the most parts that the keyword takes. PointTo has 1
// to 3, which fits a bare home as well as hex with two coordinates.
StepTable GuidanceActions() {
  // Static, so the rows are built once and stay valid after the function returns.
  static const StepAction actions[] = {
      {"GoTo", 1, 2, [](const StepCall& call) { HomeMapController::RegionFindItem(call.Text(0), call.Text(1)); }},
      {"PointTo", 1, 3, PointTo},
      {"TourToAllianceLeader", 0, 0, [](const StepCall&) { LeadToAllianceLeader(); }},
      {"TourToTrialsStore", 0, 0,
       [](const StepCall&) { TourManager::Instance().StartTour(std::make_unique<BT_TrialsShopTour>()); }},
      {"TourToUnitUpgrade", 0, 1, TourToUnitUpgrade},
      {"TourToHarvestableAtTier", 1, 3, TourToHarvestableAtTier},
      {"FindPossibleRally", 0, 0, FindPossibleRally},
      {"CancelTours", 0, 0, CancelTours},
      {"HidePointers", 0, 0, [](const StepCall&) { CalloutUI::HidePointers(); }},
      {"GiverFocus", 1, 1, GiverFocus},
      {"GiverUnfocus", 1, 1, GiverUnfocus},
      {"HuntableFocus", 1, 1, [](const StepCall& call) { LocalBuildingUtils::GiveHuntableCameraFocus(call.value); }},
      {"HuntableUnfocus", 1, 1,
       [](const StepCall& call) { LocalBuildingUtils::ReleaseHuntableCameraFocus(call.value); }},
      {"TapQuestGiver", 1, 1, TapQuestGiver},
  };
  return actions;
}
