/*
 * Shows a price with a confirm and a cancel button, and keeps the price current while the window
 * is open. Open hands the data provider and the callback over in InitInfo. SetupWindow builds the
 * buttons, then UpdatePrice runs once directly and again whenever OnHuxTick fires.
 */
#include "client/ui/items/SpeedupBuyThroughModal.h"

#include "client/session/NoxTimeManager.h"
#include "client/ui/kit/QueltWindowLayer.h"
#include "client/ui/kit/StyleGuide.h"
#include "client/ui/window/WindowManager.h"
#include "engine/core/NotifyAll.h"

REGISTER_CLASS(SpeedupBuyThroughModal, NoxModal);

void SpeedupBuyThroughModal::Open(std::shared_ptr<BasicISDP> dataProvider, const Hux::Action<>& onConfirm) {
  const auto init = std::make_shared<Hux::WindowInitInfo>();
  init->data = InitInfo{std::move(dataProvider), onConfirm};
  Hux::WindowManager::Instance()->Open(QueltWindowLayer::Modal(), "SpeedupBuyThroughModal", init);
}

void SpeedupBuyThroughModal::SetupWindow() {
  m_initInfo = Window::InitData<InitInfo>();
  if (m_initInfo.dataProvider) m_initInfo.dataProvider->CreateBuyThroughVisual(ItemContainer->Owner());
  m_leftButton = StyleGuide::AddCtaButton(*ButtonContainerLeft);
  m_leftButton->SetMode(CTAButton::Mode::OneLineWithIcon);
  m_leftButton->SetOnClickCallback({this, &SpeedupBuyThroughModal::OnConfirm});
  m_rightButton = StyleGuide::AddCtaButton(*ButtonContainerRight);
  m_rightButton->SetMode(CTAButton::Mode::OneLine);
  m_rightButton->SetState("ID_CANCEL", {}, {}, CTAButton::Style::Active, CTAButton::StyleColor::Secondary);
  m_rightButton->SetOnClickCallback({this, &SpeedupBuyThroughModal::OnCancel});
  // This writes to m_leftButton, so the button has to exist by now. The direct call shows a price
  // without waiting for the first tick.
  UpdatePrice();
  Listen(NoxTimeManager::Instance().OnHuxTick, &SpeedupBuyThroughModal::UpdatePrice);
  NoxModal::SetupWindow();
}

void SpeedupBuyThroughModal::UpdatePrice() {
  // A missing provider counts as a price of 0, which closes the window just like a cost that has
  // dropped below 1.
  const std::int32_t price = m_initInfo.dataProvider ? m_initInfo.dataProvider->GetBuyThroughCost() : 0;
  if (price < 1) return CloseWindow();
  m_leftButton->SetState(StyleGuide::FormatInt(price), {}, StyleGuide::HC_ICON_PATH());
}

void SpeedupBuyThroughModal::OnConfirm() {
  if (GetState() != State::Open) return;  // already tapped
  // Closing first takes the window out of State::Open, so a second tap stops at the check above
  // and the callback runs once.
  CloseWindow();
  engine::NotifyAll("SpeedupBuyThroughModal.onConfirm", m_initInfo.onConfirm);
}
