#pragma once

#include <memory>
#include <string>

#include "client/devtools/automation/GorvaneTest.h"

namespace Vardel::Gorvane {

// Writes down what the player does, as a script that does the same, for as long as it is enabled.
class GorvaneRecorder : public engine::Component {
 public:
  static GorvaneRecorder* Instance();  // null while the tool is closed

  const std::shared_ptr<GorvaneTest> test = std::make_shared<GorvaneTest>();
  virtual void PruneRedundantCommands(std::vector<GorvaneCommand::Ptr>& commands) const;  // nobody waits for nothing

 protected:
  void OnEnable() override;
  void OnDisable() override;

 private:
  void OnUpdate() override;
  void HearTouch();
  void HearLetters();
  void HearCheat(const std::string& text) { Add(GorvaneCommandType::CheatCommand, text); }
  void Add(GorvaneCommandType type, std::string data, engine::Vector2 place = {});
  void Add(const GorvaneCommand::Ptr& command, bool needsPause);

  bool isTouching_ = false;
  engine::Vector2 start_{0};
  GorvaneCommand::Ptr tapped_;  // what a tap there would be
};

}  // namespace Vardel::Gorvane
