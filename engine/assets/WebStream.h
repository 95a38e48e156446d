#pragma once

#include <chrono>
#include <cstddef>
#include <cstdint>
#include <memory>
#include <span>
#include <stdexcept>
#include <stop_token>
#include <string_view>

#include "engine/assets/WebRequest.h"
#include "engine/core/Stream.h"

namespace engine {

// The response to an HTTP or HTTPS call, read on the reader's own thread while it arrives. However long it is, little
// of it is in memory, and a slow reader makes the server wait. Throws Interrupted if the response ends too early, if
// nothing arrives before the timeout, or if the reader was asked to stop.
class WebStream : public Stream {
 public:
  struct Interrupted : std::runtime_error {
    using std::runtime_error::runtime_error;
  };
  static constexpr std::chrono::milliseconds kDefaultTimeout{10'000};
  explicit WebStream(WebCall call, std::stop_token stop = {}, std::chrono::milliseconds timeout = kDefaultTimeout);
  ~WebStream() override;

  // Initializes libcurl for the whole process. Call this before creating threads that read until the program ends,
  // because the library must outlive them.
  static void SetUpLibrary();

  int Code() const;
  std::string_view Header(std::string_view name) const;  // `name` in lower case; empty if absent
  std::size_t Read(std::span<std::uint8_t> into) override;

 private:
  struct Response;
  void WaitForData();  // waits for the next bytes, or the end

  const std::stop_token stop_;
  const std::chrono::milliseconds timeout_;
  std::unique_ptr<void, void (*)(void*)> multi_;  // libcurl's event loop, with only this transfer in it
  std::shared_ptr<Response> response_;
  std::unique_ptr<class HttpTransfer> transfer_;
};

}  // namespace engine
