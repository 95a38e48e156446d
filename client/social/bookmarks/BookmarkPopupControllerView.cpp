/*
 * Lets the player name a bookmark, pick its owner and category, and create it. The tab and the
 * category live in BookmarkCreateStore, while the name stays in the text field until it is read.
 * Creation checks the feature and the hex, sends the request, shares an alliance's bookmark and
 * closes the popup; the reply only shows a message.
 */
#include "client/social/bookmarks/BookmarkPopupControllerView.h"

#include "client/core/text/Localizer.h"
#include "client/fx/FloatingTextManager.h"
#include "client/sdk/hub/Hub.h"
#include "client/sdk/social/BookmarkManager.h"
#include "client/session/FeatureKillManager.h"
#include "client/session/LocalPlayerUtils.h"
#include "client/social/AllianceUtils.h"
#include "client/social/bookmarks/BookmarkIconListView.h"
#include "client/social/bookmarks/BookmarkUtils.h"
#include "client/social/bookmarks/CreateBookmarkPopup.h"
#include "client/ui/kit/CTAButtonView.h"
#include "client/ui/kit/NoxTabsView.h"
#include "client/ui/kit/QueltWindowLayer.h"
#include "client/ui/window/WindowManager.h"

using Hux::Zentro::BookmarkManager;
using Hux::Zentro::Hub;
using ReactiveViewLayer::ElementPtr;

// The id to which the bookmark will belong. Every type except Personal belongs to the alliance.
std::int64_t BookmarkPopupControllerView::Owner() const {
  return store->Type == BookmarkStateType::Personal ? LocalPlayerUtils::uid() : AllianceUtils::LocalAID();
}

// Only an alliance's leaders can create bookmarks for it.
bool BookmarkPopupControllerView::CanCreate() const {
  if (store->Type == BookmarkStateType::Personal) return true;
  return BookmarkUtils::CanManageAllianceMarks();
}

ElementPtr BookmarkPopupControllerView::Render() {
  constexpr int kScrollViewWidth = 1234, kScrollViewHeight = 170;
  auto root = GetComponentRoot();
  auto widget = root->Add(Prefab("CreateBookmark", "UI/SharedComponents/Bookmarks/CreateBookmarkWidget"));
  const ClientConfig::BookmarkConfig& config = BookmarkUtils::Config();
  NoxTabsProperties tabs;
  tabs.tabInfos = {{config.Personal.Name, config.Personal.Name}, {config.Alliance.Name, config.Alliance.Name}};
  // The order of the tabs must match BookmarkStateType, since OnTab() casts the index to it: 0 is
  // Personal, 1 is Alliance. AvE has no tab of its own and highlights the second.
  tabs.activeIndex = store->Type == BookmarkStateType::Personal ? 0 : 1;
  tabs.onClickTab = {this, &BookmarkPopupControllerView::OnTab};
  tabs.tabWidth = 144;
  tabs.tabHeight = 48;
  tabs.margin = 8;
  tabs.fontSize = 21;
  widget->Add(Bind("Tabbar"))->Add(NoxTabsView::Element("Tabs", std::move(tabs)));
  widget->Add(Bind("CategoryContainer"))
      ->Add(Element<BookmarkIconListView>(
          "BookmarkIconView", {.scrollWidth = kScrollViewWidth, .scrollHeight = kScrollViewHeight, .uid = Owner()}));
  widget->Add(Bind("Location/LocationCoordsLabel", GOP().SetLabelText(BookmarkUtils::Coordinates(props->pos))));
  widget->Add(Bind("Location/BookmarkNameInput"));
  // Has the opposite condition to the button below, so the player sees either the reason or the
  // button.
  widget->Add(Bind("RestrictionsLabel", GOP().SetActive(!CanCreate())));
  widget->Add(Bind("ButtonContainer", GOP().SetActive(CanCreate())))
      ->Add(CTAButtonView::OneLineContainerSized(
          "PersonalButton",
          {.label1 = "ID_CREATE_BOOKMARK", .onClick = {this, &BookmarkPopupControllerView::OnCreateTapped}}));
  return root;
}

void BookmarkPopupControllerView::ComponentDidMount() {
  // Set only on mounting. Doing it in Render() would overwrite what the player has typed whenever
  // the tab or the bookmarks change.
  nameInput->SetValue(DefaultName());
  // A change can use up a unique category or free it, which alters the cells and the selection.
  Listen<BookmarkManager>(&BookmarkManager::onChanged, &BookmarkPopupControllerView::MarkDirty);
}

void BookmarkPopupControllerView::OnTab(int index) {
  ReactiveViewLayer::Dispatcher::Dispatch(SelectBookmarkMode{static_cast<BookmarkStateType>(index)});
}

std::string BookmarkPopupControllerView::DefaultName() const {
  return Hux::Localizer::HasString(props->name) ? Hux::Localizer::GetString(props->name) : props->name;
}

// If the player hasn't changed the suggested name, returns its text id, so that others read it in their own language.
std::string BookmarkPopupControllerView::Name() const {
  const std::string& typedName = nameInput->Value();
  // An emptied field also falls back to the suggestion, so clearing the text doesn't create a
  // nameless bookmark when a name was suggested.
  return typedName.empty() || typedName == DefaultName() ? props->name : typedName;
}

void BookmarkPopupControllerView::OnCreateTapped() {
  auto* bookmarks = Hub::Find<BookmarkManager>();
  if (!FeatureKillManager::IsFeatureActive(FeatureKillManager::BOOKMARKS)) return FeatureKillManager::DisabledUI();
  // Checked for the chosen owner only, so a player's own bookmark doesn't prevent one for the
  // alliance on the same hex.
  if (bookmarks->HasBookmarkAt(Owner(), props->pos.q, props->pos.r)) {
    return FloatingTextManager::SpawnTextUI("ID_BOOKMARK_ALREADY_EXISTS");
  }
  // Captures nothing of this view, because the reply can arrive after the popup has closed.
  const auto onReply = [](bool hasSucceeded) {
    BookmarkUtils::ShowMessageLater(hasSucceeded ? "ID_BOOKMARK_CREATED" : "ID_BOOKMARK_ERR");
  };
  // The first id is the owner, the second the player who acts. They are equal for a personal
  // bookmark.
  bookmarks->CreateBookmark(Owner(), LocalPlayerUtils::uid(),
                            {.id = store->SelectedId(Owner()), .name = Name(), .q = props->pos.q, .r = props->pos.r},
                            onReply);
  if (store->Type != BookmarkStateType::Personal) BookmarkUtils::ShareBookmark(Name(), props->pos);
  // Comes last, since Name() and the position are still read from this view above.
  Hux::WindowManager::Instance()->Close(QueltWindowLayer::Popup(), CreateBookmarkPopup::NAME);
}
