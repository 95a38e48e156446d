/*
 * Turns the channels of a mode into a navigation list and handles taps on its entries. Render
 * filters the channels and passes the rest to NavItem, which gets badge, picture and online
 * indicator from the static helpers. A tap doesn't change the selection here: it dispatches a
 * SelectChannelAction, and the highlight follows when the list is rendered with the mode's new
 * current channel. Click handlers carry a channel's id and not a pointer, so closing has to look
 * the channel up again and may find none.
 */
#include "client/social/chat/views/ChannelListView.h"

#include <string_view>
#include <utility>

#include "client/fx/AudioClick.h"
#include "client/sdk/chat/ChatManager.h"
#include "client/sdk/social/AlliancesManager.h"
#include "client/session/LocalPlayerUtils.h"
#include "client/social/AllianceUtils.h"
#include "client/social/chat/ChatPersistanceUtils.h"
#include "client/social/chat/views/OnlineIndicatorView.h"
#include "client/ui/kit/NavListView.h"
#include "client/ui/kit/StyleGuide.h"
#include "client/ui/kit/UIUtils.h"
#include "engine/core/Find.h"

using Hux::Zentro::AlliancesManager;
using ReactiveViewLayer::Dispatcher;
using ReactiveViewLayer::ElementPtr;

namespace SocialActivity {

void ChannelListView::ComponentDidMount() {
  Listen<AlliancesManager>(&AlliancesManager::OnMemberUpdated, &ChannelListView::OnMemberUpdated);
}

// Renders the list again, because the member may have come online.
void ChannelListView::OnMemberUpdated(const Hux::Zentro::Alliance::Member&, const AlliancePtr& alliance) {
  // Updates for other alliances, or without one, don't cause a rendering.
  if (alliance && alliance->aid == AllianceUtils::LocalAID()) MarkDirty();
}

ElementPtr ChannelListView::Render() {
  NavListView::Properties list{.elementSize = 88, .scrollerWidth = 314, .scrollerHeight = 620};
  const auto currentChannel = props->mode->CurrentChannel();
  for (const auto& channel : props->mode->Channels) {
    // The time of the newest message is passed along so that a hidden conversation can come back
    // when a later one arrives.
    const bool isVisible = ChatPersistanceUtils::Instance().IsVisible(channel->ID, channel->NewestMessageTS);
    if (channel->Config.invisibleInList || !isVisible) continue;
    list.items.push_back(NavItem(*channel, channel == currentChannel));
  }
  auto root = GetComponentRoot();
  root->Add(NavListView::Element(list));
  return root;
}

// Returns the indicator for the first other participant whose online status is known.
static OnlineIndicatorView::Properties MakeIndicator(const Channel& channel) {
  OnlineIndicatorView::Properties indicator;
  // A channel without a participant list gives an empty vector here, and the default indicator is
  // returned.
  for (const auto uid : channel.TryGetParticipantIds().value_or(std::vector<Hux::Zentro::Id>())) {
    if (uid == Hux::Zentro::Id(LocalPlayerUtils::uid())) continue;
    // The color is filled in by the call. If no participant's status is known, isActive ends as
    // false.
    indicator.isActive = UIUtils::CanShowOnlineIndicator(uid, /*alwaysShow=*/false, indicator.color);
    if (indicator.isActive) break;
  }
  return indicator;
}

// Actionable messages count even in the selected channel, while new ones count only until it is
// selected: 2 actionable and 5 new messages give 7, and 2 after the selection.
static std::int32_t ChannelBadgeCount(const Channel& channel, bool isSelected) {
  const std::int32_t newCount =
      channel.Config.badgeConsidersReadFlag ? channel.GetUnreadMessageCount() : channel.NewMessageCount;
  return channel.ActionableMessageCount + (isSelected ? 0 : newCount);
}

static std::string PictureOf(const Channel& channel) {
  static constexpr std::pair<std::string_view, const char*> kPictures[] = {
      {"CONTINENT_SYSTEM", "pic_letter"},     {"CONTINENT_MOTD", "pic_horn"},
      {"ALLIANCE_JOIN", "pic_places"},        {"ALLIANCE_PENDING_INVITES", "pic_log"},
      {"ALLIANCE_ANNOUNCEMENTS", "pic_horn"}, {"ALLIANCE_OFFICER", "pic_commanders"},
      {"ALLIANCE_RALLIES", "pic_swords"},     {"ALLIANCE_DONATIONS", "pic_store"},
      {"ALLIANCE_HELP", "pic_care"},          {"ALLIANCE_GIFTS", "pic_gift"},
      {"ALLIANCE_FEED", "pic_goals"}};
  // This sprite is asked for at run time, so it can't be in the constexpr table. Ids that are in
  // neither place get "pic_chat".
  if (channel.ID == "CONTINENT_FACTION") return StyleGuide::GetFactionSprite();
  const auto* picture = engine::Find(kPictures, channel.ID, &std::pair<std::string_view, const char*>::first);
  return picture ? picture->second : "pic_chat";
}

ElementPtr ChannelListView::NavItem(const Channel& channel, bool isSelected) {
  std::string reason;
  const bool isLocked = !channel.CanView(reason);
  const std::int32_t badge = ChannelBadgeCount(channel, isSelected);
  auto item = Prefab(channel.ID, "UI/SharedComponents/NavItemWidget",
                     GOP().SetOnClick(this, &ChannelListView::OnChannelSelected, channel.ID), Flags::PooledUI);
  item->Add(Bind("SelectionIndicator", GOP().SetActive(isSelected)));
  const float alpha = isLocked ? 0.3f : 1;
  item->Add(Bind("Picture", GOP().SetSpriteName(PictureOf(channel)).SetWidgetAlpha(alpha)));
  // A locked channel stays white and dimmed even when selected. It can still be tapped.
  const engine::Color color = isSelected && !isLocked ? StyleGuide::blue() : engine::Color(1);
  item->Add(Bind("NameLabel", GOP().SetLabelText(channel.Name()).SetWidgetColor(color).SetWidgetAlpha(alpha)));
  item->Add(Bind("OnlineIndicatorContainer"))->Add(OnlineIndicatorView::Element(MakeIndicator(channel)));
  // At a count of 0 the jewel is hidden, along with the label inside it.
  item->Add(Bind("NotificationJewelXL", GOP().SetActive(badge > 0)))
      ->Add(Bind("CountLabel", GOP().SetLabelText(std::to_string(badge))));
  item->Add(Bind("LockIcon", GOP().SetActive(isLocked)));
  item->Add(Bind("CloseIcon",
                 GOP().SetActive(channel.CanLeave()).SetOnClick(this, &ChannelListView::OnChannelClosed, channel.ID)));
  return item;
}

void ChannelListView::OnChannelSelected(const std::string& channelId) {
  AudioClick::Play();
  Dispatcher::Dispatch(SelectChannelAction{channelId});
}

// Hides a conversation until its next message.
void ChannelListView::OnChannelClosed(const std::string& channelId) {
  AudioClick::Play();
  const auto channel = props->mode->Find(channelId);
  if (!channel) return;
  // Happens before the checks below, so a channel without participants loses its new messages but
  // isn't hidden.
  channel->ClearNewMessages();
  const auto ids = channel->TryGetParticipantIds();
  auto* chat = Hux::Zentro::Hub::Find<Hux::Zentro::ChatManager>();
  if (!ids || !chat) return;
  // Render asks for visibility by channel id, so the room name has to match that id for the entry
  // to disappear.
  ChatPersistanceUtils::Instance().Hide(chat->GetPrivateRoomName(*ids));
  // Dispatched last, so that a rendering in response already finds the conversation hidden. The
  // action names no channel.
  Dispatcher::Dispatch(SelectChannelAction());
}

}  // namespace SocialActivity
