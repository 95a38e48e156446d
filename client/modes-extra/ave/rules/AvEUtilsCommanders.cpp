// The player's commanders in a run, with their units and buffs.
#include <algorithm>
#include <tuple>
#include <utility>

#include "client/army/ArmyUtils.h"
#include "client/army/commanders/ClientCommanderUtils.h"
#include "client/army/select/ArmySelectUtils.h"
#include "client/army/units/LocalUnitUtils.h"
#include "client/modes-extra/ave/rules/AvEUtils.h"
#include "client/modes-extra/ave/screens/AvEFeaturedTroopsModalView.h"
#include "client/rules/data/EntityRows.h"
#include "client/rules/data/Rules.h"
#include "client/rules/data/RulesFacade.h"
#include "client/rules/data/UnitRows.h"
#include "client/sdk/hub/Hub.h"
#include "client/sdk/store/GameEntitlementsManager.h"
#include "client/session/LocalPlayerUtils.h"
#include "client/ui/kit/PlayerFaction.h"
#include "client/world/data/ClientContinentContext.h"
#include "client/world/data/WorldManager.h"
#include "engine/core/Find.h"

using ArmySelect::CommanderInfo;

// ---- A commander in a run

std::vector<std::string> AvEUtils::GetDeck(const AvE::InstanceParticipantData& participant,
                                           std::string_view commanderId) {
  const auto* commander = participant.commanders.Find(commanderId);
  // An empty deck in the run counts as none. The fallback is the deck of the local player's
  // default army, so `participant` should be the local player's entry.
  if (commander && !commander->deck.empty()) return commander->deck;
  const auto* deck = LocalPlayerUtils::GetDeck(commanderId, ArmyUtils::DefaultArmyId);
  return deck ? *deck : std::vector<std::string>();
}

float AvEUtils::GetCommanderHealth(const AvE::InstanceParticipantData& participant, std::string_view commanderId) {
  const auto* commander = participant.commanders.Find(commanderId);
  // A commander without a record in the run counts as being at full health, which is 1.
  return commander ? commander->commanderHealth : 1;
}

void AvEUtils::SetCommanderHealth(AvE::InstanceParticipantData& participant, std::string_view commanderId,
                                  float health) {
  // Adds no record for an unknown commander, so GetCommanderHealth goes on returning 1 for it.
  if (auto* commander = participant.commanders.Find(commanderId)) commander->commanderHealth = health;
}

// ---- Available commanders

bool AvEUtils::IsCommanderAllowed(const AvE::AvEDifficultyConfig& difficulty, std::string_view commanderId) {
  // An empty list means that there is no restriction.
  return difficulty.commanders.empty() || engine::Contains(difficulty.commanders, commanderId);
}

// Puts a default commander first for players who have never joined a run.
static void PutDefaultFirst(AvEUtils::CommanderInfos& commanders) {
  const auto* entitlements = Hux::Zentro::Hub::Find<Hux::Zentro::GameEntitlementsManager>();
  // Without the manager, the player is treated as one who has never joined.
  if (entitlements && entitlements->HasEntitlements("first_ave_joined")) return;
  auto* defaultCommander =
      engine::Find(commanders, BySide(AvEUtils::kDefaultCommanderTehlani, AvEUtils::kDefaultCommanderKovant),
                   &CommanderInfo::commanderId);
  // An empty list has no default commander, so front() is not reached for it. This is a swap, not
  // a shift: if the default is last among levels 30, 20 and 10, the result is 10, 20, 30. A
  // default that is not available stays where it is.
  if (defaultCommander && defaultCommander->isAvailable) std::swap(*defaultCommander, commanders.front());
}

// Lists unavailable commanders too, marked as such and placed after the available ones, so callers
// have to check isAvailable even for the first entry.
AvEUtils::CommanderInfos AvEUtils::GetValidCommanders(const AvE::AvEDifficultyConfig& difficulty) {
  const auto context = WorldManager::PrimaryContinentContext();
  CommanderInfos infos;
  for (const auto& commander : ClientCommanderUtils::GetValidCommandersForAction("Attack")) {
    // Without a continent context no commander counts as busy.
    const bool isBusy = context && ClientCommanderUtils::IsBusy(*context, *commander, /*countGateArmiesAsBusy=*/true);
    CommanderInfo& info = infos.emplace_back();
    info.commanderId = commander->commanderId;
    info.level = commander->level;
    info.health = 1;  // commanders start a run at full health
    // The health tested here is the one outside of the run: a commander that is even slightly
    // wounded there is unavailable, although info.health says 1.
    info.isAvailable =
        !isBusy && IsCommanderAllowed(difficulty, info.commanderId) && ClientCommanderUtils::GetHealth(*commander) == 1;
  }
  // false sorts before true, so available commanders come first, and the negated level puts higher
  // levels first within each group. Available 10, unavailable 40 and available 25 become 25, 10,
  // 40. Equal entries keep their order.
  std::ranges::stable_sort(infos, {},
                           [](const CommanderInfo& info) { return std::tuple(!info.isAvailable, -info.level); });
  // Has to follow the sort, which would otherwise move the default commander back.
  PutDefaultFirst(infos);
  return infos;
}

// Takes a pointer so that a missing map and a player who is not on the map both end as null, and
// callers need a single check.
static const AvE::InstanceParticipantData* LocalParticipant(const AvE::InstanceData* instance) {
  return instance ? AvEUtils::GetParticipant(*instance, LocalPlayerUtils::uid()) : nullptr;
}

std::string AvEUtils::GetBestCommanderId(const AvE::InstanceData& instance) {
  const auto* player = LocalParticipant(&instance);
  return player ? GetBestCommanderId(instance, *player) : "";
}

std::string AvEUtils::GetBestCommanderId(const AvE::InstanceData& instance,
                                         const AvE::InstanceParticipantData& participant) {
  ArmySelectUtils::Commanders commanders;
  // Only commanders with a record in the run are candidates. Ids that the local player's data does
  // not know are skipped.
  for (const auto& [id, record] : participant.commanders) {
    if (auto commander = LocalPlayerUtils::GetCommanderById(id)) commanders.push_back(std::move(commander));
  }
  // The target info carries the player's buffs from this map, so the sorting is given them along
  // with the commanders.
  const auto sorted = ArmySelectUtils::SortAndRecommendCommanders(nullptr, commanders, GetAvETargetInfo(instance));
  return sorted.empty() ? "" : sorted.front().commanderId;
}

// ---- Units

bool AvEUtils::DoesLocalPlayerHaveUnitUnlocked(const AvE::InstanceData* instance, std::string_view unitId) {
  // What the player has outside of the run is enough, even without a map. The unlocks of the run
  // only add to it.
  if (LocalUnitUtils::GetUnitAccessState(unitId) == LocalUnitUtils::AccessState::Enabled) return true;
  const auto* player = LocalParticipant(instance);
  return player && player->unlocks.Find(unitId);
}

std::int32_t AvEUtils::GetLocalPlayerBaseUnitLevel(const AvE::InstanceData* instance, std::string_view unitId) {
  const auto* player = LocalParticipant(instance);
  const std::int32_t* unlocked = player ? player->unlocks.Find(unitId) : nullptr;
  // Unlocks from the run can raise a unit's level but not lower it. Without one, 0 leaves the
  // player's own level in place.
  return std::max(LocalUnitUtils::GetUnitLevel(unitId), unlocked ? *unlocked : 0);
}

std::int32_t AvEUtils::GetLocalPlayerBuff(const AvE::InstanceData* instance, std::string_view unitId) {
  const auto* player = LocalParticipant(instance);
  // Finds only a buff stored under the unit's own id. Buffs stored under a filter that covers the
  // unit are not included; GetBuffsByFilterId collects those.
  const std::int32_t* buff = player ? player->buffs.Find(unitId) : nullptr;
  return buff ? *buff : 0;
}

// The player's buffs are keyed by filter or by unit. A unit's buff is added to the buff of the unit's filter.
Table<std::int32_t> AvEUtils::GetBuffsByFilterId(const AvE::InstanceData& instance) {
  Table<std::int32_t> buffs;
  const auto& filters = RulesFacade::Instance().rules->ObjectFilterConfigs;
  if (const auto* player = LocalParticipant(&instance)) {
    for (const auto& [key, amount] : player->buffs) {
      // A key is first tried as the id of a filter, then as the name of a unit, for which the
      // first filter with that HasEntityName is taken. A key that matches neither is dropped.
      const ObjectFilterConfig* filter = filters.Find(key);
      if (!filter) {
        filter = filters.FindFirst([&](const ObjectFilterConfig& row) { return row.HasEntityName == key; });
      }
      // A new entry starts at 0. If a filter's own key gives 2 and the key of its unit gives 3,
      // the filter ends up with 5, in whichever order they come.
      if (filter) buffs[filter->id] += amount;
    }
  }
  // This level belongs to the map rather than to the player, so it is added even if the player has
  // no entry there.
  if (instance.commanderBuffLevel > 0) buffs["Towers"] += instance.commanderBuffLevel;
  return buffs;
}

std::int32_t AvEUtils::GetBuffFeatureTroopCount(const ::CommanderData& commander, std::string_view aveConfigId) {
  const auto* difficulty = GetDifficultyConfig(aveConfigId);
  if (!difficulty) return 0;
  const auto buffs = ArmySelectUtils::GetLevelBuffs(commander, {.type = ArmySelect::TargetType::AvE});
  // Counts the commander's level buffs whose filter yields a specific unit from the difficulty's
  // userBuffs. Filters that yield no such unit are left out.
  return static_cast<std::int32_t>(std::ranges::count_if(buffs, [&](const auto& buff) {
    const UnitConfig* unit = ArmySelectUtils::GetSpecificUnitFromFilter(buff.key);
    return unit && engine::Contains(difficulty->userBuffs, unit->id);
  }));
}

std::vector<std::string> AvEUtils::GetFeaturedUnitsForLocalPlayer(const AvE::AvEDifficultyConfig& difficulty) {
  // Works on a copy, as the difficulty is shared configuration. The units that remain keep their
  // configured order.
  std::vector<std::string> units = difficulty.userBuffs;
  std::erase_if(units, [](const std::string& id) {
    const UnitConfig* unit = RulesFacade::Instance().GetUnitConfig(id);
    // Ids without a unit configuration are dropped along with the units of other factions.
    return !unit || unit->faction != LocalPlayerUtils::Faction();
  });
  return units;
}

ArmySelect::TargetInfo AvEUtils::GetAvETargetInfo(const AvE::InstanceData& instance) {
  ArmySelect::TargetInfo target;
  target.type = ArmySelect::TargetType::AvE;
  target.pos = HexPos::Invalid;
  // Visitors get no buffs at all, not even the map's own level for \"Towers\", which
  // GetBuffsByFilterId would add for them.
  if (IsLocalPlayerParticipating(instance)) target.additionalBuffs = GetBuffsByFilterId(instance);
  return target;
}

void AvEUtils::ShowFeaturedTroops(const std::string& aveConfigId) { AvEFeaturedTroopsModalView::Open(aveConfigId); }
