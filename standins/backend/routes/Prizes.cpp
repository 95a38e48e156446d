// Prizes that the player can claim, either one by one or all of a box together. The boxes are below "prizes" in
// text/standins/store.json. There are none yet, because no screen of the client shows them.

#include <fmt/format.h>

#include <string>

#include "client/core/data/Dot.h"
#include "engine/core/Class.h"
#include "standins/backend/Routes.h"
#include "standins/backend/routes/Commands.h"
#include "standins/backend/routes/StoreConfig.h"

namespace standins {
namespace {

using engine::Json;
using Hux::Dot;

// Returns the player's record of each box by name: when they got it, and when they claimed its pieces.
Json FindOrAddPrizeRecords(Call& call, const Json& config) {
  Json records = FindOrAddTable(call.player, "prizes");
  for (const auto& [name, box] : config.Members()) {
    // A record is made the first time a box is seen, so `ts` is the time of the player's first
    // request after the box appeared in the settings. Later requests keep it.
    if (!records.Has(name)) records.Set(name, Json::Table({{"ts", call.Now()}, {"claimed", Json::Table()}}));
  }
  return records;
}

Json PrizeSettings(Call& call) { return call.Get<StoreConfig>().data["prizes"]; }

// Boxes and single pieces share this shape. A `claimed` of -1 stands for a prize that is still
// open.
Json PrizeData(const Json& box, const Json& record, std::string_view id, std::int64_t claimed) {
  return Json::Table({{"_id", id}, {"ts", record["ts"]}, {"claimed", claimed}, {"s", box["s"]}, {"r", box["r"]}});
}

// Claims are stored under the index of the piece as text, so reordering the items of a box in the
// settings would move old claims to other pieces. A piece without an entry gives -1.
std::int64_t ClaimedAt(const Json& record, std::size_t piece) {
  return record["claimed"][std::to_string(piece)].Integer(-1);
}

// The id joins box and index: piece 0 of a box "spring" is "spring-0". ClaimMatching builds the
// same id to compare it with requests, so the two formats must stay equal.
Json PieceData(Call& call, const Json& box, const Json& record, std::string_view name, std::size_t piece) {
  Json prize = PrizeData(box, record, fmt::format("{}-{}", name, piece), ClaimedAt(record, piece));
  prize.Set("bid", name);
  prize.Set("item", engine::WriteRecord(ReadGoods(call, Json::List({box["items"][piece]})).front()));
  return prize;
}

// A box counts as claimed once all its pieces are, at the time of the latest claim. Claims at 100
// and 250 give 250, but 100 and an open piece give -1.
void SendPrizes(Call& call) {
  const Json config = PrizeSettings(call);
  const Json records = FindOrAddPrizeRecords(call, config);
  Json prizes = Json::List();
  Json boxes = Json::List();
  for (const auto& [name, box] : config.Members()) {
    std::int64_t lastClaim = 0;
    bool isClaimed = true;
    for (std::size_t piece = 0; piece < box["items"].Size(); ++piece) {
      prizes.Append(PieceData(call, box, records[name], name, piece));
      lastClaim = std::max(lastClaim, ClaimedAt(records[name], piece));
      isClaimed &= ClaimedAt(records[name], piece) > 0;
    }
    Json shownBox = PrizeData(box, records[name], name, isClaimed ? lastClaim : -1);
    shownBox.Set("items", engine::WriteRecord(ReadGoods(call, box["items"])));
    boxes.Append(shownBox);
  }
  call.result.Set("prizes", Json::Table({{"prizes", prizes}, {"boxes", boxes}}));
}

// Gives the player all unclaimed pieces for which `matches` is true. `matches` gets the names of the box and of the
// piece.
void ClaimMatching(Call& call, const auto& matches) {
  const Json config = PrizeSettings(call);
  const Json records = FindOrAddPrizeRecords(call, config);
  Json claimedPrizes = Json::List();
  Json pieces = Json::List();
  Json boxes = Json::List();
  for (const auto& [name, box] : config.Members()) {
    // This is a handle to the stored table and not a copy, so setting a time here changes the
    // player's record, and ClaimedAt sees it at once.
    Json claimed = records[name]["claimed"];
    const std::size_t before = claimed.Size();
    for (std::size_t piece = 0; piece < box["items"].Size(); ++piece) {
      // Pieces with a claim time are skipped before `matches` is asked, so repeating a request
      // gives nothing twice.
      if (ClaimedAt(records[name], piece) > 0 || !matches(name, fmt::format("{}-{}", name, piece))) continue;
      // The time must be set before PieceData runs below, because that reads it back from the
      // record.
      claimed.Set(std::to_string(piece), call.Now());
      Give(call, ReadGoods(call, Json::List({box["items"][piece]})));
      claimedPrizes.Append(PieceData(call, box, records[name], name, piece));
      pieces.Append(Json::Table({{"id", fmt::format("{}-{}", name, piece)}, {"c", call.Now()}}));
    }
    // Reports a box just in the request that finishes it. With 3 pieces and 2 claimed before,
    // claiming the last gives 3 > 2 and 3 == 3. A later request adds nothing, so the first test
    // fails.
    if (claimed.Size() > before && claimed.Size() == box["items"].Size()) {
      boxes.Append(Json::Table({{"id", name}, {"c", call.Now()}}));
    }
  }
  if (pieces.Size() > 0) {
    call.Push("PrizesManager", "update", Json::Table({{"pclaims", pieces}, {"bclaims", boxes}}));
  }
  call.result.Set("claimed", claimedPrizes);
}

bool ContainsId(const Json& ids, std::string_view id) {
  return std::ranges::any_of(ids.Items(), [id](const Json& each) { return each.Text() == id; });
}

// An id that fits no open piece is no error: the reply then has an empty list.
void ClaimOne(Call& call) {
  const std::string id = Dot::String("id", call.data);
  ClaimMatching(call, [&](std::string_view, const std::string& piece) { return piece == id; });
}

void ClaimBox(Call& call) {
  ClaimMatching(call, [&](std::string_view box, const std::string&) { return box == call.pathSuffix; });
}

// Being in either list is enough. A piece that is named by itself and through its box is still
// visited, and given, once.
void ClaimSome(Call& call) {
  ClaimMatching(call, [&](std::string_view box, const std::string& piece) {
    return ContainsId(call.data["boxes"], box) || ContainsId(call.data["prizes"], piece);
  });
}

const Routes routes({{"DATA prizes", SendPrizes},
                     {"POST /prizes/claim", ClaimOne},
                     {"POST /prizes/claimbox/*", ClaimBox},
                     {"POST /prizes/claimall",
                      [](Call& call) {
                        ClaimMatching(call, [](std::string_view, const std::string&) { return true; });
                      }},
                     {"POST /prizes/claimsome", ClaimSome}});

}  // namespace
}  // namespace standins
