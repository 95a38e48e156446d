#pragma once

#include <chrono>
#include <cstdint>
#include <filesystem>
#include <functional>
#include <stop_token>
#include <string>

#include "engine/assets/WebStream.h"

namespace Hux {

struct FetchCall {
  std::string url;
  std::filesystem::path file;
  std::int64_t expectedSize = 0;  // 0 when nobody knows
  std::stop_token stop = {};
  std::function<void(float)> progress = {};  // 0 to 1, as far as the server tells
  std::chrono::milliseconds patience = engine::WebStream::kPatience;
};

// Downloads into a file on the calling thread. After a lost connection it goes on where it was, or begins anew where
// the server cannot do that. The file is there, whole, once this returns; until then what was there stays. Throws when
// a few tries in a row brought nothing, the server refuses, or what came is not of the expected size.
void FetchFile(const FetchCall& call);

// Asks what it was given to stop when it goes: for a routine's frame, whose end nobody else may notice.
struct StopAtEnd {
  std::stop_source source;
  ~StopAtEnd() { source.request_stop(); }
};

// Runs it on one of the threads that downloads have for themselves; there are two.
void RunOnDownloadThread(std::function<void()> task);

}  // namespace Hux
