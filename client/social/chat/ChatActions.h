#pragma once

#include <cstdint>
#include <memory>
#include <string>

#include "client/session/ModeType.h"
#include "client/social/chat/Channel.h"
#include "engine/core/Json.h"

// Actions by which screens control the chat and inform each other.
namespace SocialActivity {

enum class NewMessageVisibilityState : std::int32_t { Visible, Up, Down };  // where the first new message is
enum class MessageType : std::int32_t { Normal, Shout };

struct SelectModeAction {
  ModeType modeID{};
};
struct SelectChannelAction {
  std::string channelID;
};
struct SelectMiniChatModeAction {
  ModeType modeID{};
};
struct SetCurrentChannelOverride {  // shows a view instead of the channel's entries; an empty view restores them
  ChannelConfig::OverrideView overrideType;
  std::string id;
};
struct ShowChatChannelHeader {};
struct ShowChatTabsHeader {};
struct SetNewMessageVisibiltyState {
  NewMessageVisibilityState messageVisibilityState{};
};
struct SetChatHistoryOffset {
  std::int32_t offset = 0;
};
struct ChatPopupOpened {};
struct ChatPopupClosed {};
struct SendChatMessage {
  std::string message;
  MessageType type{};
  engine::Json attributes = {};
  std::string channelID = {};  // "": the open channel
};
struct SaveDraftChatMessage {
  std::shared_ptr<Channel> channel;
  std::string message;
};
struct ClaimAllGiftsClicked {};
struct ChatChannelChanged {
  std::string channelId;
};
struct OnChatInput {};  // the player begins to write

}  // namespace SocialActivity
