/*
 * Turns touches, typed characters, the Escape key and executed cheats into commands at the end of
 * the test. A tap is looked up when the finger goes down but added only when it lifts, once the
 * distance has told it from a drag. Typed characters extend the last command while that is a text
 * entry. New commands pass through the last Add, which may put a pause first and moves the editor
 * to the new step.
 */
#include "client/devtools/automation/GorvaneRecorder.h"

#include <imgui/imgui.h>

#include "client/devtools/automation/CustomCommandRegistry.h"
#include "client/devtools/automation/GorvaneEditCommandPanel.h"
#include "client/devtools/automation/GorvaneServiceConfig.h"
#include "client/devtools/automation/Targets.h"
#include "engine/input/Input.h"
#include "engine/scene/World.h"

using engine::Vector2;

namespace Vardel::Gorvane {
namespace {

using Type = GorvaneCommandType;

constexpr float kMinDragPixels = 20;  // a shorter movement is a tap

}  // namespace

GorvaneRecorder* GorvaneRecorder::Instance() { return engine::World::Instance().FindComponent<GorvaneRecorder>(); }

void GorvaneRecorder::OnEnable() { CustomCommandRegistry::OnExecuted += {this, &GorvaneRecorder::OnCheat}; }
void GorvaneRecorder::OnDisable() {
  // This must name the same receiver and method as OnEnable, so that no callback to a disabled or
  // destroyed recorder remains.
  CustomCommandRegistry::OnExecuted -= {this, &GorvaneRecorder::OnCheat};
  // Otherwise a touch cut off here could be completed after enabling, with an outdated start.
  isTouching_ = false;
}

void GorvaneRecorder::OnUpdate() {
  // Touches go first, so a tap on a field precedes text typed in the same frame.
  RecordTouches();
  if (!ImGui::GetIO().WantTextInput) RecordTypedText();  // otherwise a developer tool receives the text
  if (engine::input::WentDown(engine::Key::Escape)) Add(Type::CustomMethodCommand, "key;Escape");
}

// Follows the first finger only. The target must be looked up before the touch changes the screen.
void GorvaneRecorder::RecordTouches() {
  for (const engine::input::Touch& touch : engine::input::Touches()) {
    if (touch.finger != 0) continue;
    if (touch.phase == engine::input::Touch::Phase::Began) {
      const engine::SceneObject* object = TargetFinder::ObjectAt(touch.position);
      // As isTouching_ stays false, the end of an ignored touch is skipped as well.
      if (object && object->GetInParents<GorvaneIgnore>()) continue;
      isTouching_ = true;
      start_ = touch.position;
      tapCommand_ = GorvaneServiceConfig::TargetFinderType()->CommandAt(start_);
    }
    if (!touch.IsOver() || !isTouching_) continue;
    isTouching_ = false;
    // Only the two end points count, so a finger that wanders and returns is a tap. An offset of
    // (12, 16) is exactly 20 pixels and already a drag.
    if (glm::distance(start_, touch.position) < kMinDragPixels) {
      // With neither a name nor a text to wait for, the tap depends on its point and needs a
      // pause.
      Add(tapCommand_, tapCommand_->_originalTargetName.empty() && tapCommand_->_targetText.empty());
    } else {
      Add(Type::BeginDrag, "", start_);
      Add(Type::Drop, "", touch.position);
    }
  }
}

void GorvaneRecorder::RecordTypedText() {
  for (const char character : engine::input::TypedText()) {
    std::vector<GorvaneCommand::Ptr>& steps = test->Commands();
    // Checked anew for each character, since the previous one may have added or removed a step:
    // "a" then "b" becomes one step with "ab".
    const bool isTyping = !steps.empty() && steps.back()->CommandType() == Type::PopulateInputField;
    if (character == '\n' || (character == '\b' && !isTyping)) {
      Add(Type::CustomMethodCommand, character == '\n' ? "key;Return" : "key;Backspace");
    } else if (character == '\b') {
      // Text is UTF-8, so a backspace removes a whole character: for the bytes C3 A9, the loop
      // drops A9 and the pop below drops C3.
      std::string& text = steps.back()->_commandData;
      while (!text.empty() && (text.back() & 0xC0) == 0x80) text.pop_back();
      if (!text.empty()) text.pop_back();
      // An emptied entry is removed, so the next backspace is recorded as a key unless another
      // text entry precedes it.
      if (text.empty()) steps.pop_back();
    } else if (isTyping) {
      steps.back()->_commandData += character;
    } else {
      Add(Type::PopulateInputField, std::string(1, character));
    }
  }
}

void GorvaneRecorder::Add(Type type, std::string data, Vector2 position) {
  GorvaneCommandData step;
  step._commandType = type;
  step._commandData = std::move(data);
  step._localPositionX = position.x;
  step._localPositionY = position.y;
  // Drop asks for no pause, unlike the BeginDrag before it.
  Add(GorvaneCommand::Instantiate(step), type == Type::BeginDrag || type == Type::CustomMethodCommand);
}

// Commands that look for a text or a name wait for it anyway. Taps on a point and keys take effect immediately,
// whatever the screen shows, so they need a pause first.
void GorvaneRecorder::Add(const GorvaneCommand::Ptr& command, bool needsPause) {
  if (needsPause && !test->_recordWaits) test->AddPause();
  test->AddCommand(command);
  if (auto* panel = Owner().Get<GorvaneEditCommandPanel>()) panel->GoToLast();
}

// Pauses between other steps stay. A test made only of pauses ends up empty.
void GorvaneRecorder::PruneRedundantCommands(std::vector<GorvaneCommand::Ptr>& commands) const {
  while (!commands.empty() && commands.back()->CommandType() == Type::Wait) commands.pop_back();
}

}  // namespace Vardel::Gorvane
