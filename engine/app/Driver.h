#pragma once

#include <functional>
#include <optional>
#include <string>
#include <string_view>

#include "engine/app/App.h"
#include "engine/core/Math.h"
#include "engine/input/Key.h"

namespace engine {

// Plays the game as a person would, frame by frame. Points are pixels from the bottom left corner.
class Driver {
 public:
  explicit Driver(App& app) : app_(app) {}

  void Frames(int count);
  bool Until(const std::function<bool()>& condition, int mostFrames = 600);  // false when it never came true

  // Each takes the frames that it needs, so that the game has seen all of it afterwards.
  void Tap(Vector2 at);
  void Drag(Vector2 from, Vector2 to, int frames = 10);
  void Pinch(Vector2 center, float from, float to, int frames = 10);  // the fingers' distances
  void Wheel(float notches, Vector2 at);
  void Hover(Vector2 at);  // the mouse comes to rest there
  void Tap(Key key);
  void Type(std::string text);

  // And what these are made of. They take effect in the next frame.
  void Press(Vector2 at, int finger = 0);
  void Move(Vector2 to, int finger = 0);
  void Release(Vector2 at, int finger = 0);
  void Hold(Key key);
  void Release(Key key);

  void Resize(int width, int height);
  bool Picture(const std::string& file);  // of the last frame, as PNG
  void Counts(const std::string& file);   // what the next frame takes to draw, as text

  // Does what a script says, one action a line. False, and a log line, when one of them fails; the script ends there.
  // What cannot be read is told of before anything is done.
  bool Play(const std::string& scriptFile);
  static std::string Help();  // the actions
  // The same line by line: each call does one, and says what went wrong, or nothing. It follows the log from now on.
  std::function<std::string(std::string_view line)> Steps() const;

  // Where the screen says just that, if it does; `isTouchable` asks for a text that takes a touch. Who draws texts says
  // how.
  static inline std::optional<Vector2> (*findText)(std::string_view text, bool isTouchable) = nullptr;
  // The same for an object of the scene that bears a name.
  struct Target {
    Vector2 at{0};           // its middle, which may lie beyond the edges
    bool isWidget = false;   // and not in the scene behind them, which can be dragged
    bool isFree = false;     // a touch there reaches it
  };
  static inline std::optional<Target> (*findTarget)(std::string_view name) = nullptr;
  static inline std::string (*listTargets)() = nullptr;  // their paths, a line for each
  static inline bool (*cheat)(const std::string& text) = nullptr;  // does what a developer types; false when it cannot

 private:
  App& app_;
};

// A game without a window, for tests:
//
//   Headless game({.scene = "Meadow"});
//   game.Tap({100, 200});
//   game.Frames(10);
//   game.Picture("a.png");
class Headless : public App, public Driver {
 public:
  explicit Headless(Options options = {}) : App(WithoutWindow(std::move(options))), Driver(static_cast<App&>(*this)) {}

 private:
  static Options WithoutWindow(Options options) {
    options.headless = true;
    return options;
  }
};

}  // namespace engine
