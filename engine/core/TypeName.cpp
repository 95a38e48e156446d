/*
 * Turns mangled type names into readable ones with dots, from which the short name is cut.
 */
#include "engine/core/TypeName.h"

#include <cxxabi.h>

#include <cstdlib>
#include <memory>
#include <string_view>

namespace engine {

std::string Demangle(const char* symbol) {
  int status = 0;
  // The text is allocated with malloc, hence std::free. It is null if `symbol` cannot be
  // demangled.
  const std::unique_ptr<char, void (*)(void*)> readable(abi::__cxa_demangle(symbol, nullptr, nullptr, &status),
                                                        std::free);
  return readable ? readable.get() : symbol;
}

std::string TypeName(const std::type_info& type) {
  std::string name = Demangle(type.name());
  constexpr std::string_view unnamed = "(anonymous namespace)::";
  for (std::size_t at; (at = name.find(unnamed)) != std::string::npos;) name.erase(at, unnamed.size());
  for (std::size_t at; (at = name.find("::")) != std::string::npos;) {
    name.erase(at, 1);
    name[at] = '.';
  }
  return name;
}

std::string ShortTypeName(const std::type_info& type) {
  const std::string name = TypeName(type);
  // Without a dot, npos + 1 wraps to 0, and the whole name is returned.
  return name.substr(name.rfind('.') + 1);
}

}  // namespace engine
