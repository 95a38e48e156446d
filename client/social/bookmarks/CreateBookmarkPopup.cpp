/*
 * Prepares and opens the window for a new bookmark. It corrects the mode in BookmarkCreateStore if
 * needed, then describes the window in a CBInitInfo and passes that to ReactPopup::Open.
 */
#include "client/social/bookmarks/CreateBookmarkPopup.h"

#include "client/social/bookmarks/BookmarkPopupControllerView.h"
#include "toolkit/text/Markup.h"

REGISTER_CLASS(CreateBookmarkPopup, ReactPopup);

void CreateBookmarkPopup::Open(const std::string& name, HexPos pos) {
  if (BookmarkCreateStore::Instance().GetState()->Type == BookmarkStateType::AvE) {  // left over from the islands
    // Dispatched before the view's element is created below, so that the window doesn't open in
    // the islands' mode.
    ReactiveViewLayer::Dispatcher::Dispatch(SelectBookmarkMode{BookmarkStateType::Personal});
  }
  const auto info = std::make_shared<CBInitInfo>();
  info->bookmarkName = toolkit::StripTags(name);  // names of players may have colors, but bookmarks are shown as typed
  info->pos = pos;
  info->view = ReactHost::Element<BookmarkPopupControllerView>("BookmarkPopupControllerView", {},
                                                               {.name = info->bookmarkName, .pos = pos});
  info->title = "ID_BOOKMARK_LOCATION";
  info->hudVisFlags = HUDVisibilityFlags::Minimal;
  info->hudCurrencyFlags = HUDCurrencyFlags::Minimal;
  ReactPopup::Open(NAME, info);
}
