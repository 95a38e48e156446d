/*
 * Turns a libcurl transfer into a blocking Stream that does its network work on the reader's
 * thread. The constructor adds the transfer to the event loop and waits, so status and headers can
 * be asked for afterwards. Read hands out buffered bytes and runs the loop again only when they
 * are used up, so nothing is received between calls and the buffer stays small.
 */
#include "engine/assets/WebStream.h"

#include <algorithm>

#include "engine/assets/HttpTransfer.h"
#include "engine/core/Find.h"

namespace engine {

// Collects received bytes in `body`; the reader has already got the first `read` of them.
struct WebStream::Response : WebTransfer {
  using WebTransfer::WebTransfer;
  void Receive(BytesView bytes) override { body.insert(body.end(), bytes.begin(), bytes.end()); }
  std::size_t read = 0;
};

WebStream::WebStream(WebCall call, std::stop_token stop, std::chrono::milliseconds timeout)
    : stop_(std::move(stop)),
      timeout_(timeout),
      multi_(curl_multi_init(), [](void* multi) { curl_multi_cleanup(multi); }),
      response_(std::make_shared<Response>(std::move(call))),
      transfer_(std::make_unique<HttpTransfer>(response_)) {
  curl_easy_setopt(transfer_->Handle(), CURLOPT_ACCEPT_ENCODING, nullptr);  // no decoding: keeps the server's bytes
  curl_multi_add_handle(multi_.get(), transfer_->Handle());
  WaitForData();
}

void WebStream::SetUpLibrary() { [[maybe_unused]] static const CURLcode done = curl_global_init(CURL_GLOBAL_DEFAULT); }

WebStream::~WebStream() = default;  // destroys the transfer before `multi_`, which contains it

int WebStream::Code() const { return response_->code; }

std::string_view WebStream::Header(std::string_view name) const {
  const auto* header = Find(response_->headers, name, &std::pair<std::string, std::string>::first);
  return header ? std::string_view(header->second) : std::string_view();
}

std::size_t WebStream::Read(std::span<std::uint8_t> into) {
  Bytes& body = response_->body;
  if (response_->read == body.size()) {
    // Emptied before waiting, because WaitForData returns at once while `body` holds bytes.
    body.clear();
    response_->read = 0;
    WaitForData();
  }
  const std::size_t count = std::min(into.size(), body.size() - response_->read);
  std::copy_n(body.begin() + static_cast<std::ptrdiff_t>(response_->read), count, into.begin());
  response_->read += count;
  return count;
}

void WebStream::WaitForData() {
  // The deadline restarts with each call, so it limits one wait and not the whole download.
  const auto deadline = std::chrono::steady_clock::now() + timeout_;
  while (response_->body.empty() && !response_->isDone) {
    if (stop_.stop_requested()) throw Interrupted("the download was canceled");
    int count = 0;
    curl_multi_perform(multi_.get(), &count);
    if (const CURLMsg* message = curl_multi_info_read(multi_.get(), &count)) transfer_->Finish(message->data.result);
    if (!response_->body.empty() || response_->isDone) break;
    if (std::chrono::steady_clock::now() > deadline) throw Interrupted("Read Timed out");
    // Returns early on network activity; 100 ms limits how long a stop request goes unnoticed.
    curl_multi_poll(multi_.get(), nullptr, 0, 100, nullptr);
  }
  // Bytes received before a failure are handed out first; the next Read that needs more finds
  // `body` empty and throws.
  if (response_->body.empty() && response_->isNetworkError) throw Interrupted(response_->error);
}

}  // namespace engine
