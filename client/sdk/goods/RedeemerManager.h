#pragma once

#include <cstdint>
#include <map>
#include <memory>
#include <optional>
#include <string>
#include <string_view>
#include <vector>

#include "client/core/runtime/Action.h"
#include "client/sdk/goods/RedeemerConfig.h"
#include "client/sdk/goods/RedeemerTranslators.h"
#include "client/sdk/hub/SubSystem.h"
#include "client/sdk/hub/Updatable.h"

namespace Hux::Zentro {

// Tells how rewards and costs of every kind are shown, and whether the player can pay.
class RedeemerManager : public SubSystem, public Updatable {
 public:
  using Item = RedeemerItem;
  using Items = std::vector<RedeemerItem>;

  // ---- How a line is shown. The one who registered last for its kind and good answers, or else for its whole kind.
  void AddRedeemerTranslator(const IRedeemerTranslator& translator);
  std::string GetTextureName(const Item& item, std::string_view tag = {}) const;  // a path
  engine::Color GetQuantityTextColour(const Item& item) const;
  engine::Color GetBackgroundColour(const Item& item) const;
  std::string GetLabel(const Item& item) const;
  std::string GetDescription(const Item& item) const;
  std::string GetToolTip(const Item& item) const;
  std::string GetNSFErrorMessage(const Item& item) const;  // or the key of a text, for a player who cannot pay it
  bool DoVerifyRedeem(const Item& item) const;
  std::int64_t GetCurrentTotal(const Item& item) const;  // what the player has; -1 where nobody knows
  std::int64_t GetMaxQuantity(const Item& item) const;   // likewise what he can have

  // ---- Whether the player can pay. Of a list each line counts by itself.
  bool VerifySpend(const Item& item) const;
  bool VerifySpend(const Items& items) const;

  // ---- Between two lists: each good of both, in multiples of `valueMultiple` (1 or more).
  static Items InterpolateRedeemers(const Items& minList, const Items& maxList, float t, std::int32_t valueMultiple);
  static Items InterpolateRedeemers(const Items& minList, const Items& maxList, float minScaler, float maxScaler,
                                    float scalerValue, std::int32_t valueMultiple);

  void Refresh(Action<bool> callback);  // asks the backend how things are shown; true: otherwise than before
  std::string ToString() const;

  // ---- For the hub
  void Initialize(const Config& config) override;
  void Connect() override;
  void Disconnect(bool isLogout) override;
  void Update() override;

 private:
  static constexpr std::int32_t kNever = -1;
  struct RedeemerTypeDisplayMapper {
    std::map<std::string, std::shared_ptr<IRedeemerDisplayMapping>, std::less<>> DataMappings;
    std::shared_ptr<IRedeemerDisplayMapping> Global;  // of every other good
  };

  const IRedeemerDisplayMapping* Find(const Item& item) const;  // null for what nobody shows
  void Take(const Json& data);
  void OnRefreshed(const Action<bool>& callback, const std::string& error, const Json& data);

  std::map<std::string, RedeemerTypeDisplayMapper, std::less<>> TypeTexterMappers;
  std::optional<Zentro::ServerRedeemerTranslator> ServerRedeemerTranslator;
  std::string CheckHash;
  std::int32_t NextRefresh = kNever;
  bool isRefreshing_ = false;
};

// Rewards with a text about them, as messages carry them.
struct RedeemerWithDescription {
  std::vector<RedeemerItem> Redeemers;
  std::string description;

  explicit RedeemerWithDescription(const engine::Json& table);
  bool IsValid() const { return !Redeemers.empty(); }
  std::string Description() const;  // without one, that of the first reward
  std::string ToString() const;
};

}  // namespace Hux::Zentro
