#pragma once

#include <cstdint>
#include <string>
#include <string_view>

#include "client/economy/tradingpost/PostBoat.h"
#include "client/ui/items/CostButton.h"
#include "client/ui/kit/CTAButton.h"
#include "engine/core/Value.h"

class TradingPostPopup2;
struct TradingPostOrderData;

// An order of a boat, in the window of the trading post: a crate that is empty, ready or full, the amount the player
// has, and a button to deliver the goods or to find more.
class TradingPostReqRow : public engine::Component {
 public:
  enum class ViewState {
    CanTrade,  // the player has enough
    Traded,    // already delivered
    Find,      // the player has too few
  };
  struct InitData {
    engine::Ref<TradingPostPopup2> Window;
    PostBoat Boat;
    int OrderIndex = 0;
  };

  void Initialize(const InitData& data, bool showDivider, float introDelay);
  void Refresh();

  static void describe(auto& type) {
    Fields<&TradingPostReqRow::CtaButtonContainer, &TradingPostReqRow::CheckMark, &TradingPostReqRow::CostItemContainer,
           &TradingPostReqRow::CostLabel, &TradingPostReqRow::Divider, &TradingPostReqRow::ResourceProgressButton,
           &TradingPostReqRow::BasketTransform, &TradingPostReqRow::Background>(type);
  }

 protected:
  void OnUpdate() override;
  void OnDestroy() override;

 private:
  template <class T>
  using Ref = engine::Ref<T>;

  // Returns null if the order no longer exists.
  const TradingPostOrderData* Order() const { return m_initData.Boat.Order(m_initData.OrderIndex); }
  void MakeCrate(float introDelay);
  void ShowState();
  void OnInventoryChange(std::string_view item, std::int32_t quantity);

  // ---- Player actions
  void OnClickCta();
  void OnClickResourceProgressButton(engine::SceneObject*);
  void Buy();         // delivers the goods; any that are missing are paid for with "hc"
  void BuyMissing();  // offers to find or buy the missing goods
  void OnFind(const engine::Value&) { FindItem(); }
  void OnDeficitFind(CostButton*);
  void OnDeficitPurchase();
  void FindItem() const;

  InitData m_initData;
  ViewState m_viewState = ViewState::Find;
  bool m_isStale = false;
  std::string m_item;  // id of the ordered good
  std::int32_t m_have = 0, m_need = 0;
  Ref<CTAButton> m_ctaButton;
  Ref<CostButton> m_costItem;
  Ref<engine::SceneObject> m_basket, m_basketReady, m_basketFull;
  int m_basketQueue = -1;  // render queue of the crate

  Ref<toolkit::Widget> Background, CtaButtonContainer, CheckMark, CostItemContainer, Divider, ResourceProgressButton;
  Ref<toolkit::Label> CostLabel;
  Ref<engine::SceneObject> BasketTransform;
};
