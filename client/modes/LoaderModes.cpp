/*
 * Runs the developer modes. The two loader modes each create a camera of their own and open a
 * selection screen on entering, and undo both on leaving. ZooMode loads a scene on top of the
 * current ones and hands over to Begin, which sets up the camera, waits for the scene's ZooMap,
 * opens the HUD and announces the viewer; End reverses the announcement and the camera setup.
 * Begin and End are static, so the viewer can also run without a ZooMode.
 */
#include "client/modes/LoaderModes.h"

#include <stdexcept>

#include "client/devtools/combat-loader/CombatLoaderPopup.h"
#include "client/devtools/zoo/ZooLoader.h"
#include "client/devtools/zoo/ZooMap.h"
#include "client/kernel/GameFlowEvents.h"
#include "client/modes/GameModePropertiesInitializer.h"
#include "client/rules/CombatConfigManager.h"
#include "client/rules/CommanderLayoutConfigManager.h"
#include "client/ui/kit/QueltWindowLayer.h"
#include "client/ui/widgets/UIAtlasManager.h"
#include "client/ui/window/WindowManager.h"
#include "client/world/camera/MainGameCamera.h"
#include "engine/assets/Resources.h"
#include "engine/core/Time.h"
#include "engine/scene/World.h"

namespace WylGameplay {

// The caller owns the object and must destroy it; both loader modes do so in OnTransitioningOut.
static engine::SceneObject* MakeCamera(std::string name) {
  engine::SceneObject* object = engine::SceneObject::Create(std::move(name));
  object->Add<engine::Camera>();
  return object;
}

// ---- Battles

engine::Routine CombatLoaderMode::OnTransitioningIn(TransitionStatePtr) {
  // The popup needs these two. They are missing as long as nobody has signed in.
  if (!config::CombatConfigManager::IsLoaded() || !config::CommanderLayoutConfigManager::IsLoaded()) {
    // Thrown before the camera and the popup exist, so nothing has to be undone.
    throw std::runtime_error("the data for battles is not loaded yet");
  }
  camera = MakeCamera("CombatLoaderCamera");
  CombatLoaderPopup::Open();
  Hux::UIAtlasManager::Instance()->RunConfig("FrontEnd");
  co_return;
}

engine::Routine CombatLoaderMode::OnTransitioningOut(TransitionStatePtr) {
  CombatLoaderPopup::Close();
  engine::Destroy(camera);
  co_return;
}

// ---- Units

engine::Routine ZooLoaderMode::OnTransitioningIn(TransitionStatePtr) {
  camera = MakeCamera("ZooLoaderCamera");
  ZooLoader::Show();
  co_return;
}

engine::Routine ZooLoaderMode::OnTransitioningOut(TransitionStatePtr) {
  ZooLoader::Hide();
  engine::Destroy(camera);
  co_return;
}

std::string ZooModeInit::GetMapName() const {
  constexpr const char* kDefaultMap = "SimTempFirstMission_A01";
  if (MapName.empty()) {
    engine::log::Info("ZooModeInit.GetMapName() returning Default map name = {}", kDefaultMap);
    return kDefaultMap;
  }
  engine::log::Info("ZooModeInit.GetMapName() returning MapName = {}", MapName);
  return MapName;
}

engine::Routine ZooMode::OnTransitioningIn(TransitionStatePtr state) {
  // Kept in a member because OnTransitioningOut needs the name to unload the scene.
  scene_ = state->Data.As<ZooModeInit>().SceneName;
  engine::World::Instance().LoadScene(scene_, engine::World::Mode::Additive);
  co_await Begin(scene_);
}

// Takes the name by value: a routine keeps its own copy while it is suspended, whereas a reference
// could outlive the caller's string.
engine::Routine ZooMode::Begin(std::string scene) {
  MainGameCamera::InitForZoo();
  auto* camera = MainGameCamera::Instance();
  // The empty skybox removes the current one. The asset must exist, because the result of Load is
  // dereferenced unchecked.
  GameModePropertiesInitializer::Instance()->Initialize(
      *engine::resources::Load<GameModePropertiesConfig>("Config/ScriptableObjects/ZooGameModePropertiesConfig"), {},
      camera ? camera->Camera() : nullptr);
  constexpr float kTimeoutSeconds = 10;
  // Measured in real time, so the wait ends even if game time stands still.
  const float deadline = engine::time::Real() + kTimeoutSeconds;
  engine::Ref<ZooMap> map;
  // The scene may still be loading, so the map is looked up again in each frame until it is ready
  // or ten seconds have passed.
  while ((!map || !map->IsReady()) && engine::time::Real() < deadline) {
    co_await engine::NextFrame();
    const auto* object = engine::World::Instance().Find("ZooMap");
    map = object ? object->Get<ZooMap>() : nullptr;
  }
  if (map) {
    map->Init();
  } else {
    engine::log::Error("The scene {} has no ZooMap", scene);
  }
  Hux::WindowManager::Instance()->Open(QueltWindowLayer::Overlay(), "ZooHUDGlim");
  // The HUD is requested before the event is sent, with two frames in between.
  for (int frame = 0; frame < 2; ++frame) co_await engine::NextFrame();
  WylCommon::GameFlowEvents::GetInstance()->ShoutEvent(WylCommon::GAMEFLOW_Temp_TransitionToZooView);
  co_await engine::NextFrame();
}

void ZooMode::Unregister(TransitionStatePtr) {
  if (auto* windows = Hux::WindowManager::Instance()) windows->CloseAll();
}

void ZooMode::End() {
  WylCommon::GameFlowEvents::GetInstance()->ShoutEvent(WylCommon::GAMEFLOW_Temp_TransitionFromZooView);
  MainGameCamera::ExitForZoo();
}

engine::Routine ZooMode::OnTransitioningOut(TransitionStatePtr) {
  End();
  // The scene may not be loaded, for example if its name was wrong.
  if (engine::World::Instance().IsLoaded(scene_)) engine::World::Instance().UnloadScene(scene_);
  co_return;
}

}  // namespace WylGameplay
