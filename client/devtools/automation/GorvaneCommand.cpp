/*
 * Implements the steps of automated tests: how they are created from stored data, named in the
 * user interface and played. Instantiate chooses a class by the stored type and copies the data
 * into it. Execute converts the step into lines of script and passes them one by one to the player
 * it is given, so a step does not touch the game itself. Status and progress go to optional
 * callbacks along the way.
 */
#include "client/devtools/automation/GorvaneCommand.h"

#include <fmt/format.h>

#include <algorithm>
#include <cmath>
#include <map>
#include <regex>

#include "engine/core/Find.h"
#include "engine/core/Random.h"
#include "engine/core/SetIfChanged.h"
#include "engine/core/Text.h"
#include "engine/core/Time.h"

namespace Vardel::Gorvane {
namespace {

using Type = GorvaneCommandType;

template <class T>
GorvaneCommand::Ptr Make() {
  return std::make_shared<T>();
}

const std::map<Type, GorvaneCommand::Ptr (*)()>& BuiltInCreators() {
  // A type without an entry, such as PopulateWidgetInputField, can be instantiated only if a
  // custom creator is registered for it.
  static const std::map<Type, GorvaneCommand::Ptr (*)()> creators{
      {Type::AwaitSceneObjectActive, Make<AwaitSceneObjectActiveCommand>},
      {Type::AwaitSceneObjectInactive, Make<AwaitSceneObjectInactiveCommand>},
      {Type::ClickElement, Make<ClickElementCommand>},
      {Type::ClickTextElement, Make<ClickTextElementCommand>},
      {Type::PopulateInputField, Make<PopulateInputFieldCommand>},
      {Type::Wait, Make<WaitCommand>},
      {Type::AwaitSceneObjectStationary, Make<AwaitSceneObjectStationaryCommand>},
      {Type::ExecuteTest, Make<ExecuteTestCommand>},
      {Type::BeginDrag, Make<BeginDragElementCommand>},
      {Type::Drop, Make<DropCommand>},
      {Type::CheatCommand, Make<CheatCommand>},
      {Type::ClickNativeTextElement, Make<ClickNativeTextElementCommand>},
      {Type::ClickNativeCloseOverlay, Make<ClickNativeCloseOverlayCommand>},
      {Type::DragSlider, Make<DragSliderCommand>},
      {Type::CustomSceneObjectCommand, Make<CustomSceneObjectCommand>},
      {Type::CustomMethodCommand, Make<CustomMethodCommand>},
  };
  return creators;
}

std::map<Type, GorvaneCommand::Creator>& CustomCreators() {
  static std::map<Type, GorvaneCommand::Creator> creators;
  return creators;
}

// Indexes below 1 add no text, so the first match is shown without a number.
std::string IndexText(std::int32_t index, const char* text) { return index >= 1 ? text + std::to_string(index) : ""; }

std::string RandomLetters(std::int32_t count) {
  constexpr std::int32_t kMaximum = 10'000;
  std::string letters;
  // A count of 0 or less gives empty text, and the maximum limits what a placeholder in a test can
  // ask for.
  for (std::int32_t i = 0; i < std::min(count, kMaximum); ++i)
    letters += static_cast<char>(engine::random::Range('a', 'z'));
  return letters;
}

}  // namespace

float RoundToTenths(float seconds) {
  // The product is computed in double, because float would round it first: 0.35f is slightly less
  // than 0.35 and gives 0.3, but its float product would be exactly 3.5 and give 0.4.
  return static_cast<float>(std::nearbyint(static_cast<double>(seconds) * 10) / 10);
}

engine::Wait WaitUntilWithTimeout(std::function<bool()> predicate, float maxSeconds) {
  constexpr float kShortest = 0.001f;  // because 0 would mean no timeout
  return engine::Until(std::move(predicate), std::max(maxSeconds, kShortest));
}
engine::Wait WaitForUnscaledSeconds(float seconds) {
  // The end is fixed when the wait is created, not when it is first checked.
  return engine::Until([end = engine::time::Real() + seconds] { return engine::time::Real() >= end; });
}

std::string GorvaneCommand::TargetDisplayName() const {
  const auto withOriginalName = [&](const std::string& what) {
    return _originalTargetName.empty() ? what : what + " (" + _originalTargetName + ")";
  };
  std::string text;
  // The first identifier that is set decides the text, from the most specific to the label. Tags
  // also show the original name: tag "Shop" of "Button" with index 2 reads: Named Tag "Shop"
  // (Button) at collection index 2.
  if (!_targetAutomationId.empty()) {
    text = withOriginalName("Automation Tagged");
  } else if (!_targetNamedTag.empty()) {
    text = withOriginalName("Named Tag \"" + _targetNamedTag + "\"");
  } else if (_targetHierarchyPath.Depth() > 0) {
    text = "Hierarchy Path " + _targetHierarchyPath.ToString();
  } else if (!_targetPath.empty()) {
    text = "Path " + _targetPath;
  } else if (!_targetText.empty()) {
    text = "Element labeled \"" + _targetText + "\"";
  }
  return text + IndexText(_targetIndex, " at collection index ");
}

std::string ClickTextElementCommand::TargetDisplayName() const {
  return "Text \"" + _targetText + "\"" + IndexText(_targetIndex, " index ");
}

std::string CustomMethodCommand::MethodName() const {
  const std::size_t end = _commandData.find(';');
  // The name ends at the first semicolon: "Tap;5" gives "Tap".
  return end == std::string::npos ? "Invoke" : _commandData.substr(0, end);
}

std::string PopulateWidgetInputFieldCommand::GetTextToPopulate() const {
  static const std::regex token("\\{Random:([0-9]+)\\}");
  std::string text = _commandData;
  // Searches the stored text and changes the copy, so the iterator stays valid.
  for (auto at = std::sregex_iterator(_commandData.begin(), _commandData.end(), token); at != std::sregex_iterator();
       ++at) {
    const auto count = engine::TextToInteger<std::int32_t>((*at)[1].str());
    // Replaces equal placeholders together, so they get the same letters. When the loop reaches
    // the next equal one, nothing is left to replace. A count too large for 32 bits leaves its
    // placeholder as it is.
    if (count) engine::ReplaceAll(text, at->str(), RandomLetters(*count));
  }
  return text;
}

std::string PopulateWidgetInputFieldCommand::GetRandomCharString() {
  const std::string letter = RandomLetters(1);
  return engine::random::Value() < 0.5f ? engine::ToUpper(letter) : letter;
}

// ---- Playback

std::string GorvaneCommand::ToScript() const {
  const std::string point = fmt::format("{:.0f} {:.0f}", _localPositionX, _localPositionY);
  const std::string& name = _originalTargetName;
  // The stored type, not the class, selects the line. Some steps give two lines, separated by a
  // line break.
  switch (_commandType) {
    case Type::AwaitSceneObjectActive: return "see " + _targetText;
    case Type::AwaitSceneObjectInactive: return "gone " + (_targetText.empty() ? name : _targetText);
    case Type::AwaitSceneObjectStationary: return "rest " + name;
    case Type::ClickElement:
    // A name is preferred to the recorded point, since it still works after the object has moved.
    case Type::ClickWidget: return name.empty() ? "tap " + point : "touch " + name;
    case Type::ClickTextElement:
    case Type::ClickTextWidget:
    case Type::ClickNativeTextElement: return "choose " + _targetText;
    case Type::PopulateInputField: return "type " + _commandData;
    case Type::PopulateWidgetInputField:
      // The cast requires that a creator for this type returns a PopulateWidgetInputFieldCommand.
      // Random placeholders are filled anew on each call, so two calls can give different scripts.
      return "type " + static_cast<const PopulateWidgetInputFieldCommand*>(this)->GetTextToPopulate();
    // Seconds become frames at 60 per second, and at least one: 0.5 gives 30, and 0 gives 1.
    case Type::Wait: return fmt::format("frames {:.0f}", std::max(1.0f, _timeout * 60));
    case Type::BeginDrag: return "press " + point;
    case Type::Drop:
    case Type::DragSlider: return "slide " + point + " 20\nlift";
    case Type::CheatCommand: return "cheat " + _commandData;
    case Type::ClickNativeCloseOverlay: return "key Escape";
    case Type::CustomSceneObjectCommand:
    case Type::CustomMethodCommand: {
      std::string line = _commandData;
      // Only the first semicolon separates the method from its argument: "key;Escape" becomes "key
      // Escape", and later ones stay.
      if (const std::size_t end = line.find(';'); end != std::string::npos) line[end] = ' ';
      return line;
    }
    // A script ignores this line as a comment, but Execute recognizes the # and reports that the
    // step cannot be played.
    default: return "# " + CommandName() + " " + TargetDisplayName();
  }
}

std::string GorvaneCommand::Execute(const PlayLine& playLine) {
  PrepareToExecute();
  SetStatus(GorvaneCommandStatus::Running);
  // Kept in a variable, because the lines below are views into it, and converted just once, so
  // that random text stays the same for the whole step.
  const std::string script = ToScript();
  // Each step sets its own limit in whole seconds, at least one: 12.3 gives 12, and 0.2 gives 1.
  std::string error = playLine(fmt::format("within {:.0f}", std::max(1.0f, _timeout)));
  for (const std::string_view line : engine::Split(script, '\n')) {
    // The first error ends the step, and its remaining lines are not played.
    if (!error.empty()) break;
    error = line.starts_with('#') ? fmt::format("\"{}\" cannot be played", CommandName()) : playLine(line);
  }
  TimeOfLastClick = engine::time::Real();
  // Comes before the status, so that a listener told of a failure can already read its message.
  // After a success, the empty text clears the old message.
  SetProgressMessage(error, nullptr);
  SetStatus(error.empty() ? GorvaneCommandStatus::Success : GorvaneCommandStatus::Failure);
  return error;
}

void GorvaneCommand::SetLocalPosition(const engine::Vector3& position) {
  _localPositionX = position.x;
  _localPositionY = position.y;
  _localPositionZ = position.z;
}

void GorvaneCommand::SetStatus(GorvaneCommandStatus status) {
  // Setting the same status again is silent. Progress below is reported each time, even if the
  // message is the same.
  if (engine::SetIfChanged(_status, status) && OnStatusChanged) OnStatusChanged(*this, status);
}

void GorvaneCommand::SetProgressMessage(const std::string& message, engine::SceneObject* target) {
  _progressMessage = message;
  if (OnProgressChanged) OnProgressChanged(message, target);
}

void GorvaneCommand::PrepareToExecute() { _startRunTime = engine::time::Real(); }
float GorvaneCommand::ElapsedRunDuration() const { return engine::time::Real() - _startRunTime; }

// ---- Creation

void GorvaneCommand::Clone(const GorvaneCommandData& from, GorvaneCommand& to) {
  // Copies only the stored part, so the target keeps its class and whatever it holds beyond the
  // data. The timeout is then set again through its setter, which rounds it: 2.25 becomes 2.2.
  static_cast<GorvaneCommandData&>(to) = from;
  to.SetTimeout(from._timeout);
}

GorvaneCommand::Ptr GorvaneCommand::Instantiate(const GorvaneCommandData& stored) {
  const Creator* custom = engine::FindByKey(CustomCreators(), stored._commandType);
  const auto builtIn = engine::FindByKey(BuiltInCreators(), stored._commandType);
  // A custom creator goes first but may decline by returning null, which leaves the step to the
  // built-in class.
  Ptr command = custom ? (*custom)() : nullptr;
  if (!command && builtIn) command = builtIn();
  // For a type that nobody creates, the result is null, and callers must be ready for it.
  if (command) Clone(stored, *command);
  return command;
}

void GorvaneCommand::RegisterCustomCommandCreator(GorvaneCommandType type, Creator creator) {
  // Replaces an earlier creator of the type. There is no removal, but a creator that returns null
  // has the same effect.
  CustomCreators()[type] = std::move(creator);
}

}  // namespace Vardel::Gorvane
