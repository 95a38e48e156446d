/*
 * Shows the game in an SDL window and turns SDL's events into engine input. Open creates the
 * window and its OpenGL context or throws. From then on HandleEvents passes what SDL has queued to
 * HandleEvent, which posts input itself or hands over to the helpers for fingers, joysticks and
 * window changes. Positions are converted to pixels with the origin at the bottom left, which
 * relies on the screen size, and for the mouse also the scale, that UpdateSize stored last.
 * Present ends a frame.
 */
#include "engine/platform/Window.h"

#include <fmt/format.h>
#include <SDL.h>

#include <algorithm>
#include <cstdlib>
#include <stdexcept>

#include "engine/core/Screen.h"
#include "engine/core/SetIfChanged.h"
#include "engine/core/Time.h"
#include "engine/input/Capture.h"
#include "engine/input/Input.h"
#include "engine/platform/Platform.h"
#include "engine/scene/World.h"

namespace engine {
namespace {

using Kind = input::Event::Kind;

// Marks an entry of fingers_ that the next new finger can take over.
constexpr std::int64_t kFreeFinger = -1;
constexpr int kPausedWaitMS = 100;       // the longest that a paused game waits for an event
constexpr int kDefaultRefreshRate = 60;  // Hz, for displays that do not report it

// Drops Key::None, so callers can pass on the result of a key lookup unchecked.
void PostKey(bool isDown, Key key) {
  if (key != Key::None) input::Post({isDown ? Kind::KeyDown : Kind::KeyUp, static_cast<int>(key)});
}

}  // namespace

std::unique_ptr<Window> Window::Open(const std::string& title, int width, int height) {
  // The constructor is private, which rules out std::make_unique. If Make throws, this pointer
  // destroys the half-built window.
  std::unique_ptr<Window> window(new Window);
  window->Make(title, width, height);
  return window;
}

void Window::Make(const std::string& title, int width, int height) {
  // Without this hint SDL turns SIGINT and SIGTERM into SDL_QUIT events. Like the other hints, it
  // has to be set before SDL starts.
  SDL_SetHint(SDL_HINT_NO_SIGNAL_HANDLERS, "1");
  // Otherwise SDL would also report touches as mouse events, and a finger would be posted twice.
  SDL_SetHint(SDL_HINT_TOUCH_MOUSE_EVENTS, "0");
  // By default SDL asks X11 window managers to switch off compositing for its windows.
  SDL_SetHint(SDL_HINT_VIDEO_X11_NET_WM_BYPASS_COMPOSITOR, "0");
  // SDL tries the drivers from left to right, so on a Wayland desktop X11 still comes first and
  // Wayland is the fallback.
  SDL_SetHint(SDL_HINT_VIDEODRIVER, std::getenv("WAYLAND_DISPLAY") ? "x11,wayland" : "x11");
  if (SDL_InitSubSystem(SDL_INIT_VIDEO) != 0) {
    throw std::runtime_error("There is no display to show the game on. Start it on a desktop, or with --headless.");
  }
  SDL_InitSubSystem(SDL_INIT_JOYSTICK);  // may fail: joysticks are optional

  // SDL reads these attributes when it creates the window and the context, so they must be set
  // before both.
  SDL_GL_SetAttribute(SDL_GL_CONTEXT_PROFILE_MASK, SDL_GL_CONTEXT_PROFILE_CORE);
  SDL_GL_SetAttribute(SDL_GL_CONTEXT_MAJOR_VERSION, 3);
  SDL_GL_SetAttribute(SDL_GL_CONTEXT_MINOR_VERSION, 3);
  SDL_GL_SetAttribute(SDL_GL_DEPTH_SIZE, 24);
  SDL_GL_SetAttribute(SDL_GL_STENCIL_SIZE, 8);
  SDL_Rect usableArea;
  // Keeps the window within the desktop area that bars and docks leave free: 1920x1080 becomes
  // 1920x1040 if a bar takes 40 units of the height. If the query fails, the requested size stays.
  if (SDL_GetDisplayUsableBounds(0, &usableArea) == 0) {
    width = std::min(width, usableArea.w);
    height = std::min(height, usableArea.h);
  }
  window_ = SDL_CreateWindow(title.c_str(), SDL_WINDOWPOS_CENTERED, SDL_WINDOWPOS_CENTERED, width, height,
                             SDL_WINDOW_OPENGL | SDL_WINDOW_RESIZABLE | SDL_WINDOW_ALLOW_HIGHDPI);
  if (window_) context_ = SDL_GL_CreateContext(window_);
  // The context is also null if the window could not be created, so this check covers both
  // failures.
  if (!context_) {
    throw std::runtime_error(
        fmt::format("This display cannot draw the game, which needs OpenGL 3.3: {}. Look for a newer graphics driver.",
                    SDL_GetError()));
  }

  float density = 0;
  if (SDL_GetDisplayDPI(SDL_GetWindowDisplayIndex(window_), &density, nullptr, nullptr) == 0)
    screen::SetDensity(density);
  // Sets the scale and the screen size before the first frame, without waiting for a size event.
  UpdateSize();
}

// Also runs after a failed Make, so both members may be null. The context goes before the window
// it was created for, and SDL_Quit comes last because it shuts down all of SDL.
Window::~Window() {
  if (context_) SDL_GL_DeleteContext(context_);
  if (window_) SDL_DestroyWindow(window_);
  SDL_Quit();
}

void Window::UpdateSize() {
  int width = 0, height = 0, pixelWidth = 0, pixelHeight = 0;
  SDL_GetWindowSize(window_, &width, &height);
  SDL_GL_GetDrawableSize(window_, &pixelWidth, &pixelHeight);
  // Keeps the last good values if a size is zero, which would otherwise cause a division by zero
  // below.
  if (width <= 0 || height <= 0 || pixelWidth <= 0 || pixelHeight <= 0) return;
  // On a high-density display, a window 800 units wide with 1600 pixels gives a scale of 2.
  scale_ = Vector2(pixelWidth, pixelHeight) / Vector2(width, height);
  screen::SetSize(pixelWidth, pixelHeight);
}

Vector2 Window::ToPixels(float x, float y) const {
  // Flips y: with a height of 600 and a scale of 1, y = 0 becomes 599 and y = 599 becomes 0.
  return {x * scale_.x, static_cast<float>(screen::Height() - 1) - y * scale_.y};
}

void Window::HandleEvents() {
  SDL_Event event;
  // A paused game sleeps here until an event arrives or the time is up, instead of spinning. The
  // event that ended the wait is handled first, which keeps the order.
  if (isPaused_ && SDL_WaitEventTimeout(&event, kPausedWaitMS)) HandleEvent(event);
  while (SDL_PollEvent(&event)) HandleEvent(event);
}

void Window::HandleEvent(const SDL_Event& event) {
  switch (event.type) {
    case SDL_QUIT: platform::Quit(); break;
    case SDL_WINDOWEVENT: HandleWindowEvent(event.window.event); break;

    case SDL_MOUSEMOTION:
      // The left mouse button acts as finger 0, so moving with it held is a drag and moving
      // without it is a hover.
      input::Post({event.motion.state & SDL_BUTTON_LMASK ? Kind::TouchMove : Kind::Hover, 0,
                   ToPixels(static_cast<float>(event.motion.x), static_cast<float>(event.motion.y))});
      break;
    case SDL_MOUSEBUTTONDOWN:
    case SDL_MOUSEBUTTONUP: {
      const bool isDown = event.type == SDL_MOUSEBUTTONDOWN;
      const Vector2 at = ToPixels(static_cast<float>(event.button.x), static_cast<float>(event.button.y));
      if (event.button.button == SDL_BUTTON_LEFT) {
        input::Post({isDown ? Kind::TouchDown : Kind::TouchUp, 0, at});
        // After the release the mouse is still at this place, unlike a lifted finger, so a hover
        // follows at once.
        if (!isDown) input::Post({Kind::Hover, 0, at});
      }
      if (event.button.button == SDL_BUTTON_RIGHT) PostKey(isDown, Key::Mouse1);
      if (event.button.button == SDL_BUTTON_MIDDLE) PostKey(isDown, Key::Mouse2);
      break;
    }
    case SDL_MOUSEWHEEL: input::Post({.kind = Kind::Wheel, .amount = event.wheel.preciseY}); break;
    case SDL_FINGERDOWN:
    case SDL_FINGERMOTION:
    case SDL_FINGERUP: HandleFinger(event); break;

    case SDL_KEYDOWN:
    // The lookup uses the name of the key's symbol, which follows the keyboard layout and not the
    // key's physical place.
    case SDL_KEYUP: PostKey(event.type == SDL_KEYDOWN, FindKey(SDL_GetKeyName(event.key.keysym.sym))); break;
    case SDL_TEXTINPUT: input::Post({.kind = Kind::Text, .text = event.text.text}); break;

    case SDL_JOYDEVICEADDED:
    case SDL_JOYDEVICEREMOVED: UpdateJoysticks(event); break;
    case SDL_JOYAXISMOTION:
      // SDL's range of -32768 to 32767 becomes -1 to just under 1; 16384 gives 0.5. The joystick's
      // id is not passed on, so equal axes of different joysticks share a number.
      input::Post(
          {.kind = Kind::Axis, .which = event.jaxis.axis, .amount = static_cast<float>(event.jaxis.value) / 32768});
      break;
    case SDL_JOYBUTTONDOWN:
    case SDL_JOYBUTTONUP:
      PostKey(event.type == SDL_JOYBUTTONDOWN,
              input::FindButton("joystick button " + std::to_string(event.jbutton.button)));
      break;
    default: break;
  }
}

void Window::HandleWindowEvent(std::uint8_t event) {
  switch (event) {
    // SDL sends this event for size changes by the user and by the program alike.
    case SDL_WINDOWEVENT_SIZE_CHANGED: UpdateSize(); break;
    case SDL_WINDOWEVENT_MINIMIZED:
    case SDL_WINDOWEVENT_HIDDEN: Pause(true); break;
    case SDL_WINDOWEVENT_RESTORED:
    case SDL_WINDOWEVENT_MAXIMIZED:
    case SDL_WINDOWEVENT_SHOWN: Pause(false); break;
    case SDL_WINDOWEVENT_FOCUS_GAINED: World::Instance().Focus(true); break;
    case SDL_WINDOWEVENT_FOCUS_LOST: World::Instance().Focus(false); break;
    default: break;
  }
}

void Window::Pause(bool paused) {
  // Only pausing is refused. A window that was paused before runsInBackground was set can still
  // resume.
  if (paused && runsInBackground) return;
  // Repeated events of the same kind, such as minimized and then hidden, notify the world once.
  if (SetIfChanged(isPaused_, paused)) NotifyPause(paused);
}

void Window::NotifyPause(bool paused) {
  if (paused) input::CancelTouches();
  World::Instance().Pause(paused);
}

// Fingers get the lowest number that is free.
void Window::HandleFinger(const SDL_Event& event) {
  auto finger = std::ranges::find(fingers_, event.tfinger.fingerId);
  if (finger == fingers_.end()) {
    // Ignores moves and lifts of a finger whose press was not seen.
    if (event.type != SDL_FINGERDOWN) return;
    finger = std::ranges::find(fingers_, kFreeFinger);
    // Uses the iterator that insert returns, because growing the vector invalidates the old one.
    // If fingers 0 and 1 are down and 0 lifts, the next finger becomes 0 and another one after it
    // becomes 2.
    if (finger == fingers_.end()) finger = fingers_.insert(finger, kFreeFinger);
    *finger = event.tfinger.fingerId;
  }
  // SDL reports fingers from 0 to 1 with y pointing down. On a screen 800 pixels wide, x = 1
  // becomes 799.
  const Vector2 at(event.tfinger.x * static_cast<float>(screen::Width() - 1),
                   (1 - event.tfinger.y) * static_cast<float>(screen::Height() - 1));
  const Kind kind = event.type == SDL_FINGERDOWN ? Kind::TouchDown
                    : event.type == SDL_FINGERUP ? Kind::TouchUp
                                                 : Kind::TouchMove;
  input::Post({kind, static_cast<int>(finger - fingers_.begin()), at});
  // The entry is freed but not erased, because erasing it would renumber the fingers after it.
  if (kind == Kind::TouchUp) *finger = kFreeFinger;
}

void Window::UpdateJoysticks(const SDL_Event& event) {
  if (event.type == SDL_JOYDEVICEADDED) {
    // Here `which` is a device index, but for a removed joystick it is an instance id. SDL sends
    // axis and button events only for opened joysticks.
    SDL_JoystickOpen(event.jdevice.which);
  } else {
    SDL_JoystickClose(SDL_JoystickFromInstanceID(event.jdevice.which));
  }
  std::vector<std::string> names;
  for (int i = 0; i < SDL_NumJoysticks(); ++i) {
    const char* name = SDL_JoystickNameForIndex(i);
    // A joystick without a name still gets an entry, so that the names after it keep their
    // positions.
    names.emplace_back(name ? name : "");
  }
  input::SetJoystickNames(std::move(names));
}

int Window::Present() {
  const int syncCount = time::VerticalSyncCount();
  // The initial -1 makes the first frame request an interval. isSynced_ is true only if the driver
  // accepted it and the count is positive, so the division below never divides by zero.
  if (SetIfChanged(syncCount_, syncCount)) isSynced_ = SDL_GL_SetSwapInterval(syncCount) == 0 && syncCount > 0;
  SDL_GL_SwapWindow(window_);
  if (!isSynced_) return 0;
  // Zeroed, so that a failed query counts as an unknown refresh rate.
  SDL_DisplayMode display{};
  SDL_GetCurrentDisplayMode(SDL_GetWindowDisplayIndex(window_), &display);
  // At 60 Hz, one frame for every 2 refreshes gives 30.
  return (display.refresh_rate > 0 ? display.refresh_rate : kDefaultRefreshRate) / syncCount;
}

}  // namespace engine
