/*
 * Adds a label from a shared template as a child of a card and writes the good's name into it, so
 * a second call on the same card adds a second label. A building's name wins over that of a
 * displayable good, and the redeemer's data is looked up last.
 */
#include "client/ui/items/GoodName.h"

#include "client/core/runtime/Util.h"
#include "client/rules/data/BuildingRows.h"
#include "client/rules/data/DisplayableGood.h"
#include "client/rules/data/RulesFacade.h"
#include "client/ui/items/CostButton.h"
#include "client/ui/widgets/UIUtils.h"
#include "engine/assets/Resources.h"

static std::string NameOf(const CostButton::InitData& good) {
  if (good.buildingConfig) return good.buildingConfig->FlavorName();
  if (good.displayableGood) return good.displayableGood->FlavorName();
  return good.redeemerObject
             ? RulesFacade::Instance().GetDisplayableGoodById(good.redeemerObject->data, {})->FlavorName()
             : "";
}

void ShowGoodName(CostButton& good) {
  const auto& labelTemplate = engine::resources::LoadTemplate("UI/SharedComponents/UI01/CostItem/GoodName");
  if (!labelTemplate) return;
  Hux::UIUtils::SetLabelContents(Hux::Util::AddChild(&good.Owner(), labelTemplate), "Name", NameOf(good.initData()));
}
