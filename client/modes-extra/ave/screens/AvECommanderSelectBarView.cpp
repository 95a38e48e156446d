/*
 * Draws the bar with the commanders picked for a run and offers two ways on: edit the crew or lock
 * it in. The picks are read from the store state in the props, and the bar keeps no copy. Neither
 * button changes the picks here; both work by dispatching an action.
 */
#include "client/modes-extra/ave/screens/AvECommanderSelectBarView.h"

#include "client/fx/FloatingTextManager.h"
#include "client/modes-extra/ave/hud/AvEHUDCommanderSidebarView.h"
#include "client/modes-extra/ave/screens/AvEUIConfig.h"
#include "client/ui/kit/CTAButtonView.h"
#include "client/ui/kit/ScreenRatioManager.h"
#include "client/ui/view/Dispatcher.h"
#include "client/ui/view/GridViewComponent.h"

using ReactiveViewLayer::Dispatcher;
using ReactiveViewLayer::ElementPtr;

// Sets an absolute position, so running it again after each update moves the bar to the current
// bottom edge and never adds up offsets.
void AvECommanderSelectBarView::ComponentDidMount() {
  refGameObject->SetLocalPosition({0, ScreenRatioManager::Instance().Bottom(), 0});
}

ElementPtr AvECommanderSelectBarView::Render() {
  const int card = AvEUIConfig::Instance().CommanderSidebarCardSize;
  const auto& commanderIds = props->aveState->SelectedCommanderIds;
  auto root = GetComponentRoot();
  // With isRendering false the elements are still built, but the prefab is inactive.
  auto layout = root->Add(Prefab("AvECommanderSelectBar", "UI/SharedComponents/AvE/AvECommanderSelectBar",
                                 GOP().SetActive(props->isRendering)))
                    ->Add(Bind("Layout"));
  layout->Add(Bind("Title", GOP().SetLabelText("ID_AVE_COMMANDER_SELECT_BAR_TITLE")));
  layout->Add(Bind("Info", GOP().SetLabelText("ID_AVE_COMMANDER_SELECT_BAR_INFO")));
  // Cards are square and wrap after three: five commanders give a line of three and a line of two.
  auto grid = layout->Add(Bind("GridContainer"))
                  ->Add(Element<ReactiveViewLayer::GridViewComponent>(
                      "GridView", {.maxPerLine = 3, .elementWidth = card, .elementHeight = card}));
  for (const std::string& id : commanderIds) grid->Add(AvEHUDCommanderSidebarView::IconOf(id, 1));
  layout->Add(Bind("EditCrewContainer"))
      ->Add(CTAButtonView::OneLineContainerSized(
          "EditButton", {.label1 = "ID_AVE_COMMANDER_SIDEBAR_EDIT_COMMANDERS_BUTTON",
                         .onClick = [] { Dispatcher::Dispatch(AvE::ShowCommanderSelect()); }}));
  // The click handler is bound in the disabled style as well, so OnConfirm tests the list again
  // and tells the player why nothing happens.
  layout->Add(Bind("ConfirmButtonContainer"))
      ->Add(CTAButtonView::OneLineContainerSized(
          "ConfirmButton", {.label1 = "ID_AVE_JOIN_CONFIRM",
                            .style = commanderIds.empty() ? CTAButton::Style::Disabled : CTAButton::Style::Active,
                            .onClick = {this, &AvECommanderSelectBarView::OnConfirm}}));
  return root;
}

void AvECommanderSelectBarView::OnConfirm() {
  if (props->aveState->SelectedCommanderIds.empty()) {
    return FloatingTextManager::SpawnTextUI("ID_AVE_NO_VALID_COMMANDERS");
  }
  Dispatcher::Dispatch(AvE::LockInCommanders());
}
