#pragma once

#include <cstdint>
#include <memory>
#include <string>
#include <string_view>

#include "client/core/data/Id.h"
#include "client/sdk/rewards/LevelRewardsManager.h"
#include "engine/core/Json.h"

namespace Hux::Zentro {

struct Alliance;

// A player, as everybody may see him. UserProfileManager has them.
struct UserProfile {
  Id uid, aid;                // his alliance; Null without one
  std::string cid;            // the continent that he lives on
  std::string puid;           // his number, as players tell it each other
  std::string name, tag;      // the tag is his alliance's
  std::string profileSprite;  // his picture; "" while he has chosen none
  std::int32_t lastLogin = 0;
  std::string locale, language, faction;
  std::shared_ptr<Alliance> alliance;  // null without one
  LevelRewardsStatus levelRewards;

  explicit UserProfile(const engine::Json& data, bool isAbbreviated = false);

  bool IsValid() const { return uid.Valid(); }
  bool IsLocal() const;                                                               // the player of this device
  std::int32_t GetIntStat(std::string_view id, std::int32_t defaultValue = 0) const;  // what is counted of him: "pcs"
  void UpdateAllianceData(Id aid, std::string tag, std::shared_ptr<Alliance> alliance);
  void UpdateProfileSprite(std::string sprite) { profileSprite = std::move(sprite); }

  // ---- For the manager, which keeps profiles for a while
  engine::Json gameData;       // the table that it was read from
  std::int32_t fetched = 0;    // when, in seconds of the server's clock
  bool isAbbreviated = false;  // one of many in a reply
};

}  // namespace Hux::Zentro
