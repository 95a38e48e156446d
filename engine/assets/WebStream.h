#pragma once

#include <chrono>
#include <memory>
#include <stdexcept>
#include <stop_token>
#include <string_view>

#include "engine/assets/WebRequest.h"
#include "engine/core/Stream.h"

namespace engine {

// The answer to a call over http or https, read on the reader's own thread while it comes: however long it is, memory
// holds little of it, and who reads slowly makes the server wait. An answer that ends too early throws Lost, as does
// one of which nothing comes for as long as `patience`, or whose reader was asked to stop.
class WebStream : public Stream {
 public:
  struct Lost : std::runtime_error {
    using std::runtime_error::runtime_error;
  };
  static constexpr std::chrono::milliseconds kPatience{10'000};
  explicit WebStream(WebCall call, std::stop_token stop = {}, std::chrono::milliseconds patience = kPatience);
  ~WebStream() override;

  // What the library needs in the whole process. Threads that read until the program ends must not outlive it, so
  // whoever keeps some calls this before making them.
  static void SetUpLibrary();

  int Code() const;
  std::string_view Header(std::string_view name) const;  // by its name in lower case; empty when absent
  std::size_t Read(std::span<std::uint8_t> into) override;

 private:
  struct Answer;
  void Await();  // the next bytes, or the end

  const std::stop_token stop_;
  const std::chrono::milliseconds patience_;
  std::unique_ptr<void, void (*)(void*)> multi_;  // the library's loop, with this one transfer in it
  std::shared_ptr<Answer> answer_;
  std::unique_ptr<class HttpTransfer> transfer_;
};

}  // namespace engine
