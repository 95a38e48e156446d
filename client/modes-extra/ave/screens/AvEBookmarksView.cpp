#include "client/modes-extra/ave/screens/AvEBookmarksView.h"

#include "client/ui/kit/ReactModal.h"

void AvEBookmarksView::Open(Properties props) {
  ReactModal::Open<AvEBookmarksView>("ID_BOOKMARKS", "ID_BOOKMARKS_FEATURE_DESCRIPTION", "UI/Modals/AvEBookmarksWidget",
                                     std::move(props));
}

ReactiveViewLayer::ElementPtr AvEBookmarksView::Render() { return GetComponentRoot(); }
