/*
 * Opens the base defense popup from the gate's building window and builds its content from the
 * store's state. The info view receives the whole state, the army view only the commander at the
 * gate.
 */
#include "client/combat/reports/defense/BaseDefenseControllerView.h"

#include "client/combat/reports/defense/BaseDefenseViews.h"
#include "client/region/BuildingWindow.h"
#include "client/region/data/LocalBuildingUtils.h"
#include "client/rules/data/BuildingRows.h"
#include "client/ui/kit/ReactPopup.h"

// The building passed to the callback is ignored, because Open looks up the gate itself.
static const BuildingWindow gate(BuildingConfig::GATE, GameElement::GATE,
                                 [](const std::shared_ptr<BuildingData>&) { BaseDefenseControllerView::Open(); });

void BaseDefenseControllerView::Open() {
  const auto building = LocalBuildingUtils::GetLowestLevelBuildingOfClass(BuildingConfig::GATE);
  // Without a gate there is neither a name nor a building for the popup, so nothing opens.
  if (!building) return;
  ReactPopup::Open<BaseDefenseControllerView>(LocalBuildingUtils::GetFlavorName(*building), "",
                                              HUDVisibilityFlags::Minimal, HUDCurrencyFlags::Minimal, {}, building);
}

ReactiveViewLayer::ElementPtr BaseDefenseControllerView::Render() {
  const auto state = BaseDefense::BaseDefenseStore::Instance().GetState();
  auto root = GetComponentRoot();
  auto layout = root->Add(Prefab("Layout", "UI/SharedComponents/BaseDefense/BaseDefenseLayoutWidget"));
  // The layout has been added by now, so the popup shows its frame with empty containers.
  if (!state->GateBuilding) return root;  // the map has not been loaded yet
  BaseDefenseInfoProperties info;
  info.defenseState = state;
  layout->Add(Bind("InfoContainer"))->Add(Element<BaseDefenseInfoView>("BaseDefenseInfoView", std::move(info)));
  BaseDefenseArmyProperties army;
  army.commanderData = state->GateCommander;
  layout->Add(Bind("ArmyContainer"))->Add(Element<BaseDefenseArmyView>("BaseDefenseArmyView", std::move(army)));
  return root;
}
