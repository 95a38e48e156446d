#pragma once

#include <cstdint>
#include <string>
#include <string_view>
#include <vector>

#include "engine/assets/FileSet.h"
#include "standins/backend/State.h"

namespace standins {

// The players among what the backend keeps. "player-1001" is a tree in the shapes that the client reads:
//
//   user       the player as others see him, with his "uid"
//   auth       the identities that he signs in with, by authenticator
//   account    his part of the reply to "/account/data"
//   world      his part of the reply to "/world/data"
//
// One who "hasLeft" stays, but nobody signs in as him.
class Players {
 public:
  Players(State& state, const engine::FileSet& package, const std::string& town, std::int64_t nowMS)
      : state_(state), package_(package), town_(town), nowMS_(nowMS) {}

  static constexpr std::int64_t kFirstUid = 1001;  // who is below it never signs in
  static std::string NameOf(std::int64_t uid);

  std::vector<engine::Json> All() const;
  // These are null when there is no such player.
  engine::Json Find(std::int64_t uid) const;
  engine::Json FindByIdentity(std::string_view authenticator, std::string_view id) const;  // the one chosen last
  engine::Json FindBySession(std::string_view token) const;

  // The accounts of the person whose player this is: those that share an identity with him.
  std::vector<engine::Json> Accounts(const engine::Json& player) const;

  engine::Json Create(std::string_view authenticator, std::string_view id);
  engine::Json CreateIn(std::string_view town, engine::Json identities);
  engine::Json ReadTown(std::string_view town, std::int64_t uid) const;  // with which that player begins
  void Choose(engine::Json player) const;               // among those of one identity
  std::string BeginSession(engine::Json player) const;  // ends the one before, and returns the token
  void EndSession(engine::Json player) const;

  // What the client of a session has not acknowledged, in order: {"id", "component", "message", "payload"}.
  std::vector<engine::Json> Pushes(std::int64_t uid) const;
  // False when nobody waits for it: without a session, the next one begins with all that pushes tell of. It ends for who
  // has not heard for an hour, also while the backend makes up for the time in which it did not run, and for who is there
  // and acknowledges none of thousands.
  bool AddPush(engine::Json player, const engine::Json& push, bool isThere) const;
  void Acknowledge(std::int64_t uid, std::string_view push) const;

 private:
  State& state_;
  const engine::FileSet& package_;
  const std::string& town_;  // of new players
  std::int64_t nowMS_;
};

std::int64_t Uid(const engine::Json& player);

// The table there, by dotted path, which is made where it is missing: a player may be older than what he can own.
engine::Json Branch(engine::Json tree, std::string_view path);

// A table that ships with the game: "text/standins/buffs.json". Throws where that is none.
engine::Json ReadTable(const engine::FileSet& package, const std::string& file);

}  // namespace standins
