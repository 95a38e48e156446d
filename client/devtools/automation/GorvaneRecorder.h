#pragma once

#include <array>
#include <memory>
#include <string>

#include "client/devtools/automation/GorvaneTest.h"

namespace Vardel::Gorvane {

// Writes down what the player does, as a script that does the same.
class GorvaneRecorder : public engine::Component {
 public:
  static GorvaneRecorder* Instance();  // null while nobody records
  static void OpenOrClose();

  const std::shared_ptr<GorvaneTest> test = std::make_shared<GorvaneTest>();
  std::string Save(const std::string& name);  // returns the file, or nothing where that did not work
  static void PruneRedundantCommands(std::vector<GorvaneCommand::Ptr>& commands);  // nobody waits for nothing

 protected:
  void OnEnable() override;
  void OnDisable() override;

 private:
  void OnUpdate() override;
  void HearTouch();
  void HearLetters();
  void HearCheat(const std::string& text) {
    if (isRecording_) Add(GorvaneCommandType::CheatCommand, text);
  }
  void Add(GorvaneCommandType type, std::string data, engine::Vector2 place = {});
  void Add(const GorvaneCommand::Ptr& command, bool needsPause);
  void Draw();

  bool isRecording_ = true, isTouching_ = false;
  engine::Vector2 start_{0};
  GorvaneCommand::Ptr tapped_;  // what a tap there would be
  std::array<char, 64> name_{"recorded"}, cheat_{};
};

}  // namespace Vardel::Gorvane
