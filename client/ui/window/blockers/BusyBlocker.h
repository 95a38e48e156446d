#pragma once

#include <string>
#include <vector>

#include "client/ui/window/blockers/BlockingMode.h"
#include "client/ui/window/Window.h"

namespace Hux::UI {

// The window that shows why the game is busy. It is there from the start of the game on, and opens and closes by
// itself: one of its looks is for reasons that keep touches from the screens, one for the others, and single flags can
// have looks of their own.
class BusyBlocker : public Window {
 public:
  struct CustomState {
    engine::Ref<BlockingMode> customBlockingMode;
    std::string blockerFlagName;

    static void describe(auto& type) {
      Fields<&CustomState::customBlockingMode, &CustomState::blockerFlagName>(type);
    }
  };

  void UpdateBlocker();  // after each change of the raised flags

  void SetupWindow() override;
  void OnIntroTransitionComplete() override;
  bool CoversWindowsBelow() const override;  // not while it blocks unseen, as it does for short requests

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
  void TellStackChange();

  engine::Ref<BlockingMode> blockingMode_, nonBlockingMode_;
  std::vector<CustomState> customStates_;
  std::vector<engine::Ref<BlockingMode>> modes_;  // all of them
};

}  // namespace Hux::UI
