#pragma once

#include <utility>
#include <vector>

#include "client/rules/data/GameData.h"
#include "client/rules/data/RedeemerObject.h"
#include "standins/backend/Call.h"
#include "standins/backend/World.h"

namespace standins {

// What the handlers of the player's commands have in common.

// The command, which is answered with it. Null after a refusal, as it is not the player's own.
engine::Json ReadCommand(Call& call);

// Items and currencies of the player. His client hears what he has left; of other kinds the backend keeps nothing.
// False when he cannot pay all. With `buyMissing` he pays what he lacks of items in "hc".
bool Pay(Call& call, const std::vector<RedeemerObject>& costs, bool buyMissing = false);
void Give(Call& call, const std::vector<RedeemerObject>& goods);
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

// Whether he has a building of that type at that level. Without a type none is asked for.
bool HasBuilding(const Call& call, std::string_view type, std::int32_t level);

// A route for a command, whose effect follows the rules of the player's world.
template <void (*effect)(Call&, const engine::Json&)>
void DoCommand(Call& call) {
  const engine::Json command = ReadCommand(call);
  const GameData::Use rules(World::Of(call).Rules());
  if (!command.IsNull()) effect(call, command);
}

}  // namespace standins
