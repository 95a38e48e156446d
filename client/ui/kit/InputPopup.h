/*
 * Declares a window that asks for one line of data from the player and answers through callbacks.
 * Callers use Show, and the window fills itself from InitData in SetupWindow.
 */
#pragma once

#include <string>

#include "client/ui/kit/CTAButton.h"
#include "client/ui/window/Window.h"
#include "toolkit/controls/TextInput.h"

// Asks for a text, such as a name.
class InputPopup : public Hux::Window {
 public:
  struct InitData {
    std::string title, startingText;
    Hux::Action<const std::string&> onConfirm;
    Hux::Action<> onCancel;  // called after a tap beside the window
  };

  // Without onCancel, a tap beside the window just closes it.
  static void Show(const std::string& title, const std::string& startingText,
                   const Hux::Action<const std::string&>& onConfirm, const Hux::Action<>& onCancel = {});

  void SetupWindow() override;

  static void describe(auto& type) {
    Fields<&InputPopup::titleLabel, &InputPopup::confirmButton, &InputPopup::inputField>(type);
  }

 private:
  void HandleClose(engine::SceneObject* clickedObject);
  void HandleConfirm();

  engine::Ref<toolkit::Label> titleLabel;
  engine::Ref<CTAButton> confirmButton;
  engine::Ref<toolkit::TextInput> inputField;
  // Kept after the setup, because the handlers need the callbacks when the player answers.
  InitData data_;
};
