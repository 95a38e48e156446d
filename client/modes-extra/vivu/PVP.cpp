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
  if (!server) return;
  const std::string path = "/pvp/" + std::string(command);
  const Hux::Zentro::ReplyCallback hear = Hux::Zentro::RawError(std::move(callback));
  if (post) {
    server->Post(path, {}, hear);
  } else {
    server->Get(path, {}, hear);
  }
}

void PVP::List() {
  Query("list", false, [](const std::string& error, const Json& reply) {
    if (error.empty() && reply.Has("results")) Registry = reply["results"];
  });
}

void PVP::Log(const std::string& txt) {
  if (auto* server = PvpServer()) server->Post("/pvp/log", {{"text", txt}});
}

}  // namespace Vivu
