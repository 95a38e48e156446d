#pragma once

#include <string>

#include "engine/anim/Animator.h"
#include "engine/physics/Collider.h"
#include "engine/render/SkinnedMeshRenderer.h"

// Small components for staged scenes, each with a single task.

// An object in a scene that reacts to taps.
class TapTarget : public engine::Component {
 public:
  virtual void DoClickAction() {}
};

// Plays an animation when touched, and then ignores touches for some seconds.
class TransitionOnTouch : public TapTarget {
 public:
  engine::Ref<engine::Animator> animator;
  engine::Ref<engine::Collider> collider;

  void DoClickAction() override;

  static void describe(auto& type) { type.method("OnPress", &TransitionOnTouch::OnPress); }

 protected:
  void OnCreate() override;

 private:
  void OnPress(bool isDown) {
    if (isDown) DoClickAction();
  }
  engine::Routine ResetAfterDelay();
};

// Loads another scene together with its own.
class AdditiveLoadHelper : public engine::Component {
 public:
  std::string additiveLoadScene;

  static void describe(auto& type) { Fields<&AdditiveLoadHelper::additiveLoadScene>(type); }

 protected:
  void OnStart() override;
};

// Hides its object unless the given scene is the active one. For objects that are only needed while somebody works on
// that scene.
class ActiveSceneObjectUtil : public engine::Component {
 public:
  std::string sceneName;

  static void describe(auto& type) { Fields<&ActiveSceneObjectUtil::sceneName>(type); }

 protected:
  void OnCreate() override;
};

// Marks a character of a cinematic, so that code can find its model and its mesh.
class CinematicObject : public engine::Component {
 public:
  engine::Ref<engine::SceneObject> model;
  engine::Ref<engine::SkinnedMeshRenderer> meshRenderer;

  static void describe(auto& type) { Fields<&CinematicObject::model, &CinematicObject::meshRenderer>(type); }
};
