/*
 * Walks through the commands of a shared test and edits them in place, so that a change is visible
 * at once to everyone who holds the test. The position is a plain index, and the list can also
 * change outside this class, so CurrentCommand checks the index on each call and the other methods
 * rely on its null result.
 */
#include "client/devtools/automation/GorvaneEditCommandPanel.h"

#include <imgui/imgui.h>

#include <algorithm>

#include "engine/core/Format.h"
#include "engine/core/Text.h"
#include "engine/gui/DevGui.h"

using engine::DevGui;

namespace Vardel::Gorvane {

void GorvaneEditCommandPanel::Show(std::shared_ptr<GorvaneTest> test) {
  _test = std::move(test);
  _currentCommandIndex = 0;
  // The window becomes visible only here, together with its test, so Draw relies on the caller
  // passing a test that is not null.
  _isVisible = true;
}

GorvaneCommand* GorvaneEditCommandPanel::CurrentCommand() const {
  // Without a test Count() is 0, so no index is valid and _test is not dereferenced.
  const bool isValid = _currentCommandIndex >= 0 && _currentCommandIndex < Count();
  return isValid ? _test->Commands()[_currentCommandIndex].get() : nullptr;
}

bool GorvaneEditCommandPanel::HasNext() const { return CurrentCommand() && _currentCommandIndex < Count() - 1; }

void GorvaneEditCommandPanel::Go(int steps) {
  // The check also protects clamp, whose upper bound would be -1 for an empty list. At index 2 of
  // 3 commands, a step forward stays at 2.
  if (CurrentCommand()) _currentCommandIndex = std::clamp(_currentCommandIndex + steps, 0, Count() - 1);
}
void GorvaneEditCommandPanel::GoToLast() { _currentCommandIndex = std::max(Count() - 1, 0); }

void GorvaneEditCommandPanel::DeleteCommand() {
  if (!CurrentCommand()) return;
  _test->RemoveCommand(static_cast<std::size_t>(_currentCommandIndex));
  // The index stays, so the following command moves into view. Deleting index 2 of 3 selects index
  // 1, and an emptied list gives 0.
  _currentCommandIndex = std::clamp(_currentCommandIndex, 0, std::max(Count() - 1, 0));
}

void GorvaneEditCommandPanel::SetTimeout(const std::string& text) {
  const auto seconds = engine::TextToNumber(text);
  if (GorvaneCommand* command = CurrentCommand(); command && seconds) command->SetTimeout(static_cast<float>(*seconds));
}

std::string GorvaneEditCommandPanel::Label() const {
  const GorvaneCommand* command = CurrentCommand();
  return command ? engine::Format("Command {0} of {1}: {2} {3}", _currentCommandIndex + 1, Count(),
                                  command->CommandName(), command->TargetDisplayName())
                 : std::string();
}

void GorvaneEditCommandPanel::Draw() {
  if (!_isVisible) return;
  const DevGui::Panel panel("Steps", {16, 330});
  if (DevGui::Button("Add a pause")) {
    // The pause is added before the current command is fetched, so the rest of the window already
    // shows the new step in this frame.
    _test->AddWait();
    GoToLast();
  }
  GorvaneCommand* command = CurrentCommand();
  if (!command) return DevGui::Text("There is no step yet");
  DevGui::Text(Label());
  float seconds = command->Timeout();
  if (ImGui::InputFloat("Seconds", &seconds, 1, 10, "%.1f")) command->SetTimeout(seconds);
  DevGui::Toggle("Required", command->_isRequired);
  if (HasPrevious() && DevGui::Button("Previous")) PreviousCommand();
  if (HasNext() && DevGui::Button("Next")) NextCommand();
  // Deleting comes last because it can free the object that command points to.
  if (DevGui::Button("Delete")) DeleteCommand();
}

}  // namespace Vardel::Gorvane
