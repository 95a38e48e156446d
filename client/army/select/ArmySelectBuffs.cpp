// The levels that units gain by who leads them, and by what the player has.

#include <algorithm>

#include "client/army/commanders/ClientCommanderUtils.h"
#include "client/army/select/ArmySelectUtils.h"
#include "client/army/units/ObjectFilterUtils.h"
#include "client/core/runtime/Time.h"
#include "client/kernel/WylLogger.h"
#include "client/rules/data/CommanderRows.h"
#include "client/rules/data/EntityRows.h"
#include "client/rules/data/GameData.h"
#include "client/rules/data/GlobalValues.h"
#include "client/rules/goods/WorldBuffs.h"
#include "client/rules/world/ArmyPowerUtils.h"
#include "client/rules/world/EntityAttributeUtils.h"
#include "client/sdk/hub/Hub.h"
#include "client/sdk/rewards/BuffsManager.h"
#include "client/session/LocalPlayerFacts.h"
#include "engine/core/Enum.h"
#include "engine/core/Saturate.h"
#include "engine/core/Text.h"

using Hux::Zentro::Buff;
using Hux::Zentro::BuffsManager;

namespace {

using LevelBuffs = ArmySelectUtils::LevelBuffs;

WylCommon::WylLogger& BuffLog() { return WylCommon::WylLogger::GetLogger<ArmySelectUtils>(); }

// Splits at commas: "a,b" gives "a" and "b", and an empty text gives no tags.
std::vector<std::string> SplitTags(std::string_view text) {
  std::vector<std::string> tags;
  while (!text.empty()) tags.emplace_back(engine::TakeUntil(',', text));
  return tags;
}

// Clamps values beyond the range of int32, for which a plain cast would be undefined.
std::int32_t WholeValue(const Buff& buff) { return engine::Saturate<std::int32_t>(double{buff.value}); }

const ObjectFilterConfig* FindFilter(std::string_view id) {
  return RulesFacade::Instance().rules->ObjectFilterConfigs.Find(id);
}

// Adds to what the filter already has, so several buffs with the same filter sum up: 2 and then 3
// give 5. A buff whose filter is missing or unknown to the rules is logged and leaves `buffs`
// unchanged.
void AddLevelBuff(const Buff& buff, std::int32_t amount, LevelBuffs& buffs) {
  const std::string_view filter = buff.GetParamValue("objectFilter");
  if (filter.empty()) {
    BuffLog().Error("Buff {} params.type=LevelBuff with no params.objectFilter", buff.id);
  } else if (!FindFilter(filter)) {
    BuffLog().Error("Buff {} params.type=LevelBuff has invalid params.objectFilter={}", buff.id, filter);
  } else {
    buffs[std::string(filter)] += amount;
  }
}

// A buff of the world leads to one of levels, in the situations that it names.
const Buff* FindLevelBuff(const BuffsManager& manager, const Buff& buff, const std::vector<std::string>& actionTags) {
  // A combat buff stands for itself and needs no matching tags here, unlike a world buff.
  if (buff.buffType == "combat") return ArmySelectUtils::IsLevelBuff(buff) ? &buff : nullptr;
  const std::string_view tags = buff.GetParamValue("tags");
  if (buff.buffType != "world" || tags.empty() ||
      !WorldShared::EntityAttributeUtils::DoTagsMatch(SplitTags(tags), actionTags, "combatBuff")) {
    return nullptr;
  }
  // The "type" parameter of a world buff is the id of another buff, which holds the levels. That
  // one must be a level buff itself, or the result is null.
  const Buff* levels = manager.GetBuffDetails(buff.GetParamValue("type"));
  return levels && ArmySelectUtils::IsLevelBuff(*levels) ? levels : nullptr;
}

// Adds the level buffs that one talent gives at `rank`. Both overloads of GetLevelBuffs come
// through here, so they differ in where ranks and tags come from, but not in how a talent counts.
void AddTalentBuffs(std::string_view talentId, std::int32_t rank, const std::vector<std::string>& actionTags,
                    LevelBuffs& buffs) {
  // Rank 0 means that the talent isn't learned, so no row is looked up. Rows marked global are
  // left out of what a single commander gives.
  const CommanderTalentConfig* row = rank == 0 ? nullptr : ClientCommanderUtils::GetTalentConfig(talentId, rank);
  if (!row || row->global) return;
  const auto* manager = Hux::Zentro::Hub::Find<BuffsManager>();
  // Buff details are read only while the manager is connected. Otherwise the talent adds nothing,
  // and the log shows the state, with a missing manager reported as Disconnected.
  if (!manager || manager->State() != Hux::Zentro::SubSystemState::Connected) {
    const auto state = manager ? manager->State() : Hux::Zentro::SubSystemState::Disconnected;
    return BuffLog().Error("AddBuffs BuffsManager state: {}", engine::EnumName(state));
  }
  for (const auto& line : row->buffs) {
    const std::string_view id = line.buffId;
    if (id.empty()) continue;
    const Buff* buff = manager->GetBuffDetails(id);
    if (!buff) {
      BuffLog().Error("Failed to find buffId:{0} for talentId{1} and talentRank:{2}", id, talentId, rank);
    } else if (const Buff* levels = FindLevelBuff(*manager, *buff, actionTags)) {
      // Value and quantity come from the buff holding the levels, not from the world buff that led
      // to it. An amount of 2 with value 1 and quantity 3 adds 6 levels.
      AddLevelBuff(*levels, line.amount * WholeValue(*levels) * levels->quantity, buffs);
    }
  }
}

}  // namespace

// ---- Where they come from

bool ArmySelectUtils::IsLevelBuff(const Buff& buff) { return buff.GetParamValue("type") == "LevelBuff"; }

LevelBuffs ArmySelectUtils::GetLevelBuffs(const CommanderData& commander, const TargetInfo& target) {
  LevelBuffs buffs;
  const CommanderConfig* config = WorldRulesFacade::Instance().GetCommanderConfig(commander.commanderId);
  // A commander who is unknown to the rules or has no talents returns here, before the target's
  // buffs and the commander's own level are added.
  if (!config || config->talents.empty()) return buffs;
  const Tags tags = GetActionTagsForTargetType(target);
  for (const auto& talent : config->talents) {
    AddTalentBuffs(talent.talentId, ClientCommanderUtils::GetTalentRank(commander, talent.talentId), tags, buffs);
  }
  if (target.additionalBuffs) AppendLevelBuffs(buffs, *target.additionalBuffs);
  const std::string& filter = BalanceDataFacade::Instance().global_values().CommanderLevelObjectFilter;
  // The commander's level counts as a buff on one filter set in the balance data: at level 10,
  // units matching that filter gain 10 on top of the talents. An empty setting turns this off.
  if (!filter.empty()) buffs[filter] += commander.level;
  return buffs;
}

// Works from the army's entity alone, without CommanderData: the ranks follow from its config id,
// level and talents, and the tags from the entity and its opponent. Unlike the other overload it
// adds neither buffs of a target nor the commander's level. A null army gives an empty result.
LevelBuffs ArmySelectUtils::GetLevelBuffs(const WorldShared::ContinentContext& context, WorldShared::EntityData* army,
                                          WorldShared::EntityFaction opponent) {
  LevelBuffs buffs;
  const CommanderConfig* config = army ? WorldRulesFacade::Instance().GetCommanderConfig(army->configId) : nullptr;
  if (!config) return buffs;
  const Tags tags = SplitTags(WorldShared::ArmyPowerUtils::GetTagsFromEntity(context, *army, opponent));
  for (const auto& talent : config->talents) {
    const std::int32_t rank =
        ClientCommanderUtils::GetTalentRank(army->configId, army->level, army->commanderTalents, talent.talentId);
    AddTalentBuffs(talent.talentId, rank, tags, buffs);
  }
  return buffs;
}

// What the player has by his commanders' talents counts by these.
LevelBuffs ArmySelectUtils::GetGlobalLevelBuffs(std::string_view includeObjectFilter) {
  LevelBuffs buffs;
  const auto* manager = Hux::Zentro::Hub::Find<BuffsManager>();
  if (!manager) return buffs;
  for (const auto& buff : manager->FindBuffs("combat", {{"type", "LevelBuff"}})) {
    const std::string_view filter = buff->GetParamValue("objectFilter");
    // An empty `includeObjectFilter` is found in any filter and so keeps them all. Buffs without a
    // filter pass as well, so that AddLevelBuff logs them.
    if (!filter.empty() && filter.find(includeObjectFilter) == std::string_view::npos) continue;
    std::int32_t amount = 0;
    for (const auto& [source, count] : buff->sources ? *buff->sources : Buff::Sources()) {
      // Sources that are commanders are skipped, because GetLevelBuffs works out talents from
      // their ranks and GetAllRelevantBuffs adds both results. With value 1, a count of 2 from a
      // commander and 3 from elsewhere, the amount is 3.
      if (!WorldRulesFacade::Instance().GetCommanderConfig(source)) amount += count * WholeValue(*buff);
    }
    AddLevelBuff(*buff, amount, buffs);
  }
  return buffs;
}

// Without a commander, what remains is the player's global buffs.
LevelBuffs ArmySelectUtils::GetAllRelevantBuffs(const CommanderData* commander, const TargetInfo& target) {
  LevelBuffs buffs = GetGlobalLevelBuffs();
  if (commander) AppendLevelBuffs(buffs, GetLevelBuffs(*commander, target));
  return buffs;
}

void ArmySelectUtils::AppendLevelBuffs(LevelBuffs& buffs, const LevelBuffs& more) {
  for (const auto& [filter, amount] : more) buffs[filter] += amount;
}

// ---- Whom they help

ArmySelectUtils::UnitBuff ArmySelectUtils::GetUnitLevelBuffAmount(const LevelBuffs& buffs, std::string_view unitId) {
  UnitBuff sum;
  for (const auto& [id, amount] : buffs) {
    // Entries of 0 can occur, for instance when all sources of a global buff were skipped. They
    // are passed over here and so can't set `isSpecific` either.
    const ObjectFilterConfig* filter = amount == 0 ? nullptr : FindFilter(id);
    if (!filter || !ObjectFilterUtils::Evaluate(*filter, unitId)) continue;
    sum.amount += amount;
    // One matching filter that names a unit is enough. A general +2 and a +3 for the named unit
    // give an amount of 5 with `isSpecific` set.
    sum.isSpecific |= !filter->HasEntityName.empty();
  }
  return sum;
}

std::int32_t ArmySelectUtils::GetLevelBuffAmountByAttribute(const LevelBuffs& buffs, std::string_view attribute) {
  std::int32_t sum = 0;
  for (const auto& [id, amount] : buffs) {
    const ObjectFilterConfig* filter = FindFilter(id);
    if (filter && ObjectFilterUtils::RequiresAttribute(*filter, attribute)) sum += amount;
  }
  return sum;
}

const UnitConfig* ArmySelectUtils::GetSpecificUnitFromFilter(std::string_view filterId) {
  const ObjectFilterConfig* filter = FindFilter(filterId);
  return filter && !filter->HasEntityName.empty() ? RulesFacade::Instance().GetUnitConfig(filter->HasEntityName)
                                                  : nullptr;
}

// True if the commander raises the level of a particular unit that the deck lacks. Filters that
// don't name a unit are ignored.
bool ArmySelectUtils::HasInactiveUnitLevelTalent(const CommanderData& commander, const Deck& deck,
                                                 const TargetInfo& target) {
  const LevelBuffs buffs = GetLevelBuffs(commander, target);
  return std::ranges::any_of(buffs, [&](const auto& buff) {
    const ObjectFilterConfig* filter = FindFilter(buff.key);
    // The order matters: a unit is found only if the filter exists and names one, so `filter`
    // can't be null in the second half.
    return GetSpecificUnitFromFilter(buff.key) && std::ranges::find(deck, filter->HasEntityName) == deck.end();
  });
}

float ArmySelectUtils::GetBonusMultiplierFromBuffs(std::string_view attributeType, const Tags& actionTags) {
  return WorldBuffs::GetMultiplier(LocalPlayer(), attributeType, actionTags, Hux::Time::NowMS());
}
