#pragma once

#include <string_view>

#include "standins/backend/HttpServer.h"

namespace standins {

class Backend;

// Answers requests below "/_s/", by which people and scripts can do what tests do with the methods of Backend.
// README.md lists them; families add their own among their routes. Requests to the practice shop below "/shop/" are
// handled here, too. Neither are signed, but web pages cannot send them.
inline constexpr std::string_view kControl = "/_s/";
void Control(Backend& backend, const HttpRequest& request, HttpAnswer& answer);

}  // namespace standins
