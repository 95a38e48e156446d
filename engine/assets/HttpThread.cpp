// Runs the HTTP and HTTPS transfers of all WebRequests on a single thread, where they share connections.

#include <curl/curl.h>

#include <algorithm>
#include <mutex>
#include <thread>

#include "engine/assets/HttpTransfer.h"
#include "engine/assets/WebStream.h"
#include "engine/core/Thread.h"

namespace engine {
namespace {

class HttpThread {
 public:
  static HttpThread& Instance() {
    static HttpThread thread;
    return thread;
  }

  HttpThread() {
    WebStream::SetUpLibrary();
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
      newTransfers_.push_back(std::move(transfer));
    }
    Wake();
  }
  void Wake() { curl_multi_wakeup(multi_); }

 private:
  void Work() {
    while (!isEnding_) {
      AddNewTransfers();
      EndIf([](const HttpTransfer& it) { return it.IsCanceled(); });
      int running = 0;
      curl_multi_perform(multi_, &running);
      int left = 0;
      while (const CURLMsg* message = curl_multi_info_read(multi_, &left)) {
        const CURL* handle = message->easy_handle;
        const CURLcode result = message->data.result;
        EndIf([&](HttpTransfer& it) { return it.Handle() == handle && (it.Finish(result), true); });
      }
      // Wakes up every second to look for canceled requests.
      curl_multi_poll(multi_, nullptr, 0, running_.empty() ? 3'600'000 : 1000, nullptr);
    }
    EndIf([](const HttpTransfer&) { return true; });
  }

  void AddNewTransfers() {
    std::lock_guard lock(mutex_);
    for (auto& transfer : newTransfers_) {
      running_.push_back(std::make_unique<HttpTransfer>(std::move(transfer)));
      curl_multi_add_handle(multi_, running_.back()->Handle());
    }
    newTransfers_.clear();
  }

  void EndIf(auto&& isOver) {
    std::erase_if(running_, [&](const std::unique_ptr<HttpTransfer>& it) {
      if (!isOver(*it)) return false;
      curl_multi_remove_handle(multi_, it->Handle());
      return true;
    });
  }

  CURLM* multi_ = nullptr;
  std::vector<std::unique_ptr<HttpTransfer>> running_;  // used only on `thread_`
  std::mutex mutex_;
  std::vector<std::shared_ptr<WebTransfer>> newTransfers_;
  std::atomic<bool> isEnding_ = false;
  std::thread thread_;
};

}  // namespace

void StartHttp(std::shared_ptr<WebTransfer> transfer) { HttpThread::Instance().Start(std::move(transfer)); }

}  // namespace engine
