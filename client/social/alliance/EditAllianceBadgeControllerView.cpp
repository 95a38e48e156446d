/*
 * Renders the badge editor: a preview, a tab for each part of the badge, the list of choices for
 * the current tab and a confirm button. The whole badge is one integer, and the table of tabs says
 * how to read and replace each part of it. Choosing an entry changes only the view's own copy and
 * renders again; the result leaves the editor through onBadgeConfirmed.
 */
#include "client/social/alliance/EditAllianceBadgeControllerView.h"

#include <array>

#include "client/fx/AudioClick.h"
#include "client/rules/data/BalanceSections.h"
#include "client/session/LocalPlayerUtils.h"
#include "client/social/alliance/AllianceBadgeIconList.h"
#include "client/social/alliance/AllianceBadgeView.h"
#include "client/social/AllianceBadge.h"
#include "client/ui/kit/CTAButtonView.h"
#include "client/ui/kit/NoxTabsView.h"
#include "client/ui/kit/StyleGuide.h"

using ReactiveViewLayer::ElementPtr;
using SharedModels::Alliance::Factioninfo;

namespace {

// A tab for one part of the badge. Choosing an icon also chooses the frame that belongs to it.
struct BadgeTab {
  const char* title;
  const char* listName;
  // Points to the member of Factioninfo that holds the choices, so that one loop in Render serves
  // all tabs.
  std::vector<std::string> Factioninfo::*list;
  // Returns the part as an index into `list`.
  std::int32_t (*get)(std::int32_t id);
  // Returns a new id with this part replaced; the id passed in is not changed.
  std::int32_t (*set)(std::int32_t id, std::int32_t value);
};
// The position in this array is the value of tab_. The icons must stay first, because Render
// treats tab 0 as the one with icons.
const std::array<BadgeTab, 4> badgeTabs = {{
    {"ID_ALLIANCE_BADGE_ICON", "IconList", &Factioninfo::IconTextures, &AllianceBadge::GetIcon,
     [](std::int32_t id, std::int32_t value) {
       // Icons and frames are parallel lists, so both get the same index: choosing entry 3 sets
       // icon 3 and frame 3.
       return AllianceBadge::SetFrame(AllianceBadge::SetIcon(id, value), value);
     }},
    {"ID_ALLIANCE_BADGE_ICON_COLOR", "IconColorList", &Factioninfo::IconColors, &AllianceBadge::GetIconColor,
     &AllianceBadge::SetIconColor},
    {"ID_ALLIANCE_BADGE_FRAME_COLOR", "FrameList", &Factioninfo::FrameColors, &AllianceBadge::GetFrameColor,
     &AllianceBadge::SetFrameColor},
    {"ID_ALLIANCE_BADGE_BACK_COLOR", "BackgroundColorList", &Factioninfo::BackgroundColors,
     &AllianceBadge::GetBackgroundColor, &AllianceBadge::SetBackgroundColor},
}};

}  // namespace

ElementPtr EditAllianceBadgeControllerView::Render() {
  constexpr const char* kColorTexture = "box_fill_128";
  const BadgeTab& tab = badgeTabs.at(tab_);
  auto root = GetComponentRoot();
  auto editor = root->Add(Prefab("Editor", "UI/SharedComponents/EditAllianceBadgeWidget"));
  editor->Add(Bind("IconContainer"))->Add(AllianceBadgeView::Element({.badgeId = badgeId}));

  NoxTabsProperties tabs;
  for (const BadgeTab& each : badgeTabs) tabs.tabInfos.emplace_back(each.title, each.title);
  tabs.onClickTab = {this, &EditAllianceBadgeControllerView::OnTab};
  tabs.tabWidth = 228;
  tabs.tabHeight = StyleGuide::TAB_HEIGHT;
  tabs.margin = StyleGuide::TAB_SPACING;
  tabs.fontSize = 21;
  editor->Add(Bind("TabBarContainer"))->Add(NoxTabsView::Element("TabBar", std::move(tabs)));

  AllianceBadgeIconListProps list;
  // Without part lists for the faction, the editor still renders, with an empty list.
  if (const Factioninfo* lists = AllianceBadge::FindPartLists(LocalPlayerUtils::Faction())) {
    for (std::size_t i = 0; const std::string& entry : lists->*tab.list) {
      const bool isIcon = tab_ == 0;
      // An icon beyond the end of the frame list is shown without a frame.
      const std::string frame = isIcon && i < lists->FrameTextures.size() ? lists->FrameTextures[i] : "";
      // An entry is a texture name on the icon tab, but a color on the others, where it tints the
      // same plain box.
      list.icons.push_back(
          {isIcon ? entry : kColorTexture, frame, isIcon ? engine::Color(1) : AllianceBadge::GetColor(entry)});
      ++i;
    }
  }
  // Works because the entries were added in the order of the part list, so the stored index is
  // also the position on screen.
  list.selectedIndex = tab.get(badgeId);
  list.onSelectionChanged = {this, &EditAllianceBadgeControllerView::OnChosen};
  editor->Add(Bind("ListContainer"))->Add(Element<AllianceBadgeIconList>(tab.listName, std::move(list)));

  editor->Add(Bind("ConfirmButtonContainer"))
      ->Add(CTAButtonView::OneLineContainerSized(
          "ConfirmButton", {.label1 = "ID_CONFIRM", .onClick = {this, &EditAllianceBadgeControllerView::OnConfirm}}));
  return root;
}

void EditAllianceBadgeControllerView::OnTab(int tab) {
  // The tab bar was filled in the order of badgeTabs, so its index can be used directly.
  tab_ = tab;
  MarkDirty();
}

void EditAllianceBadgeControllerView::OnChosen(int index) {
  AudioClick::Play();
  badgeId = badgeTabs.at(tab_).set(badgeId, index);
  MarkDirty();
}
