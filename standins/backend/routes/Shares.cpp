// Positions and battles that members share in their alliance's chat.

#include <fmt/format.h>

#include "client/core/data/Dot.h"
#include "client/rules/data/AllianceRows.h"
#include "client/rules/data/CommanderRows.h"
#include "client/rules/data/GameData.h"
#include "client/rules/data/WorldMapRows.h"
#include "client/rules/data/WorldRulesFacade.h"
#include "client/rules/world/ContinentFacade.h"
#include "client/rules/world/ContinentUtils.h"
#include "client/rules/world/WorldUtils.h"
#include "standins/backend/chat/ChatRooms.h"
#include "standins/backend/Routes.h"
#include "standins/backend/routes/Alliances.h"
#include "standins/backend/routes/Bookmarks.h"
#include "standins/backend/routes/Marches.h"
#include "standins/backend/routes/PlayerTexts.h"

namespace standins {
namespace {

using engine::Json;
using Hux::Dot;

// Last step of both share routes. The member needs an alliance and must not be banned from its
// chat. CountMessage comes after these checks, so a share that they refuse is not counted. If it
// returns false, nothing is posted and no refusal is added here.
void PostShare(Call& call, std::string_view event, Json data) {
  const Json alliance = AllianceOf(call, call.Uid());
  if (alliance.IsNull()) return call.Refuse();
  if (ChatRooms::IsBanned(call, call.Uid(), "private")) return call.Refuse("ID_CHAT_ERR_BANNED");
  if (!call.Get<ChatRooms>().CountMessage(call)) return;
  data.Set("sender", std::to_string(call.Uid()));
  call.Get<ChatRooms>().Report(call, Aid(alliance), call.Uid(), event, data);
}

// Returns the name of whatever is at that position, or an empty one on open ground. The name in the request is not
// trusted.
std::string DisplayNameAt(const World& world, HexPos hex) {
  // An entity on the hex hides any map object below it, so the continent is only asked when no
  // entity is found.
  if (const auto entity = WorldShared::WorldUtils::GetPrioritizedEntityAtHex(world.Context(), hex)) {
    using enum WorldShared::EntityType;
    // The `configId` of a control point is used as the id of another entity, and that one's
    // `configId` then selects the row. If that entity is not found, `site` and `row` stay null and
    // the fallback name is returned.
    const auto site = entity->type == ControlPoint ? world.FindEntity(entity->configId) : entity;
    const SSConfig* row = site ? WorldRulesFacade::Instance().GetSSConfig(site->configId) : nullptr;
    if (entity->type == AllianceHome) return "ID_ALLIANCE_HOME";
    if (entity->type == SacredSite || entity->type == ControlPoint) {
      return row && !row->name.empty() ? row->name : "ID_SS_NAME_CLOSED";
    }
    const std::string& tag = entity->allianceTag;
    // With the tag "ABC" and the player name "Nova" this gives "[ABC]Nova".
    return tag.empty() ? entity->playerName : fmt::format("[{}]{}", tag, entity->playerName);
  }
  const auto object = world.Context().continent().GetObjectAt(hex);
  if (!object) return "";
  const WorldRulesFacade& rows = WorldRulesFacade::Instance();
  // The commander is tried first, so an object that matches both kinds of row is named after its
  // commander.
  if (const auto* commander = rows.GetCommanderConfig(object->commanderId)) return commander->FlavorName();
  const auto* harvest = rows.GetWorldHarvestableConfig(object->configId);
  return harvest ? harvest->FlavorName() : "";
}

void ShareHex(Call& call) {
  const HexPos pos = ReadHexPos(call.data, "posq", "posr");
  if (!WorldShared::ContinentUtils::IsValidPos(World::Of(call).Context(), pos)) return call.Refuse();
  const std::string mark = CleanMarkName(call, Dot::String("ownerName", call.data));
  // The requested name is only used if IsMarked confirms it for this very position. Otherwise, and
  // for an empty name, DisplayNameAt finds one.
  const bool isMarked = !mark.empty() && IsMarked(call, pos, mark);
  const Json hex = Json::Table({{"q", std::to_string(pos.q)}, {"r", std::to_string(pos.r)}});
  PostShare(call, "alliance-shareHex",
            Json::Table({{"hexPos", hex},
                         {"type", ""},  // empty, because clients would show it in English to everybody
                         {"ownerName", isMarked ? mark : DisplayNameAt(World::Of(call), pos)}}));
}

void ShareBattle(Call& call) {
  constexpr std::int64_t kMaxRecord = 2000, kMaxText = 500, kMaxVersion = 50;
  const std::string battle = Dot::String("blob", call.data);
  const std::string text = EscapePlayerText(Dot::String("cd", call.data), kMaxLines);
  const std::string version = Dot::String("v", call.data);
  // The record and the version need at least one character. The text only has an upper limit and
  // is measured after it has been escaped and cut to its lines. One bad field refuses the whole
  // share.
  if (!IsValidLine(battle, 1, kMaxRecord) || TypedLength(text) > kMaxText || !IsValidLine(version, 1, kMaxVersion)) {
    return call.Refuse();
  }
  PostShare(call, "alliance-shareCombat", Json::Table({{"blob", battle}, {"cd", text}, {"v", version}}));
}

const Routes routes({{"POST /world/allianceShareHex/*", ShareHex}, {"POST /world/allianceShareCombat", ShareBattle}});

}  // namespace
}  // namespace standins
