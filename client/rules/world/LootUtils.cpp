/*
 * Works out what attackers take from bases, harvesting armies and NPC targets, and creates the
 * loot that NPC targets hold. For a theft, tags describing the attack go into GetLootSteal, which
 * gives the thief's capacity; CalcStolenLootRedeems then shares out the available loot by the
 * category rules for that kind of victim. A harvest theft also takes the stolen goods off the
 * victim's list and turns them into goods of the thief's faction. NPC loot is drawn at random from
 * a loot profile into one list per faction key. The functions keep no state between calls and read
 * their rules from the global facades.
 */
#include "client/rules/world/LootUtils.h"

#include <fmt/format.h>

#include <algorithm>

#include "client/rules/data/BalanceDataFacade.h"
#include "client/rules/data/BalanceSections.h"
#include "client/rules/data/CombatInstanceData.h"
#include "client/rules/data/CommanderRows.h"
#include "client/rules/data/DisplayableGood.h"
#include "client/rules/data/WorldMapRows.h"
#include "client/rules/data/WorldRulesFacade.h"
#include "client/rules/world/CombatUtils.h"
#include "client/rules/world/CommonUtils.h"
#include "client/rules/world/ContinentFacade.h"
#include "client/rules/world/EntityAttributeUtils.h"
#include "client/rules/world/HarvestUtils.h"
#include "client/rules/world/RallyUtils.h"
#include "client/rules/world/WSLogger.h"
#include "engine/core/Enum.h"
#include "engine/core/Find.h"
#include "engine/core/Random.h"
#include "engine/core/Saturate.h"

namespace WorldShared {
namespace {

const LootSteal::Info& StealRules() { return BalanceDataFacade::Instance().Section(&BalanceData::lootSteal); }

// A commander without a config adds no tag.
void AppendFactionOf(std::vector<std::string>& tags, std::string_view commanderId) {
  const CommanderConfig* commander = WorldRulesFacade::Instance().GetCommanderConfig(commanderId);
  if (commander) tags.emplace_back(commander->faction);
}

// Draws a pattern with a chance proportional to its weight. With weights 1 and 3, a random value
// of 0.5 gives the threshold 2; the running sums are 1 and 4, so the second pattern is drawn. The
// list must not be empty, and the returned reference points into it.
const WorldLootProfiles::LootPattern& DrawPattern(const std::vector<WorldLootProfiles::LootPattern>& patterns) {
  float total = 0;
  for (const auto& pattern : patterns) total += pattern.weight;
  const float threshold = engine::random::Value() * total;
  float sum = 0;
  for (const auto& pattern : patterns) {
    sum += pattern.weight;
    if (sum > threshold) return pattern;
  }
  // Reached when no sum exceeds the threshold, for example when all weights are 0.
  return patterns.back();
}

}  // namespace

std::vector<std::string> LootUtils::LootStealTags(const ContinentContext& context, HexPos pos,
                                                  EntityFaction attackerFaction) {
  const auto owner = context.continent().GetOwnerAt(pos);
  const auto object = context.continent().GetObjectAt(pos);
  return LootStealTags(owner.get(), object.get(), attackerFaction);
}

std::vector<std::string> LootUtils::LootStealTags(const EntityData* entityAt, const ObjectData* objectAt,
                                                  EntityFaction attackerFaction) {
  std::vector<std::string> tags{"attacking"};
  // An attackable object decides the tags alone: the owner of the hex and the harvest tags are
  // left out.
  if (objectAt && objectAt->type == ObjectType::Attackable) {
    tags.emplace_back("npc");
    AppendFactionOf(tags, objectAt->commanderId);
    return tags;
  }
  if (entityAt) {
    tags.emplace_back(CombatInstanceData::IsPlayer(entityAt->uid) ? "player" : "npc");
    if (entityAt->type == EntityType::Base) tags.emplace_back("base");
    AppendFactionOf(tags, entityAt->configId);
  }
  // Harvest tags are added to those of the owner, so an army on a harvestable hex gets both kinds.
  // They need a config with an entry for the attacker's faction; otherwise the tags so far are
  // returned.
  if (!objectAt) return tags;
  const auto* config = WorldRulesFacade::Instance().GetWorldHarvestableConfig(objectAt->configId);
  const auto* factionData = config ? config->factionData.Find(engine::EnumName(attackerFaction)) : nullptr;
  if (factionData) tags.insert(tags.end(), {"wmh", factionData->type, config->id});
  return tags;
}

// Starts from the commander's stat at the entity's level and lets GetModifiedValue change it in
// place. The bonuses are chosen by the biome of the entity's `pos.next` and by the caller's tags.
std::int32_t LootUtils::GetLootSteal(const ContinentContext& context, EntityData& entity,
                                     const std::vector<std::string>& extraTags) {
  std::vector<std::string> tags{std::string(BiomeUtils::GetString(context.continent().GetBiomeAt(entity.pos.next)))};
  tags.insert(tags.end(), extraTags.begin(), extraTags.end());
  const std::string_view stat = CommanderStatID::LootSteal;
  double lootSteal = WorldRulesFacade::Instance().GetCommanderStat(entity.configId, entity.level, stat);
  EntityAttributeUtils::GetModifiedValue(context, entity, CommanderStatID::GetEntityAttributeType(stat), lootSteal,
                                         tags);
  // The stat is computed as a double, so it is limited to the range of the result instead of
  // overflowing.
  return engine::Saturate<std::int32_t>(lootSteal);
}

LootUtils::Loot LootUtils::CalcStolenLootRedeemsForBase(const Loot& availableLoot, std::int64_t lootSteal,
                                                        bool isPlayer) {
  // The braces make a list with one amount; parentheses would make a list of that many zeros.
  // front() relies on getting one result per thief.
  return CalcStolenLootRedeemsForBase(availableLoot, Amounts{lootSteal}, isPlayer).front();
}

std::vector<LootUtils::Loot> LootUtils::CalcStolenLootRedeemsForBase(const Loot& availableLoot,
                                                                     const Amounts& lootStealPerThief, bool isPlayer) {
  const auto& categories = isPlayer ? StealRules().playerBaseCategories : StealRules().npcBaseCategories;
  std::vector<Loot> results = CalcStolenLootRedeems(availableLoot, lootStealPerThief, categories);
  Log::Write("availableLoot={0}, lootStealPerThief={1}, isPlayer={2}, results={3}",
             CommonUtils::Stringify(availableLoot), CommonUtils::Stringify(lootStealPerThief),
             isPlayer ? "True" : "False", CommonUtils::Stringify(results));
  return results;
}

LootUtils::Loot LootUtils::CalcStolenLootRedeemsForHarvest(const Loot& availableLoot, std::int64_t lootSteal) {
  return CalcStolenLootRedeemsForHarvest(availableLoot, Amounts{lootSteal}).front();
}

std::vector<LootUtils::Loot> LootUtils::CalcStolenLootRedeemsForHarvest(const Loot& availableLoot,
                                                                        const Amounts& lootStealPerThief) {
  return CalcStolenLootRedeems(availableLoot, lootStealPerThief, StealRules().harvestingCategories);
}

bool LootUtils::CalcStolenLootRedeemsForHarvest(const ContinentContext& context, const EntityData& victim,
                                                EntityFaction thiefFaction, std::int32_t lootSteal, Loot& outVictimLoot,
                                                Loot& outThiefLoot) {
  // Cleared first, so both lists are empty if the victim has no harvest. If there is a harvest but
  // nothing is stolen, the result is also false, yet outVictimLoot holds what the victim keeps.
  outVictimLoot.clear();
  outThiefLoot.clear();
  if (!victim.harvestData) return false;
  outVictimLoot = HarvestUtils::CalcLootRedeems(context, victim);
  Loot stealable;
  // Only this share of the harvest is open to theft, however much the thief can carry.
  HarvestUtils::SplitRedeemers(outVictimLoot, StealRules().maxHarvestLootStealPercent, stealable);
  outThiefLoot = CalcStolenLootRedeemsForHarvest(stealable, lootSteal);
  // Has to happen before the faction swap, because Subtract matches goods by id and swapped ids
  // would no longer be found. If 30 of 100 are stolen, the victim keeps 70, and only then do the
  // 30 get their new id.
  Subtract(outVictimLoot, outThiefLoot);
  const auto isNothing = [](const RedeemerObject& entry) { return entry.quantity <= 0; };
  // Subtract leaves entries with quantity 0 behind, and the return value depends on outThiefLoot
  // having no such entries.
  std::erase_if(outVictimLoot, isNothing);
  std::erase_if(outThiefLoot, isNothing);
  if (thiefFaction != victim.faction) outThiefLoot = FactionSwapLootRedeems(outThiefLoot);
  return !outThiefLoot.empty();
}

bool LootUtils::CalcStolenLootRedeemsForHarvester(const ContinentContext& context, const EntityData& victim,
                                                  EntityData& thief, Loot& outVictimLoot, Loot& outThiefLoot) {
  // The combat tags are those of the thief fighting this victim, so bonuses against this kind of
  // opponent count towards the capacity.
  const std::int32_t lootSteal = GetLootSteal(context, thief, CombatUtils::GetCombatTags(context, thief, &victim));
  return CalcStolenLootRedeemsForHarvest(context, victim, thief.faction, lootSteal, outVictimLoot, outThiefLoot);
}

// Unlike the other thefts, this one ignores the thief's capacity: the whole list for the thief's
// faction is returned. The pointer refers to the victim's own data, so it must not be used after
// that data changes or goes away.
const LootUtils::Loot* LootUtils::CalcStolenLootRedeemsForNPC(const ContinentContext&, const ObjectData& victim,
                                                              const EntityData& thief) {
  if (!victim.lootData) return nullptr;
  const std::string_view faction = engine::EnumName(thief.faction);
  const Loot* loot = victim.lootData->Find(faction);
  // A victim without any loot data is a normal case and returns above without a log entry; a table
  // that lacks the faction is reported.
  if (!loot) {
    Log::Write("Error: Failed to find faction lootData for npc id={0} attackerFaction={1}", victim.configId, faction);
  }
  return loot;
}

// Entries are matched by `data` alone, whatever their type. Quantities stop at 0: taking 8 from 5
// leaves an entry with 0, which the caller has to erase if it is unwanted.
void LootUtils::Subtract(Loot& input, const Loot& toRemove) {
  for (RedeemerObject& entry : input) {
    for (const RedeemerObject& removed : toRemove) {
      if (removed.data == entry.data) entry.quantity = std::max<std::int64_t>(0, entry.quantity - removed.quantity);
    }
  }
}

LootUtils::Loot LootUtils::FactionSwapLootRedeems(const Loot& redeems) {
  const WorldRulesFacade& rules = WorldRulesFacade::Instance();
  Loot swappedLoot;
  for (const RedeemerObject& entry : redeems) {
    // Only inventory items can have an equivalent. Other types, unknown items and items without a
    // swap id are copied whole.
    const Item* item = entry.type == "inv" ? rules.GetItemConfig(entry.data) : nullptr;
    const std::string_view swappedId =
        item ? item->GetFactionSwap("loot", rules.worldRules->FactionSwapOverride) : std::string_view();
    // A swapped entry is built from type, id and quantity, so its other members, such as `source`,
    // go back to their defaults.
    swappedLoot.push_back(swappedId.empty() ? entry
                                            : RedeemerObject{entry.type, std::string(swappedId), entry.quantity});
  }
  return swappedLoot;
}

// Draws one pattern and goes through its drops. Each drop names a category, and for each faction
// key in that category one candidate is drawn separately, so factions can get different goods but
// the same count. Faulty drops and empty candidate lists are logged and skipped, and the rest
// still gives loot; a missing profile or one without patterns gives an empty table.
LootTable LootUtils::GenerateWorldNPCLoot(std::string_view lootProfileId) {
  const BalanceData* balance = BalanceDataFacade::Instance().balancedata;
  const WorldLootProfiles::LootProfile* profile = balance && balance->world_loot_profiles
                                                      ? balance->world_loot_profiles->lootProfiles.Find(lootProfileId)
                                                      : nullptr;
  if (!profile) {
    Log::Write("Error: Can't find lootProfileId={0}", lootProfileId);
    return {};
  }
  // DrawPattern needs at least one pattern.
  if (profile->patterns.empty()) {
    Log::Write("Error: LootProfile id={0} has no patterns!", lootProfileId);
    return {};
  }
  LootTable loot;
  for (const WorldLootProfiles::LootDrop& drop : DrawPattern(profile->patterns).drops) {
    if (drop.cat.empty()) {
      Log::Write("Error: LootProfile id={0} has drop with missing 'cat' field", lootProfileId);
      continue;
    }
    const auto* category = profile->categories.Find(drop.cat);
    if (!category) {
      Log::Write("Error: LootProfile id={0} category={1} is missing!", lootProfileId, drop.cat);
      continue;
    }
    for (const auto& [key, candidates] : *category) {
      if (candidates.empty()) {
        Log::Write("Error: LootProfile id={0} category={1} faction={2} has no elements!", lootProfileId, drop.cat, key);
        continue;
      }
      // The upper bound is the size, so Range must exclude it; the check above ensures that there
      // is something to draw.
      const RedeemerObject& drawnEntry = candidates[engine::random::Range(0, static_cast<int>(candidates.size()))];
      // The amount comes from the drop, not from the candidate's own quantity.
      loot[key].push_back({drawnEntry.type, drawnEntry.data, drop.count});
    }
  }
  // Several drops can draw the same goods: counts of 2 and 3 become one entry with 5.
  for (auto& [key, list] : loot) list = CoalesceLootRedeems(list, /*includeSource=*/true);
  return loot;
}

// Keeps the order in which the kinds first appear: A 2, B 1, A 3 becomes A 5, B 1. If sources are
// not compared, the merged entry keeps the source of its first part.
LootUtils::Loot LootUtils::CoalesceLootRedeems(const Loot& redeems, bool includeSource) {
  Loot joinedLoot;
  for (const RedeemerObject& entry : redeems) {
    RedeemerObject* sameEntry = engine::FindIf(joinedLoot, [&](const RedeemerObject& other) {
      return other.type == entry.type && other.data == entry.data && (!includeSource || other.source == entry.source);
    });
    if (!sameEntry) {
      // The fourth member is left at its default, so it is lost even for an entry that merges with
      // nothing.
      joinedLoot.push_back({entry.type, entry.data, entry.quantity, {}, entry.source});
    } else {
      sameEntry->quantity += entry.quantity;
    }
  }
  return joinedLoot;
}

// Changes the first match only, so the list must have one entry per type and id. Taking 4 from 10
// leaves 6; taking 10 or more erases the entry, and what exceeds it is ignored.
void LootUtils::RemoveLootFromList(const RedeemerObject& toRemove, Loot& coalescedList) {
  const auto found = std::ranges::find_if(coalescedList, [&](const RedeemerObject& entry) {
    return entry.data == toRemove.data && entry.type == toRemove.type;
  });
  if (found == coalescedList.end()) return;
  if (toRemove.quantity >= found->quantity) {
    coalescedList.erase(found);
  } else {
    found->quantity -= toRemove.quantity;
  }
}

LootUtils::Loot LootUtils::GetDisplableLoot(std::string_view faction, const LootTable* lootData) {
  if (!lootData) return {};
  const Loot* factionLoot = lootData->Find(faction);
  const Loot* hiddenLoot = lootData->Find(RallyUtils::kHiddenLootID);
  const Loot* perParticipant = lootData->Find(RallyUtils::kPerParticipantLootID);
  // Without a hidden list the faction's loot is returned as it is, and the loot per participant is
  // not added. An empty hidden list still counts as present and leads to both being shown.
  if (!hiddenLoot) return factionLoot ? *factionLoot : Loot();
  Loot shownLoot;
  if (factionLoot) Filter(*hiddenLoot, *factionLoot, shownLoot);
  if (perParticipant) Filter(*hiddenLoot, *perParticipant, shownLoot);
  return shownLoot;
}

// Compares ids only, so one hidden entry removes the goods whatever their type or quantity.
// Results are appended, which lets GetDisplableLoot collect two lists in one.
void LootUtils::Filter(const Loot& filter, const Loot& loot, Loot& result) {
  std::ranges::copy_if(loot, std::back_inserter(result), [&](const RedeemerObject& entry) {
    return !engine::Contains(filter, entry.data, &RedeemerObject::data);
  });
}

}  // namespace WorldShared
