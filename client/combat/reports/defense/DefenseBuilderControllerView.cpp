/*
 * Shows the shared defender layout in a popup and turns a click on its save button into a
 * SaveDefense action.
 */
#include "client/combat/reports/defense/DefenseBuilderControllerView.h"

#include "client/combat/reports/defense/BaseDefenseActions.h"
#include "client/combat/reports/defense/DefenseBuilder.h"

void DefenseBuilderControllerView::Open() { DefenseBuilder::Open<DefenseBuilderControllerView>(); }

ReactiveViewLayer::ElementPtr DefenseBuilderControllerView::Render() {
  auto root = GetComponentRoot();
  root->Add(DefenseBuilder::Layout("ID_UI_DEFENSE_BUILDER_STATS", "ID_UI_SAVE_DEFENSE",
                                   {this, &DefenseBuilderControllerView::OnSave}));
  return root;
}

// Sends the selection unchecked, even if empty; BaseDefenseStore validates it and closes the popup
// on success.
void DefenseBuilderControllerView::OnSave() {
  ReactiveViewLayer::Dispatcher::Dispatch(
      BaseDefense::SaveDefense{armySelect->selectedCommanderId, armySelect->selectedDeckId});
}
