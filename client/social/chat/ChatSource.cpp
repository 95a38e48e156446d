#include "client/social/chat/ChatSource.h"

#include <fmt/format.h>

#include <algorithm>

#include "client/army/rallies/RallyStore.h"
#include "client/core/data/Dot.h"
#include "client/core/runtime/Time.h"
#include "client/fx/FloatingTextManager.h"
#include "client/kernel/WylLogger.h"
#include "client/rules/world/RallyUtils.h"
#include "client/sdk/hub/Hub.h"
#include "client/sdk/hub/PushManager.h"
#include "client/session/FeatureKillManager.h"
#include "client/session/LocalPlayerUtils.h"
#include "client/social/AllianceUtils.h"
#include "client/social/chat/ChatPersistanceUtils.h"
#include "client/social/chat/ChatUtils.h"
#include "client/social/chat/PlayerOnlineHelper.h"
#include "client/social/chat/TranslationStore.h"
#include "client/social/chat/Utils.h"
#include "client/social/PlayerNameUtils.h"
#include "client/ui/hud/tickers/TickerManager.h"
#include "client/world/data/EntityStore.h"
#include "engine/core/Find.h"
#include "engine/core/Text.h"
#include "engine/platform/Preferences.h"

using Hux::Dot;
using Hux::Time;
using Hux::Zentro::ChatItem;
using Hux::Zentro::Hub;

namespace SocialActivity {
namespace {

// Measured from the first message of a sequence, not from the previous one.
constexpr std::int32_t kMaxSecondsBetweenCombinableMessages = 300;

// Adds the backend's translation to the message, unless the message already has one in this language. Returns whether a
// translation was added.
bool AddTranslation(ChatItem& item, const std::string& language) {
  if (item.HasTranslation(language)) return false;
  const std::string translation = TranslationStore::Instance().GetTranslation(item.filtered, language);
  if (!translation.empty()) item.AddTranslation(language, translation);
  return !translation.empty();
}

bool Passes(const ChatSource::Filter& filter, const engine::Json& type) {
  if (type.IsNull()) return !filter.isRequired;
  return !filter.types || filter.types->contains(type.Text());
}

// Shows shouts in the ticker, too, for players who don't have the chat open.
void ShowTickerIfShout(const ChatItem& item) {
  constexpr int kMaxAgeSeconds = 10;
  TickerManager* tickers = TickerManager::Instance();
  if (!tickers || !ChatUtils::IsShout(item) || item.ts < Time::Now() - kMaxAgeSeconds) return;
  std::string text = PlayerNameUtils::UIFormat(item.name) + ": " + item.filtered;
  std::ranges::replace(text, '\n', ' ');  // the ticker has room for one line
  tickers->CreateChatTicker(text, item.id);
}

}  // namespace

ChatSource::ChatSource(Room room, Filter messageTypes, Filter eventTypes, std::string channelId)
    : room(std::move(room)),
      msgTypeMap(std::move(messageTypes)),
      eventTypeMap(std::move(eventTypes)),
      channelId(std::move(channelId)) {
  MoveDraftToRoom();
  BuildMessageList();
}

// ---- Messages

bool ChatSource::IsWanted(const ChatItem& item) const {
  const bool canBlock = !FeatureKillManager::IsFeatureDisabled(FeatureKillManager::BLOCK_CHAT_USER);
  if (canBlock && ChatPersistanceUtils::Instance().IsBlocked(item.uid().Value())) return false;
  return Passes(msgTypeMap, item.attributes["type"]) && Passes(eventTypeMap, item.attributes["eventType"]);
}

bool ChatSource::IsRepeat(const ChatItem& firstItem, const ChatItem& item) const {
  const std::string language = ChatUtils::GetSimpleLanguageCode();
  return item.uid() == firstItem.uid() && item.name == firstItem.name &&
         (item.uid() == LocalPlayerUtils::uid() || item.lang.empty() || item.lang == firstItem.lang) &&
         item.HasTranslation(language) == firstItem.HasTranslation(language);
}

void ChatSource::TranslateIfWanted(const ChatItem& item) const {
  const std::string language = ChatUtils::GetSimpleLanguageCode();
  if (!item.uid().Valid() || ChatUtils::IsEmoji(item) ||
      !ChatPersistanceUtils::Instance().ShouldTranslateForUid(item.uid().Value(), item.ts)) {
    return;
  }
  TranslationStore& translations = TranslationStore::Instance();
  if (translations.GetTranslation(item.filtered, language).empty() && !translations.IsTranslating(item.filtered) &&
      !translations.HasNoTranslation(item.filtered)) {
    translations.RequestTranslation(item.filtered, language);
  }
}

void ChatSource::BuildMessageList() {
  Entries entries;
  Message::ChatItem firstItem;
  if (room) {
    auto searchStart = messages.cbegin();
    entries.reserve(room->list.size());
    for (const Message::ChatItem& item : room->list) {
      if (!IsWanted(*item)) continue;
      ShowTickerIfShout(*item);
      AddTranslation(*item, ChatUtils::GetSimpleLanguageCode());
      const bool isWithinSequence = firstItem && item->ts - firstItem->ts < kMaxSecondsBetweenCombinableMessages;
      const bool isRepeat = isWithinSequence && IsRepeat(*firstItem, *item);
      if (!isWithinSequence || firstItem->uid() != item->uid()) firstItem = item;
      entries.push_back(ReuseOrCreateMessage(item, isRepeat, firstItem, searchStart));
    }
  }
  messages = std::move(entries);
  // Translations may arrive immediately and rebuild the list, so it must be complete before they are requested.
  const Entries built = messages;
  for (const Entry& entry : built) TranslateIfWanted(*entry->chatItem);
}

// Reuses an unchanged entry, so that its row isn't rendered again. The old and new entries are both in the room's
// order, so the search starts at `searchStart`, just behind the previous match.
Source::Entry ChatSource::ReuseOrCreateMessage(const Message::ChatItem& item, bool isRepeatSender,
                                               const Message::ChatItem& firstItem,
                                               Entries::const_iterator& searchStart) const {
  Entry newEntry = CreateMessage(item, isRepeatSender, firstItem);
  const auto found =
      std::find_if(searchStart, messages.cend(), [&](const Entry& entry) { return entry->chatItem == item; });
  if (found == messages.cend()) return newEntry;
  searchStart = found + 1;
  const Entry& oldEntry = *found;
  const bool isSame = oldEntry->isRepeatSender == newEntry->isRepeatSender &&
                      oldEntry->isActionable == newEntry->isActionable &&
                      oldEntry->firstChatItemInSequence == newEntry->firstChatItemInSequence;
  return isSame ? oldEntry : newEntry;
}

Source::Entry ChatSource::CreateMessage(const Message::ChatItem& item, bool isRepeatSender,
                                        const Message::ChatItem& firstItem) const {
  auto message = std::make_shared<Message>(item, /*height=*/0.f, isRepeatSender);
  message->firstChatItemInSequence = firstItem;
  return message;
}

bool ChatSource::GetMore() { return room && Hub::Instance()->ChatManager->GetMore(room->name); }

void ChatSource::OnChatUpdated(const std::string& roomName) {
  if (!room || room->name != roomName) return;
  BuildMessageList();
  WorkOnNotificationQueue();
  Notify();
}

void ChatSource::Refresh() {
  const Entries oldMessages = messages;
  BuildMessageList();
  if (messages != oldMessages) Notify();
}

void ChatSource::OnTranslationUpdated() {
  const std::string language = ChatUtils::GetSimpleLanguageCode();
  bool hasNewTranslation = false;
  for (const Entry& entry : messages) {
    if (entry->chatItem) hasNewTranslation |= AddTranslation(*entry->chatItem, language);
  }
  if (!hasNewTranslation) return;
  messages.clear();  // otherwise entries with the old texts would be reused
  BuildMessageList();
  Notify();
}

// ---- Sending and drafts

// The draft belongs to the channel until the room is available.
std::string ChatSource::DraftKey() const { return DraftKey(room ? room->name : channelId); }

std::string ChatSource::DraftKey(std::string_view roomOrChannel) {
  return fmt::format("DraftMessage_{}_{}", LocalPlayerUtils::uid(), roomOrChannel);
}

void ChatSource::MoveDraftToRoom() {
  const std::string oldKey = DraftKey(channelId);
  if (!room || room->name == channelId || !engine::preferences::Has(oldKey)) return;
  const std::string text = engine::preferences::Text(oldKey);
  if (!text.empty()) SaveInput(text);  // newer than the room's own draft
  engine::preferences::Delete(oldKey);
}

std::string ChatSource::SavedInput() const { return engine::preferences::Text(DraftKey()); }

void ChatSource::SaveInput(const std::string& text) { engine::preferences::SetText(DraftKey(), text); }

void ChatSource::SubmitInput(const std::string& input, const engine::Json& attributes) {
  const std::string text(engine::Trim(input));
  if (text.empty()) return;
  if (!room) {
    return WylCommon::WylLogger::GetLogger<ChatSource>().Error("Failed to send message, no room for source!");
  }
  Hux::Zentro::ChatManager& chat = *Hub::Instance()->ChatManager;
  if (chat.IsBanned("echo")) {  // a hidden ban: nobody else sees the player's messages
    EchoLocalMessage(text, attributes);
  } else {
    // A reconnect replaces the rooms, the channels and their sources. If the response arrives after that, a new source
    // for the new room handles it.
    const auto onReply = [source = weak_from_this(), room = room, channelId = channelId, text](const std::string& error,
                                                                                               const std::string& id) {
      const Room currentRoom = Hub::Instance()->ChatManager->GetRoom(room->name);
      const bool isReplaced = currentRoom && currentRoom != room;
      auto chatSource = isReplaced ? nullptr : source.lock();
      if (!chatSource)
        chatSource = std::make_shared<ChatSource>(isReplaced ? currentRoom : room, Filter(), Filter(), channelId);
      chatSource->OnSent(error, id, text);
    };
    const auto send = [&chat, name = room->name, text, attributes = attributes.DeepCopy(), onReply] {
      return chat.Send(name, text, attributes, {}, onReply);
    };
    if (!send()) {
      // Text from the input line stays there. Emojis and invitations to battles would be lost, so they wait for the
      // rooms.
      const bool isDraft = text == engine::Trim(SavedInput());
      if (!isDraft && !chat.Enabled()) chat.OnceEnabled += send;
      return;
    }
  }
  SaveInput("");
}

// A refused message becomes the draft again, unless there is a new one.
void ChatSource::OnSent(const std::string& error, const std::string& id, const std::string& text) {
  if (error.empty()) {
    notificationQueue.push_back(id);
    return WorkOnNotificationQueue();
  }
  FloatingTextManager::SpawnTextUI(error);
  if (SavedInput().empty()) SaveInput(text);
  Notify();
}

// Shows the message to the local player only.
void ChatSource::EchoLocalMessage(const std::string& text, engine::Json attributes) {
  static int fakeIDSalt = 0;
  if (!attributes.IsTable()) attributes = engine::Json::Table();
  attributes.Set("uid", LocalPlayerUtils::uid());
  attributes.Set("alliance", AllianceUtils::LocalAID());
  const auto alliance = AllianceUtils::GetLocalAlliance();
  const std::string& name = LocalPlayerUtils::Name();
  const auto item = std::make_shared<ChatItem>();
  item->id = fmt::format("echomessage{}", fakeIDSalt++);
  item->text = item->filtered = text;
  item->attributes = attributes;
  item->name = alliance ? PlayerNameUtils::BuildName(alliance->tag, name) : name;
  item->ts = Time::Now();
  messages.push_back(std::make_shared<Message>(item, /*isActionable=*/false));
  Notify();
}

// Sends push notifications: for an announcement, to all members; for a private message, to participants who are
// offline.
void ChatSource::WorkOnNotificationQueue() {
  std::erase_if(notificationQueue, [this](const std::string& id) {
    const Entry entry = engine::Find(messages, id, [](const Entry& each) { return each->ID(); });
    if (!entry) return false;
    const ChatItem& item = *entry->chatItem;
    const std::int64_t me = LocalPlayerUtils::uid();
    std::vector<Hux::Zentro::Id> recipients;
    if (channelId == Utils::AllianceAnnouncementsChannelId) {
      if (const auto alliance = AllianceUtils::GetLocalAlliance()) {
        for (const auto& member : alliance->members()) recipients.push_back(member->uid);
      }
      std::erase(recipients, me);
      if (!recipients.empty() &&
          !FeatureKillManager::IsFeatureDisabled(FeatureKillManager::ALLIANCE_ANNOUNCEMENTS_PUSH_NOTIFICATION)) {
        Hub::Instance()->PushManager->NotifyAllianceAnnouncements(recipients, item.filtered);
      }
      return true;
    }
    for (const auto& [uid, participant] : item.attributes["n"].Members()) {
      const Hux::Zentro::Id otherId = engine::TextToInteger<std::int64_t>(uid).value_or(0);
      const bool isOnline = PlayerOnlineHelper::GetOnlineStatus(otherId) == PlayerOnlineStatus::Online;
      if (otherId != me && !isOnline) recipients.push_back(otherId);
    }
    if (!recipients.empty() &&
        !FeatureKillManager::IsFeatureDisabled(FeatureKillManager::PRIVATE_MESSAGE_PUSH_NOTIFICATION)) {
      Hub::Instance()->PushManager->NotifyChannelParticipants(recipients, item.filtered);
    }
    return true;
  });
}

// ---- Rallies

RallySource::RallySource(Room room, std::shared_ptr<ClientContinentContext> continent)
    : ChatSource(std::move(room), {{{"allianceEvent"}}, true},
                 {{{"alliance-rallyStarted", "alliance-rallyIncoming"}}, true}),
      context(std::move(continent)) {
  BuildMessageList();  // rebuilds the list with this class's CreateMessage
}

Source::Entry RallySource::CreateMessage(const Message::ChatItem& item, bool,
                                         const Message::ChatItem& firstItem) const {
  auto message = std::make_shared<Message>(item, /*isActionable=*/CanJoin(*item));
  message->firstChatItemInSequence = firstItem;
  return message;
}

// Whether the rally is still gathering and the player isn't part of it.
bool RallySource::CanJoin(const ChatItem& item) const {
  const engine::Json& data = item.attributes["data"];
  const std::string eid = Dot::String("senderEntityId", data);
  const std::string group = Dot::String("groupId", data);
  if (eid.empty() || group.empty() || !context || EntityStore::Instance().WasGoneAfter(eid, item.ts)) return false;
  const auto leader = RallyStore::Instance().TryGetRallyEntity(eid);
  return leader && leader->aid == AllianceUtils::LocalAID() && WorldShared::RallyUtils::IsGathering(*leader) &&
         leader->groupData->groupId == group &&
         !WorldShared::RallyUtils::IsUserInvolvedOrEnrouteTo(*context, *leader, LocalPlayerUtils::uid());
}

}  // namespace SocialActivity
