/*
 * Finds missing texts by having the rows of the rules ask for them. CheckTexts installs a
 * CheckingLocalizer in place of the usual one and goes through the tables once per faction. The
 * row methods' results are thrown away: what matters is that their requests reach GetString, which
 * reports unknown keys. The faction and location in the localizer are shared state, so they must
 * be set before a row is asked.
 */
#include <set>

#include "client/core/text/Localizer.h"
#include "client/region/windows/BuildingUpgradeBenefits.h"
#include "client/rules/data/BuildingRows.h"
#include "client/rules/data/CommanderRows.h"
#include "client/rules/data/EntityRows.h"
#include "client/rules/data/LocalizerFacade.h"
#include "client/rules/data/ProgressionRows.h"
#include "client/rules/data/UnitRows.h"
#include "client/rules/data/UnlocksConfig.h"
#include "client/rules/data/WorldMapRows.h"
#include "client/rules/Factions.h"
#include "engine/core/Text.h"
#include "tools/content_check/Checks.h"

namespace {

// Stands in for the player's language, and reports texts that rows ask for but that do not exist.
class CheckingLocalizer : public LocalizerFacade::ILocalizer {
 public:
  // Registers this object globally, so rows may be asked for texts only while it exists. The
  // destructor removes the pointer before it would dangle.
  explicit CheckingLocalizer(Report& report) : report_(report) { LocalizerFacade::Init(this); }
  ~CheckingLocalizer() override { LocalizerFacade::Init(nullptr); }

  std::string GetString(std::string_view key) const override {
    // A key passes if it starts with "^", exists as it is, or exists with the faction in capitals
    // at its end. The key "Name" with the faction "abc" is thus also looked up as "Name_ABC".
    const bool exists =
        key.starts_with('^') || HasString(key) || HasString(fmt::format("{}_{}", key, engine::ToUpper(faction)));
    // A missing key is reported once, at the first location that asks for it, even if further rows
    // or the other faction need it too.
    if (!exists && missing_.emplace(key).second) report_.Error("{}: text {} is missing", location, key);
    return {};
  }
  // The values to fill in do not matter here, so all forms of Substitute just look up the key.
  std::string Substitute(std::string_view key, const engine::Json&) const override { return GetString(key); }
  std::string Substitute(std::string_view key, std::string_view, std::string_view) const override {
    return GetString(key);
  }
  std::string Substitute(std::string_view key, std::string_view, std::int32_t) const override { return GetString(key); }
  std::string GetFaction() const override { return faction; }
  // Looks in the loaded language, so the texts must be loaded before the checks run.
  bool HasString(std::string_view key) const override { return Hux::Localizer::HasString(key); }

  std::string faction, location;

 private:
  Report& report_;
  // Mutable because the interface's GetString is const, but has to remember what it reported.
  mutable std::set<std::string, std::less<>> missing_;
};

template <class Row>
void CheckGoods(const char* table, const Table<Row>& rows, CheckingLocalizer& localizer) {
  for (const auto& [id, good] : rows) {
    // Not all row types have a faction. Rows without one are checked in both passes.
    if constexpr (requires { good.faction; }) {
      // Players never see goods of the other faction, but they do see raiders' goods.
      const bool isOther = Factions::IsTehlani(good.faction) || Factions::IsKovant(good.faction);
      if (isOther && good.faction != localizer.faction) continue;
    }
    localizer.location = fmt::format("{}: {}", table, id);
    // Called for the request alone; the localizer notes a missing text.
    good.FlavorName();
    good.FlavorInfo();
  }
}

void CheckCommanders(const WorldRules& world, CheckingLocalizer& localizer) {
  for (const auto& [id, commander] : world.Commanders) {
    localizer.location = "Commanders: " + id;
    commander.GetDisplayClass();
    commander.GetRarityString();
  }
  for (const auto& [id, type] : world.CommanderClasses) {
    localizer.location = "CommanderClasses: " + id;
    // Asks the localizer directly for the name of the stat and for the format of its value.
    for (const std::string& stat : type.displayStats) {
      localizer.GetString(CommanderStatID::GetLocKey(stat));
      localizer.GetString(CommanderStatID::GetFormatLocKey(stat));
    }
  }
  CommanderTalentConfig::AmountCache amounts;
  for (const auto& [id, talent] : world.CommanderTalents) {
    localizer.location = "CommanderTalents: " + id;
    talent.Name();
    talent.Description();
    talent.Headers();
    talent.FormatValue(amounts);
  }
}

void CheckBuildings(const RulesFacade& rules, CheckingLocalizer& localizer, Report& report) {
  for (const BuildingConfig* building : rules.GetBuildingConfigForFactions(localizer.faction)) {
    localizer.location = "BuildingConfigs: " + building->id;
    building->FlavorName();
    building->FlavorInfo();
    building->FlavorInfoAspirational();
    building->FlavorInfoUpgrade();
    // The last level has no next one, so the lookup may fail, and the result is tested before use.
    const BuildingConfig* next = rules.GetBuildingConfig(building->UpgradesTo, /*allowInvalid=*/true);
    // Level 0 is exempt. The error names the next level, because that is the row that lacks a
    // gain.
    if (building->Level > 0 && next && BuildingUpgradeBenefits::GetUpgradeBenefits(*building, *next).empty()) {
      report.Error("BuildingConfigs: {} needs a gain over the previous level, such as one of its Buffs", next->id);
    }
  }
}

void CheckEntities(const Rules& rules, CheckingLocalizer& localizer) {
  for (const auto& [id, entity] : rules.EntityConfigs) {
    // A special power that costs nothing to deploy is on no card, so it needs no texts. One with a
    // cost is still checked.
    const bool isOnNoCard = entity.HasAttribute("SpecialPower") && entity.DeployCost == 0;
    if (isOnNoCard || entity.HasAttribute("Projectile")) continue;
    localizer.location = "EntityConfigs: " + id;
    entity.FlavorName();
    entity.FlavorInfo();
  }
}

}  // namespace

void CheckTexts(const RulesFacade& rules, Report& report) {
  // Must come before the loop, since its constructor installs it for all the rows.
  CheckingLocalizer localizer(report);
  for (const char* faction : {Factions::Tehlani, Factions::Kovant}) {
    localizer.faction = faction;
    CheckGoods("Items", rules.worldRules->Items, localizer);
    CheckGoods("UnitConfigs", rules.rules->UnitConfigs, localizer);
    // Covers the names and descriptions of commanders; CheckCommanders asks for their remaining
    // texts.
    CheckGoods("Commanders", rules.worldRules->Commanders, localizer);
    CheckGoods("DisplayableResources", rules.rules->DisplayableResources, localizer);
    CheckGoods("WorldHarvestables", rules.worldRules->WorldHarvestables, localizer);
    CheckGoods("RedeemerCollection", rules.worldRules->RedeemerCollection, localizer);
    CheckBuildings(rules, localizer, report);
    CheckCommanders(*rules.worldRules, localizer);
    CheckEntities(*rules.rules, localizer);
  }
}
