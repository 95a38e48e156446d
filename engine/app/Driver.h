#pragma once

#include <functional>
#include <optional>
#include <string>
#include <string_view>
#include <utility>

#include "engine/app/App.h"
#include "engine/core/Math.h"
#include "engine/input/Key.h"

namespace engine {

// Plays the game as a person would, frame by frame. Points are in pixels from the bottom left corner. An action such as
// Tap runs as many frames as the game needs to process it; a single event such as Press takes effect in the next frame.
class Driver {
 public:
  explicit Driver(App& app) : app_(app) {}

  void RunFrames(int count);
  void RunSeconds(float seconds);  // runs as many frames as take this long, whatever the game's time scale is
  bool RunUntil(const std::function<bool()>& condition, int maxFrames = 600);  // returns whether `condition` came true

  // ---- Actions
  void Tap(Vector2 at);
  void Drag(Vector2 from, Vector2 to, int frames = 10);
  void Pinch(Vector2 center, float from, float to, int frames = 10);  // `from`, `to`: distance between the fingers
  void TurnWheel(float notches, Vector2 at);
  void Hover(Vector2 at);  // moves the mouse there
  void Tap(Key key);
  void Type(std::string text);

  // ---- Single events
  void Press(Vector2 at, int finger = 0);
  void Move(Vector2 to, int finger = 0);
  void Release(Vector2 at, int finger = 0);
  void Hold(Key key);
  void Release(Key key);

  // ---- The picture
  void Resize(int width, int height);
  bool SavePicture(const std::string& file);     // saves the last frame as PNG
  void SaveStatistics(const std::string& file);  // saves the drawing statistics of the next frame as text

  // ---- Scripts

  // Plays a script with one action per line. Stops at the first action that fails, logs it and returns false. Lines
  // that can't be parsed are reported before anything is played.
  bool Play(const std::string& scriptFile);
  static std::string Help();  // lists the actions
  // Returns a function that plays one line of a script per call, and returns an error message or an empty string.
  // Records the log from now on, so that `until` also finds what was logged between two lines.
  std::function<std::string(std::string_view line)> MakeLinePlayer() const;

  // Returns where the screen shows exactly this text; `isTouchable`: only where a touch reaches it. Set by the code
  // that draws texts.
  static inline std::optional<Vector2> (*findText)(std::string_view text, bool isTouchable) = nullptr;
  // A widget, or an object of the scene.
  struct Target {
    Vector2 at{0};             // center, possibly off screen
    bool isWidget = false;     // false: an object of the scene, which dragging the view can bring on screen
    bool isTouchable = false;  // whether a touch at `at` reaches the target
  };
  static inline std::optional<Target> (*findTarget)(std::string_view name) = nullptr;  // empty if there is none
  static inline std::string (*listTargets)() = nullptr;            // returns the paths of all targets, one per line
  static inline bool (*cheat)(const std::string& text) = nullptr;  // executes a developer's command; false if it can't

 private:
  App& app_;
};

// A game without a window, for tests:
//
//   Headless game({.scene = "Meadow"});
//   game.Tap({100, 200});
//   game.RunFrames(10);
//   game.SavePicture("a.png");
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
