#pragma once

#include <memory>
#include <string>

#include "client/devtools/automation/GorvaneTest.h"
#include "engine/gui/DevTool.h"

namespace Vardel::Gorvane {

// Shows the steps of a test one by one, and changes them.
class GorvaneEditCommandPanel : public engine::DevTool {
 public:
  void Show(std::shared_ptr<GorvaneTest> test);
  void Dismiss() { _isVisible = false; }
  bool IsVisible() const { return _isVisible; }

  GorvaneCommand* CurrentCommand() const;  // null if there is none
  void NextCommand() { Go(1); }
  void PreviousCommand() { Go(-1); }
  void GoToLast();
  void DeleteCommand();
  void SetTimeout(const std::string& text);  // ignores text that is not a number
  std::string Label() const;
  bool HasNext() const;
  bool HasPrevious() const { return CurrentCommand() && _currentCommandIndex > 0; }

 private:
  void Go(int steps);
  void Draw() override;
  int Count() const { return _test ? static_cast<int>(_test->Commands().size()) : 0; }

  std::shared_ptr<GorvaneTest> _test;
  int _currentCommandIndex = 0;
  bool _isVisible = false;
};

}  // namespace Vardel::Gorvane
