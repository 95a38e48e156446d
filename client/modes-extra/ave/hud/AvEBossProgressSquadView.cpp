/*
 * Shows a squad's title and, next to it, one sign for each of its bosses. The squad view reduces
 * each boss's status to one of three styles, and the element view then shows the matching sign of
 * its prefab.
 */
#include "client/modes-extra/ave/hud/AvEBossProgressSquadView.h"

#include "client/modes-extra/ave/screens/AvEUIConfig.h"
#include "client/ui/view/GridViewComponent.h"

using ReactiveViewLayer::ElementPtr;
using Style = AvEBossProgressSquadElementView::Style;

// Whatever is neither Cleared nor Hidden counts as discovered, so Revealed and Actionable look the
// same here.
static Style StyleOf(AvE::NodeStatus status) {
  if (status == AvE::NodeStatus::Cleared) return Style::Defeated;
  return status == AvE::NodeStatus::Hidden ? Style::Undiscovered : Style::Discovered;
}

ElementPtr AvEBossProgressSquadView::Render() {
  auto root = GetComponentRoot();
  auto row = root->Add(
      Prefab("AvEBossDefeatedSquadView", "UI/SharedComponents/AvE/AvEBossProgressSquadWidget", {}, Flags::PooledUI));
  // The label is given a text id, not the finished title: squad 2 gets "ID_AVE_INSTANCE_NAME_2".
  row->Add(Bind("TitleLabel", GOP().SetLabelText("ID_AVE_INSTANCE_NAME_" + std::to_string(props->instanceNumber))));
  auto grid = row->Add(Bind("GridContainer"))
                  ->Add(Element<ReactiveViewLayer::GridViewComponent>(
                      "GridViewComponent", {.elementWidth = AvEUIConfig::Instance().OverviewGridColumnWidth}));
  // The position serves as the key of the element and, through its index, as the name of its
  // prefab, so both stay distinct within the row.
  for (int i = 0; const AvE::NodeStatus status : props->bossStatusList) {
    grid->Add(Element<AvEBossProgressSquadElementView>(std::to_string(i), {.index = i, .style = StyleOf(status)}));
    ++i;
  }
  return root;
}

ElementPtr AvEBossProgressSquadElementView::Render() {
  auto root = GetComponentRoot();
  auto sign = root->Add(
      Prefab(std::to_string(props->index), "UI/SharedComponents/AvE/AvEBossProgressSquadElement", {}, Flags::PooledUI));
  // Binds the sign in any case and only toggles its rendering, so a pooled prefab does not keep a
  // sign from its earlier use.
  const auto addStyle = [&](const char* name, Style style) {
    sign->Add(Bind(name, GOP().SetIsRendering(props->style == style)));
  };
  addStyle("Undiscovered", Style::Undiscovered);
  addStyle("Discovered", Style::Discovered);
  addStyle("Defeated", Style::Defeated);
  return root;
}
