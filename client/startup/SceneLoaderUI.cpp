/*
 * Lists scenes as buttons, one for each id. A click shows the loading overlay with the scene's
 * name, closes the window and then has the world load the scene.
 */
#include "client/startup/SceneLoaderUI.h"

#include "client/core/runtime/SafeAction.h"
#include "client/core/runtime/Util.h"
#include "client/ui/widgets/UIUtils.h"
#include "engine/core/Log.h"
#include "engine/scene/World.h"
#include "toolkit/input/Listener.h"
#include "toolkit/text/Label.h"

namespace WylApp {

REGISTER_CLASS(SceneLoaderUI, Hux::Window);

void SceneLoaderUI::SetupWindow() {
  Window::SetupWindow();
  const auto info = Window::InitInfo<InitInfo>();
  // An InitInfo with an empty list gives no buttons; only a missing one falls back to the build's
  // scenes.
  for (const std::string& id : info ? info->SceneIds : engine::World::Instance().buildScenes) AddButton(id);
}

void SceneLoaderUI::AddButton(const std::string& sceneId) {
  engine::SceneObject* button = Hux::Util::AddChild(ButtonsContainer, ButtonPrefab);
  Hux::Util::FindComponent<toolkit::Label>(button)->SetText(sceneId);
  // The id is captured by value, since the click comes long after the caller's string may be gone.
  toolkit::Listener::Get(*button).onClick +=
      Hux::SafeAction::Wrap(this, [this, sceneId](engine::SceneObject*) { LoadScene(sceneId); });
}

void SceneLoaderUI::LoadScene(const std::string& sceneId) {
  engine::log::Info("sceneId: {}", sceneId);
  LoadingSceneOverlay->SetActive(true);
  Hux::UIUtils::SetLabelContents(LoadingSceneOverlay.Get(), "Label", "Loading " + sceneId);
  CloseWindow();
  engine::World::Instance().LoadScene(sceneId);
}

}  // namespace WylApp
