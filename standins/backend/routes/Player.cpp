// What the backend holds of a player besides his goods, and the commands by which he changes it.

#include "client/core/data/Dot.h"
#include "engine/core/Log.h"
#include "engine/core/Text.h"
#include "standins/backend/Routes.h"
#include "standins/backend/routes/Commands.h"

namespace standins {
namespace {

using engine::Json;
using Hux::Dot;

template <const char* part>
void ShowPart(Call& call) {
  if (const Json& found = call.player["account"][part]; !found.IsNull()) call.result = found;
}
constexpr char kPlayerData[] = "playerData", kTutorial[] = "nueData", kCampaign[] = "campaign", kBases[] = "bases",
               kCommanders[] = "commanders";

// He goes on where he is.
void SwitchFaction(Call& call) {
  const Json& world = call.player["world"];
  call.result =
      Json::Table({{"cid", world["cid"]}, {"mapId", world["mapId"]}, {"userEntities", "[]"}, {"activeRallies", "[]"}});
}

// The accounts to which the player's device leads, one for each faction.
void ShowAccounts(Call& call) {
  for (const auto& [authenticator, identity] : call.player["auth"].Members()) {
    for (const Json& other : call.players.All()) {
      const Json &user = other["user"], &account = other["account"];
      if (other["auth"][authenticator]["id"] != identity["id"]) continue;
      const int level = Dot::Integer("levelrewards.xp.last_awarded_level", account);
      const Json summary = Json::Table({{"name", user["name"]},
                                        {"cid", other["world"]["cid"]},
                                        {"gameStats", Json::Table({{"cul", level}})},
                                        {"levelrewards", account["levelrewards"]}});
      if (user["faction"].Text() == "Tehlani") call.result.Set("tehlaniAccount", summary);
      if (user["faction"].Text() == "Kovant") call.result.Set("kovantAccount", summary);
    }
  }
}

// One that no other file has a route for changes nothing here, so what it did in the game is gone at the next login.
void TakeCommand(Call& call) {
  if (!ReadCommand(call).IsNull()) engine::log::Warning("The command {} has no handler, and is not kept", call.rest);
}

// "/ds/1001/profile": a slot of a player's document, or all of them.
bool IsOwnDocument(const Call& call, std::string_view& slot) {
  slot = call.rest;
  return engine::TakeUntil('/', slot) == std::to_string(Uid(call.player));
}

void ShowDocument(Call& call) {
  std::string_view slot;
  if (!IsOwnDocument(call, slot)) return call.Refuse();
  for (const auto& [name, value] : call.player["account"]["ds"].Members()) {
    if (slot.empty() || slot == name) call.result.Set(name, value);
  }
}

void SaveDocument(Call& call) {
  std::string_view slot;
  if (!IsOwnDocument(call, slot)) return call.Refuse();
  Json document = Branch(call.player, "account.ds");
  for (const auto& [name, value] : call.data["data"].Members()) document.Set(name, value);
}

void HearPlayer(Call&) {}  // nobody reads it

const Routes routes({{"GET /player/fetch", ShowPart<kPlayerData>},
                     {"GET /player/fetchChallenges", ShowPart<kPlayerData>},
                     {"GET /player/fetchNUEData", ShowPart<kTutorial>},
                     {"GET /player/fetchCampaign", ShowPart<kCampaign>},
                     {"GET /bases/fetch", ShowPart<kBases>},
                     {"GET /commanders/fetch", ShowPart<kCommanders>},
                     {"GET /player/fetchAccountSelectData", ShowAccounts},
                     {"POST /player/switch_faction", SwitchFaction},
                     {"POST /player/updateBlockedUsers", HearPlayer},
                     {"POST /player/nueStats", HearPlayer},
                     {"POST /world/zindleCommand/*", TakeCommand},
                     {"GET /ds/*", ShowDocument},
                     {"POST /ds/*", SaveDocument}});

}  // namespace
}  // namespace standins
