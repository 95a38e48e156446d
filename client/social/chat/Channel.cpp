#include "client/social/chat/Channel.h"

#include <fmt/format.h>

#include <algorithm>
#include <ranges>
#include <stdexcept>

#include "client/core/data/Dot.h"
#include "client/core/runtime/Time.h"
#include "client/session/LocalPlayerUtils.h"
#include "client/social/chat/ChatPersistanceUtils.h"
#include "client/social/chat/Utils.h"
#include "engine/core/Find.h"
#include "engine/core/Text.h"
#include "engine/platform/Preferences.h"

using Hux::Dot;
using Hux::Zentro::Id;

namespace SocialActivity {

Channel::Channel(std::string id, std::string name, std::vector<SourcePtr> sources, ChannelConfig config)
    : ID(std::move(id)), Sources(std::move(sources)), Config(std::move(config)), name_(std::move(name)) {
  constexpr std::int32_t kGraceSeconds = 10;  // messages that arrive so soon after the first visit don't count as new
  const std::string key = GetLastViewedKey();
  const bool wasViewed = engine::preferences::Has(key);
  LastViewedTS = wasViewed ? engine::preferences::Integer(key) : Hux::Time::Now() + kGraceSeconds;
  // What somebody has written to the player counts as new even if it came before the first visit.
  const bool isForPlayer = Config.canLeave || ID == Utils::AllianceAnnouncementsChannelId;
  ReadUntilTS = wasViewed || !isForPlayer ? LastViewedTS : 0;
  sourceState.resize(Sources.size());
  for (std::size_t i = 0; i < Sources.size(); ++i) {
    if (auto* accepter = dynamic_cast<ITextInputAccepter*>(Sources[i].get())) {
      if (TextInputAccepter) {
        throw std::logic_error(
            "Tried to create channel with more than one source implementing IInputAcceptor, this isn't supported!");
      }
      TextInputAccepter = accepter;
    }
    listeners_.emplace_back([this, i] { OnSourceUpdated(i); });
    Sources[i]->onMessagesUpdated += listeners_[i];
    OnSourceUpdated(i);
  }
}

Channel::~Channel() {
  for (std::size_t i = 0; i < listeners_.size(); ++i) Sources[i]->onMessagesUpdated -= listeners_[i];
}

std::string Channel::GetLastViewedKey() const { return fmt::format("LastViewedTS_{}_{}", LocalPlayerUtils::uid(), ID); }

bool Channel::Allows(const ChannelConfig::BoolReturn& isPrevented, const std::string& message, std::string& reason) {
  const bool isAllowed = !isPrevented || !isPrevented();
  reason = isAllowed ? "" : message;
  return isAllowed;
}

// ---- Messages and badge counts

// Events of an alliance also have a sender, the member whom they are about.
static bool IsWrittenBy(std::int64_t uid, const Hux::Zentro::ChatItem& item) {
  return item.uid() == uid && item.attributes["type"].IsNull();
}

// Returns when the player wrote a message of their own. If they were offline, it can have arrived much later.
static std::int32_t WhenWritten(const Hux::Zentro::ChatItem& item) {
  // ChatManager::Send puts the id together from the player's uid and the time.
  std::string_view time = item.iid;
  const std::string uid = item.uid().ToString();
  if (!time.starts_with(uid)) return item.ts;
  time.remove_prefix(uid.size());
  const std::int32_t written = engine::TextToInteger<std::int32_t>(time).value_or(item.ts);
  constexpr std::int32_t kMaxClockDifference = 10;  // in seconds; the game's clock can be behind the backend's
  return written < item.ts - kMaxClockDifference ? written : item.ts;
}

void Channel::OnSourceUpdated(std::size_t index) {
  if (NewestMessageTS >= 1) ChatPersistanceUtils::Instance().Show(ID, NewestMessageTS);
  SourceState& counts = sourceState[index];
  counts = {};
  const std::int64_t me = LocalPlayerUtils::uid();
  const auto isActionable = [this](const Source::Entry& entry) {
    return entry->isActionable && !Config.actionOverride;
  };
  const auto isOwn = [me](const Source::Entry& entry) { return entry->chatItem && IsWrittenBy(me, *entry->chatItem); };
  for (const Source::Entry& entry : Sources[index]->Messages()) {
    if (!isOwn(entry) || isActionable(entry)) continue;
    ReadUntilTS = std::max(ReadUntilTS, WhenWritten(*entry->chatItem));  // players have read what they answer
  }
  for (const Source::Entry& entry : Sources[index]->Messages()) {
    NewestMessageTS = std::max<std::int64_t>(NewestMessageTS, entry->TS());
    if (entry->invite && entry->invite->sender == me) continue;
    if (isActionable(entry)) {
      ++counts.ActionableMessageCount;
    } else if (Config.shouldBadgeNewMessages && entry->TS() > ReadUntilTS && !isOwn(entry)) {
      ++counts.NewMessageCount;
    }
  }
  if (Config.inputMethod == ChannelInputMethod::DonationRequest && Utils::CanRequestItem()) {
    ++counts.ActionableMessageCount;
  }
  UpdateTotalCounts();
  BuildMessageList();
  engine::NotifyAll("Channel.onChanged", onChanged);
}

void Channel::UpdateTotalCounts() {
  NewMessageCount = ActionableMessageCount = 0;
  for (const SourceState& counts : sourceState) {
    NewMessageCount += counts.NewMessageCount;
    ActionableMessageCount += counts.ActionableMessageCount;
  }
}

// Merges the sources by time. Each source keeps its own order, and ties go to the source that is listed first.
void Channel::BuildMessageList() {
  if (Sources.size() == 1) {
    Messages = Sources[0]->Messages();
    return;
  }
  Messages.clear();
  std::vector<std::size_t> mergedCounts(Sources.size());  // how many entries of each source are in the list already
  while (true) {
    const Source::Entry* oldestEntry = nullptr;
    std::size_t oldestSource = 0;
    for (std::size_t i = 0; i < Sources.size(); ++i) {
      const Source::Entries& entries = Sources[i]->Messages();
      if (mergedCounts[i] == entries.size()) continue;
      const Source::Entry& nextEntry = entries[mergedCounts[i]];
      if (oldestEntry && nextEntry->TS() >= (*oldestEntry)->TS()) continue;
      oldestEntry = &nextEntry;
      oldestSource = i;
    }
    if (!oldestEntry) return;
    Messages.push_back(*oldestEntry);
    ++mergedCounts[oldestSource];
  }
}

void Channel::ClearNewMessages() {
  for (SourceState& counts : sourceState) counts.NewMessageCount = 0;
  NewMessageCount = 0;
  LastViewedTS = ReadUntilTS = Hux::Time::Now();
  engine::preferences::SetInteger(GetLastViewedKey(), LastViewedTS);
  engine::NotifyAll("Channel.onChanged", onChanged);
}

void Channel::OnBecomeVisible() {
  for (const SourcePtr& source : Sources) source->OnBecomeVisible();
}

std::int32_t Channel::GetUnreadMessageCount() const {
  return static_cast<std::int32_t>(std::ranges::count_if(
      Messages, [](const Source::Entry& entry) { return entry->systemMessage && !entry->systemMessage->Read(); }));
}

// ---- Participants

static Id ParseId(std::string_view key) { return engine::TextToInteger<std::int64_t>(key).value_or(0); }

std::optional<std::vector<Id>> Channel::TryGetParticipantIds() const {
  if (Config.participants.IsNull()) return {};
  std::vector<Id> ids;
  for (const auto& [uid, participant] : Config.participants.Members()) ids.push_back(ParseId(uid));
  return ids;
}

std::optional<std::string> Channel::TryGetParticipantName(Id uid) const {
  for (const auto& [key, participant] : Config.participants.Members()) {
    if (ParseId(key) == uid) return Dot::String("name", participant);
  }
  return {};
}

PrivateChannel::PrivateChannel(std::string id, std::int64_t uid, const SourcePtr& source, ChannelConfig config)
    : Channel(std::move(id), "", {source}, std::move(config)), myUID(uid) {
  UpdateName();
  onChanged += {this, &PrivateChannel::UpdateName};
}

// Prefers the name from the latest message of another player, because participants may have been renamed.
void PrivateChannel::UpdateName() {
  name_.clear();
  for (const auto& [uid, participant] : Config.participants.Members()) {
    if (name_.empty() && ParseId(uid) != myUID) name_ = Dot::String("name", participant);
  }
  const auto isOther = [this](const Source::Entry& entry) {
    return entry->chatItem && entry->chatItem->uid() != myUID;
  };
  const auto latest = engine::FindIf(std::views::reverse(Messages), isOther);
  if (latest) name_ = latest->chatItem->name;
}

}  // namespace SocialActivity
