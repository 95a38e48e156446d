#pragma once

#include <cstdint>
#include <functional>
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

// Describes how rewards and costs of every type are shown, and checks whether the player can pay.
class RedeemerManager : public SubSystem, public Updatable {
 public:
  using Item = RedeemerItem;
  using Items = std::vector<RedeemerItem>;

  // ---- Display
  // Adds display mappings. A mapping for a single item takes precedence over the one for its whole type. Later mappings
  // replace earlier ones for the same item or type.
  void AddRedeemerTranslator(const IRedeemerTranslator& translator);
  std::string GetTextureName(const Item& item, std::string_view tag = {}) const;  // a path
  engine::Color GetQuantityTextColour(const Item& item) const;
  engine::Color GetBackgroundColour(const Item& item) const;
  std::string GetLabel(const Item& item) const;
  std::string GetDescription(const Item& item) const;
  std::string GetToolTip(const Item& item) const;
  std::string GetNSFErrorMessage(const Item& item) const;  // shown if the player cannot pay; a text or a text id
  bool DoVerifyRedeem(const Item& item) const;
  std::int64_t GetCurrentTotal(const Item& item) const;  // the player's amount; -1: unknown
  std::int64_t GetMaxQuantity(const Item& item) const;   // the maximum that the player can have; -1: unknown

  // ---- Payment
  bool VerifySpend(const Item& item) const;  // whether the player can pay this
  // Whether the player can pay each of these by itself, not all of them together.
  bool VerifySpend(const Items& items) const;

  // ---- Interpolation
  // Interpolates between the quantities of two lists, in multiples of `valueMultiple`, which is at least 1.
  static Items InterpolateRedeemers(const Items& minList, const Items& maxList, float t, std::int32_t valueMultiple);
  // Interpolates by the position of `scalerValue` between `minScaler` and `maxScaler`.
  static Items InterpolateRedeemers(const Items& minList, const Items& maxList, float minScaler, float maxScaler,
                                    float scalerValue, std::int32_t valueMultiple);

  using Translations = Zentro::ServerRedeemerTranslator::TypeTranslations;
  void OnServerTranslations(const Translations& translations);  // adds the backend's translations as display mappings
  void Refresh(Action<bool> callback);  // reloads the translations; the callback gets whether they have changed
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
    std::shared_ptr<IRedeemerDisplayMapping> Global;  // mapping for all data not in `DataMappings`; may be null
  };

  const IRedeemerDisplayMapping* Find(const Item& item) const;  // null if there is none
  void UpdateFrom(const Json& data);
  void OnRefreshed(const Action<bool>& callback, const std::string& error, const Json& data);

  std::map<std::string, RedeemerTypeDisplayMapper, std::less<>> TypeTexterMappers;
  std::optional<Zentro::ServerRedeemerTranslator> ServerRedeemerTranslator;
  std::string CheckHash;
  std::int32_t NextRefresh = kNever;
  bool isRefreshing_ = false;
};

// Rewards with a description, as sent in messages.
struct RedeemerWithDescription {
  std::vector<RedeemerItem> Redeemers;
  std::string description;

  explicit RedeemerWithDescription(const engine::Json& table);
  bool IsValid() const { return !Redeemers.empty(); }
  std::string Description() const;  // by default the description of the first reward
  std::string ToString() const;
};

}  // namespace Hux::Zentro
