/*
 * Builds a modal menu from groups of buttons and runs the chosen action once the menu has closed.
 * A Builder collects the groups into properties, Open hands them to the modal, and Render turns
 * each group into a grid below the previous one.
 */
#include "client/ui/kit/ContextMenuView.h"

#include "client/ui/kit/CTAButtonView.h"
#include "client/ui/kit/QueltWindowLayer.h"
#include "client/ui/kit/ReactModal.h"
#include "client/ui/view/GridViewComponent.h"
#include "client/ui/window/WindowManager.h"

using ReactiveViewLayer::ElementPtr;

void ContextMenuView::Open(const std::string& title, const std::string& subtitle, const Properties& props) {
  ReactModal::Open<ContextMenuView>(title, subtitle, "UI/SharedComponents/ContextMenuWidget", props);
}

ElementPtr ContextMenuView::Render() {
  auto root = GetComponentRoot();
  auto topContainer = root->Add(Bind("TopContentContainer"));
  auto mainContainer = root->Add(Bind("MainContentContainer"));
  if (props->topContent) topContainer->Add(props->topContent());
  // Without top content the buttons take its place, so the upper container is not left empty.
  const ElementPtr container = props->topContent ? mainContainer : topContainer;

  constexpr int cellHeight = kButtonHeight + kButtonPadding;
  int y = 0;
  for (const ButtonGroup& group : props->buttonGroups) {
    ReactiveViewLayer::GridViewProperties cells;
    cells.maxPerLine = props->numColumns;
    cells.elementWidth = kButtonWidth + kButtonPadding;
    cells.elementHeight = cellHeight;
    cells.SetLocalPosition({0, -y, 0});
    // The offset also makes the name unique: kGroupPadding moves y on even after a group without
    // buttons.
    auto grid = container->Add(Element<ReactiveViewLayer::GridViewComponent>("ButtonGrid" + std::to_string(y), cells));
    for (const ButtonProperties& option : group.buttons) {
      CTAButtonProperties button;
      button.label1 = option.label;
      button.width = kButtonWidth;
      button.height = kButtonHeight;
      button.color = CTAButton::StyleColor::Secondary;
      button.onClick = [onClick = option.onClick] { HandleClick(onClick); };
      grid->Add(CTAButtonView::Element(option.label, std::move(button)));
    }
    // With one column, three buttons take 3 * (64 + 8) + 16 = 232, so the next grid is named
    // ButtonGrid232 and lies at y = -232.
    y += static_cast<int>(group.buttons.size()) * cellHeight + kGroupPadding;
  }
  return root;
}

// Relies on the menu being the top window of the modal layer, since it closes that window without
// checking which one it is.
void ContextMenuView::HandleClick(const Hux::Action<>& onClick) {
  const Hux::Action<> callback = onClick;  // a copy, because closing destroys the menu and its callbacks
  Hux::WindowManager::Instance()->CloseTop(QueltWindowLayer::Modal());
  if (callback) callback();
}

// ---- Builder

ContextMenuView::Builder::Builder(int numColumns, std::function<ElementPtr()> topContent) {
  properties_.numColumns = numColumns;
  properties_.topContent = std::move(topContent);
}

ContextMenuView::Builder::GroupBuilder ContextMenuView::Builder::StartGroup() {
  properties_.buttonGroups.emplace_back();
  // Hands out an index, because adding another group can move the vector's elements and would
  // leave a pointer or reference dangling.
  return {*this, properties_.buttonGroups.size() - 1};
}

ContextMenuView::Builder::GroupBuilder& ContextMenuView::Builder::GroupBuilder::AddButton(ButtonProperties button) {
  b.properties_.buttonGroups[g].buttons.push_back(std::move(button));
  return *this;
}
