/*
 * Lists bookmarks tab by tab and handles the actions on each row. BookmarkManageStore holds the
 * open tab, and BookmarkManager supplies the bookmarks of the tab's owner. A tap on a tab
 * dispatches a new state, and a change in the manager marks the view dirty; both lead back to
 * Render(). Going to a bookmark or sharing it closes the list, whereas deleting asks first and
 * leaves it open.
 */
#include "client/social/bookmarks/BookmarkPopupManagerView.h"

#include "client/fx/AudioClick.h"
#include "client/sdk/hub/Hub.h"
#include "client/sdk/social/BookmarkManager.h"
#include "client/session/FeatureKillManager.h"
#include "client/session/LocalPlayerUtils.h"
#include "client/social/AllianceUtils.h"
#include "client/social/bookmarks/BookmarkUtils.h"
#include "client/social/bookmarks/ManageBookmarkPopup.h"
#include "client/ui/kit/GenericModal.h"
#include "client/ui/kit/NoxTabsView.h"
#include "client/ui/kit/QueltWindowLayer.h"
#include "client/ui/kit/ScrollViewComponent.h"
#include "client/ui/window/WindowManager.h"
#include "client/world/camera/WorldCameraActions.h"
#include "engine/core/Find.h"

using Hux::Zentro::BookmarkManager;
using Hux::Zentro::Hub;
using ReactiveViewLayer::ElementPtr;

// The order of these categories fixes the tab indices that Tabs(), OnTab() and the store share.
static const std::vector<ClientConfig::Bookmark>& OwnCategories() {
  return BookmarkUtils::Config().Personal.Categories;
}

bool BookmarkPopupManagerView::IsAllianceTab() const { return store->Type == BookmarkStateType::Alliance; }
std::int64_t BookmarkPopupManagerView::Owner() const {
  return IsAllianceTab() ? AllianceUtils::LocalAID() : LocalPlayerUtils::uid();
}

bool BookmarkPopupManagerView::CanDelete() const {
  if (!IsAllianceTab()) return true;
  return BookmarkUtils::CanManageAllianceMarks();
}

// ---- Rendering

ElementPtr BookmarkPopupManagerView::Render() {
  constexpr float kElementHeight = 105, kScrollViewWidth = 1200, kScrollViewHeight = 450;
  auto root = GetComponentRoot();
  auto widget = root->Add(Prefab("ManageBookmarks", "UI/SharedComponents/Bookmarks/ManagerBookmarksWidget"));
  widget->Add(Bind("Tabbar"))->Add(Tabs());
  auto rows = widget->Add(Bind("CategoryContainer"))
                  ->Add(Element<ScrollViewComponent>(
                      "BookmarkScroller" + std::to_string(store->Index),
                      {.elementSize = kElementHeight, .width = kScrollViewWidth, .height = kScrollViewHeight}));
  bool isEmpty = true;
  const auto& bookmarks = Hub::Find<BookmarkManager>()->Get(Owner());
  // Runs backwards, so the last bookmark in the manager's list comes first.
  for (auto bookmark = bookmarks.rbegin(); bookmark != bookmarks.rend(); ++bookmark) {
    // The filter applies to the player's own bookmarks only. The alliance's tab lists all of its
    // bookmarks, whatever their category.
    if (!IsAllianceTab() && !engine::Contains(store->FilterForIds, bookmark->id)) continue;
    rows->Add(Row(*bookmark));
    isEmpty = false;
  }
  widget->Add(Bind("EmptyContent", GOP().SetActive(isEmpty)));
  return root;
}

ElementPtr BookmarkPopupManagerView::Tabs() {
  NoxTabsProperties tabs;
  // One tab for each own category, then the alliance's. With three categories, the tabs 0 to 2 are
  // the player's and tab 3 is the alliance's.
  for (const auto& category : OwnCategories()) tabs.tabInfos.emplace_back(category.Loca, category.Loca);
  const std::string& alliance = BookmarkUtils::Config().Alliance.Name;
  tabs.tabInfos.emplace_back(alliance, alliance);
  tabs.activeIndex = store->Index;
  tabs.onClickTab = {this, &BookmarkPopupManagerView::OnTab};
  tabs.tabWidth = 144;
  tabs.tabHeight = 48;
  tabs.margin = 8;
  tabs.fontSize = 21;
  return NoxTabsView::Element("Tabs", std::move(tabs));
}

ElementPtr BookmarkPopupManagerView::Row(const Bookmark& mark) {
  const HexPos hex{mark.q, mark.r};
  // The right to delete is part of the key, so a row gets a different element when that right
  // changes, rather than keeping the one with the old button state.
  auto row = Prefab(mark.guid + (CanDelete() ? "True" : "False"), "UI/SharedComponents/Bookmarks/BookmarkWidget", GOP(),
                    Flags::PooledUI);
  const ClientConfig::Bookmark* category = BookmarkUtils::Config().GetById(mark.id);
  // A bookmark whose category is no longer in the config still gets a row, just without an icon,
  // so the player can go to it or delete it.
  row->Add(Bind("BookmarkIcon", category ? BookmarkUtils::Icon(*category) : GOP()));
  row->Add(Bind("Name", GOP().SetLabelText(mark.name)));
  row->Add(Bind("Location", GOP().SetLabelText(BookmarkUtils::Coordinates(hex))));
  row->Add(Bind("ShareIcon", GOP().SetOnClick(this, &BookmarkPopupManagerView::OnShare, mark.name, hex)));
  row->Add(Bind("DeleteIcon",
                GOP().SetButtonEnabled(CanDelete()).SetOnClick(this, &BookmarkPopupManagerView::OnDelete, mark.guid)));
  row->Add(Bind("Button", GOP().SetOnClick(this, &BookmarkPopupManagerView::OnGoTo, hex)));
  return row;
}

void BookmarkPopupManagerView::ComponentDidMount() {
  // Rows are built from the manager's list on rendering, so a change there must trigger another
  // one.
  Listen<BookmarkManager>(&BookmarkManager::onChanged, &BookmarkPopupManagerView::MarkDirty);
}

// ---- Player actions

static void CloseList() { Hux::WindowManager::Instance()->Close(QueltWindowLayer::Popup(), ManageBookmarkPopup::NAME); }

void BookmarkPopupManagerView::OnTab(int index) {
  // The alliance's tab comes right after the own categories, so its index equals their number.
  // std::ssize is signed, like the index, which keeps the comparison between signed values.
  const bool isOfAlliance = index >= std::ssize(OwnCategories());
  std::vector<std::int32_t> ids;
  if (isOfAlliance) {
    for (const auto& category : BookmarkUtils::Config().Alliance.Categories) ids.push_back(category.Id);
  } else {
    // The index is below the number of own categories here, so it picks the category whose label
    // the tab shows.
    ids = {OwnCategories()[index].Id};
  }
  const auto type = isOfAlliance ? BookmarkStateType::Alliance : BookmarkStateType::Personal;
  ReactiveViewLayer::Dispatcher::Dispatch(ManageBookmarkIds{type, ids, index});
}

void BookmarkPopupManagerView::OnGoTo(HexPos hex) {
  AudioClick::Play();
  // The list would otherwise cover the map that is about to move to the hex.
  CloseList();
  ReactiveViewLayer::Dispatcher::Dispatch(CenterOnHex{hex});
}

void BookmarkPopupManagerView::OnShare(const std::string& name, HexPos hex) {
  AudioClick::Play();
  CloseList();
  BookmarkUtils::ShareBookmark(name, hex);
}

void BookmarkPopupManagerView::OnDelete(const std::string& guid) {
  AudioClick::Play();
  if (!FeatureKillManager::IsFeatureActive(FeatureKillManager::BOOKMARKS)) return FeatureKillManager::DisabledUI();
  // Guid and owner are captured when the question opens. If the player's tab changes before the
  // answer, the request still names the owner under whom the row was listed.
  const auto onAnswer = [guid, owner = Owner()](bool isSure) {
    if (!isSure) return;
    // The owner says whose list to change and the second id who is asking. For a bookmark of the
    // alliance the two differ.
    Hub::Find<BookmarkManager>()->DeleteBookmark(owner, LocalPlayerUtils::uid(), guid, [](bool) {});
  };
  GenericModal::Open({.msg = "ID_DELETE_BOOKMARK", .leftButtonText = "ID_YES", .rightButtonText = "ID_NO"}, onAnswer);
}
