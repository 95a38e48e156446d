// Places on the map that players have marked, for themselves or for their alliance.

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
#include "standins/backend/routes/Wording.h"

namespace standins {
namespace {

using engine::Json;
using Hux::Dot;

const ClientConfig::BookmarkConfig& Config() {
  return BalanceDataFacade::Instance().Section(&BalanceData::client_config).BookmarkConfig;
}

std::string MarksPart(std::int64_t owner) { return fmt::format("marks-{}", owner); }

// Returns the marks of the player or of their alliance, by id. Refuses the call and returns null if the player has no
// right to them.
Json MarksOf(Call& call, bool toChange) {
  const std::int64_t owner = Dot::Long("uid", call.data);
  const std::int64_t uid = call.Uid();
  const Json alliance = AllianceOf(call, uid);
  const bool isOwn = owner == uid;
  const bool isShared = !alliance.IsNull() && owner == Aid(alliance);
  const bool mayChange = isOwn || HasRight(call, uid, "officers_chat");
  if ((!isOwn && !isShared) || (toChange && !mayChange)) {
    call.Refuse("no_right");
    return Json();
  }
  return TableAt(call.world[MarksPart(owner)], "marks");
}

void NotifyOthers(Call& call, const char* message, const Json& payload) {
  if (Dot::Long("uid", call.data) != call.Uid()) {
    NotifyMembers(call, AllianceOf(call, call.Uid()), message, payload);
  }
}

void ShowMarks(Call& call) {
  const Json marks = MarksOf(call, false);
  call.result = Json::List();
  for (const auto& [guid, mark] : marks.Members()) call.result.Append(mark);
}

void AddMark(Call& call) {
  constexpr std::size_t kMost = 100;
  constexpr std::int64_t kMaximum = 200;
  Json marks = MarksOf(call, true);
  if (marks.IsNull()) return;
  const HexPos hex = PlaceIn(call.data, "q", "r");
  const std::string name = NameOfMark(call, Dot::String("name", call.data));
  const int id = Dot::Integer("id", call.data);
  if (marks.Size() >= kMost || LengthOf(name) > kMaximum || !Config().GetById(id) ||
      !WorldShared::ContinentUtils::IsValidPos(World::Of(call).Context(), hex)) {
    return call.Refuse();
  }
  const std::string guid = fmt::format("M{}", call.world.NewId());
  const Json mark = Json::Table({{"guid", guid}, {"id", id}, {"name", name}, {"q", hex.q}, {"r", hex.r}});
  marks.Set(guid, mark);
  NotifyOthers(call, "bookmark-added", mark);
  call.result = guid;
}

void RemoveMark(Call& call) {
  Json marks = MarksOf(call, true);
  const std::string guid = Dot::String("guid", call.data);
  if (marks.IsNull()) return;
  if (!marks.Has(guid)) return call.Refuse();
  marks.Remove(guid);
  NotifyOthers(call, "bookmark-deleted", guid);
}

const Routes routes({{"POST /bookmarks/fetch", ShowMarks},
                     {"POST /bookmarks/create", AddMark},
                     {"POST /bookmarks/delete", RemoveMark}});

}  // namespace

std::string NameOfMark(Call& call, std::string_view text) {
  const auto isUsual = [&](const ClientConfig::BookmarkSet* set) {
    return engine::Contains(set->Categories, text, &ClientConfig::Bookmark::Loca);
  };
  const bool isOfGround =
      text == "ID_ALLIANCE_HOME" || (text.starts_with("ID_BIOME_NAME_") && IsTextId(call, std::string(text)));
  const bool isOwnWord =
      !isOfGround && std::ranges::none_of(std::array{&Config().Personal, &Config().Alliance, &Config().AvE}, isUsual);
  return isOwnWord ? AsWritten(text) : std::string(text);
}

bool IsMarked(Call& call, HexPos hex, const std::string& name) {
  const std::int64_t uid = call.Uid();
  return std::ranges::any_of(std::array{uid, Aid(AllianceOf(call, uid))}, [&](std::int64_t owner) {
    return std::ranges::any_of(call.world[MarksPart(owner)]["marks"].Members(), [&](const Json::Member& mark) {
      return PlaceIn(mark.value, "q", "r") == hex && mark.value["name"].Text() == name;
    });
  });
}

}  // namespace standins
