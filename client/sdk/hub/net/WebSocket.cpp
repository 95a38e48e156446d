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

constexpr Milliseconds DEFAULT_PingAndReadTimeout = 10'000ms;
constexpr int DEFAULT_ConnectTimeout = 5000;

int MillisecondsSince(Clock::time_point time) {
  return static_cast<int>(std::chrono::duration_cast<Milliseconds>(Clock::now() - time).count());
}

}  // namespace

// One connection, on the thread that runs it.
class WebSocket::Impl {
 public:
  Impl(WebSocket& owner, const Uri& url, std::string protocol)
      : owner_(owner),
        url_(url),
        address_(url.Scheme() + "://" + url.HostAndPort()),  // all that a log may say: the rest can hold a token
        protocol_(std::move(protocol)),
        _key(Encoding::ToBase64String(Crypto::RandomBytes(16))) {}

  void Run();
  void Stop() { stop_.request_stop(); }
  bool HasEnded() const { return hasEnded_; }
  void Queue(WebSocketFrame frame) {
    const std::lock_guard lock(queueMutex_);
    queue_.push_back(std::move(frame));
  }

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
  void Write(const WebSocketFrame& frame) { client_->Write(frame.ToBytes()); }
  void Report(const std::string& text) {
    const std::lock_guard lock(owner_.endMutex_);
    if (owner_.Forget(*this)) owner_.Error(text);
  }
  static void Tell(const std::string& line) {
    if (sRemoteLogger) sRemoteLogger(line);
  }
  TcpReader Reader() const {
    return {*client_, owner_.PingTimeout > 0 ? Milliseconds(owner_.PingTimeout) : DEFAULT_PingAndReadTimeout};
  }

  WebSocket& owner_;
  const Uri url_;
  const std::string address_, protocol_, _key;
  std::stop_source stop_;
  std::unique_ptr<ITcpClient> client_;
  std::mutex queueMutex_;
  std::deque<WebSocketFrame> queue_;
  Frames partial_;  // of a message that has not ended
  std::size_t partialSize_ = 0;
  int _bytesRead = 0;  // since the last second ended
  Clock::time_point _lastActivity, _lastBytesPerSecondUpdate;
  std::atomic<bool> hasEnded_ = false;
};

void WebSocket::Impl::Run() {
  try {
    Tell("Connecting websocket");
    if (Connect()) {
      Tell("Upgrading websocket");
      Handshake();
      Loop();
    } else {
      Report(fmt::format("failed to connect {}:{}", url_.Host(), url_.Port()));
    }
  } catch (const ConnectionEnded& end) {
    Report(end.what());
  } catch (const std::exception&) {
    const std::string fault = engine::log::Describe(std::current_exception());
    Report(fmt::format("[NetWebSocket] exception e={}\nuri={}", fault, address_));
  }
  _state = WebSocketState::None;
  Tell("Disconnecting websocket");
  Close();
  {
    const std::lock_guard lock(owner_.endMutex_);
    owner_.Forget(*this);
    owner_.DidClose();
  }
  hasEnded_ = true;
}

bool WebSocket::Impl::Connect() {
  client_ = TcpClientFactory::Create(url_.Scheme() == "wss", stop_.get_token());
  return client_->Connect(url_.Host(), url_.Port(), DEFAULT_ConnectTimeout);
}

void WebSocket::Impl::Handshake() {
  const std::string host = url_.HostAndPort();
  client_->Write(engine::AsBytes(
      RequestLine("GET", url_) +
      fmt::format("Upgrade: WebSocket\r\nConnection: Upgrade\r\nHost: {}\r\nOrigin: http://{}\r\n"
                  "Sec-WebSocket-Key: {}\r\nSec-WebSocket-Protocol: {}\r\nSec-WebSocket-Version: 13\r\n\r\n",
                  host, host, _key, protocol_)));

  TcpReader reader = Reader();
  const std::string status = reader.ReadLine();
  Tell("Upgrade response: " + status);
  if (status != "HTTP/1.1 101 Switching Protocols") throw IOError("Invalid handshake response: " + status);
  std::string connection, upgrade, accept;
  reader.ReadLines([&](std::string_view value) {
    const std::string name = engine::ToLower(engine::Trim(engine::TakeUntil(':', value)));
    if (name == "connection") connection = engine::Trim(value);
    if (name == "upgrade") upgrade = engine::Trim(value);
    if (name == "sec-websocket-accept") accept = engine::Trim(value);
  });
  if (engine::ToLower(connection) != "upgrade") throw IOError("Unknown connection header: " + connection);
  if (engine::ToLower(upgrade) != "websocket") throw IOError("Unknown upgrade header: " + upgrade);
  constexpr std::string_view kProof = "258EAFA5-E914-47DA-95CA-C5AB0DC85B11";  // that a server speaks the protocol
  const engine::Bytes digest = Digest::Sha1().Update(engine::AsBytes(_key)).Hash(engine::AsBytes(kProof));
  if (accept != Encoding::ToBase64String(digest)) throw IOError("Unknown connection accept key " + accept);

  Tell("Websocket opened");
  _state = WebSocketState::Open;
  if (owner_.OnConnect && owner_.IsActive(*this)) owner_.OnConnect();
}

void WebSocket::Impl::Loop() {
  _lastPing = _lastActivity = _lastBytesPerSecondUpdate = Clock::now();
  while (!stop_.stop_requested()) {
    if (!WriteNext()) {
      if (client_->DataAvailable()) {
        Receive(WebSocketFrame::Read(Reader()));
        _lastPing = Clock::now();
      } else {
        HandleIdle();
      }
    }
    CountBytes();
  }
}

bool WebSocket::Impl::WriteNext() {
  std::unique_lock lock(queueMutex_);
  if (queue_.empty()) return false;
  const WebSocketFrame frame = std::move(queue_.front());
  queue_.pop_front();
  lock.unlock();
  _lastActivity = Clock::now();
  Write(frame);
  return true;
}

void WebSocket::Impl::HandleIdle() {
  if (!client_->Connected()) throw ConnectionEnded("[NetWebSocket] Lost connection");
  if (owner_.PingTimeout != 0 && MillisecondsSince(_lastPing) > owner_.PingTimeout / 2) {
    _lastPing = Clock::now();
    Write({.opcode = WebSocketOpCode::Ping});
  } else if (owner_.ActivityTimeout >= 1 && MillisecondsSince(_lastActivity) > owner_.ActivityTimeout) {
    Stop();
  }
  constexpr Milliseconds kRest = 5ms;  // for so long what was queued meanwhile may wait
  if (!stop_.stop_requested()) client_->WaitForData(kRest);
}

void WebSocket::Impl::CountBytes() {
  if (MillisecondsSince(_lastBytesPerSecondUpdate) <= 1000) return;
  _lastBytesPerSecondUpdate = Clock::now();
  _bytesPerSecond = std::exchange(_bytesRead, 0);
}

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
    case WebSocketOpCode::Ping: Write({.opcode = WebSocketOpCode::Pong, .payload = std::move(frame.payload)}); break;
    case WebSocketOpCode::Pong: _ping = MillisecondsSince(_lastPing); break;
  }
}

void WebSocket::Impl::ReceiveMessage(WebSocketFrame frame) {
  const bool goesOn = frame.opcode == WebSocketOpCode::Continuation;
  if (goesOn && partial_.empty()) throw ConnectionEnded("[NetWebSocket] Continuation frame without first frame");
  if (!goesOn) {
    partial_.clear();
    partialSize_ = 0;
  }
  if (!frame.fin && !owner_.OnFrames)
    throw ConnectionEnded("[NetWebSocket] split frame received when not in frames mode");
  partialSize_ += sizeof(frame) + frame.payload.size();  // so that empty ones count too
  if (partialSize_ > WebSocketFrame::kLongest) throw ConnectionEnded("[NetWebSocket] The message is too long");
  const bool isWhole = frame.fin;
  partial_.push_back(std::move(frame));
  if (isWhole) Deliver(std::exchange(partial_, {}));
}

void WebSocket::Impl::Deliver(const Frames& frames) {
  if (!owner_.IsActive(*this)) return;
  if (owner_.OnFrames) {
    owner_.OnFrames(frames);
  } else if (owner_.OnMessage && frames.front().opcode == WebSocketOpCode::Text) {
    owner_.OnMessage(Encoding::GetString(frames.front().payload));
  } else if (owner_.OnData && frames.front().opcode == WebSocketOpCode::Binary) {
    owner_.OnData(frames.front().payload);
  }
}

void WebSocket::Impl::Close() {
  try {
    if (client_ && client_->Connected()) Write({.opcode = WebSocketOpCode::Close});
  } catch (const std::exception&) {
    // It has gone already.
  }
  client_.reset();
}

WebSocket::WebSocket(std::string_view label, int pingTimeout)
    : PingTimeout(pingTimeout), label_("WebSocket_" + std::string(label)) {}

WebSocket::~WebSocket() { WebSocket::Dispose(); }

void WebSocket::ConnectAsync(const Uri& url, const std::string& protocol) {
  const std::lock_guard endLock(endMutex_);
  Reset();
  const std::lock_guard lock(mutex_);
  std::erase_if(running_, [](Running& each) {
    if (!each.impl->HasEnded()) return false;
    each.thread.join();
    return true;
  });
  _impl = std::make_shared<Impl>(*this, url, protocol);
  running_.push_back({_impl, engine::StartThread(label_, [impl = _impl] { impl->Run(); })});
}

void WebSocket::Reset() {
  const std::lock_guard lock(mutex_);
  if (_impl) _impl->Stop();
  _impl = nullptr;
}

void WebSocket::Dispose() {
  Reset();
  std::vector<Running> ending;
  {
    const std::lock_guard lock(mutex_);
    const auto others = std::ranges::partition(
        running_, [](const Running& each) { return each.thread.get_id() == std::this_thread::get_id(); });
    ending.assign(std::make_move_iterator(others.begin()), std::make_move_iterator(others.end()));
    running_.erase(others.begin(), others.end());
  }
  for (Running& each : ending) each.thread.join();
}

bool WebSocket::Forget(const Impl& impl) {
  const std::lock_guard lock(mutex_);
  if (_impl.get() != &impl) return false;
  _impl = nullptr;
  return true;
}

std::shared_ptr<WebSocket::Impl> WebSocket::Current() const {
  const std::lock_guard lock(mutex_);
  return _impl;
}

bool WebSocket::SendUTF8(std::string_view text) {
  return QueueFrame({.payload = engine::Bytes(text.begin(), text.end())});
}

bool WebSocket::SendBinary(engine::BytesView bytes) {
  return QueueFrame({.opcode = WebSocketOpCode::Binary, .payload = engine::Bytes(bytes.begin(), bytes.end())});
}

bool WebSocket::SendBinary(const Buffer& buffer) { return SendBinary(buffer.ToArraySegment(false)); }

bool WebSocket::QueueFrame(WebSocketFrame frame) {
  const auto impl = Current();
  if (impl) impl->Queue(std::move(frame));
  return impl != nullptr;
}

Action<std::string_view> WebSocket::Sender() const {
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
