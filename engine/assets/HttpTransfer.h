/*
 * Declares the owner of one libcurl easy handle and its header list, tied to one WebTransfer. Code
 * that runs the handle gets it from Handle() and passes the result to Finish().
 */
#pragma once

#include <curl/curl.h>

#include <cstddef>
#include <cstdint>
#include <memory>
#include <string>

#include "engine/assets/WebTransfer.h"

namespace engine {

// A transfer that libcurl carries out.
class HttpTransfer {
 public:
  explicit HttpTransfer(std::shared_ptr<WebTransfer> transfer);
  ~HttpTransfer();
  // libcurl holds pointers to this object and its error buffer, so it must stay at one address.
  HttpTransfer(const HttpTransfer&) = delete;
  HttpTransfer& operator=(const HttpTransfer&) = delete;

  CURL* Handle() const { return curl_; }
  bool IsCanceled() const { return transfer_->isCanceled; }
  void Finish(CURLcode result);

 private:
  // The value goes through variadic arguments unconverted, so numbers need the exact type, such as
  // 1L.
  void Set(CURLoption option, auto value) { curl_easy_setopt(curl_, option, value); }
  static std::size_t OnHeader(const char* text, std::size_t, std::size_t size, HttpTransfer* self);
  static std::size_t OnBody(const std::uint8_t* bytes, std::size_t, std::size_t size, HttpTransfer* self);
  static int OnProgress(HttpTransfer* self, curl_off_t expected, curl_off_t received, curl_off_t, curl_off_t);

  std::shared_ptr<WebTransfer> transfer_;
  CURL* curl_ = curl_easy_init();
  curl_slist* headers_ = nullptr;
  std::string error_;
  char curlError_[CURL_ERROR_SIZE] = "";
};

}  // namespace engine
