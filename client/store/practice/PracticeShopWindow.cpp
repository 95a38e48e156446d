/*
 * Shows an offer and passes the player's answer on through the data with which the window closes:
 * OnPay attaches a Paid, and IsPaid looks for it.
 */
#include "client/store/practice/PracticeShopWindow.h"

#include "client/fx/AudioClick.h"
#include "client/ui/kit/QueltWindowLayer.h"

using Hux::WindowInfo;

namespace {
struct Paid {};  // data with which the window closes if the player agreed to pay
}  // namespace

REGISTER_CLASS(PracticeShopWindow, Hux::Window);

Hux::WindowInfoPtr PracticeShopWindow::Open(const Offer& offer) {
  return Window::Show(QueltWindowLayer::Critical(), "PracticeShopWindow", offer);
}

bool PracticeShopWindow::IsOver(const WindowInfo& info) {
  // A window that is Ready without a window object did not open; without this case, the purchase
  // that waits for IsOver could hang.
  return info.state == WindowInfo::State::Destroyed || (info.state == WindowInfo::State::Ready && !info.window);
}

bool PracticeShopWindow::IsPaid(const WindowInfo& info) {
  return info.closingData && info.closingData->data.GetIf<Paid>();
}

void PracticeShopWindow::SetupWindow() {
  Window::SetupWindow();
  const auto initInfo = InitInfo();
  if (const Offer* offer = initInfo ? initInfo->data.GetIf<Offer>() : nullptr) {
    Good->SetText(offer->title);
    Price->SetText(offer->price);
  }
  pause_.Begin();  // the second tap on the store's button must not pay
}

void PracticeShopWindow::OnPay() {
  // Taps count only while the window is open and the pause begun in SetupWindow is over.
  if (GetState() != State::Open || pause_.IsActive()) return;
  AudioSpend::Play();
  const auto paid = std::make_shared<Hux::WindowInitInfo>();
  paid->data = Paid();
  CloseWindow(paid);
}
