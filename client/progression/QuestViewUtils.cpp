#include "client/progression/QuestViewUtils.h"

#include "client/region/data/LocalBuildingUtils.h"
#include "client/rules/data/RegionRows.h"
#include "client/rules/data/RulesFacade.h"

std::optional<engine::Vector3> QuestViewUtils::GetGiverPosition(std::string_view giverId) {
  const RegionLocatorConfig* own = RulesFacade::Instance().GetRegionLocatorConfigFromUnlockId(giverId);
  return LocalBuildingUtils::GetLocatorPosition(own ? std::string_view(own->id) : giverId);
}
