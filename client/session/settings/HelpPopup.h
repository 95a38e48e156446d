#pragma once

#include "client/ui/kit/NoxPopup.h"

// Answers newcomers' most common questions. Other questions can be sent by email, if the backend provides an address.
class HelpPopup : public NoxPopup {
 public:
  static void Open() { Show<HelpPopup>(); }

  void SetupWindow() override;

  static void describe(auto& type) {
    Fields<&HelpPopup::WriteButton>(type);
    type.method("OnWrite", &HelpPopup::OnWrite);
  }

 private:
  void OnWrite();

  engine::Ref<engine::SceneObject> WriteButton;
};
