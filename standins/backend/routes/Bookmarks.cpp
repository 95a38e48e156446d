// Places on the map that players have marked, for themselves or for their alliance.

#include <fmt/format.h>

#include <algorithm>

#include "client/core/data/Dot.h"
#include "client/rules/world/ContinentUtils.h"
#include "engine/core/Text.h"
#include "standins/backend/Routes.h"
#include "standins/backend/routes/Alliances.h"
#include "standins/backend/routes/Marches.h"
#include "standins/backend/routes/People.h"

namespace standins {
namespace {

using engine::Json;
using Hux::Dot;

// Of the player or of his alliance, by their ids. Null after a refusal.
Json MarksOf(Call& call, bool toChange) {
  const std::int64_t owner = Dot::Long("uid", call.data), uid = Uid(call.player);
  const Json alliance = AllianceOf(call, uid);
  const bool isOwn = owner == uid, isShared = !alliance.IsNull() && owner == Aid(alliance);
  const bool mayChange = isOwn || HasRight(call, uid, "officers_chat");
  if ((!isOwn && !isShared) || (toChange && !mayChange)) return call.Refuse("no_right"), Json();
  return Branch(call.world[fmt::format("marks-{}", owner)], "marks");
}

void TellOthers(Call& call, const char* message, const Json& payload) {
  if (Dot::Long("uid", call.data) != Uid(call.player)) {
    TellMembers(call, AllianceOf(call, Uid(call.player)), message, payload);
  }
}

void ShowMarks(Call& call) {
  const Json marks = MarksOf(call, false);
  call.result = Json::List();
  for (const auto& [guid, mark] : marks.Members()) call.result.Append(mark);
}

void AddMark(Call& call) {
  constexpr std::size_t kMost = 100, kLongest = 200;
  Json marks = MarksOf(call, true);
  if (marks.IsNull()) return;
  const HexPos place = PlaceIn(call.data, "q", "r");
  const std::string name(engine::Trim(Dot::String("name", call.data)));
  if (marks.Size() >= kMost || !IsSound(name, 0, kLongest) ||
      !WorldShared::ContinentUtils::IsValidPos(World::Of(call).Context(), place)) {
    return call.Refuse();
  }
  const std::string guid = fmt::format("M{}", call.world.NewNumber());
  const Json mark = Json::Table(
      {{"guid", guid}, {"id", Dot::Integer("id", call.data)}, {"name", name}, {"q", place.q}, {"r", place.r}});
  marks.Set(guid, mark);
  TellOthers(call, "bookmark-added", mark);
  call.result = guid;
}

void RemoveMark(Call& call) {
  Json marks = MarksOf(call, true);
  const std::string guid = Dot::String("guid", call.data);
  if (marks.IsNull()) return;
  if (!marks.Has(guid)) return call.Refuse();
  marks.Remove(guid);
  TellOthers(call, "bookmark-deleted", guid);
}

const Routes routes({{"POST /bookmarks/fetch", ShowMarks},
                     {"POST /bookmarks/create", AddMark},
                     {"POST /bookmarks/delete", RemoveMark}});

}  // namespace
}  // namespace standins
