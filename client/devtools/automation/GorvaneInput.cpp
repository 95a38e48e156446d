#include "client/devtools/automation/GorvaneInput.h"

#include <stdexcept>

namespace Vardel::Gorvane {

engine::Vector2 GorvaneInput::GetTouchPosition(int index) {
  if (index < 0 || index >= touchCount()) throw std::out_of_range("invalid index of a touch");
  return engine::input::Touches()[static_cast<std::size_t>(index)].position;
}

engine::Key GorvaneInput::KeyOf(int button) {
  constexpr int kButtons = 3;
  if (button < 0 || button >= kButtons) return engine::Key::None;
  return static_cast<engine::Key>(static_cast<int>(engine::Key::Mouse0) + button);
}

}  // namespace Vardel::Gorvane
