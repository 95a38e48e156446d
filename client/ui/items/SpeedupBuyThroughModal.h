#pragma once

#include <memory>

#include "client/ui/items/BasicISDP.h"
#include "client/ui/kit/NoxModal.h"

// Offers to finish everything immediately for premium currency. Opened when that costs less than the item that the
// player wants to buy.
class SpeedupBuyThroughModal : public NoxModal {
 public:
  struct InitInfo {
    std::shared_ptr<BasicISDP> dataProvider;
    Hux::Action<> onConfirm;
  };

  static void Open(std::shared_ptr<BasicISDP> dataProvider, const Hux::Action<>& onConfirm);

  void SetupWindow() override;

  static void describe(auto& type) {
    Fields<&SpeedupBuyThroughModal::ItemContainer, &SpeedupBuyThroughModal::ButtonContainerLeft,
           &SpeedupBuyThroughModal::ButtonContainerRight>(type);
  }

 private:
  void UpdatePrice();  // closes the window if nothing is left to pay for
  void OnConfirm();
  void OnCancel() { CloseWindow(); }

  engine::Ref<toolkit::Widget> ItemContainer, ButtonContainerLeft, ButtonContainerRight;
  engine::Ref<CTAButton> m_leftButton, m_rightButton;
  InitInfo m_initInfo;
};
