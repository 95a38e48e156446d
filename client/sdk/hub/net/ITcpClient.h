#pragma once

#include <chrono>
#include <span>
#include <stdexcept>
#include <stop_token>
#include <string>

#include "client/sdk/hub/net/NetworkFailure.h"
#include "engine/core/Bytes.h"

namespace Hux::Net {

// What a connection throws once it is lost, and who waits on one in vain.
struct IOError : std::runtime_error {
  using std::runtime_error::runtime_error;
};

// A connection to a server. One thread at a time uses it.
class ITcpClient {
 public:
  using Clock = std::chrono::steady_clock;

  virtual ~ITcpClient() = default;  // closes it
  // False when no address of the host takes the connection in that time, or its certificate is not to be trusted; Error
  // says which. Throws when nobody knows the host.
  virtual bool Connect(const std::string& host, int port, int timeoutMs) = 0;

  virtual void StopBy(std::stop_token stop) = 0;  // which from now on ends every wait with an IOError

  virtual NetworkFailure Error() const = 0;        // of the last Connect
  virtual bool Connected() const = 0;              // false as soon as the server is known to have gone
  virtual Clock::time_point LastTime() const = 0;  // when something last came, or it was connected

  // What has come, at most as much as there is room for; 0 when nothing has. Throws IOError when the server has gone.
  virtual std::size_t Read(std::span<std::uint8_t> into) = 0;
  virtual bool DataAvailable() const = 0;
  // After one of these two found nothing: until that may have changed, or the time is over.
  virtual void WaitForData(std::chrono::milliseconds atMost) = 0;
  // All of it. Throws IOError when the server takes nothing for ten seconds.
  virtual void Write(engine::BytesView bytes) = 0;
};

}  // namespace Hux::Net
