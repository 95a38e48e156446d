/*
 * Turns the backend's JSON into news pages and keeps the current set for the session. OnData
 * replaces the whole status and Disconnect empties it, while MOTDAPI asks for a status separately
 * and hands the raw JSON to its caller.
 */
#include "client/sdk/services/MOTDManager.h"

#include <fmt/format.h>

#include "client/core/data/Dot.h"
#include "client/core/data/Uri.h"
#include "client/sdk/hub/EndPoint.h"
#include "engine/core/TypeName.h"

namespace Hux::Zentro {

// Body, Subject and KeyArtTag are read from Params, so Params must stay declared before them in
// the struct: members are initialized in that order.
MOTDTemplate::MOTDTemplate(const engine::Json& table)
    : Name(Dot::String("name", table)),
      Title(Dot::String("title", table)),
      TitleColour(Dot::String("titlecolour", table)),
      CallToAction(Dot::String("calltoaction", table)),
      CTAText(Dot::String("actionbutton", table)),
      CDN(Dot::String("cdn", table)),
      ForceRefresh(Dot::Bool("forceRefresh", table)),
      IsFullscreen(Dot::Bool("fullscreen", table)),
      Params(Dot::Object("params", table, Dot::EmptyObject())),
      Body(Dot::String("body", Params)),
      Subject(Dot::String("subject", Params)),
      KeyArtTag(Dot::String("imageURL_s3", Params)) {}

std::string MOTDTemplate::GetParamAsImage(std::string_view param) const {
  std::string value = Dot::String(param, Params);
  // A param "art" is taken as a path below the CDN unless "art_s3" is false, in which case the
  // value is returned unchanged.
  if (value.empty() || !Dot::Bool(std::string(param) + "_s3", Params, /*defaultValue=*/true)) return value;
  return CDN.empty() ? "" : Uri::Combine(CDN, value);
}

MOTDStatus::MOTDStatus(const engine::Json& table)
    : NumMOTDs(Dot::Integer("count", table)), Url(Dot::String("url", table)), Hash(Dot::String("hash", table)) {
  for (const engine::Json& each : table["templates"].Items()) {
    if (each.IsTable()) Templates.emplace_back(each);
  }
}

void MOTDStatus::Clear() {
  NumMOTDs = 0;
  Url.clear();
  Templates.clear();
}

std::string MOTDStatus::ToString() const {
  return fmt::format("Active:{} Url:{} Templates:{}", Active() ? "True" : "False", Url, Templates.size());
}

// The argument counts only if `table` isn't a table. A table without "cdn" gives an empty CDN, not
// the argument.
MOTDTemplateA::MOTDTemplateA(std::string cdn, const engine::Json& table)
    : CDN(table.IsTable() ? Dot::String("cdn", table) : std::move(cdn)) {}

std::string MOTDTemplateA::ToString() const {
  // The class has virtual functions, so typeid yields the derived type, such as OneImage.
  return fmt::format("Type:{} CDN:{}", engine::TypeName(typeid(*this)), CDN);
}

void MOTDAPI::FetchStatus(bool templates, Action<const std::string&, const engine::Json&> callback) {
  endPoint_.Get("/motd/status", {{"api", MOTDAPIVersion}, {"templates", templates}}, std::move(callback));
}

void MOTDManager::Disconnect(bool isLogout) {
  AutoRefreshingManager::Disconnect(isLogout);
  _status.Clear();
}

void MOTDManager::OnData(const Json& data, Action<bool> callback) {
  _status = MOTDStatus(data);
  // Reports success whatever the data holds; an empty table just means that there is no news.
  callback(true);
}

}  // namespace Hux::Zentro
