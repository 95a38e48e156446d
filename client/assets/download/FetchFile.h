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
  std::int64_t expectedSize = 0;  // 0: unknown
  std::stop_token stop = {};
  std::function<void(float)> progress = {};  // 0 to 1, if the server reports the size
  std::chrono::milliseconds timeout = engine::WebStream::kDefaultTimeout;
};

// Downloads a file on the calling thread. After a lost connection it resumes the download, or starts over if the server
// can't resume. The file is complete when this returns; until then an existing one stays unchanged. Throws after
// several attempts without progress, if the server refuses, or if the size is not as expected.
void FetchFile(const FetchCall& call);

// Requests a stop when destroyed. As a local variable of a routine, it cancels the download if the routine is
// destroyed.
struct StopAtEnd {
  std::stop_source source;
  ~StopAtEnd() { source.request_stop(); }
};

// Runs the task on one of the two threads that are reserved for downloads.
void RunOnDownloadThread(std::function<void()> task);

}  // namespace Hux
