#pragma once

#include <fmt/format.h>

#include <any>
#include <cstdint>
#include <stdexcept>
#include <string>
#include <string_view>
#include <type_traits>
#include <utility>

#include "engine/core/Object.h"

namespace engine {

// One argument for a function that is called by name. A function that takes a std::string also accepts a `const char*`,
// and one that takes a float also accepts an int.
class Value {
 public:
  struct Mismatch : std::runtime_error {
    using std::runtime_error::runtime_error;
  };

  Value() = default;
  template <class T>
  requires(!std::is_same_v<std::decay_t<T>, Value>) Value(T&& value) {
    using Plain = std::decay_t<T>;
    if constexpr (std::is_same_v<Plain, bool> || std::is_enum_v<Plain>) {
      any_ = value;
    } else if constexpr (std::is_integral_v<Plain>) {
      any_ = static_cast<std::int64_t>(value);
    } else if constexpr (std::is_floating_point_v<Plain>) {
      any_ = static_cast<double>(value);
    } else if constexpr (std::is_convertible_v<T, std::string_view>) {
      any_ = std::string(std::string_view(value));
    } else if constexpr (IsObject<Plain>::value) {
      any_ = Ref<Object>(value);
    } else {
      any_ = std::forward<T>(value);
    }
  }

  bool IsEmpty() const { return !any_.has_value(); }
  const char* TypeName() const { return any_.type().name(); }  // for logs
  // Returns the contained object if it has exactly this type, such as std::shared_ptr<Ship>; otherwise null.
  template <class T>
  const T* GetIf() const {
    return std::any_cast<T>(&any_);
  }

  // Throws Mismatch if the value is not a T and cannot be converted to one without changing its meaning.
  template <class T>
  T As() const {
    using Plain = std::decay_t<T>;
    if constexpr (std::is_same_v<Plain, Value>) {
      return *this;
    } else if constexpr (std::is_arithmetic_v<Plain> && !std::is_same_v<Plain, bool>) {
      if (const auto* integer = std::any_cast<std::int64_t>(&any_)) {
        const auto number = static_cast<Plain>(*integer);
        if (std::is_floating_point_v<Plain> || static_cast<std::int64_t>(number) == *integer) return number;
      }
      if constexpr (std::is_floating_point_v<Plain>) {
        if (const auto* number = std::any_cast<double>(&any_)) return static_cast<Plain>(*number);
      }
    } else if constexpr (std::is_same_v<Plain, std::string> || std::is_same_v<Plain, std::string_view>) {
      if (const auto* text = std::any_cast<std::string>(&any_)) return *text;
    } else if constexpr (IsObject<Plain>::value) {
      if (!any_.has_value()) return Plain();
      if (const auto* object = std::any_cast<Ref<Object>>(&any_)) {
        auto* target = dynamic_cast<typename IsObject<Plain>::Target*>(object->Get());
        if (target || !*object) return Plain(target);
      }
    } else if (const auto* exact = std::any_cast<Plain>(&any_)) {
      return *exact;
    }
    throw Mismatch(fmt::format("a value of type {} was given where a {} is needed", TypeName(), typeid(T).name()));
  }

 private:
  template <class T>
  struct IsObject : std::false_type {};
  template <class T>
  struct IsObject<Ref<T>> : std::true_type {
    using Target = T;
  };
  template <class T>
  struct IsObject<T*> : std::is_base_of<Object, T> {
    using Target = T;
  };

  std::any any_;
};

}  // namespace engine
