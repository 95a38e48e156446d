#pragma once

#include <string>
#include <vector>

#include "engine/core/Math.h"
#include "engine/scene/SceneObject.h"

// A model in the viewer. It stands on its child "Plinth", which is as wide as the model.
class ZooEntity : public engine::Component {
 public:
  using SceneObject = engine::SceneObject;
  using Vector3 = engine::Vector3;

  std::string entityName;       // name of its EntityConfig
  bool autoPlinthScale = true;  // false: the plinth keeps its own width, scaled with the model
  float plinthScale = 1;
  float hitRadius = 1;  // touching the ground within this distance selects the model

  static const std::vector<ZooEntity*>& All();  // all enabled models

  Vector3 getWorldPos() const { return Owner().Position(); }
  void setWorldPos(const Vector3& position) { Owner().SetPosition(position); }
  void applyRotationYDeg(float degAngle);
  float GetHitRadius() const { return hitRadius; }

  void SetPlinthScale(float diameter);
  void ApplyPlinthScale(float scale);
  void ComputeHitRadius(const SceneObject& object);
  // Returns the largest horizontal distance between `objPos` and a corner of the transformed box.
  static float ApplyTransform(const Vector3& objPos, const engine::Bounds& box, const engine::Matrix& matrix);

  // Lets its animations play by themselves, because no battle drives them.
  void LetAnimationsRun();

  static void describe(auto& type) {
    Fields<&ZooEntity::entityName, &ZooEntity::autoPlinthScale, &ZooEntity::plinthScale>(type);
  }

 protected:
  void OnEnable() override;
  void OnStart() override;
  void OnDisable() override;

 private:
  SceneObject* Plinth() const { return Owner().Find("Plinth"); }
};
