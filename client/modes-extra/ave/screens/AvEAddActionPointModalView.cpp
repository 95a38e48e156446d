/*
 * Shows a modal that offers to turn a number of items into action points and passes the order to
 * the manager when the player confirms. The window closes as soon as the order is given, so the
 * result arrives through the callback alone: an error becomes floating text, and success runs the
 * opener's onComplete.
 */
#include "client/modes-extra/ave/screens/AvEAddActionPointModalView.h"

#include "client/fx/FloatingTextManager.h"
#include "client/modes-extra/ave/data/AvEManager.h"
#include "client/modes-extra/ave/rules/AvEUtils.h"
#include "client/rules/data/BalanceDataFacade.h"
#include "client/rules/data/RulesFacade.h"
#include "client/sdk/hub/Hub.h"
#include "client/session/goods/RedeemerUtil.h"
#include "client/ui/items/ItemView.h"
#include "client/ui/kit/CTAButtonView.h"
#include "client/ui/kit/ReactModalLite.h"
#include "client/ui/kit/UIUtils.h"

using ReactiveViewLayer::ElementPtr;

void AvEAddActionPointModalView::Open(int toBuy, const Hux::Action<>& onComplete) {
  Properties props;
  props.toBuy = toBuy;
  props.onComplete = onComplete;
  ReactModalLite::Open<AvEAddActionPointModalView>(std::move(props), /*showBG=*/true);
}

ElementPtr AvEAddActionPointModalView::Render() {
  RedeemerObject item = BalanceDataFacade::Instance().ave().actionConsumable;
  RedeemerObject point;
  point.data = RedeemerUtil::AVE_STAMINA_ID;
  // Both tiles get the same number because the exchange is one for one: with toBuy at 3, they show
  // three items and three points.
  item.quantity = point.quantity = props->toBuy;
  CTAButtonProperties buy;
  buy.label1 = "ID_AVE_STAMINA_CONVERT_AP_BUTTON";
  buy.onClick = {this, &AvEAddActionPointModalView::OnConfirmClicked};
  auto root = GetComponentRoot();
  auto modal = root->Add(Prefab("AvEAddActionPointModal", "UI/SharedComponents/AvE/AvEAddActionPointModal"));
  modal->Add(Bind("ConsumableContainer"))->Add(ItemView::ElementAsReward("Item", item));
  modal->Add(Bind("ItemContainer"))->Add(ItemView::ElementAsReward("Item", point));
  modal->Add(Bind("ButtonContainer"))->Add(CTAButtonView::OneLineContainerSized("BuyButton", std::move(buy)));
  return root;
}

void AvEAddActionPointModalView::OnConfirmClicked() {
  const auto joined = AvEUtils::GetRelevantLocalData().joinedInstance;
  // Without a manager or a joined map nothing is ordered, and the window just closes.
  if (auto* manager = Hux::Zentro::Hub::Find<AvEManager>(); manager && joined) {
    Hux::UIUtils::AddBlocker();
    // Captures a copy of onComplete instead of this, because the window is closed below and the
    // view may be gone when the answer comes. The blocker is removed before the error is tested,
    // so that it goes away in both cases.
    manager->UseConsumableAP(joined->_id, props->toBuy, [onComplete = props->onComplete](const std::string& error) {
      Hux::UIUtils::RemoveBlocker();
      if (!error.empty()) return FloatingTextManager::SpawnTextUI(error);
      if (onComplete) onComplete();
    });
  }
  if (*window) (*window)->CloseWindow();
}
