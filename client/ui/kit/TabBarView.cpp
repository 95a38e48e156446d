/*
 * Draws a row of tabs with the selected tab's content beside the grid. A click stores the new
 * index in the state, which Render reads to choose indicator and content.
 */
#include "client/ui/kit/TabBarView.h"

#include "client/fx/AudioClick.h"
#include "client/ui/view/GridViewComponent.h"

using ReactiveViewLayer::ElementPtr;

ElementPtr TabBarView::Render() {
  auto root = GetComponentRoot();
  auto grid = root->Add(
      Element<ReactiveViewLayer::GridViewComponent>("Grid", {.elementWidth = props->tabWidth, .elementHeight = 1}));
  for (int index = 0; const auto& tab : props->tabs) {
    const bool isSelected = index == state->selectedTabIndex;
    // `index++` must stay in this statement: after isSelected is computed, and before the
    // `continue` below could skip it.
    auto button = grid->Add(
        Prefab(tab.text, "UI/SharedComponents/Chat/ChatModeTab",
               GOP().SetWidgetWidth(props->tabWidth).SetOnClick(this, &TabBarView::HandleTabSelected, index++)));
    button->Add(Bind("SelectionIndicator", GOP().SetActive(isSelected)));
    button->Add(Bind("NameLabel", GOP().SetLabelText(tab.text)));
    if (!isSelected || !tab.renderContent) continue;
    // A tab may return null to show nothing.
    if (ElementPtr content = tab.renderContent()) root->Add(std::move(content));
  }
  return root;
}

void TabBarView::HandleTabSelected(int tabIndex) {
  AudioClick::Play();
  SetState({tabIndex});
  // Runs after the state is set, also when the tab was already selected.
  if (props->callback) props->callback(tabIndex);
}
