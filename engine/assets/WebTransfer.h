#pragma once

#include <atomic>
#include <cstdint>
#include <memory>
#include <string>
#include <utility>
#include <vector>

#include "engine/assets/WebRequest.h"
#include "engine/core/AtomicFile.h"
#include "engine/core/ScopedTimer.h"

namespace engine {

// The state of a request, shared with the thread that carries it out. That thread writes the response; others read it
// once `isDone` is set.
struct WebTransfer : std::enable_shared_from_this<WebTransfer> {
  explicit WebTransfer(WebCall call) : call(std::move(call)) {}
  virtual ~WebTransfer() = default;

  const WebCall call;
  int code = 0;
  std::string status;  // HTTP status line, such as "HTTP/1.1 404 Not Found"
  std::string error;
  bool isNetworkError = false;
  std::vector<std::pair<std::string, std::string>> headers;
  Bytes body;
  AssetMaker maker;  // creates the asset if `call.asset` is set

  std::atomic<std::int64_t> received = 0, expected = 0;
  std::atomic<bool> isCanceled = false;  // the request was destroyed
  std::atomic<bool> isDone = false;

  // Called by the thread that carries out the request. The body of an error response always stays in memory.
  virtual void Receive(BytesView bytes);  // throws if the bytes can't be stored
  void Finish(std::string networkError = {});

  AssetMaker Decode(const AssetKind& kind) const;

 private:
  void FinishFile();
  void SetDone();
  std::unique_ptr<AtomicFile> file_;
  const double start_ = onJobDone ? SecondsNow() : 0;
};

// Starts a transfer over HTTP or HTTPS, which runs in the background.
void StartHttp(std::shared_ptr<WebTransfer> transfer);

}  // namespace engine
