#pragma once

#include "client/session/settings/SettingsPage.h"

// Answers what newcomers ask most. Further questions go by mail, where the backend names an address.
class HelpPopup : public SettingsPage {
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
