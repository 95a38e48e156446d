#pragma once

#include <functional>
#include <string>
#include <string_view>

#include "client/sdk/hub/net/ITcpClient.h"

namespace Hux::Net {

// Waits for one answer, or one message, of a server. IOError is thrown when the server has gone, when nothing comes for
// as long as the time-out, and when so little comes that it might never end.
class TcpReader {
 public:
  TcpReader(ITcpClient& client, std::chrono::milliseconds timeout) : client_(client), timeout_(timeout) {}
  std::size_t Read(std::span<std::uint8_t> into);  // at least one byte
  void ReadExactly(std::span<std::uint8_t> into);
  std::string ReadLine();                                               // without its end
  void ReadLines(const std::function<void(const std::string&)>& take);  // up to an empty one

 private:
  std::size_t Await(std::span<std::uint8_t> into);

  ITcpClient& client_;
  const std::chrono::milliseconds timeout_;
  std::size_t received_ = 0;              // of the few kilobytes that are due next
  ITcpClient::Clock::duration waited_{};  // for them
};

}  // namespace Hux::Net
