/*
 * Sends requests below /pvp/ to the API end point of the hub. While there is no hub or end point,
 * requests are dropped silently.
 */
#include "client/modes-extra/vivu/PVP.h"

#include "client/sdk/hub/EndPoint.h"
#include "client/sdk/hub/Hub.h"

namespace Vivu {

static Hux::Zentro::EndPoint* PvpServer() {
  const auto* hub = Hux::Zentro::Hub::Instance();
  return hub ? hub->ApiEndPoint() : nullptr;
}

void PVP::Query(std::string_view command, bool post, OnReply callback) {
  auto* server = PvpServer();
  // The callback is not called in this case, so a caller must not wait for it.
  if (!server) return;
  const std::string path = "/pvp/" + std::string(command);
  const Hux::Zentro::ReplyCallback onReply = Hux::Zentro::RawError(std::move(callback));
  if (post) {
    server->Post(path, {}, onReply);
  } else {
    server->Get(path, {}, onReply);
  }
}

void PVP::List() {
  Query("list", /*post=*/false, [](const std::string& error, const Json& reply) {
    // After an error or a reply without results, the previous players stay.
    if (error.empty() && reply.Has("results")) Registry = reply["results"];
  });
}

void PVP::Log(const std::string& txt) {
  if (auto* server = PvpServer()) server->Post("/pvp/log", {{"text", txt}});
}

}  // namespace Vivu
