#pragma once

#include "engine/core/Math.h"
#include "engine/scene/SceneObject.h"

namespace Wyl::Region::Nav {

// Places the villagers of the home base around its object: people or trucks, as many as the device can show.
class CreateVillagers : public engine::Component {
 public:
  float range = 35;

  // Finds a random point on free ground within `range` of the center. Returns false if there is none.
  static bool RandomPoint(const engine::Vector3& center, float range, engine::Vector3& result);

  static void describe(auto& type) { Fields<&CreateVillagers::range>(type); }

 protected:
  void OnStart() override;

 private:
  void InitVillagers(engine::SceneObject* source);
  engine::Routine PlaceVillagers(engine::Held<engine::SceneObject> source);

  engine::Vector3 villagerSpawnLoc{0};  // position of the last villager placed
};

}  // namespace Wyl::Region::Nav
