#pragma once

#include <cstddef>
#include <cstdint>
#include <string>
#include <string_view>
#include <vector>

#include "client/devtools/automation/GorvaneCommand.h"
#include "engine/render/Camera.h"

namespace Vardel::Gorvane {

// A recorded test: a list of steps. It is saved as a script, which --script and --tests play.
class GorvaneTest {
 public:
  std::string name;
  std::vector<GorvaneCommandData> _serializedCommands;
  bool _recordWaits = false;  // also record the pause before each step

  // ---- Stored, but not used
  bool _preferButtonLabelClicks = true, _preferIndexedCollectionTargeting = false;
  float _minSecondsBetweenClicks = 0.81f;
  std::string _sceneName, _xUnitOutputFilename;
  std::int32_t _testRepeatCount = 1;

  static GorvaneTest Instantiate() { return {}; }
  void SerializeCommands() {}  // does nothing: ToScript reads the commands themselves
  static std::string GetCustomSetting(const std::string& /*key*/) { return {}; }
  std::vector<GorvaneCommand::Ptr>& Commands();  // created from the serialized commands on first use
  void InstantiateCommands();
  void AddCommand(const GorvaneCommand::Ptr& command, const engine::Camera* camera = nullptr);
  // Adds a wait as long as the time since the previous step. Before the first step, adds a wait of length 0 if
  // `_recordWaits`, otherwise nothing.
  void AddPause();
  void AddWait() { AddStep(GorvaneCommandType::Wait); }
  void AddTest() { AddStep(GorvaneCommandType::ExecuteTest); }
  void RemoveCommand(std::size_t index) { Commands().erase(Commands().begin() + static_cast<std::ptrdiff_t>(index)); }
  static inline Hux::Action<GorvaneTest&, GorvaneCommand&> OnCommandRecorded;

  std::string ToScript();
  static GorvaneTest FromScript(std::string name, std::string_view script);

 private:
  void AddStep(GorvaneCommandType type);

  std::vector<GorvaneCommand::Ptr> _commands;
  bool _areInstantiated = false;
  float _previousCommandTime = -1;
};

}  // namespace Vardel::Gorvane
