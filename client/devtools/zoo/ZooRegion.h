#pragma once

#include <cstddef>
#include <string>
#include <vector>

#include "client/world/input/InputListening.h"
#include "client/world/render/SceneHelper.h"

class GroundCameraDirector;

// For a scene in which developers look at the town: grounds, buildings and regions of both factions, by day and by
// night. ZooSwitches has the buttons.

// Sets up the game's camera for the town as soon as the camera exists.
class ZooRegionCameraInitializer : public engine::Component {
 public:
  void Init();

 protected:
  void OnStart() override;
};

// Shows one after the other: the Kovant's ground and buildings, the Tehlani region, the Kovant region, the Tehlani's
// ground and buildings.
class ZooRegionCycleScenes : public engine::Component {
 public:
  using Object = engine::Ref<engine::SceneObject>;
  std::string gameSceneTehlani, gameSceneKovant;
  Object objectsTehlaniBuildings, objectsKovantBuildings, objectsTehlaniRegion, objectsKovantRegion;
  Object groundTehlani, groundKovant;
  Object switchGroundCoverGO;
  std::string gameVillagerGOString, bridgeTehlaniGOString, bridgeKovantGOString;

  void Toggle();

  static void describe(auto& type) {
    using Own = ZooRegionCycleScenes;
    Fields<&Own::gameSceneTehlani, &Own::gameSceneKovant, &Own::objectsTehlaniBuildings, &Own::objectsKovantBuildings,
           &Own::objectsTehlaniRegion, &Own::objectsKovantRegion, &Own::groundTehlani, &Own::groundKovant,
           &Own::switchGroundCoverGO, &Own::gameVillagerGOString, &Own::bridgeTehlaniGOString,
           &Own::bridgeKovantGOString>(type);
    type.method("Toggle", &Own::Toggle);
  }

 protected:
  void OnStart() override { Show(3); }
  void OnDestroy() override;

 private:
  void Show(int step) const;
  engine::Routine LoadLevel(std::string scene, std::string bridge, bool delaysActivation);

  Object gameVillagerGO;
  bool gotVillagers = false;
  int sceneIndex = 0;
};

// Base class of the two switches for light patterns. Remembers the scene's own textures and restores them.
class ZooRegionCookies : public engine::Component {
 public:
  engine::Ref<engine::SceneObject> toggleLabels, cycleLabels, onLabel;

 protected:
  static constexpr const char* gameManagerGOString = "GameManager";
  static SceneHelper* FindLight();  // remembers the textures at the first call; null if there is no light
  static void SetTextures(SceneHelper& light, const engine::Ref<engine::Texture>& texture);
  static void RestoreTextures(SceneHelper& light);

 private:
  static inline engine::Held<engine::Texture> stageLightingTexture, cookieTexture;
  static inline bool gotTextures = false;
};

// Switches between four light patterns and the scene's own.
class ZooRegionCycleCookies : public ZooRegionCookies {
 public:
  engine::Held<engine::Texture> oneTexture, twoTexture, threeTexture, fourTexture;
  engine::Ref<engine::SceneObject> oneLabel, twoLabel, threeLabel, fourLabel;
  void Toggle();

  static void describe(auto& type) {
    using Own = ZooRegionCycleCookies;
    Fields<&Own::oneTexture, &Own::twoTexture, &Own::threeTexture, &Own::fourTexture, &Own::toggleLabels,
           &Own::cycleLabels, &Own::oneLabel, &Own::twoLabel, &Own::threeLabel, &Own::fourLabel, &Own::onLabel>(type);
    type.method("Toggle", &Own::Toggle);
  }

 protected:
  void OnStart() override { ShowLabels(4); }

 private:
  void ShowLabels(std::size_t step) const;
  std::size_t sceneIndex = 0;
};

// Switches the light pattern off and on again.
class ZooRegionToggleCookie : public ZooRegionCookies {
 public:
  engine::Held<engine::Texture> flatTexture;
  engine::Ref<engine::SceneObject> offLabel;
  void Toggle();

  static void describe(auto& type) {
    using Own = ZooRegionToggleCookie;
    Fields<&Own::flatTexture, &Own::toggleLabels, &Own::cycleLabels, &Own::onLabel, &Own::offLabel>(type);
    type.method("Toggle", &Own::Toggle);
  }

 protected:
  void OnStart() override;

 private:
  void ShowLabels() const;
  bool sceneToggle = false;
};

class ZooRegionToggleDayNight : public engine::Component {
 public:
  engine::Ref<engine::SceneObject> day, night;
  engine::Ref<SceneHelper> timeOfDayScript;  // light of the scene; this component makes it follow the clock
  void Toggle();

  static void describe(auto& type) {
    using Own = ZooRegionToggleDayNight;
    Fields<&Own::day, &Own::night, &Own::timeOfDayScript>(type);
    type.method("Toggle", &Own::Toggle);
  }

 protected:
  void OnStart() override;
  void OnUpdate() override;

 private:
  bool sceneToggle = false;
};

class ZooRegionToggleGroundCover : public engine::Component {
 public:
  std::string groundCoverGOString;
  void SwitchGroundCover();

  static void describe(auto& type) {
    Fields<&ZooRegionToggleGroundCover::groundCoverGOString>(type);
    type.method("SwitchGroundCover", &ZooRegionToggleGroundCover::SwitchGroundCover);
  }

 private:
  bool groundCoverOn = false;
  engine::Ref<engine::SceneObject> groundCoverGO;
};

// The positions of the camera and of its target for a view of a building.
class ZooRegionVendorObject : public engine::Component {
 public:
  engine::Ref<engine::SceneObject> Mount, LookAt;
};

// Flies the camera to a building when it is tapped.
class ZooRegionVendorViewTester : public engine::Component, public InputListening {
 public:
  std::vector<engine::Ref<engine::SceneObject>> VendorObjects;
  static engine::SceneObject* FindMountPoint(const engine::Ref<engine::SceneObject>& vendor);
  static engine::SceneObject* FindLookAtPoint(const engine::Ref<engine::SceneObject>& vendor);

  static void describe(auto& type) { Fields<&ZooRegionVendorViewTester::VendorObjects>(type); }

 protected:
  void OnStart() override;
  void OnDestroy() override { StopListening(); }

 private:
  engine::Routine SetUp();
  void OnTap(engine::Vector2 pos);

  engine::Ref<GroundCameraDirector> m_cameraDirector;
};
