#pragma once

#include <string>
#include <vector>

#include "client/ui/kit/TabsWidget.h"
#include "client/ui/view/ViewComponent.h"

struct NoxTabsProperties : ReactiveViewLayer::GameObjectProperties {
  std::vector<TabInfo> tabInfos;
  Hux::Action<int> onClickTab;
  int activeIndex = 0;  // tab that is selected at first, and whenever the number of tabs changes
  float tabWidth = 0, tabHeight = 0, margin = 0;
  int fontSize = 0;
  TabsWidget::Alignment alignment = TabsWidget::Alignment::Center;
  TabsWidget::Style style = TabsWidget::Style::HorizontalButtons;
  int bgWidth = INT_MAX;
};

// A TabsWidget for views. It creates its tabs, and remembers which one is selected.
class NoxTabsView : public ReactiveViewLayer::View<NoxTabsProperties> {
 public:
  static ReactiveViewLayer::ElementPtr Element(std::string id, Properties properties);

  void SetSelectedTab(int tabIndex);

  ReactiveViewLayer::ElementPtr Render() override { return GetComponentRoot(); }
  void ComponentDidMount() override { MakeTabs(*props); }
  void ComponentWillUpdate(const Properties& newProps) override;
  void ComponentDidUpdate() override;

 private:
  void MakeTabs(const Properties& from);
  void OnClickTab(NoxTab* tab);

  engine::Ref<TabsWidget> tabs_;
  int selectedIndex = 0;
};
