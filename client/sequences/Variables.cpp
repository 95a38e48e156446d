// The variables that sequences can have.
#include <optional>

#include "client/core/runtime/Debug.h"
#include "client/core/runtime/Util.h"
#include "client/sequences/Component.h"
#include "client/sequences/Runtime.h"
#include "client/sequences/VariableManager.h"
#include "engine/core/Time.h"
#include "engine/scene/World.h"

using engine::Ref;
using engine::SceneObject;
using Hux::Debug;
using Hux::Sequence::Value;
using Hux::Sequence::ValueType;
using Hux::Sequence::VariableManager;
using Hux::Sequence::Runtime::Exception;
using Hux::Sequence::Runtime::Variable;

// Base class of variables that look up their value, so it cannot be set.
struct ReadOnlyVariable : Variable {
  void SetValue(const Value&) override { throw Exception("Invalid Operation", *this); }
};

struct SequenceVariable_GameObject : Variable {
  Value GetValue() const override { return object_; }
  void SetValue(const Value& value) override {
    object_ = value.IfObject();
    // Comes after the assignment, so that whatever reads the variable in response gets the new
    // object.
    ValueChanged();
  }
  static void describe(auto& type) { Menu(type, "Variables/GameObject", ValueType::Object); }

 private:
  Ref<SceneObject> object_;
};
REGISTER_CLASS(SequenceVariable_GameObject, Variable);

// Setting a value adds it to the group; setting an empty one clears the group.
struct SequenceVariable_Group : Variable {
  Value GetValue() const override { return members_; }
  void SetValue(const Value& value) override {
    if (value.IsEmpty()) return members_.clear();
    if (const Value::List* list = value.IfList()) {
      // A list is added member by member, so the group stays flat: a list of two set on a group of
      // three gives five members, not four. Duplicates are kept.
      members_.insert(members_.end(), list->begin(), list->end());
    } else {
      members_.push_back(value);
    }
  }
  static void describe(auto& type) { Menu(type, "Variables/Group", ValueType::Object); }

 private:
  Value::List members_;
};
REGISTER_CLASS(SequenceVariable_Group, Variable);

struct SequenceVariable_Locator : ReadOnlyVariable {
  std::string targetScene, LocatorName;

  // Searches on each read and keeps nothing, so the result follows the objects that the world
  // holds at that moment.
  Value GetValue() const override { return engine::World::Instance().Find(LocatorName); }
  static void describe(auto& type) {
    Menu(type, "Variables/Locator", ValueType::Object);
    Properties<&SequenceVariable_Locator::targetScene>(type, {.Hint = "Scene"});
    Properties<&SequenceVariable_Locator::LocatorName>(type, {.Description = "Locator Name", .Hint = "Locator"});
  }
};
REGISTER_CLASS(SequenceVariable_Locator, Variable);

struct SequenceVariable_Prefab : ReadOnlyVariable {
  Ref<SceneObject> Prefab;

  Value GetValue() const override { return Prefab; }
  static void describe(auto& type) {
    Menu(type, "Variables/Prefab", ValueType::Object);
    Properties<&SequenceVariable_Prefab::Prefab>(type);
  }
};
REGISTER_CLASS(SequenceVariable_Prefab, Variable);

// If the variable has a name, all sequences share its value.
struct SequenceVariable_Number : Variable {
  float IntialValue = 0;
  std::string Name;

  Value GetValue() const override {
    VariableManager* manager = Manager();
    // GetNumber stores IntialValue if the shared name has no number yet, so the first variable to
    // be read decides for all. If variables with the initial values 5 and 8 share a name and the
    // first is read first, both return 5. Without a manager, each variable falls back to its own
    // value.
    return manager ? static_cast<float>(manager->GetNumber(Name, IntialValue)) : ownValue_.value_or(IntialValue);
  }
  void SetValue(const Value& value) override {
    const float number = value.Number();
    // Skips ValueChanged, because the manager notifies all nodes registered for the name,
    // including this one if Init registered it.
    if (VariableManager* manager = Manager()) return manager->SetVariable(Name, number);
    ownValue_ = number;
    ValueChanged();
  }
  // Goes through GetValue, so the first step starts from IntialValue: 3 becomes 4. For a shared
  // name without a number, this writes twice, first 3 and then 4, and listeners are notified both
  // times.
  void Inc() { SetValue(GetValue().Number() + 1); }
  void Dec() { SetValue(GetValue().Number() - 1); }

  void Init() override {
    registeredManager_ = Manager();
    if (registeredManager_) return registeredManager_->AddNode(*this, Name);
    // The variable still works with its own value, but doesn't share it. Registration happens only
    // here, so a manager that is created later supplies the value without notifying this node.
    if (!Name.empty()) Debug::LogWarning("SEQUENCE VAR MANAGER IS NULL!");
  }
  void Dispose() override {
    // Looks the node up by Name, which therefore must not change between Init and Dispose. There
    // is nothing to undo if Init found no manager.
    if (registeredManager_) registeredManager_->RmvNode(*this, Name);
  }

  static void describe(auto& type) {
    Menu(type, "Variables/Number", ValueType::Number);
    Properties<&SequenceVariable_Number::IntialValue, &SequenceVariable_Number::Name>(type);
    Entries<&SequenceVariable_Number::Inc, &SequenceVariable_Number::Dec>(type);
  }

 private:
  // Null for a nameless variable, which keeps its value to itself. Asks for the newest manager on
  // each call, so reads and writes move to a new one, while the registration stays with the one
  // found in Init.
  VariableManager* Manager() const { return Name.empty() ? nullptr : VariableManager::Instance(); }

  // Empty until a value is set without a manager. This tells a value of 0 from no value: after
  // setting 0, the variable returns 0 even if IntialValue is 5.
  std::optional<float> ownValue_;
  Ref<VariableManager> registeredManager_;  // the manager to unregister from, because a newer one may exist by then
};
REGISTER_CLASS(SequenceVariable_Number, Variable);

struct SequenceVariable_SceneObject : Variable {
  std::string Name, ParentName;

  Value GetValue() const override {
    const engine::World& world = engine::World::Instance();
    if (ParentName.empty()) {
      SceneObject* found = world.Find(Name);
      // For the name "Door", tries "Door" and then "Door(Clone)", and returns null if neither
      // exists. Only the search without a parent has this second try, and it logs no warning.
      return found ? found : world.Find(Name + "(Clone)");
    }
    SceneObject* found = Hux::Util::GetObjectExactMatch(world.Find(ParentName), Name);
    if (!found) Debug::LogWarning("SceneObject Variable --- Cannot find object: ", Name, " below ", ParentName);
    return found;
  }
  // Logs where ReadOnlyVariable throws, so the caller carries on and the variable still finds its
  // object by name.
  void SetValue(const Value&) override { Debug::LogError("SequenceVariable_SceneObject - SET, INVALID OPERATION!"); }

  static void describe(auto& type) {
    Menu(type, "Variables/Scene Object", ValueType::Object);
    Properties<&SequenceVariable_SceneObject::Name, &SequenceVariable_SceneObject::ParentName>(type);
  }
};
REGISTER_CLASS(SequenceVariable_SceneObject, Variable);

// The object of another sequence.
struct SequenceVariable_Sequence : Variable {
  std::string SequenceId;

  Value GetValue() const override {
    // Searches only while no object is held, and then keeps the result, which is why the field is
    // mutable. A failed search is repeated, and logged, on each read.
    if (!sequence_) sequence_ = engine::World::Instance().Find(SequenceId);
    if (!sequence_) Debug::Log("SEQUENCEVARIABLE_SEQUENCE ERROR - CANNOT FIND SEQUENCE ", SequenceId);
    return sequence_;
  }
  void SetValue(const Value& value) override {
    sequence_ = value.Object();
    // Keeps the name in step with the object, so that a later search by name looks for the same
    // one. If the object is null, the old name stays, and the next GetValue searches for it again.
    if (sequence_) SequenceId = sequence_->Name();
  }
  static void describe(auto& type) {
    Menu(type, "Variables/Sequence", ValueType::Object);
    Properties<&SequenceVariable_Sequence::SequenceId>(type, {.Hint = "Sequence", .NonEditable = true});
  }

 private:
  mutable Ref<SceneObject> sequence_;
};
REGISTER_CLASS(SequenceVariable_Sequence, Variable);

// Has no value of its own: it reads and writes the engine's time scale, so all variables of this
// type agree. Only the one being set calls ValueChanged; a change made elsewhere shows up at the
// next read.
struct SequenceVariable_TimeScale : Variable {
  Value GetValue() const override { return engine::time::Scale(); }
  void SetValue(const Value& value) override {
    engine::time::SetScale(value.Number());
    ValueChanged();
  }
  static void describe(auto& type) { Menu(type, "Variables/TimeScale", ValueType::Number); }
};
REGISTER_CLASS(SequenceVariable_TimeScale, Variable);
