#pragma once

#include <string>

#include "client/ui/kit/CTAButton.h"
#include "client/ui/kit/NoxModal.h"

// A question with up to three answers, each with a callback of its own:
//
//   GenericTriButtonModal::Open({.title = "ID_LEAVE", .msg = "ID_LEAVE_SURE",
//                                .leftButtonText = "ID_LEAVE", .onLeftTapped = {this, &AllianceView::OnLeave}});
class GenericTriButtonModal : public NoxModal {
 public:
  struct InitInfo {
    std::string title = {}, msg = {};
    std::string leftButtonText = {}, leftButtonSubtext = {}, leftButtonIcon = {};  // no text: no button
    Hux::Action<> onLeftTapped = {};
    CTAButton::StyleColor leftButtonStyleColor = CTAButton::StyleColor::Primary;
    std::string rightButtonText = {}, rightButtonSubtext = {}, rightButtonIcon = {};
    Hux::Action<> onRightTapped = {};
    std::string thirdButtonText = {}, thirdButtonSubText = {}, thirdButtonIcon = {};
    Hux::Action<> onThirdTapped = {};
    bool closeOnBGTap = true;             // a tap beside the window closes it, without any callback
    Hux::Action<> onTeardownWindow = {};  // called whenever the window closes
  };

  static void Open(const InitInfo& initInfo);

  void SetupWindow() override;
  void TeardownWindow() override;
  void OnClickBackground(SceneObject* clickedObject) override;

  static void describe(auto& type) {
    Fields<&GenericTriButtonModal::Title, &GenericTriButtonModal::MessageText, &GenericTriButtonModal::CtaGrid,
           &GenericTriButtonModal::RootWidget>(type);
  }

 private:
  void OnLeftTapped() { CloseWith(info.onLeftTapped); }
  void OnRightTapped() { CloseWith(info.onRightTapped); }
  void OnThirdTapped() { CloseWith(info.onThirdTapped); }
  void CloseWith(const Hux::Action<>& callback);
  void DistributeWidth();

  engine::Ref<toolkit::Label> Title, MessageText;
  engine::Ref<toolkit::Grid> CtaGrid;
  engine::Ref<toolkit::Widget> RootWidget;
  engine::Ref<CTAButton> leftButton, rightButton, thirdButton;
  InitInfo info;
};
