/*
 * Draws a horizontally scrolling row of pooled tiles, one for each entry of the icon list, and
 * reports taps by index. The parent owns the selection: a tap changes nothing here until the
 * parent passes a new selectedIndex.
 */
#include "client/social/alliance/AllianceBadgeIconList.h"

#include "client/social/AllianceUtils.h"
#include "client/ui/kit/SimpleScrollViewComponent.h"

using ReactiveViewLayer::ElementPtr;

ElementPtr AllianceBadgeIconList::Render() {
  constexpr int kIconWidth = 120, kScrollerWidth = 900, kScrollerHeight = 150;
  const std::string folder(AllianceUtils::GetAllianceIconBasePath());
  auto root = GetComponentRoot();
  auto grid = SimpleScrollViewComponent::AddHorizontalScrollingGrid(root, kScrollerWidth, kScrollerHeight, kIconWidth,
                                                                    toolkit::Pivot::Left, {125, 0});
  for (int i = 0; const IconPropeties& icon : props->icons) {
    auto tile = grid->Add(Prefab(std::to_string(i), "UI/SharedComponents/AllianceBadgeIconWidget",
                                 GOP().SetOnClick(this, &AllianceBadgeIconList::OnTapped, i), Flags::PooledUI));
    tile->Add(Bind("SelectionIndicator", GOP().SetActive(i == props->selectedIndex)));
    tile->Add(Bind("BG", GOP().SetTexturePath(folder + icon.texture).SetWidgetColor(icon.color)));
    // Without an overlay the layer is switched off and its path cleared, because joining the
    // folder with an empty name would not give a texture path.
    tile->Add(
        Bind("FG",
             GOP().SetActive(!icon.overlay.empty()).SetTexturePath(icon.overlay.empty() ? "" : folder + icon.overlay)));
    ++i;
  }
  return root;
}

void AllianceBadgeIconList::OnTapped(int index) {
  // A tap on the tile that is already selected is ignored.
  if (index != props->selectedIndex && props->onSelectionChanged) props->onSelectionChanged(index);
}
