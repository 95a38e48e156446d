// How a player is called.

#include <algorithm>

#include "client/core/data/Dot.h"
#include "engine/core/Text.h"
#include "standins/backend/Routes.h"
#include "standins/backend/routes/Alliances.h"
#include "standins/backend/routes/People.h"
#include "standins/backend/World.h"

namespace standins {
namespace {

using engine::Json;
using Hux::Dot;

void CheckName(Call& call) {
  const std::string name = Dot::String("name", call.data);
  const auto isSame = [&](std::string_view other) { return engine::ToLower(other) == engine::ToLower(name); };
  const bool isTaken = std::ranges::any_of(call.players.All(), [&](const Json& player) {
    return !player.IsSameTree(call.player) && isSame(player["user"]["name"].Text());
  });
  const bool isPerson = std::ranges::any_of(call.Get<PeopleBook>().people, isSame, &Person::name);
  if (name.empty() || isTaken || isPerson) call.Refuse("^This name cannot be had.");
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
  TellMember(call, Uid(call.player));
  call.result.Set("user", call.player["user"]);
}

// Null when there is no such player.
Json ProfileOf(Call& call, std::int64_t uid) {
  const std::string name = NameOf(call, uid);
  if (name.empty()) return {};
  const Json player = call.players.Find(uid), alliance = AllianceOf(call, uid);
  const Person* person = call.Get<PeopleBook>().Find(uid);
  const Json picture = person ? Json(person->picture) : player["account"]["playerData"]["pp"];
  Json profile = Json::Table({{"uid", uid},
                              {"name", name},
                              {"puid", fmt::format("P{}", uid)},
                              {"cid", person ? Json(World::kContinent) : player["world"]["cid"]},
                              {"faction", Json::Table({{"id", FactionOf(call, uid)}})},
                              {"playerData", Json::Table({{"pp", picture}})}});
  if (alliance.IsNull()) return profile;
  profile.Set("aid", Aid(alliance));
  profile.Set("tag", alliance["tag"]);
  profile.Set("alliance", AllianceFor(call, Uid(call.player), alliance));
  return profile;
}

void ShowProfile(Call& call) {
  call.result = ProfileOf(call, Dot::Long("uid", call.data));
  if (call.result.IsNull()) call.Refuse();
}

void ShowProfiles(Call& call) {
  constexpr std::size_t kMost = 200;
  Json profiles = Json::List();
  for (const Json& uid : call.data["uids"].Items().first(std::min(kMost, call.data["uids"].Size()))) {
    if (const Json profile = ProfileOf(call, uid.Integer()); !profile.IsNull()) profiles.Append(profile);
  }
  call.result.Set("users", profiles);
}

const Routes routes({{"POST /account/check-name", CheckName},
                     {"POST /account/name", SetName},
                     {"POST /userprofile/", ShowProfile},
                     {"POST /userprofile/bulk", ShowProfiles}});

}  // namespace
}  // namespace standins
