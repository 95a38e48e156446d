#pragma once

#include <string>
#include <vector>

#include "client/ui/window/Window.h"

namespace WylApp {

// For developers: a list of scenes, of which a tap loads one. The mode "DebugWindow" opens it.
class SceneLoaderUI : public Hux::Window {
 public:
  struct InitInfo : Hux::WindowInitInfo {
    std::vector<std::string> SceneIds;  // all that the game has, unless whoever opens it names some
  };

  void SetupWindow() override;

  static void describe(auto& type) {
    Fields<&SceneLoaderUI::ButtonPrefab, &SceneLoaderUI::ButtonsContainer, &SceneLoaderUI::LoadingSceneOverlay>(
        type);
  }

 private:
  void AddButton(const std::string& sceneId);
  void LoadScene(const std::string& sceneId);

  engine::Ref<engine::SceneObject> ButtonPrefab, ButtonsContainer, LoadingSceneOverlay;
};

}  // namespace WylApp
