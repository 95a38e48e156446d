#include "client/sdk/chat/UserProfile.h"

#include <utility>

#include "client/core/data/Dot.h"
#include "client/core/runtime/Time.h"
#include "client/sdk/hub/Hub.h"
#include "client/sdk/social/Alliance.h"

namespace Hux::Zentro {

UserProfile::UserProfile(const engine::Json& data, bool isAbbreviated)
    : uid(data["uid"]),
      aid(data["aid"]),
      cid(Dot::String("cid", data)),
      puid(Dot::String("puid", data)),
      name(Dot::String("name", data)),
      tag(Dot::String("tag", data)),
      profileSprite(Dot::String("playerData.pp", data)),
      lastLogin(Dot::Integer("time_last", data)),
      locale(Dot::String("locale", data)),
      language(Dot::String("lang", data)),
      faction(Dot::String("faction.id", data)),
      gameData(data),
      fetched(Dot::Integer("_createTime", data, Time::Now())),
      isAbbreviated(Dot::Bool("_abbrivated", data, isAbbreviated)) {
  if (data["alliance"].IsTable()) alliance = std::make_shared<Alliance>(data["alliance"]);
  if (data["levelrewards"].IsTable()) levelRewards = LevelRewardsStatus(data["levelrewards"]);
}

bool UserProfile::IsLocal() const {
  const Hub* hub = Hub::Instance();
  return hub && uid == Id(hub->LocalUserId());
}

std::int32_t UserProfile::GetIntStat(std::string_view id, std::int32_t defaultValue) const {
  return Dot::Integer("", gameData["gamestats"][id], defaultValue);
}

void UserProfile::UpdateAllianceData(Id newAid, std::string newTag, std::shared_ptr<Alliance> newAlliance) {
  aid = newAid;
  tag = std::move(newTag);
  alliance = std::move(newAlliance);
}

}  // namespace Hux::Zentro
