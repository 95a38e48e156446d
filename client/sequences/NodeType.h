#pragma once

#include <functional>
#include <map>
#include <span>
#include <string>
#include <utility>

#include "engine/core/Class.h"

// What links and editors need to know about a type of node, besides its class description. Each type lists it in
// `describe`:
//
//   struct SequenceAction_Lerp : Action {
//     Ref<Variable> Target = Variable::Null();
//     float Duration = 1;
//     Trigger Finished;
//     void Start();
//     static void describe(auto& type) {
//       Menu(type, "Actions/Lerp");
//       Variables<&SequenceAction_Lerp::Target>(type, {ValueType::Object});
//       Properties<&SequenceAction_Lerp::Duration>(type);    // stored with the sequence
//       Outputs<&SequenceAction_Lerp::Finished>(type);
//       Entries<&SequenceAction_Lerp::Start>(type);          // can be called by outputs of other nodes
//     }
//   };
//   REGISTER_CLASS(SequenceAction_Lerp, Action);
//
// Variables and triggers may also be lists: a link to "Triggers[2]" sets the item with index 2.
namespace Hux::Sequence {

enum class ValueType { Any, Number, Object };
enum class Direction { In, Out, InOut };

struct MenuItemAttribute {
  std::string Path;                         // path in the editor's menu, such as "Actions/Lerp"
  ValueType VariableType = ValueType::Any;  // for types of variables: the type of their values
};
struct PropertyAttribute {
  std::string Description = {}, Hint = {};         // `Hint`: what a string names, such as "Scene"
  std::span<const engine::EnumMember> MapTo = {};  // the names of an integer's possible values
  bool NonEditable = false;
};
struct VariableAttribute {
  ValueType ExpectedType = ValueType::Any;
  Direction direction = Direction::In;
  bool Show = true;
};
struct TriggerAttribute {
  std::string EditorName = {};
  bool Show = true;
};

// The attributes of a class, by member name. Excludes members of its base classes.
struct NodeAttributes {
  MenuItemAttribute menu;
  std::map<std::string, PropertyAttribute, std::less<>> properties;
  std::map<std::string, VariableAttribute, std::less<>> variables;
  std::map<std::string, TriggerAttribute, std::less<>> triggers;

  static NodeAttributes& Of(const std::string& className);
};

namespace Runtime {

template <class T>
void Menu(engine::Description<T>&, std::string path, ValueType variable = ValueType::Any) {
  NodeAttributes::Of(engine::TypeName<T>()).menu = {std::move(path), variable};
}

template <auto member, class T, class Attribute>
void AddMember(engine::Description<T>& type, std::map<std::string, Attribute, std::less<>> NodeAttributes::*attributes,
               const Attribute& attribute) {
  const std::string name(engine::MemberName<member>());
  type.field(name, member);
  (NodeAttributes::Of(engine::TypeName<T>()).*attributes)[name] = attribute;
}
template <auto... members, class T>
void Properties(engine::Description<T>& type, const PropertyAttribute& attribute = {}) {
  (AddMember<members>(type, &NodeAttributes::properties, attribute), ...);
}
template <auto... members, class T>
void Variables(engine::Description<T>& type, const VariableAttribute& attribute = {}) {
  (AddMember<members>(type, &NodeAttributes::variables, attribute), ...);
}
template <auto... members, class T>
void Outputs(engine::Description<T>& type, const TriggerAttribute& attribute = {}) {
  (AddMember<members>(type, &NodeAttributes::triggers, attribute), ...);
}
template <auto... members, class T>
void Entries(engine::Description<T>& type) {
  (type.method(std::string(engine::MemberName<members>()), members), ...);
}

}  // namespace Runtime
}  // namespace Hux::Sequence
