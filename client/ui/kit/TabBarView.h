#pragma once

#include <string>
#include <vector>

#include "client/core/runtime/Action.h"
#include "client/ui/view/ViewComponent.h"

struct TabBarProperties : ReactiveViewLayer::GameObjectProperties {
  struct Tab {
    std::string text;                                           // or its id; no other tab has the same
    Hux::Function<ReactiveViewLayer::ElementPtr> renderContent;  // null: it has none
  };
  int tabWidth = 0;
  std::vector<Tab> tabs;
  Hux::Action<int> callback;  // the player has chosen that one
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
