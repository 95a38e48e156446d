/*
 * Turns a written key name into a Key by searching a table in which each position equals the value
 * of the enumerator it names.
 */
#include "engine/input/Key.h"

#include <algorithm>
#include <array>
#include <string>

#include "engine/core/Text.h"

namespace engine {
namespace {

// The order must follow the enumerators of Key, because FindKey casts a position straight to a
// Key: "A" is at 1, as is Key::A. The table ends before Joystick0, so joystick buttons are not
// found by name.
constexpr std::array<std::string_view, static_cast<std::size_t>(Key::Joystick0)> kNames = {
    "",         "A",      "B",      "C",      "D",        "E",         "F",          "G",        "H",         "I",
    "J",        "K",      "L",      "M",      "N",        "O",         "P",          "Q",        "R",         "S",
    "T",        "U",      "V",      "W",      "X",        "Y",         "Z",          "0",        "1",         "2",
    "3",        "4",      "5",      "6",      "7",        "8",         "9",          "F1",       "F2",        "F3",
    "F4",       "F5",     "F6",     "F7",     "F8",       "F9",        "F10",        "F11",      "F12",       "Up",
    "Down",     "Left",   "Right",  "Return", "Escape",   "Backspace", "Tab",        "Space",    ".",         "Insert",
    "Delete",   "Home",   "End",    "PageUp", "PageDown", "LeftShift", "RightShift", "LeftCtrl", "RightCtrl", "LeftAlt",
    "RightAlt", "Mouse0", "Mouse1", "Mouse2",
};

}  // namespace

Key FindKey(std::string_view name) {
  std::string written(name);
  // Blanks are dropped because the names in the table have none: "Page Up" is compared as
  // "PageUp".
  std::erase(written, ' ');
  const auto found =
      std::ranges::find_if(kNames, [&](std::string_view keyName) { return EqualsIgnoringCase(keyName, written); });
  return found == kNames.end() ? Key::None : static_cast<Key>(found - kNames.begin());
}

}  // namespace engine
