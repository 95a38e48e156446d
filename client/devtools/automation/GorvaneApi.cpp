/*
 * Sends the requests that the templates in the header build, and reports each outcome through a
 * reader, which turns it into the caller's record. A refused URL, a network error and a response
 * each reach the reader once.
 */
#include "client/devtools/automation/GorvaneApi.h"

#include "client/core/data/JSON.h"
#include "client/core/data/Uri.h"
#include "client/devtools/automation/AuthService.h"
#include "client/devtools/automation/GorvaneSettings.h"
#include "client/devtools/automation/ServiceFactory.h"

namespace Vardel::Gorvane {

// Tokens must not cross a network in the clear.
static bool IsSecure(const std::string& url) {
  const Hux::Uri uri(url);
  // Requests to the local machine stay off the network, so plain http is accepted there.
  return uri.Scheme() == "https" || uri.Host() == "127.0.0.1" || uri.Host() == "localhost";
}

std::string GorvaneApi::ApiRootUrl() { return GorvaneSettings::HalvaneUrl(); }

void GorvaneApi::OnCreate() { ServiceFactory::RegisterSingleton<GorvaneApi>(this); }

// Both parameters are taken by value, because the routine is still running after its caller has
// returned.
engine::Routine GorvaneApi::Send(engine::WebCall call, Reader reader) {
  constexpr int kBadGateway = 502;
  if (!IsSecure(call.url)) {
    reader({}, {kBadGateway, "requests to the automation service must use https"});
    co_return;
  }
  call.headers.emplace_back("Content-Type", "application/json");
  // Resolved for each request, so a token obtained later is used from the next request on.
  const std::string token = ServiceFactory::Resolve<AuthService>()->AuthToken();
  if (!token.empty()) call.headers.emplace_back("X-GORVANE-AUTH", token);
  const auto request = engine::WebRequest::Send(std::move(call));
  co_await engine::Done(request);
  if (request->IsNetworkError()) {
    engine::log::Warning("API: Network error while servicing request: {} status code: {}", request->Error(),
                         request->Code());
    // The empty body is no record, so the reader falls back to this default response.
    reader({}, {kBadGateway, request->Error()});
  } else {
    reader(Hux::JSON::Parse(request->Text()), {request->Code(), request->Error()});
  }
}

}  // namespace Vardel::Gorvane
