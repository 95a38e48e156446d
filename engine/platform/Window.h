#pragma once

#include <cstdint>
#include <memory>
#include <string>
#include <vector>

#include "engine/core/Math.h"

struct SDL_Window;
union SDL_Event;

namespace engine {

// The window on the desktop, with an OpenGL context that is current while it exists. It posts what the player does to
// engine/input and tells the world of pause and focus.
class Window {
 public:
  // Throws what the player should read when there is no display, or it cannot draw.
  static std::unique_ptr<Window> Open(const std::string& title, int width, int height);
  ~Window();
  Window(const Window&) = delete;
  Window& operator=(const Window&) = delete;

  static inline bool runsInBackground = false;  // it never pauses

  void TakeEvents();                           // at the start of a frame: only here its size changes
  bool IsPaused() const { return isPaused_; }  // nobody can see it
  // Shows the picture. Returns how many a second the display says that it takes; 0 when it does not set the pace.
  int Present();

  // Fingers are lifted, and the world hears that nobody sees it, or that somebody does again. Needs no window.
  static void TellPause(bool paused);

 private:
  Window() = default;
  void Make(const std::string& title, int width, int height);
  void MeasureSize();
  void Take(const SDL_Event& event);
  void TakeWindowEvent(std::uint8_t event);
  void TakeFinger(const SDL_Event& event);
  void ChangeJoysticks(const SDL_Event& event);
  void Pause(bool paused);
  Vector2 ToPixels(float x, float y) const;  // from the window's top left corner

  SDL_Window* window_ = nullptr;
  void* context_ = nullptr;
  Vector2 scale_{1};  // pixels for each of the units in which the mouse moves
  bool isPaused_ = false;
  int syncCount_ = -1;  // none was asked for yet
  bool isSynced_ = false;
  std::vector<std::int64_t> fingers_;  // the display's numbers for them; -1 where one was lifted
};

}  // namespace engine
