#pragma once

#include <string>
#include <string_view>

#include "engine/core/Text.h"

// Formats names for display. Players can put color and style tags into their names; open tags are closed at the end of
// the name.
struct PlayerNameUtils {
  static std::string BuildName(std::string_view tag, std::string_view name) {  // "[TAG] Name"
    return tag.empty() ? UIFormat(name) : "[" + std::string(tag) + "] " + UIFormat(name);
  }
  static std::string UIFormat(std::string_view text) {
    std::string closed(text);
    if (text.empty()) return closed;
    closed += "[-]";
    for (const std::string_view style : {"[b]", "[i]", "[s]"}) {
      if (engine::ContainsText(text, style)) closed.append("[/").append(style.substr(1));
    }
    return closed;
  }

  // ---- Random names for tests, with tags and characters that are hard to display
  static std::string RandomAllianceTag();
  static std::string RandomName();
  static char32_t ch(char32_t first, int range);  // a random one of the `range` characters that begin with `first`
};
