#include "engine/app/Driver.h"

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
  std::array<float, 5> numbers{};
  std::string text;
  int Integer(std::size_t index) const { return static_cast<int>(numbers[index]); }
  Vector2 Point(std::size_t index) const { return {numbers[index], numbers[index + 1]}; }
};

// Thrown when a step fails; ends the script.
struct ScriptFault : std::runtime_error {
  using std::runtime_error::runtime_error;
};

void Slide(Driver& driver, Vector2 from, Vector2 to, int frames) {
  for (int i = 1; i <= frames; ++i) {
    driver.Move(glm::mix(from, to, static_cast<float>(i) / static_cast<float>(frames)));
    driver.Frames(1);
  }
}

// A driver that records the log from the start of the script, so that a step can also wait for a line that was already
// logged.
class ScriptPlayer : public Driver {
 public:
  explicit ScriptPlayer(const Driver& driver) : Driver(driver) {}

  std::chrono::seconds longestWait{120};

  // One finger that stays down for several actions.
  void PutDown(Vector2 at) {
    Press(at);
    Frames(1);
    fingerPosition_ = at;
  }
  void SlideTo(Vector2 to, int frames) {
    Slide(*this, fingerPosition_, to, frames);
    fingerPosition_ = to;
  }
  void Lift() {
    Release(fingerPosition_);
    Frames(1);
  }

  // Pauses the game for that long, as if its window were minimized.
  void Leave(float seconds) {
    Window::NotifyPause(true);
    const auto end = Clock::now() + std::chrono::duration<float>(seconds);
    while (Clock::now() < end && !platform::IsQuitting()) std::this_thread::sleep_for(kFrameDuration);
    Window::NotifyPause(false);
  }

  void UntilLogged(const std::string& text) {
    Await("the log said: " + text, [&](Clock::time_point nextFrame) { return IsLogged(text, nextFrame); });
  }
  void UntilSeen(const std::string& text) {
    Await("the screen said: " + text,
          [&](Clock::time_point nextFrame) { return Find(text, false, nextFrame).has_value(); });
  }
  void UntilGone(const std::string& text) {
    Await(text + " had gone", [&](Clock::time_point nextFrame) {
      return !Find(text, false, nextFrame) && !(findTarget && findTarget(text));
    });
  }
  void Touch(Vector2 at) {
    if (DriverHooks::beforeTouch) DriverHooks::beforeTouch(*this, at);
    lastTouch_ = at;
    Tap(at);
  }
  void TouchAgain() { Touch(lastTouch_); }
  // Drags the target onto the player's half of the battlefield, near the middle of the screen.
  void Carry(const std::string& name) { Drag(Reach(name), ScreenSize() * 0.45f, 24); }
  // Waits until a touch can reach the target, and returns its position. If an object of the scene is off screen or
  // covered by a widget, drags the view to bring it to the middle.
  Vector2 Reach(const std::string& name) {
    std::optional<Vector2> lastPosition, position;
    Await("a touch could reach " + name, [&](Clock::time_point nextFrame) {
      std::this_thread::sleep_until(nextFrame);
      const auto target = findTarget ? findTarget(name) : std::nullopt;
      lastPosition = position;
      position = target && target->isFree ? std::optional(target->at) : std::nullopt;
      if (target && !target->isFree && !target->isWidget) BringToCenter(target->at);
      return position && lastPosition && glm::distance(*lastPosition, *position) < kStill;
    });
    return *position;
  }
  // Waits until the text has stopped moving, then touches it.
  void Choose(const std::string& text) {
    std::optional<Vector2> lastPosition, position;
    Await("the screen said: " + text, [&](Clock::time_point nextFrame) {
      lastPosition = position;
      position = Find(text, true, nextFrame);
      return position && lastPosition == position;
    });
    Touch(*position);
  }

 private:
  using Clock = std::chrono::steady_clock;
  static constexpr float kStill = 2;  // pixels per frame; slower targets count as still, because armies keep walking

  static Vector2 ScreenSize() { return {screen::Width(), screen::Height()}; }
  void BringToCenter(Vector2 at) {
    const Vector2 size = ScreenSize();
    const Vector2 from = size * Vector2(0.5f, 0.67f);
    Drag(from, glm::clamp(from + size / 2.0f - at, size * 0.25f, size * 0.75f), 20);
  }

  // Runs frames until `condition` returns true: at normal speed, because what it waits for takes real time. `condition`
  // may block until `nextFrame`, when the next frame is due. `event` completes the error message "timed out before".
  void Await(const std::string& event, const std::function<bool(Clock::time_point nextFrame)>& condition) {
    const Clock::time_point end = Clock::now() + longestWait;
    // A slow machine gets more time, so that it can run as many frames as a fast one.
    auto guaranteedFrames = longestWait.count() * 60;
    for (Clock::time_point nextFrame = Clock::now(); !condition(nextFrame); nextFrame = Clock::now() + kFrameDuration) {
      if (platform::IsQuitting()) throw ScriptFault("the game ended before " + event);
      if (--guaranteedFrames < 0 && Clock::now() > end) {
        throw ScriptFault(fmt::format("timed out after {} seconds, before {}", longestWait.count(), event));
      }
      Frames(1);
    }
  }

  static std::optional<Vector2> Find(const std::string& text, bool isTouchable, Clock::time_point nextFrame) {
    std::this_thread::sleep_until(nextFrame);
    const auto inTools = DevGui::FindText(text, isTouchable);
    return inTools || !findText ? inTools : findText(text, isTouchable);
  }

  static constexpr std::chrono::milliseconds kFrameDuration{16};

  // Whether a recorded line contains the text. Waits for more lines until `end`, and drops those up to the match.
  bool IsLogged(const std::string& text, Clock::time_point end) {
    std::unique_lock lock(mutex_);
    return wake_.wait_until(lock, end, [&] {
      bool isFound = false;
      for (; !isFound && !lines_.empty(); lines_.pop_front()) isFound = lines_.front().find(text) != std::string::npos;
      return isFound;
    });
  }

  Vector2 fingerPosition_{0}, lastTouch_{0};

  std::mutex mutex_;  // guards the lines
  std::condition_variable wake_;
  std::deque<std::string> lines_;
  const log::Subscription listening_ = log::Listen([this](const log::Line& line) {
    {
      std::lock_guard lock(mutex_);
      lines_.push_back(line.text);
    }
    wake_.notify_one();
  });
};

struct Command {
  std::string_view name;
  std::string_view numbers;  // names of the numbers, separated by spaces
  std::string_view text;     // name of the text after the numbers; empty: none allowed
  std::string_view help;
  void (*play)(ScriptPlayer& player, const Arguments& args);
};

void Try(ScriptPlayer& player, const std::string& action);
bool PlayFile(ScriptPlayer& player, const std::string& scriptFile);

constexpr Command kCommands[] = {
    {"frames", "COUNT", "", "wait for that many frames",
     [](ScriptPlayer& p, const Arguments& args) { p.Frames(args.Integer(0)); }},
    {"tap", "X Y", "", "tap a point", [](ScriptPlayer& p, const Arguments& args) { p.Touch(args.Point(0)); }},
    {"drag", "X Y TO_X TO_Y FRAMES", "", "drag from one point to another",
     [](ScriptPlayer& p, const Arguments& args) { p.Drag(args.Point(0), args.Point(2), args.Integer(4)); }},
    {"press", "X Y", "", "put a finger down and keep it there",
     [](ScriptPlayer& p, const Arguments& args) { p.PutDown(args.Point(0)); }},
    {"slide", "X Y FRAMES", "", "move that finger",
     [](ScriptPlayer& p, const Arguments& args) { p.SlideTo(args.Point(0), args.Integer(2)); }},
    {"lift", "", "", "lift that finger", [](ScriptPlayer& p, const Arguments&) { p.Lift(); }},
    {"pinch", "X Y FROM TO FRAMES", "", "change the distance between two fingers around a point",
     [](ScriptPlayer& p, const Arguments& args) {
       p.Pinch(args.Point(0), args.numbers[2], args.numbers[3], args.Integer(4));
     }},
    {"wheel", "NOTCHES X Y", "", "turn the mouse wheel",
     [](ScriptPlayer& p, const Arguments& args) { p.Wheel(args.numbers[0], args.Point(1)); }},
    {"hover", "X Y", "", "move the mouse to that point",
     [](ScriptPlayer& p, const Arguments& args) { p.Hover(args.Point(0)); }},
    {"key", "", "NAME", "press a key: A, 7, F1, Up, Return, Escape, LeftShift",
     [](ScriptPlayer& p, const Arguments& args) { p.Tap(FindKey(args.text)); }},
    {"type", "", "TEXT", "type text", [](ScriptPlayer& p, const Arguments& args) { p.Type(args.text); }},
    {"until", "", "TEXT", "wait until the log contains the text; fail after two minutes",
     [](ScriptPlayer& p, const Arguments& args) { p.UntilLogged(args.text); }},
    {"see", "", "TEXT", "wait until a label on the screen has exactly that text; fail after two minutes",
     [](ScriptPlayer& p, const Arguments& args) { p.UntilSeen(args.text); }},
    {"gone", "", "TEXT", "wait until no label has that text, and nothing on the screen has that name",
     [](ScriptPlayer& p, const Arguments& args) { p.UntilGone(args.text); }},
    {"choose", "", "TEXT", "wait for a label that can be tapped, and tap it",
     [](ScriptPlayer& p, const Arguments& args) { p.Choose(args.text); }},
    {"touch", "", "NAME", "wait for the widget, building, camp or army of that name, and tap its center",
     [](ScriptPlayer& p, const Arguments& args) { p.Touch(p.Reach(args.text)); }},
    {"again", "FRAMES", "", "tap the same point again after that many frames, whatever is there by then",
     [](ScriptPlayer& p, const Arguments& args) {
       p.Frames(args.Integer(0));
       p.TouchAgain();
     }},
    {"carry", "", "NAME", "like touch, but drag it onto the player's half of a battlefield",
     [](ScriptPlayer& p, const Arguments& args) { p.Carry(args.text); }},
    {"rest", "", "NAME", "like touch, but only wait until it has stopped moving",
     [](ScriptPlayer& p, const Arguments& args) { p.Reach(args.text); }},
    {"tool", "", "NAME", "open an entry of the developer menu, such as Battle/Deploy anything",
     [](ScriptPlayer&, const Arguments& args) {
       const DevMenu::Open open = FindByKey(DevMenu::All(), args.text);
       if (!DevGui::IsOn()) throw ScriptFault("tools need the switch --developer");
       if (!open) throw ScriptFault("unknown tool " + args.text);
       open();
     }},
    {"cheat", "", "TEXT", "send a developer command, such as grant sc 500; the backend needs --cheats",
     [](ScriptPlayer&, const Arguments& args) {
       if (!Driver::cheat || !Driver::cheat(args.text)) throw ScriptFault("unknown cheat: " + args.text);
     }},
    {"within", "SECONDS", "", "let later actions fail after that time instead of two minutes",
     [](ScriptPlayer& p, const Arguments& args) {
       p.longestWait = std::chrono::seconds(std::max(1, args.Integer(0)));
     }},
    {"try", "", "ACTION", "run an action, and continue if it fails",
     [](ScriptPlayer& p, const Arguments& args) { Try(p, args.text); }},
    {"play", "TIMES", "FILE", "run another script that many times",
     [](ScriptPlayer& p, const Arguments& args) {
       for (int i = 1; i <= args.Integer(0); ++i) {
         if (!PlayFile(p, args.text)) throw ScriptFault(fmt::format("{} failed in round {}", args.text, i));
       }
     }},
    {"names", "", "", "log everything that touch can reach now; any part of a path works as a name",
     [](ScriptPlayer&, const Arguments&) { log::Info("{}", Driver::listTargets ? Driver::listTargets() : ""); }},
    {"away", "SECONDS", "", "leave the game for that long, as if its window were minimized",
     [](ScriptPlayer& p, const Arguments& args) { p.Leave(args.numbers[0]); }},
    {"run", "", "COMMAND", "run a shell command, and fail if it fails",
     [](ScriptPlayer&, const Arguments& args) {
       if (std::system(args.text.c_str()) != 0) throw ScriptFault("the command failed: " + args.text);
     }},
    {"size", "WIDTH HEIGHT", "", "change the size of the picture",
     [](ScriptPlayer& p, const Arguments& args) { p.Resize(args.Integer(0), args.Integer(1)); }},
    {"picture", "", "FILE", "save the last frame as a PNG file",
     [](ScriptPlayer& p, const Arguments& args) {
       if (!p.Picture(args.text)) throw ScriptFault("the picture could not be saved");
     }},
    {"counts", "", "FILE", "save the cost of the next frame: draw calls, triangles, pixels",
     [](ScriptPlayer& p, const Arguments& args) { p.Counts(args.text); }},
};

struct Step {
  int lineNumber;
  const Command* command = nullptr;
  Arguments arguments = {};
};

// Removes the first word from `text` and returns it.
std::string_view NextWord(std::string_view& text) {
  text = Trim(text);
  const std::string_view word = text.substr(0, text.find(' '));
  text = Trim(text.substr(word.size()));
  return word;
}

// Parses a line into `step`. Returns an error message, or an empty string.
std::string ReadStep(std::string_view text, Step& step) {
  const std::string_view name = NextWord(text);
  const Command* command = Find(kCommands, name, &Command::name);
  if (!command) return fmt::format("unknown action {}", name);
  step.command = command;

  std::string_view numberNames = command->numbers;
  for (float& number : step.arguments.numbers) {
    const std::string_view numberName = NextWord(numberNames);
    if (numberName.empty()) break;
    const auto value = TextToNumber(NextWord(text));
    if (!value || std::abs(*value) > 1e6) return fmt::format("{} needs a number for {}", name, numberName);
    number = static_cast<float>(*value);
  }
  if (text.empty() != command->text.empty()) {
    return text.empty() ? fmt::format("{} needs {}", name, command->text)
                        : fmt::format("{} takes no such argument: {}", name, text);
  }
  if (name == "key" && FindKey(text) == Key::None) return fmt::format("unknown key {}", text);
  step.arguments.text = text;
  return {};
}

// Plays the step. Returns an error message, or an empty string.
std::string PlayStep(ScriptPlayer& player, const Step& step) {
  try {
    step.command->play(player, step.arguments);
    return {};
  } catch (const std::exception& fault) {  // a ScriptFault, or what a hook throws
    return fault.what();
  }
}

void Try(ScriptPlayer& player, const std::string& action) {
  Step step{0};
  if (const std::string fault = ReadStep(action, step); !fault.empty()) throw ScriptFault(fault);
  if (const std::string fault = PlayStep(player, step); !fault.empty()) log::Info("The step has failed: {}", fault);
}

// Plays the step. Logs an error message and returns false if it fails.
bool PlayAndLog(ScriptPlayer& player, const Step& step, const std::string& scriptFile) {
  const std::string fault = PlayStep(player, step);
  if (!fault.empty()) log::Error("{}:{}: {}", scriptFile, step.lineNumber, fault);
  return fault.empty();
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
    const std::string fault = ReadStep(line, steps.emplace_back(Step{number}));
    if (!fault.empty()) log::Error("{}:{}: {}", scriptFile, number, fault);
    isValid = isValid && fault.empty();
  }
  return isValid && std::ranges::all_of(steps, [&](const Step& step) { return PlayAndLog(player, step, scriptFile); });
}

}  // namespace

void Driver::Frames(int count) {
  for (int i = 0; i < count && !platform::IsQuitting(); ++i) app_.RunFrame();
}

bool Driver::Until(const std::function<bool()>& condition, int mostFrames) {
  for (int i = 0; i < mostFrames && !condition(); ++i) Frames(1);
  return condition();
}

void Driver::Press(Vector2 at, int finger) { input::Post({Kind::TouchDown, finger, at}); }
void Driver::Move(Vector2 to, int finger) { input::Post({Kind::TouchMove, finger, to}); }
void Driver::Release(Vector2 at, int finger) { input::Post({Kind::TouchUp, finger, at}); }
void Driver::Hold(Key key) { input::Post({Kind::KeyDown, static_cast<int>(key)}); }
void Driver::Release(Key key) { input::Post({Kind::KeyUp, static_cast<int>(key)}); }

void Driver::Tap(Vector2 at) { Drag(at, at, 0); }

void Driver::Drag(Vector2 from, Vector2 to, int frames) {
  Press(from);
  Frames(1);
  Slide(*this, from, to, frames);
  Release(to);
  Frames(1);
}

void Driver::Pinch(Vector2 center, float from, float to, int frames) {
  const auto positionOf = [&](int finger, float distance) {
    return center + Vector2(finger == 0 ? -0.5f : 0.5f, 0) * distance;
  };
  for (const int finger : {0, 1}) Press(positionOf(finger, from), finger);
  Frames(1);
  for (int i = 1; i <= frames; ++i) {
    const float distance = std::lerp(from, to, static_cast<float>(i) / static_cast<float>(frames));
    for (const int finger : {0, 1}) Move(positionOf(finger, distance), finger);
    Frames(1);
  }
  for (const int finger : {0, 1}) Release(positionOf(finger, to), finger);
  Frames(1);
}

void Driver::Wheel(float notches, Vector2 at) {
  input::Post({Kind::Hover, 0, at});
  input::Post({.kind = Kind::Wheel, .amount = notches});
  Frames(1);
}

void Driver::Hover(Vector2 at) {
  input::Post({Kind::Hover, 0, at});
  Frames(1);
}

void Driver::Tap(Key key) {
  Hold(key);
  Frames(1);
  Release(key);
  Frames(1);
}

void Driver::Type(std::string text) {
  input::Post({.kind = Kind::Text, .text = std::move(text)});
  Frames(1);
}

void Driver::Resize(int width, int height) {
  screen::SetSize(std::max(width, 1), std::max(height, 1));
  Frames(1);
}

bool Driver::Picture(const std::string& file) { return render::SavePicture(file); }

void Driver::Counts(const std::string& file) {
  render::ReadScreenNext();
  Frames(1);
  std::ofstream(file) << render::LastCounts().ToText();
}

// Plays lines that a developer types. The game stands still while it waits for input, and failures do not end the
// script.
static bool PlayTyped(ScriptPlayer& player) {
  player.longestWait = std::chrono::seconds(15);
  int number = 0;
  for (std::string text; !platform::IsQuitting() && std::getline(std::cin, text);) {
    Step step{++number};
    const std::string fault = ReadStep(text, step);
    if (!fault.empty()) log::Error("{}", fault);
    if (fault.empty() && PlayAndLog(player, step, "line")) log::Info("played {}", text);
  }
  return true;
}

std::function<std::string(std::string_view line)> Driver::Steps() const {
  return [player = std::make_shared<ScriptPlayer>(*this)](std::string_view text) {
    Step step{0};
    const std::string fault = ReadStep(text, step);
    return fault.empty() ? PlayStep(*player, step) : fault;
  };
}

bool Driver::Play(const std::string& scriptFile) {
  ScriptPlayer player(*this);
  return scriptFile == "-" ? PlayTyped(player) : PlayFile(player, scriptFile);
}

std::string Driver::Help() {
  std::string help = "A script consists of lines like these. Points are in pixels from the bottom left corner.\n\n";
  for (const Command& command : kCommands) {
    std::string usage(command.name);
    for (const std::string_view part : {command.numbers, command.text}) {
      if (!part.empty()) usage.append(" ").append(part);
    }
    help += fmt::format("  {:<32}{}\n", usage, command.help);
  }
  return help;
}

}  // namespace engine
