// Rankings of all players, including computer players, and of all alliances.

#include <fmt/format.h>

#include <algorithm>
#include <vector>

#include "client/core/data/Dot.h"
#include "standins/backend/Routes.h"
#include "standins/backend/routes/Alliances.h"
#include "standins/backend/routes/ComputerPlayers.h"
#include "standins/backend/routes/Stats.h"

namespace standins {
namespace {

using engine::Json;
using Hux::Dot;

// Login data names the boards and the address under which their files are found. A request for the
// file of a rank or score is answered with a name made of the board and the current minute, and a
// request for that name returns the ranks. The board's name is thus passed along inside the path
// from step to step. No ranks are kept between calls: each download computes them from the current
// state.
constexpr std::string_view kPlayers = "players", kAlliances = "alliances";
constexpr std::int64_t kRefreshIntervalSeconds = 60;

Json RowOfPlayer(Call& call, std::int64_t uid) {
  const Json alliance = AllianceOf(call, uid);
  return Json::Table({{"n", NameOf(call, uid)},
                      {"t", alliance["tag"]},
                      {"u", uid},
                      {"a", alliance.IsNull() ? 0 : Aid(alliance)},
                      {"s", StatsOf(call, uid)["pcs"]}});
}

// Sums the `pcs` of the members at the time of the call: members with 300 and 200 give 500, and an
// alliance without members gets 0.
Json RowOfAlliance(Call& call, std::int64_t aid) {
  const Json alliance = FindAlliance(call, aid);
  std::int64_t score = 0;
  for (const std::int64_t uid : MembersOf(call, aid)) score += StatsOf(call, uid)["pcs"].Integer();
  return Json::Table({{"n", alliance["name"]}, {"t", alliance["tag"]}, {"u", aid}, {"s", score}});
}

// Any name other than "alliances" gives the board of players.
std::vector<Json> RowsOf(Call& call, std::string_view board) {
  std::vector<Json> rows;
  if (board == kAlliances) {
    FindAlliance(call, 0);  // creates the first alliances if there are none yet
    for (const auto& [aid, summary] : call.state["alliances"].Members()) {
      rows.push_back(RowOfAlliance(call, IdOf(aid)));
    }
  } else {
    for (const ComputerPlayer& computerPlayer : call.Get<ComputerPlayers>().all)
      rows.push_back(RowOfPlayer(call, computerPlayer.uid));
    for (const Json& player : call.players.AllActive()) {
      // Computer players already have their rows from the loop above. Humans who have not chosen a
      // side are left out.
      if (IsHumanPlayer(Uid(player)) && !FactionOf(call, Uid(player)).empty()) {
        rows.push_back(RowOfPlayer(call, Uid(player)));
      }
    }
  }
  // Highest score first. Ties keep the order in which the rows were added, so a computer player
  // comes before a human with the same score.
  std::ranges::stable_sort(rows, std::greater(), [](const Json& row) { return row["s"].Integer(); });
  return rows;
}

void SendBoard(Call& call) {
  // "alliances-123.json" gives "alliances". The number is ignored, so an older name also returns
  // the current ranks.
  const std::vector<Json> rows = RowsOf(call, std::string_view(call.pathSuffix).substr(0, call.pathSuffix.find('-')));
  Json ranks = Json::List();
  for (Json row : rows) {
    // The size before appending is the number of rows ahead, so the first gets rank 1. Scores of
    // 500, 300 and 300 get ranks 1, 2 and 3: ties don't share a rank.
    row.Set("r", ranks.Size() + 1);
    ranks.Append(row);
  }
  // The rows are sorted, so the first one has the highest score.
  const std::int64_t maxScore = rows.empty() ? 0 : rows.front()["s"].Integer();
  const std::string text = Json::Table({{"version", 1},
                                        {"_ts", call.Now()},
                                        {"minRank", 1},
                                        {"maxRank", ranks.Size()},
                                        {"minScore", 0},
                                        {"maxScore", maxScore},
                                        {"ranks", ranks}})
                               .ToText();
  const engine::BytesView bytes = engine::AsBytes(text);
  call.file.emplace(bytes.begin(), bytes.end());
}

// One file holds all ranks of a board. Its name changes every minute, because the ranks may have changed.
void SendFileName(Call& call) {
  // Keeps what precedes the slash. The rank or score asked for doesn't matter.
  const std::string board = call.pathSuffix.substr(0, call.pathSuffix.find('/'));
  // Integer division: seconds 120 to 179 all give 2, and 180 gives 3.
  call.result.Set("file", fmt::format("{}-{}.json", board, call.Now() / kRefreshIntervalSeconds));
}

void SendBoards(Call& call) {
  Json boards = Json::List();
  // Both groupings offer the same two boards under the same ids.
  for (const char* grouping : {"Continent", "Global"}) {
    for (const std::string_view kind : {kPlayers, kAlliances}) {
      const bool isOfAlliances = kind == kAlliances;
      boards.Append(Json::Table({{"_id", kind},
                                 {"instanceId", kind},
                                 {"title", isOfAlliances ? "ID_LB_ALLIANCES" : "ID_LB_PLAYERS"},
                                 {"description", isOfAlliances ? "ID_LB_ALLIANCES_INFO" : "ID_LB_PLAYERS_INFO"},
                                 {"category", isOfAlliances ? "AllianceStats" : "UserStats"},
                                 {"stat", "pcs"},
                                 {"aggregateMembers", isOfAlliances},
                                 {"timeframe", "AllTime"},
                                 {"grouping", grouping},
                                 {"staleTime", kRefreshIntervalSeconds}}));
    }
  }
  // The path has to match the route of `SendBoard` below.
  call.result.Set("leaderboardS3", Json::Table({{"s3Bucket", call.url + "/open/boards"}, {"leaderboards", boards}}));
}

const Routes routes({{"DATA leaderboardS3", SendBoards},
                     {"GET /leaderboardss3/file-for-rank/*", SendFileName},
                     {"GET /leaderboardss3/file-for-score/*", SendFileName},
                     {"GET /open/boards/*", SendBoard, Routes::Anybody}});

}  // namespace
}  // namespace standins
