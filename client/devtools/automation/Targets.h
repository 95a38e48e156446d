#pragma once

#include <cstdint>
#include <string>

#include "engine/core/Math.h"
#include "engine/physics/Collider.h"
#include "engine/scene/SceneObject.h"
#include "toolkit/core/Widget.h"

// What objects and templates can carry so that tests find them.
namespace Vardel::Gorvane {

struct AutomationTag : engine::Component {
  std::string _automationId;
  bool _isCollection = false;

  static void describe(auto& type) { Fields<&AutomationTag::_automationId, &AutomationTag::_isCollection>(type); }
};

struct NamedTargetTag : engine::Component {
  std::string _targetName;

  const std::string& TargetName() const { return _targetName; }
  static void SetTargetName(engine::SceneObject& object, const std::string& name);

  static void describe(auto& type) { Fields<&NamedTargetTag::_targetName>(type); }
};

struct PredefinedNamedTargetTag : NamedTargetTag {
  std::string _predefinedName;

  void OnCreate() override { _targetName = _predefinedName; }
  static void describe(auto& type) { Fields<&PredefinedNamedTargetTag::_predefinedName>(type); }
};

struct PrefixParentNamedTargetTag : NamedTargetTag {
  void OnCreate() override;
};

struct GorvaneIgnore : engine::Component {};  // a recorder passes over what happens to it, and to what is below

// Tests wait for so long before each touch of it, for what is seen before it takes touches.
struct AutomationDelayer : engine::Component {
  float _secondsToWaitBeforeInteraction = 0;

  static void describe(auto& type) { Fields<&AutomationDelayer::_secondsToWaitBeforeInteraction>(type); }
};

// Marks, for tools that look for them.
struct GorvaneTagger : engine::Component {};
struct GorvaneSlider : engine::Component {};
struct GorvaneOverlayActivator : engine::Component {};
struct GorvaneAutoInteract : engine::Component {
  float _interactDelaySeconds = 1;

  static void describe(auto& type) { Fields<&GorvaneAutoInteract::_interactDelaySeconds>(type); }
};

struct PermanentObject : engine::Component {  // stays through all scenes, by itself
  void OnCreate() override;
};

struct GorvaneCollection : engine::Component {
  static void RegisterCollectionType(const engine::Class& type);  // whose components are collections too
  static engine::Component* FindCollectionParent(const engine::SceneObject& object);  // or null
};

struct CollectionItemIndexTag : engine::Component {
  // From 1 on; -1 when the item is in no such collection.
  std::int32_t ComputeIndex(const engine::Component* collection) const;
};

struct CollectionTargeting {
  static engine::SceneObject* GetIndexedCollectionItem(const engine::SceneObject& collectionRoot, std::int32_t targetIndex);
};

struct GraphicExtensions {
  static bool IsVisible(const toolkit::Widget* graphic);
  static bool IsVisible(const engine::SceneObject* object);
};

struct Target {
  engine::Ref<engine::SceneObject> TargetObject;
  engine::Ref<engine::Collider> Collider;
  engine::Vector3 WorldPosition{0};
};

}  // namespace Vardel::Gorvane
