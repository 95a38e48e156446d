#pragma once

#include <string>
#include <vector>

#include "engine/render/Renderer.h"
#include "engine/scene/SceneObject.h"

// Components that let animation clips do more than move objects.

// Plays effects for the events of a clip. Each event passes an index into AnimInfos.
class AnimEventControllerHelper : public engine::Component {
 public:
  struct AnimEventInfo {
    engine::Ref<engine::SceneObject> Transform;  // position of the effect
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

// Ignores the sound events of clips, for objects that should be silent.
class AnimationEventNoOp : public engine::Component {
 public:
  void PlayAudioEvent() {}

  static void describe(auto& type) { type.method("PlayAudioEvent", &AnimationEventNoOp::PlayAudioEvent); }
};

// Shows two meshes, each depending on how a clip rotates a joint.
class SetVisibilityByAnim : public engine::Component {
 public:
  engine::Ref<engine::SceneObject> mesh1, mesh2;
  engine::Ref<engine::SceneObject> visJoint;  // its quaternion's x > 0 shows the first mesh, y < 0 the second

  static void describe(auto& type) {
    Fields<&SetVisibilityByAnim::mesh1, &SetVisibilityByAnim::mesh2, &SetVisibilityByAnim::visJoint>(type);
  }

 protected:
  void OnStart() override;
  void OnUpdate() override;

 private:
  engine::Ref<engine::Renderer> renderer1_, renderer2_;
};
