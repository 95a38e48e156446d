/*
 * Answers questions about buttons, the pointer and touches straight from engine::input,
 * translating button numbers to keys and keeping no state of its own.
 */
#include "client/devtools/automation/GorvaneInput.h"

#include <stdexcept>

#include "engine/core/Class.h"

namespace Vardel::Gorvane {

REGISTER_CLASS(GorvaneRecorderInputModule, engine::Component);
REGISTER_CLASS(GorvaneRunnerInputModule, engine::Component);

static engine::Key KeyOf(int button) {
  // Buttons 0 to 2 rely on the mouse keys being consecutive from Mouse0, so 1 gives the key right
  // after it. Other numbers, such as -1 or 3, become None instead of an unrelated key.
  constexpr int kButtons = 3;
  if (button < 0 || button >= kButtons) return engine::Key::None;
  return static_cast<engine::Key>(static_cast<int>(engine::Key::Mouse0) + button);
}

bool GorvaneInputUnautomated::GetMouseButton(int button) const { return engine::input::IsHeld(KeyOf(button)); }
bool GorvaneInputUnautomated::GetMouseButtonUp(int button) const { return engine::input::WentUp(KeyOf(button)); }
bool GorvaneInputUnautomated::GetMouseButtonDown(int button) const { return engine::input::WentDown(KeyOf(button)); }
engine::Vector2 GorvaneInputUnautomated::mousePosition() const { return engine::input::PointerPosition(); }
int GorvaneInputUnautomated::touchCount() const { return static_cast<int>(engine::input::Touches().size()); }

engine::Vector2 GorvaneInputUnautomated::GetTouchPosition(int index) const {
  // The index is a position in the current list, not a finger number: with two touches, 1 is
  // accepted and 2 throws.
  if (index < 0 || index >= touchCount()) throw std::out_of_range("invalid index of a touch");
  return engine::input::Touches()[index].position;
}

}  // namespace Vardel::Gorvane
