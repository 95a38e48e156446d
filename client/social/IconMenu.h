#pragma once

#include <cstddef>
#include <string>
#include <vector>

#include "client/ui/window/Window.h"
#include "toolkit/layout/Grid.h"
#include "toolkit/scroll/ScrollView.h"

// A window with icons to choose from, in rows of six.
class IconMenu : public Hux::Window {
 public:
  struct InitInfo {
    std::vector<std::string> iconList;      // paths of textures
    std::vector<engine::Color> iconColors;  // tints, in the order of `iconList`; missing or transparent: no tint
    Hux::Action<int> confirmationCallback;  // gets the index of the chosen icon, or -1
  };
  static void Open(const InitInfo& info);

  void SetupWindow() override;

  static void describe(auto& type) { Fields<&IconMenu::closeButton, &IconMenu::scroll, &IconMenu::grid>(type); }

 private:
  void SetUpCell(engine::SceneObject& cell, std::size_t index);
  void Finish();

  InitInfo initInfo;
  engine::Ref<engine::SceneObject> closeButton;
  engine::Ref<toolkit::ScrollView> scroll;
  engine::Ref<toolkit::Grid> grid;
  int selectedIcon = -1;  // -1: none yet
};
