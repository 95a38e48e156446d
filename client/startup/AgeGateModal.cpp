#include "client/startup/AgeGateModal.h"

#include "client/fx/FloatingTextManager.h"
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
  CtaGrid->Reposition();
  age->onMoved += {this, &AgeGateModal::OnSliderMoved};
  Title->SetText("ID_AGEGATE_TITLE");
  MessageText->SetText("ID_AGEGATE_PROMPT");
  NoxModal::SetupWindow();
}

void AgeGateModal::OnSliderMoved() {
  button->SetStyle(age->IsGiven() ? Style::Active : Style::Disabled, CTAButton::StyleColor::Primary);
}

void AgeGateModal::OnConfirm() {
  if (!age->IsGiven()) return FloatingTextManager::SpawnTextUI("ID_AGEGATE_TITLE");
  if (age->Age() >= Hux::Zentro::Hub::Instance()->TosManager->GetAgeGate()) {
    callback(true);
    return CloseWindow();
  }
  MessageText->SetText("ID_AGEGATE_LOCKOUT");
  AgeLabel->SetRendering(false);
  for (const auto& part : {LeftButton, RightButton, SliderBar}) part->SetActive(false);
  button->SetVisible(false);
}

}  // namespace WylApp
