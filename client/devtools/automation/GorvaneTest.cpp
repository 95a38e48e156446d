/*
 * Records the steps of a test and converts tests to and from text scripts. FromScript turns each
 * line into stored command data, and the first use of Commands creates the playable commands from
 * it. From then on recording, removal and ToScript work on these commands and leave the stored
 * data as it was.
 */
#include "client/devtools/automation/GorvaneTest.h"

#include <fmt/format.h>

#include <algorithm>

#include "engine/core/Log.h"
#include "engine/core/SetIfChanged.h"
#include "engine/core/Text.h"
#include "engine/core/Time.h"

namespace Vardel::Gorvane {
namespace {

using Type = GorvaneCommandType;

struct Verb {
  std::string_view name;
  Type type;
  std::string GorvaneCommandData::*field;  // receives the rest of the line; null if the rest is a point
};

// ReadLine compares the whole first word with these names. "touch" and "tap" give the same command
// type, but the first names its target and the second gives a point.
constexpr Verb kVerbs[] = {
    {"choose", Type::ClickTextElement, &GorvaneCommandData::_targetText},
    {"see", Type::AwaitSceneObjectActive, &GorvaneCommandData::_targetText},
    {"gone", Type::AwaitSceneObjectInactive, &GorvaneCommandData::_targetText},
    {"rest", Type::AwaitSceneObjectStationary, &GorvaneCommandData::_originalTargetName},
    {"touch", Type::ClickElement, &GorvaneCommandData::_originalTargetName},
    {"type", Type::PopulateInputField, &GorvaneCommandData::_commandData},
    {"cheat", Type::CheatCommand, &GorvaneCommandData::_commandData},
    {"test", Type::ExecuteTest, &GorvaneCommandData::_testNameToExecute},
    {"tap", Type::ClickElement, nullptr},
    {"press", Type::BeginDrag, nullptr},
};

// Lines that begin with none of the verbs are stored unchanged, as custom methods.
GorvaneCommandData ReadLine(std::string_view line) {
  GorvaneCommandData data;
  const std::string_view name = engine::TakeUntil(' ', line);
  line = engine::Trim(line);
  const auto verb = std::ranges::find(kVerbs, name, &Verb::name);
  if (verb == std::end(kVerbs)) {
    data._commandType = Type::CustomMethodCommand;
    // "foo a b" becomes "foo;a b". GorvaneTestRunner::Notify splits the text at the semicolon
    // again.
    data._commandData = fmt::format("{};{}", name, line);
    return data;
  }
  data._commandType = verb->type;
  if (verb->field) {
    data.*verb->field = line;
  } else {
    // "tap 120 45" gives x = 120 and y = 45. A coordinate that is missing or not a number becomes
    // 0.
    data._localPositionX = static_cast<float>(engine::TextToNumber(engine::TakeUntil(' ', line)).value_or(0));
    data._localPositionY = static_cast<float>(engine::TextToNumber(engine::TakeUntil(' ', line)).value_or(0));
  }
  return data;
}

}  // namespace

std::vector<GorvaneCommand::Ptr>& GorvaneTest::Commands() {
  if (!_areInstantiated) InstantiateCommands();
  return _commands;
}

void GorvaneTest::InstantiateCommands() {
  // Set even if no command results, so that Commands does not repeat the work and the warnings on
  // each call.
  _areInstantiated = true;
  // A direct call also drops steps recorded since the last one, because they exist only in this
  // list.
  _commands.clear();
  for (const GorvaneCommandData& stored : _serializedCommands) {
    if (const GorvaneCommand::Ptr command = GorvaneCommand::Instantiate(stored)) {
      _commands.push_back(command);
    } else {
      engine::log::Warning("{}: skipped a step of an unknown kind", name);
    }
  }
}

void GorvaneTest::AddPause() {
  // The time starts at -1 and AddCommand sets it, so a negative value means that no step has been
  // recorded yet.
  const bool isFirst = _previousCommandTime < 0;
  if (isFirst && !_recordWaits) return;
  GorvaneCommandData wait;
  wait._commandType = Type::Wait;
  // A wait keeps its length in the timeout: 2.5 if the previous step came at 12 seconds and it is
  // now 14.5.
  wait._timeout = isFirst ? 0 : engine::time::Real() - _previousCommandTime;
  // Added directly, because AddCommand would call AddPause again while waits are being recorded,
  // without end.
  Commands().push_back(GorvaneCommand::Instantiate(wait));
}

void GorvaneTest::AddCommand(const GorvaneCommand::Ptr& command, const engine::Camera* camera) {
  if (_recordWaits) AddPause();
  if (camera) command->_cameraName = camera->ObjectName();
  Commands().push_back(command);
  _previousCommandTime = engine::time::Real();
  if (OnCommandRecorded) OnCommandRecorded(*this, *command);
}

void GorvaneTest::AddStep(GorvaneCommandType type) {
  GorvaneCommandData step;
  step._commandType = type;
  step._timeout = 1;
  AddCommand(GorvaneCommand::Instantiate(step));
}

std::string GorvaneTest::ToScript() {
  std::string script;
  float timeout = 0;
  for (const GorvaneCommand::Ptr& command : Commands()) {
    // A timeout is written only when it changes: steps with 5, 5 and 8 get "within 5" before the
    // first and "within 8" before the third. Waits are left out, because their timeout is their
    // length.
    if (command->CommandType() != Type::Wait && engine::SetIfChanged(timeout, command->Timeout())) {
      script += fmt::format("within {:g}\n", timeout);
    }
    const std::string lines =
        command->CommandType() == Type::ExecuteTest ? "test " + command->_testNameToExecute : command->ToScript();
    // One command can give several lines. Each needs its own "try", because FromScript reads every
    // line as a separate step.
    for (const std::string_view line : engine::Split(lines, '\n')) {
      script += fmt::format("{}{}\n", command->_isRequired ? "" : "try ", line);
    }
  }
  return script;
}

GorvaneTest GorvaneTest::FromScript(std::string name, std::string_view script) {
  GorvaneTest test;
  test.name = std::move(name);
  float timeout = 120;
  for (std::string_view line : engine::Split(script, '\n')) {
    line = engine::Trim(line);
    if (line.empty() || line.starts_with('#')) continue;
    if (line.starts_with("within ")) {
      // Applies to all following lines until the next "within". If the number cannot be read, the
      // previous timeout stays.
      timeout = static_cast<float>(engine::TextToNumber(line.substr(7)).value_or(timeout));
      continue;
    }
    const bool isTried = line.starts_with("try ");
    if (isTried) line = engine::Trim(line.substr(4));
    GorvaneCommandData& data = test._serializedCommands.emplace_back(ReadLine(line));
    data._timeout = timeout;
    data._isRequired = !isTried;
  }
  return test;
}

}  // namespace Vardel::Gorvane
