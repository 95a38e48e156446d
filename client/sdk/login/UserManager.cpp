/*
 * Turns account tables into one User per id, created at first sight and updated in place
 * afterwards. Pushed updates go through the faction check in Async before they reach GetUser,
 * while direct calls of GetUser skip it. Initialize supplies the list for that check.
 */
#include "client/sdk/login/UserManager.h"

#include <algorithm>

#include "client/core/data/Dot.h"
#include "client/sdk/hub/Config.h"
#include "engine/core/Find.h"
#include "engine/core/Log.h"

namespace Hux::Zentro {

void UserManager::Initialize(const Config& config) { _factions = config.LoginConfig.Factions; }

User* UserManager::operator[](Id id) const { return engine::FindByKey(_users, id); }

User* UserManager::GetUser(const Json& table) {
  const Id id = Dot::ZentroId("uid", table);
  if (!id.Valid()) return nullptr;
  // A new id gets an empty slot, filled on the next line. The map owns the User through a pointer,
  // so the address returned to callers stays the same as the map grows.
  std::unique_ptr<User>& user = _users[id];
  if (!user) user = std::make_unique<User>(id);
  user->Update(table);
  return user.get();
}

// Refuses a push that would leave a player without a valid faction, because their town could not be shown anymore.
void UserManager::Async(const std::string& message, const Json& payload) {
  if (message != "update") return;
  const User* user = (*this)[Dot::ZentroId("uid", payload)];
  const std::string oldFaction = user ? user->Faction : "";
  // A push without "faction" falls back to the old one and passes. With the valid factions "a" and
  // "b" and an old "a", both "c" and an empty text are refused, and then the whole push is
  // dropped, not just its faction.
  const std::string faction = Dot::String("faction", payload, oldFaction);
  const bool isValid = !faction.empty() && (_factions.empty() || engine::Contains(_factions, faction));
  if (faction != oldFaction && !isValid) return engine::log::Error("Unknown faction of a player: {}", faction);
  GetUser(payload);
}

}  // namespace Hux::Zentro
