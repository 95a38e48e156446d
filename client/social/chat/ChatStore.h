#pragma once

#include <cstdint>
#include <memory>
#include <string>
#include <string_view>
#include <vector>

#include "client/session/logs/LogData.h"
#include "client/social/alliance/AllianceActions.h"
#include "client/social/chat/ChatActions.h"
#include "client/social/chat/Utils.h"
#include "client/ui/view/Listening.h"
#include "client/ui/view/Store.h"
#include "client/world/data/WorldActions.h"

namespace Hux::Zentro {
struct Alliance;
struct Invite;
class InvitesManager;
struct MessageReadUpdate;
}  // namespace Hux::Zentro

namespace SocialActivity {

// A tab of the chat: the channels of the continent, the channels of the alliance, or private conversations.
class Mode {
 public:
  Mode(ModeType id, Utils::Channels channels, std::string currentChannelId);
  ~Mode();
  Mode(const Mode&) = delete;
  Mode& operator=(const Mode&) = delete;

  std::shared_ptr<Channel> CurrentChannel() const;  // null if none is visible or the chosen conversation is missing
  std::shared_ptr<Channel> Find(std::string_view channelId) const;

  const ModeType ID;
  const std::string Name;  // text id
  const Utils::Channels Channels;
  // Id of the chosen channel; if it is missing, the last viewed channel opens, unless a conversation was chosen.
  std::string CurrentChannelId;
  Hux::Action<> onChanged;

 private:
  std::shared_ptr<Channel> GetNextEligibleChannel() const;
  void NotifyChanged() { engine::NotifyAll("Mode.onChanged", onChanged); }
};

struct ChatState {
  using ModePtr = std::shared_ptr<Mode>;

  std::vector<ModePtr> Modes;  // empty until a continent is loaded, then one for each ModeType
  ModePtr CurrentMode, MiniChatMode;
  // Where the new messages are in the channel that was just opened.
  SocialActivity::NewMessageVisibilityState NewMessageVisibilityState = SocialActivity::NewMessageVisibilityState::Up;
  bool ShouldShowNewMessageSeperator = false;
  std::int32_t NewMessageSeperatorTS = 0;
  std::int32_t HistoryOffset = 0;  // temporary upward shift of the message list

  ModePtr Find(ModeType id) const;  // null if there is no such mode
  std::shared_ptr<Channel> CurrentChannel() const { return CurrentMode ? CurrentMode->CurrentChannel() : nullptr; }
};

// The state of the chat. It forwards updates to the sources of the channels, and carries out the player's chat actions.
// When the player's rooms, alliance or continent change, all modes and channels are rebuilt, at the latest in the next
// frame.
class Store : public ReactiveViewLayer::Store<Store, ChatState>, public Hux::Listening {
 public:
  Store();
  void CreateModesAndChannels();
  // Deselects the private conversation. Call this before the chat opens at another one: the deselected conversation
  // would open for a moment, and its messages would count as read.
  void DeselectConversation();

 private:
  using ModePtr = ChatState::ModePtr;
  using Invite = std::shared_ptr<Hux::Zentro::Invite>;

  void ListenToAll();
  void RecreateSoon();

  // ---- Updates
  void OnContinentContextChanged(const ContinentContextChanged& action);
  void OnAllianceQuit(const AllianceActions::AllianceQuit&) { RecreateSoon(); }
  void OnChangedAlliance(const std::shared_ptr<Hux::Zentro::Alliance>&) { RecreateSoon(); }
  void OnRankChanged(const std::shared_ptr<Hux::Zentro::Alliance>&) { Notify(); }
  void OnJoin(const std::string& roomName);
  void OnChatUpdated(const std::string& roomName);
  void OnInviteUpdated(const Invite& invite);
  void OnInvitesRefreshed(const Hux::Zentro::InvitesManager&) { OnInviteUpdated(nullptr); }
  void OnLogChanged(const LogData& log);
  void OnLogEntryUpdated(const LogData::Entry&, std::int32_t) { OnLogChanged({}); }
  void OnSystemMessagesUpdated();
  void OnReadsChanged(const std::vector<Hux::Zentro::MessageReadUpdate>&) { Notify(); }
  void OnTranslationUpdate();
  void OnRallyStoreChanged();
  void OnBlockedChanged();
  template <class SourceType>
  void ForEachSource(const auto& visit);

  // ---- Player actions
  void OnSelectMode(const SelectModeAction& action);
  void OnSelectChannel(const SelectChannelAction& action);
  void OnSelectMiniChatMode(const SelectMiniChatModeAction& action);
  void HandleChannelBecameActive();
  void TryPingCurrentChannel() const;
  void ClearCurrentChannel() const;
  void OnSetOverride(const SetCurrentChannelOverride& action);
  void OnShowChannelHeader(const ShowChatChannelHeader&);
  void OnShowTabsHeader(const ShowChatTabsHeader&);
  void OnVisibilityState(const SetNewMessageVisibiltyState& action);
  void OnHistoryOffset(const SetChatHistoryOffset& action);
  void OnPopupOpened(const ChatPopupOpened&);
  void OnPopupClosed(const ChatPopupClosed&);
  void OnSend(const SendChatMessage& action);
  void OnSaveDraft(const SaveDraftChatMessage& action);
  void OnClaimAllGifts(const ClaimAllGiftsClicked&);
  static void PrepareShout(const std::shared_ptr<Channel>& channel, const std::string& text,
                           const engine::Json& attributes);

  State MakeUpdatedState() const;  // returns a copy with the mini chat's mode updated
  std::string lastChannelId;
  std::shared_ptr<ClientContinentContext> continentContext;  // null until there is a continent
  bool isStale_ = false;                                     // modes are rebuilt in the next frame
  bool isOpen_ = false;                                      // the full-screen chat is open
};

}  // namespace SocialActivity
