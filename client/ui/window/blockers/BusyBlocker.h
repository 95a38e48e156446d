#pragma once

#include <string>
#include <vector>

#include "client/ui/window/blockers/BlockingMode.h"
#include "client/ui/window/Window.h"

namespace Hux::UI {

// The window that shows why the game is busy. It exists from the start of the game, and opens and closes by itself. One
// of its modes is for flags that block touches, another for the rest; single flags can have modes of their own.
class BusyBlocker : public Window {
 public:
  struct CustomState {
    engine::Ref<BlockingMode> customBlockingMode;
    std::string blockerFlagName;

    static void describe(auto& type) { Fields<&CustomState::customBlockingMode, &CustomState::blockerFlagName>(type); }
  };

  void UpdateBlocker();           // called after each change of the raised flags
  bool AllModesDisabled() const;  // whether all modes are hidden; logs the first one that is not

  void SetupWindow() override;
  void OnIntroTransitionComplete() override;
  bool CoversWindowsBelow() const override;  // false while it blocks invisibly, as for short requests

  static void describe(auto& type) {
    type.field("blockingMode", &BusyBlocker::blockingMode_).ref("BlockingStateRoot");
    type.field("nonBlockingMode", &BusyBlocker::nonBlockingMode_).ref("NonBlockingStateRoot");
    type.field("CustomStates", &BusyBlocker::customStates_);
  }

 private:
  BlockingMode& GetBlockingMode(const BlockerFlag& flag) const;
  const BlockerFlag* ReasonFor(const BlockingMode& mode) const;
  void HandleDisplayStateChange(BlockingMode::DisplayState displayState);
  void CheckScreenState();
  void NotifyStackChange();

  engine::Ref<BlockingMode> blockingMode_, nonBlockingMode_;
  std::vector<CustomState> customStates_;
  std::vector<engine::Ref<BlockingMode>> modes_;  // all modes: the two above, and the modes in customStates_
};

}  // namespace Hux::UI
