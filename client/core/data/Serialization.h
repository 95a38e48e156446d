#pragma once

#include <memory>
#include <string>
#include <string_view>
#include <type_traits>
#include <typeindex>
#include <utility>
#include <vector>

#include "engine/core/Callback.h"
#include "engine/core/Class.h"
#include "engine/core/Json.h"

namespace Hux {

// Maps described records (engine/core/Class.h) to data trees and back, field by field. Reading is lenient: numbers may
// be strings, enumerations may be names, and items without a valid value are left out. Vectors, colors and rectangles
// are tables of their components; other types can have their own converters.
class Serialization {
 public:
  using Json = engine::Json;
  using SerializeDelagate = engine::Function<Json, const void*>;
  using DeserializeDelagate = engine::Function<bool, const Json&, void*>;  // false: the data holds no value

  // `skipDefaults` leaves out fields whose values equal the default registered for T.
  template <class T>
  static Json Serialize(const T& value, bool skipDefaults = false) {
    return Serialize(*engine::FieldTypeOf<T>(), &value, skipDefaults);
  }
  template <class T>
  static void Serialize(std::string_view name, const T& value, Json& table, bool skipDefaults = false) {
    table.Set(name, Serialize(value, skipDefaults));
  }
  static Json Serialize(const engine::FieldType& type, const void* value, bool skipDefaults);

  // Returns false and leaves `result` unchanged if there is no data or it does not fit.
  template <class T>
  static bool Deserialize(const Json& value, T& result) {
    return Deserialize(*engine::FieldTypeOf<T>(), value, &result);
  }
  template <class T>
  static bool Deserialize(std::string_view name, const Json& table, T& result) {
    return Deserialize(table[name], result);
  }
  static bool DeserializeUntyped(std::string_view name, const Json& table, const engine::FieldType& type,
                                 void* result) {
    return Deserialize(type, table[name], result);
  }

  // Copies the stored fields to `dest`.
  template <class T>
  static T& CopyFields(T& dest, const T& src) {
    CopyFields(engine::RecordClass<T>(), &dest, &src);
    return dest;
  }

  // Sets how to convert exactly this type, in both directions. Takes precedence over all other rules.
  template <class T, class Write, class Read>
  static void RegisterCallbacks(Write serialize, Read deserialize) {
    RegisterCallbacks(
        typeid(T), [=](const void* value) { return Json(serialize(*static_cast<const T*>(value))); },
        [=](const Json& data, void* value) {
          *static_cast<T*>(value) = deserialize(data);
          return true;
        });
  }
  static void RegisterCallbacks(std::type_index type, SerializeDelagate serialize, DeserializeDelagate deserialize);
  template <class T>
  static void RegisterDefault(T value) {
    RegisterDefault(typeid(T), std::make_shared<T>(std::move(value)));
  }

  template <class T>
  static bool CanSerializeType() {
    return std::is_arithmetic_v<T> || std::is_enum_v<T> || std::is_same_v<T, std::string> || HasCallbacks(typeid(T));
  }

  // The fields to convert, by key: the field's tag, or its name without underscores if it has no tag.
  struct CachedClassInfo {
    const engine::Class* type;
    std::vector<std::pair<std::string, const engine::Field*>> fields;
  };
  static const CachedClassInfo& GetClassInfo(const engine::Class& type);
  template <class T>
  static const CachedClassInfo& GetClassInfo() {
    return GetClassInfo(engine::RecordClass<T>());
  }
  static const engine::Class* GetType(std::string_view name) { return engine::Class::Find(name); }

 private:
  static bool Deserialize(const engine::FieldType& type, const Json& value, void* result);
  static void CopyFields(const engine::Class& type, void* dest, const void* src);
  static void RegisterDefault(std::type_index type, std::shared_ptr<const void> value);
  static bool HasCallbacks(std::type_index type);
};

}  // namespace Hux
