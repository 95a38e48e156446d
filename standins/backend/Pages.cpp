#include "standins/backend/Pages.h"

#include <fmt/format.h>

#include <algorithm>

#include "engine/core/Find.h"

namespace standins {
namespace {

// Returns the name of the file with a page; empty if there is no such page.
std::string FileOf(std::string_view path, const engine::FileSet& package) {
  std::string file = fmt::format("text/standins{}.txt", path);
  return engine::Contains(package.List(), file) ? file : "";
}

std::string EscapeHtml(std::string_view text) {
  std::string escapedText;
  for (const char character : text) {
    escapedText += character == '<' ? "&lt;" : character == '&' ? "&amp;" : std::string(1, character);
  }
  return escapedText;
}

}  // namespace

std::string TranslatedPagePath(std::string_view language, std::string_view path, const engine::FileSet& package) {
  std::string translatedPath = fmt::format("{}{}/{}", kPages, language, path.substr(kPages.size()));
  return FileOf(translatedPath, package).empty() ? std::string(path) : translatedPath;
}

void SendPage(const engine::FileSet& package, const HttpRequest& request, HttpResponse& response) {
  const std::string file = FileOf(request.path, package);
  if (file.empty()) return response.Send(404, "");
  const engine::Bytes bytes = package.Read(file);
  const std::string text = EscapeHtml(engine::AsText(bytes));
  const std::size_t end = text.find('\n');
  constexpr const char* kPage =
      "<!doctype html><meta charset=utf-8><meta name=viewport content='width=device-width'><title>{0}</title>"
      "<style>body{{max-width:40em;margin:2em auto;padding:0 1em;font:1.1em/1.5 sans-serif;white-space:pre-line}}"
      "</style><body dir=auto><h1>{0}</h1>{1}";
  response.Send(200, fmt::format(kPage, text.substr(0, end), text.substr(std::min(end, text.size()))),
                {{"content-type", "text/html; charset=utf-8"}});
}

}  // namespace standins
