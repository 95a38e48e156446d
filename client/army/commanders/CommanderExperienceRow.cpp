/*
 * Fills a row with a card for each cost of an upgrade and, if one is given, for a required
 * building. Refresh rebuilds the cards from scratch each time, lays them out and resets the scroll
 * view if there are many. Title and level are set apart from the cards, and their labels may be
 * absent.
 */
#include "client/army/commanders/CommanderExperienceRow.h"

#include "client/core/text/Localizer.h"
#include "client/region/data/LocalBuildingUtils.h"
#include "client/rules/data/BuildingRows.h"
#include "client/ui/items/CostItemFactory.h"
#include "client/ui/kit/UIHelper.h"

REGISTER_CLASS(CommanderExperienceRow, engine::Component);

void CommanderExperienceRow::SetTitle(const std::string& title) {
  if (Type) Type->SetText(title);
}

void CommanderExperienceRow::SetLevel(std::int32_t level) {
  if (Level) Level->SetText(Hux::Localizer::Substitute("ID_LEVEL_DISP_BRIEF", "number", level));
}

void CommanderExperienceRow::Refresh(const std::vector<RedeemerObject>& costs,
                                     const BuildingConfig* requiredBuildingConfig, bool disableResourceFinder) {
  constexpr std::size_t kVisibleCosts = 3;
  HideRequirements(false);
  UIHelper::DestroyChildren(&CostsGrid->Owner());
  for (const RedeemerObject& cost : costs) {
    CostButton* card = CostItemFactory::AddRequirement(CostsGrid->Owner(), cost);
    if (disableResourceFinder) card->DisableFinderButton();
  }
  if (requiredBuildingConfig) AddRequiredBuilding(*requiredBuildingConfig);
  CostsGrid->Reposition();
  // The building takes up a card, too: three costs alone fit, but three costs and a building make
  // 4 > 3, so the view is reset.
  if (costs.size() + (requiredBuildingConfig ? 1 : 0) > kVisibleCosts) {
    CostsScrollView->ResetPosition();
    CostsScrollView->RestrictWithinBounds(true);
  }
}

void CommanderExperienceRow::AddRequiredBuilding(const BuildingConfig& required) {
  CostItemFactory::AddRequirement(CostsGrid->Owner(), required,
                                  LocalBuildingUtils::GetLevelOfType(required.BuildingType))
      ->Owner()
      .SetActive(true);
}
