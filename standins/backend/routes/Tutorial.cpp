// The tutorial: the player's progress, and the move from its island to the continent.

#include <algorithm>
#include <optional>

#include "client/core/data/Dot.h"
#include "client/rules/data/BuildingRows.h"
#include "client/rules/data/GameData.h"
#include "client/rules/data/TutorialRows.h"
#include "client/rules/Factions.h"
#include "client/rules/progression/NUEData.h"
#include "client/rules/progression/TutorialRules.h"
#include "engine/core/Class.h"
#include "engine/core/Find.h"
#include "engine/core/Text.h"
#include "standins/backend/Routes.h"
#include "standins/backend/routes/Buffs.h"
#include "standins/backend/routes/Cheats.h"
#include "standins/backend/routes/Commanders.h"
#include "standins/backend/routes/Commands.h"
#include "standins/backend/routes/Mail.h"
#include "standins/backend/routes/Marches.h"
#include "standins/backend/routes/Quests.h"
#include "standins/backend/routes/Region.h"

namespace standins {
namespace {

using engine::Json;
using Hux::Dot;

NUEData TutorialProgressOf(const Call& call) {
  return engine::ReadRecord<NUEData>(call.player["account"]["nueData"], "nueData");
}

// Stores the progress without sending it, because the client already knows it. Scripts have to notify the client
// themselves.
void SaveProgress(const Call& call, const NUEData& progress) {
  FindOrAddTable(call.player, "account").Set("nueData", engine::WriteRecord(progress));
}

bool IsForPlayersSide(const Call& call, const NUEModulesConfig& module) {
  const std::string_view faction = call.player["user"]["faction"].Text();
  return module.faction.empty() || engine::ToLower(module.faction) == engine::ToLower(faction);
}

// Returns the module that the command names. Refuses the call and returns null if it is not for the player's side, or
// the tutorial is off.
const NUEModulesConfig* RequestedModule(Call& call, const Json& command) {
  const auto* module = RulesFacade::Instance().GetNUEModuleConfig(command["nueModuleId"].Text());
  if (module && IsForPlayersSide(call, *module) && TutorialProgressOf(call).enabled) return module;
  call.Refuse();
  return nullptr;
}

// ---- Commands

void StartNUEModule(Call& call, const Json& command) {
  const NUEModulesConfig* module = RequestedModule(call, command);
  if (!module) return;
  NUEData progress = TutorialProgressOf(call);
  TutorialRules::StartModule(progress, module->id);
  SaveProgress(call, progress);
}

// Whether a step belongs to a module. Some steps are not on its usual path: they lead back to it after an interruption.
bool IsOfModule(const NUEStepsConfig* step, const NUEModulesConfig& module) {
  const std::vector<std::string> moduleSteps = TutorialRules::StepsOf(module);
  for (std::size_t remaining = RulesFacade::Instance().rules->NUESteps.size(); step && remaining > 0; --remaining) {
    if (engine::Contains(moduleSteps, step->id)) return true;
    step = RulesFacade::Instance().GetNUEStepsConfig(step->nextStepId);
  }
  return false;
}

// Records that the player has received something. Returns false if this is already recorded: the tutorial gives
// everything once, even if the player repeats a step.
bool RecordOnce(Call& call, const std::string& key) {
  Json goods = FindOrAddTable(call.player, "tutorialGoods");
  if (goods.Has(key)) return false;
  goods.Set(key, /*value=*/true);
  return true;
}

// Gives goods only once. The client adds them whenever a step is repeated; giving 0 of them sends it the correct
// balances.
void GiveOnce(Call& call, const std::string& key, std::vector<RedeemerObject> goods) {
  if (goods.empty()) return;
  if (!RecordOnce(call, key)) {
    for (RedeemerObject& good : goods) good.quantity = 0;
  }
  Give(call, goods);
}

void SetNUEStepComplete(Call& call, const Json& command) {
  const NUEModulesConfig* module = RequestedModule(call, command);
  if (!module) return;
  const NUEStepsConfig* step = RulesFacade::Instance().GetNUEStepsConfig(command["completedStep"].Text());
  if (!IsOfModule(step, *module)) return call.Refuse();
  GiveOnce(call, step->id, step->saveRedeemers);
  NUEData progress = TutorialProgressOf(call);
  TutorialRules::SetStepComplete(progress, module->id, step->id, Dot::Bool("setModuleComplete", command));
  SaveProgress(call, progress);
}

// Returns how much of a good the player has, or -1 for types that are not counted.
std::int64_t CountHeld(const Call& call, const RedeemerObject& good) {
  return good.type == "inv" || good.type == "res" ? CountGoods(call, good.data) : -1;
}

void GiveMissingGoods(Call& call, const NUEModulesConfig& module) {
  const auto count = [&](const RedeemerObject& good) { return CountHeld(call, good); };
  for (const RedeemerObject& good : TutorialRules::MissingResources(module, count)) {
    GiveOnce(call, module.id + " " + good.data, {good});
  }
}

// Same as RequestedModule, but also refuses modules that are completed or can't start yet: they give nothing.
const NUEModulesConfig* RequestedActiveModule(Call& call, const Json& command) {
  const NUEModulesConfig* module = RequestedModule(call, command);
  if (!module || TutorialRules::CanRun(TutorialProgressOf(call), *module)) return module;
  call.Refuse();
  return nullptr;
}

void NUEVerifyMinResources(Call& call, const Json& command) {
  if (const NUEModulesConfig* module = RequestedActiveModule(call, command)) GiveMissingGoods(call, *module);
}

// Returns the health that a commander has after this step; empty if the step doesn't change any.
std::optional<TutorialRules::CommanderHealth> HealthAfterStep(const NUEStepsConfig& step) {
  return step.exitActionType == "SetCommanderHealth" ? TutorialRules::FindHealthAfterStep(step.id) : std::nullopt;
}

void SetNUECommanderHealth(Call& call, const Json& command) {
  const NUEModulesConfig* module = RequestedActiveModule(call, command);
  if (!module) return;
  const NUEStepsConfig* step = RulesFacade::Instance().GetNUEStepsConfig(command["stepId"].Text());
  const auto newHealth = IsOfModule(step, *module) ? HealthAfterStep(*step) : std::nullopt;
  Json commander = newHealth ? FindCommander(call, newHealth->commanderId) : Json();
  if (commander.IsNull()) return call.Refuse();
  if (RecordOnce(call, step->id + " health")) commander.Set("health", engine::Clamp01(newHealth->health));
  call.Push("CommanderManager", "update", commander.DeepCopy());
}

void NUEFixupResources(Call&, const Json&) {}  // accepted, but has no effect

void NUEClearForceRelocated(Call& call, const Json&) {
  NUEData progress = TutorialProgressOf(call);
  progress.forceRelocated = progress.limboed = false;
  SaveProgress(call, progress);
}

// ---- Developers' commands

template <void (*change)(NUEData&, const Json&)>
void ChangeProgress(Call& call, const Json& command) {
  NUEData progress = TutorialProgressOf(call);
  change(progress, command);
  SaveProgress(call, progress);
}

void SetModule(NUEData& progress, const Json& command) {
  progress.currentModule = command["nueModuleId"].Text();
  const auto* module = RulesFacade::Instance().GetNUEModuleConfig(progress.currentModule);
  progress.currentStep = module ? module->firstStepId : std::string();
}
void SetModulesComplete(NUEData& progress, const Json& command) {
  TutorialRules::SetModulesComplete(progress, command["nueModuleId"].Text());
}
void SetStep(NUEData& progress, const Json& command) { progress.currentStep = command["nueStepId"].Text(); }
void Toggle(NUEData& progress, const Json& command) { progress.enabled = command["enabled"].Bool(); }

// ---- Move to the continent

std::string_view BuildingTypeOf(const Json& building) {
  const BuildingConfig* config = BuildingConfigOf(building);
  return config ? std::string_view(config->BuildingType) : std::string_view();
}

// Reads that town from content/text/standins, in the version for the player's side.
Json ReadTownForSide(Call& call, std::string_view name) {
  const bool isKovant = Factions::IsKovant(call.player["user"]["faction"].Text());
  return call.players.ReadTown(fmt::format("{}{}", isKovant ? "kovant_" : "", name), call.Uid());
}

// Adds what other players start with on the continent: missing unlocks and goods, and buildings of missing types.
void AddMissingStarterGoods(Call& call, const Json& town) {
  const Json account = call.player["account"];
  const Json player = FindOrAddTable(account, "playerData");
  Json unlocks = FindOrAddList(player, "unlocks");
  for (const Json& id : town["playerData"]["unlocks"].Items()) {
    if (!engine::Contains(unlocks.Items(), id)) unlocks.Append(id);
  }
  call.Push("PlayerDataManager", "updatePlayerData", player.DeepCopy());
  for (const auto& [id, count] : town["inventory"].Members()) {
    if (!account["inventory"].Has(id)) Give(call, {{"inv", std::string(id), count.Integer()}});
  }
  Json buildings = account["bases"][0]["buildingData"];
  for (const Json& building : town["bases"][0]["buildingData"].Items()) {
    const std::string_view type = BuildingTypeOf(building);
    if (engine::Contains(buildings.Items(), type, BuildingTypeOf)) continue;
    Json addedBuilding = building.DeepCopy();
    addedBuilding.Set("entityId", fmt::format("e{}", buildings.Size() + 1));
    buildings.Append(addedBuilding);
  }
  call.Push("BaseManager", "baseUpdated", account["bases"][0].DeepCopy());
}

// Moves the player to the continent, with their town and all goods that are of use there. If the player is already on
// the continent, only sends their data.
void MoveToContinent(Call& call) {
  const World::Entity home = World::IsOnIsland(call.player) ? OwnBase(call) : nullptr;
  if (!home) return SendWorldData(call);
  BringArmiesHome(call);
  const Json town = ReadTownForSide(call, "town");
  WorldShared::EntityData base = *home;
  base.pos = engine::ReadRecord<WorldShared::EntityData>(town["world"]["userEntities"][0]).pos;
  base.ts = 0;  // not on the map yet
  World::LeaveIsland(call);
  call.Push("MessageManager", "refresh", Json::Table({{"immediate", true}}));  // the season's mail waited for this
  NotifyOfIslandSpeedBuff(call);
  for (const char* item : {"nueUnlockItem", "wm_volcano_toxin", "wm_flashrock_white"}) {
    TakeBack(call, {{"inv", item, CountGoods(call, item)}});  // nobody needs it on the continent
  }
  FindOrAddList(call.player["world"], "userEntities").Append(engine::WriteRecord(base));
  RemoveQuestsOfOtherMap(call);
  AddMissingStarterGoods(call, town["account"]);
  ScheduleRecruitMail(call);
  SendWorldData(call);
}

// ---- Skipping ahead

// Returns the modules that the player still has to complete before `goal`, in order.
std::vector<const NUEModulesConfig*> ModulesBefore(const NUEModulesConfig& goal, const NUEData& progress) {
  std::vector<const NUEModulesConfig*> modules;
  const NUEModulesConfig* module = &goal;
  while (module && !module->preReqIds.empty()) {
    module = RulesFacade::Instance().GetNUEModuleConfig(module->preReqIds.front());
    if (!module || TutorialRules::IsModuleCompleted(progress, module->refId) || engine::Contains(modules, module))
      break;
    modules.insert(modules.begin(), module);
  }
  return modules;
}

// Adds a building of that type if the player has none, at its position in a developed town.
void AddBuilding(Call& call, std::string_view type) {
  const auto* config = RulesFacade::Instance().GetBuildingConfigForType(type, 1, /*allowFail=*/true);
  Json buildings = call.player["account"]["bases"][0]["buildingData"];
  const auto matches = [&](const Json& building) { return BuildingTypeOf(building) == type; };
  if (!config || std::ranges::any_of(buildings.Items(), matches)) return;
  const Json city = ReadTownForSide(call, "city");
  for (const Json& model : city["account"]["bases"][0]["buildingData"].Items()) {
    if (!matches(model)) continue;
    Json building = model.DeepCopy();
    building.Set("entityId", fmt::format("e{}", buildings.Size() + 1));
    building.Set("buildingConfigId", config->id);
    building.Set("level", config->Level);
    return buildings.Append(building);
  }
}

void Unlock(Call& call, std::string_view units) {
  Json troops = FindOrAddTable(call.player, "account.playerData.ud");
  for (const std::string_view id : engine::Split(units, ',')) {
    if (troops.Has(id)) continue;
    troops.Set(id, Json::Table({{"id", id}, {"upgradeLevel", 1}, {"rank", 1}, {"trainingLevel", 0}, {"ts", 0}}));
    AddToTutorialDeck(call, id);
  }
}

// Applies everything that the player would have got in a module: goods, units, buildings, and changes to the health of
// commanders.
void ApplyModule(Call& call, const NUEModulesConfig& module) {
  for (const std::string& id : TutorialRules::StepsOf(module)) {
    const NUEStepsConfig& step = *RulesFacade::Instance().GetNUEStepsConfig(id);
    if (step.enterActionType == "UnlockUnits") Unlock(call, step.enterActionValue);
    if (step.continueType == "BuildingFinalized") AddBuilding(call, step.continueValue);
    const auto newHealth = HealthAfterStep(step);
    if (Json commander = newHealth ? FindCommander(call, newHealth->commanderId) : Json(); !commander.IsNull()) {
      commander.Set("health", newHealth->health);
    }
    GiveOnce(call, step.id, step.saveRedeemers);
  }
}

// Gives the player what a module requires before it starts, such as "ItemInInventory|nueUnlockItem".
void GiveRequiredItems(Call& call, const NUEModulesConfig& module) {
  for (std::string_view status : module.requiredStatus) {
    if (engine::TakeUntil('|', status) != "ItemInInventory") continue;
    const std::string item(engine::TakeUntil('|', status));
    if (CountGoods(call, item) == 0) Give(call, {{"inv", item, 1}});
  }
  GiveMissingGoods(call, module);
}

// {"uid": 1001, "to": "224"} completes everything before that module, and starts it. Modules for the continent start by
// themselves later, when they are needed there. With "end", the player moves to the continent, and the tutorial is
// over. A running client has to sign in again.
void SkipByScript(Call& call) {
  if (call.player["user"]["faction"].Text().empty())
    return call.Refuse("\"uid\" must be a player who has chosen a side");
  const std::string to = Dot::String("to", call.data);
  const auto& modules = RulesFacade::Instance().rules->NUEModules;
  const NUEModulesConfig* goal = modules.Find(to);
  for (const auto& [id, module] : modules) {
    if (to == "end" && module.refId == TutorialRules::kLastIslandModule && IsForPlayersSide(call, module))
      goal = &module;
  }
  if (to != "end" && (!goal || !IsForPlayersSide(call, *goal)))
    return call.Refuse("\"to\" is not a module for the player's side");
  NUEData progress = TutorialProgressOf(call);
  auto skippedModules = goal ? ModulesBefore(*goal, progress) : std::vector<const NUEModulesConfig*>();
  if (goal && to == "end") skippedModules.push_back(goal);
  for (const NUEModulesConfig* module : skippedModules) {
    ApplyModule(call, *module);
    TutorialRules::SetStepComplete(progress, module->id, {}, /*setModuleComplete=*/true);
  }
  progress.currentModule.clear();
  progress.currentStep.clear();
  progress.enabled = to != "end";
  if (progress.enabled) GiveRequiredItems(call, *goal);
  const bool hasLeftIsland = TutorialRules::IsModuleCompleted(progress, TutorialRules::kLastIslandModule);
  if (!hasLeftIsland) TutorialRules::StartModule(progress, goal->id);
  SaveProgress(call, progress);
  if (hasLeftIsland) MoveToContinent(call);
  call.Push("NUEDataManager", "debugDataUpdated", engine::WriteRecord(progress));
  call.result = engine::WriteRecord(progress);
}

const Routes routes(
    {{"POST /world/zindleCommand/NUE/StartNUEModule", DoCommand<StartNUEModule>},
     {"POST /world/zindleCommand/NUE/SetNUEStepComplete", DoCommand<SetNUEStepComplete>},
     {"POST /world/zindleCommand/NUE/NUEVerifyMinResources", DoCommand<NUEVerifyMinResources>},
     {"POST /world/zindleCommand/Commander/SetNUECommanderHealth", DoCommand<SetNUECommanderHealth>},
     {"POST /world/zindleCommand/NUE/NUEFixupResources", DoCommand<NUEFixupResources>},
     {"POST /world/zindleCommand/NUE/NUEClearForceRelocated", DoCommand<NUEClearForceRelocated>},
     {"POST /world/zindleCommand/NUE/Debug_SetNUEModule", DoCommand<AsDeveloper<ChangeProgress<SetModule>>>},
     {"POST /world/zindleCommand/NUE/Debug_SetNUEModuleComplete",
      DoCommand<AsDeveloper<ChangeProgress<SetModulesComplete>>>},
     {"POST /world/zindleCommand/NUE/Debug_SetNUEStep", DoCommand<AsDeveloper<ChangeProgress<SetStep>>>},
     {"POST /world/zindleCommand/NUE/Debug_ToggleNUEEnabled", DoCommand<AsDeveloper<ChangeProgress<Toggle>>>},
     {"POST /world/migrateOffNUEIsland", MoveToContinent},
     {"SCRIPT tutorial", SkipByScript}});

}  // namespace
}  // namespace standins
