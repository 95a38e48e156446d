#pragma once

#include <string>
#include <string_view>

#include "client/ui/kit/CTAButton.h"
#include "client/ui/kit/NoxModal.h"

// Shows how much of something the player has, with an explanation and an optional button.
class GenericStatDisplayModal : public NoxModal {
 public:
  struct InitInfo {
    engine::Value data = {};                    // passed to the callback
    Hux::Action<const engine::Value&> cb = {};  // no callback: no button
    std::string iconPath = {}, title = {}, infoText = {};
    std::string buttonText = {};  // a localization id
    int count = 0;
  };

  static Hux::WindowInfoPtr Open(const InitInfo& initInfo);

  void SetupWindow() override;

  static void describe(auto& type) {
    Fields<&GenericStatDisplayModal::Title, &GenericStatDisplayModal::InfoText,
           &GenericStatDisplayModal::ItemContainer>(type);
  }

 private:
  CTAButton* ButtonIn(std::string_view container);
  void FillDisplay();
  void OnClickButton();

  engine::Ref<toolkit::Label> Title, InfoText;
  engine::Ref<toolkit::Widget> ItemContainer;
  engine::Ref<CTAButton> Button, FightButton, HarvestButton;
  InitInfo m_initInfo;
};
