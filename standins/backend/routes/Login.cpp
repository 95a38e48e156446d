// What a client asks before it has a session.

#include "client/core/data/Dot.h"
#include "standins/backend/Routes.h"

namespace standins {
namespace {

using engine::Json;
using Hux::Dot;

// Which identity the credentials prove. A stand-in takes the client's word.
std::string IdOf(const Json& credentials) { return Dot::String({"udid", "id"}, credentials); }

void Init(Call& call) {
  call.result = Json::Table({{"auth", Json::Table({{"facebook", false}, {"google", false}})}});  // nobody to ask there
}

// The players that the identities of a device lead to.
void Enumerate(Call& call) {
  call.result = Json::List();
  for (const auto& [authenticator, credentials] : call.data["auth"].Members()) {
    const Json player = call.players.FindByIdentity(authenticator, IdOf(credentials));
    if (!player.IsNull()) call.result.Append(Json::Table({{"user", player["user"]}, {"auth", player["auth"]}}));
  }
}

void PreLogin(Call&) {}

void Login(Call& call) {
  const std::string authenticator = Dot::String("authenticator", call.data), id = IdOf(call.data["credentials"]);
  if (authenticator.empty() || id.empty()) return call.Refuse("ID_ZENTRO_ERROR_UNKNOWN");
  call.player = call.players.FindByIdentity(authenticator, id);
  if (call.player.IsNull()) call.player = call.players.Create(authenticator, id);
  call.result = Json::Table({{"stoken", call.players.BeginSession(call.player)},
                             {"auth_data", call.player["auth"][authenticator]},
                             {"user", call.player["user"]}});
}

const Routes routes({{"POST /auth/init", Init, Routes::Anybody},
                     {"POST /auth/enumerate", Enumerate, Routes::Anybody},
                     {"POST /auth/prelogin", PreLogin, Routes::Anybody},
                     {"POST /auth/login", Login, Routes::Anybody}});

}  // namespace
}  // namespace standins
