/*
 * Runs the switches and the tap view of a town scene. The switches keep a step or a flag of their
 * own and show or hide objects to match it, while the two light pattern switches also share one
 * saved pair of textures. Regions are loaded as additional scenes by a routine that runs over
 * several frames. For the tap view, vendors are prepared at the start and taps are heard once the
 * camera director and the input manager exist. A menu entry asks the game to change to the town
 * scene.
 */
#include "client/devtools/zoo/ZooRegion.h"

#include "client/core/runtime/Util.h"
#include "client/fx/CurveManager.h"
#include "client/modes/DebugModes.h"
#include "client/modes/GameModeCog.h"
#include "client/world/camera/MainGameCamera.h"
#include "client/world/camera/SimpleGroundCameraMode.h"
#include "client/world/input/InputManager.h"
#include "client/world/render/VerdanceClock.h"
#include "engine/core/Log.h"
#include "engine/gui/DevMenu.h"
#include "engine/physics/Rays.h"
#include "engine/scene/World.h"

using engine::Ref;
using engine::SceneObject;
using engine::World;
using engine::log::Info;

REGISTER_CLASS(ZooRegionCameraInitializer, engine::Component);
REGISTER_CLASS(ZooRegionCycleScenes, engine::Component);
REGISTER_CLASS(ZooRegionCycleCookies, engine::Component);
REGISTER_CLASS(ZooRegionToggleCookie, engine::Component);
REGISTER_CLASS(ZooRegionToggleDayNight, engine::Component);
REGISTER_CLASS(ZooRegionToggleGroundCover, engine::Component);
REGISTER_CLASS(ZooRegionVendorObject, engine::Component);
REGISTER_CLASS(ZooRegionVendorViewTester, engine::Component);

// Ignores null, so a reference that was left empty in the scene needs no check by the callers.
// ZooRegionCycleScenes has a member of the same name that hides this function, hence the :: there.
static void Show(const Ref<SceneObject>& object, bool isShown) {
  if (object) object->SetActive(isShown);
}

// ---- The camera

void ZooRegionCameraInitializer::Init() { MainGameCamera::InitForRegion(); }

void ZooRegionCameraInitializer::OnStart() {
  StartRoutine([this]() -> engine::Routine {
    while (!MainGameCamera::Instance()) co_await engine::NextFrame();
    Init();
  });
}

// ---- Regions of both factions

void ZooRegionCycleScenes::Show(int step) const {
  ::Show(groundTehlani, step == 3);
  ::Show(groundKovant, step == 0);
  ::Show(objectsTehlaniBuildings, step == 3);
  ::Show(objectsKovantBuildings, step == 0);
  ::Show(objectsTehlaniRegion, step == 1);
  ::Show(objectsKovantRegion, step == 2);
  ::Show(switchGroundCoverGO, step == 1);
}

// Steps through 0, 1, 2, 3 and back to 0. Step 1 loads the Tehlani region, step 2 unloads it and
// loads the Kovant region, and step 3 unloads that one. OnStart already shows step 3 without
// changing sceneIndex, so the first call goes on with step 0.
void ZooRegionCycleScenes::Toggle() {
  World& world = World::Instance();
  // The exchange returns the old value, so the villager is looked up and hidden at the first call
  // only.
  if (!std::exchange(gotVillagers, true)) {
    gameVillagerGO = world.Find(gameVillagerGOString);
    ::Show(gameVillagerGO, /*isShown=*/false);
  }
  if (sceneIndex >= 4) sceneIndex = 0;
  if (sceneIndex == 2) world.UnloadScene(gameSceneTehlani);
  if (sceneIndex == 3) world.UnloadScene(gameSceneKovant);
  if (sceneIndex == 1) StartRoutine(LoadLevel(gameSceneTehlani, bridgeTehlaniGOString, /*delaysActivation=*/true));
  if (sceneIndex == 2) StartRoutine(LoadLevel(gameSceneKovant, bridgeKovantGOString, /*delaysActivation=*/false));
  Show(sceneIndex++);
}

// Takes its strings by value, because the routine goes on after Toggle has returned and needs its
// own copies.
engine::Routine ZooRegionCycleScenes::LoadLevel(std::string scene, std::string bridge, bool delaysActivation) {
  const auto loading = World::Instance().LoadScene(scene, World::Mode::Additive);
  if (!loading) co_return;
  if (delaysActivation) loading->allowActivation = false;
  while (!loading->IsDone()) {
    Info("{}", loading->Progress());
    // At 0.9 the scene is allowed to activate, and the half second gives it time to do so before
    // the bridge is looked up by name. A bridge that is not found, or has no children, is passed
    // over.
    if (loading->Progress() == 0.9f) {
      loading->allowActivation = true;
      co_await engine::Seconds(0.5f);
      const SceneObject* found = World::Instance().Find(bridge);
      if (found && found->ChildCount() > 0) found->Child(0)->SetActive(true);
    }
    co_await engine::NextFrame();
  }
}

// Unloads the loaded regions. They are separate scenes, so they would otherwise remain.
void ZooRegionCycleScenes::OnDestroy() {
  World& world = World::Instance();
  for (const std::string& scene : {gameSceneTehlani, gameSceneKovant}) {
    // Either region may never have been loaded, or may have been unloaded by Toggle already.
    if (world.IsLoaded(scene)) world.UnloadScene(scene);
  }
}

// ---- Light patterns

SceneHelper* ZooRegionCookies::FindLight() {
  const SceneObject* manager = World::Instance().Find(gameManagerGOString);
  auto* light = manager ? manager->Get<SceneHelper>() : nullptr;
  // Both switches come through here before they replace a texture, and gotTextures is common to
  // them, so the saved pair is the scene's own and not a pattern set by the other switch. Without
  // a light nothing is marked as saved, and the next call tries again.
  if (light && !gotTextures) {
    gotTextures = true;
    stageLightingTexture = light->stageLightingTexture;
    cookieTexture = light->cookieTexture;
  }
  return light;
}

void ZooRegionCookies::SetTextures(SceneHelper& light, const Ref<engine::Texture>& texture) {
  light.stageLightingTexture = light.cookieTexture = texture;
}

void ZooRegionCookies::RestoreTextures(SceneHelper& light) {
  light.stageLightingTexture = stageLightingTexture;
  light.cookieTexture = cookieTexture;
}

void ZooRegionCycleCookies::ShowLabels(std::size_t step) const {
  const std::array<Ref<SceneObject>, 5> labels = {oneLabel, twoLabel, threeLabel, fourLabel, onLabel};
  Show(toggleLabels, /*isShown=*/false);
  Show(cycleLabels, /*isShown=*/true);
  // Label 4 is onLabel, which stands for the scene's own textures, as at the start.
  for (std::size_t i = 0; i < labels.size(); ++i) Show(labels[i], i == step);
}

void ZooRegionCycleCookies::Toggle() {
  SceneHelper* light = FindLight();
  if (!light) return;
  const std::array<Ref<engine::Texture>, 4> textures = {oneTexture, twoTexture, threeTexture, fourTexture};
  // There is one step more than there are textures: 0 to 3 set a pattern, 4 restores the scene's
  // own. Only 5 is greater than the size of 4 and wraps to 0, so a >= here would lose the
  // restoring step.
  if (sceneIndex > textures.size()) sceneIndex = 0;
  if (sceneIndex < textures.size()) {
    SetTextures(*light, textures[sceneIndex]);
  } else {
    RestoreTextures(*light);
  }
  ShowLabels(sceneIndex++);
}

void ZooRegionToggleCookie::OnStart() {
  sceneToggle = false;
  ShowLabels();
}

void ZooRegionToggleCookie::ShowLabels() const {
  Show(toggleLabels, /*isShown=*/true);
  Show(cycleLabels, /*isShown=*/false);
  Show(onLabel, !sceneToggle);
  Show(offLabel, sceneToggle);
}

void ZooRegionToggleCookie::Toggle() {
  SceneHelper* light = FindLight();
  if (!light) return;
  // True while the flat texture is in use. It changes only after the light was found, so the
  // labels keep matching the light.
  sceneToggle = !sceneToggle;
  if (sceneToggle) {
    SetTextures(*light, flatTexture);
  } else {
    RestoreTextures(*light);
  }
  ShowLabels();
}

// ---- Day, night and ground cover

void ZooRegionToggleDayNight::OnStart() {
  sceneToggle = false;
  Show(day, /*isShown=*/false);
  Show(night, /*isShown=*/true);
}

void ZooRegionToggleDayNight::OnUpdate() {
  // Cleared in every frame, because an override set elsewhere in the meantime would hold the light
  // at a fixed time of day.
  if (timeOfDayScript && timeOfDayScript->timeOfDayOverride) timeOfDayScript->timeOfDayOverride = nullptr;
}

void ZooRegionToggleDayNight::Toggle() {
  sceneToggle = !sceneToggle;
  if (auto* clock = VerdanceClock::Instance()) clock->WarpToNextPhase();
}

void ZooRegionToggleGroundCover::SwitchGroundCover() {
  groundCoverOn = !groundCoverOn;
  Info("{}", groundCoverOn ? "True" : "False");
  // The first call finds the object and hides it. The reference is kept for the second call, which
  // shows the same object again without a search.
  if (groundCoverOn) groundCoverGO = World::Instance().Find(groundCoverGOString);
  Show(groundCoverGO, !groundCoverOn);
}

// ---- Views of buildings

static SceneObject* FindEither(const Ref<SceneObject>& vendor, const char* name, const char* other) {
  // The first name wins if the vendor has both.
  SceneObject* found = Hux::Util::GetObject(vendor, name);
  return found ? found : Hux::Util::GetObject(vendor, other);
}

SceneObject* ZooRegionVendorViewTester::FindMountPoint(const Ref<SceneObject>& vendor) {
  return FindEither(vendor, "MountPoint", "CamMountPoint");
}
SceneObject* ZooRegionVendorViewTester::FindLookAtPoint(const Ref<SceneObject>& vendor) {
  return FindEither(vendor, "LookatPoint", "CamLookAtPoint");
}

void ZooRegionVendorViewTester::OnStart() {
  for (const auto& vendor : VendorObjects) {
    SceneObject* mount = FindMountPoint(vendor);
    SceneObject* lookAt = FindLookAtPoint(vendor);
    // A vendor needs both points. One that lacks either gets no component, so OnTap treats it like
    // any other object.
    if (!mount || !lookAt) continue;
    auto* view = vendor->Add<ZooRegionVendorObject>();
    view->Mount = mount;
    view->LookAt = lookAt;
  }
  StartRoutine(SetUp());
}

engine::Routine ZooRegionVendorViewTester::SetUp() {
  // Each pass waits a frame and then asks the camera mode on this object for its director, which
  // may not be there yet. Listening starts after the loop, so OnTap can use m_cameraDirector
  // without a check.
  while (!m_cameraDirector || !InputManager::Instance()) {
    co_await engine::NextFrame();
    const auto* mode = Owner().Get<SimpleGroundCameraMode>();
    if (mode) m_cameraDirector = mode->CameraDirector;
  }
  Listen(&InputEventDispatcher::OnTap, &ZooRegionVendorViewTester::OnTap);
}

void ZooRegionVendorViewTester::OnTap(engine::Vector2 pos) {
  auto* main = MainGameCamera::Instance();
  const auto* camera = main ? main->Camera() : nullptr;  // does not see widgets
  // The culling mask limits the ray to the layers that this camera draws.
  const auto hit =
      camera ? engine::CastRay(camera->ScreenToRay(pos), engine::kInfiniteLength, camera->cullingMask) : std::nullopt;
  if (!hit) {
    Info("No object hit");
    return Info("No object tapped");
  }
  const SceneObject& object = hit->collider->Owner();
  Info("Hit collider game object: {}", object.Name());
  // The collider may belong to a part of the building, while the component is on the vendor object
  // above it.
  const auto* vendor = object.GetInParents<ZooRegionVendorObject>();
  if (!vendor) return Info("hit object is not a vendor");
  Info("hit vendor");
  const CurveManager& curves = CurveManager::Instance();
  m_cameraDirector->MoveToGuides(vendor->Mount.Get(), vendor->LookAt.Get(), curves.ZoomInDuration,
                                 curves.ZoomOutDuration, curves.ZoomInToTarget, curves.ZoomOutFromTarget);
}

// ---- Developers' menu

static const engine::DevMenu townLooks("Look/Town", [] {
  using namespace WylGameplay;
  GameModeCog::TransitionIfPossible(GameModeCog::MODE_DEBUG_SCENE, DebugSceneMode::DebugSceneModeData{"ZooTown"});
});
