/*
 * Builds the column of commander icons at the right edge of the HUD. Render creates a single grid
 * and, depending on the preview flag, fills it from the run's commanders or from the ids selected
 * so far. It then hangs the grid into the container that belongs to that mode. Both modes draw
 * their icons through IconOf.
 */
#include "client/modes-extra/ave/hud/AvEHUDCommanderSidebarView.h"

#include "client/army/commanders/CommanderUtils.h"
#include "client/army/select/CommanderSelectViews.h"
#include "client/modes-extra/ave/data/AvEActions.h"
#include "client/modes-extra/ave/screens/AvEUIConfig.h"
#include "client/rules/data/CommanderData.h"
#include "client/ui/kit/CTAButtonView.h"
#include "client/ui/view/Dispatcher.h"
#include "client/ui/view/GridViewComponent.h"

using ReactiveViewLayer::ElementPtr;

// The commander id doubles as the element's name, so an id should occur only once in a grid. The
// level comes from the commander's own data, whereas health is passed in because it depends on the
// run.
ElementPtr AvEHUDCommanderSidebarView::IconOf(const std::string& commanderId, float health) {
  CommanderIconProperties icon;
  icon.commanderInfo.emplace();
  icon.commanderInfo->commanderId = commanderId;
  icon.commanderInfo->health = health;
  icon.commanderInfo->level = CommanderUtils::GetCommanderLevel(CommanderUtils::GetCommanderData(commanderId).get());
  icon.style = CommanderIconProperties::Style::Square;
  icon.showLevel = true;
  return ReactiveViewLayer::ViewContext::Element<CommanderIconView>(commanderId, std::move(icon));
}

ElementPtr AvEHUDCommanderSidebarView::Render() {
  const AvEUIConfig& config = AvEUIConfig::Instance();
  const auto grid = Element<ReactiveViewLayer::GridViewComponent>(
      "GridView", {.maxPerLine = 1, .elementHeight = config.CommanderSidebarCardSize});
  auto root = GetComponentRoot();
  auto bar = root->Add(Prefab(
      "AvECommanderSidebarWidget", "UI/SharedComponents/AvE/AvECommanderSidebarWidget",
      GOP().SetLocalPosition({screen->RightWithSafeZone(),
                              screen->Top() + static_cast<float>(config.HUDCommanderSidebarViewHeightOffset), 0})));
  // Bound in both modes, because outside the preview this call is what hides the prefab's preview
  // part.
  auto preview = bar->Add(Bind("PreviewState", GOP().SetActive(props->isPreviewMode)));
  if (!props->isPreviewMode) {
    for (const auto& [id, commander] : props->commanders) grid->Add(IconOf(id, commander.commanderHealth));
    bar->Add(Bind("GridContainer"))->Add(grid);
    return root;
  }
  CTAButtonProperties change;
  change.label1 = "ID_AVE_COMMANDER_SIDEBAR_EDIT_COMMANDERS_BUTTON";
  change.color = CTAButton::StyleColor::Secondary;
  change.useContainerBounds = true;
  change.onClick = [] { ReactiveViewLayer::Dispatcher::Dispatch(AvE::ShowCommanderSelect()); };
  preview->Add(Bind("HeaderLabel", GOP().SetLabelText("ID_AVE_COMMANDER_SIDEBAR_HEADER_SELECTED_COMMANDERS")));
  preview->Add(Bind("ChangeButtonContainer"))->Add(CTAButtonView::Element("ChangeButton", std::move(change)));
  // Only ids are known before joining, so the icons get a fixed health of 1.
  for (const std::string& id : props->previewCommanderIds) grid->Add(IconOf(id, 1));
  preview->Add(Bind("GridContainer"))->Add(grid);
  return root;
}
