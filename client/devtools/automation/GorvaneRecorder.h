#pragma once

#include <memory>
#include <string>
#include <vector>

#include "client/devtools/automation/GorvaneTest.h"

namespace Vardel::Gorvane {

// While enabled, records the player's input as a script that repeats it.
class GorvaneRecorder : public engine::Component {
 public:
  static GorvaneRecorder* Instance();  // null while the tool is closed

  const std::shared_ptr<GorvaneTest> test = std::make_shared<GorvaneTest>();
  virtual void PruneRedundantCommands(std::vector<GorvaneCommand::Ptr>& commands) const;  // removes pauses at the end

 protected:
  void OnEnable() override;
  void OnDisable() override;

 private:
  void OnUpdate() override;
  void RecordTouches();
  void RecordTypedText();
  void OnCheat(const std::string& text) { Add(GorvaneCommandType::CheatCommand, text); }
  void Add(GorvaneCommandType type, std::string data, engine::Vector2 position = {});
  void Add(const GorvaneCommand::Ptr& command, bool needsPause);

  bool isTouching_ = false;
  engine::Vector2 start_{0};
  GorvaneCommand::Ptr tapCommand_;  // the command to record if the touch turns out to be a tap
};

}  // namespace Vardel::Gorvane
