#pragma once

#include <cstddef>
#include <vector>

#include "engine/scene/SceneObject.h"

class Entity;

// Shows how many units a cover holds, with indicators around it.
class CoverComponent : public engine::Component {
 public:
  engine::Ref<engine::SceneObject> m_indicatorPrefab;  // template; copied once per slot
  engine::Ref<engine::SceneObject> m_offsetObj;        // the indicators are as far from the center as this object

  void CreateIndicators(const Entity& entity);
  void UpdateIndicators(const Entity& entity, int occupants);

  static void describe(auto& type) { Fields<&CoverComponent::m_indicatorPrefab, &CoverComponent::m_offsetObj>(type); }

 private:
  std::vector<engine::Ref<engine::SceneObject>> m_indicators;
};

// An arrow over a cover that the unit on the dragged card could enter.
class WillCoverComponent : public engine::Component {
 public:
  float m_bounceTime = 2;

  void SetWillCover(bool willCover);

 private:
  void OnUpdate() override;

  engine::Ref<engine::SceneObject> m_arrowObj;
};

// Positions at which the units in a cover are shown.
class CoveredVisualPosition : public engine::Component {
 public:
  std::vector<engine::Ref<engine::SceneObject>> m_positions;

  engine::SceneObject* GetTransformOverride();  // the next position, in turn; null if there are none

  static void describe(auto& type) { type.field("m_positions", &CoveredVisualPosition::m_positions).main(); }

 private:
  std::size_t m_index = 0;
};
