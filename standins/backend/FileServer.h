#pragma once

#include <atomic>
#include <filesystem>
#include <map>
#include <mutex>
#include <string>
#include <utility>

#include "standins/backend/HttpServer.h"

namespace standins {

// Serves the files of a folder, whole or from any byte on. The query of a URL can request faults:
//   drop=2        the first two responses to this URL end halfway
//   stall=yes     sends one half, then keeps the connection open
//   length=long   announces more than it sends
//   length=short  announces and sends only one half
//   ranges=no     always sends the whole file
class FileServer {
 public:
  explicit FileServer(std::filesystem::path folder, int port = 0)
      : folder_(std::move(folder)), server_(Handler(), port) {}
  const std::string& Url() const { return server_.Url(); }
  int ResponseCount() const { return responseCount_; }  // number of responses so far

 private:
  HttpServer::Handler Handler() {
    return [this](const HttpRequest& request, HttpResponse& response) { Serve(request, response); };
  }
  void Serve(const HttpRequest& request, HttpResponse& response);
  bool ShouldDrop(const HttpRequest& request);

  const std::filesystem::path folder_;
  std::atomic<int> responseCount_ = 0;
  std::mutex mutex_;
  std::map<std::string, int> dropped_;  // number of dropped responses, by URL
  HttpServer server_;                   // destroyed before the members above, which its threads use
};

}  // namespace standins
