#pragma once

#include <cstdint>
#include <string>
#include <vector>

#include "client/sdk/goods/RedeemerItem.h"

// The board of daily login rewards, as the backend describes it.
namespace Hux::Zentro {

// How often the player has logged in.
struct LoginRewardsState {
  std::int32_t Consecutive = 0, Nonconsecutive = 0;

  LoginRewardsState() = default;
  explicit LoginRewardsState(const engine::Json& table);
};

struct LoginRewardsTile {
  enum class TileType { Empty = 0, Prize = 1, Mystery = 2, Advance = 3 };

  std::int32_t X = 0, Y = 0;  // row and column
  TileType Type = TileType::Empty;
  std::string Data;
  std::vector<RedeemerItem> Prizes;

  LoginRewardsTile(std::int32_t x, std::int32_t y, const engine::Json& cell);
  bool IsValid() const { return Type != TileType::Empty; }
  std::string ToString() const;
};

struct LoginRewardsBoard {
  std::int32_t MaxRows = 0, MaxColumns = 0;
  std::vector<LoginRewardsTile> Tiles;  // row by row, without empty ones

  LoginRewardsBoard() = default;
  explicit LoginRewardsBoard(const engine::Json& table);
};

// A tile that the player has claimed, with its rewards.
struct LoginRewardsTileClaim {
  std::int32_t X = 0, Y = 0;
  std::vector<RedeemerItem> Prizes;

  LoginRewardsTileClaim() = default;
  explicit LoginRewardsTileClaim(const engine::Json& table);
  bool IsValid(const LoginRewardsBoard& board) const {
    return X >= 0 && X < board.MaxRows && Y >= 0 && Y < board.MaxColumns;
  }
  std::string ToString() const;
};

struct LoginRewardsStatus {
  using Claims = std::vector<LoginRewardsTileClaim>;

  LoginRewardsState Current, Old, Offset;  // Old: before the latest login
  std::vector<RedeemerItem> ChasePrizes;
  bool IsChasePrizeNewlyClaimed = false, IsChasePrizeClaimed = false;
  LoginRewardsBoard Board;
  Claims NewlyClaimed, Claimed;  // NewlyClaimed: not yet seen by the player
  bool IsNew = false;
  bool IsEnabled = false;  // whether the backend has sent a board

  LoginRewardsStatus() = default;
  explicit LoginRewardsStatus(const engine::Json& data);
  void SetChasePrizeClaimed() { IsChasePrizeNewlyClaimed = false; }  // call this once the player has seen it
};

}  // namespace Hux::Zentro
