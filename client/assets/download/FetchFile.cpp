/*
 * Downloads a URL into a file with as many requests as it takes. Run() repeats Receive(), which
 * appends to the unfinished file or starts it again, and the byte count and version kept between
 * attempts decide what the next request asks for. The file is closed, and thereby replaces an old
 * one, after the size has been checked.
 */
#include "client/assets/download/FetchFile.h"

#include <fmt/format.h>

#include <algorithm>
#include <optional>
#include <thread>

#include "client/core/runtime/ThreadPool.h"
#include "engine/core/AtomicFile.h"
#include "engine/core/Text.h"

namespace Hux {
namespace {

using engine::WebStream;

constexpr int kMaxFailedAttempts = 4;  // attempts in a row without progress
constexpr std::chrono::milliseconds kPause{250};

class Fetch {
 public:
  explicit Fetch(const FetchCall& call) : call_(call) {}

  void Run() {
    std::uint64_t maxWritten = 0;  // most bytes so far; an attempt that starts over may bring fewer
    for (int failedAttempts = 0; !isComplete_;) {
      try {
        Receive();
      } catch (const WebStream::Interrupted&) {
        // Progress resets the count, so a long download may lose its connection any number of
        // times. Without progress the pauses are 250, 500 and 750 ms, and the fourth failure ends
        // the download.
        failedAttempts = written_ > maxWritten ? 0 : failedAttempts + 1;
        maxWritten = std::max(maxWritten, written_);
        if (failedAttempts == kMaxFailedAttempts || call_.stop.stop_requested()) throw;
        std::this_thread::sleep_for(kPause * failedAttempts);
      }
    }
    if (expected_ > 0 && written_ != expected_) {
      throw std::runtime_error(fmt::format("received {} bytes instead of {}", written_, expected_));
    }
    file_->Close();
  }

 private:
  void Receive() {
    WebStream response(Call(), call_.stop, call_.timeout);
    const std::string_view range = response.Header("content-range");  // "bytes 100-199/200"
    // A 206 that starts at another offset must not be appended. It is refused below, while a 200
    // brings the whole file and starts over.
    const bool isResumed = written_ > 0 && response.Code() == 206 &&  // continues where the last response broke off
                           range.starts_with(fmt::format("bytes {}-", written_));
    if (!isResumed && response.Code() != 200) {
      throw std::runtime_error(fmt::format("the server answered with the status {}", response.Code()));
    }
    if (!isResumed) StartOver(response);
    // The length covers only this response, so a resumed download adds the bytes it already has.
    const auto bytesLeft = engine::TextToInteger<std::uint64_t>(response.Header("content-length")).value_or(0);
    const auto totalSize = static_cast<float>(written_ + bytesLeft);
    engine::Bytes part(1 << 16);
    while (const std::size_t count = response.Read(part)) {
      file_->Write({part.data(), count});
      written_ += count;
      if (expected_ > 0 && written_ > expected_) break;  // the response might never end
      if (call_.progress && bytesLeft > 0) call_.progress(static_cast<float>(written_) / totalSize);
    }
    // The total, such as 200 in "bytes 100-199/200". An unknown total becomes 0, which turns the
    // check below off.
    const auto size = engine::TextToInteger<std::uint64_t>(range.substr(range.find('/') + 1)).value_or(0);
    if (isResumed && written_ < size) throw WebStream::Interrupted("the server sent less than the rest of the file");
    isComplete_ = true;
  }

  engine::WebCall Call() const {
    engine::WebCall call{.url = call_.url};
    // Without a version the server couldn't tell whether the file has changed, and parts of two
    // versions might be joined. With If-Range it sends the whole new file instead.
    if (written_ > 0 && !version_.empty()) {
      call.headers = {{"Range", fmt::format("bytes={}-", written_)}, {"If-Range", version_}};
    }
    return call;
  }

  void StartOver(const WebStream& response) {
    // Discards the bytes of the unfinished file, if there is one.
    file_.emplace(call_.file);
    written_ = 0;
    version_ = response.Header("etag");
    if (version_.starts_with("W/")) version_.clear();  // weak tags do not guarantee identical bytes
    if (version_.empty()) version_ = response.Header("last-modified");
  }

  const FetchCall& call_;
  // Uses call_, which therefore has to be declared first. Negative sizes count as unknown.
  const std::uint64_t expected_ = static_cast<std::uint64_t>(std::max<std::int64_t>(call_.expectedSize, 0));
  std::optional<engine::AtomicFile> file_;
  std::uint64_t written_ = 0;
  std::string version_;  // ETag or date, by which the server can tell whether the file has changed
  bool isComplete_ = false;
};

}  // namespace

void FetchFile(const FetchCall& call) { Fetch(call).Run(); }

void RunOnDownloadThread(std::function<void()> task) {
  engine::WebStream::SetUpLibrary();
  // Created on the first call and shared by all downloads; further tasks wait in the queue.
  static ThreadPool threads(2);
  threads.Queue(std::move(task));
}

}  // namespace Hux
