/*
 * Looks up what the combat loader needs from the rules tables and the developer deck file: units,
 * starting armies, commanders, buildings and talent effects. Commander lookups start from an id or
 * display name and follow references through layouts or talents to entities, buffs and filters.
 * Talent buffs may point to a second buff that holds the actual effect, a step shared by the unit
 * search and the JSON export. Failures take two forms: some lookups log and return a placeholder
 * or empty result, while others throw RecordError, so callers must expect both. No results are
 * cached here.
 */
#include "client/devtools/combat-loader/CombatLoaderUtils.h"

#include <fmt/format.h>

#include <algorithm>
#include <cmath>
#include <stdexcept>

#include "client/army/commanders/ClientCommanderUtils.h"
#include "client/assets/Assets.h"
#include "client/combat/scene/EntityConfigManager.h"
#include "client/rules/army/ObjectFilterUtils.h"
#include "client/rules/data/BalanceDataFacade.h"
#include "client/rules/data/CombatInstanceData.h"
#include "client/rules/data/CombatRows.h"
#include "client/rules/data/CommanderRows.h"
#include "client/rules/data/EntityRows.h"
#include "client/rules/data/GlobalValues.h"
#include "client/rules/data/Rules.h"
#include "client/rules/data/RulesFacade.h"
#include "client/rules/data/WorldRules.h"
#include "client/rules/data/WorldRulesFacade.h"
#include "client/sdk/hub/Hub.h"
#include "client/sdk/rewards/BuffsManager.h"
#include "engine/assets/TextAsset.h"
#include "engine/core/Class.h"
#include "engine/core/Enum.h"
#include "engine/core/Find.h"
#include "engine/core/Log.h"
#include "engine/core/RecordReader.h"
#include "engine/core/Text.h"

using config::CommanderLayoutConfigManager;
using engine::Json;
using Hux::Zentro::Buff;

// Both accessors dereference their table without a check, so the rules must be loaded before any
// function here is used.
static const Rules& BattleRules() { return *RulesFacade::Instance().rules; }
static const WorldRules& ArmyRules() { return *WorldRulesFacade::Instance().worldRules; }

// ---- Decks

// Returns the decks for developers, or none if their file is missing or malformed.
static Json DeployDecks() {
  constexpr const char* kPath = "Baseline/DebugDeployBar";
  const auto* file = Hux::Assets::Load<engine::TextAsset>(kPath);
  // The decks are taken out of the parsed text before the asset is unloaded below.
  const Json decks = file ? engine::ReadJson(file->Text()).value["DeployDecks"] : Json();
  Hux::Assets::Unload(kPath);
  return decks;
}

// Joins the units of all decks whose "Faction" field equals the argument, in file order and with
// repeats kept. GetDeck uses the same field with names such as "Deck2". Units unknown to the
// battle rules are dropped, so the result can be shorter than the deck. Each call loads and parses
// the file again.
CombatLoaderUtils::Names CombatLoaderUtils::GetEntities(std::string_view faction) {
  Names entities;
  const Json decks = DeployDecks();
  for (const Json& deck : decks.Items()) {
    if (deck["Faction"].Text() != faction) continue;
    for (const Json& unit : deck["Units"].Items()) {
      if (const EntityConfig* entity = BattleRules().EntityConfigs.Find(unit.Text())) entities.push_back(entity->id);
    }
  }
  return entities;
}

// Fills deckList with exactly eight cards, or leaves it empty and returns false when the deck has
// no known units.
bool CombatLoaderUtils::GetDeck(int deckNum, Names& deckList) {
  constexpr std::size_t kCards = 8;
  const Names deck = GetEntities(fmt::format("Deck{}", deckNum));
  deckList.clear();
  if (deck.empty()) return false;
  // Clamping the index repeats the last unit in a short deck: a, b, c gives a, b, c, c, c, c, c,
  // c. Units after the eighth are cut off.
  for (std::size_t i = 0; i < kCards; ++i) deckList.push_back(deck[std::min(i, deck.size() - 1)]);
  return true;
}

CombatLoaderUtils::Names CombatLoaderUtils::GetEntityIcons(std::string_view faction) {
  Names icons;
  for (const std::string& id : GetEntities(faction)) {
    const EntitySetupConfig* setup = BattleRules().EntitySetupConfigs.Find(id);
    // An empty entry holds the place of a missing portrait, so that icons keep the same indexes as
    // GetEntities.
    icons.push_back(setup ? setup->PortraitUrl : "");
  }
  return icons;
}

CombatLoaderUtils::Names CombatLoaderUtils::GetEntityCosts(std::string_view faction) {
  Names costs;
  for (const std::string& id : GetEntities(faction)) {
    const EntityConfig* entity =
        BattleRules().EntityConfigs.FindFirst([&](const EntityConfig& row) { return row.id == id; });
    // A unit without a matching row costs 0 rather than being skipped, which keeps costs aligned
    // with GetEntities.
    costs.push_back(engine::NumberToText(entity ? entity->DeployCost : 0));
  }
  return costs;
}

// The faction alone selects the army: the first row of that faction with units wins. commanderId
// only appears in the error message.
std::string CombatLoaderUtils::GetStartingArmy(std::string_view commanderId, std::string_view faction) {
  const auto* army = ArmyRules().StartingArmyConfigs.FindFirst(
      [&](const StartingArmyConfig& row) { return row.faction == faction && !row.units.empty(); });
  if (army) return army->units;
  throw engine::RecordError(fmt::format("no starting army found for faction={} commander={}", faction, commanderId));
}

// ---- Commanders

const CommanderConfig* CombatLoaderUtils::FindCommander(std::string_view name) {
  // Display names need not be unique; the first exact match is taken, and the result is null if
  // there is none.
  return ArmyRules().Commanders.FindFirst([&](const CommanderConfig& row) { return row.FlavorName() == name; });
}

// Returns the display name of the commander's main or defensive building. A failed lookup is
// logged and yields the text "Error", which the popup shows in the label.
std::string CombatLoaderUtils::GetBuilding(std::string_view commanderId, bool main) {
  const CommanderConfig* commander = WorldRulesFacade::Instance().GetCommanderConfig(commanderId);
  if (!commander) {
    engine::log::Error("no CommanderConfig found for={}", commanderId);
    return "Error";
  }
  const auto& layouts = CommanderLayoutConfigManager::Instance()->Data;
  const auto* layout = layouts.Find(commander->combatLayout);
  if (!layout) {
    engine::log::Error("GetBuilding invalid layout={} for id{}", commander->combatLayout, commanderId);
    return "Error";
  }
  std::string name = GetBuilding(*layout, main);
  const auto* extendedLayout = layout->Extends.empty() ? nullptr : layouts.Find(layout->Extends);
  // The commander's own layout takes precedence; the layout it extends is consulted only if the
  // first has no such building. Just one level is followed, so a building defined two levels up is
  // not found.
  if (name.empty() && extendedLayout) name = GetBuilding(*extendedLayout, main);
  if (!name.empty()) return name;
  engine::log::Error("no building found for={} main={}", commander->combatLayout, main ? "True" : "False");
  return "Error";
}

// The first object with the wanted attribute decides. An empty result means the layout has none,
// which the caller uses as the signal to try the extended layout.
std::string CombatLoaderUtils::GetBuilding(const CommanderLayoutConfigManager::ConfigData& layoutData, bool main) {
  try {
    for (const auto& object : layoutData.Objects) {
      const EntityConfig& entity = EntityConfigManager::Instance().GetEntityConfigByName(object.EntityID);
      if (entity.HasAttribute(main ? "MainBuilding" : "PrimaryDefensive")) return entity.FlavorName();
    }
  } catch (const std::out_of_range& error) {
    // Rethrown as RecordError, the type that the other throwing lookups here use.
    throw engine::RecordError(error.what());
  }
  return {};
}

std::string CombatLoaderUtils::GetLocalizedTalentDescriptions(std::string_view commanderId) {
  const CommanderConfig* commander = WorldRulesFacade::Instance().GetCommanderConfig(commanderId);
  std::string all;
  // A missing commander gives an empty list, so the loop is skipped and the result is empty text.
  for (const auto& talent : commander ? commander->talents : std::vector<CommanderConfig::TalentInfo>()) {
    const CommanderTalentConfig* row = ClientCommanderUtils::GetTalentConfig(talent.talentId, 1);
    const std::string description = row ? row->Description() : "";
    // Only rank 1 of each talent is described. Texts containing "TBD" in any case are placeholders
    // and are left out.
    if (!row || engine::ContainsText(engine::ToUpper(description), "TBD")) continue;
    // The separator depends on the text so far, so skipped talents leave no stray comma. Two
    // talents needing levels 1 and 5 give "[ffffff]lvl:1[-] A, [ffffff]lvl:5[-] B".
    all += fmt::format("{}[ffffff]lvl:{}[-] {}", all.empty() ? "" : ", ", row->reqCmdrLvl, description);
  }
  return all;
}

// Collects every row that shares the talent id. The pointers refer into the rules table and are
// valid only while it stays unchanged.
std::vector<const CommanderTalentConfig*> CombatLoaderUtils::getTalentConfigs(std::string_view id) {
  std::vector<const CommanderTalentConfig*> ranks;
  for (const auto& [key, row] : ArmyRules().CommanderTalents) {
    if (row.talentId == id) ranks.push_back(&row);
  }
  return ranks;
}

// Null means that either the buff or the manager itself is not available.
static const Buff* FindBuff(std::string_view id) {
  const auto* buffs = Hux::Zentro::Hub::Find<Hux::Zentro::BuffsManager>();
  return buffs ? buffs->GetBuffDetails(id) : nullptr;
}

// A world buff is a wrapper: its "type" parameter holds the id of the buff with the actual effect.
static bool IsWorldBuff(const Buff& buff) { return buff.buffType == "world"; }

// Lists the units that the commander's talents affect, looking at all ranks whatever the
// commander's level.
CombatLoaderUtils::Names CombatLoaderUtils::GetEntitiesForCommander(std::string_view commanderId) {
  Names entities;
  const auto add = [&](const CommanderTalentConfig::BuffInfo& info) {
    const Buff* buff = FindBuff(info.buffId);
    if (buff && IsWorldBuff(*buff)) buff = FindBuff(buff->GetParamValue("type"));
    const auto* filter = buff ? BattleRules().ObjectFilterConfigs.Find(buff->GetParamValue("objectFilter")) : nullptr;
    // A filter that names no entities is skipped, so only talents aimed at particular units add to
    // the list.
    if (!filter || filter->HasEntityName.empty()) return;
    for (const auto& [name, entity] : BattleRules().EntityConfigs) {
      // Several ranks or talents may affect the same unit; it is listed once, and the filter is
      // not evaluated for it again.
      const bool isNew = !engine::Contains(entities, name);
      if (isNew && ObjectFilterUtils::Evaluate(*filter, name)) entities.push_back(name);
    }
  };
  const CommanderConfig* commander = ArmyRules().Commanders.Find(commanderId);
  for (const auto& talent : commander ? commander->talents : std::vector<CommanderConfig::TalentInfo>()) {
    for (const CommanderTalentConfig* rank : getTalentConfigs(talent.talentId)) std::ranges::for_each(rank->buffs, add);
  }
  return entities;
}

// ---- Buffs

static std::string_view NameOf(const Buff& buff) {
  switch (buff.valueType) {
    case Buff::ValueType::Percent: return "pct";
    case Buff::ValueType::String: return "str";
    case Buff::ValueType::Absolute: return "abs";
    case Buff::ValueType::Unknown: break;
  }
  // Without a default case, an enumerator that the switch doesn't handle ends here as well.
  throw engine::RecordError(
      fmt::format("talentBuff buffId:{} valueType:{} hot handled", buff.id, engine::EnumName(buff.valueType)));
}

// Returns null for a buff that has no effect in battles.
static Json BuffToJson(const CommanderTalentConfig::BuffInfo& info) {
  const Buff* buff = FindBuff(info.buffId);
  if (!buff)
    throw engine::RecordError(fmt::format("talentBuff not found with buffId:{}", std::string_view(info.buffId)));
  if (IsWorldBuff(*buff) && !engine::ContainsText(buff->GetParamValue("tags"), "combatBuff")) return {};
  const std::string_view effectId = buff->GetParamValue("type");
  const Buff* effect = IsWorldBuff(*buff) ? FindBuff(effectId) : buff;
  if (!effect) engine::log::Error("No buff found with id={} in={}", effectId, buff->id);
  // If the effect is missing, the record is still produced, with null parameters and a value of 0.
  const auto paramOf = [effect](const char* name) { return effect ? Json(effect->GetParamValue(name)) : Json(); };
  // The fraction is cut off before multiplying: amount 2, value 7.9 and quantity 3 give 2 * 7 * 3
  // = 42, not 47.
  const int value = effect ? info.amount * static_cast<int>(std::trunc(effect->value)) * effect->quantity : 0;
  // Type, value and filter describe the effect, while ValueStr and ValueType come from the outer
  // buff, which may be the world buff around it.
  return Json::Table({{"Type", paramOf("type")},
                      {"Value", value},
                      {"ValueStr", buff->valueStr},
                      {"ValueType", NameOf(*buff)},
                      {"ObjectFilter", paramOf("objectFilter")}});
}

// Builds the JSON list of battle buffs for a commander. An unknown commander is logged and gives
// an empty list, but an unknown buff id or value type throws.
std::string CombatLoaderUtils::GetBuffs(std::string_view commanderId, int commanderLevel, int maxRank) {
  Json buffs = Json::List();
  const CommanderConfig* commander = WorldRulesFacade::Instance().GetCommanderConfig(commanderId);
  if (!commander) engine::log::Error("no commander found with id={}", commanderId);
  for (const auto& talent : commander ? commander->talents : std::vector<CommanderConfig::TalentInfo>()) {
    const CommanderTalentConfig* row = nullptr;
    // Takes the highest existing rank up to maxRank: with maxRank 3 and rows for ranks 1 and 2, it
    // tries 3, then stops at 2. A maxRank of 0 finds nothing.
    for (int rank = maxRank; rank > 0 && !row; --rank)
      row = ClientCommanderUtils::GetTalentConfig(talent.talentId, rank);
    // The level is checked for that rank alone; if it is too high for the commander, the talent
    // adds nothing and lower ranks are not tried.
    if (!row || row->reqCmdrLvl > commanderLevel) continue;
    for (const auto& info : row->buffs) {
      // Must come before BuffToJson, which throws when it can't find a buff for the id.
      if (std::string_view(info.buffId).empty()) continue;
      if (const Json record = BuffToJson(info); !record.IsNull()) buffs.Append(record);
    }
  }
  const std::string& filter = BalanceDataFacade::Instance().global_values().CommanderLevelObjectFilter;
  // The commander's level itself acts as one more buff, with the level as an absolute value, on
  // the units matching this filter. An empty filter turns it off.
  if (commander && !filter.empty()) {
    buffs.Append(
        engine::WriteRecord(CombatInstanceData::Player::BuffData{"LevelBuff", commanderLevel, "", "abs", filter}));
  }
  const std::string text = buffs.ToText();
  engine::log::Info("buffs: {}", text);
  return text;
}
