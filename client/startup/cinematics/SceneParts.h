#pragma once

#include <string>

#include "engine/anim/Animator.h"
#include "engine/physics/Collider.h"
#include "engine/render/SkinnedMeshRenderer.h"

// Small parts of scenes that are staged, each with one thing to do.

// What stands in a scene, and does something when the player taps it.
class TapTarget : public engine::Component {
 public:
  virtual void DoClickAction() {}
};

// What the player touches moves, once each time.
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
  engine::Routine Rest();
};

// Brings another scene along.
class AdditiveLoadHelper : public engine::Component {
 public:
  std::string additiveLoadScene;

  static void describe(auto& type) { Fields<&AdditiveLoadHelper::additiveLoadScene>(type); }

 protected:
  void OnStart() override;
};

// Its object is there only while that scene is the active one, such as when somebody works on it.
class ActiveSceneObjectUtil : public engine::Component {
 public:
  std::string sceneName;

  static void describe(auto& type) { Fields<&ActiveSceneObjectUtil::sceneName>(type); }

 protected:
  void OnCreate() override;
};

// Names the figure of a film, for those who stage it.
class CinematicObject : public engine::Component {
 public:
  engine::Ref<engine::SceneObject> model;
  engine::Ref<engine::SkinnedMeshRenderer> meshRenderer;

  static void describe(auto& type) { Fields<&CinematicObject::model, &CinematicObject::meshRenderer>(type); }
};
