#pragma once

#include <string>
#include <vector>

#include "engine/core/Math.h"
#include "engine/scene/SceneObject.h"

// A model that is looked at. It stands on the child "Plinth", which is as wide as the model.
class ZooEntity : public engine::Component {
 public:
  using SceneObject = engine::SceneObject;
  using Vector3 = engine::Vector3;

  std::string entityName;      // of its EntityConfig
  bool autoPlinthScale = true;  // otherwise the plinth has a width of its own, for a model of scale 1
  float plinthScale = 1;
  float hitRadius = 1;  // who touches the ground as near as this means the model

  static const std::vector<ZooEntity*>& All();  // that are on

  Vector3 getWorldPos() const { return Owner().Position(); }
  void setWorldPos(const Vector3& position) { Owner().SetPosition(position); }
  void applyRotationYDeg(float degAngle);
  float GetHitRadius() const { return hitRadius; }

  void SetPlinthScale(float diameter);
  void ApplyPlinthScale(float scale);
  void ComputeHitRadius(const SceneObject& object);
  // How far the corners of the box are from `objPos`, seen from above.
  static float ApplyTransform(const Vector3& objPos, const engine::Bounds& box, const engine::Matrix& matrix);

  // Its animations go on by themselves, where no battle moves them.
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
