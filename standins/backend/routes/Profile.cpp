// How a player is called.

#include <algorithm>

#include "client/core/data/Dot.h"
#include "engine/core/Text.h"
#include "standins/backend/Routes.h"
#include "standins/backend/World.h"

namespace standins {
namespace {

using engine::Json;
using Hux::Dot;

void CheckName(Call& call) {
  const std::string name = Dot::String("name", call.data);
  const bool isTaken = std::ranges::any_of(call.players.All(), [&](const Json& player) {
    return !player.IsSameTree(call.player) && engine::ToLower(player["user"]["name"].Text()) == engine::ToLower(name);
  });
  if (name.empty() || isTaken) call.Refuse("^This name cannot be had.");
}

void SetName(Call& call) {
  CheckName(call);
  if (!call.error.IsNull()) return;
  Json(call.player["user"]).Set("name", call.data["name"]);
  World& world = World::Of(call);
  for (const Json& own : call.player["world"]["userEntities"].DeepCopy().Items()) {
    const World::Entity entity = world.FindEntity(own["eid"].Text());
    if (!entity) continue;
    WorldShared::EntityData renamed = *entity;
    renamed.playerName = call.data["name"].Text();
    world.Put(call, renamed);
  }
  call.result.Set("user", call.player["user"]);
}

void ShowProfile(Call& call) {
  const Json player = call.players.Find(Dot::Long("uid", call.data));
  if (player.IsNull()) return call.Refuse();
  const Json& user = player["user"];
  call.result = Json::Table({{"uid", user["uid"]},
                             {"name", user["name"]},
                             {"puid", user["puid"]},
                             {"cid", player["world"]["cid"]},
                             {"faction", Json::Table({{"id", user["faction"]}})},
                             {"playerData", Json::Table({{"pp", player["account"]["playerData"]["pp"]}})}});
}

const Routes routes({{"POST /account/check-name", CheckName},
                     {"POST /account/name", SetName},
                     {"POST /userprofile/", ShowProfile}});

}  // namespace
}  // namespace standins
