#pragma once

#include "engine/scene/SceneObject.h"

namespace fx {

// The smoke behind a missile. It remains for a moment after the missile is gone.
class MissileTrail : public engine::Component {
 public:
  engine::Ref<engine::SceneObject> Trail;  // template

  void DisableFX() { m_disabled = true; }  // call before OnStart

  static void describe(auto& type) {
    type.field("Trail", &MissileTrail::Trail).main();
    type.method("DisableFX", &MissileTrail::DisableFX);
  }

 protected:
  void OnStart() override;
  void OnDestroy() override;

 private:
  engine::Ref<engine::SceneObject> m_trail;
  bool m_disabled = false;
};

}  // namespace fx
