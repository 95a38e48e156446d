/*
 * Acts as the player of a running game: it posts input events and runs the frames in which the
 * game handles them. For scripts, ReadStep finds a line's action in kCommands and parses its
 * arguments, and PlayStep calls the action on a ScriptPlayer, which adds waiting, the recorded log
 * and remembered positions to Driver. Files are parsed as a whole before their first step, while
 * typed lines are played one by one. A failing step throws, PlayStep turns the exception into a
 * message, and the caller decides whether the script goes on.
 */
#include "engine/app/Driver.h"

#include <sys/wait.h>

#include <algorithm>
#include <array>
#include <chrono>
#include <condition_variable>
#include <cstdlib>
#include <deque>
#include <fstream>
#include <iostream>
#include <memory>
#include <mutex>
#include <stdexcept>
#include <thread>
#include <utility>

#include "engine/app/DriverHooks.h"
#include "engine/core/Find.h"
#include "engine/core/Log.h"
#include "engine/core/Screen.h"
#include "engine/core/Text.h"
#include "engine/core/Time.h"
#include "engine/gui/DevGui.h"
#include "engine/gui/DevMenu.h"
#include "engine/input/Input.h"
#include "engine/platform/Platform.h"
#include "engine/platform/Window.h"
#include "engine/render/Frame.h"

namespace engine {
namespace {

using Kind = input::Event::Kind;

// The arguments of a script line: its numbers, and the text after them.
struct Arguments {
  // Five is the largest count of numbers that a command in kCommands names. Numbers that a command
  // does not name stay 0.
  std::array<float, 5> numbers{};
  std::string text;
  int Integer(std::size_t index) const { return static_cast<int>(numbers[index]); }
  // Takes two neighbouring numbers, so the index must be at most 3.
  Vector2 Point(std::size_t index) const { return {numbers[index], numbers[index + 1]}; }
};

// Thrown when a step fails; ends the script.
struct ScriptError : std::runtime_error {
  using std::runtime_error::runtime_error;
};

// Moves in equal steps, one per frame, and ends exactly at the target. From 5,5 to 9,9 in 2
// frames, it passes 7,7. With 0 frames it does nothing, which Tap relies on.
void Slide(Driver& driver, Vector2 from, Vector2 to, int frames) {
  for (int i = 1; i <= frames; ++i) {
    driver.Move(glm::mix(from, to, static_cast<float>(i) / static_cast<float>(frames)));
    driver.RunFrames(1);
  }
}

// A driver that records the log from the start of the script, so that a step can also wait for a line that was already
// logged.
class ScriptPlayer : public Driver {
 public:
  explicit ScriptPlayer(const Driver& driver) : Driver(driver) {}

  // Limits each wait on its own, not the whole script. The action within changes it for the steps
  // that follow.
  std::chrono::seconds timeout{120};

  // Puts a finger down. SlideTo then moves it, and Lift lifts it.
  void PressAndHold(Vector2 at) {
    Press(at);
    RunFrames(1);
    // Slide and lift name no starting point, so the position is kept between the steps.
    fingerPosition_ = at;
  }
  void SlideTo(Vector2 to, int frames) {
    Slide(*this, fingerPosition_, to, frames);
    fingerPosition_ = to;
  }
  void Lift() {
    Release(fingerPosition_);
    RunFrames(1);
  }

  // Pauses the game, as if its window were minimized.
  void PauseFor(float seconds) {
    // Between the two calls no frame is run, so the game stands still while real time passes.
    Window::NotifyPause(true);
    const auto end = Clock::now() + std::chrono::duration<float>(seconds);
    while (Clock::now() < end && !platform::IsQuitting()) std::this_thread::sleep_for(kFrameDuration);
    Window::NotifyPause(false);
  }

  // Repeats the command until it succeeds, because what it checks may take time. A signal that ends the command, such
  // as Ctrl+C, also ends the script: the game itself does not get it meanwhile.
  void RunCommand(const std::string& command) {
    const auto end = Clock::now() + timeout;
    // The status is 0 only if the command succeeds. The time limit is checked between attempts, so
    // a command that hangs is not interrupted.
    while (const int status = std::system(command.c_str())) {
      if (WIFSIGNALED(status) || Clock::now() > end || platform::IsQuitting()) {
        throw ScriptError("the command failed: " + command);
      }
      std::this_thread::sleep_for(6 * kFrameDuration);
      // The game goes on between attempts, since the command may be waiting for something that the
      // game has yet to do.
      RunFrames(6);
    }
  }

  void WaitUntilLogged(const std::string& text) {
    Await("the log said: " + text, [&](Clock::time_point nextFrame) { return IsLogged(text, nextFrame); });
  }
  void WaitUntilShown(const std::string& text) {
    Await("the screen said: " + text,
          [&](Clock::time_point nextFrame) { return Find(text, /*isTouchable=*/false, nextFrame).has_value(); });
  }
  void WaitUntilGone(const std::string& text) {
    Await(text + " had gone", [&](Clock::time_point nextFrame) {
      // Find comes first because it also sleeps until the next frame is due. The text counts as
      // gone only when neither a label nor a target has it.
      return !Find(text, /*isTouchable=*/false, nextFrame) && !(findTarget && findTarget(text));
    });
  }
  void Touch(Vector2 at) {
    // The hook runs before the finger goes down, so it still sees the game as it was before the
    // touch.
    if (DriverHooks::beforeTouch) DriverHooks::beforeTouch(*this, at);
    lastTouch_ = at;
    Tap(at);
  }
  void TouchAgain() { Touch(lastTouch_); }
  // Drags the target onto the player's half of the battlefield, near the middle of the screen.
  void DragToBattlefield(const std::string& name) { Drag(WaitUntilTouchable(name), ScreenSize() * 0.45f, 24); }
  // Waits until a touch can reach the target, and returns its position. If an object of the scene is off screen or
  // covered by a widget, drags the view to bring it to the middle.
  Vector2 WaitUntilTouchable(const std::string& name) {
    std::optional<Vector2> lastPosition, position;
    Await("a touch could reach " + name, [&](Clock::time_point nextFrame) {
      std::this_thread::sleep_until(nextFrame);
      // Without the hook there is never a target, so the wait ends with a timeout.
      const auto target = findTarget ? findTarget(name) : std::nullopt;
      lastPosition = position;
      // A frame in which the target cannot be touched clears the position, so the target must be
      // touchable in two successive checks.
      position = target && target->isTouchable ? std::optional(target->at) : std::nullopt;
      // Dragging the view cannot move a widget, so for a widget the loop just waits. The drag runs
      // 22 frames of its own before the next check.
      if (target && !target->isTouchable && !target->isWidget) BringToCenter(target->at);
      return position && lastPosition && glm::distance(*lastPosition, *position) < kMaxStillSpeed;
    });
    // Await returns only when the condition held and throws otherwise, so there is a position
    // here.
    return *position;
  }
  // Waits until the text has stopped moving, then touches it.
  void TouchText(const std::string& text) {
    std::optional<Vector2> lastPosition, position;
    Await("the screen said: " + text, [&](Clock::time_point nextFrame) {
      lastPosition = position;
      position = Find(text, /*isTouchable=*/true, nextFrame);
      // Unlike a target in the scene, a label must not move at all between two checks. The first
      // check can't succeed, because there is no last position yet.
      return position && lastPosition == position;
    });
    Touch(*position);
  }

 private:
  using Clock = std::chrono::steady_clock;
  // In pixels per frame. Slower targets count as still, because armies keep walking.
  static constexpr float kMaxStillSpeed = 2;

  static Vector2 ScreenSize() { return {screen::Width(), screen::Height()}; }
  void BringToCenter(Vector2 at) {
    const Vector2 size = ScreenSize();
    const Vector2 from = size * Vector2(0.5f, 0.67f);
    // The drag stays within the middle half of the screen, so a distant target takes several
    // rounds. On 800 x 600 with a target at 900,300, it starts at 400,402 and would end at x =
    // -100, which is clamped to 200. The view thus moves by 200 pixels, and the next check of
    // Await continues from there.
    Drag(from, glm::clamp(from + size / 2.0f - at, size * 0.25f, size * 0.75f), 20);
  }

  // Runs frames until `condition` returns true: at normal speed, because what it waits for takes real time. `condition`
  // may block until `nextFrame`, when the next frame is due. `event` completes the error message "timed out before".
  void Await(const std::string& event, const std::function<bool(Clock::time_point nextFrame)>& condition) {
    const Clock::time_point end = Clock::now() + timeout;
    // A slow machine gets more time, so that it can run as many frames as a fast one.
    auto guaranteedFrames = timeout.count() * 60;
    // The condition is checked before the first frame, so something that already holds costs no
    // frame.
    for (Clock::time_point nextFrame = Clock::now(); !condition(nextFrame); nextFrame = Clock::now() + kFrameDuration) {
      if (platform::IsQuitting()) throw ScriptError("the game ended before " + event);
      // Both limits must be exceeded. With the default of 120 seconds, these are 7200 frames and
      // two minutes.
      if (--guaranteedFrames < 0 && Clock::now() > end) {
        throw ScriptError(fmt::format("timed out after {} seconds, before {}", timeout.count(), event));
      }
      RunFrames(1);
    }
  }

  static std::optional<Vector2> Find(const std::string& text, bool isTouchable, Clock::time_point nextFrame) {
    // This sleep is what holds Await to normal speed, even in a headless game, which has no frame
    // limit of its own.
    std::this_thread::sleep_until(nextFrame);
    // Developer windows are searched first, and the game's own labels only if they do not have the
    // text.
    const auto inTools = DevGui::FindText(text, isTouchable);
    return inTools || !findText ? inTools : findText(text, isTouchable);
  }

  static constexpr std::chrono::milliseconds kFrameDuration{16};

  // Whether a recorded line contains the text. Waits for more lines until `end`, and drops those up to the match.
  bool IsLogged(const std::string& text, Clock::time_point end) {
    std::unique_lock lock(mutex_);
    // The lock is released while waiting, so that other threads can add lines. The predicate also
    // runs once at the start, and so finds lines that were logged earlier.
    return wake_.wait_until(lock, end, [&] {
      bool isFound = false;
      // The matching line is removed as well, because pop_front runs before the condition is
      // checked again. A repeated wait for the same text therefore needs a new line.
      for (; !isFound && !lines_.empty(); lines_.pop_front()) isFound = ContainsText(lines_.front(), text);
      return isFound;
    });
  }

  Vector2 fingerPosition_{0}, lastTouch_{0};

  std::mutex mutex_;  // guards the lines
  std::condition_variable wake_;
  std::deque<std::string> lines_;
  // Declared after the mutex, the condition variable and the lines, because a line may arrive from
  // another thread as soon as listening starts. Members are destroyed in reverse order, so this
  // one also goes first.
  const log::Subscription listening_ = log::Listen([this](const log::Line& line) {
    {
      std::lock_guard lock(mutex_);
      lines_.push_back(line.text);
    }
    // The lock is already released here, so the woken thread can take it at once.
    wake_.notify_one();
  });
};

// One action of the script language. The names in numbers and text drive the parser, its error
// messages and the help, so a new action needs only a new row. It can name at most five numbers,
// the size of the array in Arguments.
struct Command {
  std::string_view name;
  std::string_view numbers;  // names of the numbers, separated by spaces
  std::string_view text;     // name of the text after the numbers; empty: none allowed
  std::string_view help;
  void (*play)(ScriptPlayer& player, const Arguments& args);
};

// Declared ahead of the table, whose functions call these two, while their definitions need the
// table through ReadStep.
void Try(ScriptPlayer& player, const std::string& action);
bool PlayFile(ScriptPlayer& player, const std::string& scriptFile);

// None of the functions captures anything, so they convert to plain function pointers and the
// table can be constexpr.
constexpr Command kCommands[] = {
    {"frames", "COUNT", "", "wait for that many frames",
     [](ScriptPlayer& p, const Arguments& args) { p.RunFrames(args.Integer(0)); }},
    {"tap", "X Y", "", "tap a point", [](ScriptPlayer& p, const Arguments& args) { p.Touch(args.Point(0)); }},
    {"drag", "X Y TO_X TO_Y FRAMES", "", "drag from one point to another",
     [](ScriptPlayer& p, const Arguments& args) { p.Drag(args.Point(0), args.Point(2), args.Integer(4)); }},
    {"press", "X Y", "", "put a finger down and keep it there",
     [](ScriptPlayer& p, const Arguments& args) { p.PressAndHold(args.Point(0)); }},
    {"slide", "X Y FRAMES", "", "move that finger",
     [](ScriptPlayer& p, const Arguments& args) { p.SlideTo(args.Point(0), args.Integer(2)); }},
    {"lift", "", "", "lift that finger", [](ScriptPlayer& p, const Arguments&) { p.Lift(); }},
    {"pinch", "X Y FROM TO FRAMES", "", "change the distance between two fingers around a point",
     [](ScriptPlayer& p, const Arguments& args) {
       // The third and fourth numbers are distances between the fingers, not a point.
       p.Pinch(args.Point(0), args.numbers[2], args.numbers[3], args.Integer(4));
     }},
    {"wheel", "NOTCHES X Y", "", "turn the mouse wheel",
     [](ScriptPlayer& p, const Arguments& args) { p.TurnWheel(args.numbers[0], args.Point(1)); }},
    {"hover", "X Y", "", "move the mouse to that point",
     [](ScriptPlayer& p, const Arguments& args) { p.Hover(args.Point(0)); }},
    {"key", "", "NAME", "press a key: A, 7, F1, Up, Return, Escape, LeftShift",
     [](ScriptPlayer& p, const Arguments& args) { p.Tap(FindKey(args.text)); }},
    {"type", "", "TEXT", "type text", [](ScriptPlayer& p, const Arguments& args) { p.Type(args.text); }},
    {"until", "", "TEXT", "wait until the log contains the text; fail after two minutes",
     [](ScriptPlayer& p, const Arguments& args) { p.WaitUntilLogged(args.text); }},
    {"see", "", "TEXT", "wait until a label on the screen has exactly that text; fail after two minutes",
     [](ScriptPlayer& p, const Arguments& args) { p.WaitUntilShown(args.text); }},
    {"gone", "", "TEXT", "wait until no label has that text, and nothing on the screen has that name",
     [](ScriptPlayer& p, const Arguments& args) { p.WaitUntilGone(args.text); }},
    {"choose", "", "TEXT", "wait for a label that can be tapped, and tap it",
     [](ScriptPlayer& p, const Arguments& args) { p.TouchText(args.text); }},
    {"touch", "", "NAME", "wait for the widget, building, camp or army of that name, and tap its center",
     [](ScriptPlayer& p, const Arguments& args) { p.Touch(p.WaitUntilTouchable(args.text)); }},
    {"again", "FRAMES", "", "tap the same point again after that many frames, whatever is there by then",
     [](ScriptPlayer& p, const Arguments& args) {
       p.RunFrames(args.Integer(0));
       p.TouchAgain();
     }},
    {"carry", "", "NAME", "like touch, but drag it onto the player's half of a battlefield",
     [](ScriptPlayer& p, const Arguments& args) { p.DragToBattlefield(args.text); }},
    {"rest", "", "NAME", "like touch, but only wait until it has stopped moving",
     [](ScriptPlayer& p, const Arguments& args) { p.WaitUntilTouchable(args.text); }},
    {"tool", "", "NAME", "open an entry of the developer menu, such as Battle/Deploy anything",
     [](ScriptPlayer&, const Arguments& args) {
       const DevMenu::Open open = FindByKey(DevMenu::All(), args.text);
       // Checked before the entry itself, so that without the switch the message names the real
       // cause.
       if (!DevGui::IsOn()) throw ScriptError("tools need the switch --developer");
       if (!open) throw ScriptError("unknown tool " + args.text);
       open();
     }},
    {"cheat", "", "TEXT", "send a developer command, such as grant sc 500; the backend needs --cheats",
     [](ScriptPlayer&, const Arguments& args) {
       // A missing hook and a rejected command are reported alike.
       if (!Driver::cheat || !Driver::cheat(args.text)) throw ScriptError("unknown cheat: " + args.text);
     }},
    {"within", "SECONDS", "", "let later actions fail after that time instead of two minutes",
     [](ScriptPlayer& p, const Arguments& args) { p.timeout = std::chrono::seconds(std::max(1, args.Integer(0))); }},
    {"try", "", "ACTION", "run an action, and continue if it fails",
     [](ScriptPlayer& p, const Arguments& args) { Try(p, args.text); }},
    {"play", "TIMES", "FILE", "run another script that many times",
     [](ScriptPlayer& p, const Arguments& args) {
       // The rounds share one player, so its timeout, its finger position and the recorded log
       // carry over from one to the next. The first failed round ends the step, and a count of 0
       // plays nothing.
       for (int i = 1; i <= args.Integer(0); ++i) {
         if (!PlayFile(p, args.text)) throw ScriptError(fmt::format("{} failed in round {}", args.text, i));
       }
     }},
    {"names", "", "", "log everything that touch can reach now; any part of a path works as a name",
     [](ScriptPlayer&, const Arguments&) { log::Info("{}", Driver::listTargets ? Driver::listTargets() : ""); }},
    {"away", "SECONDS", "", "leave the game for that long, as if its window were minimized",
     [](ScriptPlayer& p, const Arguments& args) { p.PauseFor(args.numbers[0]); }},
    {"run", "", "COMMAND", "run a shell command until it succeeds; fail after two minutes",
     [](ScriptPlayer& p, const Arguments& args) { p.RunCommand(args.text); }},
    {"size", "WIDTH HEIGHT", "", "change the size of the picture",
     [](ScriptPlayer& p, const Arguments& args) { p.Resize(args.Integer(0), args.Integer(1)); }},
    {"picture", "", "FILE", "save the last frame as a PNG file",
     [](ScriptPlayer& p, const Arguments& args) {
       if (!p.SavePicture(args.text)) throw ScriptError("the picture could not be saved");
     }},
    {"counts", "", "FILE", "save the cost of the next frame: draw calls, triangles, pixels",
     [](ScriptPlayer& p, const Arguments& args) { p.SaveStatistics(args.text); }},
};

// A parsed line. Steps from MakeLinePlayer and Try have no line in a file and use number 0.
struct Step {
  int lineNumber;
  const Command* command = nullptr;
  Arguments arguments = {};
};

// Removes the first word from `text` and returns it.
std::string_view NextWord(std::string_view& text) {
  text = Trim(text);
  // Without a space, find returns npos, and the whole text is the word. From "tap 10 20", this
  // takes "tap" and leaves "10 20"; from an empty text, it takes an empty word.
  const std::string_view word = text.substr(0, text.find(' '));
  text = Trim(text.substr(word.size()));
  return word;
}

// Parses a line into `step`. Returns an error message, or an empty string.
std::string ReadStep(std::string_view text, Step& step) {
  const std::string_view name = NextWord(text);
  const Command* command = Find(kCommands, name, &Command::name);
  // The step has no command in this case, so callers must not play a step after an error.
  if (!command) return fmt::format("unknown action {}", name);
  step.command = command;

  std::string_view numberNames = command->numbers;
  for (float& number : step.arguments.numbers) {
    // Names and values are consumed in step. For "tap 10", the name Y meets an empty word, which
    // is no number, and the message says that Y is missing.
    const std::string_view numberName = NextWord(numberNames);
    if (numberName.empty()) break;
    const auto value = TextToNumber(NextWord(text));
    // The limit also keeps large numbers out of the conversion to int in Arguments::Integer.
    if (!value || std::abs(*value) > 1e6) return fmt::format("{} needs a number for {}", name, numberName);
    number = static_cast<float>(*value);
  }
  // Text must be present exactly when the command names one. In "frames 2 3", the 3 is left over
  // and is rejected.
  if (text.empty() != command->text.empty()) {
    return text.empty() ? fmt::format("{} needs {}", name, command->text)
                        : fmt::format("{} takes no such argument: {}", name, text);
  }
  // Checked while parsing, so that a misspelled key is found before any step of the file is
  // played.
  if (name == "key" && FindKey(text) == Key::None) return fmt::format("unknown key {}", text);
  // Copies the text, because the view points into a line buffer that the caller reuses.
  step.arguments.text = text;
  return {};
}

// Plays the step. Returns an error message, or an empty string.
std::string PlayStep(ScriptPlayer& player, const Step& step) {
  try {
    step.command->play(player, step.arguments);
    return {};
  } catch (const std::exception& error) {  // a ScriptError, or what a hook throws
    return error.what();
  }
}

void Try(ScriptPlayer& player, const std::string& action) {
  Step step{0};
  // Only a failure while playing is tolerated. An action that cannot be parsed still fails the
  // step, and this shows only when the step is played, since the file's parser takes the action as
  // plain text.
  if (const std::string error = ReadStep(action, step); !error.empty()) throw ScriptError(error);
  if (const std::string error = PlayStep(player, step); !error.empty()) log::Info("The step has failed: {}", error);
}

// Plays the step. Logs an error message and returns false if it fails.
bool PlayAndLog(ScriptPlayer& player, const Step& step, const std::string& scriptFile) {
  const std::string error = PlayStep(player, step);
  if (!error.empty()) log::Error("{}:{}: {}", scriptFile, step.lineNumber, error);
  return error.empty();
}

bool PlayFile(ScriptPlayer& player, const std::string& scriptFile) {
  std::ifstream script(scriptFile);
  if (!script) {
    log::Error("script {} not found", scriptFile);
    return false;
  }
  std::vector<Step> steps;
  bool isValid = true;
  int number = 0;
  for (std::string text; std::getline(script, text);) {
    ++number;
    const std::string_view line = Trim(text);
    if (line.empty() || line.starts_with('#')) continue;
    // The step joins the list even if it has an error, which does no harm because the list is then
    // not played.
    const std::string error = ReadStep(line, steps.emplace_back(Step{number}));
    if (!error.empty()) log::Error("{}:{}: {}", scriptFile, number, error);
    // Reading goes on after an error, so that one attempt logs all faulty lines.
    isValid = isValid && error.empty();
  }
  // Stops at the first step that fails. A script without steps succeeds.
  return isValid && std::ranges::all_of(steps, [&](const Step& step) { return PlayAndLog(player, step, scriptFile); });
}

}  // namespace

void Driver::RunFrames(int count) {
  // Stops early once the game quits, so callers cannot count on all frames having run.
  for (int i = 0; i < count && !platform::IsQuitting(); ++i) app_.RunFrame();
}

void Driver::RunSeconds(float seconds) {
  // Frame times such as 1/60 s do not add up exactly. Without this tolerance, a tiny remainder
  // could cost an extra frame.
  constexpr float kRoundingError = 0.001f;
  for (float left = seconds; left > kRoundingError; left -= time::UnscaledFrameTime()) RunFrames(1);
}

bool Driver::RunUntil(const std::function<bool()>& condition, int maxFrames) {
  for (int i = 0; i < maxFrames && !condition(); ++i) RunFrames(1);
  // Checked once more after the last frame. After a success the condition is called twice, so it
  // must not use up what it looks for.
  return condition();
}

// This and the next four methods only queue an event; the game does not see it until a frame runs.
void Driver::Press(Vector2 at, int finger) { input::Post({Kind::TouchDown, finger, at}); }
void Driver::Move(Vector2 to, int finger) { input::Post({Kind::TouchMove, finger, to}); }
void Driver::Release(Vector2 at, int finger) { input::Post({Kind::TouchUp, finger, at}); }
// For key events, the field that otherwise holds the finger carries the key.
void Driver::Hold(Key key) { input::Post({Kind::KeyDown, static_cast<int>(key)}); }
void Driver::Release(Key key) { input::Post({Kind::KeyUp, static_cast<int>(key)}); }

// A drag over 0 frames makes no moves, but still has one frame for the press and one for the
// release.
void Driver::Tap(Vector2 at) { Drag(at, at, 0); }

void Driver::Drag(Vector2 from, Vector2 to, int frames) {
  Press(from);
  // The press gets a frame of its own, so the game sees the finger at its starting point before it
  // moves. The whole drag takes the given frames plus two.
  RunFrames(1);
  Slide(*this, from, to, frames);
  Release(to);
  RunFrames(1);
}

void Driver::Pinch(Vector2 center, float from, float to, int frames) {
  const auto positionOf = [&](int finger, float distance) {
    // Each finger is half the distance from the center, finger 0 to the left and finger 1 to the
    // right.
    return center + Vector2(finger == 0 ? -0.5f : 0.5f, 0) * distance;
  };
  // Both fingers are posted before a frame runs, so they go down together.
  for (const int finger : {0, 1}) Press(positionOf(finger, from), finger);
  RunFrames(1);
  for (int i = 1; i <= frames; ++i) {
    const float distance = std::lerp(from, to, static_cast<float>(i) / static_cast<float>(frames));
    for (const int finger : {0, 1}) Move(positionOf(finger, distance), finger);
    RunFrames(1);
  }
  for (const int finger : {0, 1}) Release(positionOf(finger, to), finger);
  RunFrames(1);
}

void Driver::TurnWheel(float notches, Vector2 at) {
  // The wheel event carries no position, so the mouse has to be moved there first.
  input::Post({Kind::Hover, 0, at});
  input::Post({.kind = Kind::Wheel, .amount = notches});
  RunFrames(1);
}

void Driver::Hover(Vector2 at) {
  input::Post({Kind::Hover, 0, at});
  RunFrames(1);
}

void Driver::Tap(Key key) {
  Hold(key);
  // Gives the key a frame in which it is down before it is released.
  RunFrames(1);
  Release(key);
  RunFrames(1);
}

void Driver::Type(std::string text) {
  input::Post({.kind = Kind::Text, .text = std::move(text)});
  RunFrames(1);
}

void Driver::Resize(int width, int height) {
  // Keeps both sides at 1 pixel or more, whatever a script asks for.
  screen::SetSize(std::max(width, 1), std::max(height, 1));
  RunFrames(1);
}

bool Driver::SavePicture(const std::string& file) { return render::SavePicture(file); }

void Driver::SaveStatistics(const std::string& file) {
  // Has to precede RunFrames, because it applies to the next frame, whose statistics are then
  // written.
  render::DrawNextFrameToScreen();
  RunFrames(1);
  std::ofstream(file) << render::LastStatistics().ToText();
}

// Plays lines that a developer types. The game stands still while it waits for input, and failures do not end the
// script.
static bool PlayTyped(ScriptPlayer& player) {
  // Replaces the default of 120 seconds, since someone waits at the keyboard. Typing within can
  // still change it.
  player.timeout = std::chrono::seconds(15);
  int number = 0;
  // The loop ends when the input does or the game quits, and neither counts as a failure.
  for (std::string text; !platform::IsQuitting() && std::getline(std::cin, text);) {
    Step step{++number};
    const std::string error = ReadStep(text, step);
    if (!error.empty()) log::Error("{}", error);
    if (error.empty() && PlayAndLog(player, step, "line")) log::Info("played {}", text);
  }
  return true;
}

std::function<std::string(std::string_view line)> Driver::MakeLinePlayer() const {
  // A std::function must be copyable and a ScriptPlayer, with its mutex, is not, so copies share
  // one player. It records the log from this moment on and keeps its timeout and finger position
  // between lines.
  return [player = std::make_shared<ScriptPlayer>(*this)](std::string_view text) {
    Step step{0};
    const std::string error = ReadStep(text, step);
    return error.empty() ? PlayStep(*player, step) : error;
  };
}

bool Driver::Play(const std::string& scriptFile) {
  // Recording of the log starts here, so lines logged before the script cannot satisfy its waits.
  ScriptPlayer player(*this);
  return scriptFile == "-" ? PlayTyped(player) : PlayFile(player, scriptFile);
}

std::string Driver::Help() {
  std::string help = "A script consists of lines like these. Points are in pixels from the bottom left corner.\n\n";
  for (const Command& command : kCommands) {
    std::string usage(command.name);
    // Either part may be empty and then leaves no gap: drag becomes "drag X Y TO_X TO_Y FRAMES",
    // and lift stays "lift".
    for (const std::string_view part : {command.numbers, command.text}) {
      if (!part.empty()) usage.append(" ").append(part);
    }
    // The usage is padded to 32 columns so that the explanations line up. A longer one would not
    // be cut off.
    help += fmt::format("  {:<32}{}\n", usage, command.help);
  }
  return help;
}

}  // namespace engine
