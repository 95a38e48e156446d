/*
 * Describes an item by searching the rule tables twice: once for the kinds of costs that name it,
 * and once for the places that yield it. Both searches collect localized names, which
 * DescribePurpose joins into one text. Nothing is cached, so each call for a describable item
 * walks the tables again.
 */
#include "client/ui/items/GoodPurpose.h"

#include <algorithm>
#include <vector>

#include "client/core/text/Listed.h"
#include "client/core/text/Localizer.h"
#include "client/rules/data/BuildingRows.h"
#include "client/rules/data/CommanderRows.h"
#include "client/rules/data/CraftRows.h"
#include "client/rules/data/RulesFacade.h"
#include "client/rules/data/UnitRows.h"
#include "client/rules/data/WorldRulesFacade.h"
#include "client/rules/data/WorldRulesIndexer.h"
#include "client/session/LocalPlayerUtils.h"

using Hux::Localizer;
using Names = std::vector<std::string>;

static void AddText(Names& to, bool isTrue, const char* text) {
  if (isTrue) to.push_back(Localizer::GetString(text));
}

static Names UsesOf(const Item& item) {
  // Compares only the data of a cost with the item's id and ignores its type and quantity.
  const auto needs = [&item](const std::vector<RedeemerObject>& costs) {
    return std::ranges::find(costs, item.id, &RedeemerObject::data) != costs.end();
  };
  // `costs` is a pointer to a member, so the same search serves tables with different row types.
  const auto anyNeeds = [&needs](const auto& table, auto costs) {
    for (const auto& [id, row] : table) {
      if (needs(row.*costs)) return true;
    }
    return false;
  };
  const RulesFacade& all = RulesFacade::Instance();
  const Rules& rules = *all.rules;
  const WorldRules& world = *all.worldRules;
  const auto buildings = all.GetBuildingConfigForFactions(LocalPlayerUtils::Faction());
  Names uses;
  AddText(uses, std::ranges::any_of(buildings, [&](const auto* row) { return needs(row->spends); }),
          "ID_GOOD_FOR_BUILDINGS");
  AddText(uses, anyNeeds(rules.CraftRecipes, &CraftRecipe::craftReqs), "ID_GOOD_FOR_CRAFTS");
  AddText(uses,
          anyNeeds(rules.UnitRankConfigs, &UnitRankConfig::upgradeCosts) ||
              anyNeeds(rules.UnitTrainingConfigs, &UnitTrainingConfig::upgradeCosts),
          "ID_GOOD_FOR_TROOPS");
  AddText(uses,
          anyNeeds(world.CommanderRanks, &CommanderRankConfig::costData) ||
              anyNeeds(world.CommanderTraining, &CommanderTrainingConfig::costData),
          "ID_GOOD_FOR_COMMANDERS");
  return uses;
}

static Names SourcesOf(const Item& item) {
  const RulesFacade& all = RulesFacade::Instance();
  const std::string& faction = LocalPlayerUtils::Faction();
  Names sources;
  // Harvest sources come before craft sources. Names are compared as the player reads them, so two
  // configs that share a name, or one building found in both lists, give a single entry.
  for (const auto* makers :
       {&all.GetItemHarvestSources(item.id, faction), &all.GetItemCraftSources(item.id, faction)}) {
    for (const BuildingConfig* maker : *makers) {
      std::string name = maker->FlavorName();
      if (std::ranges::find(sources, name) == sources.end()) sources.push_back(std::move(name));
    }
  }
  const WorldRulesIndexer& map = *WorldRulesFacade::Instance().worldRulesIndexer;
  AddText(sources, map.worldHarvestableItemIds.contains(item.id), "ID_GOOD_FROM_MAP");
  AddText(sources, map.worldNPCItemIds.contains(item.id), "ID_GOOD_FROM_CAMPS");
  return sources;
}

std::string DescribePurpose(const Item& item) {
  using enum Item::ItemType;
  // Other types leave before any table is searched.
  if (item.type != RawMaterial && item.type != Processed && item.type != Weaponry) return {};
  const Names uses = UsesOf(item);
  Names sources = SourcesOf(item);
  // The store is named only if the searches found nothing, so the list of sources in the text is
  // not empty. The argument is evaluated before the call adds to the list.
  AddText(sources, sources.empty(), "ID_GOOD_FROM_STORE");
  if (uses.empty()) return {};
  return Localizer::Substitute("ID_GOOD_PURPOSE", {{"uses", Hux::Listed(uses)}, {"sources", Hux::Listed(sources)}});
}
