#include "client/modes-extra/ave/screens/AvECommanderSelectBarView.h"

#include "client/army/commanders/CommanderUtils.h"
#include "client/army/select/CommanderSelectViews.h"
#include "client/fx/FloatingTextManager.h"
#include "client/modes-extra/ave/screens/AvEUIConfig.h"
#include "client/ui/kit/CTAButtonView.h"
#include "client/ui/kit/ScreenRatioManager.h"
#include "client/ui/view/Dispatcher.h"
#include "client/ui/view/GridViewComponent.h"

using ReactiveViewLayer::Dispatcher;
using ReactiveViewLayer::ElementPtr;

void AvECommanderSelectBarView::ComponentDidMount() {
  refGameObject->SetLocalPosition({0, ScreenRatioManager::Instance().Bottom(), 0});
}

ElementPtr AvECommanderSelectBarView::Render() {
  const int card = AvEUIConfig::Instance().CommanderSidebarCardSize;
  const auto& chosen = props->aveState->SelectedCommanderIds;
  auto root = GetComponentRoot();
  auto layout = root->Add(Prefab("AvECommanderSelectBar", "UI/SharedComponents/AvE/AvECommanderSelectBar",
                                 GOP().SetActive(props->isRendering)))
                    ->Add(Bind("Layout"));
  layout->Add(Bind("Title", GOP().SetLabelText("ID_AVE_COMMANDER_SELECT_BAR_TITLE")));
  layout->Add(Bind("Info", GOP().SetLabelText("ID_AVE_COMMANDER_SELECT_BAR_INFO")));
  auto grid = layout->Add(Bind("GridContainer"))
                  ->Add(Element<ReactiveViewLayer::GridViewComponent>(
                      "GridView", {.maxPerLine = 3, .elementWidth = card, .elementHeight = card}));
  for (const std::string& id : chosen) {
    CommanderIconProperties icon;
    icon.commanderInfo.emplace();
    icon.commanderInfo->commanderId = id;
    icon.commanderInfo->health = 1;
    icon.commanderInfo->level = CommanderUtils::GetCommanderLevel(CommanderUtils::GetCommanderData(id).get());
    icon.style = CommanderIconProperties::Style::Square;
    icon.showLevel = true;
    grid->Add(Element<CommanderIconView>(id, std::move(icon)));
  }
  layout->Add(Bind("EditCrewContainer"))
      ->Add(CTAButtonView::OneLineContainerSized(
          "EditButton", {.label1 = "ID_AVE_COMMANDER_SIDEBAR_EDIT_COMMANDERS_BUTTON",
                         .color = CTAButton::StyleColor::Secondary,
                         .onClick = [] { Dispatcher::Dispatch(AvE::ShowCommanderSelect()); }}));
  layout->Add(Bind("ConfirmButtonContainer"))
      ->Add(CTAButtonView::OneLineContainerSized(
          "ConfirmButton", {.label1 = "ID_AVE_JOIN_CONFIRM",
                            .style = chosen.empty() ? CTAButton::Style::Disabled : CTAButton::Style::Active,
                            .onClick = {this, &AvECommanderSelectBarView::OnConfirm}}));
  return root;
}

void AvECommanderSelectBarView::OnConfirm() {
  if (props->aveState->SelectedCommanderIds.empty()) {
    return FloatingTextManager::SpawnTextUI("ID_AVE_NO_VALID_COMMANDERS");
  }
  Dispatcher::Dispatch(AvE::LockInCommanders());
}
