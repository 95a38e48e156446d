#pragma once

#include "standins/backend/HttpServer.h"

namespace standins {

class Backend;

// Answers the requests below "/_s/", by which people and scripts do what tests do with a Backend's methods. README.md
// lists them, and families add theirs to their routes.
void Control(Backend& backend, const HttpRequest& request, HttpAnswer& answer);

}  // namespace standins
