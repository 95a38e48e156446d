#pragma once

#include <functional>
#include <string>
#include <string_view>

#include "client/sdk/hub/net/ITcpClient.h"

namespace Hux::Net {

// Waits for what a server sends. One of which nothing comes for as long as the time-out, or that has gone, throws
// IOError.
class TcpReader {
 public:
  TcpReader(ITcpClient& client, std::chrono::milliseconds timeout) : client_(client), timeout_(timeout) {}
  std::size_t Read(std::span<std::uint8_t> into);  // at least one byte
  void ReadExactly(std::span<std::uint8_t> into);
  std::string ReadLine();                                               // without its end
  void ReadLines(const std::function<void(const std::string&)>& take);  // up to an empty one

 private:
  ITcpClient& client_;
  const std::chrono::milliseconds timeout_;
};

}  // namespace Hux::Net
