#include "client/startup/AgeGateModal.h"

#include <algorithm>
#include <cmath>

#include "client/sdk/hub/Hub.h"
#include "client/sdk/login/TosManager.h"
#include "client/ui/kit/StyleGuide.h"

namespace WylApp {

REGISTER_CLASS(AgeGateModal, NoxModal);

using Style = CTAButton::Style;

void AgeGateModal::SetupWindow() {
  callback = InitData<Hux::Action<bool>>();
  button = AddButton(*CtaGrid, {"ID_AGEGATE_ENTER", {}, {}}, {this, &AgeGateModal::OnConfirm});
  button->SetStyle(Style::Disabled, CTAButton::StyleColor::Primary);
  button->SetButtonEnabled(false);
  CtaGrid->Reposition();
  SliderBar->onChange += {this, &AgeGateModal::OnSliderMoved};
  Title->SetText("ID_AGEGATE_TITLE");
  MessageText->SetText("ID_AGEGATE_PROMPT");
  ShowAge();
  NoxModal::SetupWindow();
}

// What is shown is what is compared, although some ages cannot be chosen so.
int AgeGateModal::Age() const {
  return static_cast<int>(std::nearbyint(static_cast<double>(SliderBar->Value()) * 100) / 100 * 100);
}

void AgeGateModal::OnSliderMoved() {
  const float value = std::clamp(SliderBar->Value(), 0.01f, 0.99f);
  if (value != SliderBar->Value()) return SliderBar->SetValue(value);  // and hears of it again
  button->SetStyle(Style::Active, CTAButton::StyleColor::Primary);
  button->SetButtonEnabled(true);
  ShowAge();
}

void AgeGateModal::OnConfirm() {
  if (Age() >= Hux::Zentro::Hub::Instance()->TosManager->GetAgeGate()) {
    callback(true);
    return CloseWindow();
  }
  MessageText->SetText("ID_AGEGATE_LOCKOUT");
  AgeLabel->SetRendering(false);
  for (SceneObject* part : {LeftButton.Get(), RightButton.Get(), &SliderBar->Owner()}) part->SetActive(false);
  button->SetVisible(false);
}

}  // namespace WylApp
