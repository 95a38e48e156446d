#pragma once

#include <cstddef>
#include <functional>
#include <memory>
#include <mutex>
#include <string>
#include <string_view>
#include <type_traits>
#include <typeindex>
#include <utility>
#include <vector>

#include "engine/core/FieldType.h"
#include "engine/core/TypeName.h"
#include "engine/core/Value.h"

// Classes that can be found by name. Such a class lists its fields, and the few methods that are called by name:
//
//   struct HarvesterPopup : Window {
//     Ref<Label> title, rate, capacity;
//     void OnCollect();
//     static void describe(auto& type) {
//       Fields<&HarvesterPopup::title, &HarvesterPopup::rate>(type);                // by the names of the members
//       type.field("capacity", &HarvesterPopup::capacity).ref("CapacityLbl");       // by another name, or with options
//       type.method("OnCollect", &HarvesterPopup::OnCollect);
//     }
//   };
//   REGISTER_CLASS(HarvesterPopup, Window);   // in HarvesterPopup.cpp
//
// A third argument sets another full name: REGISTER_CLASS(Box, Shape, "Hux.Box"). By default, it is the name of the
// class with its namespaces. A class with nothing to list omits describe. A class without a described base is
// registered with NoBase.
namespace engine {

struct NoBase {};

// A described member. `object` must always point to an object of the class whose Fields() contains this Field, even if
// a base class declares the member.
class Field {
 public:
  std::string name;
  std::string refId;                // name of the descendant that fills the field, if it differs from the field's name
  std::string tag;                  // the field's key in stored data, if it differs from the name
  std::string otherTag;             // another key under which data may contain the field
  bool stored = true;               // whether it is read from data and written to it
  bool isMain = false;              // gets the value if the data is a single value instead of a table of fields
  const FieldType* type = nullptr;  // type of the member

  const std::string& Key() const { return tag.empty() ? name : tag; }
  Json Get(const void* object) const;
  // Returns false if the data does not fit; the field then keeps its value.
  bool Set(void* object, const Json& data, RefResolver* refs = nullptr) const;
  // Copies the value of `from` to `to`; `map` replaces each engine object that the value refers to.
  void Copy(const void* from, void* to, const RefMapper& map) const;
  // Returns the address of the member. Not for properties, which have a getter and a setter instead.
  void* Member(void* object) const { return static_cast<char*>(object) + offset; }

  std::ptrdiff_t offset = 0;
  std::function<Json(const void*)> getter;  // only for properties
  // With a RecordReader, reads the data by the reader's rules, and reports errors to the reader.
  std::function<bool(void*, const Json&, RefResolver*, RecordReader*)> setter;
  std::function<void(const void*, void*, const RefMapper&)> copier;
};

struct Method {
  std::string name;
  int parameters = 0;  // 0 or 1
  std::ptrdiff_t offset = 0;
  std::function<void(void*, const Value&)> call;

  // An argument is ignored if the method takes none. Throws Value::Mismatch if the argument does not fit.
  void operator()(void* object, const Value& argument = {}) const {
    call(static_cast<char*>(object) + offset, argument);
  }
};

class Class {
 public:
  const std::string& Name() const { return name_; }  // "Hux.UI.Label"
  std::string_view ShortName() const;                // "Label"
  const Class* Base() const;                         // the described base class; null if there is none
  bool IsA(const Class& other) const;

  const std::vector<Field>& Fields() const;    // own fields in the order of describe, followed by inherited ones
  const std::vector<Method>& Methods() const;  // in the same order; own methods hide inherited ones of the same name
  const Field* FindField(std::string_view name) const;
  const Method* FindMethod(std::string_view name) const;
  const Field* MainField() const;  // null if there is none

  // The stored fields with their keys in data. The keys are interned, so they can be compared by address.
  struct Key {
    std::string_view text;
    const Field* field;
  };
  const std::vector<Key>& Keys() const;
  const Field* FindKey(std::string_view key) const;
  void OnRead(void* record) const {  // calls the record's OnRead, if it has one
    if (onRead_) onRead_(record);
  }

  // Creates an object of a class that is derived from Object. Returns null if it has no default constructor.
  std::unique_ptr<Object> CreateObject() const;
  // Creates an object of any class. Returns null if it has no default constructor.
  std::shared_ptr<void> Create() const;
  // Returns the pointer that fields and methods take, for an Object of this class.
  void* Self(Object* object) const { return self_(object); }

  static const Class* Find(std::string_view name);  // by full name, or by short name if that is unique
  static const Class* Of(std::type_index type);     // null if it was never registered
  template <class T>
  static const Class* Of() {
    return Of(typeid(T));
  }
  static const Class* Of(const Object& object) { return Of(typeid(object)); }  // the object's own class
  // Returns `base` and all registered classes derived from it.
  static std::vector<const Class*> FindSelfAndDerived(const Class& base);

 private:
  template <class>
  friend class Description;
  template <class, class>
  friend class Registration;
  template <class M>
  friend const Class& RecordClass();

  template <class T>
  void SetOnRead() {
    if constexpr (requires(T & record) { record.OnRead(); }) {
      onRead_ = [](void* record) { static_cast<T*>(record)->OnRead(); };
    }
  }
  static void Add(std::unique_ptr<Class> newClass);
  Field& AddField(std::string_view name, const FieldType* type, std::ptrdiff_t offset = 0);
  // Returns the registered class. If there is none, returns a new one that `describe` fills.
  static const Class& FindOrDescribe(std::type_index type, void (*describe)(Class& record));
  void AddMembersOf(const Class& base) const;
  void Complete() const;  // adds the base's members on first use, because classes are registered in any order

  std::string name_;
  std::type_index type_ = typeid(void);
  std::type_index base_ = typeid(NoBase);
  std::ptrdiff_t baseOffset_ = 0;
  std::unique_ptr<Object> (*createObject_)() = nullptr;
  std::shared_ptr<void> (*create_)() = nullptr;
  void* (*self_)(Object*) = nullptr;
  mutable std::vector<Field> fields_;
  mutable std::vector<Method> methods_;
  mutable std::vector<Key> keys_;
  void (*onRead_)(void*) = nullptr;
  mutable std::once_flag completed_;  // guards Complete, which any thread may call first
};

// Sets the options of a field in `describe`.
class FieldOptions {
 public:
  explicit FieldOptions(Field& field) : field_(field) {}
  FieldOptions& ref(std::string id) {
    field_.refId = std::move(id);
    return *this;
  }
  FieldOptions& tag(std::string tag) {
    field_.tag = std::move(tag);
    return *this;
  }
  FieldOptions& also(std::string tag) {
    field_.otherTag = std::move(tag);
    return *this;
  }
  FieldOptions& ignore() {
    field_.stored = false;
    return *this;
  }
  FieldOptions& main() {
    field_.isMain = true;
    return *this;
  }

 private:
  Field& field_;
};

// The argument of `describe`.
template <class T>
class Description {
 public:
  explicit Description(Class& target) : class_(target) {}

  template <class C, class M>
  requires std::is_base_of_v<C, T> FieldOptions field(std::string_view name, M C::*member) {
    alignas(T) static char storage[sizeof(T)];  // only for computing the member's offset
    T* object = reinterpret_cast<T*>(storage);
    return FieldOptions(class_.AddField(name, FieldTypeOf<M>(), reinterpret_cast<char*>(&(object->*member)) - storage));
  }

  // Describes a property by its getter and setter: type.prop("width", &Widget::Width, &Widget::SetWidth).
  template <class Result, class C, class D, class Parameter>
  FieldOptions prop(std::string_view name, Result (C::*getter)() const, void (D::*setter)(Parameter)) {
    using M = std::decay_t<Result>;
    const FieldType* type = FieldTypeOf<M>();
    Field& field = class_.AddField(name, type);
    field.getter = [getter, type](const void* object) {
      const M value = (static_cast<const T*>(object)->*getter)();
      return type->Write(&value);
    };
    field.setter = [getter, setter, type](void* object, const Json& data, RefResolver* refs, RecordReader* reader) {
      M value = (static_cast<const T*>(object)->*getter)();
      if (reader) {
        type->Fill(&value, data, *reader);
      } else if (!type->Read(&value, data, refs)) {
        return false;
      }
      (static_cast<T*>(object)->*setter)(std::move(value));
      return true;
    };
    field.copier = [getter, setter, type](const void* from, void* to, const RefMapper& map) {
      M value = (static_cast<const T*>(from)->*getter)();
      if (type->HoldsRefs()) type->MapRefs(&value, map);
      (static_cast<T*>(to)->*setter)(std::move(value));
    };
    return FieldOptions(field);
  }

  template <class C, class R>
  void method(std::string name, R (C::*function)()) {
    class_.methods_.push_back(
        {std::move(name), 0, 0, [function](void* object, const Value&) { (static_cast<T*>(object)->*function)(); }});
  }
  template <class C, class R, class Parameter>
  void method(std::string name, R (C::*function)(Parameter)) {
    class_.methods_.push_back({std::move(name), 1, 0, [function](void* object, const Value& argument) {
                                 (static_cast<T*>(object)->*function)(argument.As<std::decay_t<Parameter>>());
                               }});
  }

 private:
  Class& class_;
};

// Returns a member's name, without the trailing underscore of private ones.
template <auto member>
consteval std::string_view MemberName() {
  std::string_view text = __PRETTY_FUNCTION__;
  text = text.substr(0, text.find_first_of(";]", text.find("member = ")));
  text = text.substr(text.rfind(':') + 1);
  return text.ends_with('_') ? text.substr(0, text.size() - 1) : text;
}

// Describes members under their own names. Found by argument-dependent lookup, so that records need not include this
// file.
template <auto... members>
void Fields(auto& type) {
  (type.field(MemberName<members>(), members), ...);
}

template <class T, class Base>
class Registration {
 public:
  explicit Registration(std::string name = TypeName<T>()) {
    auto newClass = std::make_unique<Class>();
    newClass->name_ = std::move(name);
    newClass->type_ = typeid(T);
    newClass->base_ = typeid(Base);
    alignas(T) static char storage[sizeof(T)];
    if constexpr (std::is_base_of_v<Base, T>) {
      newClass->baseOffset_ = reinterpret_cast<char*>(static_cast<Base*>(reinterpret_cast<T*>(storage))) - storage;
    }
    if constexpr (std::is_base_of_v<Object, T>) {
      newClass->self_ = [](Object* object) -> void* { return static_cast<T*>(object); };
      if constexpr (std::is_default_constructible_v<T>) {
        newClass->createObject_ = []() -> std::unique_ptr<Object> { return std::make_unique<T>(); };
      }
    }
    if constexpr (std::is_default_constructible_v<T>) {
      newClass->create_ = []() -> std::shared_ptr<void> { return std::make_shared<T>(); };
    }
    newClass->SetOnRead<T>();
    Description<T> description(*newClass);
    DescribeOwn(description);
    Class::Add(std::move(newClass));
  }

 private:
  // A class without its own describe inherits its base's, which must not run twice.
  static void DescribeOwn(Description<T>& description) {
    if constexpr (requires { T::describe(description); }) {
      if constexpr (requires { Base::describe(description); }) {
        if (&T::template describe<Description<T>> == &Base::template describe<Description<T>>) return;
      }
      T::describe(description);
    }
  }
};

// Returns the description of a record: its registered class, which includes the base, or if there is none, one made
// from its describe.
template <class M>
const Class& RecordClass() {
  static const Class& type = Class::FindOrDescribe(typeid(M), [](Class& record) {
    record.SetOnRead<M>();
    Description<M> description(record);
    M::describe(description);
  });
  return type;
}

// Converts external data to a record, or to a list or map of records:
//
//   const auto player = ReadRecord<PlayerData>(reply["playerData"]);
//   const auto rows = ReadRecordText<std::map<std::string, UnitConfig>>(text, "UnitConfigs.json");
//
// RecordReader.h describes which data fits. Throws RecordError if something does not. Missing data results in an empty
// list, map, std::optional or std::shared_ptr, and is an error for anything else. A std::map sorts the rows of a file
// by their names. If a record has a method OnRead, it is called once the record was read.
// A record needs no REGISTER_CLASS unless it has a base. If it has one, register both, or begin the record's describe
// with BaseItem::describe(type).
template <class T>
T ReadRecord(const Json& data, std::string_view source = {}) {
  T value{};
  RecordReader(source).Read(data, value);
  return value;
}
// Like ReadRecord, for JSON in a string. An empty string counts as missing data. If a key appears several times, its
// last value counts.
template <class T>
T ReadRecordText(std::string_view json, std::string_view source = {}) {
  return ReadRecord<T>(ParseRecordText(json, source), source);
}
// Converts a record to data with the same keys.
template <class T>
Json WriteRecord(const T& value) {
  return FieldTypeOf<T>()->Write(&value);
}

}  // namespace engine

#define REGISTER_CLASS_JOIN_(a, b) a##b
#define REGISTER_CLASS_SLOT_(number) REGISTER_CLASS_JOIN_(classRegistration, number)
#define REGISTER_CLASS(type, base, ...) \
  static const ::engine::Registration<type, base> REGISTER_CLASS_SLOT_(__COUNTER__) { __VA_ARGS__ }
