/*
 * Collects extra levels from a player's buffs and from talents, and sums them for a unit, a tower
 * or a whole army. Levels are kept by troop filter, not by unit, so the filters are evaluated when
 * a sum is requested. AddLevelBuff admits only known filters, while Append and Read take over what
 * they are given, so the sums skip unknown ones. Write and Read carry the levels through a
 * battle's data as text.
 */
#include "client/rules/army/BattleBuffs.h"

#include "client/core/data/JSON.h"
#include "client/kernel/WylLogger.h"
#include "client/rules/army/CommanderRules.h"
#include "client/rules/army/ObjectFilterUtils.h"
#include "client/rules/data/CombatInstanceData.h"
#include "client/rules/data/CommanderRows.h"
#include "client/rules/data/EntityRows.h"
#include "client/rules/data/GameData.h"
#include "client/rules/goods/WorldBuffs.h"
#include "client/rules/PlayerFacts.h"
#include "client/rules/world/ArmyPowerUtils.h"
#include "client/rules/world/EntityAttributeUtils.h"
#include "engine/core/Class.h"
#include "engine/core/Saturate.h"
#include "engine/core/Text.h"

using Hux::Zentro::Buff;
using Hux::Zentro::BuffsDB;

namespace {

using BuffData = CombatInstanceData::Player::BuffData;

WylCommon::WylLogger& BuffLog() { return WylCommon::WylLogger::GetLogger("ArmySelectUtils"); }

const ObjectFilterConfig* FindFilter(std::string_view id) {
  return RulesFacade::Instance().rules->ObjectFilterConfigs.Find(id);
}

// Values outside the 32-bit range end at its limits, where a plain cast would be undefined.
std::int32_t IntegerValue(const Buff& buff) { return engine::Saturate<std::int32_t>(double{buff.value}); }

// Returns the level buff that `buff` stands for, or null. A combat buff may be a level buff itself. A world buff may
// refer to one, but only counts if its tags match `actionTags`.
const Buff* FindLevelBuff(const BuffsDB& db, const Buff& buff, const BattleBuffs::Tags& actionTags) {
  if (buff.buffType == "combat") return BattleBuffs::IsLevelBuff(buff) ? &buff : nullptr;
  if (buff.buffType != "world" ||
      !WorldShared::EntityAttributeUtils::DoTagsMatch(WorldBuffs::TagsOf(buff), actionTags, "combatBuff")) {
    return nullptr;
  }
  // In a world buff, "type" holds the id of another buff, not the word "LevelBuff". One reference
  // is followed; if it leads to another world buff, the result is null.
  const Buff* levelBuff = db.GetBuffDetails(buff.GetParamValue("type"));
  return levelBuff && BattleBuffs::IsLevelBuff(*levelBuff) ? levelBuff : nullptr;
}

}  // namespace

bool BattleBuffs::IsLevelBuff(const Buff& buff) { return buff.GetParamValue("type") == "LevelBuff"; }

// Leaves out levels from commanders' talents, because AddTalent adds them.
BattleBuffs::Levels BattleBuffs::OfPlayer(const PlayerFacts& player, std::int32_t now, std::string_view filter) {
  Levels levels;
  for (const auto& buff : player.Buffs()) {
    if (buff->buffType != "combat" || !IsLevelBuff(*buff) || buff->IsExpired(now)) continue;
    const std::string_view buffFilter = buff->GetParamValue("objectFilter");
    // A buff without a filter passes, so that AddLevelBuff can log it as an error.
    if (!buffFilter.empty() && !engine::ContainsText(buffFilter, filter)) continue;
    std::int32_t amount = 0;
    for (const auto& [source, count] : buff->sources ? *buff->sources : Buff::Sources()) {
      // With a value of 2, a count of 3 from an item and a count of 1 from a commander, the amount
      // is 3 * 2 = 6.
      if (!WorldRulesFacade::Instance().GetCommanderConfig(source)) amount += count * IntegerValue(*buff);
    }
    // An amount of 0 still makes an entry, which adds nothing to the sums and is left out by
    // Write.
    AddLevelBuff(*buff, amount, levels);
  }
  return levels;
}

const CommanderTalentConfig* BattleBuffs::FindTalent(std::string_view talentId, std::int32_t rank) {
  // Rank 0 means that the talent is not unlocked, so it gives nothing even if the table has a row
  // for that rank.
  const CommanderTalentConfig* talent = rank == 0 ? nullptr : CommanderRules::GetTalentConfig(talentId, rank);
  if (!talent || talent->global) return nullptr;
  if (!talent->buffs.empty()) return talent;
  BuffLog().Error("TalentId: {0}, rank: {1} has no buffs!", talentId, rank);
  return nullptr;
}

void BattleBuffs::AddTalent(const BuffsDB& db, const CommanderTalentConfig& talent, const Tags& actionTags,
                            Levels& levels) {
  for (const auto& talentBuff : talent.buffs) {
    const std::string_view id = talentBuff.buffId;
    if (id.empty()) continue;
    const Buff* buff = db.GetBuffDetails(id);
    if (!buff) {
      // One unknown buff does not stop the talent's other buffs from counting.
      BuffLog().Error("Failed to find buffId:{0} for talentId{1} and talentRank:{2}", id, talent.talentId, talent.rank);
    } else if (const Buff* levelBuff = FindLevelBuff(db, *buff, actionTags)) {
      // Value and quantity come from the level buff, not from the world buff that refers to it. An
      // amount of 2, a value of 3 and a quantity of 1 add 6 levels.
      AddLevelBuff(*levelBuff, talentBuff.amount * IntegerValue(*levelBuff) * levelBuff->quantity, levels);
    }
  }
}

// A buff without a known filter is logged and dropped; `levels` stays as it was.
void BattleBuffs::AddLevelBuff(const Buff& buff, std::int32_t amount, Levels& levels) {
  const std::string_view filter = buff.GetParamValue("objectFilter");
  if (filter.empty()) {
    BuffLog().Error("Buff {} params.type=LevelBuff with no params.objectFilter", buff.id);
  } else if (!FindFilter(filter)) {
    BuffLog().Error("Buff {} params.type=LevelBuff has invalid params.objectFilter={}", buff.id, filter);
  } else {
    AddOrIncrementLevelBuff(amount, levels, filter);
  }
}

void BattleBuffs::AddOrIncrementLevelBuff(std::int32_t amount, Levels& levels, std::string_view filter) {
  // Amounts for the same filter add up: 2 and then 3 give 5.
  levels[std::string(filter)] += amount;
}

void BattleBuffs::Append(Levels& levels, const Levels& more) {
  for (const auto& [filter, amount] : more) AddOrIncrementLevelBuff(amount, levels, filter);
}

BattleBuffs::UnitBuff BattleBuffs::ForUnit(const Levels& levels, std::string_view unitId) {
  UnitBuff sum;
  for (const auto& [id, amount] : levels) {
    const ObjectFilterConfig* filter = amount == 0 ? nullptr : FindFilter(id);
    if (!filter || !ObjectFilterUtils::Evaluate(*filter, unitId)) continue;
    sum.amount += amount;
    // Stays true once set. If a general filter gives 1 level and one with an entity name gives 2,
    // the result is 3 and specific.
    sum.isSpecific |= !filter->HasEntityName.empty();
  }
  return sum;
}

std::int32_t BattleBuffs::ForTower(const Levels& levels, std::string_view attribute) {
  std::int32_t sum = 0;
  for (const auto& [id, amount] : levels) {
    const ObjectFilterConfig* filter = FindFilter(id);
    // The filter must require the tower's attribute, so levels for ordinary troops do not count
    // here.
    if (filter && ObjectFilterUtils::RequiresAttribute(*filter, attribute)) sum += amount;
  }
  return sum;
}

std::int32_t BattleBuffs::ArmyPower(const Levels& levels, const std::vector<std::string>& troops,
                                    std::vector<std::int32_t> troopLevels, std::int32_t commanderLevel,
                                    std::int32_t gate) {
  // `troopLevels` is a copy, so the caller's levels stay unchanged. It needs at least as many
  // items as `troops`.
  for (std::size_t i = 0; i < troops.size(); ++i) troopLevels[i] += ForUnit(levels, troops[i]).amount;
  // Both towers start from the commander's level: at level 10, bonuses of 2 and 1 give 12 and 11.
  // A gate of 0 stays 0, because a wall bonus must not create a gate in the field.
  return WorldShared::ArmyPowerUtils::CalculateArmyPower(RulesFacade::Instance().rules, troops, troopLevels,
                                                         commanderLevel + ForTower(levels, kCommandTowerAttribute),
                                                         commanderLevel + ForTower(levels, kSentryTowerAttribute),
                                                         gate == 0 ? 0 : gate + ForTower(levels, kWallTowerAttribute));
}

std::string BattleBuffs::Write(const Levels& levels) {
  engine::Json buffs = engine::Json::List();
  for (const auto& [filter, count] : levels) {
    // Zero and negative levels are lost here, so Read may return fewer entries than were written.
    if (count < 1) continue;
    buffs.Append(engine::Json::Table(
        {{"Value", count}, {"ValueStr", ""}, {"ValueType", "abs"}, {"ObjectFilter", filter}, {"Type", "LevelBuff"}}));
  }
  return buffs.Size() == 0 ? "" : Hux::JSON::Stringify(buffs);
}

BattleBuffs::Levels BattleBuffs::Read(std::string_view buffs) {
  Levels levels;
  // Write returns an empty text for no levels, and that is not valid JSON.
  if (buffs.empty()) return levels;
  for (const auto& buff : engine::ReadRecordText<std::vector<BuffData>>(buffs, "Buffs")) {
    levels[buff.ObjectFilter] += buff.Value;
  }
  return levels;
}
