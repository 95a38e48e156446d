/*
 * Runs client connections of the WebSocket protocol. ConnectAsync creates an Impl and a thread for
 * its Run, which connects, performs the handshake, alternates between queued and received frames,
 * and closes. Other threads only put frames into the queue or request a stop; the TCP client is
 * used by the connection's own thread alone. `impl_` marks the current connection: once replaced,
 * a connection delivers no more messages or errors, but its end still reaches DidClose. Where both
 * locks are needed, endMutex_ is taken before mutex_, and callbacks run without mutex_, so that
 * they can call the socket's methods.
 */
#include "client/sdk/hub/net/WebSocket.h"

#include <fmt/format.h>

#include <chrono>
#include <deque>
#include <stop_token>

#include "client/core/data/Buffer.h"
#include "client/core/data/Crypto.h"
#include "client/core/data/Digest.h"
#include "client/core/data/Encoding.h"
#include "client/sdk/hub/net/NetLog.h"
#include "client/sdk/hub/net/RequestLine.h"
#include "client/sdk/hub/net/TcpClientFactory.h"
#include "client/sdk/hub/net/TcpReader.h"
#include "engine/core/Log.h"
#include "engine/core/Text.h"
#include "engine/core/Thread.h"

namespace Hux::Net {
namespace {

using namespace std::chrono_literals;
using Clock = std::chrono::steady_clock;
using Milliseconds = std::chrono::milliseconds;

// The read timeout for a socket whose PingTimeout is not positive.
constexpr Milliseconds DEFAULT_PingAndReadTimeout = 10'000ms;
constexpr int DEFAULT_ConnectTimeout = 5000;

int MillisecondsSince(Clock::time_point time) {
  return static_cast<int>(std::chrono::duration_cast<Milliseconds>(Clock::now() - time).count());
}

}  // namespace

// A single connection, whose own thread executes Run.
class WebSocket::Impl {
 public:
  // `owner` is kept by reference, so it must outlive the thread that executes Run, which is why
  // Dispose joins the threads. An empty key is replaced by 16 random bytes, the size that the
  // protocol asks for; in Base64 they are 24 characters.
  Impl(WebSocket& owner, const Uri& url, std::string protocol, const engine::Bytes& key)
      : _owner(owner),
        _url(url),
        address_(url.Scheme() + "://" + url.HostAndPort()),  // for logs: the rest of the URL can contain a token
        protocol_(std::move(protocol)),
        _key(Encoding::ToBase64String(key.empty() ? Crypto::RandomBytes(16) : key)) {}

  void Run();
  // Only makes the request: Loop notices it before its next pass, and the caller does not wait for
  // the thread.
  void Stop() { _stop.request_stop(); }
  bool HasEnded() const { return _hasEnded; }
  // Works during the handshake, too: the frames wait until Loop begins. If it never does, they are
  // lost with this object.
  void Queue(WebSocketFrame frame) {
    const std::lock_guard lock(_queueMutex);
    _queue.push_back(std::move(frame));
  }

  // The getters of WebSocket read these values on other threads, hence the atomics.
  std::atomic<WebSocketState> _state = WebSocketState::Connecting;
  std::atomic<int> _ping = 0, _bytesPerSecond = 0;
  std::atomic<Clock::time_point> _lastPing = Clock::now();

 private:
  bool Connect();
  void Handshake();
  void Loop();
  bool WriteNext();
  void HandleIdle();
  void CountBytes();
  void Receive(WebSocketFrame frame);
  void ReceiveMessage(WebSocketFrame frame);
  void Deliver(const Frames& frames);
  void Close();
  void Write(const WebSocketFrame& frame) { _client->Write(frame.ToBytes()); }
  // Only the current connection reports, so one that was reset or replaced fails silently. It
  // stops being current before Error is called, so that the callback already finds the state None
  // and can connect again.
  void Report(const std::string& text) {
    const std::lock_guard lock(_owner.endMutex_);
    if (_owner.ClearIfCurrent(*this)) _owner.Error(text);
  }
  static void LogRemotely(const std::string& line) {
    if (sRemoteLogger) sRemoteLogger(line);
  }
  // Reads PingTimeout anew each time, so a change applies from the next frame on. With 400, a read
  // may wait 400 ms; with 0, the default of ten seconds applies.
  TcpReader Reader() const {
    return {*_client, _owner.PingTimeout > 0 ? Milliseconds(_owner.PingTimeout) : DEFAULT_PingAndReadTimeout};
  }

  WebSocket& _owner;
  const Uri _url;
  const std::string address_, protocol_, _key;
  std::stop_source _stop;
  std::unique_ptr<ITcpClient> _client;
  std::mutex _queueMutex;
  std::deque<WebSocketFrame> _queue;
  Frames _partial;  // frames of an incomplete message
  std::size_t _partialSize = 0;
  int _bytesRead = 0;  // since BytesPerSecond was last updated
  Clock::time_point _lastActivity, _lastBytesPerSecondUpdate;
  std::atomic<bool> _hasEnded = false;
};

// An error, a stop and an idle timeout all reach the steps after the handlers, so each connection
// sends its close frame if it still can, calls DidClose and is marked as ended.
void WebSocket::Impl::Run() {
  try {
    LogRemotely("Connecting websocket");
    if (Connect()) {
      LogRemotely("Upgrading websocket");
      Handshake();
      Loop();
    } else {
      Report(fmt::format("failed to connect {}:{}", _url.Host(), _url.Port()));
    }
  } catch (const ConnectionEnded& end) {
    // This handler must stand before the general one, because a ConnectionEnded is a
    // std::exception, too. Its text is passed on without prefix or address.
    Report(end.what());
  } catch (const std::exception& error) {
    // An IOError is an ordinary network failure and is only reported. Other exceptions, such as
    // those from a callback, are logged as well.
    if (!dynamic_cast<const IOError*>(&error))
      NetLog::LogException(std::current_exception(), /*suppressed=*/true, "Main network loop encountered error");
    const std::string description = engine::log::Describe(std::current_exception());
    Report(fmt::format("[NetWebSocket] exception e={}\nuri={}", description, address_));
  }
  _state = WebSocketState::None;
  LogRemotely("Disconnecting websocket");
  Close();
  {
    // After an error, Report has already cleared the connection; after a stop by the idle timeout,
    // it happens here. The mutex is recursive, so OnClose may call ConnectAsync on this thread,
    // while other threads have to wait until DidClose returns.
    const std::lock_guard lock(_owner.endMutex_);
    _owner.ClearIfCurrent(*this);
    _owner.DidClose();
  }
  // Must come last, because ConnectAsync joins threads that have ended. If OnClose itself calls
  // ConnectAsync, this is still false, which keeps the thread from joining itself.
  _hasEnded = true;
}

bool WebSocket::Impl::Connect() {
  _client = TcpClientFactory::Create(_url.Scheme() == "wss", _stop.get_token());
  try {
    return _client->Connect(_url.Host(), _url.Port(), DEFAULT_ConnectTimeout);
  } catch (const std::exception&) {
    return false;  // without a network, the host's name cannot be resolved
  }
}

void WebSocket::Impl::Handshake() {
  const std::string host = _url.HostAndPort();
  _client->Write(engine::AsBytes(
      RequestLine("GET", _url) +
      fmt::format("Upgrade: WebSocket\r\nConnection: Upgrade\r\nHost: {}\r\nOrigin: http://{}\r\n"
                  "Sec-WebSocket-Key: {}\r\nSec-WebSocket-Protocol: {}\r\nSec-WebSocket-Version: 13\r\n\r\n",
                  host, host, _key, protocol_)));

  TcpReader reader = Reader();
  const std::string status = reader.ReadLine();
  LogRemotely("Upgrade response: " + status);
  // Compares the whole line, so another reason text after 101 is refused as well.
  if (status != "HTTP/1.1 101 Switching Protocols") throw IOError("Invalid handshake response: " + status);
  std::string connection, upgrade, accept;
  reader.ReadLines([&](std::string_view value) {
    // TakeUntil leaves the part behind the colon in `value`. Names are compared in lower case,
    // because HTTP ignores their case.
    const std::string name = engine::ToLower(engine::Trim(engine::TakeUntil(':', value)));
    if (name == "connection") connection = engine::Trim(value);
    if (name == "upgrade") upgrade = engine::Trim(value);
    if (name == "sec-websocket-accept") accept = engine::Trim(value);
  });
  // A header that did not come is still an empty string and fails in these checks. The whole value
  // has to match, so a list such as "keep-alive, Upgrade" is refused.
  if (engine::ToLower(connection) != "upgrade") throw IOError("Unknown connection header: " + connection);
  if (engine::ToLower(upgrade) != "websocket") throw IOError("Unknown upgrade header: " + upgrade);
  // Defined by the protocol: a server that does not know it cannot return the right key.
  constexpr std::string_view kHandshakeGuid = "258EAFA5-E914-47DA-95CA-C5AB0DC85B11";
  // The hash covers the Base64 text of the key, not its raw bytes, followed by the GUID. For
  // example, the key dGhlIHNhbXBsZSBub25jZQ== requires the answer s3pPLMBiTxaQ9kYGzzhZRbK+xOo=.
  const engine::Bytes digest = Digest::Sha1().Update(engine::AsBytes(_key)).Hash(engine::AsBytes(kHandshakeGuid));
  if (accept != Encoding::ToBase64String(digest)) throw IOError("Unknown connection accept key " + accept);

  LogRemotely("Websocket opened");
  // Set before OnConnect, so that the callback sees an open connection. The check for the current
  // connection skips the callback if a reset came during the handshake.
  _state = WebSocketState::Open;
  if (_owner.OnConnect && _owner.IsActive(*this)) _owner.OnConnect();
}

// Each pass handles at most one frame. Queued frames go first, so data is read only while the
// queue is empty, and idle work is done only if there is nothing to read either.
void WebSocket::Impl::Loop() {
  // Starts the clocks here, so that the time for connecting does not count as silence.
  _lastPing = _lastActivity = _lastBytesPerSecondUpdate = Clock::now();
  while (!_stop.stop_requested()) {
    if (!WriteNext()) {
      if (_client->DataAvailable()) {
        Receive(WebSocketFrame::Read(Reader()));
        // Must follow Receive, which measures a pong against the time of the ping. Any frame from
        // the server postpones the next ping.
        _lastPing = Clock::now();
      } else {
        HandleIdle();
      }
    }
    CountBytes();
  }
}

bool WebSocket::Impl::WriteNext() {
  std::unique_lock lock(_queueMutex);
  if (_queue.empty()) return false;
  const WebSocketFrame frame = std::move(_queue.front());
  _queue.pop_front();
  // Writing can take long, and callers that queue frames should not wait for the network.
  lock.unlock();
  // Queued frames count as activity. Pings and pongs do not, because they are written without the
  // queue; otherwise they would keep an idle connection open.
  _lastActivity = Clock::now();
  Write(frame);
  return true;
}

void WebSocket::Impl::HandleIdle() {
  if (!_client->Connected()) throw ConnectionEnded("[NetWebSocket] Lost connection");
  // With a PingTimeout of 400, a ping follows after more than 200 ms without a frame. Setting the
  // time first spaces the pings and is the start for measuring the pong.
  if (_owner.PingTimeout != 0 && MillisecondsSince(_lastPing) > _owner.PingTimeout / 2) {
    _lastPing = Clock::now();
    Write({.opcode = WebSocketOpCode::Ping});
  } else if (_owner.ActivityTimeout >= 1 && MillisecondsSince(_lastActivity) > _owner.ActivityTimeout) {
    // Ends Loop without an exception, so OnClose is called, but not OnError.
    Stop();
  }
  constexpr Milliseconds kMaxWait = 5ms;  // maximum delay for frames that are queued during the wait
  if (!_stop.stop_requested()) _client->WaitForData(kMaxWait);
}

void WebSocket::Impl::CountBytes() {
  if (MillisecondsSince(_lastBytesPerSecondUpdate) <= 1000) return;
  _lastBytesPerSecondUpdate = Clock::now();
  // Takes the count and restarts it. The value covers the time since the last update, which is
  // longer than a second if a pass took long.
  _bytesPerSecond = std::exchange(_bytesRead, 0);
}

// Counts the payloads of control frames, too, but not the headers. An opcode without a case, such
// as 3, has no further effect.
void WebSocket::Impl::Receive(WebSocketFrame frame) {
  _bytesRead += static_cast<int>(frame.payload.size());
  switch (frame.opcode) {
    case WebSocketOpCode::Continuation:
    case WebSocketOpCode::Text:
    case WebSocketOpCode::Binary:
      _lastActivity = Clock::now();
      ReceiveMessage(std::move(frame));
      break;
    case WebSocketOpCode::Close: throw ConnectionEnded("[NetWebSocket] Connection Closed by Server");
    // A pong must return the payload of its ping. It is written at once, ahead of the queued
    // frames.
    case WebSocketOpCode::Ping: Write({.opcode = WebSocketOpCode::Pong, .payload = std::move(frame.payload)}); break;
    case WebSocketOpCode::Pong: _ping = MillisecondsSince(_lastPing); break;
  }
}

void WebSocket::Impl::ReceiveMessage(WebSocketFrame frame) {
  const bool isContinuation = frame.opcode == WebSocketOpCode::Continuation;
  if (isContinuation && _partial.empty())
    throw ConnectionEnded("[NetWebSocket] Continuation frame without first frame");
  // A first frame begins a new message and drops what was collected of an unfinished one.
  if (!isContinuation) {
    _partial.clear();
    _partialSize = 0;
  }
  if (!frame.fin && !_owner.OnFrames)
    throw ConnectionEnded("[NetWebSocket] split frame received when not in frames mode");
  _partialSize += sizeof(frame) + frame.payload.size();  // so that empty frames count, too
  if (_partialSize > WebSocketFrame::kMaxBytes) throw ConnectionEnded("[NetWebSocket] The message is too long");
  const bool isLastFrame = frame.fin;
  _partial.push_back(std::move(frame));
  // Empties `_partial` before the callback runs, so that a continuation after the last frame is
  // recognized as an error. `_partialSize` keeps its value until the next first frame resets it.
  if (isLastFrame) Deliver(std::exchange(_partial, {}));
}

// Without OnFrames, ReceiveMessage accepts no split messages, so the front frame is the whole
// message. A message without a matching callback is dropped.
void WebSocket::Impl::Deliver(const Frames& frames) {
  if (!_owner.IsActive(*this)) return;
  if (_owner.OnFrames) {
    _owner.OnFrames(frames);
  } else if (_owner.OnMessage && frames.front().opcode == WebSocketOpCode::Text) {
    _owner.OnMessage(Encoding::GetString(frames.front().payload));
  } else if (_owner.OnData && frames.front().opcode == WebSocketOpCode::Binary) {
    _owner.OnData(frames.front().payload);
  }
}

void WebSocket::Impl::Close() {
  try {
    // The client is null if its creation failed, and not connected if the server has left.
    if (_client && _client->Connected()) Write({.opcode = WebSocketOpCode::Close});
  } catch (const std::exception&) {
    // Must not throw: Run still has to call DidClose, and an exception that leaves the thread
    // would terminate the program.
    NetLog::LogException(std::current_exception(), /*suppressed=*/true,
                         "Exception sending WS close connection event: " + address_);
  }
  _client.reset();
}

WebSocket::WebSocket(std::string_view label, int pingTimeout)
    : PingTimeout(pingTimeout), label_("WebSocket_" + std::string(label)) {}

WebSocket::~WebSocket() { WebSocket::Dispose(); }

void WebSocket::ConnectAsync(const Uri& url, const std::string& protocol, const engine::Bytes& key) {
  // Waits until a connection that is just ending has made its reports, so that they do not mix
  // with those of the new one.
  const std::lock_guard endLock(endMutex_);
  Reset();
  const std::lock_guard lock(mutex_);
  // Collects finished threads, which would otherwise pile up until Dispose. Joining under the lock
  // cannot block for long, because a connection that has ended takes no more locks.
  std::erase_if(running_, [](Running& each) {
    if (!each.impl->HasEnded()) return false;
    each.thread.join();
    return true;
  });
  impl_ = std::make_shared<Impl>(*this, url, protocol, key);
  // The thread shares ownership of its Impl, which therefore survives being replaced.
  running_.push_back({impl_, engine::StartThread(label_, [impl = impl_] { impl->Run(); })});
}

// Returns without waiting. From here on, State is None and messages are refused, although the old
// thread may still be closing its connection.
void WebSocket::Reset() {
  const std::lock_guard lock(mutex_);
  if (impl_) impl_->Stop();
  impl_ = nullptr;
}

void WebSocket::Dispose() {
  Reset();
  std::vector<Running> ending;
  {
    const std::lock_guard lock(mutex_);
    // Moves the calling thread to the front and returns the rest. If B among A, B and C calls this
    // from a callback, A and C are joined, and B stays in `running_` for a later call.
    const auto others = std::ranges::partition(
        running_, [](const Running& each) { return each.thread.get_id() == std::this_thread::get_id(); });
    ending.assign(std::make_move_iterator(others.begin()), std::make_move_iterator(others.end()));
    running_.erase(others.begin(), others.end());
  }
  // Joins without the lock, because ending threads need it in ClearIfCurrent and would wait
  // forever.
  for (Running& each : ending) each.thread.join();
}

bool WebSocket::ClearIfCurrent(const Impl& impl) {
  // One lock covers the comparison and the reset, so a connection that begins in between cannot be
  // cleared by mistake.
  const std::lock_guard lock(mutex_);
  if (impl_.get() != &impl) return false;
  impl_ = nullptr;
  return true;
}

// The returned pointer keeps the Impl alive while the caller uses it, even if it is replaced
// meanwhile.
std::shared_ptr<WebSocket::Impl> WebSocket::Current() const {
  const std::lock_guard lock(mutex_);
  return impl_;
}

bool WebSocket::SendUTF8(std::string_view text) {
  return QueueFrame({.payload = engine::Bytes(text.begin(), text.end())});
}

bool WebSocket::SendBinary(engine::BytesView bytes) {
  return QueueFrame({.opcode = WebSocketOpCode::Binary, .payload = engine::Bytes(bytes.begin(), bytes.end())});
}

bool WebSocket::SendBinary(const Buffer& buffer) { return SendBinary(buffer.ToArraySegment(false)); }

// True means only that the frame was queued; it is lost if the connection ends before its turn.
bool WebSocket::QueueFrame(WebSocketFrame frame) {
  const auto impl = Current();
  if (impl) impl->Queue(std::move(frame));
  return impl != nullptr;
}

Action<std::string_view> WebSocket::Sender() const {
  // Holds neither the socket nor the connection alive. Once the Impl is gone, the text is dropped.
  return [connection = std::weak_ptr(Current())](std::string_view text) {
    if (const auto impl = connection.lock()) impl->Queue({.payload = engine::Bytes(text.begin(), text.end())});
  };
}

WebSocketState WebSocket::State() const {
  const auto impl = Current();
  return impl ? impl->_state.load() : WebSocketState::None;
}

int WebSocket::Ping() const {
  const auto impl = Current();
  return impl ? impl->_ping.load() : 0;
}

int WebSocket::TimeSinceLastPing() const {
  const auto impl = Current();
  return impl ? MillisecondsSince(impl->_lastPing) : 0;
}

int WebSocket::BytesPerSecond() const {
  const auto impl = Current();
  return impl ? impl->_bytesPerSecond.load() : 0;
}

void WebSocket::Error(const std::string& text) {
  if (OnError) {
    OnError(text);
  } else {
    NetLog::LogError("[NetWebSocket] WebSocketError: " + text);
  }
}

void WebSocket::DidClose() {
  if (OnClose) OnClose();
}

}  // namespace Hux::Net
