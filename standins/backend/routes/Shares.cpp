// What members of an alliance show each other in the chat.

#include "client/core/data/Dot.h"
#include "client/rules/world/ContinentUtils.h"
#include "engine/core/Text.h"
#include "standins/backend/chat/ChatRooms.h"
#include "standins/backend/Routes.h"
#include "standins/backend/routes/Alliances.h"
#include "standins/backend/routes/Marches.h"
#include "standins/backend/routes/People.h"

namespace standins {
namespace {

using engine::Json;
using Hux::Dot;

void Show(Call& call, std::string_view event, Json data) {
  const Json alliance = AllianceOf(call, Uid(call.player));
  if (alliance.IsNull()) return call.Refuse();
  data.Set("sender", std::to_string(Uid(call.player)));
  call.Get<ChatRooms>().Report(call, Aid(alliance), Uid(call.player), event, data);
}

void ShowPlace(Call& call) {
  constexpr std::int64_t kLongestName = 100;
  const std::string type = Dot::String("type", call.data), owner = Dot::String("ownerName", call.data);
  const HexPos place = PlaceIn(call.data, "posq", "posr");
  if (!IsSound(type, 0, kLongestName) || !IsSound(owner, 0, kLongestName) ||
      !WorldShared::ContinentUtils::IsValidPos(World::Of(call).Context(), place)) {
    return call.Refuse();
  }
  const Json hex = Json::Table({{"q", std::to_string(place.q)}, {"r", std::to_string(place.r)}});
  Show(call, "alliance-shareHex", Json::Table({{"hexPos", hex}, {"type", type}, {"ownerName", owner}}));
}

void ShowFight(Call& call) {
  constexpr std::int64_t kLongestRecord = 2000, kLongestText = 500, kLongestVersion = 50;
  const std::string battle = Dot::String("blob", call.data), text(engine::Trim(Dot::String("cd", call.data)));
  const std::string version = Dot::String("v", call.data);
  if (!IsSound(battle, 1, kLongestRecord, true) || !IsSound(text, 0, kLongestText, true) ||
      !IsSound(version, 1, kLongestVersion)) {
    return call.Refuse();
  }
  Show(call, "alliance-shareCombat", Json::Table({{"blob", battle}, {"cd", text}, {"v", version}}));
}

const Routes routes({{"POST /world/allianceShareHex/*", ShowPlace}, {"POST /world/allianceShareCombat", ShowFight}});

}  // namespace
}  // namespace standins
