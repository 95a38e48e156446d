#include "client/startup/AgeGateModal.h"

#include <algorithm>
#include <cmath>

#include "client/sdk/hub/Hub.h"
#include "client/sdk/login/TosManager.h"

namespace WylApp {

REGISTER_CLASS(AgeGateModal, NoxModal);

void AgeGateModal::SetupWindow() {
  callback = InitData<Hux::Action<bool>>();
  button = AddButton(*CtaGrid, {"ID_AGEGATE_ENTER", {}, {}}, {this, &AgeGateModal::OnConfirm});
  button->SetStyle(CTAButton::Style::Disabled, CTAButton::StyleColor::Primary);
  button->SetButtonEnabled(false);
  CtaGrid->Reposition();
  SliderBar->onChange += {this, &AgeGateModal::OnSliderMoved};
  Title->SetText("ID_AGEGATE_TITLE");
  MessageText->SetText("ID_AGEGATE_PROMPT");
  ShowAge();
  NoxModal::SetupWindow();
}

// Returns the age that is both shown and checked. Because of rounding errors, some ages can't be chosen.
int AgeGateModal::Age() const {
  return static_cast<int>(std::nearbyint(static_cast<double>(SliderBar->Value()) * 100) / 100 * 100);
}

void AgeGateModal::OnSliderMoved() {
  const float value = std::clamp(SliderBar->Value(), 0.01f, 0.99f);
  if (value != SliderBar->Value()) return SliderBar->SetValue(value);  // calls this function again
  button->SetStyle(CTAButton::Style::Active, CTAButton::StyleColor::Primary);
  button->SetButtonEnabled(true);
  ShowAge();
}

void AgeGateModal::OnConfirm() {
  if (Age() >= Hux::Zentro::Hub::Instance()->TosManager->GetAgeGate()) {
    SliderBar->onChange -= {this, &AgeGateModal::OnSliderMoved};  // would enable the button again
    button->SetButtonEnabled(false);                              // a second tap may be on its way
    callback(true);
    return CloseWindow();
  }
  MessageText->SetText("ID_AGEGATE_LOCKOUT");
  AgeLabel->SetRendering(false);
  for (SceneObject* part : {LeftButton.Get(), RightButton.Get(), &SliderBar->Owner()}) part->SetActive(false);
  button->SetVisible(false);
}

}  // namespace WylApp
