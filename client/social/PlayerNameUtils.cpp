/*
 * Builds random tags and names one character at a time, with optional style and color tags in
 * front of a name.
 */
#include "client/social/PlayerNameUtils.h"

#include <vector>

#include "engine/core/Random.h"
#include "engine/core/Text.h"

char32_t PlayerNameUtils::ch(char32_t first, int range) {
  return first + static_cast<char32_t>(engine::random::Range(0, range));
}

std::string PlayerNameUtils::RandomAllianceTag() {
  std::string tag;
  for (int i = 0; i < 3; ++i) engine::AppendCharacter(tag, ch('A', 26));
  return tag;
}

std::string PlayerNameUtils::RandomName() {
  using engine::random::Range;
  using engine::random::Value;
  std::string name;
  // A drawn style is erased, so it can't appear twice in a name.
  std::vector<std::string_view> styles = {"[b]", "[s]", "[i]"};
  for (int i = Range(0, 3); i > 0; --i) {
    const auto style = styles.begin() + Range(0, static_cast<int>(styles.size()));
    name += *style;
    styles.erase(style);
  }
  if (Value() < 0.75f) {
    name += '[';
    for (int i = 0; i < 6; ++i) name += Value() < 0.5f ? 'F' : '0';
    name += ']';
  }
  // The codes run from 65 to 169 and include square brackets, so the text itself can look like a
  // tag.
  for (int i = Range(5, 12); i > 0; --i) engine::AppendCharacter(name, ch(65, 105));
  return name;
}
