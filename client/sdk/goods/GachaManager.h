#pragma once

#include <cstdint>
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

// Holds the chests of chance, and the tokens that open them. A draw changes nothing here: the backend tells of tokens
// and free draws by itself.
class GachaManager : public AutoRefreshingManager {
 public:
  using Counts = std::map<std::string, std::int32_t, std::less<>>;
  // How the error begins of a pick that was answered without goods.
  static constexpr std::string_view kNothingDrawn = "Couldn't afford the Gacha Spin ";
  using OnPick = Action<const std::string&, const GachaPickResult*>;  // what went wrong, or nothing; null then

  GachaManager() : AutoRefreshingManager("gacha", GachaAPI::GachaAPIVersion) {}

  Action<const std::vector<std::string>&> GroupsChanged;  // their names
  Action<const Counts&> TokensChanged, FragmentsChanged;  // those that the backend has told anew
  Action<const std::vector<GachaBoxPtr>&> FreeTimesChanged;

  // ---- What there is. Null for what nobody knows
  const GachaSet* GetGachaSet(std::string_view group) const;
  const GachaCategory* GetGachaCategory(std::string_view name) const;
  GachaBoxPtr GetBox(std::string_view name) const;
  GachaBoxPtr GetBoxForToken(std::string_view token) const;
  GachaBoxPtr GetBoxFromType(std::string_view type, std::string_view data) const;  // as links name it
  std::int32_t MaxCombinedSpins() const { return _maxSpins; }

  // ---- What the player has. An empty id asks for all tokens, each counted for every chest that it opens
  std::int32_t GetTokenCount(std::string_view token) const;
  std::int32_t GetFragmentCount(std::string_view token) const;
  std::int32_t TotalTokens() const { return Total(_tokens, {}); }
  std::int32_t TotalFragments() const { return Total(_fragments, {}); }
  std::int32_t GetGroupTokenCount(std::string_view group) const { return Total(_tokens, group); }

  // Empty for tokens that no chest takes.
  std::string GetTokenTexture(std::string_view token) const;
  std::string GetTokenLabel(std::string_view token) const;
  std::string GetFragmentTexture(std::string_view token) const;
  std::string GetFragmentLabel(std::string_view token) const;

  // ---- Drawing. Payment is "hc", "sc" or "token"
  void PickFromBox(std::string_view group, std::string_view box, std::string_view payment, std::int32_t spins,
                   const OnPick& onComplete);
  void PickFromBox(const GachaBox* box, std::string_view payment, std::int32_t spins, const OnPick& onComplete);
  // Gives the token for a draw, and tells when the next one is free.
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
  std::int32_t Total(const Counts& counts, std::string_view group) const;
  std::string FirstText(std::string_view token, std::string (*textOf)(const GachaBox&)) const;
  void Jump(const URLRequest& request, bool toPick);
  void ClaimFromLink(const URLRequest& request);

  GachaConfig _config;
  std::optional<GachaAPI> _api;
  std::vector<GachaSet> _sets;  // one for each group, in the order in which these came first
  std::map<std::string, GachaCategory, std::less<>> _categories;
  std::unordered_map<std::string_view, GachaBoxPtr> _boxes;  // the first of each name
  Counts _tokens, _fragments;               // by token
  std::int32_t _maxSpins = 0;
};

}  // namespace Hux::Zentro
