#pragma once

#include <string>
#include <typeinfo>

namespace engine {

// A symbol as its source has it: "engine::World::Update()". One that is no C++ name stays as it is.
std::string Demangle(const char* symbol);

// A class's full name as data and log lines write it: Hux::UI::Label is "Hux.UI.Label".
std::string TypeName(const std::type_info& type);

template <class T>
const std::string& TypeName() {
  static const std::string& name = *new std::string(TypeName(typeid(T)));
  return name;
}

}  // namespace engine
