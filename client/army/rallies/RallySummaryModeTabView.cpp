/*
 * Draws one tab from its properties and turns a click into a SetRallySummaryMode action, keeping
 * no selection of its own, so isSelected has to come back in through the properties.
 */
#include "client/army/rallies/RallySummaryModeTabView.h"

#include "client/fx/AudioClick.h"
#include "client/ui/view/Dispatcher.h"
#include "engine/core/Enum.h"
#include "engine/core/Text.h"

ReactiveViewLayer::ElementPtr RallySummaryModeTabView::Render() {
  auto root = GetComponentRoot();
  auto tab = root->Add(Prefab("RallySummaryModeTabView", "UI/SharedComponents/Chat/ChatModeTab",
                              GOP().SetOnClick(this, &RallySummaryModeTabView::OnClicked)));
  tab->Add(Bind("SelectionIndicator", GOP().SetActive(props->isSelected)));
  // The text key is built from the enumerator's name: Base gives ID_RALLY_SUMMARY_TAB_BASE.
  // Renaming an enumerator therefore changes the key.
  tab->Add(
      Bind("NameLabel", GOP().SetLabelText("ID_RALLY_SUMMARY_TAB_" + engine::ToUpper(engine::EnumName(props->mode)))));
  // The prefab is the one for chat tabs, so its badge is hidden and its count cleared.
  tab->Add(Bind("BadgeIcon", GOP().SetActive(false)));
  tab->Add(Bind("BadgeCount", GOP().SetLabelText("")));
  return root;
}

void RallySummaryModeTabView::OnClicked() {
  AudioClick::Play();
  ReactiveViewLayer::Dispatcher::Dispatch(SetRallySummaryMode{props->mode});
}
