/*
 * Borrows the map's camera for the boss cinematic, shows commander portraits over the bosses, and
 * gives the camera back. OnStart moves the camera under the cinematic's transform, IsReady makes
 * the portraits once the overlay exists, and Begin switches off the ground camera. The clip's
 * events travel through the Dispatcher to OnShowIntroPicks, which fades the portraits, while
 * OnLateUpdate keeps them over their bosses. Finish, Skip and OnDestroy all lead to ReturnCamera,
 * where `hasCamera_` makes sure that the camera is returned once.
 */
#include "client/modes-extra/ave/map/AvEIntroTransition.h"

#include <utility>

#include "client/assets/Assets.h"
#include "client/core/runtime/Util.h"
#include "client/modes-extra/ave/data/AvEActions.h"
#include "client/modes-extra/ave/rules/AvEUtils.h"
#include "client/modes-extra/ave/screens/AvEUIConfig.h"
#include "client/modes-extra/ave/store/AvEStore.h"
#include "client/rules/data/CommanderRows.h"
#include "client/rules/data/WorldRulesFacade.h"
#include "client/session/LocalPlayerUtils.h"
#include "client/startup/cinematics/CinematicManager.h"
#include "client/startup/cinematics/CinematicOverlay.h"
#include "client/startup/cinematics/CinematicTracks.h"
#include "client/startup/cinematics/WorldIntroData.h"
#include "client/ui/kit/PlayerFaction.h"
#include "client/ui/kit/TransitionOverlay.h"
#include "client/ui/widgets/UITextureRef.h"
#include "client/ui/window/WindowManager.h"
#include "client/world/camera/GroundCameraDirector.h"
#include "client/world/camera/WorldCameraStore.h"
#include "engine/scene/World.h"
#include "toolkit/motion/Tweens.h"

REGISTER_CLASS(AvEIntroTransition, WylApp::CinematicController);

using engine::SceneObject;
using engine::Vector3;
using ReactiveViewLayer::Dispatcher;
using WylApp::CinematicManager;

// Accepts null, so that a template may lack one of the optional children looked up by name.
static void SetActiveIfPresent(SceneObject* object, bool isOn) {
  if (object) object->SetActive(isOn);
}

// ---- Borrowing the map's camera

void AvEIntroTransition::OnStart() {
  CinematicController::OnStart();
  const WorldCameraStore& cameras = WorldCameraStore::Instance();
  groundCamera = cameras.CameraDirector();
  // Taken before the camera is moved, because Skip needs the target that the player had on the
  // map.
  if (groundCamera) lookAt_ = groundCamera->CurrentLookAtPoint();
  mainCamera = cameras.Camera() ? &cameras.Camera()->Owner() : nullptr;
  CinematicManager& cinematics = CinematicManager::Instance();
  const auto* data = cinematics.cinematicData.GetIf<WylApp::WorldIntroData>();
  // Without the intro data or a camera, nothing is borrowed: `hasCamera_` stays false and
  // ReturnCamera later leaves the camera alone.
  if (data && mainCamera) {
    originalCameraParent = data->originalCameraParent;
    mainCamera->SetParent(data->homebaseTransform.Get());
    hasCamera_ = true;
  }
  SceneObject* offset = Hux::Util::GetObjectExactMatch(&Owner(), "Offset");
  // Places the scenery relative to the camera, so the clip fits wherever the camera happens to be
  // when it starts.
  if (offset && mainCamera) offset->SetPosition(mainCamera->Position() + AvEUIConfig::Instance().geoOffset);

  const bool isTehlani = LocalPlayerUtils::IsTehlani();
  SetActiveIfPresent(TehlaniParent.Get(), isTehlani);
  SetActiveIfPresent(KovantParent.Get(), !isTehlani);
  BossGOs = BySide(KovantBossGOs, TehlaniBossGOs);
  // Paired with the UnregisterHandler in OnDestroy, which must name the same method.
  Dispatcher::RegisterHandler(this, &AvEIntroTransition::OnShowIntroPicks);
  if (auto* director = Tracks()) {
    cinematics.InitTimeline(*director, mainCamera.Get());
  } else {
    engine::log::Error("No director found on {}", Owner().Path());
  }
  if (auto* overlay = TransitionOverlay::Instance()) overlay->TransitionSquint(0.75f);
}

bool AvEIntroTransition::IsReady() {
  // MakePortraits dereferences the overlay, so this check has to come first.
  if (!WylApp::CinematicOverlay::Instance()) return false;
  // The flag is set even if MakePortraits gives up early, so later calls neither retry nor add a
  // second set of portraits.
  if (!std::exchange(hasPortraits_, true)) MakePortraits();
  return true;
}

void AvEIntroTransition::Begin() {
  // The ground camera stays off until ReturnCamera enables it again, so that it doesn't steer the
  // camera during the clip.
  if (groundCamera) groundCamera->Disable();
}

void AvEIntroTransition::ReturnCamera() {
  // Finish and OnDestroy may both get here. A second pass would take the map's own camera parent
  // for the temporary one and destroy it, so the flag is cleared before anything else.
  if (!std::exchange(hasCamera_, false)) return;
  if (groundCamera) {
    groundCamera->Enable();
    groundCamera->ReturnToRig(-1);
  }
  if (!mainCamera || !originalCameraParent) return;
  // The order matters: the temporary parent must be read before the camera leaves it, and
  // destroyed only afterwards, or the camera would be destroyed along with it.
  SceneObject* transitionParent = mainCamera->Parent();
  mainCamera->SetParent(originalCameraParent.Get());
  engine::Destroy(transitionParent);
}

void AvEIntroTransition::Finish() {
  NotifyEnded(sceneName);
  ReturnCamera();
  if (auto* overlay = TransitionOverlay::Instance()) overlay->TransitionUnSquint(0.5f);
  // Sent after ReturnCamera, so that handlers of this action find the camera back under its old
  // parent and the ground camera enabled.
  Dispatcher::Dispatch(AvE::IntroTransitionComplete());
  End();
}

// Ends the cinematic early, and sends the camera back to its old target, because it is still far from the map.
void AvEIntroTransition::Skip() {
  // Copied to locals because Finish calls End; nothing after that should rely on this object's
  // members.
  const auto camera = groundCamera;
  const Vector3 lookAt = lookAt_;
  if (auto* tracks = Tracks()) tracks->Stop();
  Finish();
  // Has to follow Finish, whose ReturnCamera sends the camera to its rig without a target; this
  // call then supplies the old one.
  if (camera) camera->ReturnToRig(-1, lookAt);
}

// Gives the camera back to the map, even if the cinematic did not finish.
void AvEIntroTransition::OnDestroy() {
  Dispatcher::UnregisterHandler(this, &AvEIntroTransition::OnShowIntroPicks);
  ReturnCamera();
  CinematicController::OnDestroy();
}

// ---- Portraits

void AvEIntroTransition::MakePortraits() {
  // The elites come from the run's type and the player's faction, their number from its
  // difficulty. If the overlay's portrait template, the UI root or one of these configs can't be
  // found, the cinematic plays without portraits.
  const auto instance = AvEStore::Instance().GetState()->InstanceData;
  const std::string configId = instance ? instance->aveConfigId : "";
  const auto* type = AvEUtils::GetConfig(configId);
  const auto* difficulty = AvEUtils::GetDifficultyConfig(configId);
  const auto* elites = type ? type->eliteCommanderIds.Find(LocalPlayerUtils::Faction()) : nullptr;
  auto* portrait = Hux::Assets::Load<SceneObject>("UI/SharedComponents/AvE/CommanderIconWidget_AvEBoss");
  auto* windows = Hux::WindowManager::Instance();
  SceneObject* uiRoot = windows ? windows->GetUiRoot() : nullptr;
  if (!elites || !difficulty || !portrait || !uiRoot) return;
  SceneObject& overlay = WylApp::CinematicOverlay::Instance()->Owner();
  for (std::size_t i = 0; i < elites->size() && i < BossGOs.size(); ++i) {
    if (!BossGOs[i]) continue;
    // With a `maxElites` of 2 and three bosses, 0 and 1 get portraits and boss 2 is hidden.
    // `cmp_less` compares the unsigned index with the limit correctly even if the limit is
    // negative.
    if (std::cmp_less(i, difficulty->maxElites)) {
      portraitMovers.push_back(std::make_unique<PortraitMover>(
          BossGOs[i], *Hux::Util::AddChild(&overlay, portrait), (*elites)[i], WorldCameraStore::Instance().Camera(),
          uiRoot->GetInChildren<engine::Camera>(engine::Inactive::Included)));
    } else if (SceneObject* parent = BossGOs[i]->Parent()) {
      SetActiveIfPresent(parent->Parent(), /*isOn=*/false);  // this boss is not part of the run
    }
  }
}

// Sends one equal flag per boss position. There are never more portraits than positions, so each
// portrait gets a flag.
void AvEIntroTransition::DispatchPicks(bool show) const {
  Dispatcher::Dispatch(AvE::ShowIntroPicks{std::vector<bool>(BossGOs.size(), show)});
}

void AvEIntroTransition::OnShowIntroPicks(const AvE::ShowIntroPicks& action) {
  for (std::size_t i = 0; i < portraitMovers.size() && i < action.show.size(); ++i) {
    portraitMovers[i]->UpdatePosition(action.show[i]);
  }
}

void AvEIntroTransition::OnLateUpdate() {
  // Done late in the frame, so that the portraits follow the positions that the camera and the
  // bosses have reached by then.
  for (const auto& mover : portraitMovers) mover->Follow();
}

// The portrait must already be a child of the overlay, because its parent is passed to the
// position helper. The lambda holds its own reference to the boss and falls back to the origin
// once the boss is gone.
AvEIntroTransition::PortraitMover::PortraitMover(const engine::Ref<SceneObject>& refGO, SceneObject& portraitGO,
                                                 const std::string& commanderId, engine::Camera* worldCamera,
                                                 engine::Camera* uiCamera)
    : portraitGO(&portraitGO),
      uiHelper(
          worldCamera, uiCamera, [refGO] { return refGO ? refGO->Position() : Vector3(0); }, portraitGO.Parent()) {
  SetUpPortrait(commanderId);
  Follow();
}

void AvEIntroTransition::PortraitMover::SetUpPortrait(const std::string& commanderId) {
  using Hux::Util::GetObjectExactMatch;
  // A fade of zero duration makes the portrait invisible at once, in line with `showPick` being
  // false, so the first show fades in from nothing.
  toolkit::AlphaTween::Begin(*portraitGO, 0, 0);
  SetActiveIfPresent(GetObjectExactMatch(portraitGO, "Arrow"), /*isOn=*/true);
  SetActiveIfPresent(GetObjectExactMatch(portraitGO, "Archetype"), /*isOn=*/false);
  SetActiveIfPresent(GetObjectExactMatch(portraitGO, "Power"), /*isOn=*/false);
  const std::string& faction = LocalPlayerUtils::Faction();
  SetActiveIfPresent(GetObjectExactMatch(portraitGO, PlayerFaction::Opposite(faction)), /*isOn=*/false);
  SceneObject* side = GetObjectExactMatch(portraitGO, faction);
  // The template has a branch per faction, each with one child per state. Only the "normal" child
  // of the player's faction is left on, and it receives the commander's picture.
  SetActiveIfPresent(side, /*isOn=*/true);
  for (const char* state : {"hidden", "defeated"}) SetActiveIfPresent(GetObjectExactMatch(side, state), /*isOn=*/false);
  SceneObject* normal = GetObjectExactMatch(side, "normal");
  SetActiveIfPresent(normal, /*isOn=*/true);
  auto* texture = Hux::Util::FindComponent<Hux::UITextureRef>(normal);
  if (!texture) return engine::log::Error("Missing UITextureRef on {}", portraitGO->Name());
  const auto* commander = WorldRulesFacade::Instance().GetCommanderConfig(commanderId);
  if (commander) texture->SetBaseTexturePath("Bundles/UITextures/" + commander->spriteName);
}

void AvEIntroTransition::PortraitMover::Follow() {
  if (!portraitGO) return;  // destroyed with the cinematic overlay, which contains it
  const AvEUIConfig& config = AvEUIConfig::Instance();
  uiHelper.SetPosition(*portraitGO, config.worldOffset, config.uiOffset);
}

void AvEIntroTransition::PortraitMover::UpdatePosition(bool show) {
  // A repeated request would otherwise restart the fade.
  if (show == showPick || !portraitGO) return;
  showPick = show;
  // Moves the portrait before it begins to appear, without waiting for the next OnLateUpdate.
  Follow();
  const float fadeDuration = show ? 0.3f : 0.2f;
  toolkit::AlphaTween::Begin(*portraitGO, fadeDuration, show ? 1 : 0)->method = toolkit::Tween::Method::EaseInOut;
}
