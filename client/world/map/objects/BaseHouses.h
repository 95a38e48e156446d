#pragma once

#include <cstdint>

#include "engine/render/Mesh.h"
#include "engine/scene/SceneObject.h"

// On the model of a base: the houses that stand in its owner's town. They become one mesh with the base, which all bases
// of that level with the same houses share, so that they cost no more to draw.
class BaseHouses : public engine::Component {
 public:
  engine::Ref<engine::SceneObject> body;    // what is always there
  engine::Ref<engine::SceneObject> houses;  // its children have the names of classes of buildings, and are seen by this alone
  std::int32_t town = 0;                    // what is seen until the game says more

  void Show(std::int32_t houses);  // as WorldShared::TownHouses has them

  void Remember(engine::MadeState& made) override;

  void OnStart() override {
    if (shown_ == 0) Show(town);
  }

  static void describe(auto& type) {
    Fields<&BaseHouses::body, &BaseHouses::houses, &BaseHouses::town>(type);
  }

 private:
  std::int32_t shown_ = 0;
  engine::Held<engine::Mesh> plain_;  // of the body
};
