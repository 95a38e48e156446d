/*
 * Caches map bookmarks in one map keyed by owner ID, so a player's own and an alliance's go
 * through the same code. A fetch replaces an owner's whole list, while a created or pushed
 * bookmark is appended through AddToCache, which drops duplicates by guid. Creating and deleting
 * touch the cache only once the backend has replied. The queries read through Get, and listeners
 * learn of changes through Notify.
 */
#include "client/sdk/social/BookmarkManager.h"

#include <algorithm>

#include "client/sdk/hub/EndPoint.h"
#include "client/sdk/hub/Hub.h"
#include "engine/core/Find.h"
#include "engine/core/NotifyAll.h"

namespace Hux::Zentro {

const BookmarkManager::Bookmarks& BookmarkManager::Get(std::int64_t owner) const {
  // One shared empty list lets Get return a reference for an unknown owner without adding an entry
  // to the map. A returned list can change with the next reply or push message, so copy it to keep
  // it.
  static const Bookmarks none;
  const Bookmarks* marks = engine::FindByKey(bookmarkCache, owner);
  return marks ? *marks : none;
}

bool BookmarkManager::HasBookmark(std::string_view guid, const Bookmarks& marks) {
  return engine::Contains(marks, guid, &Bookmark::guid);
}

bool BookmarkManager::HasBookmarkAt(std::int64_t owner, std::int32_t q, std::int32_t r) const {
  return std::ranges::any_of(Get(owner), [&](const Bookmark& mark) { return mark.q == q && mark.r == r; });
}

bool BookmarkManager::HasBookmarkFromId(std::int64_t owner, std::int32_t category) const {
  return engine::Contains(Get(owner), category, &Bookmark::id);
}

bool BookmarkManager::CanManageAllianceBookmarks(const AlliancesDB& db, const AllianceMember* member) {
  // Without a member, or if the member's rank or "officer" is not in the database, the answer is
  // no. Ranks compare by value: if "officer" has 3, a rank with 3 or 4 passes and one with 2 does
  // not.
  const AllianceRank* rank = member ? db.GetRank(member->rank) : nullptr;
  const AllianceRank* officer = db.GetRank("officer");
  return rank && officer && rank->value >= officer->value;
}

// ---- Requests

void BookmarkManager::FetchBookmarks(std::int64_t owner) {
  if (DisableFetch) return;
  const auto onReply = [this, owner](const std::string& error, const Json& marks) {
    // A failed or malformed reply leaves the cached list as it was and raises no event.
    if (!error.empty() || !marks.IsList()) return;
    Bookmarks fetched;
    for (const Json& mark : marks.Items()) {
      if (!mark.IsNull()) fetched.push_back(engine::ReadRecord<Bookmark>(mark, "bookmarks"));
    }
    // Replacing the list, not merging, also drops bookmarks that were deleted elsewhere.
    bookmarkCache[owner] = std::move(fetched);
    Notify();
  };
  Hub().ApiEndPoint()->Post("/bookmarks/fetch", {{"uid", owner}}, RawError(InSession(onReply)));
}

void BookmarkManager::FetchBookmarks(std::int64_t player, std::int64_t alliance) {
  FetchBookmarks(player);
  if (alliance != 0) FetchBookmarks(alliance);
}

void BookmarkManager::CreateBookmark(std::int64_t owner, std::int64_t player, const Bookmark& mark,
                                     Action<bool> onComplete) {
  // The lambda holds its own copy of the mark because the reply arrives after this method has
  // returned.
  const auto onReply = [this, owner, mark, onComplete = std::move(onComplete)](const std::string&, const Json& guid) {
    const bool hasSucceeded = guid.IsText() && !guid.Text().empty();
    if (hasSucceeded) {
      Bookmark newBookmark = mark;
      newBookmark.guid = guid.Text();
      // AddToCache notifies when it adds the bookmark. If a push message added it first, it
      // returns false and the event is raised here, so a successful reply raises it once either
      // way.
      if (!AddToCache(owner, newBookmark)) Notify();
    }
    onComplete(hasSucceeded);
  };
  Hub().ApiEndPoint()->Post(
      "/bookmarks/create",
      {{"uid", owner}, {"triggeruid", player}, {"id", mark.id}, {"name", mark.name}, {"q", mark.q}, {"r", mark.r}},
      RawError(InSession(onReply)));
}

void BookmarkManager::DeleteBookmark(std::int64_t owner, std::int64_t player, const std::string& guid,
                                     Action<bool> onComplete) {
  const auto onReply = [this, owner, guid, onComplete = std::move(onComplete)](const std::string& error, const Json&) {
    // The cache changes before the callback runs, so the caller already sees the list without the
    // bookmark.
    if (error.empty()) RemoveFromCache(owner, guid);
    onComplete(error.empty());
  };
  Hub().ApiEndPoint()->Post("/bookmarks/delete", {{"uid", owner}, {"triggeruid", player}, {"guid", guid}},
                            RawError(InSession(onReply)));
}

// ---- Cache

void BookmarkManager::AddBookmark(std::int64_t owner, const Json& rawBookmark) {
  AddToCache(owner, engine::ReadRecord<Bookmark>(rawBookmark, "bookmark"));
}

bool BookmarkManager::AddToCache(std::int64_t owner, const Bookmark& mark) {
  Bookmarks& marks = bookmarkCache[owner];
  // Both the response and a push message report a new bookmark.
  if (HasBookmark(mark.guid, marks)) return false;
  marks.push_back(mark);
  Notify();
  return true;
}

// Pass false for `notify` to remove several bookmarks and then raise a single event with Notify.
void BookmarkManager::RemoveFromCache(std::int64_t owner, std::string_view guid, bool notify) {
  Bookmarks* marks = engine::FindByKey(bookmarkCache, owner);
  if (!marks) return;
  std::erase_if(*marks, [&](const Bookmark& mark) { return mark.guid == guid; });
  if (notify) Notify();
}

void BookmarkManager::RemoveAllFromCache(std::int64_t owner) {
  if (bookmarkCache.erase(owner) > 0) Notify();
}

void BookmarkManager::Notify() { engine::NotifyAll("BookmarkManager.onChanged", onChanged); }

}  // namespace Hux::Zentro
