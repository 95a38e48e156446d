// Signing in, and the players that one identity may have.

#include "client/core/data/Dot.h"
#include "standins/backend/Backend.h"
#include "standins/backend/Routes.h"
#include "standins/backend/routes/Battles.h"
#include "standins/backend/routes/Logs.h"

namespace standins {
namespace {

using engine::Json;
using Hux::Dot;

// Who the credentials speak of. A stand-in takes the client's word for it.
struct Identity {
  explicit Identity(const Json& data)
      : authenticator(Dot::String("authenticator", data)),
        id(Dot::String({"credentials.udid", "credentials.id"}, data)) {}
  bool IsValid() const { return !authenticator.empty() && !id.empty(); }
  Json Data() const { return Json::Table({{"id", id}}); }

  const std::string authenticator, id;
};

Json AccountOf(const Json& player) { return Json::Table({{"user", player["user"]}, {"auth", player["auth"]}}); }

void Init(Call& call) {
  // Nobody here can ask these services whether a player is who he says.
  call.result = Json::Table({{"auth", Json::Table({{"facebook", false}, {"google", false}})}});
}

void Enumerate(Call& call) {
  call.result = Json::List();
  for (const auto& [authenticator, credentials] : call.data["auth"].Members()) {
    const Identity identity(Json::Table({{"authenticator", authenticator}, {"credentials", credentials}}));
    const Json player = call.players.FindByIdentity(identity.authenticator, identity.id);
    if (!player.IsNull()) call.result.Append(AccountOf(player));
  }
}

void PreLogin(Call&) {}

void Login(Call& call) {
  const Identity identity(call.data);
  if (!identity.IsValid()) return call.Refuse();
  call.player = call.players.FindByIdentity(identity.authenticator, identity.id);
  if (call.player.IsNull()) {
    call.player = call.players.Create(identity.authenticator, identity.id);
    BeginLog(call);
    const std::string& battle = call.backend.Settings().battle;
    if (!battle.empty()) StartBattle(call, Json::Table({{"state", battle}}));
  }
  call.player.Set("lang", call.data["lang"]);
  call.result = Json::Table({{"stoken", call.players.BeginSession(call.player)},
                             {"auth_data", identity.Data()},
                             {"user", call.player["user"]}});
}

// ---- Several players of one identity. The client signs in anew after a change.

void AddPlayer(Call& call) {
  const Identity identity(call.data);
  if (!identity.IsValid()) return call.Refuse();
  call.players.Create(identity.authenticator, identity.id);
  call.result.Set("disconnect", true);
}

void SwitchPlayer(Call& call) {
  const Identity identity(call.data);
  const Json target = call.players.Find(Dot::Long("target", call.data));
  if (!identity.IsValid() || target["auth"][identity.authenticator]["id"].Text() != identity.id) {
    return call.Refuse();
  }
  call.players.Choose(target);
  call.result.Set("disconnect", true);
}

void ListPlayers(Call& call) {
  const Identity identity(call.data);
  Json accounts = Json::List();
  for (const Json& player : call.players.All()) {
    if (identity.IsValid() && player["auth"][identity.authenticator]["id"].Text() == identity.id) {
      accounts.Append(AccountOf(player));
    }
  }
  call.result.Set("accounts", accounts);
}

// ---- Several identities of one player

void ListIdentities(Call& call) {
  call.result = Json::List();
  for (const auto& [authenticator, identity] : call.player["auth"].Members()) {
    call.result.Append(Json::Table({{"authenticator", authenticator}, {"auth_data", identity}}));
  }
}

void Link(Call& call) {
  const Identity identity(call.data);
  if (!identity.IsValid()) return call.Refuse();
  const Json owner = call.players.FindByIdentity(identity.authenticator, identity.id);
  if (!owner.IsNull() && !owner.IsSameTree(call.player)) {
    return call.Refuse("ID_ZENTRO_ERROR_LINK_ALREADY_LINKED",
                       Json::Table({{"already_linked", true}, {"auth_data", identity.Data()}}));
  }
  Json(call.player["auth"]).Set(identity.authenticator, identity.Data());
  call.result = Json::Table({{"user", call.player["user"]}, {"auth_data", identity.Data()}});
}

void Unlink(Call& call) {
  Json identities = call.player["auth"];
  const std::string authenticator = Dot::String("authenticator", call.data);
  const bool isHis = identities[authenticator]["id"].Text() == Dot::String("aid", call.data);
  if (!isHis || identities.Size() < 2) return call.Refuse();  // he needs one to come back
  identities.Remove(authenticator);
}

const Routes routes({{"POST /auth/init", Init, Routes::Anybody},
                     {"POST /auth/enumerate", Enumerate, Routes::Anybody},
                     {"POST /auth/prelogin", PreLogin, Routes::Anybody},
                     {"POST /auth/login", Login, Routes::Anybody},
                     {"POST /auth/users/new", AddPlayer},
                     {"POST /auth/users/switch", SwitchPlayer},
                     {"GET /auth/users/list", ListPlayers},
                     {"GET /account", ListIdentities},
                     {"POST /account/link", Link},
                     {"POST /account/unlink", Unlink}});

}  // namespace
}  // namespace standins
