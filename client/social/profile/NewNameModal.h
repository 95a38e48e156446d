#pragma once

#include <string>

#include "client/ui/kit/NoxModal.h"
#include "toolkit/controls/TextInput.h"

struct PlayerRenamed {};  // the local player has a new name

// Lets the player choose a new name. The first time is free.
class NewNameModal : public NoxModal {
 public:
  using OnClosed = Hux::Action<const std::string&>;  // gets the new name, or "" if it hasn't changed

  static Hux::WindowInfoPtr Open(const OnClosed& onClosed);

  void SetupWindow() override;
  void OnBackClicked() override { Finish(""); }
  void OnClickBackground(SceneObject*) override { Finish(""); }

  static void describe(auto& type) {
    Fields<&NewNameModal::ButtonContainer, &NewNameModal::InputField, &NewNameModal::Errors>(type);
    type.method("OnTerms", &NewNameModal::OnTerms);
    type.method("OnPrivacy", &NewNameModal::OnPrivacy);
  }

 private:
  void ShowButton();
  void OnConfirm();
  void OnReply(const std::string& error);
  void Finish(const std::string& newName);
  void OnTerms();
  void OnPrivacy();

  engine::Ref<toolkit::Widget> ButtonContainer;
  engine::Ref<toolkit::TextInput> InputField;
  engine::Ref<toolkit::Label> Errors;
  engine::Ref<CTAButton> button;
  std::string currentName, requestedName;
  bool isBusy = false;  // the backend has not answered yet
  bool freeRename = false;
};
