/*
 * Turns the backend's JSON for the daily login board into plain values. The status constructor
 * reads everything in one pass: the board takes its cells from ReadRewardGrid, and both lists of
 * claims are then checked against that board's size. Tiles and claims that fail their checks are
 * left out without an error.
 */
#include "client/sdk/rewards/LoginRewardsStatus.h"

#include <fmt/ranges.h>

#include "client/core/data/Dot.h"
#include "client/sdk/rewards/RewardGrid.h"
#include "engine/core/Enum.h"

namespace Hux::Zentro {

LoginRewardsState::LoginRewardsState(const engine::Json& table)
    : Consecutive(Dot::Integer("consecutive", table)), Nonconsecutive(Dot::Integer("nonconsecutive", table)) {}

LoginRewardsTile::LoginRewardsTile(std::int32_t x, std::int32_t y, const engine::Json& cell)
    : X(x),
      Y(y),
      Type(Dot::Enum<TileType>("type", cell)),
      Data(Dot::String("data", cell)),
      Prizes(ReadPrizes(cell["prizes"])) {}

std::string LoginRewardsTile::ToString() const {
  std::vector<std::string> prizes;
  for (const RedeemerItem& prize : Prizes) prizes.push_back(prize.ToString());
  // The raw data is shown only for a tile without prizes.
  return fmt::format("({},{}) : {} -> {}", X, Y, engine::EnumName(Type),
                     prizes.empty() ? Data : fmt::format("{}", fmt::join(prizes, ",")));
}

LoginRewardsBoard::LoginRewardsBoard(const engine::Json& table)
    : MaxRows(Dot::Integer("rows", table)), MaxColumns(Dot::Integer("columns", table)) {
  // Visits just the cells that were sent, so a huge "rows" value costs nothing by itself.
  for (const auto& [row, column, cell] : ReadRewardGrid(table)) {
    if (LoginRewardsTile tile(row, column, cell); tile.IsValid()) Tiles.push_back(std::move(tile));
  }
}

LoginRewardsTileClaim::LoginRewardsTileClaim(const engine::Json& table)
    : X(Dot::Integer("x", table)), Y(Dot::Integer("y", table)), Prizes(ReadPrizes(table["prizes"])) {}

std::string LoginRewardsTileClaim::ToString() const { return fmt::format("({},{})", X, Y); }

static LoginRewardsStatus::Claims ReadClaims(const engine::Json& list, const LoginRewardsBoard& board) {
  LoginRewardsStatus::Claims claims;
  for (const engine::Json& each : list.Items()) {
    // A claim needs a place on the board: with 3 columns, y = 8 is dropped. The table check keeps
    // a stray number or text from being read as a claim.
    if (LoginRewardsTileClaim claim(each); each.IsTable() && claim.IsValid(board)) claims.push_back(std::move(claim));
  }
  return claims;
}

// Members are initialized in the order of their declaration, so Board must stay declared before
// NewlyClaimed and Claimed, which are checked against it.
LoginRewardsStatus::LoginRewardsStatus(const engine::Json& data)
    : Current(data["login"]),
      Old(data["old"]),
      Offset(data["offset"]),
      ChasePrizes(ReadPrizes(data["chase"])),
      IsChasePrizeNewlyClaimed(Dot::Bool("chasenewlyclaimed", data)),
      IsChasePrizeClaimed(Dot::Bool("chaseclaimed", data)),
      Board(data["source"]),
      NewlyClaimed(ReadClaims(data["newlyclaimed"], Board)),
      Claimed(ReadClaims(data["claimed"], Board)),
      IsNew(Dot::Bool("isnew", data)),
      IsEnabled(data.IsTable()) {}

}  // namespace Hux::Zentro
