#pragma once

#include <string>
#include <string_view>

#include "engine/assets/FileSet.h"
#include "standins/backend/HttpServer.h"

namespace standins {

// Pages for people, from content/text/standins/pages/: the first line of each is its title. Anybody may read them.
inline constexpr std::string_view kPages = "/pages/";

// The path of a page, or of the same in that language where there is one: "/pages/de/terms" for "/pages/terms".
std::string PageIn(std::string_view language, std::string_view path, const engine::FileSet& package);
void SendPage(const engine::FileSet& package, const HttpRequest& request, HttpAnswer& answer);

}  // namespace standins
