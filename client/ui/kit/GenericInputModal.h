#pragma once

#include <string>

#include "client/core/runtime/Action.h"
#include "client/ui/view/ViewComponent.h"
#include "toolkit/controls/TextInput.h"
#include "toolkit/text/Label.h"

struct GenericInputModalProperties : ReactiveViewLayer::GameObjectProperties {
  std::string defaultText;  // shown, and returned, if nothing is typed
  std::string description;
  Hux::Action<bool, const std::string&> closeCB;  // receives whether the player confirmed, and the text
};

// A text field with OK and Cancel, for a window that shows a view: ReactModal::Open<GenericInputModal>(...).
class GenericInputModal : public ReactiveViewLayer::View<GenericInputModalProperties> {
 public:
  static constexpr int kButtonWidth = 298;
  static constexpr int kButtonHeight = 88;

  ReactiveViewLayer::ElementPtr Render() override;
  void ComponentDidMount() override { ShowTexts(); }
  void ComponentDidUpdate() override { ShowTexts(); }

 private:
  void ShowTexts();
  void OnOK();
  void OnCancel();
  void Close(bool isConfirmed, std::string text);

  ReactiveViewLayer::Child<toolkit::Label> m_descLbl{this, "DescriptionLabel"};
  ReactiveViewLayer::Child<toolkit::TextInput> m_input{this, "InputField"};
};
