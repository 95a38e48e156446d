/*
 * Builds the chat's channels for the continent, the alliance and private conversations, and
 * derives badge numbers and the waiting time for item requests from the current state. Each
 * channel combines an id, a localization key or name, its sources and a ChannelConfig that says
 * how it is read and written. The order in which channels are added is the order of the returned
 * list. Conditions tested while building hold until the lists are built again, whereas functions
 * stored in a config are evaluated when they are called.
 */
#include "client/social/chat/Utils.h"

#include <algorithm>

#include "client/core/runtime/Time.h"
#include "client/modes-extra/ave/data/AvEManager.h"
#include "client/modes-extra/ave/rules/AvEUtils.h"
#include "client/progression/tutorial/rules/NUEUtils.h"
#include "client/rules/data/BalanceDataFacade.h"
#include "client/rules/data/GlobalValues.h"
#include "client/sdk/hub/Hub.h"
#include "client/sdk/services/MOTDManager.h"
#include "client/sdk/social/AlliancesManager.h"
#include "client/sdk/social/InvitesManager.h"
#include "client/session/FeatureKillManager.h"
#include "client/session/LocalPlayerUtils.h"
#include "client/session/MOTDView.h"
#include "client/social/AllianceUtils.h"
#include "client/social/chat/Channel.h"
#include "client/social/chat/ChatSource.h"
#include "client/social/chat/ChatUtils.h"
#include "client/social/chat/Sources.h"
#include "client/social/chat/views/LockedAllianceChannelView.h"
#include "engine/core/Find.h"
#include "engine/core/Text.h"

using Hux::Zentro::Hub;

namespace SocialActivity {
namespace {

using Filter = ChatSource::Filter;

bool Always() { return true; }
bool IsNoOfficer() { return !AllianceUtils::IsOfficerOrHigher(); }

// Settings for channels in which nobody can write.
ChannelConfig ReadOnlyConfig(std::string reason = {}) {
  ChannelConfig config;
  config.preventPosting = &Always;
  config.postErrorMessage = std::move(reason);
  return config;
}

ChannelConfig InputConfig(ChannelInputMethod input) {
  ChannelConfig config;
  config.inputMethod = input;
  return config;
}

std::shared_ptr<Channel> MakeChannel(std::string_view id, const char* name, std::vector<Channel::SourcePtr> sources,
                                     ChannelConfig config) {
  return std::make_shared<Channel>(std::string(id), name, std::move(sources), std::move(config));
}

std::shared_ptr<Channel> MakeSearchChannel() {
  const auto search = std::make_shared<AllianceSearchResultsSource>();
  // Requests recommendations at once, so that the channel has something to show. This can't move
  // into the source's constructor, because replies reach it through a weak pointer that needs an
  // owner. The override declares no default for the attributes, hence the explicit {}; the call
  // through ITextInputAccepter below can omit them.
  search->SubmitInput("", {});
  ChannelConfig config = InputConfig(ChannelInputMethod::Search);
  config.contentOrigin = ContentOrigin::Top;
  config.shouldBadgeNewMessages = false;
  config.onChannelSelected = [](Channel& channel) {
    // Refreshes the recommendations, but leaves the results of a query that the player has typed.
    // The source itself limits how often an empty query is sent.
    if (channel.TextInputAccepter->SavedInput().empty()) channel.TextInputAccepter->SubmitInput("");
  };
  return MakeChannel(Utils::JoinAllianceChannelID, "ID_ALLIANCE_CHANNEL_JOIN_ALLIANCE", {search}, config);
}

// Adds the channel of the player's squad for each active run on the islands.
void AddAvEChannels(std::int64_t aid, Utils::Channels& channels) {
  const auto rooms = ChatUtils::GetAvEChatRooms(aid);
  auto* manager = Hub::Find<AvEManager>();
  if (rooms.empty() || !manager) return;
  int namedCount = 0;
  for (const AvEManager::Run& run : manager->ActiveAvEs()) {
    // A run in which the local player takes no part gets no channel.
    const AvE::AvEParticipantData* player = AvEUtils::GetParticipant(*run, LocalPlayerUtils::uid());
    if (!player) continue;
    // Rooms and runs are linked only by name: the room's name must contain the player's
    // instanceId. The run is skipped if none does.
    const auto room =
        engine::FindIf(rooms, [&](const auto& each) { return engine::ContainsText(each->name, player->instanceId); });
    if (!room) continue;
    const std::string& id = room->name;
    std::string name = "AvE " + std::to_string(namedCount);
    // The type's display name replaces the numbered name, which remains only if the configuration
    // is missing.
    if (const AvE::AvETypeConfig* type = AvEUtils::GetConfig(run->aveConfigId)) {
      name = type->displayName;
      ++namedCount;
    } else {
      engine::log::Error("No AvETypeConfig found for instanceId={} aveConfigId={}", id, run->aveConfigId);
    }
    ChannelConfig config = InputConfig(ChannelInputMethod::Text);
    config.suppressForMiniChat = true;
    channels.push_back(MakeChannel(id, name.c_str(), {std::make_shared<ChatSource>(room)}, config));
  }
}

}  // namespace

// ---- The continent

Utils::Channels Utils::GetContinentChannels() {
  Channels channels;
  // Without its room, the channel is left out rather than shown empty. The same goes for the
  // faction's channel.
  if (const auto room = ChatUtils::GetGlobalChatRoom()) {
    ChannelConfig config = InputConfig(ChannelInputMethod::Text);
    config.shouldBadgeNewMessages = config.shouldShowAnimatedEmojis = false;
    config.showShout = true;
    channels.push_back(MakeChannel(DefaultContinentChannelID, "ID_CONTINENT_CHANNEL_GENERAL",
                                   {std::make_shared<ChatSource>(room)}, config));
  }
  if (const auto room = ChatUtils::GetFactionChatRoom(LocalPlayerUtils::Faction())) {
    ChannelConfig config = InputConfig(ChannelInputMethod::Text);
    config.shouldBadgeNewMessages = config.shouldShowAnimatedEmojis = false;
    channels.push_back(
        MakeChannel("CONTINENT_FACTION", "ID_CONTINENT_CHANNEL_FACTION", {std::make_shared<ChatSource>(room)}, config));
  }
  ChannelConfig mail = ReadOnlyConfig();
  // GetBadgeCountForMiniChat() also uses this flag to recognize the mail channel, so setting it on
  // another channel changes how that one is counted there.
  mail.badgeConsidersReadFlag = true;
  channels.push_back(
      MakeChannel("CONTINENT_SYSTEM", "ID_CONTINENT_CHANNEL_SYSTEM", {std::make_shared<SystemSource>()}, mail));
  if (FeatureKillManager::IsFeatureActive(FeatureKillManager::MOTD) && NUEUtils::IsNUEIslandComplete()) {
    ChannelConfig newsConfig = ReadOnlyConfig();
    // Runs when the view is needed, so it reads the templates of that moment, not those known when
    // the channels were built.
    newsConfig.channelOverride = [] {
      MOTDViewProperties pages;
      if (const auto* messagesOfTheDay = Hub::Find<Hux::Zentro::MOTDManager>())
        pages.templates = messagesOfTheDay->Templates();
      using ReactiveViewLayer::ViewContext;
      // Covers a missing manager as well as an empty list, since `pages.templates` is empty in
      // both cases.
      if (pages.templates.empty()) return ViewContext::Prefab("QuietChannel", "UI/SharedComponents/Chat/QuietChannel");
      return ViewContext::Element<MOTDView>("MOTDView", pages);
    };
    channels.push_back(MakeChannel("CONTINENT_MOTD", "ID_CONTINENT_CHANNEL_MOTD", {}, newsConfig));
  }
  channels.push_back(MakeSearchChannel());
  ChannelConfig invites;
  invites.contentOrigin = ContentOrigin::Top;
  // Shows the player's side of joining: invitations received and requests sent. The officers'
  // channel takes the other side, the requests that others have sent.
  channels.push_back(
      MakeChannel("ALLIANCE_PENDING_INVITES", "ID_ALLIANCE_CHANNEL_PENDING_INVITES",
                  {std::make_shared<InviteSource>(InviteSource::Settings{
                      .categories = {"alliance_join"}, .includeSentRequests = true, .includeInvites = true})},
                  invites));
  return channels;
}

// ---- The alliance

Utils::Channels Utils::GetAllianceChannels(std::int64_t, std::int64_t aid,
                                           const std::shared_ptr<ClientContinentContext>& context) {
  // An alliance id of 0 means that the player has no alliance.
  return aid == 0 ? GetNonAllianceMemberChannels() : GetAllianceMemberChannels(context);
}

Utils::Channels Utils::GetAllianceMemberChannels(const std::shared_ptr<ClientContinentContext>& context) {
  const std::int64_t aid = AllianceUtils::LocalAID();
  const Filter events{{{"allianceEvent"}}};
  // The general channel and the rallies read the same room through different kinds of sources.
  const auto room = ChatUtils::GetAllianceChatRoom(aid);
  Channels channels;
  if (const auto announcements = ChatUtils::GetAllianceAnnounceChatRoom(aid)) {
    const std::string id(AllianceAnnouncementsChannelId);
    // The rank is read here, once, to choose between the two configurations. After a promotion the
    // channels must be built again before the player can write announcements.
    channels.push_back(MakeChannel(id, "ID_ALLIANCE_CHANNEL_ANNOUNCEMENTS",
                                   {std::make_shared<ChatSource>(announcements, Filter(), Filter(), id)},
                                   IsNoOfficer() ? ReadOnlyConfig("ID_ALLIANCE_CHANNEL_ANNOUNCEMENTS_LOCKED")
                                                 : InputConfig(ChannelInputMethod::Text)));
  }
  const Filter newsEvents{{{"alliance-shareHex", "alliance-join", "alliance-leave", "alliance-kick", "alliance-promote",
                            "alliance-demote", "alliance-shareCombat"}}};
  channels.push_back(
      MakeChannel(DefaultAllianceChannelID, "ID_ALLIANCE_CHANNEL_GENERAL",
                  {std::make_shared<ChatSource>(room, events, newsEvents, std::string(DefaultAllianceChannelID))},
                  InputConfig(ChannelInputMethod::Text)));
  if (const auto officers = ChatUtils::GetAllianceOfficerChatRoom(aid)) {
    const Filter requests{{{"alliance-invJoin", "alliance-reqJoin"}}};
    channels.push_back(MakeChannel("ALLIANCE_OFFICER", "ID_ALLIANCE_CHANNEL_OFFICER",
                                   {std::make_shared<ChatSource>(officers, events, requests),
                                    std::make_shared<InviteSource>(InviteSource::Settings{
                                        .categories = {"alliance_join"}, .includeRequests = true})},
                                   InputConfig(ChannelInputMethod::Text)));
  } else {
    ChannelConfig locked;
    // Stores the function itself, not its result, so the rank is checked at each call. This
    // placeholder has the id of the real channel but no sources, because there is no officers'
    // room to read from.
    locked.preventViewing = locked.preventPosting = &IsNoOfficer;
    locked.postErrorMessage = "ID_ALLIANCE_CHANNEL_OFFICER_LOCKED";
    channels.push_back(MakeChannel("ALLIANCE_OFFICER", "ID_ALLIANCE_CHANNEL_OFFICER", {}, locked));
  }
  channels.push_back(MakeChannel(AllianceRalliesID, "ID_ALLIANCE_CHANNEL_RALLIES",
                                 {std::make_shared<RallySource>(room, context)}, ReadOnlyConfig()));
  ChannelConfig donations = InputConfig(ChannelInputMethod::DonationRequest);
  donations.actionOverride = true;
  // Items can be given repeatedly. If a request allows 3 and the player has given 1, it is still
  // actionable here, while with the settings of the help channel below it would not be.
  channels.push_back(
      MakeChannel(AllianceDonationsChannelID, "ID_ALLIANCE_CHANNEL_DONATIONS",
                  {std::make_shared<InviteSource>(InviteSource::Settings{.categories = {"item_help"},
                                                                         .includeRequests = true,
                                                                         .includeSentRequests = true,
                                                                         .actionableUntilMaxAccepts = true})},
                  donations));
  channels.push_back(
      MakeChannel(AllianceHelpChannelID, "ID_ALLIANCE_CHANNEL_HELP",
                  {std::make_shared<InviteSource>(InviteSource::Settings{
                      .categories = {"timer_help"}, .includeRequests = true, .includeSentRequests = true})},
                  InputConfig(ChannelInputMethod::HelpAll)));
  const auto rewards = std::make_shared<LogSource>(context, std::set<std::string, std::less<>>{"reward"});
  ChannelConfig gifts = InputConfig(ChannelInputMethod::ClaimAllGifts);
  // Holds the source weakly, so the config doesn't extend its life; once the source is gone,
  // nothing counts as claimable. HasAnyActionable() is evaluated at each call and so follows
  // claims without a rebuild.
  gifts.isActionable = [source = std::weak_ptr(rewards)] {
    const auto alive = source.lock();
    return alive && alive->HasAnyActionable();
  };
  channels.push_back(MakeChannel("ALLIANCE_GIFTS", "ID_ALLIANCE_CHANNEL_GIFTS", {rewards}, gifts));
  AddAvEChannels(aid, channels);
  // With an empty set of types, LogSource matches no entry, so the feed stays empty.
  channels.push_back(MakeChannel("ALLIANCE_FEED", "ID_ALLIANCE_CHANNEL_FEED",
                                 {std::make_shared<LogSource>(context, std::set<std::string, std::less<>>())},
                                 ReadOnlyConfig("ID_FEATURE_DISABLED")));
  return channels;
}

Utils::Channels Utils::GetNonAllianceMemberChannels() {
  ChannelConfig config = ReadOnlyConfig();
  config.preventViewing = &Always;
  Channels channels;
  // Builds both strings from one suffix: "GIFTS" gives "ALLIANCE_GIFTS" and
  // "ID_ALLIANCE_CHANNEL_GIFTS". The ids must match those of the members' channels wherever code
  // looks up a channel by id.
  for (const char* suffix : {"ANNOUNCEMENTS", "GENERAL", "OFFICER", "RALLIES", "DONATIONS", "HELP", "GIFTS", "FEED"}) {
    const std::string id = std::string("ALLIANCE_") + suffix, name = std::string("ID_ALLIANCE_CHANNEL_") + suffix;
    // Captures copies, because both strings end with this iteration while the function lives on in
    // the channel. MakeChannel() takes the config by value, so replacing the override in the next
    // iteration doesn't affect channels already made.
    config.channelOverride = [id, name] { return LockedAllianceChannelView::Element(id, name); };
    channels.push_back(MakeChannel(id, name.c_str(), {}, config));
  }
  return channels;
}

// ---- Private conversations

bool Utils::IsViewedLater(const std::shared_ptr<Channel>& a, const std::shared_ptr<Channel>& b) {
  // The comparison must stay strict: with >=, two channels viewed at the same time would each come
  // before the other, which a sort doesn't allow.
  return a->LastViewedTS > b->LastViewedTS;
}

Utils::Channels Utils::GetPrivateChannels() {
  Channels channels;
  const auto* chat = Hub::Find<Hux::Zentro::ChatManager>();
  if (!chat) return channels;
  for (const auto& room : chat->GetRoomsByType("private_users")) {
    ChannelConfig config = InputConfig(ChannelInputMethod::Text);
    config.canLeave = config.sendIsTypingUpdates = true;
    // Falls back to an empty table, so that `participants` is a table even if the room's attribute
    // is missing or has another type.
    config.participants = room->attributes["n"].IsTable() ? room->attributes["n"] : engine::Json::Table();
    channels.push_back(std::make_shared<PrivateChannel>(room->name, LocalPlayerUtils::uid(),
                                                        std::make_shared<ChatSource>(room), std::move(config)));
  }
  // Puts the most recently viewed conversation first; those with equal times stay in the order of
  // the rooms.
  std::ranges::stable_sort(channels, &IsViewedLater);
  return channels;
}

// ---- Badges

std::int32_t Utils::GetBadgeCount(const Channels& channels, const Channel* currentChannel, bool isSelected) {
  std::int32_t count = 0;
  for (const auto& channel : channels) {
    count += channel->ActionableMessageCount;
    if (!isSelected || channel.get() != currentChannel) count += channel->NewMessageCount;
  }
  return count;
}

std::int32_t Utils::GetBadgeCountForMiniChat(const Channels& channels) {
  std::int32_t count = 0;
  for (const auto& channel : channels) {
    if (channel->Config.suppressForMiniChat) continue;
    const bool isMail = channel->Config.badgeConsidersReadFlag;
    // Mail counts until it is read, other messages only while they are new. Mail with 5 unread and
    // 2 new messages adds 5, plus its actionable ones.
    count += channel->ActionableMessageCount + (isMail ? channel->GetUnreadMessageCount() : channel->NewMessageCount);
  }
  return count;
}

// ---- Asking for an item

std::int32_t Utils::GetItemRequestCooldownEndTS() {
  const auto alliance = AllianceUtils::GetLocalAlliance();
  const auto* member = alliance ? AllianceUtils::GetMember(*alliance, LocalPlayerUtils::uid()) : nullptr;
  const auto* invites = Hub::Find<Hux::Zentro::InvitesManager>();
  if (!member || !invites) return 0;
  std::int32_t lastRequest = 0;
  // Requests of other categories, such as timer_help, don't start this cooldown.
  for (const auto& request : invites->sentRequests()) {
    if (request->type == request->kRequest && request->category == "item_help")
      lastRequest = std::max(lastRequest, request->ts);
  }
  const GlobalValues::Info& values = BalanceDataFacade::Instance().Section(&BalanceData::global_values);
  return std::max(lastRequest + values.DonationRequestCooldown, member->earliestDonationRequest);
}

// At the exact second of the end, the player still has to wait.
bool Utils::CanRequestItem() { return GetItemRequestCooldownEndTS() < Hux::Time::Now(); }

bool Utils::CannotRequestItemBecauseUserRecentlyChangedAlliance() {
  const auto* invites = Hub::Find<Hux::Zentro::InvitesManager>();
  // With nothing sent, `lastRequest` is 0 and the cooldown counted from it is long over. A
  // remaining wait must then come from `earliestDonationRequest`.
  return !CanRequestItem() && invites && invites->sentRequests().empty();
}

}  // namespace SocialActivity
