/*
 * Chooses, starts and tracks the tutorial's modules. A game action reaches
 * StartModuleByGameAction(), which looks up the modules with that trigger in ModuleIndex, takes
 * the first one that is neither completed nor barred by its requirements, and passes it to
 * StartNUEModule(). Modules have two names: the rules are looked up by id, which is also what
 * currentModule holds, while the completed list and the NUE_MODULE constants use the refId, which
 * modules of both factions may share. GetModuleIdByRefId() translates for the local player, so its
 * answer depends on their faction.
 */
#include "client/progression/tutorial/rules/NUEUtils.h"

#include <algorithm>
#include <unordered_map>

#include "client/army/units/ArmyLoadoutUI.h"
#include "client/combat/reports/details/BattleDetailsStore.h"
#include "client/progression/tours/BT_CommanderUnlockTour.h"
#include "client/progression/tutorial/store/NUEStore.h"
#include "client/rules/data/RulesFacade.h"
#include "client/rules/data/TutorialRows.h"
#include "client/rules/progression/TutorialRules.h"
#include "client/rules/world/CombatUtils.h"
#include "client/rules/world/EntityUtils.h"
#include "client/rules/world/MovementUtils.h"
#include "client/session/commands/TutorialCommands.h"
#include "client/session/LocalPlayerUtils.h"
#include "client/session/ZindleManager.h"
#include "client/social/AllianceUtils.h"
#include "client/ui/kit/PlayerFaction.h"
#include "engine/core/Find.h"
#include "engine/core/Log.h"
#include "engine/core/Text.h"

// Stands for a module that was not found. It is not empty, so it cannot be mistaken for the empty
// currentModule of a player without a running module.
static constexpr std::string_view kNoModule = "-1";

static const RulesFacade& Rules() { return RulesFacade::Instance(); }

// Finds modules quickly, since almost every event in the game looks for one.
struct ModuleIndex {
  using Modules = std::vector<const NUEModulesConfig*>;

  // Both maps keep pointers and string views into the rules' modules instead of copies, so the
  // index is valid only for the rules it was built from.
  explicit ModuleIndex(const RulesFacade& facade) : rules(facade.rulesIndexer) {
    for (const auto& [id, module] : facade.rules->NUEModules) {
      byRefId[module.refId].push_back(&module);
      for (const std::string& trigger : module.triggers) {
        Modules& modules = byTrigger[trigger];
        // A module that lists a trigger twice must appear once. Its triggers are read in one go,
        // so a repeat finds the module at the back of the list: with "A", "B", "A", the second "A"
        // adds nothing.
        if (modules.empty() || modules.back() != &module) modules.push_back(&module);
      }
    }
  }
  static const ModuleIndex& Instance() {
    static std::optional<ModuleIndex> index;
    // New rules are recognized by their indexer. The index shares ownership of the old one, so a
    // new indexer cannot turn up at the same address and pass for it. Rebuilding destroys the old
    // lists, so don't keep a result of Find() across a change of rules.
    if (!index || index->rules != Rules().rulesIndexer) index.emplace(Rules());
    return *index;
  }
  static const Modules& Find(const std::unordered_map<std::string_view, Modules>& modules, std::string_view key) {
    // Static, because callers receive a reference that must outlive this call.
    static const Modules none;
    const Modules* found = engine::FindByKey(modules, key);
    return found ? *found : none;
  }

  std::shared_ptr<const RulesIndexer> rules;  // the rules that were indexed
  std::unordered_map<std::string_view, Modules> byTrigger, byRefId;
};

// Modules without a faction are for players of both factions.
static bool IsForPlayer(const NUEModulesConfig& module) {
  return module.faction.empty() || engine::EqualsIgnoringCase(module.faction, LocalPlayerUtils::Faction());
}

// One side uses the plain id and the other a prefixed one: "intro" stays "intro" or becomes
// "kovant_intro".
std::string NUEUtils::StepForFaction(std::string_view stepId) { return BySide("", "kovant_") + std::string(stepId); }

// ---- Modules and steps

bool NUEUtils::IsModuleCompleted(const NUEData& progress, const NUEModulesConfig& module) {
  // A disabled module counts as completed, so it does not block the modules that require it.
  return !module.enabled || engine::Contains(progress.completed, module.refId);
}

bool NUEUtils::IsModuleCompleted(const NUEData& progress, std::string_view refId) {
  // Comes before the lookup because a refId may be in the record although no module for the
  // player's faction has it now.
  if (engine::Contains(progress.completed, refId)) return true;
  const NUEModulesConfig* module = Rules().GetNUEModuleConfig(GetModuleIdByRefId(refId));
  return module && !module->enabled;
}

bool NUEUtils::IsRunning(const NUEData& progress, std::string_view refId) {
  return !progress.currentModule.empty() && progress.currentModule == GetModuleIdByRefId(refId);
}

std::string_view NUEUtils::GetModuleIdByRefId(std::string_view refId) {
  // Without a faction even modules meant for both are not found, so IsRunning() is false for each
  // refId until the player has chosen one.
  if (LocalPlayerUtils::IsFactionless()) return kNoModule;
  for (const NUEModulesConfig* module : ModuleIndex::Find(ModuleIndex::Instance().byRefId, refId)) {
    if (IsForPlayer(*module)) return module->id;
  }
  return kNoModule;
}

std::int32_t NUEUtils::GetIndexFromModuleId(std::string_view id) {
  // Reads the number before the first underscore: "12_intro" gives 12, "12" gives 12 as well, and
  // "intro" gives -1.
  return engine::TextToInteger<std::int32_t>(id.substr(0, id.find('_'))).value_or(-1);
}

const NUEStepsConfig* NUEUtils::GetConfigForActiveNUE(const NUEData* progress) {
  return HasActiveModule(progress) ? Rules().GetNUEStepsConfig(progress->currentStep) : nullptr;
}

std::string NUEUtils::GetLastStepInModule(std::string_view moduleId) {
  const NUEModulesConfig* module = Rules().GetNUEModuleConfig(moduleId);
  std::string lastStepId = module ? module->firstStepId : std::string();
  // Guards against steps that lead back to earlier ones. If a leads to b, b to c and c back to b,
  // the walk ends at c. The views point into the rules, not into lastStepId, which changes in each
  // round.
  std::vector<std::string_view> followed;
  for (const auto* step = Rules().GetNUEStepsConfig(lastStepId); step; step = Rules().GetNUEStepsConfig(lastStepId)) {
    if (step->nextStepId.empty() || engine::Contains(followed, step->nextStepId)) break;
    followed.push_back(step->nextStepId);
    lastStepId = step->nextStepId;
  }
  return lastStepId;
}

std::string NUEUtils::GetAPreviousStepId(std::string_view stepId, int count) {
  const auto& previous = Rules().rulesIndexer->prevNUEStepLookup;
  // Goes back fewer steps if the chain begins earlier, and returns the given id if count is 0 or
  // less.
  for (; count > 0; --count) {
    const auto* previousId = engine::FindByKey(previous, stepId);
    if (!previousId) break;
    stepId = *previousId;
  }
  return std::string(stepId);
}

bool NUEUtils::IsHackyFirstQuestModule(const NUEData& progress) {
  return progress.enabled && IsRunning(progress, NUE_MODULE_FIRST_QUEST);
}

// ---- Starting modules

bool NUEUtils::HasTrigger(const NUEModulesConfig& module, std::string_view gameAction) {
  return engine::Contains(module.triggers, gameAction);
}

bool NUEUtils::StartModuleByGameAction(NUEData& progress, std::string_view gameAction) {
  if (HasActiveModule(&progress) && !CanOverrideModule(progress)) return false;
  // The search comes before the test for fights because only the module found tells whether it is
  // exempt, which it shows by listing "AlwaysRun" among its triggers. The search may already have
  // sent completions, even if nothing starts in the end.
  const NUEModulesConfig* module = FindModuleForGameAction(progress, gameAction);
  if (!module || (PreventStartingNUEModule() && !HasTrigger(*module, "AlwaysRun"))) return false;
  return StartNUEModule(progress, module->id);
}

const NUEModulesConfig* NUEUtils::FindModuleForGameAction(const NUEData& progress, std::string_view gameAction) {
  for (const NUEModulesConfig* module : ModuleIndex::Find(ModuleIndex::Instance().byTrigger, gameAction)) {
    if (IsModuleCompleted(progress, *module)) continue;
    // Starts out false so that a check that throws, for instance on a malformed requirement, rules
    // out this module and not those after it. IsAutoCompleted() comes first: a module whose goal
    // is already reached is completed instead of started.
    bool mayBegin = false;
    engine::Guarded([&] { return "checking the tutorial's module " + module->id; },
                    [&] { mayBegin = !IsAutoCompleted(progress, *module) && MeetsRequirements(progress, *module); });
    if (mayBegin) return module;
  }
  return nullptr;
}

void NUEUtils::CompleteModule(const std::string& moduleId) {
  ZindleManager::TryCommand(std::make_shared<Zindle::NUE::SetNUEStepComplete>(moduleId, GetLastStepInModule(moduleId),
                                                                              /*setModuleComplete=*/true));
}

// More than a query: if the module's conditions hold, this also sends the command that completes
// it.
bool NUEUtils::IsAutoCompleted(const NUEData& progress, const NUEModulesConfig& module) {
  // An empty list must be caught here, since HasStatusRequirements() holds for one and would
  // complete each module that has no such conditions.
  if (!IsForPlayer(module) || module.autoCompleteStatus.empty()) return false;
  if (!HasStatusRequirements(&progress, module.autoCompleteStatus)) return false;
  CompleteModule(module.id);
  return true;
}

// Players without an alliance have level 0 and so miss any positive minimum.
static std::int32_t AllianceLevel() {
  const auto alliance = AllianceUtils::GetLocalAlliance();
  return alliance ? AllianceUtils::GetLevel(*alliance) : 0;
}

// Minimum levels of 0, and for the player's own level also 1, mean no limit. A prerequisite whose
// id is not in the rules counts as not done and blocks the module. The status conditions come
// last, so they are evaluated only if the rest is met.
bool NUEUtils::MeetsRequirements(const NUEData& progress, const NUEModulesConfig& module) {
  const auto isDone = [&](const std::string& id) {
    const NUEModulesConfig* requiredModule = Rules().GetNUEModuleConfig(id);
    return requiredModule && IsModuleCompleted(progress, *requiredModule);
  };
  return std::ranges::all_of(module.preReqIds, isDone) &&
         (module.minPlayerLevel <= 1 || LocalPlayerUtils::Level() >= module.minPlayerLevel) &&
         (module.requiredMode.empty() || module.requiredMode == NUEStore::Instance().GetState()->gameMode) &&
         IsForPlayer(module) && (module.minAllianceLevel == 0 || AllianceLevel() >= module.minAllianceLevel) &&
         (module.minCommonsLevel == 0 || LocalPlayerUtils::GetCommonsLevel() >= module.minCommonsLevel) &&
         HasStatusRequirements(&progress, module.requiredStatus);
}

// Whether the entity is fighting, or on its way to a fight.
static bool IsEngaged(const ClientContinentContext& context, WorldShared::EntityData& entity) {
  using WorldShared::CombatUtils;
  if (context.IsInCombat(entity) || WorldShared::EntityUtils::IsEntityUnderAttack(context, entity)) return true;
  if (!WorldShared::MovementUtils::IsMoving(entity)) return false;
  // For a moving entity, pos.next is where it is heading, so an army counts as engaged before it
  // arrives.
  const auto object = context.continent().GetObjectAt(entity.pos.next);
  if (object && object->type == WorldShared::ObjectType::Attackable) return true;
  return std::ranges::any_of(context.continent().GetEntitiesAt(entity.pos.next), [&](const auto& entityThere) {
    return CombatUtils::IsNPCBase(*entityThere) ||
           CombatUtils::AreEnemies(*entityThere, LocalPlayerUtils::uid(), AllianceUtils::LocalAID());
  });
}

bool NUEUtils::PreventStartingNUEModule() {
  const auto context = WorldManager::PrimaryContinentContext();
  // Until the island is complete, fights and the commander tour do not hold modules back.
  if (!IsNUEIslandComplete(context.get())) return false;
  if (BT_CommanderUnlockTour::IsRunning()) return true;
  if (std::ranges::any_of(context->LocalEntities(), [&](const auto& entity) { return IsEngaged(*context, *entity); }))
    return true;
  return BattleDetails::BattleDetailsStore::Instance().GetBaseCombatStatus() != BattleDetails::BaseCombatStatus::None;
}

// Returns false only for an unknown id; a refused command does not count as a failure.
bool NUEUtils::StartNUEModule(NUEData& progress, const std::string& moduleId) {
  const NUEModulesConfig* module = Rules().GetNUEModuleConfig(moduleId);
  if (!module) return false;
  // The start is recorded locally if the module does not save it or the command is refused, so the
  // lesson runs either way.
  if (!module->saveStart || !ZindleManager::TryCommand(std::make_shared<Zindle::NUE::StartNUEModule>(moduleId))) {
    StartModuleClientOnly(progress, moduleId);
  }
  if (!module->minResources.empty()) {
    ZindleManager::TryCommand(std::make_shared<Zindle::NUE::NUEVerifyMinResources>(moduleId));
  }
  // This hint hides buttons. It must not do so again in the next session if the player ignores it and quits.
  if (module->refId == NUE_MODULE_COMMANDER_READY_UNLOCK) {
    // Sent to the server only, since completing the module in the local record as well would end
    // the hint that has just begun.
    ZindleManager::QueueCommandServerOnly(
        std::make_shared<Zindle::NUE::SetNUEStepComplete>(moduleId, module->firstStepId, /*setModuleComplete=*/true));
  }
  return true;
}

// ---- The player's record

void NUEUtils::StartModuleClientOnly(NUEData& progress, const std::string& moduleId) {
  TutorialRules::StartModule(progress, moduleId);
}

// Leaves the completed list alone, so a module stopped this way may start again later.
void NUEUtils::StopActiveModule(NUEData& progress) {
  progress.currentModule.clear();
  progress.currentStep.clear();
}

std::string NUEUtils::SetStepComplete(NUEData& progress, const std::string& moduleId, std::string_view stepId,
                                      bool setModuleComplete) {
  return TutorialRules::SetStepComplete(progress, moduleId, stepId, setModuleComplete);
}

// ---- How closely the tutorial leads the player

bool NUEUtils::IsNUEOnRails(const NUEData& progress) {
  // The lead ends with the on-rails module, or at once if that is disabled, and returns while the
  // last battle's module runs.
  return progress.enabled &&
         (!IsModuleCompleted(progress, NUE_MODULE_ON_RAILS) || IsRunning(progress, NUE_MODULE_LAST_COMBAT));
}

// ---- Objects named by a step's row

std::string NUEUtils::GetObjectName(const NUEStepsConfig& step, const std::string& name) {
  constexpr std::string_view kTroop = "Troop|";
  if (!name.starts_with(kTroop)) return name;
  const ArmyLoadoutUI* loadout = ArmyLoadoutUI::Instance();
  if (!loadout) {
    engine::log::Error("GetObjectName Troop object with no ArmyLoadoutUI obj={} config={}", name, step.id);
    return name;
  }
  const std::string unitId = name.substr(kTroop.size());
  // Only one part may follow the prefix: "Troop|archer|2" leaves "archer|2" and is rejected.
  if (unitId.find('|') != std::string::npos) {
    engine::log::Error("GetObjectName Troop object with incorrect part count obj={} config={}", name, step.id);
    return name;
  }
  const std::string slot = loadout->GetSlotName(unitId);
  return slot.empty() ? name : slot;
}
