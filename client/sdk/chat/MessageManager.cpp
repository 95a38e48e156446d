/*
 * Turns the backend's inbox data into message objects, keeps them sorted in Messages, and sends
 * the requests that read, delete or claim them. OnData replaces the whole list, while OnNewMessage
 * and OnUpdate change it in place when pushes arrive. Both ways of adding go through MakeMessage,
 * which picks the class by type and drops invalid entries. The requests leave Messages alone:
 * their replies go to the caller, and OnUpdate applies the outcome. SendInBatches splits long id
 * lists by the limits that OnData keeps.
 */
#include "client/sdk/chat/MessageManager.h"

#include <fmt/format.h>

#include <algorithm>
#include <typeinfo>

#include "client/core/data/Dot.h"
#include "client/core/runtime/Time.h"
#include "client/sdk/chat/SeasonsMessage.h"
#include "client/sdk/hub/Config.h"
#include "client/sdk/hub/EndPoint.h"
#include "client/sdk/hub/Hub.h"
#include "engine/core/Find.h"
#include "engine/core/Log.h"
#include "engine/core/NotifyAll.h"
#include "engine/core/TypeName.h"

namespace Hux::Zentro {
namespace {

// Goes out as "api" with the read, delete and claim requests.
constexpr int kMessageAPIVersion = 2;

}  // namespace

// The keys must match "mtype" exactly, since MakeMessage logs and drops a type it can't find here.
// Types that need no fields or checks of their own share BasicMessage.
std::map<std::string, MessageConfig::Maker> MessageConfig::DefaultMapping() {
  return {{"mass_basic", Make<BasicMessage>},
          {"event_start", Make<EventStartMessage>},
          {"event_end", Make<EventEndedMessage>},
          {"event_ranked", Make<EventRankedMessage>},
          {"alliance_invite", Make<BasicMessage>},
          {"alliance_invite-accept", Make<BasicMessage>},
          {"alliance_kick", Make<BasicMessage>},
          {"alliance_joinrewards", Make<BasicMessage>},
          {"alliance_ave-instance-rewards", Make<BasicMessage>},
          {"alliance_ave-rewards", Make<BasicMessage>},
          {"skilltrees_force_respec", Make<BasicMessage>},
          {"redeemers_with_descriptions", Make<RedeemersWithDescriptionsMessage>},
          {"gamestore_gift", Make<GiftMessage>},
          {"offers_gift", Make<OfferGiftMessage>},
          {"seasons_start", Make<SeasonsMessage>}};
}

MessageReadUpdate::MessageReadUpdate(const engine::Json& data)
    : MessageID(Dot::String("mid", data)), ReadTime(Dot::Integer("r", data)) {}
// An entry that has just a "mid" means that the gift was claimed, hence the default.
MessageClaimUpdate::MessageClaimUpdate(const engine::Json& data)
    : MessageID(Dot::String("mid", data)), Claimed(Dot::Bool("c", data, /*defaultValue=*/true)) {}
MessageDeleteFailure::MessageDeleteFailure(const engine::Json& data)
    : MessageID(Dot::String("mid", data)), Reason(Dot::String("r", data)) {}

void MessageManager::Initialize(const Config& config) {
  AutoRefreshingManager::Initialize(config);
  // A copy, so later changes to the caller's config have no effect here. Until this runs, the
  // default mapping applies and there are no fake messages.
  _config = config.MessageConfig;
}

void MessageManager::Disconnect(bool isLogout) {
  AutoRefreshingManager::Disconnect(isLogout);
  // After a mere loss of connection the old inbox stays visible until OnData replaces it.
  if (isLogout) Messages.clear();
}

// ---- Inbox

void MessageManager::OnData(const Json& data, Action<bool> callback) {
  // Must come before the messages are made, because MakeMessage hands GlobalCDN to their
  // constructors.
  GlobalCDN = Dot::String("cdn", data);
  // Limits of 0 or less are ignored. With 0, SendInBatches would send empty batches and never get
  // to the end of its list.
  if (const std::int32_t limit = Dot::Integer("mrpr", data); limit > 0) MaxReadsPerRequest = limit;
  if (const std::int32_t limit = Dot::Integer("mdpr", data); limit > 0) MaxDeletesPerRequest = limit;
  std::vector<Message> messages;
  std::int32_t index = 0;
  const auto add = [&](const Json& each) {
    // The index also counts rejected entries and runs on through the fake messages. It becomes the
    // sort key of a message without "sk", so of two such messages with the same time, index 4
    // comes before index 3.
    if (Message message = MakeMessage(index++, each)) messages.push_back(std::move(message));
  };
  const Json messageList = Dot::Array("messages", data);
  std::ranges::for_each(messageList.Items(), add);
  std::ranges::for_each(_config.FakeMessages, add);
  std::ranges::stable_sort(messages, [](const Message& a, const Message& b) { return a->IsBefore(*b); });
  // Messages that OnNewMessage appended vanish here unless the new data contains them. Pointers
  // held elsewhere stay valid, but OnUpdate no longer reaches those objects.
  Messages = std::move(messages);
  callback(true);
}

MessageManager::Message MessageManager::MakeMessage(std::int32_t index, const Json& data) const {
  const std::string type = Dot::String("mtype", data);
  if (type.empty()) return nullptr;
  const auto makeMessage = engine::FindByKey(_config.MessageTypeMapping, type);
  if (!makeMessage) {
    engine::log::Error("MessageManager: Unknown message type '{}' for {}", type, data.ToText());
    return nullptr;
  }
  // A maker must not return null, because the result is dereferenced right away.
  Message message = makeMessage(index, GlobalCDN, data);
  const MessengerMessage& made = *message;
  // Compares the dynamic type, so this rejects a mapping to the base class itself and lets
  // subclasses through.
  if (typeid(made) == typeid(MessengerMessage)) {
    engine::log::Error("MessageManager: {} is using {}, but it must be subclassed from MessengerMessage", data.ToText(),
                       engine::TypeName<MessengerMessage>());
    return nullptr;
  }
  return message->IsValid() ? message : nullptr;
}

std::int32_t MessageManager::NumUnread() const {
  const std::int32_t now = Time::Now();
  // With now = 1000, unread messages with Expiry 0 or 1001 count, and those with 1000 or -1 don't.
  return static_cast<std::int32_t>(std::ranges::count_if(Messages, [now](const Message& message) {
    return message->ReadTime <= 0 && (message->Expiry == 0 || message->Expiry > now);
  }));
}

MessageManager::Message MessageManager::Find(const std::string& id) const {
  return engine::Find(Messages, id, &MessengerMessage::MessageID);
}

std::string MessageManager::ToString() const {
  std::string text = fmt::format("Messages: {}\n", Messages.size());
  for (const Message& message : Messages) text += "\t" + message->ToString() + "\n";
  return text + AutoRefreshingManager::ToString();
}

// ---- Reading, deleting and claiming

std::vector<std::string> MessageManager::IdsOf(const std::vector<Message>& messages) {
  std::vector<std::string> ids;
  for (const Message& message : messages) {
    // Null and invalid messages are skipped, so a list of nothing else ends in "nomessage" in Read
    // and Delete.
    if (message && message->IsValid()) ids.push_back(message->MessageID);
  }
  return ids;
}

// Sends the first maxCount ids and calls itself from the reply with the rest. 20 ids with a limit
// of 8 go out as 8, 8 and 4, and the call with no ids left reports success. An error ends the
// chain and passes on the answers so far. The reply handler keeps the bare pointers path and
// answerKey, so they must outlive the requests, as literals do. Callers must pass a fresh list as
// allAnswers, since it is filled in place.
void MessageManager::SendInBatches(const char* path, std::vector<std::string> ids, std::int32_t maxCount,
                                   const char* answerKey, Json allAnswers, OnAllAnswers callback) {
  if (ids.empty()) return callback("", allAnswers);
  const auto end = ids.begin() + std::min<std::ptrdiff_t>(maxCount, std::ssize(ids));
  const std::string batch = fmt::format("{}", fmt::join(ids.begin(), end, ","));
  const std::vector<std::string> rest(end, ids.end());
  const auto onReply = [=, this](const std::string& error, const Json& reply) {
    if (!error.empty()) return callback(error, allAnswers);
    for (const Json& answer : reply[answerKey].Items())
      Json(allAnswers).Append(answer);  // the copy refers to the same list
    SendInBatches(path, rest, maxCount, answerKey, allAnswers, callback);
  };
  Hub().ApiEndPoint()->Post(path, {{"mids", batch}, {"api", kMessageAPIVersion}}, InSession(onReply));
}

void MessageManager::Read(const std::vector<std::string>& ids, OnRead callback) {
  const auto onReply = [callback = std::move(callback)](const std::string& error, const Json&) {
    if (callback) callback(error);
  };
  if (ids.empty()) return onReply("nomessage", {});
  SendInBatches("/messages/readmulti", ids, MaxReadsPerRequest, "reads", Json::List(), onReply);
}

void MessageManager::Delete(const std::vector<std::string>& ids, OnDeleted callback) {
  const auto onReply = [callback = std::move(callback)](const std::string& error, const Json& failures) {
    // After an error in a later batch, this still holds the failures reported by the earlier ones.
    if (callback) callback(error, Dot::List<MessageDeleteFailure>("", failures));
  };
  if (ids.empty()) return onReply("nomessage", Json::List());
  SendInBatches("/messages/deletemulti", ids, MaxDeletesPerRequest, "cants", Json::List(), onReply);
}

// Unlike in Read and Delete, the callback must be set. The gift's text is taken before sending
// because the reply may come after the gift is gone.
void MessageManager::ClaimGift(const MessengerMessage::MessageGift& gift, Action<bool> callback) {
  if (gift.ClaimUrl.empty()) return callback(false);
  const auto onReply = [callback = std::move(callback), text = gift.ToString()](const std::string& error, const Json&) {
    if (!error.empty()) engine::log::Error("Problem claiming {}->{}", text, error);
    callback(error.empty());
  };
  Hub().ApiEndPoint()->Post(gift.ClaimUrl, {{"api", kMessageAPIVersion}}, InSession(onReply));
}

// ---- Pushes from the backend

void MessageManager::OnNewMessage(const Json& payload) {
  if (!payload.IsTable()) return;
  // Appended without sorting; the order is restored by the next OnData.
  if (Message message = MakeMessage(0, payload)) Messages.push_back(std::move(message));
  TriggerDataChanged();
}

// Applies reads and claims before deletes, so a message that is both read and deleted in one push
// is still found for its read update.
void MessageManager::OnUpdate(const Json& payload) {
  if (!payload.IsTable()) return;
  std::vector<MessageReadUpdate> reads = Dot::List<MessageReadUpdate>("reads", payload);
  // Does two jobs in one pass: stores the read times, and removes updates for unknown messages so
  // that ReadsChanged reports none of them.
  std::erase_if(reads, [this](const MessageReadUpdate& update) {
    const Message message = Find(update.MessageID);
    if (message) message->ReadTime = update.ReadTime;
    return !message;
  });
  if (!reads.empty()) engine::NotifyAll("MessageManager.ReadsChanged", ReadsChanged, reads);
  for (const MessageClaimUpdate& update : Dot::List<MessageClaimUpdate>("claims", payload)) {
    const Message message = Find(update.MessageID);
    if (message && message->Gift.IsValid()) message->Gift.Claimed = update.Claimed;
  }
  const std::size_t count = Messages.size();
  for (const std::string& id : Dot::StringList("deletes", payload)) {
    const auto found = std::ranges::find(Messages, id, &MessengerMessage::MessageID);
    if (found != Messages.end()) Messages.erase(found);
  }
  // Read and claim updates alone don't get here with a smaller count, so they don't trigger a data
  // change.
  if (Messages.size() < count) TriggerDataChanged();
}

}  // namespace Hux::Zentro
