/*
 * Builds and removes the scene object that carries the recorder, the step editor and this window,
 * and switches them between recording, playing and idling. All of them work on the one GorvaneTest
 * that the recorder holds: the editor changes it, Save writes it out as a script, and Play hands
 * it to the driver as a job for later. That job hides the windows, runs the test and returns the
 * panel to its default mode.
 */
#include "client/devtools/automation/GorvaneCommandsPanel.h"

#include <imgui/imgui.h>

#include <algorithm>

#include "client/devtools/automation/GorvaneEditCommandPanel.h"
#include "client/devtools/automation/GorvaneServiceConfig.h"
#include "client/devtools/automation/GorvaneSettings.h"
#include "client/devtools/automation/GorvaneUserFeedback.h"
#include "engine/app/Driver.h"
#include "engine/app/DriverHooks.h"
#include "engine/core/AtomicFile.h"
#include "engine/core/PathInside.h"
#include "engine/gui/DevGui.h"
#include "engine/gui/DevMenu.h"
#include "engine/platform/Directories.h"

using engine::DevGui;

namespace Vardel::Gorvane {

REGISTER_CLASS(GorvaneButton, engine::Component);
namespace {

const engine::DevMenu recorderEntry("Tests/Record", GorvaneCommandsPanel::OpenOrClose);

std::string TestFolder() { return engine::directories::Persistent() + "/Tests"; }

}  // namespace

void GorvaneCommandsPanel::OpenOrClose() {
  // A live recorder means that the tool is open, so this call closes it by destroying the object
  // that holds its components.
  if (const GorvaneRecorder* recorder = GorvaneRecorder::Instance()) return engine::Destroy(&recorder->Owner());
  engine::SceneObject* object = engine::SceneObject::Create("GorvaneRecorder");
  object->KeepAcrossScenes();
  object->Add<GorvaneUserFeedback>();
  // The recorder must be on the object before the panel below is used, because Recorder()
  // dereferences it unchecked.
  object->Add<GorvaneEditCommandPanel>()->Show(GorvaneServiceConfig::RecorderType(*object)->test);
  object->Add<GorvaneCommandsPanel>();
}

// While a test is playing, no window of this tool may cover the game.
void GorvaneCommandsPanel::SetMode(UiMode mode) {
  mode_ = mode;
  // Recording has to stop before a test plays, or the played input would be appended to the very
  // test that is running.
  Recorder().SetEnabled(mode == UiMode::RecordMode);
  Owner().Get<GorvaneEditCommandPanel>()->SetEnabled(mode != UiMode::PlayMode);
}

void GorvaneCommandsPanel::Play() {
  SetMode(UiMode::PlayMode);
  Recorder().test->name = name_.data();
  // The tool may be closed before the job ends, so the panel is held by a reference that is
  // checked later, while the shared pointer keeps the test alive.
  engine::DriverHooks::playNext = [panel = engine::Ref(this), test = Recorder().test](engine::Driver& driver) {
    driver.RunFrames(1);  // lets the windows of this tool disappear
    const auto runner = GorvaneServiceConfig::TestRunnerType(driver, TestFolder());
    runner->secondsBetweenActions = GorvaneSettings::Instance()._minSecondsBetweenActions;
    // A count below 1 still plays once. The first run that returns a message ends the loop: with a
    // count of 3 and a failure in run 2, run 3 never starts.
    for (int run = 0; run < std::max(test->_testRepeatCount, 1) && runner->Play(*test).empty(); ++run) {
    }
    if (panel) panel->SetMode(UiMode::DefaultMode);
  };
}

std::string GorvaneCommandsPanel::Save(const std::string& name) const {
  GorvaneTest& test = *Recorder().test;
  // This trims the live test, not a copy, so the editor loses the trailing pauses too, even if
  // saving fails afterwards.
  Recorder().PruneRedundantCommands(test.Commands());
  const auto file = engine::PathInside(TestFolder(), name + ".txt");
  const auto write = [&] { engine::WriteFile(*file, engine::AsBytes(test.ToScript())); };
  // The order matters: write dereferences file, so it may run only after file is checked. An empty
  // name is refused because it would leave just ".txt".
  if (name.empty() || !file || !engine::Guarded("saving the recorded test", write)) {
    engine::log::Warning("The test cannot be saved as {}", name);
    return {};
  }
  engine::log::Info("The test is saved as {}", file->string());
  return file->string();
}

void GorvaneCommandsPanel::Draw() {
  if (mode_ == UiMode::PlayMode) return;
  GorvaneTest& test = *Recorder().test;
  const DevGui::Panel panel("Record a test", {16, 620});
  // The toggle changes a local copy, so that the mode changes only through SetMode, which also
  // updates the recorder and the editor.
  bool isRecording = mode_ == UiMode::RecordMode;
  if (DevGui::Toggle("Recording", isRecording)) SetMode(isRecording ? UiMode::RecordMode : UiMode::DefaultMode);
  DevGui::Toggle("With all pauses", test._recordWaits);
  ImGui::InputText("Name", name_.data(), name_.size());
  if (DevGui::Button("Save the test")) Save(name_.data());
  if (DevGui::Button("Add the saved one as a step")) {
    test.AddTest();
    // This must match the file name that Save builds: "recorded" becomes "recorded.txt". Adding
    // the step does not save that file.
    test.Commands().back()->_testNameToExecute = name_.data() + std::string(".txt");
  }
  ImGui::InputInt("Times", &test._testRepeatCount);
  if (DevGui::Button("Play the test")) Play();
  ImGui::InputText("Cheat", cheat_.data(), cheat_.size());
  if (DevGui::Button("Do it")) engine::Driver::cheat(cheat_.data());
}

}  // namespace Vardel::Gorvane
