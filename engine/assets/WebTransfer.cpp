/*
 * Stores response bytes in memory or in a file and then settles the outcome. Receive takes the
 * bytes as they come; Finish closes the file, sets `error`, and may decode the asset on a worker
 * before SetDone lets other threads read the results.
 */
#include "engine/assets/WebTransfer.h"

#include <filesystem>
#include <stdexcept>

#include "engine/core/Worker.h"

namespace engine {

constexpr std::size_t kMaxInMemory = 1u << 30;

void WebTransfer::Receive(BytesView bytes) {
  if (call.file.empty() || code >= 400) {
    if (body.size() + bytes.size() > kMaxInMemory) throw std::length_error("the response is too large for memory");
    body.insert(body.end(), bytes.begin(), bytes.end());
    return;
  }
  if (!file_) file_ = std::make_unique<AtomicFile>(call.file);
  file_->Write(bytes);
}

void WebTransfer::Finish(std::string networkError) {
  if (!call.file.empty() && networkError.empty() && code < 400) {
    try {
      FinishFile();
    } catch (const std::exception& error) {
      networkError = error.what();
    }
  }
  file_ = nullptr;
  isNetworkError = !networkError.empty();
  // A 404 without a network error puts its status line in `error` and leaves `isNetworkError`
  // false.
  error = isNetworkError || code < 400 ? std::move(networkError) : status;
  if (!call.asset || !error.empty()) return SetDone();
  // The captured pointer keeps the transfer alive until the worker is done.
  RunOnWorker([self = shared_from_this()] {
    try {
      self->maker = self->Decode(*self->call.asset);
    } catch (const std::exception&) {
      // WebRequest::Make fails in the same way, and reports it.
    }
    self->SetDone();
  });
}

// Sets `isDone` last, because other threads read the results once they see it.
void WebTransfer::SetDone() {
  // Without the query, which may contain private data.
  if (start_ != 0) onJobDone(Job::Request, call.url.substr(0, call.url.find('?')), SecondsNow() - start_);
  isDone = true;
  isDone.notify_all();
}

AssetMaker WebTransfer::Decode(const AssetKind& kind) const {
  // For "a/rock.png?v=2" the stem is "rock".
  const std::filesystem::path path = call.url.substr(0, call.url.find_first_of("?#"));
  return kind.read({call.url, path.stem(), call.file.empty() ? body : ReadFile(call.file)});
}

// Needs `call.file` and a code below 400, because Receive creates `file_` only then.
void WebTransfer::FinishFile() {
  Receive({});  // creates the file even if the response is empty
  file_->Close();
}

}  // namespace engine
