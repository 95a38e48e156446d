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

// One that no other file has a route for changes nothing here, so what it did in the game is gone at the next login.
void TakeCommand(Call& call) {
  const std::string_view name = std::string_view(call.rest).substr(call.rest.rfind('/') + 1);
  if (name.starts_with("Debug") || name.starts_with("Cheat")) return call.Refuse();
  if (!ReadCommand(call).IsNull()) engine::log::Warning("The command {} has no handler, and is not kept", call.rest);
}

// One after the other. When one is refused, none has had its effect.
void TakeCommands(Call& call) {
  const Json commands = call.data["cmds"];
  for (const Json& command : commands.Items()) {
    call.rest = command["type"].Text();
    call.data = Json::Table({{"cmd", command["cmd"]}});
    Routes::Find("POST /world/zindleCommand/" + call.rest)->handler(call);
    if (!call.error.IsNull()) return;
  }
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
  constexpr std::size_t kLargest = 64 << 10;  // in bytes, as it is written with all else of him
  if (document.ToText().size() > kLargest) call.Refuse();
}

void HearPlayer(Call&) {}  // nobody reads it

const Routes routes({{"GET /player/fetch", ShowPart<kPlayerData>},
                     {"GET /player/fetchChallenges", ShowPart<kPlayerData>},
                     {"GET /player/fetchNUEData", ShowPart<kTutorial>},
                     {"GET /player/fetchCampaign", ShowPart<kCampaign>},
                     {"GET /bases/fetch", ShowPart<kBases>},
                     {"GET /commanders/fetch", ShowPart<kCommanders>},
                     {"POST /player/updateBlockedUsers", HearPlayer},
                     {"POST /player/nueStats", HearPlayer},
                     {"POST /gamestats/force-reset-stats", HearPlayer},  // they are counted anew each time
                     {"POST /world/zindleCommand/*", TakeCommand},
                     {"POST /world/zindleCommands", TakeCommands},
                     {"GET /ds/*", ShowDocument},
                     {"POST /ds/*", SaveDocument}});

}  // namespace
}  // namespace standins
