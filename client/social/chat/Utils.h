#pragma once

#include <cstdint>
#include <memory>
#include <string>
#include <string_view>
#include <vector>

#include "client/world/data/ClientContinentContext.h"

namespace SocialActivity {

class Channel;

// Creates the channels of the chat, and counts their badges. Each call creates new channels.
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
  // Without an alliance, the channels only explain what they would offer to members.
  static Channels GetAllianceChannels(std::int64_t uid, std::int64_t aid,
                                      const std::shared_ptr<ClientContinentContext>& context);
  static Channels GetPrivateChannels();

  static bool IsViewedLater(const std::shared_ptr<Channel>& a, const std::shared_ptr<Channel>& b);
  // If `isSelected`, new messages in `currentChannel` don't count, because the player is looking at them.
  static std::int32_t GetBadgeCount(const Channels& channels, const Channel* currentChannel, bool isSelected);
  static std::int32_t GetBadgeCountForMiniChat(const Channels& channels);

  // ---- Item requests to alliance members
  static bool CanRequestItem();
  static std::int32_t GetItemRequestCooldownEndTS();  // in seconds; 0 without an alliance
  static bool CannotRequestItemBecauseUserRecentlyChangedAlliance();

 private:
  static Channels GetAllianceMemberChannels(const std::shared_ptr<ClientContinentContext>& context);
  static Channels GetNonAllianceMemberChannels();
};

}  // namespace SocialActivity
