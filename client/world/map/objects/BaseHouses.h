#pragma once

#include <cstdint>

#include "engine/render/Mesh.h"
#include "engine/scene/SceneObject.h"

// Adds the houses of the owner's town to the model of a base. Houses and base are combined into one mesh, which all
// bases of that level with the same houses share, so that they cost no more to draw.
class BaseHouses : public engine::Component {
 public:
  engine::Ref<engine::SceneObject> body;    // always visible
  engine::Ref<engine::SceneObject> houses;  // inactive; its children are named after building classes
  std::int32_t town = 0;                    // houses to show until the game calls Show

  void Show(std::int32_t houses);  // a value of WorldShared::TownHouses

  void Remember(engine::MadeState& made) override;

  void OnStart() override {
    if (shown_ == 0) Show(town);
  }

  static void describe(auto& type) { Fields<&BaseHouses::body, &BaseHouses::houses, &BaseHouses::town>(type); }

 private:
  std::int32_t shown_ = 0;
  engine::Held<engine::Mesh> plain_;  // the body's original mesh
};
