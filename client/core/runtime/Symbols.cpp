/*
 * Finds the code of a language by searching the table backwards, from value to code.
 */
#include "client/core/runtime/Symbols.h"

#include <algorithm>

#include "engine/core/Enum.h"
#include "engine/core/Text.h"

namespace Hux {

std::string Symbols::CodeOf(Language language) {
  for (const auto& [code, knownLanguage] : LanguageCode) {
    if (knownLanguage == language) return std::string(code);
  }
  // Arabic has no entry and becomes "arabic".
  return engine::ToLower(engine::EnumName(language));
}

}  // namespace Hux
