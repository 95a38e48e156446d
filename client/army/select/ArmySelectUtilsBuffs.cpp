// Buffs that raise the level of units, from their commander and from the player.

#include <algorithm>

#include "client/army/commanders/ClientCommanderUtils.h"
#include "client/army/select/ArmySelectUtils.h"
#include "client/core/data/StringUtil.h"
#include "client/core/runtime/Time.h"
#include "client/kernel/WylLogger.h"
#include "client/rules/data/CommanderRows.h"
#include "client/rules/data/EntityRows.h"
#include "client/rules/data/GameData.h"
#include "client/rules/data/GlobalValues.h"
#include "client/rules/goods/WorldBuffs.h"
#include "client/rules/world/ArmyPowerUtils.h"
#include "client/sdk/hub/Hub.h"
#include "client/sdk/rewards/BuffsManager.h"
#include "client/session/LocalPlayerFacts.h"
#include "engine/core/Enum.h"
#include "engine/core/Find.h"

using Hux::Zentro::BuffsManager;

namespace {

using LevelBuffs = ArmySelectUtils::LevelBuffs;

WylCommon::WylLogger& BuffLog() { return WylCommon::WylLogger::GetLogger<ArmySelectUtils>(); }

// Null for an unknown id, so callers have to check the result or prove it in another way.
const ObjectFilterConfig* FindFilter(std::string_view id) {
  return RulesFacade::Instance().rules->ObjectFilterConfigs.Find(id);
}

}  // namespace

// ---- Sources

bool ArmySelectUtils::IsLevelBuff(const Hux::Zentro::Buff& buff) { return BattleBuffs::IsLevelBuff(buff); }

// Collects buffs from three sources in this order: the commander's talents, the target's
// additional buffs and the commander's level. Building the tags throws for combined target types,
// so this method does as well once the commander has talents.
LevelBuffs ArmySelectUtils::GetLevelBuffs(const CommanderData& commander, const TargetInfo& target) {
  LevelBuffs buffs;
  const CommanderConfig* config = WorldRulesFacade::Instance().GetCommanderConfig(commander.commanderId);
  // This return comes before all three sources, so a commander without a config or talents gets an
  // empty table, even if the target brings additional buffs.
  if (!config || config->talents.empty()) return buffs;
  const Tags tags = GetActionTagsForTargetType(target);
  for (const auto& talent : config->talents) {
    AddBuffs(talent.talentId, ClientCommanderUtils::GetTalentRank(commander, talent.talentId), tags, buffs);
  }
  if (target.additionalBuffs) AppendLevelBuffs(buffs, *target.additionalBuffs);
  const std::string& filter = BalanceDataFacade::Instance().global_values().CommanderLevelObjectFilter;
  // The commander's level itself is the amount: a commander of level 12 adds 12 for the units that
  // match the filter. An empty filter in the balance data turns this source off.
  if (!filter.empty()) AddOrIncrementLevelBuff(commander.level, buffs, filter);
  return buffs;
}

// Works from what the entity carries, its config id, level and talents, and not from the local
// player's commander data, so it also suits enemy armies. Only talents count here; neither
// additional buffs nor the commander's level are added. A null army or an unknown config gives an
// empty table.
LevelBuffs ArmySelectUtils::GetLevelBuffs(const WorldShared::ContinentContext& context, WorldShared::EntityData* army,
                                          WorldShared::EntityFaction opponent) {
  LevelBuffs buffs;
  const CommanderConfig* config = army ? WorldRulesFacade::Instance().GetCommanderConfig(army->configId) : nullptr;
  if (!config) return buffs;
  const Tags tags =
      Hux::StringUtil::Split(WorldShared::ArmyPowerUtils::GetTagsFromEntity(context, *army, opponent), ',');
  for (const auto& talent : config->talents) {
    const std::int32_t rank =
        ClientCommanderUtils::GetTalentRank(army->configId, army->level, army->commanderTalents, talent.talentId);
    AddBuffs(talent.talentId, rank, tags, buffs);
  }
  return buffs;
}

LevelBuffs ArmySelectUtils::GetGlobalLevelBuffs(std::string_view includeObjectFilter) {
  return BattleBuffs::OfPlayer(LocalPlayer(), Hux::Time::Now(), includeObjectFilter);
}

LevelBuffs ArmySelectUtils::GetAllRelevantBuffs(const CommanderData* commander, const TargetInfo& target) {
  // The player's buffs go in first and the commander's are appended, and the table keeps that
  // order. A null commander leaves just the player's buffs.
  LevelBuffs buffs = GetGlobalLevelBuffs();
  if (commander) AppendLevelBuffs(buffs, GetLevelBuffs(*commander, target));
  return buffs;
}

void ArmySelectUtils::AddBuffs(std::string_view talentId, std::int32_t talentRank, const Tags& actionTags,
                               LevelBuffs& buffs) {
  const CommanderTalentConfig* talent = BattleBuffs::FindTalent(talentId, talentRank);
  // A talent without a row for this rank adds nothing and logs nothing.
  if (!talent) return;
  const auto* manager = Hux::Zentro::Hub::Find<BuffsManager>();
  // The buff definitions are read from the manager's database, so they are used only while it is
  // connected. Otherwise `buffs` stays unchanged and the error goes to the log alone: callers get
  // lower levels with no sign of a failure.
  if (manager && manager->State() == Hux::Zentro::SubSystemState::Connected) {
    return BattleBuffs::AddTalent(manager->DB(), *talent, actionTags, buffs);
  }
  // A missing manager is logged as Disconnected, so the log does not tell the two cases apart.
  const auto state = manager ? manager->State() : Hux::Zentro::SubSystemState::Disconnected;
  BuffLog().Error("AddBuffs BuffsManager state: {}", engine::EnumName(state));
}

void ArmySelectUtils::AddLevelBuff(const Hux::Zentro::Buff& buff, std::int32_t amount, LevelBuffs& buffs) {
  BattleBuffs::AddLevelBuff(buff, amount, buffs);
}

void ArmySelectUtils::AddOrIncrementLevelBuff(std::int32_t amount, LevelBuffs& buffs, std::string_view filterId) {
  BattleBuffs::AddOrIncrementLevelBuff(amount, buffs, filterId);
}

void ArmySelectUtils::AppendLevelBuffs(LevelBuffs& buffs, const LevelBuffs& more) { BattleBuffs::Append(buffs, more); }

// ---- Effects

ArmySelectUtils::UnitBuff ArmySelectUtils::GetUnitLevelBuffAmount(const LevelBuffs& buffs, std::string_view unitId) {
  return BattleBuffs::ForUnit(buffs, unitId);
}

std::int32_t ArmySelectUtils::GetLevelBuffAmountByAttribute(const LevelBuffs& buffs, std::string_view attribute) {
  return BattleBuffs::ForTower(buffs, attribute);
}

// A filter counts as specific when it names an entity. An unknown filter and one without a name
// both give null.
const UnitConfig* ArmySelectUtils::GetSpecificUnitFromFilter(std::string_view filterId) {
  const ObjectFilterConfig* filter = FindFilter(filterId);
  return filter && !filter->HasEntityName.empty() ? RulesFacade::Instance().GetUnitConfig(filter->HasEntityName)
                                                  : nullptr;
}

bool ArmySelectUtils::HasInactiveUnitLevelTalent(const CommanderData& commander, const Deck& deck,
                                                 const TargetInfo& target) {
  // This table also holds the target's additional buffs and the commander level buff, so a named
  // unit from those sources counts like one from a talent.
  const LevelBuffs buffs = GetLevelBuffs(commander, target);
  return std::ranges::any_of(buffs, [&](const auto& buff) {
    const ObjectFilterConfig* filter = FindFilter(buff.key);
    // The order matters: a unit found by the first test proves that `filter` is not null. With a
    // deck of "a" and "b", a filter that names "c" gives true, while one that names no unit is
    // passed over.
    return GetSpecificUnitFromFilter(buff.key) && !engine::Contains(deck, filter->HasEntityName);
  });
}

float ArmySelectUtils::GetBonusMultiplierFromBuffs(std::string_view attributeType, const Tags& actionTags) {
  // The time is passed in milliseconds, unlike the call in GetGlobalLevelBuffs, which uses
  // Time::Now.
  return WorldBuffs::GetMultiplier(LocalPlayer(), attributeType, actionTags, Hux::Time::NowMS());
}
