#pragma once

#include <cstdint>
#include <memory>
#include <string>
#include <vector>

#include "engine/core/Math.h"

struct SDL_Window;
union SDL_Event;

namespace engine {

// The game's window on the desktop, with an OpenGL context that is current while it exists. It posts the player's input
// to engine/input and notifies the world of pause and focus.
class Window {
 public:
  // If there is no display, or it cannot draw the game, throws an error with a message for the player.
  static std::unique_ptr<Window> Open(const std::string& title, int width, int height);
  ~Window();
  Window(const Window&) = delete;
  Window& operator=(const Window&) = delete;

  static inline bool runsInBackground = false;  // never pauses, not even when minimized

  void HandleEvents();                         // call at the start of a frame: only this changes the screen's size
  bool IsPaused() const { return isPaused_; }  // minimized or hidden
  // Shows the finished frame. Returns the frame rate to which vertical sync should limit the game; 0 if it is off.
  int Present();

  // Notifies the world that the game is paused or resumed; pausing also cancels all touches. Needs no window.
  static void NotifyPause(bool paused);

 private:
  Window() = default;
  void Make(const std::string& title, int width, int height);
  void UpdateSize();
  void HandleEvent(const SDL_Event& event);
  void HandleWindowEvent(std::uint8_t event);
  void HandleFinger(const SDL_Event& event);
  void UpdateJoysticks(const SDL_Event& event);
  void Pause(bool paused);
  Vector2 ToPixels(float x, float y) const;  // converts mouse coordinates, whose origin is at the top left

  SDL_Window* window_ = nullptr;
  void* context_ = nullptr;
  Vector2 scale_{1};  // pixels per unit of mouse coordinates
  bool isPaused_ = false;
  int syncCount_ = -1;  // display refreshes per frame that were last requested; -1: none yet
  bool isSynced_ = false;
  std::vector<std::int64_t> fingers_;  // SDL's id of each finger; -1: lifted
};

}  // namespace engine
