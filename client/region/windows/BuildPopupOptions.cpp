// Which buildings the build menu offers, and in which order.
#include "client/region/data/BaseData.h"
#include "client/region/windows/BuildPopup.h"
#include "client/rules/data/BuildingRows.h"
#include "client/rules/data/RulesFacade.h"
#include "client/session/FeatureKillManager.h"
#include "client/session/LocalPlayerUtils.h"

void BuildPopup::removeUnwantedBuildOptions(std::vector<const BuildingConfig*>& buildOptions) {
  const std::string& baseId = LocalPlayerUtils::HomeBase()->baseId;
  std::erase_if(buildOptions, [&](const BuildingConfig* config) {
    using enum LocalPlayerUtils::BuildCheck;
    if (config->BuildOption < 1 || FeatureKillManager::IsFeatureHidden(*config)) return true;
    const auto check = LocalPlayerUtils::CanBuildBuilding(baseId, config->id);
    return check == NoConfig || check == AtBuildingLimit;
  });
}

// Required buildings with their levels, or required goods with their amounts.
using Needs = std::vector<std::pair<std::string_view, std::int64_t>>;

static Needs BuildingsFor(const BuildingConfig& config) {
  Needs needs;
  for (std::size_t i = 0; i < config.RequiredBuildingType.size(); ++i) {
    needs.emplace_back(config.RequiredBuildingType[i], config.RequiredBuildingLevel.at(i));
  }
  return needs;
}

static Needs CostsOf(const BuildingConfig& config) {
  Needs needs;
  for (const RedeemerObject& cost : config.spends) needs.emplace_back(cost.data, cost.quantity);
  return needs;
}

// Compares two buildings by their needs. A building without needs comes first. Otherwise, the first need that both
// share in different amounts decides: the smaller amount comes first.
static int Compare(const Needs& needs1, const Needs& needs2) {
  if (needs1.empty() != needs2.empty()) return needs1.empty() ? -1 : 1;
  for (const auto& [what1, amount1] : needs1) {
    for (const auto& [what2, amount2] : needs2) {
      if (what1 == what2 && amount1 != amount2) return amount1 < amount2 ? -1 : 1;
    }
  }
  return 0;
}

int BuildPopup::UnlockStatusSort(const BuildingConfig& b1, const BuildingConfig& b2) {
  if (&b1 == &b2) return 0;
  if (const int order = Compare(BuildingsFor(b1), BuildingsFor(b2))) return order;
  if (const int order = Compare(CostsOf(b1), CostsOf(b2))) return order;
  const std::string_view type1 = b1.BuildingType, type2 = b2.BuildingType;
  const std::string_view first1 = type1.substr(0, 1), first2 = type2.substr(0, 1);
  return (first1 > first2) - (first1 < first2);
}

// An insertion sort, because std::sort requires a transitive order, which UnlockStatusSort is not.
std::vector<const BuildingConfig*> BuildPopup::GetBuildOptions() {
  auto options = RulesFacade::Instance().GetBuildingConfigForFactions(LocalPlayerUtils::Faction());
  removeUnwantedBuildOptions(options);
  for (auto next = options.begin(); next != options.end(); ++next) {
    for (auto at = next; at != options.begin() && UnlockStatusSort(**at, **(at - 1)) < 0; --at) {
      std::iter_swap(at, at - 1);
    }
  }
  return options;
}
