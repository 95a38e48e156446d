#pragma once

#include <cstdint>
#include <memory>
#include <string>
#include <string_view>

#include "client/ui/items/BasicISDP.h"
#include "client/ui/items/ItemSelectorRemainingShieldTime.h"

class ClientContinentContext;

// Lets the player use items that protect the home base from attacks by other players for a while.
class AttackShieldISDP : public BasicISDP, public std::enable_shared_from_this<AttackShieldISDP> {
 public:
  enum class ShieldUnavailableReason {
    None = 1,
    AttackingPlayer = 2,
    ShieldStillActive = 4,
    ReuseCooldown = 8,
    DefenderTooLow = 16,
    ShieldUnavailable = AttackingPlayer | ReuseCooldown | DefenderTooLow,  // the reasons that rule out using a shield
  };

  using BasicISDP::BasicISDP;  // takes the id of the base

  std::string title() const override { return "ID_ITEM_SELECTOR_SHIELD_TITLE"; }
  void InitUI(engine::SceneObject& parent) override;
  void UpdateDataProvider() override;
  bool WantsRefresh() override { return m_refresh; }
  bool WantsButtonState(std::string& label, bool& active) override;
  bool ShouldIncludeItem(const ConsumableConfigData& config) const override;
  bool CanMakePurchases(const Item&) const override { return CanActivateShieldItem(); }
  bool IncludeBuyThroughIfBuyable() const override { return false; }
  void OnSelected(const Item& item, bool needsBuy) override;
  bool WantsDeferredStoreGotoWhenInsufficient() const override { return true; }
  bool IgnoreStoreGoto() const override { return m_showReplaceWarning; }

  bool CanActivateShieldItem() const;
  ShieldUnavailableReason GetShieldUnavailableReason() const;
  std::int64_t GetRemainingShieldTime() const;  // in milliseconds
  bool OnRemainingTime(ItemSelectorRemainingShieldTime::RemainingTime& time);

 private:
  std::int64_t GetRemainingTime(std::string_view attribute) const;  // in milliseconds; 0 if not active
  void Activate(const std::string& itemId, bool needsBuy);

  std::shared_ptr<ClientContinentContext> m_continent;
  bool m_canUse = false, m_refresh = false;
  bool m_showReplaceWarning = false;  // the active shield lasts longer than the chosen one
  std::string m_unavailableTime;      // remaining cooldown, as shown on the button; empty: none
};
