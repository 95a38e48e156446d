#pragma once

#include <array>
#include <memory>
#include <stop_token>

#include "client/sdk/hub/net/ITcpClient.h"

struct addrinfo;
struct ssl_ctx_st;
struct ssl_st;

namespace Hux::Net {

// A TCP connection, with TLS over it where `trust` says whose certificates count. It is never blocked on: who waits
// does so in WaitForData.
class TcpClientTls : public ITcpClient {
 public:
  TcpClientTls(ssl_ctx_st* trust, std::stop_token stop) : trust_(trust), stop_(std::move(stop)) {}
  ~TcpClientTls() override { Close(); }
  TcpClientTls(const TcpClientTls&) = delete;
  TcpClientTls& operator=(const TcpClientTls&) = delete;

  bool Connect(const std::string& host, int port, int timeoutMs) override;
  void Close() override;
  NetworkFailure Error() const override { return _error; }
  bool Connected() const override;
  Clock::time_point LastTime() const override { return _lastTime; }

  std::size_t Read(std::span<std::uint8_t> into) override;
  bool DataAvailable() override;
  void WaitForData(std::chrono::milliseconds atMost) override;
  void Write(engine::BytesView bytes) override;
  void SetWriteTimeout(std::chrono::milliseconds timeout) override { writeTimeout_ = timeout; }

 private:
  bool Open(const addrinfo& address, Clock::time_point deadline);
  bool Handshake(const std::string& host, Clock::time_point deadline);
  std::size_t Receive(std::span<std::uint8_t> into);
  std::size_t Send(engine::BytesView bytes);  // how many were taken; 0: none for now
  bool Await(short events, Clock::time_point deadline) const;
  short WantedByTls(int result) const;  // what it waits for; 0: nothing, it has failed

  ssl_ctx_st* const trust_;  // null: a plain connection
  const std::stop_token stop_;
  int socket_ = -1;
  std::unique_ptr<ssl_st, void (*)(ssl_st*)> tls_{nullptr, [](ssl_st*) {}};
  short wanted_ = 0;  // by TLS, to go on with a write
  NetworkFailure _error = NetworkFailure::None;
  Clock::time_point _lastTime;
  std::chrono::milliseconds writeTimeout_{10'000};

  std::array<std::uint8_t, 4096> buffer_;  // so that who reads byte by byte asks the system seldom
  std::size_t _readCount = 0, _readOffset = 0;
};

}  // namespace Hux::Net
