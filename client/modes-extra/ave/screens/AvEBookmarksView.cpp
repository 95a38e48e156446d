/*
 * Runs a window in which the player picks a category and then creates, updates or removes the
 * bookmark at one position of a map. A press on the button sends one of three requests to the
 * manager. The answers come together in OnDone, except for some errors on creation: success closes
 * the window, and failure makes the button usable again. The map is looked up by its ID whenever
 * it is needed, and isRequestPending_ holds back a second request until the first is answered.
 */
#include "client/modes-extra/ave/screens/AvEBookmarksView.h"

#include "client/fx/FloatingTextManager.h"
#include "client/modes-extra/ave/data/AvEManager.h"
#include "client/modes-extra/ave/rules/AvEUtils.h"
#include "client/rules/data/LocalizerFacade.h"
#include "client/sdk/hub/Hub.h"
#include "client/session/LocalPlayerUtils.h"
#include "client/social/bookmarks/BookmarkIconListView.h"
#include "client/ui/kit/CTAButtonView.h"
#include "client/ui/kit/ReactModal.h"
#include "client/ui/UISurfaceQueueManager.h"
#include "client/ui/view/Dispatcher.h"
#include "engine/core/Find.h"

using ReactiveViewLayer::ElementPtr;

void AvEBookmarksView::Open(Properties props) {
  ReactModal::Open<AvEBookmarksView>("ID_BOOKMARKS", "ID_BOOKMARKS_FEATURE_DESCRIPTION", "UI/Modals/AvEBookmarksWidget",
                                     std::move(props));
}

static AvEManager::Instance FindMap(const std::string& instanceId) {
  const auto* manager = Hux::Zentro::Hub::Find<AvEManager>();
  return manager ? manager->GetInstanceData(instanceId) : nullptr;
}

const AvEBookmarksView::Bookmark* AvEBookmarksView::localBookmark() const {
  const auto map = FindMap(props->instanceId);
  if (!map) return nullptr;
  // The result points into the map's own list, and this function's hold on the map ends here. Use
  // the pointer at once and do not keep it across an update of the map.
  return engine::FindIf(map->bookmarks,
                        [&](const Bookmark& mark) { return mark.q == props->pos.q && mark.r == props->pos.r; });
}

void AvEBookmarksView::ComponentDidMount() {
  ReactiveViewLayer::Dispatcher::Dispatch(SelectBookmarkMode{BookmarkStateType::AvE});
}

ElementPtr AvEBookmarksView::Render() {
  constexpr int kWidth = 500, kHeight = 200;
  const Bookmark* mark = localBookmark();
  CTAButtonProperties button;
  // If the existing bookmark has category 4, selecting 4 offers to remove it and selecting 7
  // offers to change it. OnCreateBookmark makes the same choice, so the two must be changed
  // together.
  button.label1 = !mark ? "ID_CREATE_BOOKMARK" : mark->id == SelectedId() ? "ID_UI_REMOVE" : "ID_UI_UPDATE";
  button.color = CTAButton::StyleColor::Secondary;
  button.style = isRequestPending_ ? CTAButton::Style::Disabled : CTAButton::Style::Active;
  button.onClick = {this, &AvEBookmarksView::OnCreateBookmark};
  auto root = GetComponentRoot();
  // The list works with the same owner that SelectedId() reads, so the list and the button refer
  // to the same selection.
  root->Add(Bind("ScrollContainer"))
      ->Add(Element<BookmarkIconListView>("BookmarkIconListView",
                                          {.scrollWidth = kWidth, .scrollHeight = kHeight, .uid = kOwner}));
  root->Add(Bind("CTAContainer"))->Add(CTAButtonView::OneLineContainerSized("CTAButton", std::move(button)));
  return root;
}

void AvEBookmarksView::OnCreateBookmark() {
  auto* manager = Hux::Zentro::Hub::Find<AvEManager>();
  const auto& categories = store->Set().Categories;
  const ClientConfig::Bookmark* category = engine::Find(categories, SelectedId(), &ClientConfig::Bookmark::Id);
  // The pending flag is tested here too, as a second press may come before the button is drawn as
  // disabled. The flag is set only after these tests; a return without a request would otherwise
  // leave the button disabled.
  if (isRequestPending_ || !manager || !category) return;
  isRequestPending_ = true;
  MarkDirty();
  const Bookmark* mark = localBookmark();
  if (!mark) return Create(*category);
  if (mark->id == category->Id) {
    // guid identifies this one bookmark, while id is only its category.
    manager->DeleteBookmarkForAvE(props->instanceId, mark->guid, {this, &AvEBookmarksView::OnBookmarkRemoved});
  } else {
    manager->UpdateBookmarkForAvE(props->instanceId, category->Id, mark->guid, category->Loca,
                                  {this, &AvEBookmarksView::OnBookmarkUpdated});
  }
}

// Returns the number of bookmarks that the player can still create on this map; null for non-participants.
static std::int32_t* RemainingBookmarks(const AvEManager::Instance& map) {
  // The result points into the participant's record, so that Create can count down there and its
  // callback can count up again.
  AvE::InstanceParticipantData* player = map ? AvEUtils::GetParticipant(*map, LocalPlayerUtils::uid()) : nullptr;
  return player ? &player->bm : nullptr;
}

void AvEBookmarksView::Create(const ClientConfig::Bookmark& category) {
  const auto map = FindMap(props->instanceId);
  std::int32_t* marksLeft = RemainingBookmarks(map);
  if (!marksLeft || *marksLeft < 1) return SpawnTextAndClose("ID_AVE_BOOKMARK_NONE_REMAINING");
  // Counts the bookmark before the backend has answered: with 3 left, the map says 2 during the
  // request and 3 again if it fails.
  --*marksLeft;
  const Bookmark mark{.guid = {}, .id = category.Id, .name = category.Loca, .q = props->pos.q, .r = props->pos.r};
  // After an error, restores the number in this map object. If the backend has sent a newer map in the meantime, the
  // number in the newer map is already right.
  Hux::Zentro::Hub::Find<AvEManager>()->CreateBookmarkForAvE(
      props->instanceId, mark, [map, self = engine::Ref<AvEBookmarksView>(this)](const std::string& error) {
        // The number belongs to the map and is restored even if the view is gone by now; only the
        // call after it needs the view.
        if (std::int32_t* count = error.empty() ? nullptr : RemainingBookmarks(map)) ++*count;
        if (self) self->OnBookmarkSaved(error);
      });
}

void AvEBookmarksView::OnBookmarkSaved(const std::string& error) {
  // An error that is the key of a localized text ends the attempt: the window closes and the text
  // is shown. With other errors OnDone leaves the window open for another try.
  if (LocalizerFacade::HasString(error)) return SpawnTextAndClose(error);
  OnDone(error, "ID_AVE_BOOKMARK_CREATED");
}

void AvEBookmarksView::OnDone(const std::string& error, const char* message) {
  if (error.empty()) return SpawnTextAndClose(message);
  isRequestPending_ = false;
  MarkDirty();
  FloatingTextManager::SpawnTextUI(error);
}

// Shows the text after the window has closed.
void AvEBookmarksView::SpawnTextAndClose(const std::string& text) {
  constexpr float kTimeoutSeconds = 1;
  if (*window) (*window)->CloseWindow();
  auto* surfaces = UISurfaceQueueManager::Instance();
  if (!surfaces) return;
  // The text is captured by copy, because the caller's string may be gone when the queue gets to
  // this entry. Calling done() right after spawning lets the queue go on, as there is nothing to
  // wait for.
  surfaces->Add(
      [text](const engine::Value&, const UISurfaceQueueManager::DoneCallback& done) {
        FloatingTextManager::SpawnTextUI(text);
        done();
      },
      0, kTimeoutSeconds);
}
