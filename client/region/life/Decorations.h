#pragma once

#include <string_view>

#include "engine/scene/SceneObject.h"

// Gives each kind of house its own color. Sits on the houses' models.
class TintHousingColor : public engine::Component {
 public:
  static void UpdateGameObject(const engine::SceneObject& model, std::string_view buildingConfigId);

 private:
  void init(std::string_view buildingConfigId);
};

// Rises out of the ground when it is first seen.
class Rubble : public engine::Component {
 protected:
  void OnStart() override;
  void OnUpdate() override;
};
