#pragma once

#include <cstdint>
#include <functional>
#include <map>
#include <optional>
#include <string>
#include <string_view>
#include <unordered_map>
#include <vector>

#include "client/sdk/goods/GachaAPI.h"
#include "client/sdk/goods/GachaConfig.h"
#include "client/sdk/hub/AutoRefreshingManager.h"

namespace Hux::Zentro {

struct URLRequest;

// Holds the gacha chests, and the tokens that open them. Draws change nothing here: the backend pushes the new token
// counts and the times of free draws.
class GachaManager : public AutoRefreshingManager {
 public:
  using Counts = std::map<std::string, std::int32_t, std::less<>>;
  using OnPick = Action<const std::string&, const GachaPickResult*>;  // an error and null, or "" and the result

  GachaManager() : AutoRefreshingManager("gacha", GachaAPI::GachaAPIVersion) {}

  Action<const std::vector<std::string>&> GroupsChanged;  // names of the groups
  Action<const Counts&> TokensChanged, FragmentsChanged;  // only the counts that the backend has sent
  Action<const std::vector<GachaBoxPtr>&> FreeTimesChanged;

  // ---- Chests
  const GachaSet* GetGachaSet(std::string_view group) const;           // null if unknown
  const GachaCategory* GetGachaCategory(std::string_view name) const;  // null if unknown
  GachaBoxPtr GetBox(std::string_view name) const;                     // null if unknown
  GachaBoxPtr GetBoxForToken(std::string_view token) const;            // null if no chest takes the token
  // `type`: "token" or "box"; `data`: its name. Null if unknown.
  GachaBoxPtr GetBoxFromType(std::string_view type, std::string_view data) const;
  std::int32_t MaxCombinedSpins() const { return _maxSpins; }
  std::string ToString() const override;  // lists all chests, categories, tokens and fragments

  // ---- Tokens
  // Returns how many of these tokens the player has. For "", returns the sum of all tokens, each counted once per chest
  // that it opens.
  std::int32_t GetTokenCount(std::string_view token) const;
  // Returns how many fragments of this token the player has, or the sum as in GetTokenCount.
  std::int32_t GetFragmentCount(std::string_view token) const;
  std::int32_t TotalTokens() const { return Total(_tokens, nullptr); }
  std::int32_t TotalFragments() const { return Total(_fragments, nullptr); }
  std::int32_t GetGroupTokenCount(std::string_view group) const { return Total(_tokens, &group); }

  // Images and names of a token and its fragments; empty if no chest takes the token.
  std::string GetTokenTexture(std::string_view token) const;
  std::string GetTokenLabel(std::string_view token) const;
  std::string GetFragmentTexture(std::string_view token) const;
  std::string GetFragmentLabel(std::string_view token) const;

  // ---- Draws
  // Draws from a chest. `payment`: "hc" (hard currency), "sc" (soft currency) or "token".
  void PickFromBox(std::string_view group, std::string_view box, std::string_view payment, std::int32_t spins,
                   const OnPick& onComplete);
  void PickFromBox(const GachaBox* box, std::string_view payment, std::int32_t spins, const OnPick& onComplete);
  // Claims the token for a free draw. The callback gets an error, the new token count, and when the next draw is free.
  void ClaimFreeBox(const GachaBox* box,
                    const Action<const std::string&, const GachaTokenCount*, std::int32_t>& onComplete);
  void IncrementDirectPurchase(const GachaBox* box, const Action<const std::string&>& onComplete);

  // ---- For the hub
  void Initialize(const Config& config) override;
  void Connect() override;
  void Disconnect(bool isLogout) override;
  void OnData(const Json& data, Action<bool> callback) override;
  void Async(const std::string& message, const Json& payload) override;

 private:
  void Clear();
  void Apply(std::vector<GachaGroup> groups);
  void Apply(const std::vector<GachaFreeTimeChange>& changes);
  static void Apply(const std::vector<GachaTokenCount>& counters, Counts& counts, const Action<const Counts&>& changed);
  std::int32_t Total(const Counts& counts, const std::string_view* group) const;  // null: all groups
  std::string FindTokenText(std::string_view token, std::string (*textOf)(const GachaBox&)) const;
  void OpenFromLink(const URLRequest& request, bool toPick);
  void ClaimFromLink(const URLRequest& request);

  GachaConfig _config;
  std::optional<GachaAPI> _api;
  std::vector<GachaSet> _sets;  // one per group, in the order in which the groups first arrived
  std::map<std::string, GachaCategory, std::less<>> _categories;
  std::unordered_map<std::string_view, GachaBoxPtr> _boxes;  // the first chest of each name
  Counts _tokens, _fragments;                                // by token
  std::int32_t _maxSpins = 0;
};

}  // namespace Hux::Zentro
