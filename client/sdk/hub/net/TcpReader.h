#pragma once

#include <chrono>
#include <cstddef>
#include <cstdint>
#include <functional>
#include <span>
#include <string>

#include "client/sdk/hub/net/ITcpClient.h"

namespace Hux::Net {

// Reads a single response or message from a server. Throws IOError if the connection is lost, if nothing arrives before
// the timeout, or if so little arrives that it might never end.
class TcpReader {
 public:
  TcpReader(ITcpClient& client, std::chrono::milliseconds timeout) : client_(client), timeout_(timeout) {}
  std::size_t Read(std::span<std::uint8_t> into);  // reads at least one byte
  void ReadExactly(std::span<std::uint8_t> into);
  std::string ReadLine();                                                 // returns the line without its line break
  void ReadLines(const std::function<void(const std::string&)>& onLine);  // stops after an empty line

 private:
  std::size_t Await(std::span<std::uint8_t> into);

  ITcpClient& client_;
  const std::chrono::milliseconds timeout_;
  std::size_t received_ = 0;              // bytes received since `waited_` was reset
  ITcpClient::Clock::duration waited_{};  // total wait; reset whenever enough bytes have arrived
};

}  // namespace Hux::Net
