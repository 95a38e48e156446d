/*
 * Matches calls with their results by ID. RPC stores a callback under a new ID and sends the call;
 * when the result arrives, Receive takes the callback out again and runs it. The mutex guards the
 * stored callbacks and is released before one runs, so a callback may start another call. If the
 * connection fails, the pending callbacks run with an error, whereas Reset and Dispose drop them.
 */
#include "client/sdk/hub/net/TalkWebSocket.h"

#include "client/core/data/JSON.h"
#include "client/core/runtime/Debug.h"
#include "engine/core/Format.h"
#include "engine/core/Log.h"

namespace Hux::Net {

TalkWebSocket::TalkWebSocket() : WebSocket("NetTalk", 10'000) {
  OnMessage = [this](const std::string& text) {
    try {
      Receive(text);
    } catch (const std::exception&) {
      // A message that cannot be handled ends the connection, and the pending calls then fail with
      // this text.
      throw ConnectionEnded("wstalk exception: " + engine::log::Describe(std::current_exception()));
    }
  };
}

void TalkWebSocket::RPC(const std::string& name, const Json& args, Respond callback) {
  std::unique_lock lock(_callbacksMutex);
  const int id = _nextId++;
  // Stored before the call is sent, because the socket's thread could receive the result before
  // SendUTF8 returns. The lock must be released by then, since FailCallbacks locks the same mutex.
  _callbacks.emplace(id, std::move(callback));
  lock.unlock();
  if (!SendUTF8(Message(TYPE_CALL, id, name, args))) FailCallbacks("Lost connection");
}

void TalkWebSocket::RPC(const std::string& name, const Json& args, Respond callback, Deferred& replies) {
  // Shared, so that the dispatching thread can move the callback out and destroy it. Otherwise, the socket's thread
  // might be the last to hold it.
  const auto sharedCallback = std::make_shared<Respond>(std::move(callback));
  // This part runs where the result arrives and only queues the rest. It refers to `replies`
  // without owning it, so that must outlive the pending call.
  RPC(name, args, [&replies, sharedCallback](const std::string& error, const Json& result) {
    replies.Defer([sharedCallback, error, result] {
      // Empties the shared holder, so the callback and all it captured are destroyed at the end of
      // this block, whichever thread drops the holder itself.
      if (const Respond respond = std::exchange(*sharedCallback, nullptr)) {
        engine::Guarded("the callback of TalkWebSocket.RPC", [&] { respond(error, result); });
      }
    });
  });
}

std::string TalkWebSocket::Message(Type type, int id, Json second, Json third) {
  return JSON::Stringify(Json::List({static_cast<int>(type), id, std::move(second), std::move(third)}));
}

void TalkWebSocket::Receive(const std::string& text) {
  const Json message = JSON::Parse(text);
  // Other JSON values are ignored, whereas a list of the wrong shape throws.
  if (!message.IsList()) return;
  const std::span<const Json> parts = message.Items();
  if (parts.size() != 4 || !parts[0].IsNumber() || !parts[1].IsNumber()) {
    throw std::runtime_error("Invalid message: " + text);
  }
  const int id = static_cast<int>(parts[1].Integer());
  switch (parts[0].Integer()) {
    case TYPE_CALL: ReceiveCall(id, /*wantsAnswer=*/true, parts[2], parts[3]); break;
    case TYPE_ASYNC: ReceiveCall(id, /*wantsAnswer=*/false, parts[2], parts[3]); break;
    case TYPE_RESULT: {
      std::unique_lock lock(_callbacksMutex);
      // Taking the entry out under the lock means that a second result with the same ID finds
      // nothing and is only logged.
      const auto callback = _callbacks.extract(id);
      lock.unlock();
      if (callback.empty()) {
        Debug::LogError("Callback missing for id {0}", id);
      } else if (callback.mapped()) {
        // A null error becomes an empty text, which stands for success.
        callback.mapped()(engine::Printable(parts[2]).ToText(), parts[3]);
      }
      break;
    }
    default: engine::log::Warning("Unknown message type {}", parts[0].Integer());
  }
}

void TalkWebSocket::ReceiveCall(int id, bool wantsAnswer, const Json& name, const Json& args) {
  // Captures a sender instead of this object, so that the response may come after the socket is
  // gone.
  const Respond respond = [send = Sender(), id, wantsAnswer](const std::string& error, const Json& result) {
    if (wantsAnswer) send(Message(TYPE_RESULT, id, error.empty() ? Json() : Json(error), result));
  };
  if (OnRPC) {
    OnRPC(std::string(name.Text()), args.IsList() ? args : Json(), respond);
  } else {
    respond("no handler for rpc", {});
  }
}

TalkWebSocket::Callbacks TalkWebSocket::TakeCallbacks() {
  const std::lock_guard lock(_callbacksMutex);
  return std::exchange(_callbacks, {});
}

void TalkWebSocket::FailCallbacks(const std::string& error) {
  // The map is detached first, so the callbacks run without the lock, in the order of their IDs,
  // and calls that they make go into the new map.
  for (const auto& [id, callback] : TakeCallbacks()) {
    if (callback) callback(error, {});
  }
}

void TalkWebSocket::Reset() {
  // The result is discarded, which destroys the pending callbacks without running them.
  TakeCallbacks();
  WebSocket::Reset();
}

void TalkWebSocket::Dispose() {
  TakeCallbacks();
  WebSocket::Dispose();
}

void TalkWebSocket::Error(const std::string& text) {
  FailCallbacks(text);
  WebSocket::Error(text);
}

void TalkWebSocket::DidClose() {
  WebSocket::DidClose();
  if (State() == WebSocketState::None) FailCallbacks("Lost connection");  // else they belong to a newer connection
}

}  // namespace Hux::Net
