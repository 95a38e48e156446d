/*
 * Connects a TabsWidget to the life cycle of a view. The widget is made on mounting and made anew
 * when the number of tabs changes; otherwise ComponentDidUpdate fills the existing tabs with the
 * new properties. The selection lives in selectedIndex, outside the tabs, so it survives their
 * being initialized again.
 */
#include "client/ui/kit/NoxTabsView.h"

#include "client/core/runtime/Util.h"

ReactiveViewLayer::ElementPtr NoxTabsView::Element(std::string id, Properties properties) {
  return ViewContext::Element<NoxTabsView>(std::move(id), std::move(properties), Flags::UI);
}

void NoxTabsView::MakeTabs(const Properties& from) {
  tabs_ = TabsWidget::CreateTabs(from.tabInfos, *refGameObject, from.tabWidth, from.tabHeight, from.margin,
                                 from.fontSize, from.alignment, from.style, from.bgWidth);
  selectedIndex = from.activeIndex;
  if (!tabs_) return;
  tabs_->SetSelected(selectedIndex, /*force=*/true);
  tabs_->OnClickTab += {this, &NoxTabsView::OnClickTab};
}

void NoxTabsView::ComponentWillUpdate(const Properties& newProps) {
  if (newProps.tabInfos.size() == props->tabInfos.size()) return;
  if (tabs_) Hux::Util::Destroy(&tabs_->Owner());
  // At this point props still holds the old properties, so the new ones are passed in.
  MakeTabs(newProps);
}

void NoxTabsView::ComponentDidUpdate() {
  if (!tabs_) return;
  for (int i = 0; i < tabs_->GetTabCount(); ++i) {
    // Relies on there being as many tabs as tabInfos, which ComponentWillUpdate ensures by
    // rebuilding on a change of count.
    TabInfo info = props->tabInfos[i];
    // Initialize replaces the tab's info, and OnClickTab reads the index from there.
    info.index = i;
    NoxTab* tab = tabs_->GetTab(i);
    tab->Owner().SetName(info.id);
    tab->Initialize(info, static_cast<int>(props->tabWidth), static_cast<int>(props->tabHeight), props->fontSize,
                    props->style);
  }
  tabs_->SetLayout(props->alignment, props->style, props->tabWidth, props->tabHeight, props->margin);
  tabs_->Reposition();
  // Initialize has hidden both states of every tab, so the selection must be drawn again even
  // though the index is the same.
  tabs_->SetSelected(selectedIndex, /*force=*/true);
}

void NoxTabsView::SetSelectedTab(int tabIndex) {
  selectedIndex = tabIndex;
  if (tabs_) tabs_->SetSelected(tabIndex, /*force=*/false);
}

void NoxTabsView::OnClickTab(NoxTab* tab) {
  // Stored before the callback runs, so that an update set off by the callback keeps the new
  // selection.
  selectedIndex = tab->Info().index;
  if (props->onClickTab) props->onClickTab(selectedIndex);
}
