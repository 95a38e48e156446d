/*
 * Turns posted events into input that holds still for a frame. Post only queues; BeginFrame drops
 * what belonged to the last frame, applies queued events in order until one must wait, and then
 * derives the mirrored finger, the pointer and Mouse0 from the result. The query functions read
 * the single State behind TheState. CaptureFinger changes that state in the middle of a frame, so
 * it has to run after BeginFrame and before the game looks at the touches.
 */
#include "engine/input/Input.h"

#include <algorithm>
#include <array>
#include <charconv>
#include <utility>

#include "engine/core/Find.h"
#include "engine/core/Screen.h"
#include "engine/input/Capture.h"
#include "engine/input/OnScreenKeyboard.h"

namespace engine::input {
namespace {

using Phase = Touch::Phase;

constexpr float kAxisPerNotch = 0.1f;
constexpr std::size_t kAxisCount = 10;

struct KeyState {
  bool isHeld = false, wentDown = false, wentUp = false, wentDownOrRepeated = false;
};

struct State {
  std::vector<Event> pending;
  // A touch is in one of these lists at a time. Captured ones are hidden from Touches but still
  // receive their events.
  std::vector<Touch> touches, captured;
  bool isMirrored = false;  // finger 1 is the mirror image of finger 0
  Vector2 pointer{0};
  bool isHovering = false;
  std::array<KeyState, static_cast<std::size_t>(Key::Count)> keys{};
  std::string typed;
  float wheel = 0;
  std::array<float, kAxisCount> axes{};
  std::vector<std::string> joysticks;

  KeyState& Of(Key key) { return keys[static_cast<std::size_t>(key)]; }

  // Searches captured touches too, so that they go on moving and ending. The pointer is valid only
  // until a touch is added to or removed from its list.
  Touch* Find(int finger) {
    for (std::vector<Touch>* list : {&touches, &captured}) {
      if (Touch* found = engine::Find(*list, finger, &Touch::finger)) return found;
    }
    return nullptr;
  }

  // Does nothing if the key is already in that state. So a repeated KeyDown does not set wentDown
  // again, and Mouse0 can be updated in every frame.
  void SetHeld(Key key, bool isHeld) {
    KeyState& state = Of(key);
    if (state.isHeld == isHeld) return;
    state.isHeld = isHeld;
    if (isHeld) {
      state.wentDown = true;
    } else {
      state.wentUp = true;
    }
  }

  static void Move(Touch& touch, Vector2 to) {
    if (to == touch.position) return;
    // Adds up, because several moves can arrive in one frame: from 10,20 to 13,20 and 15,26 gives
    // 5,6.
    touch.delta += to - touch.position;
    touch.position = to;
    touch.phase = Phase::Moved;
  }

  void BeginTouch(int finger, Vector2 at) {
    if (!Find(finger)) touches.push_back({finger, Phase::Began, at});
    isHovering = false;
  }

  // Whether this event and all later ones must wait for the next frame. A finger or key can go down or up only once per
  // frame, so that no quick tap is lost.
  bool MustWait(const Event& event) {
    switch (event.kind) {
      case Event::Kind::TouchDown:
      case Event::Kind::TouchMove:
      case Event::Kind::TouchUp:
      case Event::Kind::TouchCancel: {
        const Touch* touch = Find(event.which);
        // After a finger goes down, its next event waits a frame, so that Began is seen. After it
        // is lifted, a new TouchDown waits until ForgetLastFrame has removed the old touch;
        // otherwise BeginTouch would ignore it.
        return touch && (touch->phase == Phase::Began || touch->IsOver());
      }
      case Event::Kind::KeyDown:
      case Event::Kind::KeyUp: {
        const KeyState& key = Of(static_cast<Key>(event.which));
        return key.wentDown || key.wentUp;
      }
      default: return false;
    }
  }

  void Apply(const Event& event) {
    switch (event.kind) {
      case Event::Kind::TouchDown: BeginTouch(event.which, event.at); break;
      case Event::Kind::TouchMove:
      case Event::Kind::TouchUp:
      case Event::Kind::TouchCancel:
        if (Touch* touch = Find(event.which)) {
          // Move comes first because it sets the phase to Moved, which would overwrite Ended or
          // Cancelled.
          Move(*touch, event.at);
          if (event.kind == Event::Kind::TouchUp) touch->phase = Phase::Ended;
          if (event.kind == Event::Kind::TouchCancel) touch->phase = Phase::Cancelled;
        }
        break;
      case Event::Kind::Hover:
        pointer = event.at;
        isHovering = true;
        break;
      case Event::Kind::KeyDown: {
        const Key key = static_cast<Key>(event.which);
        SetHeld(key, /*isHeld=*/true);
        // Set here and not in SetHeld, which returns early when a held key repeats.
        Of(key).wentDownOrRepeated = true;
        // Editing keys join the typed text as control characters, which keeps their order relative
        // to the letters: "ß!" and a backspace become "ß!\b".
        if (key == Key::Backspace) typed += '\b';
        if (key == Key::Return) typed += '\n';
        break;
      }
      case Event::Kind::KeyUp: SetHeld(static_cast<Key>(event.which), /*isHeld=*/false); break;
      case Event::Kind::Text: typed += event.text; break;
      case Event::Kind::Wheel: wheel += event.amount * kAxisPerNotch; break;
      case Event::Kind::Axis:
        if (event.which >= 0 && event.which < static_cast<int>(kAxisCount)) {
          axes[event.which] = event.amount;
        }
        break;
    }
  }

  void ForgetLastFrame() {
    for (std::vector<Touch>* list : {&touches, &captured}) {
      // Finished touches must go before the phases are reset, or they would turn Stationary and
      // never end.
      std::erase_if(*list, &Touch::IsOver);
      for (Touch& touch : *list) {
        touch.phase = Phase::Stationary;
        touch.delta = Vector2(0);
      }
    }
    for (KeyState& key : keys) key.wentDown = key.wentUp = key.wentDownOrRepeated = false;
    typed.clear();
    wheel = 0;
  }

  // Stops at the first event that must wait and keeps everything behind it, even events of other
  // kinds, so the order never changes. A tap posted as down, move and up takes two frames: the
  // down, then the move with the up.
  void ApplyPending() {
    std::size_t appliedCount = 0;
    for (; appliedCount < pending.size() && !MustWait(pending[appliedCount]); ++appliedCount) {
      Apply(pending[appliedCount]);
    }
    pending.erase(pending.begin(), pending.begin() + static_cast<std::ptrdiff_t>(appliedCount));
  }

  void MirrorFirstFinger() {
    const Touch* first = Find(0);
    if (!first) return;
    // On a screen of 1000 by 500, a finger at 400,200 has its mirror image at 600,300. This and
    // isWanted are computed before BeginTouch, which may reallocate the list that `first` points
    // into.
    const Vector2 opposite = Vector2(screen::Width(), screen::Height()) - first->position;
    const bool isWanted = !first->IsOver() && (Of(Key::LeftCtrl).isHeld || Of(Key::RightCtrl).isHeld);
    if (!isMirrored) {
      // A real second finger takes precedence over the mirror image.
      if (!isWanted || Find(1)) return;
      BeginTouch(1, opposite);
      isMirrored = true;
    } else if (Touch* second = Find(1)) {
      Move(*second, opposite);
      if (isWanted) return;
      // Letting go of Ctrl or lifting the first finger ends the mirror image in the same frame;
      // ForgetLastFrame removes it in the next one.
      second->phase = Phase::Ended;
      isMirrored = false;
    }
  }

  void MovePointerToFirstFinger() {
    const Touch* first = Find(0);
    if (!first) return;
    pointer = first->position;
    // Without a first finger this is not reached, so the pointer stays where the finger was
    // lifted. Mouse0 goes up in the frame in which the touch ends.
    SetHeld(Key::Mouse0, !first->IsOver());
  }
};

State& TheState() {
  static State state;
  return state;
}

// Returns the number at the start of the text, as in "3rd axis"; `defaultValue` if there is none.
int LeadingNumber(std::string_view text, int defaultValue) {
  int number = defaultValue;
  // from_chars leaves the number unchanged if there are no digits or the value does not fit, so
  // the default survives.
  std::from_chars(text.data(), text.data() + text.size(), number);
  return number;
}

}  // namespace

std::span<const Touch> Touches() { return TheState().touches; }
Vector2 PointerPosition() { return TheState().pointer; }
std::optional<Vector2> HoverPosition() {
  return TheState().isHovering ? std::optional(TheState().pointer) : std::nullopt;
}
bool IsHeld(Key key) { return TheState().Of(key).isHeld; }
bool WentDown(Key key) { return TheState().Of(key).wentDown; }
bool WentUp(Key key) { return TheState().Of(key).wentUp; }
bool WentDownOrRepeated(Key key) { return TheState().Of(key).wentDownOrRepeated; }
std::string_view TypedText() { return TheState().typed; }
const std::vector<std::string>& JoystickNames() { return TheState().joysticks; }

Key FindButton(std::string_view name) {
  constexpr std::string_view kJoystick = "joystick button ";
  if (name == "Fire1") return Key::Mouse0;
  if (name == "Fire2") return Key::Mouse1;
  if (!name.starts_with(kJoystick)) return Key::None;
  constexpr int kButtonCount = 20;
  const int number = LeadingNumber(name.substr(kJoystick.size()), -1);
  // Relies on the joystick keys being consecutive in Key, from Joystick0 on.
  return number >= 0 && number < kButtonCount ? static_cast<Key>(static_cast<int>(Key::Joystick0) + number) : Key::None;
}

float Axis(std::string_view name) {
  const State& state = TheState();
  if (name == "Mouse ScrollWheel") return state.wheel;
  if (!name.ends_with(" axis")) return 0;
  int number = LeadingNumber(name, 0);
  // "X axis" and "Y axis" have no leading number and stand for 1 and 2; "3rd axis" reads axes[2].
  // The name cannot be empty here, because it ends with " axis".
  if (name[0] == 'X') number = 1;
  if (name[0] == 'Y') number = 2;
  return number >= 1 && number <= static_cast<int>(kAxisCount) ? state.axes[number - 1] : 0;
}

void CaptureFinger(int finger) {
  State& state = TheState();
  const auto found = std::ranges::find(state.touches, finger, &Touch::finger);
  if (found != state.touches.end()) {
    state.captured.push_back(*found);
    state.touches.erase(found);
  }
  if (finger != 0) return;
  state.isHovering = false;
  state.wheel = 0;
}

void CancelTouches() {
  for (const auto* list : {&TheState().touches, &TheState().captured}) {
    // Uses each touch's own position, so that cancelling does not move it.
    for (const Touch& touch : *list) Post({Event::Kind::TouchCancel, touch.finger, touch.position});
  }
}

void Post(Event event) { TheState().pending.push_back(std::move(event)); }
void SetJoystickNames(std::vector<std::string> names) { TheState().joysticks = std::move(names); }

void BeginFrame() {
  State& state = TheState();
  // Must come first, since it would otherwise wipe the events that ApplyPending has just applied.
  state.ForgetLastFrame();
  state.ApplyPending();
  state.MirrorFirstFinger();
  state.MovePointerToFirstFinger();
  OnScreenKeyboard::HandleTypedText();
}

void Reset() { TheState() = State(); }

}  // namespace engine::input
