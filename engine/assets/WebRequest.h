#pragma once

#include <memory>
#include <string>
#include <string_view>
#include <typeinfo>
#include <utility>
#include <vector>

#include "engine/assets/AssetKind.h"
#include "engine/core/Bytes.h"
#include "engine/core/Operation.h"

namespace engine {

struct WebTransfer;

// The parameters of a request. The URL is an HTTP or HTTPS address, which may redirect only to other HTTP or HTTPS
// addresses, or a file: "file:///data/a.txt", or "jar:file:///data/base.apk!/assets/a.txt" in an archive or a folder.
struct WebCall {
  std::string url;
  bool isPost = false;
  bool isHead = false;  // requests only the headers
  int timeout = 0;      // seconds for the whole response; 0: no limit while data arrives
  Bytes body = {};
  std::vector<std::pair<std::string, std::string>> headers = {};
  std::string file = {};             // path for the response instead of memory; the file appears once it is complete
  const AssetKind* asset = nullptr;  // kind of asset that Make will create; decoded before the request is done
  std::string method = {};           // HTTP method, if not GET, HEAD or POST
};

// A request that runs in the background. Its results can be read on the main thread once it is done. Destroying it
// cancels the request.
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
  void Wait() const;  // blocks until the request is done

  const std::string& Url() const;
  bool IsOk() const { return IsDone() && !IsNetworkError() && !IsHttpError(); }
  bool IsNetworkError() const;                           // whether no complete response has arrived
  bool IsHttpError() const;                              // whether the response has a status of 400 or more
  const std::string& Error() const;                      // empty if it succeeded
  int Code() const;                                      // HTTP status; 200 for a file, 0 without a response
  std::string_view Header(std::string_view name) const;  // finds a response header in any letter case; empty if absent

  const Bytes& Body() const;
  std::string Text() const;
  // Creates an asset from the response, such as a texture or a bundle. WebCall::asset saves the main thread most of the
  // work. If the response is not such an asset, logs an error and returns null.
  template <class T>
  T* Make() const {
    return dynamic_cast<T*>(Make(typeid(T)));
  }

 private:
  explicit WebRequest(std::shared_ptr<WebTransfer> transfer);
  const WebTransfer& Response() const;
  Object* Make(const std::type_info& type) const;

  std::shared_ptr<WebTransfer> transfer_;
};

}  // namespace engine
