#pragma once

#include <string>

#include "client/ui/kit/TapPause.h"
#include "client/ui/window/Window.h"
#include "toolkit/text/Label.h"

// The payment dialog of the practice shop, where nobody pays. Like the dialog of a real shop, it covers everything
// else.
class PracticeShopWindow : public Hux::Window {
 public:
  struct Offer {
    std::string title, price;
  };
  static Hux::WindowInfoPtr Open(const Offer& offer);
  // Once IsOver returns true, IsPaid tells whether the player agreed. If anything else has closed the window, they did
  // not.
  static bool IsOver(const Hux::WindowInfo& info);
  static bool IsPaid(const Hux::WindowInfo& info);

  void SetupWindow() override;

  static void describe(auto& type) {
    Fields<&PracticeShopWindow::Good, &PracticeShopWindow::Price>(type);
    type.method("OnPay", &PracticeShopWindow::OnPay);
  }

 private:
  void OnPay();

  engine::Ref<toolkit::Label> Good, Price;
  TapPause pause_;
};
