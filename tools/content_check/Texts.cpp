#include <set>

#include "client/core/text/Localizer.h"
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
class Listener : public LocalizerFacade::ILocalizer {
 public:
  explicit Listener(Report& report) : report_(report) { LocalizerFacade::Init(this); }
  ~Listener() override { LocalizerFacade::Init(nullptr); }

  std::string GetString(std::string_view key) const override {
    const bool exists =
        key.starts_with('^') || HasString(key) || HasString(fmt::format("{}_{}", key, engine::ToUpper(faction)));
    if (!exists && missing_.emplace(key).second) report_.Fault("{}: text {} is missing", place, key);
    return {};
  }
  std::string Substitute(std::string_view key, const engine::Json&) const override { return GetString(key); }
  std::string Substitute(std::string_view key, std::string_view, std::string_view) const override {
    return GetString(key);
  }
  std::string Substitute(std::string_view key, std::string_view, std::int32_t) const override { return GetString(key); }
  std::string GetFaction() const override { return faction; }
  bool HasString(std::string_view key) const override { return Hux::Localizer::HasString(key); }

  std::string faction, place;

 private:
  Report& report_;
  mutable std::set<std::string, std::less<>> missing_;
};

template <class Row>
void CheckGoods(const char* table, const Table<Row>& rows, Listener& listener) {
  for (const auto& [id, good] : rows) {
    if constexpr (requires { good.faction; }) {
      // Players never see goods of the other faction, but they do see those of raiders.
      const bool isOther = Factions::IsTehlani(good.faction) || Factions::IsKovant(good.faction);
      if (isOther && good.faction != listener.faction) continue;
    }
    listener.place = fmt::format("{}: {}", table, id);
    good.FlavorName();
    good.FlavorInfo();
  }
}

void CheckCommanders(const WorldRules& world, Listener& listener) {
  for (const auto& [id, commander] : world.Commanders) {
    listener.place = "Commanders: " + id;
    commander.GetDisplayClass();
    commander.GetRarityString();
  }
  for (const auto& [id, type] : world.CommanderClasses) {
    listener.place = "CommanderClasses: " + id;
    for (const std::string& stat : type.displayStats) {
      listener.GetString(CommanderStatID::GetLocKey(stat));
      listener.GetString(CommanderStatID::GetFormatLocKey(stat));
    }
  }
  CommanderTalentConfig::AmountCache amounts;
  for (const auto& [id, talent] : world.CommanderTalents) {
    listener.place = "CommanderTalents: " + id;
    talent.Name();
    talent.Description();
    talent.Headers();
    talent.FormatValue(amounts);
  }
}

void CheckBuildings(const RulesFacade& rules, Listener& listener) {
  for (const BuildingConfig* building : rules.GetBuildingConfigForFactions(listener.faction)) {
    listener.place = "BuildingConfigs: " + building->id;
    building->FlavorName();
    building->FlavorInfo();
    building->FlavorInfoAspirational();
    building->FlavorInfoUpgrade();
  }
}

void CheckEntities(const Rules& rules, Listener& listener) {
  for (const auto& [id, entity] : rules.EntityConfigs) {
    const bool isOnNoCard = entity.HasAttribute("SpecialPower") && entity.DeployCost == 0;
    if (isOnNoCard || entity.HasAttribute("Projectile")) continue;
    listener.place = "EntityConfigs: " + id;
    entity.FlavorName();
    entity.FlavorInfo();
  }
}

}  // namespace

void CheckTexts(const RulesFacade& rules, Report& report) {
  Listener listener(report);
  for (const char* faction : {Factions::Tehlani, Factions::Kovant}) {
    listener.faction = faction;
    CheckGoods("Items", rules.worldRules->Items, listener);
    CheckGoods("UnitConfigs", rules.rules->UnitConfigs, listener);
    CheckGoods("Commanders", rules.worldRules->Commanders, listener);
    CheckGoods("DisplayableResources", rules.rules->DisplayableResources, listener);
    CheckGoods("WorldHarvestables", rules.worldRules->WorldHarvestables, listener);
    CheckGoods("RedeemerCollection", rules.worldRules->RedeemerCollection, listener);
    CheckBuildings(rules, listener);
    CheckCommanders(*rules.worldRules, listener);
    CheckEntities(*rules.rules, listener);
  }
}
