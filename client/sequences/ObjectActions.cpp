// Actions that make, find, move or change scene objects.
#include <algorithm>

#include "client/core/runtime/Debug.h"
#include "client/core/runtime/Util.h"
#include "client/sequences/Component.h"
#include "client/sequences/Utils.h"
#include "engine/core/Time.h"
#include "engine/scene/Layers.h"
#include "engine/scene/World.h"

using engine::Ref;
using engine::SceneObject;
using engine::Vector3;
using Hux::Debug;
using Hux::Sequence::Direction;
using Hux::Sequence::ValueType;
using Hux::Sequence::Runtime::Action;
using Hux::Sequence::Runtime::Trigger;
using Hux::Sequence::Runtime::Variable;

struct SequenceAction_DestroyGameObject : Action {
  Ref<Variable> Target = Variable::Null();
  Trigger Out;

  void Destroy() {
    SceneObject* target = Target->GetValue().Object();
    // A missing target does not end the method: it is only reported, and `Out` is still called.
    if (!target) Debug::LogWarning("No Target to destroy. Sequence: ", Parent->ObjectName());
    engine::Destroy(target);
    Out.Invoke();
  }
  static void describe(auto& type) {
    using T = SequenceAction_DestroyGameObject;
    Menu(type, "Actions/Destroy GameObject");
    Variables<&T::Target>(type, {ValueType::Object});
    Outputs<&T::Out>(type, {"Out"});
    Entries<&T::Destroy>(type);
  }
};
REGISTER_CLASS(SequenceAction_DestroyGameObject, Action);

struct SequenceAction_FindChildByName : Action {
  // Hides the `Parent` that other nodes use to reach their sequence. In this struct the name means
  // the object to search in.
  Ref<Variable> Parent = Variable::Null();
  Ref<Variable> Child = Variable::Null();
  std::string Name;
  Trigger Out;

  // Without a parent object no search takes place and `Child` keeps its earlier value. `Out` is
  // called either way, so it does not tell whether a child was found.
  void In() {
    if (SceneObject* parent = Parent->GetValue().IfObject())
      Child->SetValue(Hux::Util::GetObjectExactMatch(parent, Name));
    Out.Invoke();
  }
  static void describe(auto& type) {
    using T = SequenceAction_FindChildByName;
    Menu(type, "Actions/Find Child By Name");
    Variables<&T::Parent, &T::Child>(type, {ValueType::Object});
    Properties<&T::Name>(type);
    Outputs<&T::Out>(type, {"Out"});
    Entries<&T::In>(type);
  }
};
REGISTER_CLASS(SequenceAction_FindChildByName, Action);

// Moves and turns the target from one object to another, and optionally scales it on the way. Ends after 99 percent of
// the way.
struct SequenceAction_Lerp : Action {
  // From, To and Target are read again on each update, so the motion follows end points that move
  // meanwhile.
  Ref<Variable> From = Variable::Null();
  Ref<Variable> To = Variable::Null();
  Ref<Variable> Target = Variable::Null();
  float Duration = 1;
  bool useScale = false;
  // Used for all three axes, and only if `useScale` is set.
  float scaleTarget = 1;
  Trigger Finished;

  void Start() {
    // Restarts the clock, so that the node can be used repeatedly. Calling Start during a motion
    // begins it anew.
    _t = 0;
    // Keeps the division in Update away from zero. It changes the property itself: a duration of 0
    // is 0.01 from here on.
    Duration = std::max(Duration, 0.01f);
    Activate();
  }
  // Adds the frame's time first and then moves, so the first update already takes a step. With a
  // duration of 2 and frames of 0.5, progress is 0.25, 0.5, 0.75 and 1, and the fourth update
  // calls `Finished`.
  bool Update() override {
    _t += engine::time::FrameTime();
    // The clamp keeps a long frame from overshooting: 2.5 of 2 would be 1.25, but counts as 1.
    const float progress = engine::Clamp01(_t / Duration);
    MoveTarget(progress);
    // There is no final snap to the end. If the last step lands on 0.995, the target stays at 99.5
    // percent of the way.
    if (progress <= 0.99f) return true;
    Finished.Invoke();
    return false;
  }
  static void describe(auto& type) {
    using T = SequenceAction_Lerp;
    Menu(type, "Actions/Lerp");
    Variables<&T::From, &T::To, &T::Target>(type, {ValueType::Object});
    Properties<&T::Duration, &T::useScale, &T::scaleTarget>(type);
    Outputs<&T::Finished>(type);
    Entries<&T::Start>(type);
  }

 private:
  void MoveTarget(float progress) const {
    const SceneObject* from = From->GetValue().Object();
    const SceneObject* to = To->GetValue().Object();
    SceneObject* target = Target->GetValue().Object();
    // If an object is missing, the movement is skipped but the clock runs on, so `Finished` still
    // comes after the full duration.
    if (from && to && target) {
      target->SetPosition(engine::Lerp(from->Position(), to->Position(), progress));
      target->SetRotation(engine::Slerp(from->Rotation(), to->Rotation(), progress));
    }
    if (!useScale) return;
    // Scaling needs no `To` object, so it works even when the movement above is skipped for lack
    // of one.
    if (!target || !from) return Debug::Log("SequenceAction_Lerp - scale cannot be used - target or from missing");
    // Starts from the scale of `From`, not from the target's own. With a `From` scale of 1 and a
    // `scaleTarget` of 3, the target has scale 2 at half way.
    target->SetLocalScale(engine::Lerp(from->LocalScale(), Vector3(scaleTarget), progress));
  }

  // Time since Start, in the same unit as `Duration`.
  float _t = 0;
};
REGISTER_CLASS(SequenceAction_Lerp, Action);

// Keeps an object at height 0, or lets it turn around one axis only, until the sequence ends.
struct SequenceAction_LockPositionRotation : Action {
  Ref<Variable> Target = Variable::Null();
  // If both are set, `_lockHeight` wins and the local height is left alone.
  bool _lockHeight = false, _lockLocalHeight = false;
  // Only one of these takes effect, in the order X, Y, Z. With none set, the rotation is not
  // touched.
  bool _onlyRotateAroundX = false, _onlyRotateAroundY = false, _onlyRotateAroundZ = false;
  Trigger _started;

  void Start() {
    // The object is taken once, here. Later changes of the variable have no effect until Start is
    // called again.
    _locked = Target->GetValue().Object();
    // Without an object the node does not become active, and `_started` is not called.
    if (!_locked) return Debug::LogError("GameObject does not exist attached to SequenceAction_LockPositionRotation!");
    Activate();
    _started.Invoke();
  }
  bool Update() override {
    // The object may be destroyed while it is locked. The node then stays active but does nothing.
    if (!_locked) return true;
    const Vector3 position = _locked->Position();
    const Vector3 localPosition = _locked->LocalPosition();
    // The first case works in world space, the second relative to the object's parent. An object
    // at (3, 7, 2) goes to (3, 0, 2) in the space concerned.
    if (_lockHeight) {
      _locked->SetPosition({position.x, 0, position.z});
    } else if (_lockLocalHeight) {
      _locked->SetLocalPosition({localPosition.x, 0, localPosition.z});
    }
    // Applies the lock by keeping one Euler angle and clearing the other two: (10, 20, 30) becomes
    // (0, 20, 0) when only Y may turn.
    const Vector3 angles = engine::ToEuler(_locked->Rotation());
    if (_onlyRotateAroundX) {
      _locked->SetRotation(engine::FromEuler({angles.x, 0, 0}));
    } else if (_onlyRotateAroundY) {
      _locked->SetRotation(engine::FromEuler({0, angles.y, 0}));
    } else if (_onlyRotateAroundZ) {
      _locked->SetRotation(engine::FromEuler({0, 0, angles.z}));
    }
    return true;
  }
  static void describe(auto& type) {
    using T = SequenceAction_LockPositionRotation;
    Menu(type, "Actions/Lock Position Rotation");
    Variables<&T::Target>(type, {ValueType::Object});
    Properties<&T::_lockHeight, &T::_lockLocalHeight, &T::_onlyRotateAroundX, &T::_onlyRotateAroundY,
               &T::_onlyRotateAroundZ>(type);
    Outputs<&T::_started>(type);
    Entries<&T::Start>(type);
  }

 private:
  Ref<SceneObject> _locked;
};
REGISTER_CLASS(SequenceAction_LockPositionRotation, Action);

struct SequenceAction_Rotate : Action {
  float X = 0, Y = 0, Z = 0;
  Ref<Variable> Target = Variable::Null();

  // Sets the rotation outright instead of adding to it, so calling it twice has the same result as
  // once. The node has no outputs, so a chain ends here.
  void Rotate() {
    SceneObject* target = Target->GetValue().Object();
    if (!target) return Debug::LogError("No Target to rotate");
    target->SetRotation(engine::FromEuler({X, Y, Z}));
  }
  static void describe(auto& type) {
    using T = SequenceAction_Rotate;
    Menu(type, "Actions/Rotate");
    Properties<&T::X, &T::Y, &T::Z>(type);
    Variables<&T::Target>(type, {ValueType::Object});
    Entries<&T::Rotate>(type);
  }
};
REGISTER_CLASS(SequenceAction_Rotate, Action);

// Sets the layer of an object, or of all objects in a group, but not of their children.
struct SequenceAction_SetLayer : Action {
  Ref<Variable> Target = Variable::Null();
  std::string Layer;
  Trigger Finished;

  void SetLayer() {
    // An empty name means the default layer. A name that Find does not know gives a negative
    // number, which is caught below before any object is changed.
    const int layer = Layer.empty() ? engine::layers::kDefault : engine::layers::Find(Layer);
    if (layer < 0) {
      Debug::LogError("Unknown layer ", Layer);
    } else {
      for (SceneObject* object : Hux::Sequence::Utils::GetObjectList(Target->GetValue())) object->SetLayer(layer);
    }
    // Also called after an unknown layer, so an error here does not stop the sequence.
    Finished.Invoke();
  }
  static void describe(auto& type) {
    using T = SequenceAction_SetLayer;
    Menu(type, "Actions/Set Layer");
    Variables<&T::Target>(type, {ValueType::Object});
    Properties<&T::Layer>(type);
    Outputs<&T::Finished>(type);
    Entries<&T::SetLayer>(type);
  }
};
REGISTER_CLASS(SequenceAction_SetLayer, Action);

struct SequenceAction_SetPosition : Action {
  Ref<Variable> Target = Variable::Null();
  // The rotation is given as Euler angles and is ignored unless `_setRotation` is set.
  Vector3 _newPosition{0}, _newRotation{0};
  bool _local = false, _setRotation = false;
  Trigger Finished;

  // Without a target nothing is changed or logged, and `Finished` is still called.
  void Start() {
    if (SceneObject* target = Target->GetValue().Object()) {
      if (_local) {
        target->SetLocalPosition(_newPosition);
      } else {
        target->SetPosition(_newPosition);
      }
      // `_local` applies to the position only; the rotation is relative to the parent in both
      // cases.
      if (_setRotation) target->SetLocalRotation(engine::FromEuler(_newRotation));
    }
    Finished.Invoke();
  }
  static void describe(auto& type) {
    using T = SequenceAction_SetPosition;
    Menu(type, "Actions/Set Position");
    Variables<&T::Target>(type, {ValueType::Object});
    Properties<&T::_newPosition, &T::_newRotation, &T::_local, &T::_setRotation>(type);
    Outputs<&T::Finished>(type);
    Entries<&T::Start>(type);
  }
};
REGISTER_CLASS(SequenceAction_SetPosition, Action);

// Instantiates the template, as a child of the object named `locatorTarget` if that is set.
struct SequenceAction_Spawn : Action {
  Ref<SceneObject> Prefab;
  std::string locatorTarget;
  float X = 0, Y = 0, Z = 0;
  bool _useXYZLocally = false;
  Ref<Variable> Spawned = Variable::Null();
  Trigger Finished;

  void Spawn() {
    // Ends the chain here: without a template neither `Spawned` nor `Finished` is touched.
    if (!Prefab) return Debug::LogError("Invalid prefab on node ", Id, " parent: ", Parent->ObjectName());
    const Vector3 offset(X, Y, Z);
    SceneObject* locator = locatorTarget.empty() ? nullptr : engine::World::Instance().Find(locatorTarget);
    // A locator that does not exist yet is created under that name, so a set `locatorTarget`
    // always yields a parent.
    if (!locator && !locatorTarget.empty()) locator = SceneObject::Create(locatorTarget);
    // With a locator at (10, 0, 0) and an offset of (1, 0, 0), the copy is made at (11, 0, 0),
    // with the offset taken along the world's axes and the rotation taken from the locator.
    SceneObject* spawned = locator ? Prefab->Instantiate(locator->Position() + offset, locator->Rotation(), locator)
                                   : Prefab->Instantiate();
    // With `_useXYZLocally` the offset counts in the locator's own space instead, so its rotation
    // and scale affect where the copy ends up. Without a locator this line is what applies the
    // offset at all.
    if (!locator || _useXYZLocally) spawned->SetLocalPosition(offset);
    // Stored before `Finished` is called, so that the nodes it runs can already use the new
    // object.
    Spawned->SetValue(spawned);
    Finished.Invoke();
  }
  static void describe(auto& type) {
    using T = SequenceAction_Spawn;
    Menu(type, "Actions/Spawn");
    Properties<&T::Prefab, &T::locatorTarget, &T::X, &T::Y, &T::Z, &T::_useXYZLocally>(type);
    Variables<&T::Spawned>(type, {ValueType::Object, Direction::Out});
    Outputs<&T::Finished>(type);
    Entries<&T::Spawn>(type);
  }
};
REGISTER_CLASS(SequenceAction_Spawn, Action);
