#pragma once

#include <array>
#include <string>

#include "client/devtools/automation/GorvaneRecorder.h"
#include "engine/gui/DevTool.h"

namespace Vardel::Gorvane {

// The recorder's window: records a test, plays it and saves it.
class GorvaneCommandsPanel : public engine::DevTool {
 public:
  enum class UiMode { RecordMode, PlayMode, DefaultMode, Invalid };

  static void OpenOrClose();
  void SetMode(UiMode mode);
  void Play();                                      // starts in the next frame
  std::string Save(const std::string& name) const;  // returns the path of the file; empty on failure

 private:
  void Draw() override;
  GorvaneRecorder& Recorder() const { return *Owner().Get<GorvaneRecorder>(); }

  UiMode mode_ = UiMode::RecordMode;
  std::array<char, 64> name_{"recorded"}, cheat_{};
};

struct GorvaneButton : engine::Component {  // does nothing, but templates may contain it
  engine::Ref<GorvaneCommandsPanel> _commandsPanel;

  static void describe(auto& type) { Fields<&GorvaneButton::_commandsPanel>(type); }
};

}  // namespace Vardel::Gorvane
