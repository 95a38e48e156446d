#pragma once

#include <string>
#include <vector>

#include "client/world/camera/GroundCameraDirector.h"
#include "client/world/render/SceneHelper.h"
#include "engine/gui/DevTool.h"
#include "engine/render/Material.h"
#include "engine/scene/SceneObject.h"

// Base class of buttons in scenes that let developers compare visual variants.
class SceneSwitch : public engine::DevTool {
 protected:
  using Object = engine::Ref<engine::SceneObject>;

  // Draws a button, and returns whether it was clicked. `x` and `y` are in pixels from the upper left corner of the
  // screen.
  static bool Button(const char* id, const std::string& text, float x, float y, float width, float height);
  // Draws a button `bottom` pixels above the lower edge of the screen, measured to the top of the button. Returns
  // whether it was clicked.
  static bool ButtonAbove(const char* id, const std::string& text, float bottom, float width, float height);
  // Switches `state` to the next of "A", "B" and "C", and activates only the object of that letter.
  static void Cycle(std::string& state, const Object& a, const Object& b, const Object& c);
};

// Switches the ground camera from one configuration to the next.
class QuillwaveCameraSwitcher : public SceneSwitch {
 public:
  std::string buttonName = "Name";
  float buttonWidth = 228, buttonHeight = 32, buttonYPos = 150;
  std::vector<engine::Held<GroundCameraConfig>> camConfigs;
  int camIndex = -1;

  static void describe(auto& type) {
    using Self = QuillwaveCameraSwitcher;
    Fields<&Self::buttonName, &Self::buttonWidth, &Self::buttonHeight, &Self::buttonYPos, &Self::camConfigs>(type);
  }

 protected:
  void OnStart() override { StartRoutine(FindDirector()); }
  void Draw() override;

 private:
  engine::Routine FindDirector();
  void Toggle();

  engine::Ref<GroundCameraDirector> director;
};

class QuillwaveCombatCameraSwitcher : public SceneSwitch {
 public:
  Object CameraA, CameraB, CameraC;
  std::string toggleState = "A";

  static void describe(auto& type) {
    using Self = QuillwaveCombatCameraSwitcher;
    Fields<&Self::CameraA, &Self::CameraB, &Self::CameraC>(type);
  }

 protected:
  void Draw() override;
};

class QuillwaveGridToggle : public SceneSwitch {
 public:
  Object GO_Debug;
  std::string toggleState = "A";

  static void describe(auto& type) { Fields<&QuillwaveGridToggle::GO_Debug>(type); }

 protected:
  void OnStart() override;
  void Draw() override;
};

// Switches between the town and its crafting view, each with its own camera and lights.
class QuillwaveSceneHelper : public SceneSwitch {
 protected:
  void OnStart() override;
  void Draw() override;

 private:
  bool m_isCrafting = true;  // whether the next press shows the crafting view
  Object m_light, m_craftingLights, m_mainCamera, m_craftingCamera;
};

// Switches between three scenes, each with its own stage lighting.
class QuillwaveSceneSwitcher : public SceneSwitch {
 public:
  Object SceneA, SceneB, SceneC, DirectLight;
  engine::Held<engine::Texture> LightCardA, LightCardB, LightCardC;
  bool directLightOnA = false, directLightOnB = false, directLightOnC = false;
  engine::Ref<SceneHelper> settings;
  std::string toggleState = "A";

  static void describe(auto& type) {
    using Self = QuillwaveSceneSwitcher;
    Fields<&Self::SceneA, &Self::SceneB, &Self::SceneC, &Self::DirectLight, &Self::LightCardA, &Self::LightCardB,
           &Self::LightCardC, &Self::directLightOnA, &Self::directLightOnB, &Self::directLightOnC, &Self::settings>(
        type);
  }

 protected:
  void OnStart() override;
  void Draw() override;

 private:
  void Light();

  engine::Ref<engine::DirectionalLight> m_light;
};

// Toggles the batching of draw calls, and the display of rendering statistics.
class MobileSwitcher : public SceneSwitch {
 public:
  engine::Ref<engine::Component> m_srpProfiler;

  static void describe(auto& type) { Fields<&MobileSwitcher::m_srpProfiler>(type); }

 protected:
  void Draw() override;
};

// A field of many moving shapes, to measure the cost of drawing them.
class generator : public engine::Component {
 public:
  std::vector<engine::Held<engine::Material>> m_material;
  int m_w = 0, m_h = 0;
  bool m_sameMaterial = false, m_castShadows = true, m_receiveShadows = true;

  static void describe(auto& type) {
    Fields<&generator::m_material, &generator::m_w, &generator::m_h, &generator::m_sameMaterial,
           &generator::m_castShadows, &generator::m_receiveShadows>(type);
  }

 protected:
  void OnStart() override;
  void OnUpdate() override;

 private:
  engine::SceneObject* Make(int index);

  std::vector<engine::Vector3> m_pos;
  std::vector<engine::Ref<engine::SceneObject>> m_objs;
  float m_clock = 0;
};
