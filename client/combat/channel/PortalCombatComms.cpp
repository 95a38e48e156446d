/*
 * Carries requests and pushed messages over one connector to a battle server. A request gets a
 * unique id and waits in a map until its reply or its timeout takes it out, so its callback runs
 * at most once. Other messages go by type to handlers that all connections share. MonitorTimeouts
 * must be called regularly, because it is what ends unanswered requests.
 */
#include "client/combat/channel/PortalCombatComms.h"

#include <fmt/format.h>

#include <optional>
#include <stdexcept>
#include <utility>
#include <vector>

#include "client/combat/channel/PortalCombatConnector.h"
#include "client/core/data/Encoding.h"
#include "client/core/data/JSON.h"
#include "client/core/runtime/Time.h"
#include "client/rules/data/BalanceDataFacade.h"
#include "client/rules/data/ClientConfig.h"
#include "engine/core/Guid.h"
#include "engine/core/Log.h"

namespace WylGameplay {
namespace {

constexpr std::int64_t MONITOR_CheckDelay = 500;  // in milliseconds

std::map<std::string, PortalCombatComms::MessageHandler>& MessageTypeHandlers() {
  static std::map<std::string, PortalCombatComms::MessageHandler> mapMessageTypeHandlers;
  return mapMessageTypeHandlers;
}

std::string ReadData(const Hux::Zentro::IProdderMessage& message) {
  return Hux::Encoding::GetString(message.GetDataFrame(0));
}

// Finds a string property without parsing the JSON, which may be large.
std::optional<std::string> FindStringProperty(std::string_view text, std::string_view name) {
  // Expects the colon directly after the name and a value without escaped quotes; spaces before
  // the value are skipped. In {"msgType": "Tick"} the tag ends before the space, and the text
  // between the next two quotes, Tick, is returned.
  const std::string tag = fmt::format("\"{}\":", name);
  const std::size_t found = text.find(tag);
  if (found == std::string_view::npos) return std::nullopt;
  const std::size_t begin = text.find_first_not_of(' ', found + tag.size());
  if (begin == std::string_view::npos || text[begin] != '"') return std::nullopt;
  const std::size_t end = text.find('"', begin + 1);
  if (end == std::string_view::npos) return std::nullopt;
  return std::string(text.substr(begin + 1, end - begin - 1));
}

}  // namespace

PortalCombatComms::PortalCombatComms(PortalCombatConnector& connector)
    : parentPortalCombatConn(connector), tymNextCheckPending(Hux::Time::NowMS() + MONITOR_CheckDelay) {}

void PortalCombatComms::SendMessage(std::string_view type, engine::Json data) {
  data.Set("pmsgtype", type);
  parentPortalCombatConn.Send(Hux::JSON::Stringify(data));
}

void PortalCombatComms::SendRequest(std::string_view type, engine::Json data, const CombatRequestHandler& onReply) {
  const std::string requestId = engine::Guid::New().ToString();
  data.Set("requestId", requestId);
  const std::int64_t timeout =
      std::int64_t{BalanceDataFacade::Instance().Section(&BalanceData::client_config).PortalCombatCommsRequestTimeout} *
      1000;
  // Stored before sending, so that even an immediate reply finds it. The copy kept for the
  // callback has the request id, but not the message type that SendMessage adds. A setting of 10
  // gives 10,000 ms.
  mapPendingQuery[requestId] = {Hux::Time::NowMS() + timeout, onReply, data};
  SendMessage(type, std::move(data));
}

void PortalCombatComms::AttachHandler(const std::string& messageType, const MessageHandler& handler) {
  if (!MessageTypeHandlers().emplace(messageType, handler).second)
    throw std::logic_error("Duplicate message handler for type: " + messageType);
}

void PortalCombatComms::DetachHandler(const std::string& messageType, const MessageHandler& handler) {
  const auto found = MessageTypeHandlers().find(messageType);
  if (found == MessageTypeHandlers().end())
    throw std::logic_error("Can't remove message handler for type: " + messageType);
  // Another handler for the same type stays attached.
  if (found->second == handler) MessageTypeHandlers().erase(found);
}

void PortalCombatComms::HandleMessage(const Message& message) {
  // Message properties are tried first because they do not need the payload. In the payload the
  // type comes before the request id, so a text with both is handled as a pushed message.
  if (const auto requestId = message.GetProperty("requestId")) return HandleProdderResponse(*requestId, message);
  if (const auto type = message.GetProperty("messageType")) return HandleProdderMessage(*type, message);
  const std::string text = ReadData(message);
  if (const auto type = FindStringProperty(text, "msgType")) return HandleProdderMessage(*type, message);
  if (const auto requestId = FindStringProperty(text, "requestId")) return HandleProdderResponse(*requestId, message);
  throw std::runtime_error("No msgType or requestId property in portal message");
}

void PortalCombatComms::HandleProdderResponse(const std::string& requestId, const Message& message) {
  // Takes the entry out before the callback runs, so that a second reply or a timeout cannot call
  // it again, and the callback may send new requests.
  const auto pending = mapPendingQuery.extract(requestId);
  if (!pending) return;  // the response came too late
  const engine::Json reply = Hux::JSON::Parse(ReadData(message));
  const PendingQuery& query = pending.mapped();
  query.cbUser(PortalCombat::PORTERR_Success, {}, query.originalQueryPayload, reply.IsTable() ? reply : engine::Json());
}

void PortalCombatComms::HandleProdderMessage(const std::string& messageType, const Message& message) const {
  const auto found = MessageTypeHandlers().find(messageType);
  // Types without a handler are dropped before the text is parsed.
  if (found == MessageTypeHandlers().end()) return;
  const engine::Json data = Hux::JSON::Parse(ReadData(message));
  if (data.IsNull()) return;
  if (!data.IsTable())
    throw std::runtime_error(
        fmt::format("{}: Failed to parse portal message: {}", parentPortalCombatConn.Index, messageType));
  // A copy, because the handler may detach itself and so destroy the one in the map while it runs.
  const MessageHandler handler = found->second;
  handler(message, data);
}

void PortalCombatComms::MonitorTimeouts() {
  const std::int64_t now = Hux::Time::NowMS();
  if (now < tymNextCheckPending) return;
  tymNextCheckPending = now + MONITOR_CheckDelay;
  // Callbacks run after the scan, because a new request from one of them would change the map
  // during it.
  std::vector<PendingQuery> expired;
  std::erase_if(mapPendingQuery, [&](auto& each) {
    if (now < each.second.tymExpire) return false;
    expired.push_back(std::move(each.second));
    return true;
  });
  for (const PendingQuery& query : expired) {
    engine::Guarded("the callback of a timed-out request to a battle server", [&] {
      query.cbUser(PortalCombat::PORTERR_RequestTimeout, "message timeout", query.originalQueryPayload, {});
    });
  }
}

}  // namespace WylGameplay
