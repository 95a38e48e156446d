// What the game allows, shows and asks while the tutorial runs.

#include <algorithm>
#include <array>

#include "client/army/commanders/CommanderUtils.h"
#include "client/progression/quests/model/QuestUtils.h"
#include "client/progression/tutorial/rules/NUEUtils.h"
#include "client/progression/tutorial/store/NUEDataManager.h"
#include "client/rules/data/CommanderRows.h"
#include "client/rules/data/DisplayableGood.h"
#include "client/rules/data/RulesFacade.h"
#include "client/rules/data/TutorialRows.h"
#include "client/rules/data/WorldMapRows.h"
#include "client/rules/data/WorldRulesIndexer.h"
#include "client/rules/world/HarvestUtils.h"
#include "client/session/LocalPlayerUtils.h"
#include "client/ui/kit/PlayerFaction.h"
#include "client/world/map/SelectionStore.h"
#include "engine/core/Enum.h"
#include "engine/core/Text.h"

// ---- The player's own record

const NUEData* NUEUtils::PlayerRecord() { return NUEDataManager::Tutorial().get(); }

// A result other than null means that the record exists and its currentModule is set. Callers rely
// on this when they use PlayerRecord() without a check after IsModuleRunning() has returned true.
const NUEData* NUEUtils::RecordWithRunningModule() {
  const NUEData* progress = PlayerRecord();
  return HasActiveModule(progress) ? progress : nullptr;
}

bool NUEUtils::IsModuleRunning(std::string_view refId) {
  const NUEData* progress = RecordWithRunningModule();
  return progress && IsRunning(*progress, refId);
}

// Without a record this is false, the same answer as for a module that is still open. A caller
// that must tell the two apart tests PlayerRecord() itself.
bool NUEUtils::IsModuleCompleted(std::string_view refId) {
  const NUEData* progress = PlayerRecord();
  return progress && IsModuleCompleted(*progress, refId);
}

// Another running module doesn't matter here; MayBeginNow() adds that condition. True also
// guarantees that the record and the module's row exist, which WantsSentContextual() depends on.
bool NUEUtils::MayBegin(std::string_view refId) {
  const NUEData* progress = PlayerRecord();
  if (!progress || IsModuleCompleted(*progress, refId)) return false;
  const NUEModulesConfig* module = RulesFacade::Instance().GetNUEModuleConfig(GetModuleIdByRefId(refId));
  return module && MeetsRequirements(*progress, *module);
}

bool NUEUtils::MayBeginNow(std::string_view refId) { return !RecordWithRunningModule() && MayBegin(refId); }

// ---- How closely the tutorial leads the player

bool NUEUtils::IsNUEOnRails() {
  const NUEData* progress = PlayerRecord();
  return progress && IsNUEOnRails(*progress);
}

bool NUEUtils::IsNUEInWorldFreePan() {
  const NUEData* progress = RecordWithRunningModule();
  return progress && progress->currentStep == StepForFaction(NUE_FREE_PAN_STEP_1);
}

// Pointing stops only while the first quest's module runs, the one that any other module may
// replace.
bool NUEUtils::AllowPointingToBuildings() {
  const NUEData* progress = PlayerRecord();
  return !progress || !IsHackyFirstQuestModule(*progress);
}

// ---- HUD

HUDVisibilityFlags NUEUtils::GetCurrentNUEHUDVisibility(const ClientContinentContext* context,
                                                        const NUEData* progress) {
  // The check for an empty list must come before back() below. It also means that the default HUD
  // stays until the first module is completed.
  if (!progress || !progress->enabled || progress->completed.empty() || IsNUEIslandComplete(context)) {
    return HUDVisibilityFlags::Default;
  }
  // The highest number decides, not the order of completion. For {"24", "5", "11"} the search
  // starts at "11", moves to "24" and stays there. An id without a number counts as -1 and loses
  // to any numbered one.
  const std::string* latest = &progress->completed.back();
  for (const std::string& refId : progress->completed) {
    if (GetIndexFromModuleId(refId) > GetIndexFromModuleId(*latest)) latest = &refId;
  }
  const NUEModulesConfig* module = RulesFacade::Instance().GetNUEModuleConfig(GetModuleIdByRefId(*latest));
  if (!module || module->endingHudVisibility.empty()) return HUDVisibilityFlags::NUEOffRails;
  HUDVisibilityFlags flags = HUDVisibilityFlags::None;
  for (const std::string& name : module->endingHudVisibility) {
    // A name that the enum doesn't know adds no flag, so one bad entry doesn't discard the rest of
    // the row.
    flags = flags | engine::ParseEnum<HUDVisibilityFlags>(name).value_or(HUDVisibilityFlags::None);
  }
  // While the tutorial still restricts the HUD, a row whose names add up to Default yields
  // NUEOffRails instead.
  return flags == HUDVisibilityFlags::Default ? HUDVisibilityFlags::NUEOffRails : flags;
}

// Stamina appears as soon as its module runs, so that it is visible during the lesson. The SC and
// HC currencies wait until their modules are completed.
bool NUEUtils::ShowHUDStamina(const NUEData& progress) {
  return IsRunning(progress, NUE_MODULE_STAMINA) || IsModuleCompleted(progress, NUE_MODULE_STAMINA);
}

HUDCurrencyFlags NUEUtils::GetHUDCurrencyFlags(const NUEData* progress) {
  using enum HUDCurrencyFlags;
  if (!progress || !progress->enabled) return All;
  HUDCurrencyFlags flags = AC | PvP | Rally | Camp | AvEAP | AvEC;
  if (ShowHUDSC(*progress)) flags = flags | SC;
  if (ShowHUDHC(*progress)) flags = flags | HC;
  if (ShowHUDStamina(*progress)) flags = flags | PvE;
  // The conditional covers the whole union: CPvP and Shield are added only after the player has
  // left the island. This asks for the primary continent, whereas GetCurrentNUEHUDVisibility()
  // uses the context it is given.
  return IsNUEIslandComplete() ? flags | CPvP | Shield : flags;
}

bool NUEUtils::WantsEventsHUDButton() { return !PlayerRecord() || IsModuleCompleted(NUE_MODULE_CHALLENGE_GIVERS); }

// Both ids name the same quest for the two sides, and BySide() picks one. A completed quest counts
// only with `orHadIt`.
static bool HasQuest(std::string_view tehlani, std::string_view kovant, bool orHadIt = false) {
  const std::string_view id = BySide(tehlani, kovant);
  const QuestLog& log = LocalPlayerUtils::QuestLog();
  return QuestUtils::IsQuestActive(log, id) || (orHadIt && QuestUtils::IsQuestCompleted(log, id));
}

// While a module runs, this holds only as long as the quest is active; completing the quest makes
// it false again.
bool NUEUtils::WantsSkipCommanderList() { return !RecordWithRunningModule() || HasQuest("Vil010", "Kovant010"); }

// ---- Changes to screens and the map

bool NUEUtils::WantsHiddenNueBox() {
  return IsModuleRunning(NUE_MODULE_POST_COMBAT_1) && IsNUEInWorldFreePan() &&
         SelectionStore::Instance().GetState()->IsHexSelected();
}

// Recognizes the module by its first step instead of a reference id, and stays true for as long as
// that module runs, whatever its current step.
bool NUEUtils::IsLeavingIsland() {
  const NUEData* progress = RecordWithRunningModule();
  const auto* module = progress ? RulesFacade::Instance().GetNUEModuleConfig(progress->currentModule) : nullptr;
  return module && module->firstStepId == StepForFaction("cp_combat_win_01");
}

bool NUEUtils::WantsHiddenHomeBase() {
  if (!IsLeavingIsland()) return false;
  constexpr std::string_view kLastCinematic = "nueMigrating_03", kPreviousCinematic = "nueMigrating_02";
  const NUEStepsConfig* step = GetConfigForActiveNUE(PlayerRecord());
  // The cinematic's name may be just a part of the text, hence the substring search. The previous
  // cinematic counts only in continueValue: a step with "nueMigrating_02" there hides the base,
  // but one that has it only in its enter action doesn't.
  return step && (engine::ContainsText(step->enterActionType, kLastCinematic) ||
                  engine::ContainsText(step->exitActionType, kLastCinematic) ||
                  engine::ContainsText(step->continueValue, kLastCinematic) ||
                  engine::ContainsText(step->continueValue, kPreviousCinematic));
}

bool NUEUtils::WantsSSWorshipState() { return IsLeavingIsland(); }

bool NUEUtils::WantsCloseButtonAsBack() {
  const NUEData* progress = RecordWithRunningModule();
  const auto* module = progress ? RulesFacade::Instance().GetNUEModuleConfig(progress->currentModule) : nullptr;
  // Searching inside the id accepts a faction prefix, like the one in "kovant_ave_unlock_13", and
  // a step number at the end.
  return module && engine::ContainsText(module->firstStepId, "campaign_loss_upgrade_unit");
}

bool NUEUtils::WantsGachaUnlockDisplay() { return IsModuleRunning(NUE_MODULE_POST_COMBAT_1); }

bool NUEUtils::WantsFreeCraftRushLabel() { return IsModuleRunning(NUE_MODULE_CRAFT_BLADES_2); }

bool NUEUtils::WantsForcedTimerHelp() {
  // The module test must come first: it proves that there is a record to read the step from.
  return IsModuleRunning(NUE_MODULE_TIMER_HELP) && PlayerRecord()->currentStep == StepForFaction("timer_help_03");
}

bool NUEUtils::WantsPreventRequestItemClose() { return IsModuleRunning(NUE_MODULE_WELCOME_REQUEST); }

bool NUEUtils::IsValidTabForNUE(Item::ItemType itemType) {
  return !WantsPreventRequestItemClose() || itemType == Item::ItemType::RawMaterial;
}

bool NUEUtils::IsValidRequestItemForNUE(const Item& item) {
  return !WantsPreventRequestItemClose() || item.rarity == ItemRarity::common;
}

// During the timer lesson, help can be asked for only at the one step that demands it. At other
// times this restricts nothing.
bool NUEUtils::CanAskForHelp() { return !IsModuleRunning(NUE_MODULE_TIMER_HELP) || WantsForcedTimerHelp(); }

bool NUEUtils::CanCollectGacha() {
  if (!IsModuleRunning(NUE_MODULE_UNLOCK_AVE)) return true;
  const NUEData& progress = *PlayerRecord();
  // Either faction's step is accepted, so StepForFaction() isn't needed. Reaching the step is not
  // enough; uiReady must be set too.
  return progress.uiReady &&
         (progress.currentStep == NUE_AVE_UNLOCK_TEHLANI || progress.currentStep == NUE_AVE_UNLOCK_Kovant);
}

bool NUEUtils::IsUnfindableNUEItem(std::string_view itemId) {
  using WorldShared::HarvestUtils;
  if (IsNUEIslandComplete()) return false;
  // Items that can't be harvested from the world at all are not reported as unfindable. The index
  // answers this before the search for a row.
  if (!WorldRulesFacade::Instance().worldRulesIndexer->worldHarvestableItemIds.contains(itemId)) return false;
  const WorldHarvestableConfig* harvestable = HarvestUtils::FindHarvestableConfigWithItem(itemId);
  if (!harvestable) return false;
  const std::string& type = HarvestUtils::GetHarvestableType(*harvestable, LocalPlayerUtils::EntityFaction());
  return type == "Hunt" || type == "Research";
}

// ---- Lessons before the player does something for the first time

bool NUEUtils::WantsSentContextual(std::string_view refId, std::string_view commanderId,
                                   std::initializer_list<std::string_view> actions) {
  if (!MayBegin(refId)) return false;
  const RulesFacade& rules = RulesFacade::Instance();
  // IsAutoCompleted() also completes a module that is no longer needed, so this question can
  // change the record. It is asked before the commander is looked at, and thus happens for
  // unsuitable commanders too.
  if (IsAutoCompleted(*PlayerRecord(), *rules.GetNUEModuleConfig(GetModuleIdByRefId(refId)))) return false;
  const CommanderConfig* commander = rules.GetCommanderConfig(commanderId);
  const CommanderClassConfig* commanderClass = commander ? rules.GetCommanderClassConfig(commander->classId) : nullptr;
  // One shared action is enough: a class with "Mine" but not "Forage" still gets the gathering
  // lesson. An unknown commander or class gets none.
  return commanderClass &&
         std::ranges::find_first_of(commanderClass->validActions, actions) != commanderClass->validActions.end();
}

bool NUEUtils::WantsHunterSentContextual(std::string_view commanderId) {
  return WantsSentContextual(NUE_MODULE_SEND_HUNT, commanderId, {"Hunt", "Research"});
}

bool NUEUtils::WantsGatherSentContextual(std::string_view commanderId) {
  return WantsSentContextual(NUE_MODULE_SEND_GATHER, commanderId, {"Forage", "Mine"});
}

// Unlike the lessons that use MayBegin(), this doesn't check the module's requirements; it only
// waits until the tutorial no longer dictates every step.
bool NUEUtils::WantsStaminaContextual() {
  return PlayerRecord() && !IsNUEOnRails() && !IsModuleCompleted(NUE_MODULE_STAMINA);
}

bool NUEUtils::WantsFirstHunterUnlockContextual() {
  // The lesson is about getting this first commander, so it is dropped once the side's own one is
  // unlocked, even if the module was never completed.
  return !CommanderUtils::IsCommanderUnlocked(BySide("hunter_05", "science_07")) && WantsUnlockHunterContextual();
}

bool NUEUtils::WantsFirstGathererUnlockContextual() {
  return !CommanderUtils::IsCommanderUnlocked(BySide("gatherer_06", "corporate_01")) && WantsUnlockGathererContextual();
}

// A lock names a module, a message or both, and the unused field stays empty. Targets that match
// none of the ids may be attacked.
std::optional<NUEUtils::AttackLock> NUEUtils::HandleAttackNUEWMObject(std::string_view configId) {
  if (configId == "npc_controlPoint_kovant_nue" || configId == "npc_controlPoint_tl_nue") {
    if (IsModuleCompleted(NUE_MODULE_FINAL_COMBAT_PREREQ)) return {};
    return AttackLock{std::string(NUE_MODULE_ACTION_LOCKED), ""};
  }
  // These bases stay locked whatever the player's progress.
  if (configId == "npc_base_kovant_nue" || configId == "npc_base_tehlani_nue") {
    return AttackLock{"", "ID_NUE_Kovant_BASE_COMBAT_LOCKED"};
  }
  if (configId == "npc_friendly_base_tehlani_nue" || configId == "npc_friendly_base_kovant_nue") {
    return AttackLock{"", "ID_UI_LOCKED"};
  }
  const bool isThirdCamp = configId == "npc_kovant_nue_3" || configId == "npc_tehlani_nue_3";
  const std::string_view quest = configId == "npc_kovant_nue_3" ? "Vil015" : "Kovant015";
  // The camp decides the quest, not the player's side, so the same id is passed twice:
  // "npc_tehlani_nue_3" needs "Kovant015". Counting completed quests keeps the camp open
  // afterwards. For other targets `quest` holds a meaningless value, but isThirdCamp ends the
  // check before it is used.
  if (!isThirdCamp || HasQuest(quest, quest, /*orHadIt=*/true)) return {};
  return AttackLock{"110", "ID_NUE_COMBAT_3_LOCKED"};
}

void NUEUtils::MarkDonationContextualComplete() {
  const auto* module = RulesFacade::Instance().GetNUEModuleConfig(GetModuleIdByRefId(NUE_MODULE_DONATION));
  // CompleteModule() expects the faction's module id, not the reference id, and also reports to
  // the backend. The completion check keeps repeated calls from reporting again.
  if (module && PlayerRecord() && !IsModuleCompleted(NUE_MODULE_DONATION)) CompleteModule(module->id);
}
