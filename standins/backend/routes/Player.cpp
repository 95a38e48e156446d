// Requests for parts of the player's account and for their documents, and commands that have no handler of their own.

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
void SendAccountPart(Call& call) {
  if (const Json& found = call.player["account"][part]; !found.IsNull()) call.result = found;
}
constexpr char kPlayerData[] = "playerData", kTutorial[] = "nueData", kCampaign[] = "campaign", kBases[] = "bases",
               kCommanders[] = "commanders";

// Accepts commands that no other file handles. They change nothing here, so their effect on the client is gone at the
// next login.
void IgnoreUnknownCommand(Call& call) {
  const std::string_view name = std::string_view(call.pathSuffix).substr(call.pathSuffix.rfind('/') + 1);
  if (name.starts_with("Debug") || name.starts_with("Cheat")) return call.Refuse();
  if (!ReadCommand(call).IsNull())
    engine::log::Warning("The command {} has no handler, and is not kept", call.pathSuffix);
}

// Handles several commands in order. If one is refused, none of them takes effect.
void HandleCommands(Call& call) {
  constexpr std::size_t kMaxCommands = 100;  // the client sends only what one action of the player has caused
  const Json commands = call.data["cmds"];
  if (commands.Size() > kMaxCommands) return call.Refuse();
  for (const Json& command : commands.Items()) {
    call.pathSuffix = command["type"].Text();
    call.data = Json::Table({{"cmd", command["cmd"]}});
    Routes::Find("POST /world/zindleCommand/" + call.pathSuffix)->handler(call);
    if (!call.error.IsNull()) return;
  }
}

// Whether the request is for the player's own document. Sets `slot` to the requested part, such as "profile" for
// "/ds/1001/profile", or leaves it empty for the whole document.
bool IsOwnDocument(const Call& call, std::string_view& slot) {
  slot = call.pathSuffix;
  return engine::TakeUntil('/', slot) == std::to_string(call.Uid());
}

void SendDocument(Call& call) {
  std::string_view slot;
  if (!IsOwnDocument(call, slot)) return call.Refuse();
  for (const auto& [name, value] : call.player["account"]["ds"].Members()) {
    if (slot.empty() || slot == name) call.result.Set(name, value);
  }
}

void SaveDocument(Call& call) {
  std::string_view slot;
  if (!IsOwnDocument(call, slot)) return call.Refuse();
  Json document = FindOrAddTable(call.player, "account.ds");
  for (const auto& [name, value] : call.data["data"].Members()) document.Set(name, value);
  constexpr std::size_t kMaxDocumentBytes = 64 << 10;  // limited, because each change of the player's data saves it
  if (document.ToText().size() > kMaxDocumentBytes) call.Refuse();
}

void AcceptAndIgnore(Call&) {}  // nobody reads these data

const Routes routes({{"GET /player/fetch", SendAccountPart<kPlayerData>},
                     {"GET /player/fetchChallenges", SendAccountPart<kPlayerData>},
                     {"GET /player/fetchNUEData", SendAccountPart<kTutorial>},
                     {"GET /player/fetchCampaign", SendAccountPart<kCampaign>},
                     {"GET /bases/fetch", SendAccountPart<kBases>},
                     {"GET /commanders/fetch", SendAccountPart<kCommanders>},
                     {"POST /player/updateBlockedUsers", AcceptAndIgnore},
                     {"POST /player/nueStats", AcceptAndIgnore},
                     {"POST /gamestats/force-reset-stats",
                      AcceptAndIgnore},  // stats are always calculated from scratch
                     {"POST /world/zindleCommand/*", IgnoreUnknownCommand},
                     {"POST /world/zindleCommands", HandleCommands},
                     {"GET /ds/*", SendDocument},
                     {"POST /ds/*", SaveDocument}});

}  // namespace
}  // namespace standins
