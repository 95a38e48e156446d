#include "engine/input/Key.h"

#include <algorithm>
#include <array>

namespace engine {
namespace {

constexpr std::array<std::string_view, static_cast<std::size_t>(Key::Joystick0)> kNames = {
    "",
    "A", "B", "C", "D", "E", "F", "G", "H", "I", "J", "K", "L", "M",
    "N", "O", "P", "Q", "R", "S", "T", "U", "V", "W", "X", "Y", "Z",
    "0", "1", "2", "3", "4", "5", "6", "7", "8", "9",
    "F1", "F2", "F3", "F4", "F5", "F6", "F7", "F8", "F9", "F10", "F11", "F12",
    "Up", "Down", "Left", "Right",
    "Return", "Escape", "Backspace", "Tab", "Space", "Insert", "Delete", "Home", "End", "PageUp", "PageDown",
    "LeftShift", "RightShift", "LeftCtrl", "RightCtrl", "LeftAlt", "RightAlt",
    "Mouse0", "Mouse1", "Mouse2",
};

constexpr char Lower(char letter) { return letter >= 'A' && letter <= 'Z' ? static_cast<char>(letter + 32) : letter; }

bool IsSame(std::string_view name, std::string_view written) {
  std::size_t at = 0;
  for (const char letter : written) {
    if (letter == ' ') continue;
    if (at == name.size() || Lower(letter) != Lower(name[at])) return false;
    ++at;
  }
  return at == name.size();
}

}  // namespace

Key FindKey(std::string_view name) {
  const auto found = std::ranges::find_if(kNames, [name](std::string_view known) { return IsSame(known, name); });
  return found == kNames.end() ? Key::None : static_cast<Key>(found - kNames.begin());
}

}  // namespace engine
