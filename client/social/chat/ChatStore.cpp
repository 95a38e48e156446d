/*
 * Keeps the chat's state as modes that hold channels, which in turn hold the sources of messages.
 * When a continent context arrives, the store subscribes to the events of rooms, alliances,
 * invites, logs and translations and builds the modes anew. Later events either go to the matching
 * sources through ForEachSource or mark the modes as stale, which leads to a rebuild. Player
 * actions work on the current mode and channel, and many of them change a copy of the state that
 * goes to SetState. A rebuild replaces the modes, so choices are carried over by id, not by
 * pointer.
 */
#include "client/social/chat/ChatStore.h"

#include <algorithm>

#include "client/army/rallies/RallyStore.h"
#include "client/core/data/Dot.h"
#include "client/core/runtime/Coroutines.h"
#include "client/core/text/Localizer.h"
#include "client/progression/tutorial/rules/NUEStatus.h"
#include "client/progression/tutorial/rules/NUEUtils.h"
#include "client/rules/data/BalanceDataFacade.h"
#include "client/rules/data/ClientConfig.h"
#include "client/rules/data/DisplayableGood.h"
#include "client/rules/data/GlobalValues.h"
#include "client/sdk/chat/MessageManager.h"
#include "client/sdk/hub/Hub.h"
#include "client/sdk/social/AlliancesManager.h"
#include "client/sdk/social/InvitesManager.h"
#include "client/session/commands/PlayerCommands.h"
#include "client/session/LocalPlayerUtils.h"
#include "client/session/logs/LogManager.h"
#include "client/session/PlayerProfileManager.h"
#include "client/session/ZindleManager.h"
#include "client/social/AllianceUtils.h"
#include "client/social/chat/ChatPersistanceUtils.h"
#include "client/social/chat/ChatSource.h"
#include "client/social/chat/GameChatListener.h"
#include "client/social/chat/Sources.h"
#include "client/social/chat/TranslationStore.h"
#include "client/ui/hud/MenuStore.h"
#include "engine/core/Find.h"
#include "engine/core/Text.h"

using Hux::Zentro::AlliancesManager;
using Hux::Zentro::Hub;
using Hux::Zentro::InvitesManager;
using Hux::Zentro::MessageManager;
using ReactiveViewLayer::Dispatcher;

namespace SocialActivity {

// ---- Modes

static const char* NameOf(ModeType mode) {
  // Without a default case, the compiler can warn if a ModeType is added but not handled here. The
  // return after the switch covers values outside the enumeration.
  switch (mode) {
    case ModeType::CONTINENT: return "ID_CHAT_HEADER_CONTINENT";
    case ModeType::ALLIANCE: return "ID_CHAT_HEADER_ALLIANCE";
    case ModeType::PRIVATE: return "ID_CHAT_HEADER_PRIVATE";
  }
  return "";
}

// The channels keep a handler bound to this object's address, which is why a Mode can't be copied.
// The loop reads the member, because the parameter has been moved from.
Mode::Mode(ModeType id, Utils::Channels channels, std::string currentChannelId)
    : ID(id), Name(NameOf(id)), Channels(std::move(channels)), CurrentChannelId(std::move(currentChannelId)) {
  for (const auto& channel : Channels) channel->onChanged += {this, &Mode::NotifyChanged};
}

// Channels are shared and may outlive their mode, for example in the callback of a shout's dialog.
// They must not call into the destroyed mode then.
Mode::~Mode() {
  for (const auto& channel : Channels) channel->onChanged -= {this, &Mode::NotifyChanged};
}

std::shared_ptr<Channel> Mode::Find(std::string_view channelId) const {
  return engine::Find(Channels, channelId, [](const auto& each) { return std::string_view(each->ID); });
}

// Looks the channel up on each call. CurrentChannelId stays as it is when another channel steps
// in, so take the id of the open channel from the result, not from that field.
std::shared_ptr<Channel> Mode::CurrentChannel() const {
  const auto channel = Find(CurrentChannelId);
  // If the chosen conversation is missing, no other one may open in its place, because the player would write to the
  // wrong person. The ids of the player's conversations contain the player's uid.
  const bool isConversation =
      ID == ModeType::PRIVATE && engine::ContainsText(CurrentChannelId, std::to_string(LocalPlayerUtils::uid()));
  // For a player with uid 12 in the private mode, a missing id "12" gives null, while an empty id
  // isn't a conversation and gives the channel viewed last.
  return channel || isConversation ? channel : GetNextEligibleChannel();
}

std::shared_ptr<Channel> Mode::GetNextEligibleChannel() const {
  // A copy, because the hidden channels are erased from it and the mode's own list has to stay
  // complete.
  Utils::Channels visibleChannels = Channels;
  std::erase_if(visibleChannels, [](const auto& channel) {
    return !ChatPersistanceUtils::Instance().IsVisible(channel->ID, channel->NewestMessageTS);
  });
  // IsViewedLater takes the place of "less than", so the minimum is the channel viewed last. With
  // no visible channel the result is the end iterator, which must not be dereferenced.
  const auto latest = std::ranges::min_element(visibleChannels, &Utils::IsViewedLater);
  return latest == visibleChannels.end() ? nullptr : *latest;
}

ChatState::ModePtr ChatState::Find(ModeType id) const {
  return engine::Find(Modes, id, [](const ModePtr& mode) { return mode->ID; });
}

// ---- Creating modes and channels

Store::Store() {
  // Actions are handled from the start, when there may be no modes yet. Handlers that need a mode
  // or channel therefore check for null first.
  RegisterHandler(&Store::OnSetOverride);
  RegisterHandler(&Store::OnSelectMiniChatMode);
  RegisterHandler(&Store::OnSelectChannel);
  RegisterHandler(&Store::OnSelectMode);
  RegisterHandler(&Store::OnSend);
  RegisterHandler(&Store::OnSaveDraft);
  RegisterHandler(&Store::OnPopupClosed);
  RegisterHandler(&Store::OnPopupOpened);
  RegisterHandler(&Store::OnClaimAllGifts);
  RegisterHandler(&Store::OnShowTabsHeader);
  RegisterHandler(&Store::OnShowChannelHeader);
  RegisterHandler(&Store::OnVisibilityState);
  RegisterHandler(&Store::OnHistoryOffset);
  RegisterHandler(&Store::OnContinentContextChanged);
  RegisterHandler(&Store::OnAllianceQuit);
}

// Called once there is a continent. Stores are created before the hub, so they can't subscribe to its events earlier.
void Store::ListenToAll() {
  Listen(GameChatListener::onJoin, &Store::OnJoin);
  Listen(GameChatListener::onUpdated, &Store::OnChatUpdated);
  Listen<AlliancesManager>(&AlliancesManager::OnLocalUserChangedAlliance, &Store::OnChangedAlliance);
  Listen<AlliancesManager>(&AlliancesManager::OnLocalUserLeft, &Store::OnChangedAlliance);
  Listen<AlliancesManager>(&AlliancesManager::OnLocalUserDemoted, &Store::OnRankChanged);
  Listen<AlliancesManager>(&AlliancesManager::OnLocalUserPromoted, &Store::OnRankChanged);
  for (const auto event : {&InvitesManager::OnInviteRemoved, &InvitesManager::OnInviteAdded,
                           &InvitesManager::OnInviteAccepted, &InvitesManager::OnInviteUpdated}) {
    Listen<InvitesManager>(event, &Store::OnInviteUpdated);
  }
  Listen<InvitesManager>(&InvitesManager::OnInvitesRefreshed, &Store::OnInvitesRefreshed);
  Listen<LogManager>(&LogManager::OnLogChanged, &Store::OnLogChanged);
  Listen<LogManager>(&LogManager::OnLogEntryUpdated, &Store::OnLogEntryUpdated);
  Listen<LogManager>(&LogManager::OnFetchedLogComplete, &Store::OnLogChanged);
  Listen<MessageManager>(&MessageManager::DataChanged, &Store::OnSystemMessagesUpdated);
  Listen<MessageManager>(&MessageManager::ReadsChanged, &Store::OnReadsChanged);
  Listen(TranslationStore::Instance().onChanged, &Store::OnTranslationUpdate);
  Listen(RallyStore::Instance().onChanged, &Store::OnRallyStoreChanged);
  Listen(ChatPersistanceUtils::Instance().onBlockedChanged, &Store::OnBlockedChanged);
}

// The context is stored first, because the rebuild below reads it for the alliance's channels and
// the tutorial check. The old subscriptions end before new ones are made, so a change of continent
// doesn't leave both in place.
void Store::OnContinentContextChanged(const ContinentContextChanged& action) {
  continentContext = action.context;
  StopListening();
  if (!action.context) {
    isStale_ = false;  // a rebuild that is still due must not run after the end of the session
    return;
  }
  ListenToAll();
  CreateModesAndChannels();
}

// Rebuilds the channels in the next frame, so only once if many rooms are joined at the same time.
void Store::RecreateSoon() {
  // Sets the flag and tests its old value in one step: the first call schedules the rebuild, and
  // further calls before it runs return here.
  if (std::exchange(isStale_, true)) return;
  Hux::Coroutines::NextFrame([this] {
    // The flag is tested again because a direct rebuild, as in OnSelectMode, or the end of the
    // session may have reset it since.
    if (isStale_) CreateModesAndChannels();
  });
}

void Store::CreateModesAndChannels() {
  isStale_ = false;
  // While the chat is open, the player has seen the current channel's messages, so they are marked
  // before the channels are replaced. While it is closed, they have to stay new.
  if (isOpen_) ClearCurrentChannel();
  const ModePtr oldMode = GetState()->Find(ModeType::PRIVATE);
  const auto continent = std::make_shared<Mode>(ModeType::CONTINENT, Utils::GetContinentChannels(),
                                                std::string(Utils::DefaultContinentChannelID));
  const auto alliance = std::make_shared<Mode>(
      ModeType::ALLIANCE,
      Utils::GetAllianceChannels(LocalPlayerUtils::uid(), AllianceUtils::LocalAID(), continentContext), "");
  // The choice depends on whether the list contains the default channel, which Find can tell once
  // the mode exists. That is why the mode starts with an empty id.
  alliance->CurrentChannelId =
      alliance->Find(Utils::DefaultAllianceChannelID) ? Utils::DefaultAllianceChannelID : Utils::JoinAllianceChannelID;
  // Also carries over the id set by DeselectConversation, so a rebuild doesn't select a
  // conversation again.
  const std::string conversation = oldMode ? oldMode->CurrentChannelId : "";
  Utils::Channels privateChannels = Utils::GetPrivateChannels();
  if (!privateChannels.empty()) {
    const ClientConfig::Info& config = BalanceDataFacade::Instance().Section(&BalanceData::client_config);
    // A negative limit would turn into a huge std::size_t and so have no effect; it counts as 0
    // instead.
    const auto maxCount = static_cast<std::size_t>(std::max(config.MaxPrivateChats, 0));
    if (privateChannels.size() > maxCount) {
      // Brings the open conversation to the front and keeps the order of the others. With a limit
      // of 2 and the conversations A, B and C, of which C is open, the list becomes C, A, B and is
      // then cut to C, A.
      std::ranges::stable_partition(privateChannels, [&](const auto& each) { return each->ID == conversation; });
      privateChannels.resize(maxCount);  // the open conversation stays
    }
  }
  const auto privateMode = std::make_shared<Mode>(ModeType::PRIVATE, privateChannels, conversation);

  State state;
  state.Modes = {continent, alliance, privateMode};
  const ModePtr lastMode = state.Find(PlayerProfileManager::GetMiniChatState());
  // Until the island is complete, the continent mode opens, whatever the profile says.
  state.CurrentMode = lastMode && NUEUtils::IsNUEIslandComplete(continentContext.get()) ? lastMode : continent;
  // The private mode already has its id from the old mode. Another mode gets the id remembered by
  // OnJoin; if it has no such channel, CurrentChannel falls back to the one viewed last.
  if (state.CurrentMode != privateMode) state.CurrentMode->CurrentChannelId = lastChannelId;
  state.MiniChatMode = state.CurrentMode;
  SetState(std::move(state));
}

// Returns a copy of the state, with HistoryOffset reset. In the copy, the mini chat follows the current mode, unless
// that is the private one. If the mini chat's mode differs from the one in the player's profile, also saves the current
// mode in the profile.
ChatState Store::MakeUpdatedState() const {
  State copy = *GetState();
  copy.HistoryOffset = 0;
  if (!copy.CurrentMode) return copy;
  if (copy.CurrentMode->ID != ModeType::PRIVATE) copy.MiniChatMode = copy.CurrentMode;
  // If both agree, the profile isn't written again. This matters because changes of the history
  // offset and of the visibility state pass through here too.
  if (copy.MiniChatMode && PlayerProfileManager::GetMiniChatState() != copy.MiniChatMode->ID) {
    PlayerProfileManager::SetMiniChatState(copy.CurrentMode->ID);
    PlayerProfileManager::Save();
  }
  return copy;
}

// ---- Updates

template <class SourceType>
void Store::ForEachSource(const auto& visit) {
  // The cast also accepts derived classes: a visit to ChatSource includes each RallySource, while
  // a visit to RallySource skips plain chat sources.
  const auto state = GetState();
  for (const ModePtr& mode : state->Modes) {
    for (const auto& channel : mode->Channels) {
      for (const Channel::SourcePtr& source : channel->Sources) {
        if (auto* sourceOfType = dynamic_cast<SourceType*>(source.get())) visit(*sourceOfType);
      }
    }
  }
}

// Remembers the chosen id before the rebuild, whose new modes start with default ids. If no
// channel is open, the id remembered earlier is kept.
void Store::OnJoin(const std::string&) {
  if (const auto currentMode = GetState()->CurrentMode; currentMode && currentMode->CurrentChannel()) {
    lastChannelId = currentMode->CurrentChannelId;
  }
  RecreateSoon();
}

// The name goes to the sources of all rooms, so a source has to tell by itself whether the room is
// its own.
void Store::OnChatUpdated(const std::string& roomName) {
  ForEachSource<ChatSource>([&](ChatSource& source) { source.OnChatUpdated(roomName); });
}
// The invite is null after a refresh of all invites, so the sources have to accept null.
void Store::OnInviteUpdated(const Invite& invite) {
  ForEachSource<InviteSource>([&](InviteSource& source) { source.OnInviteUpdated(invite); });
}
// The log isn't passed on, because the sources rebuild their whole lists. This is why
// OnLogEntryUpdated can call this with an empty LogData.
void Store::OnLogChanged(const LogData&) {
  ForEachSource<LogSource>([](LogSource& source) { source.BuildMessageList(); });
}
void Store::OnSystemMessagesUpdated() {
  ForEachSource<SystemSource>([](SystemSource& source) { source.OnMessagesUpdate(); });
}
void Store::OnTranslationUpdate() {
  ForEachSource<ChatSource>([](ChatSource& source) { source.OnTranslationUpdated(); });
}
void Store::OnRallyStoreChanged() {
  ForEachSource<RallySource>([](RallySource& source) { source.Refresh(); });
}
void Store::OnBlockedChanged() {
  ForEachSource<ChatSource>([](ChatSource& source) { source.Refresh(); });
}

// ---- Current channel

void Store::ClearCurrentChannel() const {
  // Must run before the mode or the channel id changes, or it would mark the messages of the newly
  // chosen channel instead of those of the one being left.
  if (const auto channel = GetState()->CurrentChannel()) channel->ClearNewMessages();
}

void Store::TryPingCurrentChannel() const {
  const auto channel = GetState()->CurrentChannel();
  // Without an open channel, or if the channel names no participants, nothing is sent.
  const auto ids = channel ? channel->TryGetParticipantIds() : std::nullopt;
  if (ids) Hub::Instance()->ChatManager->PingChannel(LocalPlayerUtils::uid(), *ids);
}

void Store::OnSelectMode(const SelectModeAction& action) {
  if (isStale_) CreateModesAndChannels();  // otherwise the rebuild would undo the choice
  const ModePtr mode = GetState()->Find(action.modeID);
  if (!mode) return;
  ClearCurrentChannel();
  MutableState().CurrentMode = mode;
  // MakeUpdatedState can't be relied on for this: it compares the profile with the mini chat's
  // mode, which a switch to the private mode leaves alone. If both are CONTINENT, it would save
  // nothing.
  PlayerProfileManager::SetMiniChatState(mode->ID);
  PlayerProfileManager::Save();
  HandleChannelBecameActive();
  TryPingCurrentChannel();
}

void Store::OnSelectMiniChatMode(const SelectMiniChatModeAction& action) {
  const ModePtr mode = GetState()->Find(action.modeID);
  if (!mode) return;
  // Set before the copy is made, because MakeUpdatedState takes the mini chat's mode from it. No
  // messages are marked as read here, since choosing a mode for the mini chat doesn't open its
  // channel.
  MutableState().CurrentMode = mode;
  State state = MakeUpdatedState();
  state.ShouldShowNewMessageSeperator = false;
  SetState(std::move(state));
}

void Store::OnSelectChannel(const SelectChannelAction& action) {
  if (isStale_) CreateModesAndChannels();
  const ModePtr mode = GetState()->CurrentMode;
  if (!mode) return;
  // Pinging and clearing concern the channel being left, so both come before the id changes.
  TryPingCurrentChannel();
  ClearCurrentChannel();
  mode->CurrentChannelId = action.channelID;
  // The list has a limit, but always includes the chosen conversation.
  const auto* chat = Hub::Find<Hux::Zentro::ChatManager>();
  // A room beyond the limit has no channel yet. The rebuild finds the id set above in the old
  // private mode and gives that conversation a place. Afterwards `mode` is an outdated object, so
  // the next steps go through the state.
  if (!mode->CurrentChannel() && chat && chat->GetRoom(action.channelID)) CreateModesAndChannels();
  Dispatcher::Dispatch(ChatChannelChanged{action.channelID});
  HandleChannelBecameActive();
}

// Works on the private mode even if another is current, because a conversation stays chosen in the
// background. Views aren't notified here.
void Store::DeselectConversation() {
  const ModePtr mode = GetState()->Find(ModeType::PRIVATE);
  if (!mode) return;
  if (isOpen_) ClearCurrentChannel();  // the player has seen its messages
  // An empty id would select the conversation that was viewed last. An id with the player's uid stands for a
  // conversation, and this one never exists.
  mode->CurrentChannelId = std::to_string(LocalPlayerUtils::uid());
}

void Store::HandleChannelBecameActive() {
  State state = MakeUpdatedState();
  // These defaults hold if no channel is open, so the separator of the previous channel doesn't
  // linger.
  state.NewMessageSeperatorTS = 0;
  state.ShouldShowNewMessageSeperator = false;
  state.NewMessageVisibilityState = NewMessageVisibilityState::Up;
  if (const auto channel = state.CurrentChannel()) {
    // The time and the count must be read before ClearNewMessages resets the count. One new
    // message in a channel with text input gives a separator, and the count is 0 afterwards.
    state.NewMessageSeperatorTS = channel->ReadUntilTS;
    state.ShouldShowNewMessageSeperator =
        channel->NewMessageCount >= 1 && channel->Config.inputMethod == ChannelInputMethod::Text;
    channel->ClearNewMessages();
    channel->OnBecomeVisible();
    if (channel->Config.onChannelSelected) channel->Config.onChannelSelected(*channel);
  }
  SetState(std::move(state));
}

void Store::OnPopupOpened(const ChatPopupOpened&) {
  isOpen_ = true;
  HandleChannelBecameActive();
  TryPingCurrentChannel();
}

void Store::OnPopupClosed(const ChatPopupClosed&) {
  isOpen_ = false;
  // Messages that came in while the chat was open have been seen, so they must not count as new
  // once it is closed.
  ClearCurrentChannel();
}

void Store::OnSetOverride(const SetCurrentChannelOverride& action) {
  const auto channel = GetState()->CurrentChannel();
  if (!channel) return;
  channel->Config.channelOverride = action.overrideType;
  channel->Config.overrideId = action.id;
  // The override is kept in the channel, not in the state, so no SetState announces the change.
  Notify();
}

void Store::OnShowChannelHeader(const ShowChatChannelHeader&) {
  const auto channel = GetState()->CurrentChannel();
  Dispatcher::Dispatch(SetWindowHeaderMode{WindowHeaderMode::Title, channel ? channel->Name() : ""});
}

void Store::OnShowTabsHeader(const ShowChatTabsHeader&) {
  Dispatcher::Dispatch(SetWindowHeaderMode{WindowHeaderMode::ChatModeTabs, ""});
}

void Store::OnVisibilityState(const SetNewMessageVisibiltyState& action) {
  State state = MakeUpdatedState();
  state.NewMessageVisibilityState = action.messageVisibilityState;
  SetState(std::move(state));
}

void Store::OnHistoryOffset(const SetChatHistoryOffset& action) {
  State state = MakeUpdatedState();
  // Set after the copy is made, which resets it to 0. For the same reason, selecting a mode or
  // channel ends the shift.
  state.HistoryOffset = action.offset;
  SetState(std::move(state));
}

// ---- Sending

void Store::OnSend(const SendChatMessage& action) {
  std::shared_ptr<Channel> channel = GetState()->CurrentChannel();
  if (!action.channelID.empty()) {
    // All modes are searched, because a message can be meant for a channel outside the current
    // tab.
    for (const ModePtr& mode : GetState()->Modes) {
      if (const auto namedChannel = mode->Find(action.channelID)) channel = namedChannel;
    }
  }
  if (!channel || !channel->TextInputAccepter) {
    return log.Error("Can't send chat to channel CurrentChannelID={0}", channel ? channel->ID : "");
  }
  // The accepter decides about empty input; a ChatSource refuses it.
  if (!channel->TextInputAccepter->AcceptEmptyInput() && action.message.empty()) return;
  if (action.type == MessageType::Shout) {
    PrepareShout(channel, action.message, action.attributes);
  } else {
    channel->TextInputAccepter->SubmitInput(action.message, action.attributes);
  }
  // Messages and drafts are kept by the sources, outside the state, so the views have to be told.
  Notify();
}

void Store::OnSaveDraft(const SaveDraftChatMessage& action) {
  if (!action.channel || !action.channel->TextInputAccepter) {
    return log.Error("Can't save draft to channel CurrentChannelID={0}", action.channel ? action.channel->ID : "");
  }
  // The action holds the channel itself, so the draft goes where it was written even if another
  // channel has been opened since.
  action.channel->TextInputAccepter->SaveInput(action.message);
  Notify();
}

// ---- Conditions for the tutorial and quests

static const NUEStatus chatStatus[] = {{"ChatChannel",
                                        [](NUEStatus::Requirement requirement) {
                                          // Compares the chosen id. A channel that merely opened
                                          // in place of a missing one doesn't meet the
                                          // requirement.
                                          const auto mode = Store::Instance().GetState()->CurrentMode;
                                          return mode && mode->CurrentChannelId == requirement.Text();
                                        }},
                                       {"CanRequestItem", &Utils::CanRequestItem}};

}  // namespace SocialActivity
