#pragma once

#include <filesystem>
#include <map>
#include <mutex>
#include <string>

#include "standins/backend/HttpServer.h"

namespace standins {

// Serves the files of a folder, whole or from any byte on. The query of an address asks for faults:
//   drop=2        the first two answers to this address end halfway
//   stall=yes     it says nothing more after one half
//   length=long   it promises more than comes
//   length=short  it promises, and sends, only one half
//   ranges=no     it sends all, whatever part was asked for
class FileServer {
 public:
  explicit FileServer(std::filesystem::path folder, int port = 0)
      : folder_(std::move(folder)), server_(Handler(), port) {}
  const std::string& Url() const { return server_.Url(); }
  int Answers() const { return answers_; }  // so far

 private:
  HttpServer::Handler Handler() {
    return [this](const HttpRequest& request, HttpAnswer& answer) { Serve(request, answer); };
  }
  void Serve(const HttpRequest& request, HttpAnswer& answer);
  bool ShallDrop(const HttpRequest& request);

  const std::filesystem::path folder_;
  std::atomic<int> answers_ = 0;
  std::mutex mutex_;
  std::map<std::string, int> dropped_;  // how often, by address
  HttpServer server_;                   // ends before what it uses
};

}  // namespace standins
