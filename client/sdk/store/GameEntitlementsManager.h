#pragma once

#include <cstdint>
#include <functional>
#include <map>
#include <set>
#include <string>
#include <string_view>
#include <vector>

#include "client/core/runtime/Action.h"
#include "client/sdk/hub/SubSystem.h"
#include "client/sdk/hub/Updatable.h"

namespace Hux::Zentro {

// An entitlement of the player, temporary or permanent.
struct GameEntitlement {
  bool Active = true;
  std::int32_t Expiry = -1;  // negative: permanent
  std::string Source;

  explicit GameEntitlement(const engine::Json& table);
  bool IsActive() const;
};

struct GameEntitlementDescription {
  std::string Title, Description, TexturePath;
  std::int32_t ExpiryWarning = 0;  // warns the player this many seconds before the end; 0: no warning

  GameEntitlementDescription() = default;
  explicit GameEntitlementDescription(const engine::Json& table);
};

// Tracks the player's entitlements.
class GameEntitlementsManager : public SubSystem, public Updatable {
 public:
  static constexpr int GameEntitlementsAPIVersion = 3;
  using Names = std::vector<std::string>;

  Action<const Names&> OnGameEntitlementAdded, OnGameEntitlementExpired;

  bool HasEntitlements(std::string_view name) const;
  bool HasEntitlements(const Names& names) const;       // whether the player has all of them
  std::int32_t GetExpiry(std::string_view name) const;  // -1 if it is permanent, or the player doesn't have it
  const GameEntitlementDescription& GetDescription(std::string_view name) const;  // empty if the name is unknown
  std::string GetEntitlementTitle(std::string_view name) const { return GetDescription(name).Title; }
  std::string GetEntitlementDescription(std::string_view name) const { return GetDescription(name).Description; }
  std::string GetEntitlementTexturePath(std::string_view name) const { return GetDescription(name).TexturePath; }
  std::int32_t GetEntitlementExpiryWarningDuration(std::string_view name) const {
    return GetDescription(name).ExpiryWarning;
  }
  bool IsInExpiryWarningState(std::string_view name) const;
  void Refresh(const Action<const std::string&>& cb = {});

  // ---- For the hub
  int Version() const override { return GameEntitlementsAPIVersion; }
  std::string Name() const override { return "gameentitlements"; }
  void Initialize(const Config&) override {}
  void Connect() override;
  void Disconnect(bool isLogout) override;
  void Async(const std::string& message, const Json& payload) override;
  void Update() override;

 private:
  void OnUpdate(const Json& data);
  const GameEntitlement* Find(std::string_view name) const;

  std::map<std::string, GameEntitlementDescription, std::less<>> _entitlementDescriptions;
  std::map<std::string, GameEntitlement, std::less<>> _activeUserEntitlements;  // includes expired ones
  std::set<std::string> _expiredUserEntitlements;                               // expired ones that have been reported
};

}  // namespace Hux::Zentro
