#pragma once

#include <string>
#include <string_view>

#include "engine/assets/FileSet.h"
#include "standins/backend/HttpServer.h"

namespace standins {

// Public pages for people, from content/text/standins/pages/. The first line of each file is its title.
inline constexpr std::string_view kPages = "/pages/";

// Returns the path of a page in this language if there is a translation, such as "/pages/de/terms" for "/pages/terms";
// otherwise `path`.
std::string TranslatedPagePath(std::string_view language, std::string_view path, const engine::FileSet& package);
void SendPage(const engine::FileSet& package, const HttpRequest& request, HttpResponse& response);

}  // namespace standins
