#pragma once

#include "client/core/runtime/Action.h"
#include "engine/scene/SceneObject.h"

class BaseGatherer;

// On the figure of a gatherer: hears from its clips when he throws what he carries.
class TehlaniGathererAnimationEventHandler : public engine::Component {
 public:
  Hux::Action<BaseGatherer&> EventThrowObject;
  engine::Ref<BaseGatherer> Gatherer;

  void AnimationEventThrowObject();
  void HideSticks();

  static void describe(auto& type) {
    type.method("AnimationEventThrowObject", &TehlaniGathererAnimationEventHandler::AnimationEventThrowObject);
    type.method("HideSticks", &TehlaniGathererAnimationEventHandler::HideSticks);
  }

 protected:
  void OnCreate() override;

 private:
  engine::Ref<engine::SceneObject> m_stickBundle;
};
