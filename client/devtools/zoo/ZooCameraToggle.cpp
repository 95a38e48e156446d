/*
 * Moves the viewer's camera between the view it had at first and the views of a table, with an
 * intro flight at each switch. Init collects the ids and creates the intro manager, from which
 * InitializeCameraToggle takes the director before it records the original view and applies the
 * first one. Later, OnClick and OnSetCamera choose a view, and both end in SetCameraToConfig. That
 * method applies either a named settings asset or the view's own numbers. The original view is
 * kept in the same form as a table row, so both kinds take the same path.
 */
#include "client/devtools/zoo/ZooCameraToggle.h"

#include <fmt/format.h>

#include <array>
#include <charconv>
#include <stdexcept>

#include "client/assets/Assets.h"
#include "client/combat/scene/field/CombatCameraIntroOutroManager.h"
#include "client/devtools/zoo/ZooMap.h"
#include "client/rules/data/RulesFacade.h"
#include "client/world/camera/GroundCameraDirector.h"
#include "client/world/camera/MainGameCamera.h"
#include "engine/core/Log.h"
#include "engine/core/Random.h"
#include "engine/scene/World.h"
#include "toolkit/text/Label.h"

using engine::SceneObject;
using engine::Vector2;
using engine::Vector3;

REGISTER_CLASS(ZooCameraToggle, engine::Component);

// ---- Numbers, which the table stores as strings

static float NumberAt(const std::vector<std::string>& numbers, std::size_t index) {
  float value = 0;
  // A missing entry becomes empty text, which the parser rejects, so a list that is too short ends
  // in the same exception as a bad number.
  const std::string text = index < numbers.size() ? numbers[index] : "";
  const auto [end, error] = std::from_chars(text.data(), text.data() + text.size(), value);
  // Parsing must also reach the end of the text: "12px" yields 12 but is rejected because of the
  // rest.
  if (error != std::errc() || end != text.data() + text.size()) {
    throw std::invalid_argument(fmt::format("number {} of a camera is invalid: \"{}\"", index, text));
  }
  return value;
}

// Without a precision, fmt writes the shortest text that reads back as the same float, so NumberAt
// recovers the exact value.
template <class... Numbers>
static std::vector<std::string> AsTexts(Numbers... numbers) {
  return {fmt::format("{}", numbers)...};
}

Vector3 ZooCameraToggle::vecFromStringArray(const std::vector<std::string>& numbers) {
  return {NumberAt(numbers, 0), NumberAt(numbers, 1), NumberAt(numbers, 2)};
}

ZooCameraToggle::Area ZooCameraToggle::AreaOf(const ZooCameraConfig& config) {
  // Drops the middle number, the height: "-5", "0", "8" gives (-5, 8).
  const auto onGround = [](const std::vector<std::string>& numbers) {
    return Vector2(NumberAt(numbers, 0), NumberAt(numbers, 2));
  };
  return {{NumberAt(config.bounds_position, 0), NumberAt(config.bounds_position, 1)},
          onGround(config.min_bounds),
          onGround(config.max_bounds)};
}

// ---- Setup

void ZooCameraToggle::Init() {
  // The manager also marks that Init has run. A second run would subscribe again and add another
  // manager.
  if (m_introOutroManager) return;
  m_cameraConfigs.clear();
  for (const auto* config : RulesFacade::Instance().GetAllZooCameraConfigs()) m_cameraConfigs.push_back(config->id);
  m_CameraIndex = 0;
  OnSetCamera += {this, &ZooCameraToggle::HandleSetCamera};
  m_introOutroManager = Owner().Add<CombatCameraIntroOutroManager>();
  m_introOutroManager->IntroDuration = 2;
  m_introOutroManager->OutroDuration = 15;
  // InitializeCameraToggle takes the director from the manager later on and throws if it is null.
  if (const auto* map = engine::World::Instance().FindComponent<ZooMap>()) {
    m_introOutroManager->CameraDirector = map->CameraDirector();
  }
}

// The action is static and outlives this component, so the subscription has to be removed here.
void ZooCameraToggle::OnDestroy() { OnSetCamera -= {this, &ZooCameraToggle::HandleSetCamera}; }

void ZooCameraToggle::InitializeCameraToggle(engine::Camera* camera) {
  constexpr float kFar = 500;
  Init();  // in case the map was initialized before this window opened
  m_GameCamera = camera;
  m_cameraDirector = m_introOutroManager->CameraDirector;
  if (!m_GameCamera || !m_cameraDirector) throw std::runtime_error("the viewer has no camera to switch");
  m_GameCamera->farClip = kFar;
  // This must come before the first SetCameraToConfig, which changes the values being recorded.
  m_originalView = DescribeView();
  const ZooCameraConfig* defaultConfig = RulesFacade::Instance().GetDefaultZooCameraConfig();
  SetCameraToConfig(defaultConfig ? *defaultConfig : m_originalView);
}

ZooCameraConfig ZooCameraToggle::DescribeView() const {
  const GroundCameraDirector& director = *m_cameraDirector;
  const Vector3 angles = engine::ToEuler(m_GameCamera->Owner().Rotation());
  ZooCameraConfig view;
  view.id = "OriginalView";
  view.distance = director.TargetDistance();
  view.rotation = AsTexts(angles.x, angles.y, angles.z);
  view.is_ortho = m_GameCamera->isOrthographic;
  view.orth_size = m_GameCamera->orthographicSize;
  view.pers_fov = m_GameCamera->fieldOfView;
  view.bounds_position = AsTexts(director.BoundPosition.x, 0, director.BoundPosition.y);
  // The limits are written with a 0 in the middle because AreaOf reads the first and the third
  // number.
  view.min_bounds = AsTexts(director.XMin, 0, director.YMin);
  view.max_bounds = AsTexts(director.XMax, 0, director.YMax);
  view.zoom_extents = AsTexts(director.ZoomInPenDistance, director.ZoomOutPenDistance);
  view.zoom_start = 0.5f;
  view.zoom_range = director.MaxDistance - director.MinDistance;
  return view;
}

// ---- Switching

int ZooCameraToggle::GetCurrentIx() const {
  // The index one past the last id stands for the original view. With three ids, 0 to 2 are table
  // views and 3 gives -1.
  return m_CameraIndex == static_cast<int>(m_cameraConfigs.size()) ? -1 : m_CameraIndex;
}

void ZooCameraToggle::OnClick() {
  // The extra step makes room for the original view: three ids give 0, 1, 2, 3 and then 0 again.
  // With no ids the index stays 0, which GetCurrentIx then reports as the original view.
  m_CameraIndex = (m_CameraIndex + 1) % (static_cast<int>(m_cameraConfigs.size()) + 1);
  SetCameraToConfig();
}

void ZooCameraToggle::SetCameraToConfig() {
  const int index = GetCurrentIx();
  // An id that the table no longer yields also leads back to the original view.
  const auto* config = index < 0 ? nullptr : RulesFacade::Instance().GetZooCameraConfig(m_cameraConfigs.at(index));
  SetCameraToConfig(config ? *config : m_originalView);
}

void ZooCameraToggle::HandleSetCamera(const std::optional<std::string>& id) {
  // The action can be raised after Init has subscribed but before InitializeCameraToggle has set
  // the director.
  if (!m_cameraDirector) return;
  if (!id) return SetCameraToConfig(m_originalView);
  // An unknown id leaves the current view as it is.
  if (const auto* config = RulesFacade::Instance().GetZooCameraConfig(*id)) SetCameraToConfig(*config);
}

void ZooCameraToggle::SetCameraToConfig(const ZooCameraConfig& config) {
  constexpr float kStartDistance = 100, kMaxOffset = 30;
  PingText(config.id);
  // The numbers are parsed before the camera is touched, so an invalid bound throws while the old
  // view is still in place.
  const Area area = AreaOf(config);
  const SceneObject& rig = *m_cameraDirector->CameraRigTransform();
  // The old look-at point is taken now because applying the settings can move the rig.
  const Vector3 lookAt = m_cameraDirector->CurrentLookAtPoint();
  const Vector3 fromLookAt = rig.Position() - lookAt;
  const float length = glm::length(fromLookAt);
  // The flight starts 100 units beyond the old position, on the line from the look-at point
  // through the camera: a camera 50 above the point starts from 150 above it. The check avoids a
  // division by zero if both coincide.
  const Vector3 mount = rig.Position() + (length > 0 ? fromLookAt / length * kStartDistance : Vector3(0));
  // The start is shifted sideways by up to 30 on each ground axis, but not in height.
  const Vector3 randomOffset(engine::random::Range(-kMaxOffset, kMaxOffset), 0,
                             engine::random::Range(-kMaxOffset, kMaxOffset));
  if (!ApplyNamedSettings(config, area)) ApplyOwnSettings(config, area);
  m_cameraDirector->ForceUpdate(lookAt);
  // The rig is held by reference, so its position read here is the new one, the end of the flight.
  m_introOutroManager->DoIntro(mount + randomOffset, lookAt, rig.Position(), m_cameraDirector->CurrentLookAtPoint());
}

bool ZooCameraToggle::ApplyNamedSettings(const ZooCameraConfig& config, const Area& area) {
  static constexpr std::array<std::pair<std::string_view, std::string_view>, 4> kSettings = {
      {{"Zoo", "Config/ScriptableObjects/ZooCameraDirectorConfig"},
       {"Combat", "Config/ScriptableObjects/CombatCameraDirectorConfig"},
       {"World", "Config/ScriptableObjects/WorldMapCameraConfig"},
       {"Region", "Config/ScriptableObjects/RegionCameraConfig"}}};
  for (const auto& [name, path] : kSettings) {
    if (config.configName != name) continue;
    // The game's main camera takes precedence; the camera given to InitializeCameraToggle serves
    // where there is none.
    auto* main = MainGameCamera::Instance();
    engine::Camera* camera = main ? main->Camera() : m_GameCamera.Get();
    engine::log::Info(".... using {}", path);
    m_cameraDirector->Initialize(camera, &camera->Owner(), Hux::Assets::Load<GroundCameraConfig>(path),
                                 kZooDragSqrThreshold);
    m_cameraDirector->SetCameraBounds(area.center, 0, area.min.x, area.max.x, area.min.y, area.max.y, 0, 0, 0, 0);
    return true;
  }
  return false;
}

void ZooCameraToggle::ApplyOwnSettings(const ZooCameraConfig& config, const Area& area) {
  GroundCameraDirector& director = *m_cameraDirector;
  const engine::Quaternion rotation = engine::FromEuler(vecFromStringArray(config.rotation));
  // Places the rig behind the look-at point, against the viewing direction. For a view straight
  // down from a distance of 40, that is 40 above the point.
  const Vector3 position = director.RigCurrentLookAtPoint->Position() - rotation * Vector3(0, 0, 1) * config.distance;
  director.Disable();
  // An axis whose two limits are both 0 marks the view as unbounded, and one such axis is enough.
  const bool isUnbounded = (area.min.x == 0 && area.max.x == 0) || (area.min.y == 0 && area.max.y == 0);
  const GroundCameraConfig* directorConfig = director.Config.Get();
  if (isUnbounded) {
    director.ElasticClampRange = 0;
    director.ReturnToBoundsFactor = 1;
  } else {
    // The fixed numbers apply just when the director has no settings asset.
    director.ElasticClampRange = directorConfig ? directorConfig->ElasticClampRange : 10;
    director.ReturnToBoundsFactor = directorConfig ? directorConfig->ReturnToBoundsFactor : 0.165f;
  }
  SceneObject& rig = *director.CameraRigTransform();
  rig.SetPosition(position);
  rig.SetRotation(rotation);
  director.SetTargetFOV(config.pers_fov, /*instant=*/true);
  director.SetCameraBounds(area.center, 0, area.min.x, area.max.x, area.min.y, area.max.y, 0, 0, 0, 0);
  director.InitFromTransform(rig, config.angle_range, config.zoom_start, config.zoom_range,
                             NumberAt(config.zoom_extents, 0), NumberAt(config.zoom_extents, 1));
  if (config.is_ortho) {
    const float range = director.GetTotalRange();
    // Chosen so that orth_size is the size at zoom_start. With a range of 20, a start of 0.5 and a
    // size of 30, the sizes run from 20 to 40, and halfway lies 30.
    const float minSize = config.orth_size - range * config.zoom_start;
    director.SetOrthographicOn(minSize, range + minSize);
  } else {
    director.SetOrthographicOff();
  }
}

void ZooCameraToggle::PingText(const std::string& text) {
  constexpr float kSeconds = 2;
  // Removes a text that is still showing, so that quick switches don't pile labels on top of each
  // other.
  if (m_label) engine::Destroy(m_label);
  m_label = nullptr;
  // This child serves as a template: it is copied for each text and gives the position from which
  // the copy is moved down by 80.
  const SceneObject* label = Owner().Find("Label");
  if (!label) return;
  m_label = label->Instantiate(&Owner());
  m_label->SetActive(true);
  if (auto* widget = m_label->Get<toolkit::Label>()) {
    widget->SetText(text);
    widget->SetGradient(false);
    widget->SetColor({1, 1, 1, 1});
    widget->SetWidth(300);
    widget->SetPivot(toolkit::Pivot::Right);
  }
  m_label->SetLocalPosition(label->LocalPosition() - Vector3(0, 80, 0));
  m_label->SetLocalScale(Vector3(1));
  engine::Destroy(m_label, kSeconds);
}
