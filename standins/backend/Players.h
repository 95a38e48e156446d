#pragma once

#include <cstdint>
#include <string>
#include <string_view>
#include <vector>

#include "engine/assets/FileSet.h"
#include "standins/backend/State.h"

namespace standins {

// The players in the backend's state. "player-1001" is a tree in the format that the client reads:
//
//   user       the player as others see them, with the "uid"
//   auth       the identities for signing in, by authenticator
//   account    the player's part of the reply to "/account/data"
//   world      the player's part of the reply to "/world/data"
//
// A player who "hasLeft" remains, but nobody can sign in as that player, and the name is free for others.
class Players {
 public:
  Players(State& state, const engine::FileSet& package, const std::string& town, std::int64_t nowMS)
      : state_(state), package_(package), town_(town), nowMS_(nowMS) {}

  static constexpr std::int64_t kFirstUid = 1001;  // lower uids belong to computer players
  static std::string PartNameOf(std::int64_t uid);

  std::vector<engine::Json> All() const;
  std::vector<engine::Json> AllActive() const;  // without players who have left
  engine::Json Find(std::int64_t uid) const;    // null if there is no such player
  // Returns the player whom the person with this identity has chosen last; null if there is none.
  engine::Json FindByIdentity(std::string_view authenticator, std::string_view id) const;
  engine::Json FindBySession(std::string_view token) const;  // null if no player has this session

  // Returns all players who share an identity with this one, because they are accounts of the same person.
  std::vector<engine::Json> Accounts(const engine::Json& player) const;

  engine::Json Create(std::string_view authenticator, std::string_view id);
  engine::Json CreateIn(std::string_view town, engine::Json identities);
  engine::Json ReadTown(std::string_view town, std::int64_t uid) const;  // returns the initial data of a new player
  void ChooseForLogin(engine::Json player) const;                        // makes later sign-ins choose this player
  std::string BeginSession(engine::Json player) const;  // ends the previous session, and returns the new token
  void EndSession(engine::Json player) const;

  // Returns the pushes that the client has not acknowledged yet, in order: {"id", "component", "message", "payload"}.
  std::vector<engine::Json> Pushes(std::int64_t uid) const;
  // Saves a push until the client acknowledges it. Returns false if the player has no session, because the next session
  // starts with current data. Ends the session if thousands of pushes are waiting, or if the player is disconnected and
  // a push has waited for an hour. Time counts by the backend's clock, so that hour can also pass while it catches up
  // after a restart.
  bool AddPush(engine::Json player, const engine::Json& push, bool isConnected) const;
  void Acknowledge(std::int64_t uid, std::string_view push) const;

 private:
  State& state_;
  const engine::FileSet& package_;
  const std::string& town_;  // name of the town that new players get
  std::int64_t nowMS_;
};

std::int64_t Uid(const engine::Json& player);
// Whether the uid belongs to a player who can sign in, rather than to a computer player or to nobody.
inline bool IsHumanPlayer(std::int64_t uid) { return uid >= Players::kFirstUid; }

// Converts the id of a player or alliance to its key in a table, such as "1001", and back. IdOf returns 0 if the key is
// not a number.
std::string KeyOf(std::int64_t id);
std::int64_t IdOf(std::string_view key);

// Returns the table at a dotted path. Creates it if it is missing, because players may be older than a feature.
engine::Json FindOrAddTable(engine::Json tree, std::string_view path);
// Returns the list of that name in a table. Creates it if it is missing.
engine::Json FindOrAddList(engine::Json table, std::string_view name);

// Reads a table that ships with the game, such as "text/standins/buffs.json". Throws if it is invalid.
engine::Json ReadTable(const engine::FileSet& package, const std::string& file);

}  // namespace standins
