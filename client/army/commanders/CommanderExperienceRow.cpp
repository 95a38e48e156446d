#include "client/army/commanders/CommanderExperienceRow.h"

#include "client/region/data/BuildingData.h"
#include "client/region/data/LocalBuildingUtils.h"
#include "client/rules/data/BuildingRows.h"
#include "client/ui/items/CostItemFactory.h"
#include "client/ui/items/LocalItemUtils.h"
#include "client/ui/kit/StyleGuide.h"
#include "client/ui/kit/UIHelper.h"
#include "client/ui/text/Localizer.h"

REGISTER_CLASS(CommanderExperienceRow, engine::Component);

void CommanderExperienceRow::SetTitle(const std::string& title) {
  if (Type) Type->SetText(title);
}

void CommanderExperienceRow::SetLevel(std::int32_t level) {
  if (Level) Level->SetText(Hux::Localizer::Substitute("ID_LEVEL_DISP_BRIEF", "number", level));
}

void CommanderExperienceRow::Refresh(const std::vector<RedeemerObject>& costs,
                                     const BuildingConfig* requiredBuildingConfig, bool disableResourceFinder) {
  constexpr std::size_t kInView = 3;
  HideRequirements(false);
  UIHelper::DestroyChildren(&CostsGrid->Owner());
  for (const RedeemerObject& cost : costs) {
    CostButton::InitData data;
    data.redeemerObject = cost;
    data.number = LocalItemUtils::GetItemCount(cost.data);
    data.denominator = static_cast<std::int32_t>(cost.quantity);
    data.labelStyle = CostButton::LabelStyle::Requirement;
    CostButton* card = CostItemFactory::AddCostItem(CostsGrid->Owner(), data, true);
    if (disableResourceFinder) card->DisableFinderButton();
  }
  if (requiredBuildingConfig) AddBuilding(*requiredBuildingConfig);
  CostsGrid->Reposition();
  if (costs.size() + (requiredBuildingConfig ? 1 : 0) > kInView) {
    CostsScrollView->ResetPosition();
    CostsScrollView->RestrictWithinBounds(true);
  }
}

void CommanderExperienceRow::AddBuilding(const BuildingConfig& required) {
  const auto building = LocalBuildingUtils::GetHighestLevelBuildingOfType(required.BuildingType);
  const std::int32_t have = building ? building->level : 0;
  const bool isReached = have >= required.Level;
  CostButton::InitData data;
  data.buildingConfig = &required;
  data.labelStyle = CostButton::LabelStyle::Custom;
  data.customLabelOverride = isReached
                                 ? Hux::Localizer::GetString("ID_READY")
                                 : Hux::Localizer::Substitute("ID_LEVEL_DISP_FULL", "number", required.Level);
  data.customColorOverride = isReached ? StyleGuide::green() : StyleGuide::red();
  CostButton* card = CostItemFactory::AddCostItem(CostsGrid->Owner(), data, true);
  card->SetLevelIndicator(have, required.Level);
  card->Owner().SetActive(true);
}
