#pragma once

#include <string>
#include <vector>

#include "client/ui/window/Window.h"

namespace WylApp {

// For developers: a list of scenes to load. The mode "DebugWindow" opens it.
class SceneLoaderUI : public Hux::Window {
 public:
  struct InitInfo : Hux::WindowInitInfo {
    std::vector<std::string> SceneIds;  // without an InitInfo, all scenes of the game are listed
  };

  void SetupWindow() override;

  static void describe(auto& type) {
    Fields<&SceneLoaderUI::ButtonPrefab, &SceneLoaderUI::ButtonsContainer, &SceneLoaderUI::LoadingSceneOverlay>(type);
  }

 private:
  void AddButton(const std::string& sceneId);
  void LoadScene(const std::string& sceneId);

  engine::Ref<engine::SceneObject> ButtonPrefab, ButtonsContainer, LoadingSceneOverlay;
};

}  // namespace WylApp
