/*
 * Sets up the battle camera from the settings of the map and lets a player view the field from the
 * opposite side. InitializeCameraToggle must run before HandleLogicInitDone, which needs the game
 * camera it stores. The latter fetches the director, finds out whether the view is inverted and
 * applies the config in SetCameraToConfig. The field of view is recalculated whenever the screen
 * size changes.
 */
#include "client/world/camera/CameraToggle.h"

#include <algorithm>
#include <cmath>
#include <limits>
#include <stdexcept>

#include "client/combat/scene/field/CombatCameraIntroOutroManager.h"
#include "client/combat/scene/field/CombatCameraManager.h"
#include "client/combat/session/CombatLordCog.h"
#include "client/combat/session/CombatLordContext.h"
#include "client/combat/sim/SimContextKnob.h"
#include "client/ui/kit/FromScreen.h"
#include "client/world/camera/MainGameCamera.h"
#include "engine/assets/Resources.h"
#include "engine/core/Format.h"
#include "engine/scene/World.h"

REGISTER_CLASS(CameraToggle, engine::Component);

using engine::SceneObject;

static engine::Ref<CameraToggle> cameraToggle;
static const engine::Quaternion kHalfTurn = engine::AngleAxis(180, {0, 1, 0});

// Rotates the object by half a turn around the center of the battlefield.
static void TurnToOtherSide(SceneObject& object) {
  // The center is the world's origin, so (10, 5, -20) becomes (-10, 5, 20).
  object.SetPosition(kHalfTurn * object.Position());
  object.SetRotation(kHalfTurn * object.Rotation());
}

CameraToggle* CameraToggle::Instance() { return cameraToggle.Get(); }

void CameraToggle::OnStart() {
  FromScreen::OnResize() += {this, &CameraToggle::SetFieldOfView};
  // In the zoo scene, this method runs the setup steps itself, without a simulation knob.
  if (!IsZooScene) return;
  Owner().Get<CombatCameraIntroOutroManager>()->CameraDirector = CombatCameraManager::Instance()->CameraDirector();
  InitializeCameraToggle(nullptr);
  HandleLogicInitDone(true);
}

void CameraToggle::OnDestroy() {
  FromScreen::OnResize() -= {this, &CameraToggle::SetFieldOfView};
  // A newer instance may have taken over already, and its registration must survive the end of
  // this one.
  if (cameraToggle == this) cameraToggle = nullptr;
}

// The instance of the previous battle may still exist while its window fades out; this one replaces it.
void CameraToggle::InitializeCameraToggle(std::shared_ptr<Knob> simKnob) {
  m_simKnob = std::move(simKnob);
  m_GameCamera = MainGameCamera::Instance()->Camera();
  cameraToggle = this;
}

void CameraToggle::HandleLogicInitDone(bool animate) {
  constexpr float kFarClip = 700;
  m_GameCamera->farClip = kFarClip;
  // The director and the inverted flag are both read by SetCameraToConfig, so they are set first.
  m_cameraDirector = CombatCameraManager::Instance()->CameraDirector();
  SetupInverseView(m_simKnob);
  SetCameraToConfig(animate);
}

void CameraToggle::SetupInverseView(const std::shared_ptr<Knob>& simKnob) {
  const auto context =
      IsZooScene ? nullptr : WylGameplay::CombatLordCog::GetInstance()->GetContextForSimKnob(simKnob.get());
  // Without a context, as in the zoo scene, the view is not inverted.
  m_invertedSwivel = context && context->RotatedView();
}

// ---- The map's camera settings

std::string_view CameraToggle::GetCameraConfigName(std::string_view mapName) {
  return mapName == "GroundMtnA" ? "Config/ScriptableObjects/CombatCameraDirectorConfigMtn"
                                 : "Config/ScriptableObjects/CombatCameraDirectorConfig";
}

static std::string MapNameOf(const CameraToggle::Knob* simKnob) {
  const auto context = WylGameplay::CombatLordCog::GetInstance()->GetContextForSimKnob(simKnob);
  // An empty name selects the general config in GetCameraConfigName.
  return context ? context->GetMapName() : std::string();
}

void CameraToggle::SetCameraToConfig(bool animate) {
  const std::string_view path = GetCameraConfigName(IsZooScene ? std::string() : MapNameOf(m_simKnob.get()));
  const auto* config = engine::resources::Load<GroundCameraConfig>(path);
  if (!config) throw std::runtime_error("no camera config at " + std::string(path));

  m_cameraDirector->Disable();
  SetElasticBorder(*config);
  // The rig gets its pose from the config first. SetAllowedArea may then turn it to the other
  // side, and only after that does InitFromTransform take over the final pose.
  SceneObject& rig = *m_cameraDirector->CameraRigTransform();
  rig.SetPosition(config->BoundsPosition);
  rig.SetRotation(engine::FromEuler(config->Rotation));
  // Kept so that SetFieldOfView can start from the unwidened value at each resize.
  m_wideFieldOfView = config->PerspectiveFOV;
  SetFieldOfView();
  SetAllowedArea(*config);
  m_cameraDirector->InitFromTransform(rig, static_cast<float>(config->AngleRange), config->ZoomStart, config->ZoomRage,
                                      config->ZoomExtends.x, config->ZoomExtends.y);
  m_cameraDirector->SetOrthographicOff();
  // A clip plane of 0 in the config means "keep the present value", which for the far plane is the
  // one set in HandleLogicInitDone.
  if (config->FarClipPlane != 0) m_GameCamera->farClip = static_cast<float>(config->FarClipPlane);
  if (config->NearClipPlane != 0) m_GameCamera->nearClip = static_cast<float>(config->NearClipPlane);
  // The flight ends at the rig's pose, so it has to wait until that pose is final.
  if (animate) FlyIn();
  MainGameCamera::InitRendererResolution();
}

// Makes the border elastic, unless the camera has no room to move.
void CameraToggle::SetElasticBorder(const GroundCameraConfig& config) {
  constexpr float kMinimum = std::numeric_limits<float>::denorm_min();
  // The absolute value makes the order of the two bounds irrelevant here.
  const engine::Vector3 size = glm::abs(config.MinBounds - config.MaxBounds);
  const GroundCameraConfig* directorConfig = m_cameraDirector->Config.Get();
  // Both axes need room. An area with width but no depth gets a hard border too, with a range of 0
  // and a return factor of 1.
  if (size.x > kMinimum && size.z > kMinimum) {
    // These values come from the director's own config, not from the map's; the constants apply if
    // it has none.
    m_cameraDirector->ElasticClampRange = directorConfig ? directorConfig->ElasticClampRange : 10;
    m_cameraDirector->ReturnToBoundsFactor = directorConfig ? directorConfig->ReturnToBoundsFactor : 0.165f;
  } else {
    m_cameraDirector->ElasticClampRange = 0;
    m_cameraDirector->ReturnToBoundsFactor = 1;
  }
}

// Widens the field of view on narrow screens, so that they show as much of the width as wide ones.
void CameraToggle::SetFieldOfView() {
  constexpr float kWideAspect = 16.f / 9;
  if (!m_cameraDirector) return;  // the window was resized before the battle began, or while its screen fades out
  const engine::Camera* main = engine::Camera::Main();
  const float aspect = main ? main->Aspect() : m_GameCamera->Aspect();
  // At an aspect of 4:3 the factor is 16/9 divided by 4/3, about 1.33, so 30 degrees become 40.
  // Screens wider than 16:9 keep the configured angle, as the factor does not go below 1.
  m_cameraDirector->SetTargetFOV(m_wideFieldOfView * std::max(kWideAspect / aspect, 1.f), /*instant=*/true);
}

void CameraToggle::SetAllowedArea(const GroundCameraConfig& config) {
  engine::Vector3 min = config.MinBounds, max = config.MaxBounds;
  if (m_invertedSwivel) {
    SceneObject& rig = *m_cameraDirector->CameraRigTransform();
    // Turned only if it still looks towards positive z, so a rig that already faces the other way
    // is left alone.
    if (shouldRotate(/*invert=*/true, rig)) TurnToOtherSide(rig);
    // Half a turn changes the sign of x and z, which also swaps minimum and maximum: a range of
    // -30 to 10 becomes -10 to 30. The height of the bounds is not used.
    min = -config.MaxBounds, max = -config.MinBounds;
  }
  m_cameraDirector->SetCameraBounds({0, 0}, 0, min.x, max.x, min.z, max.z, 0, 0, 0, 0);
}

void CameraToggle::FlyIn() {
  constexpr float kStartDistance = 100;
  const engine::Vector3 mount = m_cameraDirector->CameraRigTransform()->Position();
  const engine::Vector3 lookAt = m_cameraDirector->CurrentLookAtPoint();
  // Starts farther back on the line from the look-at point through the mount, so the camera flies
  // in without turning. For a look-at point at the origin and a mount at (0, 30, -40), the start
  // is (0, 90, -120).
  const engine::Vector3 startMount = mount + glm::normalize(mount - lookAt) * kStartDistance;
  const auto toText = [](const engine::Vector3& point) {
    return engine::Format("({0}, {1}, {2})", point.x, point.y, point.z);
  };
  engine::log::Info("DO INTRO startMount:{}, startLookAt:{}, endMount:{}, endLookAt:{}", toText(startMount),
                    toText(lookAt), toText(mount), toText(lookAt));
  // Without an intro manager the camera simply stays at the rig's pose.
  if (auto* introOutro = CombatCameraIntroOutroManager::Instance())
    introOutro->DoIntro(startMount, lookAt, mount, lookAt);
}

// ---- Viewing from the other side

bool CameraToggle::shouldRotate(bool invert, const SceneObject& transform) {
  // The normal view looks towards positive z and the inverted one towards negative z. An object
  // with a forward z of exactly 0 is not turned either way.
  const float forwardZ = transform.Forward().z;
  return invert ? forwardZ > 0 : forwardZ < 0;
}

void CameraToggle::updateNow(bool invert) {
  SceneObject* camera = engine::World::Instance().Find("KingCamera");
  // Turning flips the sign that shouldRotate tests, so repeated calls with the same `invert` do
  // not turn the camera back.
  if (camera && shouldRotate(invert, *camera)) TurnToOtherSide(*camera);
}
