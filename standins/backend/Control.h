#pragma once

#include <string_view>

#include "standins/backend/HttpServer.h"

namespace standins {

class Backend;

// Answers the requests below "/_s/", by which people and scripts do what tests do with a Backend's methods. README.md
// lists them, and families add theirs to their routes. Those to the practice shop below "/shop/" come here too: neither
// is signed, and pages of the web can send none.
inline constexpr std::string_view kControl = "/_s/";
void Control(Backend& backend, const HttpRequest& request, HttpAnswer& answer);

}  // namespace standins
