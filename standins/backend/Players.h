#pragma once

#include <cstdint>
#include <filesystem>
#include <map>
#include <string>
#include <string_view>
#include <vector>

#include "engine/core/Json.h"

namespace standins {

// The state of all players, each a tree in the shapes that the client reads:
//
//   user       the player as others see him, with his "uid"
//   auth       the identities that he signs in with, by authenticator
//   account    his part of the reply to "/account/data"
//   world      his part of the reply to "/world/data"
//   pushes     what the client has not acknowledged
//   answered   the last request that changed anything, so that it does not act twice
//
// A tree is changed in place, and Save keeps it.
class Players {
 public:
  explicit Players(std::filesystem::path folder);  // empty: nothing is kept
  const std::vector<engine::Json>& All() const { return players_; }

  // These are null when there is no such player.
  engine::Json Find(std::int64_t uid) const;
  engine::Json FindByIdentity(std::string_view authenticator, std::string_view id) const;  // the one chosen last
  engine::Json FindBySession(std::string_view token) const;

  engine::Json Create(std::string_view authenticator, std::string_view id);
  void Choose(engine::Json player) const;               // among those of one identity
  std::string BeginSession(engine::Json player) const;  // ends the one before, and returns the token
  bool HasChanged(const engine::Json& player) const;    // since it was saved. False where nothing is kept
  void Save(const engine::Json& player);                // whole or not at all

 private:
  std::filesystem::path FileOf(const engine::Json& player) const;

  const std::filesystem::path folder_;
  std::vector<engine::Json> players_;
  std::map<std::int64_t, std::string> saved_;  // by uid, the text that its file has
};

}  // namespace standins
