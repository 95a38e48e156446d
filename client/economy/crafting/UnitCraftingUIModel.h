#pragma once

#include <string>

#include "engine/scene/SceneObject.h"

// Shows a unit on a screen, standing still.
class UnitCraftingUIModel : public engine::Component {
 public:
  std::string ModelPrefabName;  // a template in Characters/

  engine::Routine ScaleUp();  // grows the model to its full size

  static void describe(auto& type) { Fields<&UnitCraftingUIModel::ModelPrefabName>(type); }

 protected:
  void OnStart() override;

 private:
  static constexpr float SCALE_UP_TIME = 0.35f, MAX_SCALE = 0.5f;

  engine::Ref<engine::SceneObject> m_model;
};
