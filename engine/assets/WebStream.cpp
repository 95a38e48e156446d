#include "engine/assets/WebStream.h"

#include <algorithm>

#include "engine/assets/HttpTransfer.h"
#include "engine/core/Find.h"

namespace engine {

// Collects received bytes in `body`; the reader has already got the first `read` of them.
struct WebStream::Answer : WebTransfer {
  using WebTransfer::WebTransfer;
  void Take(BytesView bytes) override { body.insert(body.end(), bytes.begin(), bytes.end()); }
  std::size_t read = 0;
};

WebStream::WebStream(WebCall call, std::stop_token stop, std::chrono::milliseconds patience)
    : stop_(std::move(stop)),
      patience_(patience),
      multi_(curl_multi_init(), [](void* multi) { curl_multi_cleanup(multi); }),
      answer_(std::make_shared<Answer>(std::move(call))),
      transfer_(std::make_unique<HttpTransfer>(answer_)) {
  curl_easy_setopt(transfer_->Handle(), CURLOPT_ACCEPT_ENCODING, nullptr);  // the bytes as stored on the server
  curl_multi_add_handle(multi_.get(), transfer_->Handle());
  Await();
}

void WebStream::SetUpLibrary() { [[maybe_unused]] static const CURLcode done = curl_global_init(CURL_GLOBAL_DEFAULT); }

WebStream::~WebStream() = default;  // destroys the transfer before the loop that contains it

int WebStream::Code() const { return answer_->code; }

std::string_view WebStream::Header(std::string_view name) const {
  const auto* header = Find(answer_->headers, name, &std::pair<std::string, std::string>::first);
  return header ? std::string_view(header->second) : std::string_view();
}

std::size_t WebStream::Read(std::span<std::uint8_t> into) {
  Bytes& body = answer_->body;
  if (answer_->read == body.size()) {
    body.clear();
    answer_->read = 0;
    Await();
  }
  const std::size_t count = std::min(into.size(), body.size() - answer_->read);
  std::copy_n(body.begin() + static_cast<std::ptrdiff_t>(answer_->read), count, into.begin());
  answer_->read += count;
  return count;
}

void WebStream::Await() {
  const auto deadline = std::chrono::steady_clock::now() + patience_;
  while (answer_->body.empty() && !answer_->isDone) {
    if (stop_.stop_requested()) throw Lost("the download was canceled");
    int count = 0;
    curl_multi_perform(multi_.get(), &count);
    if (const CURLMsg* message = curl_multi_info_read(multi_.get(), &count)) transfer_->Finish(message->data.result);
    if (!answer_->body.empty() || answer_->isDone) break;
    if (std::chrono::steady_clock::now() > deadline) throw Lost("Read Timed out");
    curl_multi_poll(multi_.get(), nullptr, 0, 100, nullptr);
  }
  if (answer_->body.empty() && answer_->isNetworkError) throw Lost(answer_->error);
}

}  // namespace engine
