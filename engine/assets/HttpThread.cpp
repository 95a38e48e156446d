// The one thread on which all requests over http and https go on, and share their connections.

#include <curl/curl.h>

#include <algorithm>
#include <mutex>
#include <thread>

#include "engine/assets/WebTransfer.h"
#include "engine/core/Text.h"
#include "engine/core/Thread.h"

namespace engine {
namespace {

// A transfer in the library's hands.
class HttpTransfer {
 public:
  explicit HttpTransfer(std::shared_ptr<WebTransfer> transfer) : transfer_(std::move(transfer)) {
    const WebCall& call = transfer_->call;
    for (const auto& [name, value] : call.headers) {
      headers_ = curl_slist_append(headers_, (name + ": " + value).c_str());
    }
    Set(CURLOPT_URL, call.url.c_str());
    Set(CURLOPT_PROTOCOLS_STR, "http,https");
    Set(CURLOPT_REDIR_PROTOCOLS_STR, "http,https");
    Set(CURLOPT_FOLLOWLOCATION, 1L);
    Set(CURLOPT_MAXREDIRS, 10L);
    Set(CURLOPT_ACCEPT_ENCODING, "");  // all that the library unpacks
    Set(CURLOPT_HTTPHEADER, headers_);
    if (call.isPost) {
      Set(CURLOPT_POST, 1L);
      Set(CURLOPT_POSTFIELDSIZE_LARGE, static_cast<curl_off_t>(call.body.size()));
      Set(CURLOPT_POSTFIELDS, call.body.data());
    }
    Set(CURLOPT_NOSIGNAL, 1L);
    Set(CURLOPT_CONNECTTIMEOUT, 30L);
    Set(CURLOPT_LOW_SPEED_TIME, 60L);  // with less than a byte in a second
    Set(CURLOPT_LOW_SPEED_LIMIT, 1L);
    Set(CURLOPT_ERRORBUFFER, libraryFault_);
    Set(CURLOPT_HEADERFUNCTION, OnHeader);
    Set(CURLOPT_HEADERDATA, this);
    Set(CURLOPT_WRITEFUNCTION, OnBody);
    Set(CURLOPT_WRITEDATA, this);
    Set(CURLOPT_NOPROGRESS, 0L);
    Set(CURLOPT_XFERINFOFUNCTION, OnProgress);
    Set(CURLOPT_XFERINFODATA, this);
  }
  ~HttpTransfer() {
    curl_easy_cleanup(curl_);
    curl_slist_free_all(headers_);
  }
  HttpTransfer(const HttpTransfer&) = delete;
  HttpTransfer& operator=(const HttpTransfer&) = delete;

  CURL* Handle() const { return curl_; }
  bool IsDropped() const { return transfer_->isDropped; }

  void Finish(CURLcode result) {
    if (result == CURLE_OK) return transfer_->Finish();
    if (fault_.empty()) fault_ = libraryFault_;
    transfer_->Finish(fault_.empty() ? curl_easy_strerror(result) : fault_);
  }

 private:
  void Set(CURLoption option, auto value) { curl_easy_setopt(curl_, option, value); }

  static std::size_t OnHeader(const char* text, std::size_t, std::size_t size, HttpTransfer* self) {
    const std::string_view line = Trim({text, size});
    WebTransfer& transfer = *self->transfer_;
    const std::size_t colon = line.find(':');
    if (line.starts_with("HTTP/")) {  // of this answer; what came before led here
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

  static std::size_t OnBody(const std::uint8_t* bytes, std::size_t, std::size_t size, HttpTransfer* self) {
    try {
      self->transfer_->Take({bytes, size});
      return size;
    } catch (const std::exception& fault) {
      self->fault_ = fault.what();
      return CURL_WRITEFUNC_ERROR;
    }
  }

  static int OnProgress(HttpTransfer* self, curl_off_t expected, curl_off_t received, curl_off_t, curl_off_t) {
    self->transfer_->expected = expected;
    self->transfer_->received = received;
    return 0;
  }

  std::shared_ptr<WebTransfer> transfer_;
  CURL* curl_ = curl_easy_init();
  curl_slist* headers_ = nullptr;
  std::string fault_;
  char libraryFault_[CURL_ERROR_SIZE] = "";
};

class HttpThread {
 public:
  static HttpThread& Instance() {
    static HttpThread thread;
    return thread;
  }

  HttpThread() {
    curl_global_init(CURL_GLOBAL_DEFAULT);
    multi_ = curl_multi_init();
    thread_ = StartThread("web requests", [this] { Work(); });
  }
  ~HttpThread() {
    isEnding_ = true;
    Wake();
    thread_.join();
    curl_multi_cleanup(multi_);
  }

  void Start(std::shared_ptr<WebTransfer> transfer) {
    {
      std::lock_guard lock(mutex_);
      new_.push_back(std::move(transfer));
    }
    Wake();
  }
  void Wake() { curl_multi_wakeup(multi_); }

 private:
  void Work() {
    while (!isEnding_) {
      TakeNew();
      EndIf([](const HttpTransfer& it) { return it.IsDropped(); });
      int running = 0;
      curl_multi_perform(multi_, &running);
      int left = 0;
      while (const CURLMsg* message = curl_multi_info_read(multi_, &left)) {
        const CURL* handle = message->easy_handle;
        const CURLcode result = message->data.result;
        EndIf([&](HttpTransfer& it) { return it.Handle() == handle && (it.Finish(result), true); });
      }
      curl_multi_poll(multi_, nullptr, 0, running_.empty() ? 3'600'000 : 1000, nullptr);  // looks for dropped ones
    }
    EndIf([](const HttpTransfer&) { return true; });
  }

  void TakeNew() {
    std::lock_guard lock(mutex_);
    for (auto& transfer : new_) {
      running_.push_back(std::make_unique<HttpTransfer>(std::move(transfer)));
      curl_multi_add_handle(multi_, running_.back()->Handle());
    }
    new_.clear();
  }

  void EndIf(auto&& isOver) {
    std::erase_if(running_, [&](const std::unique_ptr<HttpTransfer>& it) {
      if (!isOver(*it)) return false;
      curl_multi_remove_handle(multi_, it->Handle());
      return true;
    });
  }

  CURLM* multi_ = nullptr;
  std::vector<std::unique_ptr<HttpTransfer>> running_;  // the thread's own
  std::mutex mutex_;
  std::vector<std::shared_ptr<WebTransfer>> new_;
  std::atomic<bool> isEnding_ = false;
  std::thread thread_;
};

}  // namespace

void StartHttp(std::shared_ptr<WebTransfer> transfer) { HttpThread::Instance().Start(std::move(transfer)); }

}  // namespace engine
