#pragma once

#include <string>

#include "client/ui/window/Window.h"
#include "toolkit/text/Label.h"

// The dialog of the practice shop, where nobody pays. It lies above all else, as a shop's own would.
class PracticeShopWindow : public Hux::Window {
 public:
  struct Offer {
    std::string title, price;
  };
  static Hux::WindowInfoPtr Open(const Offer& offer);
  // Once it has gone: whether the player agreed. Whatever else has closed it is a no.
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
  float openedAt_ = 0;
};
