#pragma once

#include <memory>
#include <string>
#include <string_view>
#include <utility>
#include <vector>

#include "engine/assets/AssetKind.h"
#include "engine/core/Bytes.h"
#include "engine/core/Operation.h"

namespace engine {

struct WebTransfer;

// What to ask for. The address is one of http and https, which may lead on only to such, or a file's:
// "file:///data/a.txt", or "jar:file:///data/base.apk!/assets/a.txt" in an archive or a folder.
struct WebCall {
  std::string url;
  bool isPost = false;
  bool isHead = false;  // only whether there is an answer, and its headers
  int timeout = 0;      // seconds until the whole answer must be there; 0: as long as some of it comes
  Bytes body = {};
  std::vector<std::pair<std::string, std::string>> headers = {};
  std::string file = {};             // takes the answer instead of memory; it is there once all of it has come
  const AssetKind* asset = nullptr;  // what Make will make of it, so that it is unpacked before the request is done
  std::string method = {};           // another than GET, HEAD and POST
};

// One request. It goes on by itself; its results are for the main thread, once it is done. Dropping it ends it.
//
//   const auto request = WebRequest::Send({.url = address});
//   co_await Done(request);
//   if (request->IsOk()) Show(request->Text());
class WebRequest : public Operation {
 public:
  static std::shared_ptr<WebRequest> Send(WebCall call);
  ~WebRequest() override;

  bool IsDone() const override;
  float Progress() const override;
  void Wait() const;  // until it is done

  const std::string& Url() const;
  bool IsOk() const { return IsDone() && !IsNetworkError() && !IsHttpError(); }
  bool IsNetworkError() const;                           // there is no whole answer
  bool IsHttpError() const;                              // there is, and its code is 400 or more
  const std::string& Error() const;                      // empty when all went well
  int Code() const;                                      // of HTTP; 200 for a file, 0 without an answer
  std::string_view Header(std::string_view name) const;  // of the answer, in any letter case; empty when absent

  const Bytes& Body() const;
  std::string Text() const;
  // A new asset made of the answer, such as a texture or a bundle; WebCall::asset spares the main thread most of the
  // work. Null, and a log line, when the answer is none.
  template <class T>
  T* Make() const {
    return dynamic_cast<T*>(Make(typeid(T)));
  }

 private:
  explicit WebRequest(std::shared_ptr<WebTransfer> transfer);
  const WebTransfer& Answer() const;
  Object* Make(const std::type_info& type) const;

  std::shared_ptr<WebTransfer> transfer_;
};

}  // namespace engine
