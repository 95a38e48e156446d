/*
 * Shows a question with up to three buttons and runs the callback of the one that is tapped. Open
 * passes the settings to the window, and SetupWindow copies them into info, which the tap handlers
 * read later. The three buttons share CloseWith, so that one question gets at most one answer.
 */
#include "client/ui/kit/GenericTriButtonModal.h"

#include "engine/core/NotifyAll.h"

REGISTER_CLASS(GenericTriButtonModal, NoxModal);

void GenericTriButtonModal::Open(const InitInfo& initInfo) {
  Show<GenericTriButtonModal>(initInfo, ".Open " + initInfo.title + " " + initInfo.msg);
}

void GenericTriButtonModal::SetupWindow() {
  info = Window::InitData<InitInfo>();
  constexpr auto secondary = CTAButton::StyleColor::Secondary;
  leftButton =
      AddButton(*CtaGrid, {info.leftButtonText, info.leftButtonSubtext, info.leftButtonIcon, info.leftButtonStyleColor},
                {this, &GenericTriButtonModal::OnLeftTapped});
  rightButton = AddButton(*CtaGrid, {info.rightButtonText, info.rightButtonSubtext, info.rightButtonIcon, secondary},
                          {this, &GenericTriButtonModal::OnRightTapped});
  thirdButton = AddButton(*CtaGrid, {info.thirdButtonText, info.thirdButtonSubText, info.thirdButtonIcon, secondary},
                          {this, &GenericTriButtonModal::OnThirdTapped});
  // Two buttons or fewer keep the width that they came with. The grid is repositioned afterwards,
  // because the cell width may have changed here.
  if (thirdButton) DistributeWidth();
  CtaGrid->Reposition();
  Title->SetText(info.title);
  MessageText->SetText(info.msg);
  NoxModal::SetupWindow();
}

void GenericTriButtonModal::DistributeWidth() {
  constexpr int margins = 64, gap = 16;
  // A root 1000 wide gives (1000 - 64) * 0.333, cut to 311 for each button, and cells of 327.
  // Three buttons and two gaps take 965, which fits.
  const int width = static_cast<int>(static_cast<float>(RootWidget->Width() - margins) * 0.333f);
  CtaGrid->cellWidth = static_cast<float>(width + gap);
  for (CTAButton* button : {leftButton.Get(), rightButton.Get(), thirdButton.Get()}) {
    if (button) button->SetWidth(width);
  }
}

void GenericTriButtonModal::TeardownWindow() {
  engine::NotifyAll("GenericTriButtonModal.onTeardownWindow", info.onTeardownWindow);
  NoxModal::TeardownWindow();
}

void GenericTriButtonModal::OnClickBackground(SceneObject*) {
  if (info.closeOnBGTap) CloseWindow();
}

void GenericTriButtonModal::CloseWith(const Hux::Action<>& callback) {
  // Taps that arrive after the window has begun to close are dropped, so a quick double tap can't
  // run two callbacks.
  if (GetState() != State::Open) return;  // already answered
  CloseWindow();                          // before the callback, which may open the next question
  engine::NotifyAll("the callback of a GenericTriButtonModal button", callback);
}
