/*
 * Keeps the player's entitlements in step with the backend and reports gains and expiries. Data
 * arrives with the login, a refresh or a push message, and all three paths end in OnUpdate, which
 * replaces the entitlements and merges the descriptions. Expiry needs no message: IsActive
 * compares with the clock, and Update looks for entitlements that have run out since they were
 * last reported.
 */
#include "client/sdk/store/GameEntitlementsManager.h"

#include <algorithm>

#include "client/core/data/Dot.h"
#include "client/core/runtime/Time.h"
#include "client/sdk/hub/EndPoint.h"
#include "client/sdk/hub/Hub.h"
#include "client/sdk/hub/Nonce.h"
#include "client/sdk/login/LoginManager.h"
#include "engine/core/Find.h"
#include "engine/core/Text.h"

namespace Hux::Zentro {

GameEntitlement::GameEntitlement(const engine::Json& table) {
  if (!table.IsTable()) return;
  // A missing "a" means active, and a missing "e" means permanent.
  Active = Dot::Bool("a", table, /*defaultValue=*/true);
  Expiry = Dot::Integer("e", table, -1);
  Source = Dot::String("s", table);
}

// The expiry time itself is already too late: with Expiry 500, it is active at 499 but not at 500.
bool GameEntitlement::IsActive() const { return Active && (Expiry < 0 || Time::Now() < Expiry); }

GameEntitlementDescription::GameEntitlementDescription(const engine::Json& table)
    : Title(Dot::Loc("t", table)),
      Description(Dot::Loc("d", table)),
      TexturePath(Dot::String("tp", table)),
      ExpiryWarning(Dot::Integer("expw", table)) {}

// OnUpdate and Disconnect discard the entries, so don't keep the pointer beyond them.
const GameEntitlement* GameEntitlementsManager::Find(std::string_view name) const {
  return engine::FindByKey(_activeUserEntitlements, name);
}

bool GameEntitlementsManager::HasEntitlements(std::string_view name) const {
  const GameEntitlement* entitlement = Find(name);
  return entitlement && entitlement->IsActive();
}

bool GameEntitlementsManager::HasEntitlements(const Names& names) const {
  // An empty list of names yields true.
  return std::ranges::all_of(names, [this](const std::string& name) { return HasEntitlements(name); });
}

std::int32_t GameEntitlementsManager::GetExpiry(std::string_view name) const {
  const GameEntitlement* entitlement = Find(name);
  return entitlement ? entitlement->Expiry : -1;
}

const GameEntitlementDescription& GameEntitlementsManager::GetDescription(std::string_view name) const {
  static const GameEntitlementDescription none;
  const GameEntitlementDescription* description = engine::FindByKey(_entitlementDescriptions, name);
  return description ? *description : none;
}

bool GameEntitlementsManager::IsInExpiryWarningState(std::string_view name) const {
  // Permanent and missing entitlements have an expiry of -1, so the difference is negative and
  // there is no warning. With Expiry 1000 and a warning of 60, the result is true from 941 to 999.
  const std::int32_t secondsLeft = GetExpiry(name) - Time::Now();
  return secondsLeft > 0 && secondsLeft < GetEntitlementExpiryWarningDuration(name);
}

void GameEntitlementsManager::Refresh(const Action<const std::string&>& cb) {
  Hub().ApiEndPoint()->Get("/gameentitlements/refresh",
                           {{"api", GameEntitlementsAPIVersion}, {"nonce", Nonce::Generate()}},
                           InSession([this, cb](const std::string& error, const Json& data) {
                             // Updates before the callback, so that it can already query the new
                             // entitlements. After an error, the old ones stay.
                             if (error.empty() && data.IsTable()) OnUpdate(data);
                             if (cb) cb(error);
                           }));
}

void GameEntitlementsManager::Connect() {
  if (const Json data = Dot::Object("ent", Hub().LoginManager->LoginData()); data.IsTable()) OnUpdate(data);
  SetState(SubSystemState::Connected);
}

void GameEntitlementsManager::Disconnect(bool) {
  // Descriptions are kept, since they are looked up by name and don't depend on what the player
  // has.
  _activeUserEntitlements.clear();
  _expiredUserEntitlements.clear();
}

void GameEntitlementsManager::Async(const std::string& message, const Json& payload) {
  const std::string lowerMessage = engine::ToLower(message);
  if (lowerMessage == "update" && payload.IsTable()) OnUpdate(payload["result"]);
  if (lowerMessage == "sync") Refresh();
}

void GameEntitlementsManager::OnUpdate(const Json& data) {
  // Moved out rather than just cleared, because the loop below compares against the old state.
  const auto oldEntitlements = std::exchange(_activeUserEntitlements, {});
  // Lets a renewed entitlement be reported again when it next runs out.
  _expiredUserEntitlements.clear();
  Names newNames;
  for (const auto& [name, table] : data["act"].Members()) {
    _activeUserEntitlements.emplace(name, GameEntitlement(table));
    const GameEntitlement* oldEntitlement = engine::FindByKey(oldEntitlements, name);
    // Renewing an expired entitlement counts as new; extending one that is still active does not.
    if (!oldEntitlement || !oldEntitlement->IsActive()) newNames.emplace_back(name);
  }
  for (const auto& [name, table] : data["desc"].Members()) {
    _entitlementDescriptions.insert_or_assign(std::string(name), GameEntitlementDescription(table));
  }
  // Comes last, so that listeners find both the entitlements and their descriptions in place.
  if (!newNames.empty() && OnGameEntitlementAdded) OnGameEntitlementAdded(newNames);
}

void GameEntitlementsManager::Update() {
  // Without a listener nothing is marked as reported, so one attached later still hears of these
  // expiries.
  if (!OnGameEntitlementExpired) return;
  Names expiredNames;
  for (const auto& [name, entitlement] : _activeUserEntitlements) {
    if (!entitlement.IsActive() && _expiredUserEntitlements.insert(name).second) expiredNames.push_back(name);
  }
  // Called after the loop, because a listener that leads to OnUpdate would change the map during
  // iteration.
  if (!expiredNames.empty()) OnGameEntitlementExpired(expiredNames);
}

}  // namespace Hux::Zentro
