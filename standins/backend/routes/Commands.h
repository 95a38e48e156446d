#pragma once

#include <cstdint>
#include <string_view>
#include <utility>
#include <vector>

#include "client/rules/data/RedeemerObject.h"
#include "standins/backend/Call.h"
#include "standins/backend/routes/Facts.h"

namespace standins {

// What the handlers of the player's commands have in common.

// Returns the command of the call, and adds its entry to the reply. If the command is another player's, refuses the
// call and returns null.
engine::Json ReadCommand(Call& call);

// Returns when the player gave the command, by the client's clock, in milliseconds. Client and backend both calculate
// from this time, so that a slow request changes nothing. Limited to `kMaxCommandDelayMS` ago and
// `kMaxClockDifferenceMS` ahead.
std::int64_t CommandTimeMS(const Call& call, const engine::Json& command);
constexpr std::int64_t kMaxCommandDelayMS = 60'000, kMaxClockDifferenceMS = 10'000;

// Items, currencies and tokens of the player. The client gets each new balance. Goods of other types are not stored.
std::int64_t CountGoods(const Call& call, std::string_view id);
engine::Json BalancesData(const Call& call);  // the player's currencies, as a login sends them
// Takes all costs, or returns false and takes nothing. With `buyMissing`, the player pays for missing goods in "hc", if
// they are for sale.
bool Pay(Call& call, const std::vector<RedeemerObject>& costs, bool buyMissing = false);
// Takes a price in "hc" that the backend has calculated. Also returns false if the client showed a lower one.
bool PayHardCurrency(Call& call, std::int32_t price, std::int64_t shownPrice);
void Give(Call& call, const std::vector<RedeemerObject>& goods);
void TakeBack(Call& call, const std::vector<RedeemerObject>& goods);  // takes only what the player still has
// Reads goods from a file, such as "inv:sc:50". With a call, replaces goods that only the other side uses with their
// counterparts for the player's side.
std::vector<RedeemerObject> ReadGoods(const engine::Json& lines);
std::vector<RedeemerObject> ReadGoods(Call& call, const engine::Json& lines);
// Replaces goods that only the other side uses, like `ReadGoods`.
std::vector<RedeemerObject> GoodsForSide(Call& call, std::vector<RedeemerObject> goods);
// Takes the item that a command uses or, if the command has `needsBuy`, its price.
bool PayForItem(Call& call, const engine::Json& command);

// While this exists, the call acts for another player, or for nobody if `player` is null.
class ActingFor {
 public:
  ActingFor(Call& call, engine::Json player)
      : call_(call), previousPlayer_(std::exchange(call.player, std::move(player))) {}
  ~ActingFor() { call_.player = previousPlayer_; }
  ActingFor(const ActingFor&) = delete;

 private:
  Call& call_;
  const engine::Json previousPlayer_;
};

// Handles a command of the player.
template <void (*effect)(Call&, const engine::Json&)>
void DoCommand(Call& call) {
  const engine::Json command = ReadCommand(call);
  if (!command.IsNull()) effect(call, command);
}

}  // namespace standins
