#include "client/devtools/automation/GorvaneRecorder.h"

#include <imgui/imgui.h>

#include "client/devtools/automation/CustomCommandRegistry.h"
#include "client/devtools/automation/GorvaneEditCommandPanel.h"
#include "client/devtools/automation/TargetFinder.h"
#include "engine/core/NewFile.h"
#include "engine/core/PathInside.h"
#include "engine/gui/DevGui.h"
#include "engine/gui/DevMenu.h"
#include "engine/input/Input.h"
#include "engine/platform/Directories.h"
#include "engine/scene/World.h"

using engine::DevGui;
using engine::Vector2;

namespace Vardel::Gorvane {
namespace {

using Type = GorvaneCommandType;

constexpr float kDrag = 20;  // pixels; less is a tap

const engine::DevMenu recorderEntry("Tests/Record", GorvaneRecorder::OpenOrClose);

}  // namespace

GorvaneRecorder* GorvaneRecorder::Instance() { return engine::World::Instance().FindComponent<GorvaneRecorder>(); }

void GorvaneRecorder::OpenOrClose() {
  if (GorvaneRecorder* open = Instance()) return engine::Destroy(&open->Owner());
  engine::SceneObject* object = engine::SceneObject::Create("GorvaneRecorder");
  object->KeepAcrossScenes();
  auto* panel = object->Add<GorvaneEditCommandPanel>();
  panel->Show(object->Add<GorvaneRecorder>()->test);
}

void GorvaneRecorder::OnEnable() {
  DevGui::OnDraw += {this, &GorvaneRecorder::Draw};
  CustomCommandRegistry::OnExecuted += {this, &GorvaneRecorder::HearCheat};
}
void GorvaneRecorder::OnDisable() {
  DevGui::OnDraw -= {this, &GorvaneRecorder::Draw};
  CustomCommandRegistry::OnExecuted -= {this, &GorvaneRecorder::HearCheat};
}

void GorvaneRecorder::OnUpdate() {
  if (!isRecording_) return;
  HearTouch();
  if (!ImGui::GetIO().WantTextInput) HearLetters();  // or else a tool gets them
  if (engine::input::WentDown(engine::Key::Escape)) Add(Type::CustomMethodCommand, "key;Escape");
}

// The first finger only. What it meets has to be looked for before the touch changes the screen.
void GorvaneRecorder::HearTouch() {
  for (const engine::input::Touch& touch : engine::input::Touches()) {
    if (touch.finger != 0) continue;
    if (touch.phase == engine::input::Touch::Phase::Began) {
      isTouching_ = true;
      start_ = touch.position;
      tapped_ = TargetFinder::CommandAt(start_);
    }
    if (!touch.IsOver() || !std::exchange(isTouching_, false)) continue;
    if (glm::distance(start_, touch.position) < kDrag) {
      Add(tapped_, tapped_->_originalTargetName.empty() && tapped_->_targetText.empty());
    } else {
      Add(Type::BeginDrag, "", start_);
      Add(Type::Drop, "", touch.position);
    }
  }
}

void GorvaneRecorder::HearLetters() {
  for (const char letter : engine::input::TypedText()) {
    std::vector<GorvaneCommand::Ptr>& steps = test->Commands();
    const bool isTyping = !steps.empty() && steps.back()->CommandType() == Type::PopulateInputField;
    if (letter == '\n' || (letter == '\b' && !isTyping)) {
      Add(Type::CustomMethodCommand, letter == '\n' ? "key;Return" : "key;Backspace");
    } else if (letter == '\b') {
      std::string& text = steps.back()->_commandData;
      while (!text.empty() && (text.back() & 0xC0) == 0x80) text.pop_back();
      if (!text.empty()) text.pop_back();
      if (text.empty()) steps.pop_back();
    } else if (isTyping) {
      steps.back()->_commandData += letter;
    } else {
      Add(Type::PopulateInputField, std::string(1, letter));
    }
  }
}

void GorvaneRecorder::Add(Type type, std::string data, Vector2 place) {
  GorvaneCommandData step;
  step._commandType = type;
  step._commandData = std::move(data);
  step._localPositionX = place.x;
  step._localPositionY = place.y;
  Add(GorvaneCommand::Instantiate(step), type == Type::BeginDrag);
}

// Who looks for a text or a name waits for it anyway; a point is there at once, whatever it shows.
void GorvaneRecorder::Add(const GorvaneCommand::Ptr& command, bool needsPause) {
  const bool wasRecordingWaits = std::exchange(test->_recordWaits, test->_recordWaits || needsPause);
  test->AddCommand(command);
  test->_recordWaits = wasRecordingWaits;
  if (auto* panel = Owner().Get<GorvaneEditCommandPanel>()) panel->GoToLast();
}

void GorvaneRecorder::PruneRedundantCommands(std::vector<GorvaneCommand::Ptr>& commands) {
  while (!commands.empty() && commands.back()->CommandType() == Type::Wait) commands.pop_back();
}

std::string GorvaneRecorder::Save(const std::string& name) {
  PruneRedundantCommands(test->Commands());
  const auto file = engine::PathInside(engine::directories::Persistent() + "/Tests", name + ".txt");
  const auto write = [&] { engine::WriteFile(*file, engine::AsBytes(test->ToScript())); };
  if (name.empty() || !file || !engine::Guarded("the recorded test", write)) {
    engine::log::Warning("The test cannot be saved as {}", name);
    return {};
  }
  engine::log::Info("The test is saved as {}", file->string());
  return file->string();
}

void GorvaneRecorder::Draw() {
  const DevGui::Panel panel("Record a test", {16, 620});
  DevGui::Toggle("Recording", isRecording_);
  DevGui::Toggle("With all pauses", test->_recordWaits);
  ImGui::InputText("Name", name_.data(), name_.size());
  if (DevGui::Button("Save the test")) Save(name_.data());
  ImGui::InputText("Cheat", cheat_.data(), cheat_.size());
  if (DevGui::Button("Do it")) CustomCommandRegistry::ExecuteCommand(cheat_.data());
}

}  // namespace Vardel::Gorvane
