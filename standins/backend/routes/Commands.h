#pragma once

#include <cstdint>
#include <string_view>
#include <utility>
#include <vector>

#include "client/rules/data/GameData.h"
#include "client/rules/data/RedeemerObject.h"
#include "standins/backend/Call.h"
#include "standins/backend/routes/Facts.h"
#include "standins/backend/World.h"

namespace standins {

// What the handlers of the player's commands have in common.

// The command, which is answered with it. Null after a refusal, as it is not the player's own.
engine::Json ReadCommand(Call& call);

// When he gave it, by his clock, in milliseconds. Both sides reckon from this moment, so a late request changes
// nothing; but nobody lives long ago, or ahead of the others.
std::int64_t MomentOf(const Call& call, const engine::Json& command);
constexpr std::int64_t kLatest = 60'000, kClocksDiffer = 10'000;

// Items, currencies and tokens of the player. His client hears what he has left; of other kinds nothing is kept.
std::int64_t CountGoods(const Call& call, std::string_view id);
// All of it or nothing: false when he cannot. With `buyMissing` he pays what he lacks in "hc", where that is for sale.
bool Pay(Call& call, const std::vector<RedeemerObject>& costs, bool buyMissing = false);
// A price in "hc" that the backend has counted itself. False also when his client has shown him a lower one.
bool PayPrice(Call& call, std::int32_t price, std::int64_t expected);
void Give(Call& call, const std::vector<RedeemerObject>& goods);
void TakeBack(Call& call, const std::vector<RedeemerObject>& goods);  // as far as the player still has them
// Those that a file lists, such as "inv:sc:50". In place of what only the other side uses, the player gets his own.
std::vector<RedeemerObject> GoodsFor(Call& call, const engine::Json& lines);
std::vector<RedeemerObject> GoodsFor(Call& call, std::vector<RedeemerObject> goods);  // the same for a row's
// The item that a command uses up: one that he has, or where it `needsBuy`, one that he buys for that.
bool PayForItem(Call& call, const engine::Json& command);

// While this lives, the call is that of another player, or of nobody where he is null.
class ActingFor {
 public:
  ActingFor(Call& call, engine::Json player) : call_(call), before_(std::exchange(call.player, std::move(player))) {}
  ~ActingFor() { call_.player = before_; }
  ActingFor(const ActingFor&) = delete;

 private:
  Call& call_;
  const engine::Json before_;
};

// A route for a command, whose effect follows the rules of the player's world.
template <void (*effect)(Call&, const engine::Json&)>
void DoCommand(Call& call) {
  const engine::Json command = ReadCommand(call);
  const GameData::Use rules(World::Of(call).Rules());
  if (!command.IsNull()) effect(call, command);
}

}  // namespace standins
