/*
 * Declares a popup that is opened through Show with a callback and gives that callback the name of
 * the template whose button was clicked.
 */
#pragma once

#include <string>

#include "client/ui/window/Window.h"

// Lets developers choose the template of a new player.
class UserTemplateSelectPopup : public Hux::Window {
 public:
  struct InitData {
    Hux::Action<const std::string&> onConfirm;
  };
  static void Show(const Hux::Action<const std::string&>& onConfirm);

  void SetupWindow() override;

  static void describe(auto& type) { Fields<&UserTemplateSelectPopup::buttonPrefab>(type); }

 private:
  void Choose(const std::string& name);

  engine::Held<engine::SceneObject> buttonPrefab;
};
