#include "client/devtools/automation/GorvaneTest.h"

#include <fmt/format.h>

#include "engine/core/Log.h"
#include "engine/core/Text.h"
#include "engine/core/Time.h"

namespace Vardel::Gorvane {
namespace {

using Type = GorvaneCommandType;

// A line that no kind of its own stands for is kept as it is.
GorvaneCommandData ReadLine(std::string_view line) {
  GorvaneCommandData data;
  std::string_view rest = line;
  const std::string_view verb = engine::TakeUntil(' ', rest);
  rest = engine::Trim(rest);
  const auto at = [&](Type type) {
    data._commandType = type;
    std::string_view numbers = rest;
    data._localPositionX = static_cast<float>(engine::TextToNumber(engine::TakeUntil(' ', numbers)).value_or(0));
    data._localPositionY = static_cast<float>(engine::TextToNumber(engine::TakeUntil(' ', numbers)).value_or(0));
  };
  const auto with = [&](Type type, std::string GorvaneCommandData::*field) {
    data._commandType = type;
    data.*field = rest;
  };
  if (verb == "choose") {
    with(Type::ClickTextElement, &GorvaneCommandData::_targetText);
  } else if (verb == "see") {
    with(Type::AwaitSceneObjectActive, &GorvaneCommandData::_targetText);
  } else if (verb == "gone") {
    with(Type::AwaitSceneObjectInactive, &GorvaneCommandData::_targetText);
  } else if (verb == "rest") {
    with(Type::AwaitSceneObjectStationary, &GorvaneCommandData::_originalTargetName);
  } else if (verb == "touch") {
    with(Type::ClickElement, &GorvaneCommandData::_originalTargetName);
  } else if (verb == "type") {
    with(Type::PopulateInputField, &GorvaneCommandData::_commandData);
  } else if (verb == "cheat") {
    with(Type::CheatCommand, &GorvaneCommandData::_commandData);
  } else if (verb == "test") {
    with(Type::ExecuteTest, &GorvaneCommandData::_testNameToExecute);
  } else if (verb == "tap") {
    at(Type::ClickElement);
  } else if (verb == "press") {
    at(Type::BeginDrag);
  } else {
    data._commandType = Type::CustomMethodCommand;
    data._commandData = fmt::format("{};{}", verb, rest);
  }
  return data;
}

}  // namespace

std::vector<GorvaneCommand::Ptr>& GorvaneTest::Commands() {
  if (!_areInstantiated) InstantiateCommands();
  return _commands;
}

void GorvaneTest::InstantiateCommands() {
  _areInstantiated = true;
  _commands.clear();
  for (const GorvaneCommandData& stored : _serializedCommands) {
    if (const GorvaneCommand::Ptr command = GorvaneCommand::Instantiate(stored)) {
      _commands.push_back(command);
    } else {
      engine::log::Warning("{} has a step of no known kind, which is left out", name);
    }
  }
}

void GorvaneTest::AddCommand(const GorvaneCommand::Ptr& command, const engine::Camera* camera) {
  std::vector<GorvaneCommand::Ptr>& commands = Commands();
  const float now = engine::time::Real();
  if (_recordWaits && _previousCommandTime >= 0) {
    GorvaneCommandData wait;
    wait._commandType = Type::Wait;
    wait._timeout = now - _previousCommandTime;
    commands.push_back(GorvaneCommand::Instantiate(wait));
  }
  if (camera) command->_cameraName = camera->ObjectName();
  commands.push_back(command);
  _previousCommandTime = now;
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
  float patience = 0;
  for (const GorvaneCommand::Ptr& command : Commands()) {
    if (command->CommandType() != Type::Wait && std::exchange(patience, command->Timeout()) != command->Timeout()) {
      script += fmt::format("within {:g}\n", patience);
    }
    const std::string lines = command->CommandType() == Type::ExecuteTest ? "test " + command->_testNameToExecute : command->ToScript();
    for (std::string_view rest = lines; !rest.empty();) {
      script += fmt::format("{}{}\n", command->_isRequired ? "" : "try ", engine::TakeUntil('\n', rest));
    }
  }
  return script;
}

GorvaneTest GorvaneTest::FromScript(std::string name, std::string_view script) {
  GorvaneTest test;
  test.name = std::move(name);
  float patience = 120;
  while (!script.empty()) {
    std::string_view line = engine::Trim(engine::TakeUntil('\n', script));
    if (line.empty() || line.starts_with('#')) continue;
    if (line.starts_with("within ")) {
      patience = static_cast<float>(engine::TextToNumber(line.substr(7)).value_or(patience));
      continue;
    }
    const bool isTried = line.starts_with("try ");
    if (isTried) line = engine::Trim(line.substr(4));
    GorvaneCommandData& data = test._serializedCommands.emplace_back(ReadLine(line));
    data._timeout = patience;
    data._isRequired = !isTried;
  }
  return test;
}

}  // namespace Vardel::Gorvane
