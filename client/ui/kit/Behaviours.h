#pragma once

#include <vector>

#include "engine/core/Math.h"
#include "engine/render/Renderer.h"
#include "engine/scene/SceneObject.h"
#include "toolkit/core/Panel.h"
#include "toolkit/text/Label.h"

// Small behaviors for objects in templates.

// Moves its object smoothly to another position, and back.
class UIReactiveBackgroundElement : public engine::Component {
 public:
  engine::Vector3 MoveToPosition{0};

  void GoToMovePosition(bool go) { targetPosition = go ? MoveToPosition : originalPosition; }

  static void describe(auto& type) {
    type.field("MoveToPosition", &UIReactiveBackgroundElement::MoveToPosition).main();
  }

 protected:
  void OnStart() override { originalPosition = targetPosition = Owner().LocalPosition(); }

 private:
  void OnUpdate() override;

  engine::Vector3 originalPosition{0}, targetPosition{0};
};

// Shows `childRenderers` only while the camera is not above the object.
class ShowOnEnter : public engine::Component {
 public:
  std::vector<engine::Ref<engine::MeshRenderer>> childRenderers;

  static void describe(auto& type) { type.field("childRenderers", &ShowOnEnter::childRenderers).main(); }

 protected:
  void OnCreate() override;

 private:
  void OnUpdate() override;

  engine::Ref<engine::SceneObject> cameraTransform;
  engine::Plane clipPlane{};
  bool show = true;
};

// Replaces the texts of its labels, which are localization ids, with the localized texts.
class LocalizeDialogue : public engine::Component {
 public:
  engine::Ref<toolkit::Label> label1, label2, label3, label4;

  static void describe(auto& type) {
    Fields<&LocalizeDialogue::label1, &LocalizeDialogue::label2, &LocalizeDialogue::label3, &LocalizeDialogue::label4>(
        type);
  }

 protected:
  void OnStart() override;
};

namespace LocalizationUtil {
// Localizes all labels below `object` whose texts are ids. `trim`: removes surrounding white space.
void LocalizeUI(const engine::SceneObject& object, bool trim);
}  // namespace LocalizationUtil

// Shows an object that is not a widget, such as a model, only while the surrounding panel is visible.
class SetActiveBasedOnParentPanelAlpha : public engine::Component {
 public:
  engine::Ref<engine::SceneObject> Object;

  static void describe(auto& type) { type.field("Object", &SetActiveBasedOnParentPanelAlpha::Object).main(); }

 protected:
  void OnCreate() override;

 private:
  void OnUpdate() override;

  engine::Ref<toolkit::Panel> panel;
  bool objectIsActive = false;
};

// Keeps its object and everything below it on the layer for models in windows.
class SetLayerToGUI3D : public engine::Component {
 private:
  void OnUpdate() override;
};

// Shows `TargetGameObject` when its own object is touched.
class EnableOnTouch : public engine::Component {
 public:
  engine::Ref<engine::SceneObject> TargetGameObject;

  void OnPress(bool isDown);

  static void describe(auto& type) {
    type.field("TargetGameObject", &EnableOnTouch::TargetGameObject).main();
    type.method("OnPress", &EnableOnTouch::OnPress);
  }
};

// Markers for editors of templates. The game ignores them.
class HideInEditor : public engine::Component {};
class DisableOnSave : public engine::Component {};
class DragTargetController : public engine::Component {};
