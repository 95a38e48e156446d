#include "client/core/runtime/Symbols.h"

#include <algorithm>

#include "engine/core/Text.h"

namespace Hux {

std::string Symbols::CodeOf(Language language) {
  for (const auto& [code, its] : LanguageCode) {
    if (its == language) return std::string(code);
  }
  for (const auto& [name, its] : kLanguageNames) {
    if (its == language) return engine::ToLower(name);
  }
  return {};
}

}  // namespace Hux
