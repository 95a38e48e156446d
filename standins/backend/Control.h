#pragma once

#include <string_view>

#include "standins/backend/HttpServer.h"

namespace standins {

class Backend;

// Answers requests below "/_s/", by which people and scripts control the backend, like tests through the methods of
// Backend. README.md lists these requests; families add their own among their routes. Also answers requests to the
// practice shop below "/shop/". None of these requests are signed, but web pages cannot send them.
inline constexpr std::string_view kControl = "/_s/";
void ServeControlRequest(Backend& backend, const HttpRequest& request, HttpResponse& response);

}  // namespace standins
