#include "engine/app/Driver.h"

#include <algorithm>
#include <array>
#include <fstream>
#include <sstream>

#include "engine/core/Log.h"
#include "engine/core/Screen.h"
#include "engine/core/Text.h"
#include "engine/input/Input.h"
#include "engine/platform/Platform.h"
#include "engine/render/Frame.h"

namespace engine {
namespace {

using Kind = input::Event::Kind;

// One line of a script: its numbers, and what is left.
struct Line {
  std::array<float, 5> number{};
  std::string text;
  int Whole(std::size_t index) const { return static_cast<int>(number[index]); }
  Vector2 Point(std::size_t index) const { return {number[index], number[index + 1]}; }
};

struct Command {
  std::string_view name;
  std::string_view numbers;  // their names
  std::string_view text;     // the name of what is left; empty when nothing may be
  std::string_view help;
  void (*play)(Driver& driver, const Line& line);
};

constexpr Command kCommands[] = {
    {"frames", "COUNT", "", "let that many frames pass", [](Driver& d, const Line& l) { d.Frames(l.Whole(0)); }},
    {"tap", "X Y", "", "touch that point for a moment", [](Driver& d, const Line& l) { d.Tap(l.Point(0)); }},
    {"drag", "X Y TO_X TO_Y FRAMES", "", "move a finger from one point to another",
     [](Driver& d, const Line& l) { d.Drag(l.Point(0), l.Point(2), l.Whole(4)); }},
    {"pinch", "X Y FROM TO FRAMES", "", "change the distance of two fingers about a point",
     [](Driver& d, const Line& l) { d.Pinch(l.Point(0), l.number[2], l.number[3], l.Whole(4)); }},
    {"wheel", "NOTCHES X Y", "", "turn the mouse's wheel",
     [](Driver& d, const Line& l) { d.Wheel(l.number[0], l.Point(1)); }},
    {"hover", "X Y", "", "move the mouse to that point", [](Driver& d, const Line& l) { d.Hover(l.Point(0)); }},
    {"key", "", "NAME", "press a key: A, 7, F1, Up, Return, Escape, LeftShift",
     [](Driver& d, const Line& l) { d.Tap(FindKey(l.text)); }},
    {"type", "", "TEXT", "type a text", [](Driver& d, const Line& l) { d.Type(l.text); }},
    {"size", "WIDTH HEIGHT", "", "give the picture another size",
     [](Driver& d, const Line& l) { d.Resize(l.Whole(0), l.Whole(1)); }},
    {"picture", "", "FILE", "save the last frame as a PNG file", [](Driver& d, const Line& l) { d.Picture(l.text); }},
};

struct Step {
  const Command* command;
  Line line;
};

// Takes the first word off `text`.
std::string_view NextWord(std::string_view& text) {
  text = Trim(text);
  const std::string_view word = text.substr(0, text.find(' '));
  text = Trim(text.substr(word.size()));
  return word;
}

// What is wrong with the line, or nothing.
std::string ReadStep(std::string_view text, Step& step) {
  const std::string_view name = NextWord(text);
  const auto command = std::ranges::find(kCommands, name, &Command::name);
  if (command == std::end(kCommands)) return fmt::format("there is no action {}", name);
  step.command = command;

  std::string_view numbers = command->numbers;
  for (float& number : step.line.number) {
    const std::string_view meant = NextWord(numbers);
    if (meant.empty()) break;
    const auto value = TextToNumber(NextWord(text));
    if (!value || std::abs(*value) > 1e6) return fmt::format("{} needs a number for {}", name, meant);
    number = static_cast<float>(*value);
  }
  if (text.empty() != command->text.empty()) {
    return text.empty() ? fmt::format("{} needs {}", name, command->text)
                        : fmt::format("{} has no use for {}", name, text);
  }
  if (name == "key" && FindKey(text) == Key::None) return fmt::format("there is no key {}", text);
  step.line.text = text;
  return {};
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
  for (int i = 1; i <= frames; ++i) {
    Move(glm::mix(from, to, static_cast<float>(i) / static_cast<float>(frames)));
    Frames(1);
  }
  Release(to);
  Frames(1);
}

void Driver::Pinch(Vector2 center, float from, float to, int frames) {
  const auto finger = [&](int which, float distance) {
    return center + Vector2(which == 0 ? -0.5f : 0.5f, 0) * distance;
  };
  for (const int which : {0, 1}) Press(finger(which, from), which);
  Frames(1);
  for (int i = 1; i <= frames; ++i) {
    const float distance = std::lerp(from, to, static_cast<float>(i) / static_cast<float>(frames));
    for (const int which : {0, 1}) Move(finger(which, distance), which);
    Frames(1);
  }
  for (const int which : {0, 1}) Release(finger(which, to), which);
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

bool Driver::Play(const std::string& scriptFile) {
  std::ifstream script(scriptFile);
  if (!script) {
    log::Error("there is no script {}", scriptFile);
    return false;
  }
  std::vector<Step> steps;
  bool isGood = true;
  int number = 0;
  for (std::string text; std::getline(script, text);) {
    ++number;
    const std::string_view line = Trim(text);
    if (line.empty() || line.starts_with('#')) continue;
    const std::string fault = ReadStep(line, steps.emplace_back());
    if (!fault.empty()) log::Error("{}:{}: {}", scriptFile, number, fault);
    isGood = isGood && fault.empty();
  }
  if (!isGood) return false;
  for (const Step& step : steps) step.command->play(*this, step.line);
  return true;
}

std::string Driver::Help() {
  std::string help = "A script is a text of such lines. Points are pixels from the bottom left corner.\n\n";
  for (const Command& command : kCommands) {
    const std::string usage = fmt::format("{} {}{}", command.name, command.numbers, command.text);
    help += fmt::format("  {:<32}{}\n", usage, command.help);
  }
  return help;
}

}  // namespace engine
