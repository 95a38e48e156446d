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

// Holds the places that the player has marked, and those of his alliance, which all members see. Both go by the id of
// their owner:
//
//   for (const Bookmark& mark : marks.Get(AllianceUtils::LocalAID())) ...
class BookmarkManager : public SubSystem {
 public:
  using Bookmarks = std::vector<Bookmark>;

  Action<> onChanged;
  bool DisableFetch = false;  // the feature is switched off

  const Bookmarks& Get(std::int64_t owner) const;  // in the order in which they came
  bool HasBookmarkAt(std::int64_t owner, std::int32_t q, std::int32_t r) const;
  bool HasBookmarkFromId(std::int64_t owner, std::int32_t category) const;
  static bool CanManageAllianceBookmarks(const AlliancesDB& db, const AllianceMember* member);

  void FetchBookmarks(std::int64_t owner);
  void FetchBookmarks(std::int64_t player, std::int64_t alliance);  // 0: he has none
  // The callback hears whether it was done. `player` is who does it.
  void CreateBookmark(std::int64_t owner, std::int64_t player, const Bookmark& mark, Action<bool> onComplete);
  void DeleteBookmark(std::int64_t owner, std::int64_t player, const std::string& guid, Action<bool> onComplete);

  // ---- What others did
  void AddToCache(std::int64_t owner, const Bookmark& mark);  // unless it is there
  void RemoveFromCache(std::int64_t owner, std::string_view guid);
  void RemoveAllFromCache(std::int64_t owner);

  // ---- For the hub
  void Initialize(const Config&) override {}
  void Connect() override { SetState(SubSystemState::Connected); }
  void Disconnect(bool /*isLogout*/) override {}

 private:
  std::map<std::int64_t, Bookmarks> bookmarkCache;
};

}  // namespace Hux::Zentro
