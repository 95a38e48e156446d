/*
 * Carries out one HTTP request with a libcurl easy handle and passes the outcome to a shared
 * WebTransfer. The constructor turns the call into options. While the handle runs, libcurl calls
 * the static functions, which reach the object through the pointer registered with them and store
 * status, headers, body and progress. Finish comes last and reports success or an error text.
 */
#include "engine/assets/HttpTransfer.h"

#include "engine/core/Text.h"

namespace engine {

HttpTransfer::HttpTransfer(std::shared_ptr<WebTransfer> transfer) : transfer_(std::move(transfer)) {
  const WebCall& call = transfer_->call;
  for (const auto& [name, value] : call.headers) {
    headers_ = curl_slist_append(headers_, (name + ": " + value).c_str());
  }
  Set(CURLOPT_URL, call.url.c_str());
  Set(CURLOPT_PROXY, "");  // a proxy cannot reach a backend on this machine
  Set(CURLOPT_PROTOCOLS_STR, "http,https");
  Set(CURLOPT_REDIR_PROTOCOLS_STR, "http,https");
  Set(CURLOPT_FOLLOWLOCATION, 1L);
  Set(CURLOPT_MAXREDIRS, 10L);
  Set(CURLOPT_ACCEPT_ENCODING, "");  // all encodings that libcurl can decode
  Set(CURLOPT_HTTPHEADER, headers_);
  if (call.isPost) {
    Set(CURLOPT_POST, 1L);
    Set(CURLOPT_POSTFIELDSIZE_LARGE, static_cast<curl_off_t>(call.body.size()));
    // libcurl does not copy the body, so it must outlive the transfer; transfer_ keeps it alive.
    // The explicit size lets it contain null bytes.
    Set(CURLOPT_POSTFIELDS, call.body.data());
  }
  if (call.isHead) Set(CURLOPT_NOBODY, 1L);
  // Replaces just the method word of the request; how the body is handled still follows from the
  // options above.
  if (!call.method.empty()) Set(CURLOPT_CUSTOMREQUEST, call.method.c_str());
  Set(CURLOPT_TIMEOUT, static_cast<long>(call.timeout));
  // Timeouts must not rely on signals in a program with several threads.
  Set(CURLOPT_NOSIGNAL, 1L);
  Set(CURLOPT_CONNECTTIMEOUT, 30L);
  Set(CURLOPT_LOW_SPEED_TIME, 60L);  // gives up after a minute below one byte per second
  Set(CURLOPT_LOW_SPEED_LIMIT, 1L);
  Set(CURLOPT_ERRORBUFFER, curlError_);
  Set(CURLOPT_HEADERFUNCTION, OnHeader);
  Set(CURLOPT_HEADERDATA, this);
  Set(CURLOPT_WRITEFUNCTION, OnBody);
  Set(CURLOPT_WRITEDATA, this);
  Set(CURLOPT_NOPROGRESS, 0L);
  Set(CURLOPT_XFERINFOFUNCTION, OnProgress);
  Set(CURLOPT_XFERINFODATA, this);
}

HttpTransfer::~HttpTransfer() {
  curl_easy_cleanup(curl_);
  // The handle refers to this list, so it is freed after the handle.
  curl_slist_free_all(headers_);
}

void HttpTransfer::Finish(CURLcode result) {
  if (result == CURLE_OK) return transfer_->Finish();
  // The text of an exception from OnBody takes precedence over libcurl's general write error.
  if (error_.empty()) error_ = curlError_;
  transfer_->Finish(error_.empty() ? curl_easy_strerror(result) : error_);
}

std::size_t HttpTransfer::OnHeader(const char* text, std::size_t, std::size_t size, HttpTransfer* self) {
  // libcurl passes one whole header line per call: "Content-Type: text/plain" is stored as
  // "content-type" and "text/plain".
  const std::string_view line = Trim({text, size});
  WebTransfer& transfer = *self->transfer_;
  const std::size_t colon = line.find(':');
  if (line.starts_with("HTTP/")) {  // a new response, as after a redirect
    long code = 0;
    curl_easy_getinfo(self->curl_, CURLINFO_RESPONSE_CODE, &code);
    transfer.code = static_cast<int>(code);
    transfer.status = line;
    transfer.headers.clear();
  } else if (colon != std::string_view::npos) {
    transfer.headers.emplace_back(ToLower(line.substr(0, colon)), Trim(line.substr(colon + 1)));
  }
  return size;
}

std::size_t HttpTransfer::OnBody(const std::uint8_t* bytes, std::size_t, std::size_t size, HttpTransfer* self) {
  // Exceptions must not pass through libcurl's C code, so the text is kept for Finish.
  try {
    self->transfer_->Receive({bytes, size});
    return size;
  } catch (const std::exception& error) {
    self->error_ = error.what();
    return CURL_WRITEFUNC_ERROR;
  }
}

int HttpTransfer::OnProgress(HttpTransfer* self, curl_off_t expected, curl_off_t received, curl_off_t, curl_off_t) {
  self->transfer_->expected = expected;
  self->transfer_->received = received;
  // Any other value could abort the transfer.
  return 0;
}

}  // namespace engine
