#pragma once

#include <string>

#include "engine/scene/World.h"

namespace Hux {

// Lets the toggle on the same object activate and deactivate another object, which may be in a scene that is loaded
// later.
class UIToggledFindObjects : public engine::Component {
 public:
  std::string FindGOString;  // name or path of the other object
  engine::Ref<engine::SceneObject> FindGO;

  static void describe(auto& type) { type.field("FindGOString", &UIToggledFindObjects::FindGOString).main(); }

 protected:
  void OnStart() override;
  void OnDestroy() override;

 private:
  void Find() { FindGO = engine::World::Instance().Find(FindGOString); }
  void OnToggle();
  void OnSceneLoaded(engine::Scene& scene, engine::World::Mode mode);
};

}  // namespace Hux
