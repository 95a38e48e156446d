#pragma once

#include <string>
#include <vector>

#include "client/core/runtime/Action.h"
#include "client/ui/view/ViewComponent.h"

struct TabBarProperties : ReactiveViewLayer::GameObjectProperties {
  struct Tab {
    std::string text;                                            // a text or its id; must be unique
    Hux::Function<ReactiveViewLayer::ElementPtr> renderContent;  // null: no content
  };
  int tabWidth = 0;
  std::vector<Tab> tabs;
  Hux::Action<int> callback;  // receives the index of the tab that the player has selected
};
struct TabBarState {
  int selectedTabIndex = 0;
};

// A row of tabs, and what the selected one shows.
class TabBarView : public ReactiveViewLayer::View<TabBarProperties, TabBarState> {
 public:
  ReactiveViewLayer::ElementPtr Render() override;

 private:
  void HandleTabSelected(int tabIndex);
};
