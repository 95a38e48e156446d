#pragma once

#include <cstdint>
#include <memory>
#include <string>
#include <string_view>
#include <vector>

#include "client/core/data/Id.h"
#include "client/core/runtime/Action.h"
#include "client/sdk/chat/UserTitle.h"
#include "client/sdk/goods/ResourcesStatus.h"
#include "client/sdk/rewards/LevelRewardsManager.h"
#include "engine/core/Json.h"

namespace Hux::Zentro {

struct Alliance;

// A player, as everybody may see him. UserProfileManager has them.
struct UserProfile : std::enable_shared_from_this<UserProfile> {
  Id uid, aid;                // his alliance; Null without one
  std::string cid;            // the continent that he lives on
  std::string puid;           // his number, as players tell it each other
  std::string name, tag;      // the tag is his alliance's
  std::string profileSprite;  // his picture; "" while he has chosen none
  std::int32_t lastLogin = 0;
  std::string locale, language, faction;
  std::shared_ptr<Alliance> alliance;  // null without one
  UserTitle activeTitle;               // that he bears; its id is "" without one
  std::string highestRank;             // of all his titles
  std::vector<UserTitle> myTitles;     // that he has earned, once they were asked for
  LevelRewardsStatus levelRewards;
  ResourcesStatus resources;

  explicit UserProfile(const engine::Json& data, bool isAbbreviated = false);

  bool IsValid() const { return uid.Valid(); }
  bool IsLocal() const;  // the player of this device
  bool isLegend() const;  // nobody ranks higher
  const std::string& GetLocalizedTitle() const { return activeTitle.title(); }

  // What is counted of him, such as "pcs". What is of another kind, or not counted, gives the default.
  std::int32_t GetIntStat(std::string_view id, std::int32_t defaultValue = 0) const;
  float GetFloatStat(std::string_view id, float defaultValue = 0) const;
  std::string GetStringStat(std::string_view id, std::string_view defaultValue = {}) const;
  engine::Json GetJSONStat(std::string_view id, const engine::Json& defaultValue = {}) const;

  // The player of this device alone can change his title. The callbacks hear what he bears, or has, then.
  void setActiveTitle(const UserTitle& title, Action<const UserTitle&> callback);
  void clearActiveTitle(Action<> callback);
  void loadMyTitles(Action<const std::vector<UserTitle>&> callback);

  void UpdateAllianceData(Id aid, std::string tag, std::shared_ptr<Alliance> alliance);
  void UpdateProfileSprite(std::string sprite) { profileSprite = std::move(sprite); }

  // ---- For the manager, which keeps profiles for a while
  engine::Json gameData;       // the table that it was read from
  std::int32_t fetched = 0;    // when, in seconds of the server's clock
  bool isAbbreviated = false;  // one of many in a reply

 private:
  const engine::Json* FindStat(std::string_view id, std::string_view kind) const;  // null when it is no such one
};

}  // namespace Hux::Zentro
