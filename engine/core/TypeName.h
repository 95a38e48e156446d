#pragma once

#include <string>
#include <string_view>
#include <typeinfo>

#include "engine/core/NeverDestroyed.h"

namespace engine {

// Returns a symbol as written in the source: "engine::World::Update()". Returns it unchanged if it is not a C++ name.
std::string Demangle(const char* symbol);

// Returns the full name of a class as in data and the log: Hux::UI::Label is "Hux.UI.Label".
std::string TypeName(const std::type_info& type);

template <class T>
const std::string& TypeName() {
  static NeverDestroyed<std::string> name(TypeName(typeid(T)));
  return *name;
}

// Returns the name of a class without its namespace: "Label".
std::string ShortTypeName(const std::type_info& type);

template <class T>
std::string_view ShortTypeName() {
  const std::string_view name = TypeName<T>();
  return name.substr(name.rfind('.') + 1);
}

}  // namespace engine
