// Tutorial actions that send commands and requests to the backend.

#include "client/army/ArmyUtils.h"
#include "client/army/CommanderManager.h"
#include "client/army/commanders/CommanderUtils.h"
#include "client/core/data/StringUtil.h"
#include "client/economy/crafting/CraftUtils.h"
#include "client/modes/GameModeCog.h"
#include "client/progression/tutorial/actions/StepTable.h"
#include "client/progression/tutorial/store/NUEStore.h"
#include "client/region/data/LocalBuildingUtils.h"
#include "client/rules/world/HarvestUtils.h"
#include "client/sdk/events/StatsManager.h"
#include "client/sdk/hub/Hub.h"
#include "client/sdk/social/AlliancesManager.h"
#include "client/session/commands/ArmyCommands.h"
#include "client/session/commands/CraftingCommands.h"
#include "client/session/commands/RegionCommands.h"
#include "client/session/commands/TutorialCommands.h"
#include "client/session/LocalPlayerUtils.h"
#include "client/session/NoxCriticalError.h"
#include "client/startup/ProgressActions.h"
#include "client/store/OffersManager.h"
#include "client/world/data/WorldManager.h"

using Hux::Zentro::Hub;
using ReactiveViewLayer::Dispatcher;
using Building = std::shared_ptr<BuildingData>;

// ---- Buildings

// Returns the first building of the type, which is the one that actions affect; null if there is none.
static Building BuildingOf(const std::string& type) { return FirstOf(LocalBuildingUtils::GetBuildingsOfType(type)); }
// Needs an existing home base, because the result of HomeBase is dereferenced. The callers here
// ask for the id only once they hold a building.
static const std::string& BaseId() { return LocalPlayerUtils::HomeBase()->baseId; }

// Part 1 is the level to set. The command carries that level directly and does not go through the
// start and finalize pair used below.
static void UpgradeBuilding(const StepCall& call) {
  const Building building = BuildingOf(call.Text());
  if (building) SendCommand<Zindle::Region::SetBuildingLevel>(BaseId(), building->entityId, call.Integer(1));
}

// Missing ingredients are not bought, so the player must already have what the upgrade costs.
static void StartBuildingUpgrade(const StepCall& call) {
  const Building building = BuildingOf(call.Text());
  if (building)
    SendCommand<Zindle::Region::StartBuildingUpgrade>(BaseId(), building->entityId, /*buyMissingIngredients=*/false);
}

static void FinalizeBuilding(const StepCall& call) {
  const Building building = BuildingOf(call.Text());
  if (building) SendCommand<Zindle::Region::FinalizeBuildingUpgrade>(BaseId(), building->entityId);
}

static void StartAndFinalizeBuildingUpgrade(const StepCall& call) {
  // The start must be sent first, since finalizing applies to an upgrade that has begun. Each call
  // looks up the building again, and if there is none of the type, neither command is sent.
  StartBuildingUpgrade(call);
  FinalizeBuilding(call);
}

void RushAllCrafts(const BuildingData& building) {
  // Must come before the next line, which dereferences the craft list.
  if (!CraftUtils::HasCraftData(building)) return;
  const std::vector<CraftData> queues = *building.craftList;  // a copy, since each command changes the list
  for (const CraftData& queue : queues) {
    // Sends one command per queue and not one per craft: a queue with 3 crafts gets a single rush,
    // and one with 0 is skipped.
    if (queue.numQueued >= 1)
      SendCommand<Zindle::Crafting::RushCraft>(queue.craftRecipeId, BaseId(), building.entityId);
  }
}

static void RushCrafts(const StepCall& call) {
  if (const Building building = BuildingOf(call.Text())) RushAllCrafts(*building);
}

static void UseItemOnBuilding(const StepCall& call) {
  const std::string& itemId = call.Text(0);
  const std::string& type = call.Text(1);
  // The building is looked up only if the player owns the item. A null result therefore covers
  // both a missing item and a missing building, and the check below handles them together.
  const Building building = LocalPlayerUtils::GetInventoryCount(itemId) >= 1 ? BuildingOf(type) : nullptr;
  // Also refuses when the upgrade can be rushed for free, so that no item is spent on it. The null
  // test has to come first.
  if (!building || LocalBuildingUtils::CanFreeRushUpgrade(building.get())) {
    return engine::log::Error("Did not UseItemOnBuilding. {} {}", itemId, type);
  }
  SendCommand<Zindle::Region::UseItemOnBuildingUpgrade>(BaseId(), building->entityId, itemId, /*needsBuy=*/false);
}

// ---- Commanders, and what they do on the map

static void UnlockCommander(const StepCall& call) {
  auto* commanders = Hub::Find<CommanderManager>();
  // A commander who is already unlocked is not requested again, so the step can be repeated. The
  // result is ignored, and a failed unlock does not show up here.
  if (!commanders || CommanderUtils::IsCommanderUnlocked(call.Text())) return;
  commanders->UnlockCommander(call.Text(), /*needsBuy=*/false, [](bool) {});
}

// The command carries the current module and step instead of a health value. Without a progress
// record nothing is sent.
static void SetCommanderHealth(const StepCall& call) {
  const auto progress = call.store.GetState()->nueData;
  if (progress) SendCommand<Zindle::Commander::SetNUECommanderHealth>(progress->currentModule, progress->currentStep);
}

// An empty commander id leaves the gate without a defender.
static void SetGateDefender(const StepCall& call) {
  // Skips the command if the gate already has the wanted defender, which includes wanting none
  // when there is none.
  if (call.Text() == LocalPlayerUtils::GateCommanderId()) return;
  SendCommand<Zindle::Region::SetBaseDefender>(std::string(ArmyUtils::DefaultArmyId), call.Text());
}

// The common last step of the two item actions below. It needs both the world manager and the
// store's context, and does nothing if either is missing. The callback ignores the outcome.
static void UseItem(const StepCall& call, const std::string& itemId, const std::string& eid, HexPos dest) {
  auto* world = Hub::Find<WorldManager>();
  if (world && call.store.context) world->UseItem(call.store.context, itemId, eid, dest, [](const std::string&) {});
}

static void UseItemOnMyWorldEntity(const StepCall& call) {
  const std::string& itemId = call.Text();
  // Checked before any target is looked up, so a player without the item causes a log entry and no
  // request.
  if (LocalPlayerUtils::GetInventoryCount(itemId) < 1) {
    return engine::log::Error("Did not UseItemOnMyWorldEntity. nsf {}", itemId);
  }
  const auto context = WorldManager::PrimaryContinentContext();
  if (!context) return;
  // Part 1 is optional and names a commander. With the item id alone, the target is the home base.
  const auto target = call.parts.size() > 1 ? context->GetCommanderEntity(call.Text(1)) : context->GetHomeBaseEntity();
  // No destination hex is given, because the entity alone is the target. FinishHarvest passes the
  // army's own hex as well.
  if (target) UseItem(call, itemId, target->eid, HexPos::Invalid);
}

// Part 0 names the commander and part 1 the item. The item is used only while that army is
// harvesting, so a harvest that has already ended costs nothing.
static void FinishHarvest(const StepCall& call) {
  const auto& context = call.store.context;
  const auto army = context ? context->GetCommanderEntity(call.Text()) : nullptr;
  if (!army || !WorldShared::HarvestUtils::IsHarvesting(*context, *army)) return;
  UseItem(call, call.Text(1), army->eid, army->pos.next);
}

// ---- Leaving the island, alliances and unlocks

// Fades in after an error, because the preceding cinematic has left the screen black.
static void OnMigrated(const std::string& error) {
  if (!error.empty()) {
    Dispatcher::Dispatch(WylApp::ProgressFadeAction{WylApp::ProgressFadeAction::Type::In});
    // Offers a restart, after which the tutorial resumes before this step.
    return WylApp::NoxCriticalError::ShowError();
  }
  // Reached only on success. The finished migration is announced before the game mode changes, and
  // the mode change is skipped if there is no mode controller.
  Dispatcher::Dispatch(MigrateFinished{});
  auto* modes = WylGameplay::GameModeCog::GetInstance();
  if (modes) modes->TransitionTo(modes->MODE_MIGRATING_CONTINENT);
}

static void Migrate(const StepCall&) {
  const Hub* hub = Hub::Instance();
  if (!hub) return;
  // The outcome of the reset is ignored, so a failed reset does not stop the migration.
  if (hub->StatsManager) hub->StatsManager->ForceResetStats([](const std::string&) {});
  // OnMigrated handles the result, both the error dialog and the change of mode. Without a world
  // manager it is never called.
  if (auto* world = Hub::Find<WorldManager>()) world->MigrateOffNUEIsland("", OnMigrated);
}

static void AutoJoinAlliance(const StepCall& call) {
  const auto progress = call.store.GetState()->nueData;
  const Hub* hub = Hub::Instance();
  if (!progress || !hub || !hub->AlliancesManager) return;
  // Copied because the reply may arrive after the tutorial has moved on. The callback compares it
  // with the module that is current by then.
  const std::string moduleId = progress->currentModule;
  hub->AlliancesManager->AutoJoinAlliance([moduleId](const std::string& error, const std::string&, const auto&) {
    NUEStore& store = NUEStore::Instance();
    // Success advances the tutorial without comparing modules, as only the continue type is
    // passed.
    if (error.empty()) return store.AdvanceForContinueType("AllianceJoined");
    const auto currentProgress = store.GetState()->nueData;
    // Cancels only the module that asked. If the request came from module A and the tutorial is in
    // module B when the error arrives, B goes on.
    if (currentProgress && currentProgress->currentModule == moduleId) store.CancelCurrentModule();
  });
}

// Skips what is already unlocked, so repeating the step sends no second request. Missing costs are
// not bought.
static void DoUnlock(const StepCall& call) {
  if (!LocalPlayerUtils::IsUnlocked(call.Text())) LocalPlayerUtils::DoUnlock(call.Text(), {}, /*buyMissing=*/false);
}

StepTable OrderActions() {
  // Handlers may rely on these limits: UpgradeBuilding has 2 as both minimum and maximum, which is
  // why it reads the level in part 1 without a default.
  static const StepAction actions[] = {
      {"UpgradeBuilding", 2, 2, UpgradeBuilding},
      {"StartBuildingUpgrade", 1, 1, StartBuildingUpgrade},
      {"FinalizeBuilding", 1, 1, FinalizeBuilding},
      {"StartAndFinalizeBuildingUpgrade", 1, 1, StartAndFinalizeBuildingUpgrade},
      {"RushCrafts", 1, 1, RushCrafts},
      {"UnlockUnits", 1, 1,
       [](const StepCall& call) {
         // The units form a single part separated by commas, so the value a,b sends one command
         // for both a and b.
         SendCommand<Zindle::Unit::UnlockUnits>(Hux::StringUtil::Split(call.value, ','),
                                                /*buyMissingIngredients=*/false);
       }},
      {"UnlockCommander", 1, 1, UnlockCommander},
      {"SetCommanderHealth", 0, 2, SetCommanderHealth},
      {"FixupResources", 0, 0, [](const StepCall&) { SendCommand<Zindle::NUE::NUEFixupResources>(); }},
      {"ClearForceRelocated", 0, 0, [](const StepCall&) { SendCommand<Zindle::NUE::NUEClearForceRelocated>(); }},
      {"SetGateDefender", 0, 1, SetGateDefender},
      {"UseItemOnBuilding", 2, 2, UseItemOnBuilding},
      {"UseItemOnMyWorldEntity", 1, 2, UseItemOnMyWorldEntity},
      {"FinishHarvest", 2, 2, FinishHarvest},
      {"DoUnlock", 1, 1, DoUnlock},
      {"Migrate", 0, 0, Migrate},
      {"AutoJoinAlliance", 0, 0, AutoJoinAlliance},
      {"TriggerOffer", 1, 1, [](const StepCall& call) { OffersManager::MaybeShowOfferForTrigger(call.value); }},
  };
  return actions;
}
