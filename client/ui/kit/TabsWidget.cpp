/*
 * Builds a row of tabs from a list of descriptions, lays the visible ones out side by side and
 * keeps one of them selected. CreateTabs stores the layout first, then adds the tabs, positions
 * them and selects the first. A tap arrives through the listener that AddTab registers, changes
 * the selection and is then reported through OnClickTab. Hiding a tab does not move the others by
 * itself; Reposition must follow.
 */
#include "client/ui/kit/TabsWidget.h"

#include <algorithm>

#include "client/assets/BundleManager.h"
#include "client/core/runtime/Util.h"
#include "client/fx/AudioClick.h"
#include "client/ui/kit/ScreenRatioManager.h"
#include "client/ui/kit/StyleGuide.h"
#include "engine/core/NotifyAll.h"
#include "toolkit/input/Listener.h"

REGISTER_CLASS(TabsWidget, engine::Component);

static void AttachJewel(NoxTab& tab, float tabWidth, float tabHeight) {
  if (!tab.Info().notificationJewel) return;
  NotificationJewel::CreateAndAttachTo(tab.GetFace(), *tab.Info().notificationJewel, 1,
                                       static_cast<int>(tabWidth * 0.45f), static_cast<int>(tabHeight / 2 - 15), 30);
}

TabsWidget* TabsWidget::CreateTabs(const std::vector<TabInfo>& tabInfos, engine::SceneObject& container, float tabWidth,
                                   float tabHeight, float margin, int fontSize, Alignment alignment, Style style,
                                   int bgWidth) {
  if (tabInfos.empty()) {
    engine::log::Error("Cannot CreateTabs. tabInfo is empty.");
    return nullptr;
  }
  using Hux::Util::AddChild;
  const bool isBar = style == Style::HorizontalBar;
  engine::SceneObject* object = engine::SceneObject::Create("Tabs", &container);
  object->SetLayer(container.Layer());
  auto* widget = object->Add<TabsWidget>();
  widget->SetLayout(alignment, style, tabWidth, tabHeight, margin);

  if (isBar) {
    auto* back =
        AddChild(object, BundleManager::Load("UI/SharedComponents/ui_02_tabsBackground"))->Get<toolkit::Widget>();
    // The background may be 16 units wider than the UI but no more, so the default `bgWidth` of
    // INT_MAX ends up as the UI width plus 16.
    const int screenWidth = static_cast<int>(ScreenRatioManager::Instance().uiWidth()) + 16;
    back->SetDimensions(std::min(bgWidth, screenWidth), static_cast<int>(tabHeight));
  }
  engine::SceneObject* prefab = BundleManager::Load("UI/SharedComponents/Widgets/ui_tab_01_pre");
  for (TabInfo info : tabInfos) {
    // Taken before AddTab, so it equals the position that the tab gets in `tabs_`;
    // OnClickTabObject relies on this to find the tapped tab.
    info.index = widget->GetTabCount();
    engine::SceneObject* tabObject = AddChild(object, prefab);
    tabObject->SetName(info.id);
    auto* tab = tabObject->Get<NoxTab>();
    tab->Initialize(info, static_cast<int>(tabWidth), static_cast<int>(tabHeight), fontSize, style);
    widget->AddTab(*tab);
    AttachJewel(*tab, tabWidth, tabHeight);
  }
  widget->Reposition();
  // No force is needed, because `selectedIndex_` is still -1 and so differs from 0.
  widget->SetSelected(0, /*force=*/false);
  return widget;
}

void TabsWidget::SetLayout(Alignment alignment, Style style, float tabWidth, float tabHeight, float margin) {
  TabAlignment = alignment;
  TabWidth = tabWidth;
  TabHeight = tabHeight;
  TabMargin = style == Style::HorizontalBar ? 0 : margin;
}

void TabsWidget::AddTab(NoxTab& tab) {
  toolkit::Listener::Get(tab.Owner()).onClick += {this, &TabsWidget::OnClickTabObject};
  StyleGuide::AddButtonOffset(&tab.Owner(), &tab.GetFace());
  tabs_.emplace_back(&tab);
}

void TabsWidget::Reposition() {
  const auto count = static_cast<float>(std::ranges::count_if(tabs_, [](const auto& tab) { return tab->Visible(); }));
  // Three visible tabs of width 100 with a margin of 10 take 3 * 100 + 2 * 10 = 320. Centered, the
  // first one stands at (100 - 320) / 2 = -110, since x is the middle of a tab.
  const float totalWidth = count * TabWidth + (count - 1) * TabMargin;
  float x = (TabWidth - totalWidth) / 2;
  if (TabAlignment == Alignment::Left) x = TabMargin + TabWidth / 2;
  if (TabAlignment == Alignment::Right) x = TabWidth - totalWidth - 2.5f * TabMargin;
  bool isFirst = true;
  for (const auto& tab : tabs_) {
    tab->Owner().SetActive(tab->Visible());
    if (!tab->Visible()) continue;
    // Hidden tabs are skipped before this, so the flag goes to the first visible tab, not to the
    // first in the list.
    tab->UpdateDividerVis(std::exchange(isFirst, false));
    tab->Owner().SetLocalPosition({x, 0, 0});
    x += TabWidth + TabMargin;
  }
}

bool TabsWidget::SetSelected(int index, bool force) {
  // `force` does not lift the range check: an index without a tab leaves the selection as it is.
  if ((index == selectedIndex_ && !force) || !HasTab(index)) return false;
  selectedIndex_ = index;
  for (int i = 0; i < GetTabCount(); ++i) GetTab(i)->SetSelected(i == index);
  return true;
}

bool TabsWidget::SetSelectedByData(const engine::Json& data, bool force) {
  // If several tabs have equal data, the first one is taken.
  const auto selectedTab = std::ranges::find_if(tabs_, [&](const auto& tab) { return tab->Info().data == data; });
  return selectedTab != tabs_.end() && SetSelected(static_cast<int>(selectedTab - tabs_.begin()), force);
}

void TabsWidget::ShowBadge(int index) {
  if (HasTab(index)) GetTab(index)->ShowBadge();
}

void TabsWidget::OnClickTabObject(engine::SceneObject* object) {
  auto* tab = object->Get<NoxTab>();
  if (SetSelected(tab->Info().index, /*force=*/false)) AudioClick::Play();
  // Called after the selection has changed, so that listeners see the new state; unlike the sound,
  // it also happens for a tab that was already selected.
  engine::NotifyAll("TabsWidget.OnClickTab", OnClickTab, tab);
}
