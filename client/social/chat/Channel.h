#pragma once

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

// How a channel behaves. A rule that is not there allows everything.
struct ChannelConfig {
  using BoolReturn = engine::Function<bool>;
  using OverrideView = engine::Function<ReactiveViewLayer::ElementPtr>;

  bool actionOverride = false;           // what waits for the player counts like everything else
  bool suppressForMiniChat = false;      // the small chat does not count it
  bool shouldBadgeNewMessages = true;    // entries that the player has not seen are counted
  bool shouldShowAnimatedEmojis = true;  // over the small chat
  bool badgeConsidersReadFlag = false;   // what he has not opened counts instead
  BoolReturn preventPosting;
  std::string postErrorMessage;  // why
  BoolReturn preventViewing;
  std::string viewErrorMessage;
  bool canLeave = false;
  bool invisibleInList = false;
  bool sendIsTypingUpdates = false;  // others see that the player writes
  ChannelInputMethod inputMethod = ChannelInputMethod::None;
  BoolReturn isActionable;  // its button does something now
  bool showShout = false;
  OverrideView channelOverride;  // shown in place of its entries
  std::string overrideId;
  ContentOrigin contentOrigin = ContentOrigin::Bottom;
  Hux::Action<Channel&> onChannelSelected;
  engine::Json participants;  // of a private conversation: {"1001": {"name": "Ana"}}
};

// One conversation or list of the chat: what its sources have, by time, and how much of it is news. It is held by a
// mode, and lives no longer.
class Channel {
 public:
  using SourcePtr = std::shared_ptr<Source>;

  // At most one source takes what the player writes.
  Channel(std::string id, std::string name, std::vector<SourcePtr> sources, ChannelConfig config = {});
  virtual ~Channel();
  Channel(const Channel&) = delete;
  Channel& operator=(const Channel&) = delete;

  virtual std::string Name() const { return name_; }  // or the id of a text
  bool CanView(std::string& reason) const { return Allows(Config.preventViewing, Config.viewErrorMessage, reason); }
  bool CanPost(std::string& reason) const { return Allows(Config.preventPosting, Config.postErrorMessage, reason); }
  bool CanLeave() const { return Config.canLeave; }
  bool IsActionable() const { return !Config.isActionable || Config.isActionable(); }
  void ClearNewMessages();  // the player has seen them
  void OnBecomeVisible();
  std::int32_t GetUnreadMessageCount() const;  // of mail

  std::optional<std::vector<Hux::Zentro::Id>> TryGetParticipantIds() const;  // none where it is no private one
  std::optional<std::string> TryGetParticipantName(Hux::Zentro::Id uid) const;

  const std::string ID;  // within its mode
  Hux::Action<> onChanged;
  std::int32_t LastViewedTS = 0;  // in seconds
  std::int32_t NewMessageCount = 0;
  std::int64_t NewestMessageTS = 0;
  std::int32_t ActionableMessageCount = 0;
  ITextInputAccepter* TextInputAccepter = nullptr;  // one of the sources; null when there is nothing to write
  Source::Entries Messages;
  const std::vector<SourcePtr> Sources;
  ChannelConfig Config;

 private:
  struct SourceState {
    std::int32_t NewMessageCount = 0, ActionableMessageCount = 0;
  };

  static bool Allows(const ChannelConfig::BoolReturn& isPrevented, const std::string& why, std::string& reason);
  std::string GetLastViewedKey() const;
  void OnSourceUpdated(std::size_t index);
  void UpdateTotalCounts();
  void BuildMessageList();

  const std::string name_;
  std::vector<SourceState> sourceState;  // in their order
  std::vector<Hux::Action<>> listeners_;
};

// With a few other players, whose names it bears.
class PrivateChannel : public Channel {
 public:
  PrivateChannel(std::string id, std::int64_t uid, const SourcePtr& source, ChannelConfig config);
  std::string Name() const override { return name_; }

 private:
  void FindName();

  const std::int64_t myUID;
  std::string name_;
};

}  // namespace SocialActivity
