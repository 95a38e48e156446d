#pragma once

#include <string>
#include <vector>

#include "engine/render/Renderer.h"
#include "engine/scene/SceneObject.h"

// What clips can do besides moving things.

// Shows effects for the events of a clip, which say by a number which one.
class AnimEventControllerHelper : public engine::Component {
 public:
  struct AnimEventInfo {
    engine::Ref<engine::SceneObject> Transform;  // where
    std::string VFXName;                         // the effect's path

    static void describe(auto& type) { Fields<&AnimEventInfo::Transform, &AnimEventInfo::VFXName>(type); }
  };
  std::vector<AnimEventInfo> AnimInfos;

  void AnimEvent(const std::string& infoIndex);

  static void describe(auto& type) {
    Fields<&AnimEventControllerHelper::AnimInfos>(type);
    type.method("AnimEvent", &AnimEventControllerHelper::AnimEvent);
  }
};

// For clips with sounds on objects that are to be silent.
class AnimationEventNoOp : public engine::Component {
 public:
  void PlayAudioEvent() {}

  static void describe(auto& type) { type.method("PlayAudioEvent", &AnimationEventNoOp::PlayAudioEvent); }
};

// Shows one of two meshes, by how a clip turns a joint.
class SetVisibilityByAnim : public engine::Component {
 public:
  engine::Ref<engine::SceneObject> mesh1, mesh2;
  engine::Ref<engine::SceneObject> visJoint;  // turned forwards about x: the first; backwards about y: the second

  static void describe(auto& type) {
    Fields<&SetVisibilityByAnim::mesh1, &SetVisibilityByAnim::mesh2, &SetVisibilityByAnim::visJoint>(type);
  }

 protected:
  void OnStart() override;
  void OnUpdate() override;

 private:
  engine::Ref<engine::Renderer> renderer1_, renderer2_;
};
