/*
 * Carries push messages from the socket to typed handlers, and requests and registrations the
 * other way. HandleMessage tells replies from reports and defers a parsing job; the main thread's
 * next dispatch passes the job to the labor pool, where Labor_Run finds the receiver and parses,
 * and Labor_Complete calls the handler. Manager and jobs share the tables in Receivers through a
 * shared_ptr, so a job can finish after the manager is gone. A request's receiver is removed by
 * its first reply, while a message handler stays for further messages.
 */
#include "client/world/data/PortalManager.h"

#include <map>
#include <mutex>
#include <unordered_map>

#include "client/core/data/GzipStream.h"
#include "client/core/runtime/Debug.h"
#include "client/kernel/LaborPoolCog.h"
#include "client/kernel/WylLogger.h"
#include "client/sdk/hub/Hub.h"
#include "client/sdk/hub/ProdderManager.h"
#include "client/sdk/social/AlliancesManager.h"
#include "client/social/AllianceUtils.h"
#include "engine/core/Find.h"
#include "engine/core/Guid.h"
#include "engine/core/NotifyAll.h"
#include "engine/core/Text.h"

using engine::Json;
using Hux::Zentro::IProdderMessage;
using Hux::Zentro::SubSystemState;

namespace {

// 64 << 20 is 67,108,864. The limit holds for each frame by itself, not for the message as a
// whole.
constexpr std::size_t kMaxItemSize = 64 << 20;  // in bytes, unpacked
constexpr std::string_view kPackedItems = "json+gz[]", kPlainItems = "json[]";

WylCommon::WylLogger& portalLog() { return WylCommon::WylLogger::GetLogger<PortalManager>(); }

std::string EncodingOf(const IProdderMessage& message) { return message.GetProperty("enc").value_or(""); }

// Finds the string that follows `tag` without parsing the whole message, which may be long. Returns nothing if there is
// none.
std::optional<std::string> FindStringProperty(std::string_view text, std::string_view tag) {
  const std::size_t found = text.find(tag);
  if (found == std::string_view::npos) return std::nullopt;
  text.remove_prefix(found + tag.size());
  // find_first_not_of returns npos when nothing but spaces follows, and min turns that into the
  // remaining length, because remove_prefix must not go past the end.
  text.remove_prefix(std::min(text.find_first_not_of(' '), text.size()));
  if (!text.starts_with('"')) return std::nullopt;
  const std::size_t end = text.find('"', 1);
  if (end == std::string_view::npos) return std::nullopt;
  // If the rest is "old"} the closing quote is at 4, so this takes 3 characters from 1: old.
  return std::string(text.substr(1, end - 1));
}

// A message whose type is in its JSON instead of a header.
class LegacyProdderMessage : public IProdderMessage {
 public:
  LegacyProdderMessage(std::string messageType, std::shared_ptr<const IProdderMessage> message)
      : messageType_(std::move(messageType)), message_(std::move(message)) {}
  std::optional<std::string> GetProperty(std::string_view key) const override {
    return key == "messageType" ? std::optional(messageType_) : std::nullopt;
  }
  int DataFrameCount() const override { return 1; }
  engine::BytesView GetDataFrame(int index) const override { return message_->GetDataFrame(index); }

 private:
  const std::string messageType_;
  // Keeps the frame's bytes alive, since GetDataFrame returns only a view of them.
  const std::shared_ptr<const IProdderMessage> message_;
};

// Returns the id for the frame at this index, from a comma-separated list; empty if there is none.
std::string_view FrameId(std::string_view ids, int index) {
  // With "a,b", index 1 drops a and returns b; index 2 uses up both and returns an empty view.
  for (; index > 0; --index) engine::TakeUntil(',', ids);
  return engine::TakeUntil(',', ids);
}

}  // namespace

// ---- Handlers and parsing

struct PortalManager::Receivers {
  std::mutex pendingMutex, handlersMutex;  // only locked to access the tables, never during callbacks
  std::unordered_map<std::string, Receiver> pendingRequestCallbacks;  // by request id
  std::map<std::string, Receiver, std::less<>> messageHandlers;       // by type of message
  bool isOpen = true;  // false when the manager is gone; main thread only

  // Extracts the entry under the lock, so a second reply with the same id finds nothing and the
  // handler runs at most once.
  std::optional<Receiver> TakeRequest(const std::string& id) {
    const std::lock_guard lock(pendingMutex);
    const auto entry = pendingRequestCallbacks.extract(id);
    return entry ? std::optional(std::move(entry.mapped())) : std::nullopt;
  }
  // Returns a copy, whose shared_ptr keeps the handler alive even if it is unsubscribed while a
  // job still holds it.
  std::optional<Receiver> FindHandler(std::string_view type) {
    const std::lock_guard lock(handlersMutex);
    const Receiver* receiver = engine::FindByKey(messageHandlers, type);
    return receiver ? std::optional(*receiver) : std::nullopt;
  }
};

struct PortalManager::ParsingJob : WylCommon::ILabor {
  ParsingJob(std::shared_ptr<Receivers> receivers, std::shared_ptr<const Message> message)
      : receivers(std::move(receivers)), message(std::move(message)) {}

  const std::shared_ptr<Receivers> receivers;
  const std::shared_ptr<const Message> message;
  std::optional<Receiver> receiver;
  Record record;
};

struct PortalManager::ResponseParsingJob : ParsingJob {
  ResponseParsingJob(std::shared_ptr<Receivers> receivers, std::shared_ptr<const Message> message,
                     std::string requestId)
      : ParsingJob(std::move(receivers), std::move(message)), requestId(std::move(requestId)) {}

  void Labor_Run() override {
    receiver = receivers->TakeRequest(requestId);
    if (!receiver) return;
    try {
      record = receiver->read(*message);
    } catch (const std::exception& error) {
      const std::string text = std::string("Failed to parse portal response ") + error.what();
      // The record stays null, and the requester is still called, so it learns that its reply was
      // unreadable.
      portalLog().ReportException(std::current_exception(), /*suppressed=*/true, text);
    }
  }
  void Labor_Complete() override {
    // Pending requests are not cleared by the manager's destructor, so isOpen is what keeps late
    // replies from reaching their handlers.
    if (receiver && receivers->isOpen) receiver->call(receiver->handler.get(), *message, record.get());
  }

  const std::string requestId;
};

struct PortalManager::MessageParsingJob : ParsingJob {
  using ParsingJob::ParsingJob;

  std::string Type() const { return message->GetProperty("messageType").value_or(""); }
  void Labor_Run() override {
    receiver = receivers->FindHandler(Type());
    if (!receiver) return portalLog().Error("No handler for msgType=" + Type());
    try {
      record = receiver->read(*message);
    } catch (...) {
      // Unlike for a reply, a null record means here that the handler is not called.
      portalLog().ReportException(std::current_exception(), /*suppressed=*/false,
                                  "Failed to parse portal message: " + Type());
    }
  }
  void Labor_Complete() override {
    if (!receiver || !record) return;
    // The handler may have been removed while another thread parsed the message.
    const std::optional<Receiver> currentReceiver = receivers->FindHandler(Type());
    // Compares pointers, not handlers: each Subscribe makes its own copy, so after an unsubscribe
    // and a new subscribe with an equal handler, a message parsed for the old subscription is
    // still dropped.
    if (currentReceiver && currentReceiver->handler == receiver->handler)
      receiver->call(receiver->handler.get(), *message, record.get());
  }
};

// ---- Connection

PortalManager::PortalManager() : receivers_(std::make_shared<Receivers>()) {}

// Queued jobs may outlive the manager. Closing silences replies, and clearing the table silences
// messages, since their jobs look the handler up again before calling it.
PortalManager::~PortalManager() {
  receivers_->isOpen = false;
  const std::lock_guard lock(receivers_->handlersMutex);
  receivers_->messageHandlers.clear();
}

void PortalManager::Initialize(const Hux::Zentro::Config&) { Hub().ProdderManager->RegisterHandler(*this); }

void PortalManager::Dispose() { Hub().ProdderManager->DeregisterHandler(*this); }

void PortalManager::Disconnect(bool) {
  // Without a stored id, the next connection does not register the old continent by itself.
  // Handlers and pending requests stay in their tables.
  registeredCID.clear();
  received_.Dispose();  // messages of this session don't concern the next one
  SetState(SubSystemState::Disconnected);
}

void PortalManager::OnProdderManagerConnected() {
  SetState(SubSystemState::Connected);
  Register(registeredCID);
}

void PortalManager::Register(const std::string& cid) {
  if (cid.empty()) return;
  // Stored before the connection is checked, so that OnProdderManagerConnected can send it later
  // if this call returns early.
  registeredCID = cid;
  const Hux::Zentro::ProdderManager& push = *Hub().ProdderManager;
  if (push.State() != SubSystemState::Connected || push.GetSocketState() != Hux::Net::WebSocketState::Open) return;
  Json table = Json::Table({{"cid", cid}});
  if (const auto alliance = AllianceUtils::GetLocalAlliance()) table.Set("aid", alliance->aid.Value());
  SendMessage(MessageRegister, table);
  // Called right after sending, without waiting for an answer from the server.
  engine::NotifyAll("PortalManager.OnRegistered", OnRegistered);
}

int PortalManager::Ping() const { return Hub().ProdderManager->Ping(); }

bool PortalManager::HasConnectionIssue() const {
  const Hux::Zentro::ProdderManager& push = *Hub().ProdderManager;
  return State() == SubSystemState::Connected && push.State() == SubSystemState::Connected &&
         push.GetSocketState() != Hux::Net::WebSocketState::Open;
}

// ---- Sending and subscribing

void PortalManager::SendMessage(std::string_view type, Json table) {
  table.Set("pmsgtype", type);
  Hub().ProdderManager->Send(SubProtocolName(), table);
}

void PortalManager::SendRequest(std::string_view type, Json table, Receiver receiver) {
  const std::string id = engine::Guid::New().ToString();
  table.Set("requestId", id);
  {
    // The receiver must be in the table before the message goes out, or a quick reply would find
    // nothing. The block releases the lock before sending.
    const std::lock_guard lock(receivers_->pendingMutex);
    receivers_->pendingRequestCallbacks.emplace(id, std::move(receiver));
  }
  SendMessage(type, std::move(table));
}

void PortalManager::Subscribe(const std::string& msgType, Receiver receiver) {
  const std::lock_guard lock(receivers_->handlersMutex);
  // emplace leaves an existing entry as it is, so the first handler stays and the new one is
  // dropped.
  if (!receivers_->messageHandlers.emplace(msgType, std::move(receiver)).second) {
    Hux::Debug::LogError("Duplicate message handler for type: {0}", msgType);
  }
}

void PortalManager::Unsubscribe(const std::string& msgType, const std::function<bool(const Receiver&)>& matches) {
  const std::lock_guard lock(receivers_->handlersMutex);
  const auto found = receivers_->messageHandlers.find(msgType);
  if (found == receivers_->messageHandlers.end()) return;
  // An owner whose different handler was rejected as a duplicate ends up here when it
  // unsubscribes, and the first owner's handler survives.
  if (!matches(found->second)) return portalLog().Error("Mismatch message handler for type: " + msgType);
  receivers_->messageHandlers.erase(found);
}

// ---- Receiving

void PortalManager::HandleMessage(std::shared_ptr<const Message> message) {
  // A request id takes precedence over a type in the properties; in the text of a message without
  // either, msgType is looked for first.
  if (auto id = message->GetProperty("requestId")) {
    return Queue(std::make_shared<ResponseParsingJob>(receivers_, std::move(message), std::move(*id)));
  }
  if (message->GetProperty("messageType")) {
    return Queue(std::make_shared<MessageParsingJob>(receivers_, std::move(message)));
  }
  if (message->DataFrameCount() > 1) {
    throw std::runtime_error("Portal message has more than one dataframe but is not one of the new format messages.");
  }
  const std::string_view text = engine::AsText(message->GetDataFrame(0));
  if (auto type = FindStringProperty(text, "\"msgType\":")) {
    message = std::make_shared<LegacyProdderMessage>(std::move(*type), std::move(message));
    Queue(std::make_shared<MessageParsingJob>(receivers_, std::move(message)));
  } else if (auto id = FindStringProperty(text, "\"requestId\":")) {
    Queue(std::make_shared<ResponseParsingJob>(receivers_, std::move(message), std::move(*id)));
  } else {
    throw std::runtime_error("No msgType or requestId property in portal message");
  }
}

// Queues the job from the main thread, because only the main thread knows when the worker threads end.
void PortalManager::Queue(std::shared_ptr<ParsingJob> job) {
  received_.Defer(
      [](const std::shared_ptr<ParsingJob>& job) { WylCommon::LaborPoolCog::GetInstance()->QueueLaborTask(job); },
      std::move(job));
}

bool PortalManager::IsListOfFrames(const Message& message, bool canBeList) {
  const std::string encoding = EncodingOf(message);
  if (encoding != kPackedItems && encoding != kPlainItems) return false;
  if (!canBeList) throw std::runtime_error("json+gz[] encoding requires destination type to be an array");
  return true;
}

// A lone empty frame stands for an empty list. Four frames give 4, even if some of them are empty.
std::size_t PortalManager::CountItems(const Message& message) {
  const int frames = message.DataFrameCount();
  return frames == 1 && message.GetDataFrame(0).empty() ? 0 : static_cast<std::size_t>(frames);
}

void PortalManager::ForEachItem(const Message& message, const std::string& type,
                                const std::function<void(int, std::string_view)>& read) {
  const bool isPacked = EncodingOf(message) == kPackedItems;
  const int count = static_cast<int>(CountItems(message));
  for (int i = 0; i < count; ++i) {
    const engine::BytesView frame = message.GetDataFrame(i);
    // The try is inside the loop, so a bad frame costs just its own item and the rest keep their
    // index.
    try {
      if (isPacked) {
        // The unpacked text is a temporary that lives until read returns, so read must not keep
        // the view.
        read(i, Hux::DecompressText(frame, kMaxItemSize));
      } else {
        read(i, engine::AsText(frame));
      }
    } catch (...) {
      const auto ids = message.GetProperty("fids");
      // For frame 1 with the ids "a,b" this gives " id:b".
      const std::string id = ids ? fmt::format(" id:{}", FrameId(*ids, i)) : "";
      portalLog().ReportException(
          std::current_exception(), /*suppressed=*/true,
          fmt::format("Failed to deserialize frame {}{} size:{} to {}", i, id, frame.size(), type));
    }
  }
}

Json PortalManager::ReadWhole(const Message& message) {
  if (message.DataFrameCount() > 1) {
    throw std::runtime_error("Multiple message frames for non encoded arrays not current supported.");
  }
  return engine::ParseRecordText(engine::AsText(message.GetDataFrame(0)), kSource);
}

// A null result becomes a null record in Read, so a request's handler gets null and a message's
// handler isn't called.
Json PortalManager::ReadTable(const Message& message) {
  if (message.DataFrameCount() > 1) {
    throw std::runtime_error("Multiple message frames for Hashtable not current supported.");
  }
  return Hux::JSON::Parse(engine::AsText(message.GetDataFrame(0)));
}
