#pragma once

#include <type_traits>

namespace engine {

// Assigns `value`. Returns whether that changed `variable`.
template <class T>
bool SetIfChanged(T& variable, const std::type_identity_t<T>& value) {
  const bool isChanged = variable != value;
  variable = value;
  return isChanged;
}

}  // namespace engine
