/*
 * Derives values from a building's row: its localized texts, its split recipes and footprint, and
 * the kind of price for finishing its work at once. The texts are looked up on each call, by a key
 * made of a stem and BuildingType. OnRead stores its results in the row instead, so it has to run
 * again if UnlockOptions or Footprint change.
 */
#include "client/rules/data/BuildingRows.h"

#include <algorithm>

#include "client/core/data/StringUtil.h"
#include "client/rules/data/BalanceSections.h"
#include "client/rules/data/LocalizerFacade.h"
#include "engine/core/Find.h"

namespace {

std::string BuildingText(std::string_view stem, const BuildingConfig& config) {
  return LocalizerFacade::GetString(fmt::format("{}{}", stem, std::string_view(config.BuildingType)));
}

}  // namespace

std::string BuildingConfig::FlavorName() const { return BuildingText("ID_BASE_", *this); }
std::string BuildingConfig::FlavorInfo() const { return BuildingText("ID_INFO_BASE_", *this); }
std::string BuildingConfig::FlavorInfoAspirational() const { return BuildingText("ID_INFO_ASPIRATIONAL_BASE_", *this); }
std::string BuildingConfig::FlavorInfoUpgrade() const { return BuildingText("ID_UPGRADE_BASE_", *this); }

void BuildingConfig::OnRead() {
  craftables_ = Hux::StringUtil::Split(UnlockOptions, '|');
  // Drops the value of an earlier read, since a footprint without exactly one '|' sets none: "3|2"
  // is parsed, "" and "3|2|1" are not.
  boundingFootprint_.reset();
  if (std::ranges::count(std::string_view(Footprint), '|') == 1) boundingFootprint_ = RegionPos(Footprint);
}

RushCost::RushCostType BuildingConfig::BuildingRushCostType(const BuildingConfig& config) {
  using RushCost::RushCostType;
  static const std::unordered_map<std::string_view, RushCostType> types = {
      {COMMONS, RushCostType::Building},      {STORAGE, RushCostType::Building},
      {HOSPITAL, RushCostType::Building},     {HOUSING, RushCostType::Building},
      {TRAINING, RushCostType::Building},     {GATE, RushCostType::Gate},
      {CRAFTING, RushCostType::Crafting},     {TECH, RushCostType::LearningTech},
      {HARVESTER, RushCostType::Harvesting},  {ORDER, RushCostType::BoatTech},
      {TECH_ORDER, RushCostType::RitualTech}, {COMMANDER, RushCostType::CommanderRecovery}};
  // A class that is not in the table, such as BUFF_ACTIVATOR, gets Default.
  const RushCostType* type = engine::FindByKey(types, config.BuildingClass);
  return type ? *type : RushCostType::Default;
}
