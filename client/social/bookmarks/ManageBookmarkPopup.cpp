/*
 * Opens the list of bookmarks and describes the HUD entry that leads to it. The entry refers to
 * Open by pointer, so the window's view is created anew at each opening.
 */
#include "client/social/bookmarks/ManageBookmarkPopup.h"

#include "client/session/FeatureBlockerManager.h"
#include "client/session/FeatureKillManager.h"
#include "client/social/bookmarks/BookmarkPopupManagerView.h"
#include "client/ui/hud/HUDScreen.h"

REGISTER_CLASS(ManageBookmarkPopup, ReactPopup);

// Constructed during static initialization, before any player session exists. It therefore holds
// just constants and the address of Open, and leaves the lookup of managers to later code.
static const HUDScreen marksScreen({.name = "Bookmarks",
                                    .icon = "pic_places",
                                    .text = "ID_BOOKMARKS",
                                    .order = 20,
                                    .flag = HUDVisibilityFlags::Bookmarks,
                                    .feature = FeatureKillManager::BOOKMARKS,
                                    .element = GameElement::BOOKMARKS,
                                    .place = HUDButton::Place::World,
                                    .open = &ManageBookmarkPopup::Open});

void ManageBookmarkPopup::Open() {
  const auto info = std::make_shared<InitInfo>();
  info->view = ReactHost::Element<BookmarkPopupManagerView>("BookmarkPopupManagerView", {}, {});
  info->title = "ID_BOOKMARK_LOCATION";
  info->hudVisFlags = HUDVisibilityFlags::Minimal;
  info->hudCurrencyFlags = HUDCurrencyFlags::Minimal;
  ReactPopup::Open(NAME, info);
}
