#pragma once

#include <climits>
#include <cstddef>
#include <vector>

#include "client/core/runtime/Action.h"
#include "client/ui/kit/NoxTab.h"

// A row of tabs, one of which is selected.
class TabsWidget : public engine::Component {
 public:
  enum class Alignment { Center, Left, Right };
  using Style = TabsStyle;

  Alignment TabAlignment = Alignment::Center;
  float TabWidth = 0, TabHeight = 0, TabMargin = 0;
  Hux::Action<NoxTab*> OnClickTab;  // also called if the tab is already selected

  // Creates a row of tabs below `container`, with the first one selected. In a bar, there is no `margin` between the
  // tabs, and the background is at most `bgWidth` wide. Logs an error and returns null if `tabInfos` is empty.
  static TabsWidget* CreateTabs(const std::vector<TabInfo>& tabInfos, engine::SceneObject& container, float tabWidth,
                                float tabHeight, float margin, int fontSize, Alignment alignment = Alignment::Center,
                                Style style = Style::HorizontalButtons, int bgWidth = INT_MAX);

  void AddTab(NoxTab& tab);
  void Reposition();  // call this after showing or hiding tabs, or changing their layout
  void SetLayout(Alignment alignment, Style style, float tabWidth, float tabHeight, float margin);
  // Returns false if nothing changes. `force`: selects the tab again if it is already selected.
  bool SetSelected(int index, bool force);
  // Selects the tab with this `data`, like SetSelected.
  bool SetSelectedByData(const engine::Json& data, bool force);
  NoxTab* GetTab(int index) const { return tabs_.at(index).Get(); }
  int GetTabCount() const { return static_cast<int>(tabs_.size()); }
  void ShowBadge(int index);

 private:
  void OnClickTabObject(engine::SceneObject* object);
  bool HasTab(int index) const { return index >= 0 && index < GetTabCount(); }

  std::vector<engine::Ref<NoxTab>> tabs_;
  int selectedIndex_ = -1;
};
