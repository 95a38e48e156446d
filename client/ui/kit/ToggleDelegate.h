#pragma once

#include <vector>

#include "engine/core/Class.h"
#include "engine/scene/SceneObject.h"

// Lets the controls of a template switch objects, components and particle effects on and off.
class ToggleDelegate : public engine::Component {
 public:
  enum class ToggleType { None, Object, Component, Particles };
  struct ToggleTarget {
    ToggleType Type = ToggleType::None;
    engine::Ref<engine::SceneObject> Object;  // what to toggle if `Type` is Object
    engine::Ref<engine::Component> Target;    // what to toggle if `Type` is Component or Particles

    static void describe(auto& type) {
      Fields<&ToggleTarget::Type, &ToggleTarget::Object, &ToggleTarget::Target>(type);
    }
  };
  std::vector<ToggleTarget> TargetList;

  void Toggle(int TargetIndex);  // the index is clamped to the list

  static void describe(auto& type) {
    Fields<&ToggleDelegate::TargetList>(type);
    type.method("Toggle", &ToggleDelegate::Toggle);
  }

 private:
  const ToggleTarget* getValidTarget(int TargetIndex) const;
};

// Lets the controls of a template show rendering statistics, and switch the batching of draw calls.
class ToggleActive : public engine::Component {
 public:
  engine::Ref<engine::Component> m_srpProfiler;  // shows the statistics

  void OnToggleVisible();
  void OnToggleSRB();

  static void describe(auto& type) {
    Fields<&ToggleActive::m_srpProfiler>(type);
    type.method("OnToggleVisible", &ToggleActive::OnToggleVisible);
    type.method("OnToggleSRB", &ToggleActive::OnToggleSRB);
  }
};
