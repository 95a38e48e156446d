#pragma once

#include <cstddef>
#include <cstdint>
#include <memory>
#include <optional>
#include <string>
#include <vector>

#include "client/social/chat/Source.h"
#include "client/ui/view/ViewElement.h"

namespace SocialActivity {

class Channel;

enum class ChannelInputMethod : std::int32_t {
  None,
  Text,
  DonationRequest,
  HelpAll,
  ClaimAllGifts,
  SystemChannel,
  Search
};
enum class ContentOrigin : std::int32_t { Bottom, Top };

// How a channel behaves. An empty BoolReturn allows everything.
struct ChannelConfig {
  using BoolReturn = engine::Function<bool>;
  using OverrideView = engine::Function<ReactiveViewLayer::ElementPtr>;

  bool actionOverride = false;           // actionable entries count as ordinary ones
  bool suppressForMiniChat = false;      // the mini chat's badge ignores this channel
  bool shouldBadgeNewMessages = true;    // the badge counts entries that the player hasn't seen
  bool shouldShowAnimatedEmojis = true;  // emojis fly out of the mini chat
  bool badgeConsidersReadFlag = false;   // the badge counts unread mail instead of new entries
  BoolReturn preventPosting;
  std::string postErrorMessage;  // shown when posting is prevented
  BoolReturn preventViewing;
  std::string viewErrorMessage;
  bool canLeave = false;
  bool invisibleInList = false;
  bool sendIsTypingUpdates = false;  // others see that the player is typing
  ChannelInputMethod inputMethod = ChannelInputMethod::None;
  BoolReturn isActionable;  // whether the button of the input bar can be used now
  bool showShout = false;
  OverrideView channelOverride;  // shown in place of the channel's entries
  std::string overrideId;
  ContentOrigin contentOrigin = ContentOrigin::Bottom;
  Hux::Action<Channel&> onChannelSelected;
  engine::Json participants;  // only in private conversations: {"1001": {"name": "Ana"}}
};

// One conversation or list of the chat: the entries of its sources, sorted by time, and how many of them are new. It
// belongs to a `Mode`, which is a tab of the chat.
class Channel {
 public:
  using SourcePtr = std::shared_ptr<Source>;

  // At most one source may accept text input.
  Channel(std::string id, std::string name, std::vector<SourcePtr> sources, ChannelConfig config = {});
  virtual ~Channel();
  Channel(const Channel&) = delete;
  Channel& operator=(const Channel&) = delete;

  virtual std::string Name() const { return name_; }  // may be the id of a text
  bool CanView(std::string& reason) const { return Allows(Config.preventViewing, Config.viewErrorMessage, reason); }
  bool CanPost(std::string& reason) const { return Allows(Config.preventPosting, Config.postErrorMessage, reason); }
  bool CanLeave() const { return Config.canLeave; }
  bool IsActionable() const { return !Config.isActionable || Config.isActionable(); }
  void ClearNewMessages();  // call when the player has seen them
  void OnBecomeVisible();
  std::int32_t GetUnreadMessageCount() const;  // counts only mail

  std::optional<std::vector<Hux::Zentro::Id>> TryGetParticipantIds() const;  // nullopt if the channel isn't private
  std::optional<std::string> TryGetParticipantName(Hux::Zentro::Id uid) const;

  const std::string ID;  // unique within its mode
  Hux::Action<> onChanged;
  std::int32_t LastViewedTS = 0;  // in seconds
  std::int32_t ReadUntilTS = 0;   // in seconds; later entries count as new
  std::int32_t NewMessageCount = 0;
  std::int64_t NewestMessageTS = 0;
  std::int32_t ActionableMessageCount = 0;
  ITextInputAccepter* TextInputAccepter = nullptr;  // one of the sources; null if players can't write
  Source::Entries Messages;
  const std::vector<SourcePtr> Sources;
  ChannelConfig Config;

 private:
  struct SourceState {
    std::int32_t NewMessageCount = 0, ActionableMessageCount = 0;
  };

  static bool Allows(const ChannelConfig::BoolReturn& isPrevented, const std::string& message, std::string& reason);
  std::string GetLastViewedKey() const;
  void OnSourceUpdated(std::size_t index);
  void UpdateTotalCounts();
  void BuildMessageList();

  const std::string name_;
  std::vector<SourceState> sourceState;  // one for each source
  std::vector<Hux::Action<>> listeners_;
};

// A private conversation, named after another participant.
class PrivateChannel : public Channel {
 public:
  PrivateChannel(std::string id, std::int64_t uid, const SourcePtr& source, ChannelConfig config);
  std::string Name() const override { return name_; }

 private:
  void UpdateName();

  const std::int64_t myUID;
  std::string name_;
};

}  // namespace SocialActivity
