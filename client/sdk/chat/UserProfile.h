#pragma once

#include <cstdint>
#include <functional>
#include <map>
#include <memory>
#include <string>
#include <string_view>
#include <utility>
#include <vector>

#include "client/core/data/Id.h"
#include "client/core/runtime/Action.h"
#include "client/sdk/chat/UserTitle.h"
#include "client/sdk/goods/ResourcesStatus.h"
#include "client/sdk/rewards/LevelRewardsManager.h"
#include "engine/core/Json.h"

namespace Hux::Zentro {

struct Alliance;

// A player's public profile. UserProfileManager provides them.
struct UserProfile : std::enable_shared_from_this<UserProfile> {
  Id uid, aid;                // `aid`: the alliance; Id::Null if there is none
  std::string cid;            // the continent where the player lives
  std::string puid;           // number by which players find each other
  std::string name, tag;      // `tag`: the alliance's tag
  std::string profileSprite;  // the player's picture; "" if none was chosen
  std::int32_t lastLogin = 0;
  std::string locale, language, faction;
  std::shared_ptr<Alliance> alliance;  // null if the player has none
  UserTitle activeTitle;               // the title that is displayed; its id is "" if there is none
  std::string highestRank;             // the highest rank among all earned titles
  std::vector<UserTitle> myTitles;     // earned titles, once loaded
  LevelRewardsStatus levelRewards;
  ResourcesStatus resources;

  explicit UserProfile(const engine::Json& data, bool isAbbreviated = false);

  // Reads the profile again from a table. If `data` is not a table, only removes the statistics.
  void ParseData(const engine::Json& data, bool abbreviated);
  void UpdateProfile();  // updates the local player's name, which may have changed since the profile was fetched

  bool IsValid() const { return uid.Valid(); }
  bool IsLocal() const;   // whether this is the local player's profile
  bool isLegend() const;  // whether the player has the highest rank
  const std::string& GetLocalizedTitle() const { return activeTitle.title(); }

  // Statistics such as "pcs". If one is missing or has another type, the default is returned.
  std::int32_t GetIntStat(std::string_view id, std::int32_t defaultValue = 0) const;
  float GetFloatStat(std::string_view id, float defaultValue = 0) const;
  std::string GetStringStat(std::string_view id, std::string_view defaultValue = {}) const;
  engine::Json GetJSONStat(std::string_view id, const engine::Json& defaultValue = {}) const;

  // Only the local player's title can be changed. The callbacks get the resulting title or titles.
  void setActiveTitle(const UserTitle& title, Action<const UserTitle&> callback);
  void clearActiveTitle(Action<> callback);
  void loadMyTitles(Action<const std::vector<UserTitle>&> callback);

  void UpdateAllianceData(Id aid, std::string tag, std::shared_ptr<Alliance> alliance);
  void UpdateProfileSprite(std::string sprite) { profileSprite = std::move(sprite); }

  // All statistics by id, one map for each type.
  template <class T>
  using Stats = std::map<std::string, T, std::less<>>;
  Stats<std::int32_t> gameIntStats() const;
  Stats<float> gameFloatStats() const;
  Stats<std::string> gameStringStats() const;
  Stats<engine::Json> gameJSONStats() const;

  std::string ToString() const;  // for logs

  // ---- For the manager's cache
  bool IsStale() const;            // whether it is outdated as a full profile
  bool IsAbbrivatedStale() const;  // whether it is outdated even for a list of players
  bool IsAbbrivated() const { return isAbbreviated; }
  std::int32_t CompareTo(const UserProfile& other) const;  // -1 if this profile was fetched earlier, otherwise 1
  engine::Json gameData;                                   // the table that the profile was read from
  std::int32_t fetchTime = 0;                              // when it was fetched, in seconds of server time
  bool isAbbreviated = false;                              // whether it came from a bulk reply, which has less data

 private:
  // Returns null if the statistic is missing or of another type.
  const engine::Json* FindStat(std::string_view id, std::string_view expectedType) const;
  template <class Get>
  auto CollectStats(std::string_view expectedType, bool (engine::Json::*isReadable)() const, const Get& get) const;
};

}  // namespace Hux::Zentro
