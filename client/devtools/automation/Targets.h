#pragma once

#include <cstdint>
#include <string>

#include "engine/core/Math.h"
#include "engine/physics/Collider.h"
#include "engine/scene/SceneObject.h"
#include "toolkit/core/Widget.h"

// Components for objects and templates that help tests find them.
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
  template <class T>
  static void SetTargetNameOnChildren(engine::SceneObject& /*object*/, const std::string& /*name*/) {}  // does nothing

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

struct GorvaneIgnore : engine::Component {};  // the recorder ignores touches on this object and everything below it

// Makes tests wait before each touch of the object. For objects that are visible before they accept touches.
struct AutomationDelayer : engine::Component {
  float _secondsToWaitBeforeInteraction = 0;

  static void describe(auto& type) { Fields<&AutomationDelayer::_secondsToWaitBeforeInteraction>(type); }
};

// Markers that tools can search for.
struct GorvaneTagger : engine::Component {};
struct GorvaneSlider : engine::Component {};
struct GorvaneOverlayActivator : engine::Component {};
struct GorvaneAutoInteract : engine::Component {
  float _interactDelaySeconds = 1;

  static void describe(auto& type) { Fields<&GorvaneAutoInteract::_interactDelaySeconds>(type); }
};

struct PermanentObject : engine::Component {  // moves its object to the top level and keeps it across scenes
  void OnCreate() override;
};

struct GorvaneCollection : engine::Component {
  static void RegisterCollectionType(const engine::Class& type);  // components of this type count as collections, too
  static engine::Component* FindCollectionParent(const engine::SceneObject& object);  // or null
};

struct CollectionItemIndexTag : engine::Component {
  // Returns the position of the item in the collection, starting at 1, or -1 if the collection does not contain it.
  std::int32_t ComputeIndex(const engine::Component* collection) const;
};

struct CollectionTargeting {
  static engine::SceneObject* GetIndexedCollectionItem(const engine::SceneObject& collectionRoot,
                                                       std::int32_t targetIndex);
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
