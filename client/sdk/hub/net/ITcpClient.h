#pragma once

#include <chrono>
#include <cstddef>
#include <cstdint>
#include <span>
#include <stdexcept>
#include <stop_token>
#include <string>

#include "client/sdk/hub/net/NetworkFailure.h"
#include "engine/core/Bytes.h"

namespace Hux::Net {

// Thrown if a connection is lost, or if a wait for it fails or is stopped.
struct IOError : std::runtime_error {
  using std::runtime_error::runtime_error;
};

// A connection to a server. Only one thread may use it at a time.
class ITcpClient {
 public:
  using Clock = std::chrono::steady_clock;

  virtual ~ITcpClient() = default;  // closes the connection
  // Returns false if no address of the host accepts the connection in time, or if the certificate is not trusted; Error
  // tells which. Throws if the host is unknown.
  virtual bool Connect(const std::string& host, int port, int timeoutMs) = 0;

  // Once a stop is requested through this token, every wait ends with an IOError.
  virtual void SetStopToken(std::stop_token stop) = 0;

  virtual NetworkFailure Error() const = 0;        // why the last Connect failed; None if nothing answered
  virtual bool Connected() const = 0;              // false as soon as the server is known to have gone
  virtual Clock::time_point LastTime() const = 0;  // when data last arrived, or when it was connected

  // Returns the number of bytes that were read; 0 if none have arrived. Throws IOError if the connection is lost.
  virtual std::size_t Read(std::span<std::uint8_t> into) = 0;
  virtual bool DataAvailable() const = 0;
  // Call this after Read or DataAvailable found nothing. Returns when data may have arrived, or the time is over.
  virtual void WaitForData(std::chrono::milliseconds atMost) = 0;
  // Sends all bytes. Throws IOError if the server accepts none for 10 seconds.
  virtual void Write(engine::BytesView bytes) = 0;
};

}  // namespace Hux::Net
