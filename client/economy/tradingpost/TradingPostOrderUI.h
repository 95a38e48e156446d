#pragma once

#include "client/economy/tradingpost/PostBoat.h"
#include "client/ui/kit/TapPause.h"
#include "client/ui/widgets/UITextureRef.h"
#include "engine/scene/Component.h"
#include "toolkit/text/Label.h"

class CostButton;
class TradingPostPopup;
struct TradingPostOrderData;

// An order in TradingPostPopup, with a button that delivers it.
class TradingPostOrderUI : public engine::Component {
 public:
  struct InitData {
    engine::Ref<TradingPostPopup> Window;
    PostBoat Boat;
    int OrderIndex = -1;
    TapPause Pause;  // while it is active, the button ignores taps
  };

  void InitOrder(const InitData& data);
  void OnClicked();

  static void describe(auto& type) {
    Fields<&TradingPostOrderUI::Amount, &TradingPostOrderUI::Icon, &TradingPostOrderUI::Active,
           &TradingPostOrderUI::Completed>(type);
    type.method("OnClicked", &TradingPostOrderUI::OnClicked);
  }

 private:
  // Returns null if the order no longer exists.
  const TradingPostOrderData* Order() const { return m_initData.Boat.Order(m_initData.OrderIndex); }
  void Buy();
  void BuyMissing();
  void OnFind(const engine::Value&);
  void OnDeficitFind(CostButton*);
  void OnDeficitPurchase();

  engine::Ref<toolkit::Label> Amount;
  engine::Ref<Hux::UITextureRef> Icon;
  engine::Ref<engine::SceneObject> Active, Completed;
  InitData m_initData;
};
