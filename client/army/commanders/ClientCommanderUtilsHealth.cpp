// Health and recovery of the player's commanders.

#include <algorithm>
#include <charconv>

#include "client/army/CommanderManager.h"
#include "client/army/commanders/ClientCommanderUtils.h"
#include "client/army/commanders/CommanderUtils.h"
#include "client/army/recovery/CommanderRecoveryPopup.h"
#include "client/combat/view/CombatViewUtils.h"
#include "client/core/runtime/Time.h"
#include "client/fx/AudioClick.h"
#include "client/fx/AudioManager.h"
#include "client/fx/FloatingTextManager.h"
#include "client/rules/army/RecoveryRules.h"
#include "client/rules/CommanderLayoutConfigManager.h"
#include "client/rules/data/BuildingRows.h"
#include "client/rules/data/CommanderRows.h"
#include "client/rules/data/EntityRows.h"
#include "client/rules/data/GameData.h"
#include "client/rules/world/EntityUtils.h"
#include "client/session/goods/BuffUtils.h"
#include "client/session/LocalPlayerFacts.h"
#include "client/session/LocalPlayerUtils.h"
#include "client/ui/kit/StyleGuide.h"
#include "client/world/data/ClientContinentContext.h"
#include "client/world/data/WorldManager.h"
#include "engine/core/Saturate.h"

using config::CommanderLayoutConfigManager;
using Hux::Time;

namespace {

// Keeps the health and recovery state in the commander's own record, where a non-zero
// recoveryEndTS marks a running recovery. No timer ends it: reading health or asking whether a
// commander recovers first calls UpdateRecovery, which completes a recovery that is due. Functions
// that take a const commander cannot do that and work from the time left instead. Slots are not
// stored apart either; a slot is taken while a recovering commander carries its number. Health in
// a battle is computed separately, from the buildings in the commander's layout.
constexpr std::string_view kRecoverySlotsBuff = "bld_recovery_unlock";

// Returns the full health of a commander's building at this commander level; 0 if there is no such building.
float FullHealthOf(const CommanderLayoutConfigManager::ConfigData& layout, int persistentId,
                   std::int32_t commanderLevel) {
  for (const auto& object : layout.Objects) {
    if (object.PersistentId != persistentId) continue;
    const EntityConfig* building = RulesFacade::Instance().rules->EntityConfigs.Find(object.EntityID);
    // An object whose entity has no row is passed over, and the search goes on in case a later
    // object has the same persistent id.
    if (!building) continue;
    return static_cast<float>(CombatViewUtils::GetHealthForLevel(
        engine::Saturate<std::int32_t>(double{building->MaxHealth}), commanderLevel));
  }
  return 0;
}

}  // namespace

// ---- Current health

float ClientCommanderUtils::GetHealth(CommanderData& commander) {
  // Must run before the health is read; otherwise a commander whose recovery has just run out
  // would still be reported as injured.
  UpdateRecovery(commander, Time::NowMS());
  return CommanderUtils::GetHealthAsPercentage(commander);
}

float ClientCommanderUtils::GetHealth(std::string_view commanderId) {
  const Commander commander = CommanderUtils::GetCommanderData(commanderId);
  return commander ? GetHealth(*commander) : 1;
}

bool ClientCommanderUtils::IsRecovering(CommanderData& commander) { return IsRecovering(commander, Time::NowMS()); }
// Takes the time as an argument so that a caller can test many commanders against the same moment,
// as the search for a free slot does.
bool ClientCommanderUtils::IsRecovering(CommanderData& commander, std::int64_t now) {
  UpdateRecovery(commander, now);
  return commander.recoveryEndTS != 0;
}

bool ClientCommanderUtils::IsIncapacitated(std::string_view commanderId) {
  const Commander commander = CommanderUtils::GetCommanderData(commanderId);
  // A commander the player does not have is not incapacitated, in line with the health of 1
  // reported for it.
  return commander && IsIncapacitated(*commander);
}

bool ClientCommanderUtils::HasAtleastOneBuildingDestroy(const CommanderData& commander) {
  // Without any recorded buildings the answer is false, which is also the state after a finished
  // recovery, since that clears the table.
  return std::ranges::any_of(commander.buildingHealth, [](const auto& building) { return building.row <= 0; });
}

engine::Color ClientCommanderUtils::HealthColor(float) { return StyleGuide::red(); }

// ---- Recovery

void ClientCommanderUtils::UpdateRecovery(CommanderData& commander, std::int64_t now) {
  // The test for 0 is essential: 0 means no recovery, and without it the time comparison would
  // hold for every injured commander and restore full health for free. A recovery is over at the
  // very millisecond of its end.
  if (commander.recoveryEndTS != 0 && now >= commander.recoveryEndTS) FinishRecovering(commander);
}

void ClientCommanderUtils::FinishRecovering(CommanderData& commander) {
  // These fields change together. Clearing only some would leave a healthy commander that still
  // holds a slot, counts as recovering or shows destroyed buildings.
  commander.recoverySlot = 0;
  commander.recoverySeconds = 0;
  commander.recoveryEndTS = 0;
  commander.buildingHealth.clear();
  commander.health = 1;
}

float ClientCommanderUtils::GetRecoveryPercent(const CommanderData& commander, std::int64_t now) {
  // 0 here means that no recovery is running, not that the commander is dead, so ask for this
  // value only during a recovery.
  if (commander.recoveryEndTS == 0) return 0;
  // Guards the division below against a duration of zero.
  if (commander.recoverySeconds <= 0) return 1;
  const auto secondsLeft = static_cast<float>(GetRecoverySecondsRemaining(commander, now));
  // Moves evenly from the health at the start to 1. With health 0.4, a duration of 600 seconds and
  // 150 left, the fraction is 0.75 and the result 0.4 + 0.6 * 0.75 = 0.85. The clamp keeps the
  // result from dropping below the starting health or passing 1.
  const float recoveredFraction = engine::Clamp01(1 - secondsLeft / static_cast<float>(commander.recoverySeconds));
  return commander.health + (1 - commander.health) * recoveredFraction;
}

std::int32_t ClientCommanderUtils::GetRushCost(const CommanderData& commander) {
  return GetRushCost(commander, Time::NowMS());
}
std::int32_t ClientCommanderUtils::GetRushCost(const CommanderData& commander, std::int64_t now) {
  return RecoveryRules::PriceToFinish(commander, LocalPlayer(), now);
}

std::int32_t ClientCommanderUtils::CalcCommanderRecoveryTime(CommanderData& commander) {
  return RecoveryRules::RecoverySeconds(commander.commanderId, commander.level, GetHealth(commander), LocalPlayer(),
                                        Time::NowMS());
}

// ---- Recovery slots

std::int32_t ClientCommanderUtils::GetAvailableSlotNumber() {
  const std::int32_t slots = BuffUtils::GetBuffAmount(kRecoverySlotsBuff, 1);
  // Read once, so that all slots are judged at the same moment.
  const std::int64_t now = Time::NowMS();
  for (std::int32_t slot = 1; slot <= slots; ++slot) {
    const bool isTaken = std::ranges::any_of(LocalPlayerUtils::GetCommanders(), [&](const Commander& commander) {
      // The recovery test has to come first, because it resets the slot number of a commander
      // whose time is up and so frees the slot. Numbers start at 1, as 0 stands for no slot: with
      // two slots and the first taken, the result is 2.
      return IsRecovering(*commander, now) && commander->recoverySlot == slot;
    });
    if (!isTaken) return slot;
  }
  return 0;
}

std::int32_t ClientCommanderUtils::GetMaxRecoverySlots() {
  std::int32_t slots = 0;
  // Quantities add up: active buffs of 1 and 2 give 3 slots, and no active buff gives 0.
  for (const auto& buff : BuffUtils::GetActiveBuff(kRecoverySlotsBuff)) slots += buff->quantity;
  return slots;
}

bool ClientCommanderUtils::RecoveryBuildingRequiresAttention() {
  const auto context = WorldManager::PrimaryContinentContext();
  // The context is tested first because it is dereferenced below. Attention is needed only if a
  // free slot and an injured commander who is neither recovering nor busy exist together.
  return context && GetAvailableSlotNumber() != 0 &&
         std::ranges::any_of(LocalPlayerUtils::GetCommanders(), [&](const Commander& commander) {
           return NeedsHealing(*commander) && !IsBusy(*context, *commander, /*countGateArmiesAsBusy=*/true);
         });
}

std::string_view ClientCommanderUtils::GetCanHealError(const Context& context, const CommanderData& commander) {
  const auto& continent = context.continent();
  // Where the army is matters only if the commander is on the map. A battle is checked before the
  // site, so its message wins if both apply.
  if (const Entity army = continent.GetEntityByCommanderId(LocalPlayerUtils::uid(), commander.commanderId)) {
    if (context.IsInCombat(*army)) return "ID_HEAL_ERR_IN_COMBAT";
    const Entity owner = continent.GetOwnerAt(army->pos.next);
    if (owner && army->moveIntent == WorldShared::EntityEnteredHexOutcome::None &&
        WorldShared::EntityUtils::IsSite(*owner)) {
      return "ID_HEAL_ERR_SACRED_SITE";
    }
  }
  // Uses the seconds left because IsRecovering may alter the commander, which is const here. Full
  // health is no error at this point; CanBeHealed tests that in addition.
  return GetRecoverySecondsRemaining(commander, Time::NowMS()) != 0 ? "ID_HEAL_ERR_RECOVERING" : std::string_view();
}

bool ClientCommanderUtils::TryToHealCommander(const Context& context, const CommanderData& commander) {
  const std::string_view error = GetCanHealError(context, commander);
  if (error.empty()) {
    AudioClick::Play();
    CommanderRecoveryPopup::Open(commander.commanderId);
    // True means that the popup was opened, not that a recovery has begun.
    return true;
  }
  WylGameplay::AudioManager::Play("ui_error");
  FloatingTextManager::SpawnTextUI(std::string(error));
  return false;
}

// ---- Health in a battle

float ClientCommanderUtils::CalculateCommanderHealth(std::string_view commanderId, std::int32_t commanderLevel,
                                                     const Table<float>& structureHealth) {
  const CommanderConfig* config = WorldRulesFacade::Instance().GetCommanderConfig(commanderId);
  const auto* layouts = CommanderLayoutConfigManager::Instance();
  const auto* layout = config && layouts ? layouts->Data.Find(config->combatLayout) : nullptr;
  if (!layout) return 1;
  float totalHealth = 0, healthLeft = 0;
  for (const auto& [key, health] : structureHealth) {
    int persistentId = 0;
    const char* end = key.data() + key.size();
    const auto result = std::from_chars(key.data(), end, persistentId);
    // The whole key must be a number: "12a" stops before the end and is skipped, as is any id
    // below the base id for commanders.
    if (result.ec != std::errc() || result.ptr != end || persistentId < CommanderLayoutConfigManager::COMMANDER_BASE_ID)
      continue;
    // Buildings that are not in the layout count neither towards the total nor towards what is
    // left.
    if (const float fullHealth = FullHealthOf(*layout, persistentId, commanderLevel); fullHealth > 0) {
      totalHealth += fullHealth;
      // With full healths of 1000 and 500, entries of 0.5 and 200 leave 500 + 200 of 1500, about
      // 0.47. An entry of exactly 1 is a fraction and means full health.
      healthLeft += health > 1 ? health : health * fullHealth;  // in points if above 1, otherwise a fraction
    }
  }
  // If no building counted, the commander is taken as unhurt, which also avoids dividing zero by
  // zero.
  return totalHealth > 0 ? healthLeft / totalHealth : 1;
}
