#pragma once

#include <array>
#include <chrono>
#include <cstddef>
#include <cstdint>
#include <memory>
#include <optional>
#include <span>
#include <stop_token>
#include <string>
#include <utility>

#include "client/sdk/hub/net/ITcpClient.h"

struct addrinfo;
struct ssl_ctx_st;
struct ssl_st;

namespace Hux::Net {

// A TCP connection. Uses TLS unless `tlsContext`, which holds the trusted certificates, is null. Requesting `stop` ends
// every wait.
class TcpClientTls : public ITcpClient {
 public:
  TcpClientTls(ssl_ctx_st* tlsContext, std::stop_token stop) : _tlsContext(tlsContext), _stop(std::move(stop)) {}
  ~TcpClientTls() override { Close(); }
  TcpClientTls(const TcpClientTls&) = delete;
  TcpClientTls& operator=(const TcpClientTls&) = delete;

  void SetStopToken(std::stop_token stop) override { _stop = std::move(stop); }
  bool Connect(const std::string& host, int port, int timeoutMs) override;
  NetworkFailure Error() const override { return _error; }
  bool Connected() const override { return Peek().has_value(); }
  Clock::time_point LastTime() const override { return _lastTime; }

  std::size_t Read(std::span<std::uint8_t> into) override;
  bool DataAvailable() const override { return _readOffset < _readCount || Peek().value_or(0) > 0; }
  void WaitForData(std::chrono::milliseconds atMost) override;
  void Write(engine::BytesView bytes) override;

 private:
  // Returns 0 or the system's error code, which is EINPROGRESS if nothing has answered before the deadline.
  int Open(const addrinfo& address, Clock::time_point deadline);
  void Close();
  bool Handshake(const std::string& host, Clock::time_point deadline);
  std::size_t Receive(std::span<std::uint8_t> into);
  enum class ReadMode { Consume, Peek };  // Peek: the next call gets the same bytes again
  // Returns the number of bytes that have arrived, or nullopt if the connection is lost.
  std::optional<std::size_t> TryReceive(std::span<std::uint8_t> into, ReadMode mode) const;
  std::optional<std::size_t> Peek() const {
    std::uint8_t next;
    return TryReceive({&next, 1}, ReadMode::Peek);
  }
  std::size_t Send(engine::BytesView bytes);  // number of accepted bytes; 0: none for now
  bool Await(short events, Clock::time_point deadline) const;
  short WantedPollEvent(int result) const;  // poll event to wait for; 0: none, because the call has failed

  ssl_ctx_st* const _tlsContext;  // null: a plain connection
  std::stop_token _stop;
  int _socket = -1;
  std::unique_ptr<ssl_st, void (*)(ssl_st*)> _tls{nullptr, [](ssl_st*) {}};
  short _wantedPollEvent = 0;  // poll event to wait for before a write can continue
  NetworkFailure _error = NetworkFailure::None;
  Clock::time_point _lastTime;

  std::array<std::uint8_t, 4096> _buffer;  // avoids a system call for every byte
  std::size_t _readCount = 0, _readOffset = 0;
};

}  // namespace Hux::Net
