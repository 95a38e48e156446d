/*
 * Lays out a text field with two buttons and reports the outcome through closeCB. Render binds the
 * parts and creates the buttons, ShowTexts fills in the texts after mounting and after updates,
 * and both buttons end in Close.
 */
#include "client/ui/kit/GenericInputModal.h"

#include "client/ui/kit/CTAButtonView.h"
#include "client/ui/kit/QueltWindowLayer.h"
#include "client/ui/window/WindowManager.h"

ReactiveViewLayer::ElementPtr GenericInputModal::Render() {
  const auto button = [](const char* text, CTAButton::StyleColor color, Hux::Action<> onClick) -> CTAButtonProperties {
    return {
        .label1 = text, .color = color, .width = kButtonWidth, .height = kButtonHeight, .onClick = std::move(onClick)};
  };
  using enum CTAButton::StyleColor;
  auto root = GetComponentRoot();
  root->Add(Bind("DescriptionLabel"));
  root->Add(Bind("InputField"));
  root->Add(Bind("OKButtonContainer"))
      ->Add(CTAButtonView::Element("DoneButton", button("ID_OK", Primary, {this, &GenericInputModal::OnOK})));
  root->Add(Bind("CancelButtonContainer"))
      ->Add(
          CTAButtonView::Element("CancelButton", button("ID_CANCEL", Secondary, {this, &GenericInputModal::OnCancel})));
  return root;
}

void GenericInputModal::ShowTexts() {
  m_descLbl->SetText(props->description);
  m_input->SetDefaultText(props->defaultText);
}

void GenericInputModal::OnOK() {
  // An empty field counts as the default: with a defaultText of "Base" and nothing typed, the
  // callback receives true and "Base".
  Close(/*isConfirmed=*/true, m_input->Value().empty() ? props->defaultText : m_input->Value());
}

// Callers have to check the flag and not the text, because a confirmed text is empty too if there
// is no default.
void GenericInputModal::OnCancel() { Close(/*isConfirmed=*/false, ""); }

// Closes this dialog first, because the callback may open the next one.
void GenericInputModal::Close(bool isConfirmed, std::string text) {
  // Copied before closing, because the props may go away with the view. The text is passed by
  // value for the same reason.
  const auto closeCB = props->closeCB;
  // Closes whatever is on top of this layer, which relies on this dialog being the topmost one.
  Hux::WindowManager::Instance()->CloseTop(QueltWindowLayer::Modal());
  if (closeCB) closeCB(isConfirmed, text);
}
