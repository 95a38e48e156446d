#pragma once

#include <cstdint>
#include <memory>
#include <string>
#include <string_view>
#include <vector>

#include "client/world/data/ClientContinentContext.h"

namespace SocialActivity {

class Channel;

// Which channels there are, and what their badges count. Each call makes new ones.
struct Utils {
  using Channels = std::vector<std::shared_ptr<Channel>>;

  static constexpr std::string_view DefaultContinentChannelID = "CONTINENT_GENERAL";
  static constexpr std::string_view DefaultAllianceChannelID = "ALLIANCE_GENERAL";
  static constexpr std::string_view AllianceAnnouncementsChannelId = "ALLIANCE_ANNOUNCEMENTS";
  static constexpr std::string_view JoinAllianceChannelID = "ALLIANCE_JOIN";
  static constexpr std::string_view AllianceDonationsChannelID = "ALLIANCE_DONATIONS";
  static constexpr std::string_view AllianceHelpChannelID = "ALLIANCE_HELP";
  static constexpr std::string_view AllianceRalliesID = "ALLIANCE_RALLIES";

  static Channels GetContinentChannels();
  // Without an alliance they say what he misses.
  static Channels GetAllianceChannels(std::int64_t uid, std::int64_t aid,
                                      const std::shared_ptr<ClientContinentContext>& context);
  static Channels GetPrivateChannels();

  static bool IsViewedLater(const std::shared_ptr<Channel>& a, const std::shared_ptr<Channel>& b);
  // The channel on the screen does not count its news, if that list `isSelected`.
  static std::int32_t GetBadgeCount(const Channels& channels, const Channel* currentChannel, bool isSelected);
  static std::int32_t GetBadgeCountForMiniChat(const Channels& channels);

  // ---- Asking members for an item, which takes a while until one may again
  static bool CanRequestItem();
  static std::int32_t GetItemRequestCooldownEndTS();  // in seconds; 0: it has ended
  static bool CannotRequestItemBecauseUserRecentlyChangedAlliance();

 private:
  static Channels GetAllianceMemberChannels(const std::shared_ptr<ClientContinentContext>& context);
  static Channels GetNonAllianceMemberChannels();
};

}  // namespace SocialActivity
