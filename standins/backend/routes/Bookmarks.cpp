// Positions on the map that players have marked, for themselves or for their alliance.

#include "standins/backend/routes/Bookmarks.h"

#include <fmt/format.h>

#include <algorithm>
#include <array>

#include "client/core/data/Dot.h"
#include "client/rules/data/BalanceDataFacade.h"
#include "client/rules/data/ClientConfig.h"
#include "client/rules/data/GameData.h"
#include "client/rules/world/ContinentUtils.h"
#include "engine/core/Find.h"
#include "standins/backend/Routes.h"
#include "standins/backend/routes/Alliances.h"
#include "standins/backend/routes/Marches.h"
#include "standins/backend/routes/PlayerTexts.h"

namespace standins {
namespace {

using engine::Json;
using Hux::Dot;

const ClientConfig::BookmarkConfig& Config() {
  return BalanceDataFacade::Instance().Section(&BalanceData::client_config).BookmarkConfig;
}

// The owner is a player's uid or an alliance's id. Both use the same form of name, so the callers
// need no separate code for shared marks.
std::string MarksPart(std::int64_t owner) { return fmt::format("marks-{}", owner); }

// Returns the marks of the player or of their alliance, by id. Refuses the call and returns null if the player has no
// right to them.
Json FindMarks(Call& call, bool toChange) {
  // The client names the owner whose marks it wants, so the owner has to be compared with the
  // player and their alliance before anything is read.
  const std::int64_t owner = Dot::Long("uid", call.data);
  const std::int64_t uid = call.Uid();
  const Json alliance = AllianceOf(call, uid);
  const bool isOwn = owner == uid;
  // Without the null check, a player without an alliance could match whatever `Aid` returns for a
  // null record.
  const bool isShared = !alliance.IsNull() && owner == Aid(alliance);
  // The right alone opens nothing, since the condition below also asks whose marks they are. A
  // member without it can read the alliance's marks, but is refused when `toChange` is set.
  const bool mayChange = isOwn || HasRight(call, uid, "officers_chat");
  if ((!isOwn && !isShared) || (toChange && !mayChange)) {
    call.Refuse("no_right");
    return Json();
  }
  // Adds a missing table, so that null tells the callers of a refusal and not of an owner without
  // marks.
  return FindOrAddTable(call.state[MarksPart(owner)], "marks");
}

void NotifyOthers(Call& call, const char* message, const Json& payload) {
  // Relies on `FindMarks` having accepted the owner: one that is not the player must then be their
  // alliance. Changes to a player's own marks concern nobody else.
  if (Dot::Long("uid", call.data) != call.Uid()) {
    NotifyMembers(call, AllianceOf(call, call.Uid()), message, payload);
  }
}

void SendMarks(Call& call) {
  const Json marks = FindMarks(call, /*toChange=*/false);
  call.result = Json::List();
  // The keys can be dropped because each mark holds its own `guid`.
  for (const auto& [guid, mark] : marks.Members()) call.result.Append(mark);
}

void AddMark(Call& call) {
  constexpr std::size_t kMaxBookmarks = 100;
  constexpr std::int64_t kMaxBookmarkNameLength = 200;
  Json marks = FindMarks(call, /*toChange=*/true);
  if (marks.IsNull()) return;
  const HexPos hex = ReadHexPos(call.data, "q", "r");
  const std::string name = CleanMarkName(call, Dot::String("name", call.data));
  const int id = Dot::Integer("id", call.data);
  // All checks come before the new id and the change, so a refused call leaves the marks as they
  // were. With 100 marks in the table, the next one is refused.
  if (marks.Size() >= kMaxBookmarks || TypedLength(name) > kMaxBookmarkNameLength || !Config().GetById(id) ||
      !WorldShared::ContinentUtils::IsValidPos(World::Of(call).Context(), hex)) {
    return call.Refuse();
  }
  const std::string guid = fmt::format("M{}", call.state.NewId());
  const Json mark = Json::Table({{"guid", guid}, {"id", id}, {"name", name}, {"q", hex.q}, {"r", hex.r}});
  marks.Set(guid, mark);
  NotifyOthers(call, "bookmark-added", mark);
  call.result = guid;
}

void RemoveMark(Call& call) {
  Json marks = FindMarks(call, /*toChange=*/true);
  const std::string guid = Dot::String("guid", call.data);
  // `FindMarks` has already refused the call with its reason, so this returns without a second
  // refusal.
  if (marks.IsNull()) return;
  // An unknown id is refused here, before the alliance is told of a deletion that did not happen.
  if (!marks.Has(guid)) return call.Refuse();
  marks.Remove(guid);
  NotifyOthers(call, "bookmark-deleted", guid);
}

const Routes routes({{"POST /bookmarks/fetch", SendMarks},
                     {"POST /bookmarks/create", AddMark},
                     {"POST /bookmarks/delete", RemoveMark}});

}  // namespace

std::string CleanMarkName(Call& call, std::string_view text) {
  const auto isUsual = [&](const ClientConfig::BookmarkSet* set) {
    return engine::Contains(set->Categories, text, &ClientConfig::Bookmark::Loca);
  };
  // The prefix is not enough: a name that starts with "ID_BIOME_NAME_" but is no known text id is
  // escaped like other typed text, unless the configuration suggests it.
  const bool isPlaceName =
      text == "ID_ALLIANCE_HOME" || (text.starts_with("ID_BIOME_NAME_") && IsTextId(call, std::string(text)));
  const bool isOwnName =
      !isPlaceName && std::ranges::none_of(std::array{&Config().Personal, &Config().Alliance, &Config().AvE}, isUsual);
  return isOwnName ? EscapePlayerText(text) : std::string(text);
}

// `AddMark` stores names as `CleanMarkName` returns them, so `name` has to be in that form to
// match.
bool IsMarked(Call& call, HexPos hex, const std::string& name) {
  const std::int64_t uid = call.Uid();
  return std::ranges::any_of(std::array{uid, Aid(AllianceOf(call, uid))}, [&](std::int64_t owner) {
    return std::ranges::any_of(call.state[MarksPart(owner)]["marks"].Members(), [&](const Json::Member& mark) {
      return ReadHexPos(mark.value, "q", "r") == hex && mark.value["name"].Text() == name;
    });
  });
}

}  // namespace standins
