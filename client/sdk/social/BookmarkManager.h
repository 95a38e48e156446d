#pragma once

#include <cstdint>
#include <map>
#include <string>
#include <string_view>
#include <vector>

#include "client/sdk/hub/SubSystem.h"
#include "client/sdk/social/AlliancesDB.h"
#include "client/sdk/social/Bookmark.h"
#include "engine/core/Class.h"

namespace Hux::Zentro {

// Holds the player's bookmarks on the map, and the alliance's, which all members see. They are stored by their owner's
// ID:
//
//   for (const Bookmark& mark : marks.Get(AllianceUtils::LocalAID())) ...
class BookmarkManager : public SubSystem {
 public:
  using Bookmarks = std::vector<Bookmark>;

  Action<> onChanged;
  bool DisableFetch = false;  // whether the feature is switched off

  const Bookmarks& Get(std::int64_t owner) const;  // in order of arrival
  static bool HasBookmark(std::string_view guid, const Bookmarks& marks);
  bool HasBookmarkAt(std::int64_t owner, std::int32_t q, std::int32_t r) const;
  bool HasBookmarkFromId(std::int64_t owner, std::int32_t category) const;
  static bool CanManageAllianceBookmarks(const AlliancesDB& db, const AllianceMember* member);

  void FetchBookmarks(std::int64_t owner);
  void FetchBookmarks(std::int64_t player, std::int64_t alliance);  // `alliance`: 0 if there is none
  // The callback receives whether it succeeded. `player` is the one who makes the change.
  void CreateBookmark(std::int64_t owner, std::int64_t player, const Bookmark& mark, Action<bool> onComplete);
  void DeleteBookmark(std::int64_t owner, std::int64_t player, const std::string& guid, Action<bool> onComplete);

  // ---- Changes by others
  void AddBookmark(std::int64_t owner, const Json& rawBookmark);
  bool AddToCache(std::int64_t owner, const Bookmark& mark);  // false if it exists already
  void RemoveFromCache(std::int64_t owner, std::string_view guid, bool notify = true);
  void RemoveAllFromCache(std::int64_t owner);
  void Notify();  // raises onChanged

  // ---- For the hub
  void Initialize(const Config&) override {}
  void Connect() override { SetState(SubSystemState::Connected); }
  void Disconnect(bool /*isLogout*/) override {}

 private:
  std::map<std::int64_t, Bookmarks> bookmarkCache;
};

}  // namespace Hux::Zentro
