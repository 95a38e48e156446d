#pragma once

#include <arpa/inet.h>
#include <sys/socket.h>
#include <unistd.h>

#include <atomic>
#include <condition_variable>
#include <cstddef>
#include <cstdint>
#include <functional>
#include <list>
#include <memory>
#include <mutex>
#include <string>
#include <string_view>
#include <thread>
#include <utility>
#include <vector>

#include "client/core/data/Digest.h"
#include "client/core/data/Encoding.h"
#include "engine/core/Await.h"
#include "standins/backend/Certificate.h"
#include "standins/backend/Peer.h"

namespace Hux::Net {

// For tests: collects the reports of a socket from any thread.
class Reports {
 public:
  void Report(const std::string& what) {
    const std::lock_guard lock(mutex_);
    reports_.push_back(what);
    wake_.notify_all();
  }
  std::vector<std::string> WaitFor(std::size_t count) {
    std::unique_lock lock(mutex_);
    wake_.wait_for(lock, engine::kTestTimeout, [&] { return reports_.size() >= count; });
    return reports_;
  }

 private:
  std::mutex mutex_;
  std::condition_variable wake_;
  std::vector<std::string> reports_;
};

// For tests: more headers than any client should accept.
inline std::string EndlessHeaders() {
  std::string lines;
  for (int i = 0; i < 5000; ++i) lines += "a: b\r\n";
  return lines;
}

// For tests: a server on this machine that accepts one connection after another and runs the test's script on each. The
// script may violate the protocol. With a certificate, the server uses TLS from the start.
class PeerForTest {
 public:
  // A frame that a client sent over a WebSocket, with its payload unmasked.
  struct Frame {
    int firstByte = 0;   // 0 if the client has left
    int lengthCode = 0;  // 126 or 127 if the length followed in 2 or 8 bytes
    std::string payload;
  };

  // If the client leaves, reads return less than requested, or nothing.
  class Connection {
   public:
    explicit Connection(standins::Peer& peer) : peer_(peer) {}
    std::string Read(std::size_t size) {
      while (peer_.received.size() < size && peer_.Receive()) continue;
      return Take(size);
    }
    std::string ReadHead() {  // reads the head of a request
      std::size_t end = 0;
      while ((end = peer_.received.find("\r\n\r\n")) == std::string::npos) {
        if (!peer_.Receive()) return {};
      }
      return Take(end + 4);
    }
    void Send(std::string_view text) { peer_.Write(engine::AsBytes(text)); }
    void WaitForEnd() { peer_.WaitForEnd(-1); }

    void Upgrade() {  // turns the connection into a WebSocket
      const std::string head = ReadHead();
      const std::size_t key = head.find("Sec-WebSocket-Key: ") + 19;
      const std::string proof = head.substr(key, head.find('\r', key) - key) + "258EAFA5-E914-47DA-95CA-C5AB0DC85B11";
      Send("HTTP/1.1 101 Switching Protocols\r\nConnection: Upgrade\r\nUpgrade: websocket\r\nSec-WebSocket-Accept: " +
           Encoding::ToBase64String(Digest::Sha1().Hash(engine::AsBytes(proof))) + "\r\n\r\n");
    }
    void SendText(const std::string& text) {  // sends a single frame, so the text must be short
      Send(std::string{'\x81', static_cast<char>(text.size())} + text);
    }
    Frame ReadFrame() {
      const std::string start = Read(2);
      if (start.size() < 2) return {};
      Frame frame{static_cast<std::uint8_t>(start[0]), static_cast<std::uint8_t>(start[1]) - 128, {}};
      std::size_t length = static_cast<std::size_t>(frame.lengthCode);
      if (length > 125) {
        const std::string digits = Read(length == 126 ? 2 : 8);
        length = 0;
        for (const char digit : digits) length = length << 8 | static_cast<std::uint8_t>(digit);
      }
      const std::string mask = Read(4);
      frame.payload = Read(length);
      for (std::size_t i = 0; i < frame.payload.size(); ++i) {
        frame.payload[i] = static_cast<char>(frame.payload[i] ^ mask[i % 4]);
      }
      return frame;
    }

   private:
    std::string Take(std::size_t size) {
      std::string bytes = peer_.received.substr(0, size);
      peer_.received.erase(0, size);
      return bytes;
    }
    standins::Peer& peer_;
  };
  using Script = std::function<void(Connection)>;

  explicit PeerForTest(Script script, const standins::Certificate* certificate = nullptr)
      : script_(std::move(script)), tls_(certificate ? certificate->ServerSettings() : nullptr) {
    sockaddr_in address{};
    address.sin_family = AF_INET;
    address.sin_addr.s_addr = htonl(INADDR_LOOPBACK);
    socklen_t size = sizeof(address);
    bind(listener_, reinterpret_cast<sockaddr*>(&address), size);
    listen(listener_, 16);
    getsockname(listener_, reinterpret_cast<sockaddr*>(&address), &size);
    port = ntohs(address.sin_port);
    server = "127.0.0.1:" + std::to_string(port);
    thread_ = std::thread([this] { Run(); });
  }
  ~PeerForTest() {
    shutdown(listener_, SHUT_RDWR);
    {
      const std::lock_guard lock(mutex_);
      isEnding_ = true;
      for (standins::Peer& peer : peers_) peer.Close();
    }
    thread_.join();
    close(listener_);
  }

  int port;
  std::string server;                // "127.0.0.1:1234"
  std::atomic<int> connections = 0;  // accepted so far

 private:
  void Run() {
    for (int socket = 0; (socket = accept4(listener_, nullptr, nullptr, SOCK_NONBLOCK | SOCK_CLOEXEC)) >= 0;) {
      ++connections;
      standins::Peer& peer = AddPeer(socket);
      try {
        script_(Connection(peer));
      } catch (const standins::Peer::Gone&) {
        // Clients may disconnect at any time.
      }
      peer.Close();
    }
  }
  standins::Peer& AddPeer(int socket) {
    const std::lock_guard lock(mutex_);
    standins::Peer& peer = peers_.emplace_back(socket, tls_.get());
    if (isEnding_) peer.Close();
    return peer;
  }

  const Script script_;
  const std::shared_ptr<SSL_CTX> tls_;
  const int listener_ = socket(AF_INET, SOCK_STREAM | SOCK_CLOEXEC, 0);
  std::mutex mutex_;
  std::list<standins::Peer> peers_;
  bool isEnding_ = false;
  std::thread thread_;
};

}  // namespace Hux::Net
