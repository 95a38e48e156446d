#pragma once

namespace WylApp {

class StartupSequencer;

// All fragments of the start. What each waits for is told by itself.
struct StartupFragmentRegistry {
  static void AddFragmentsForExecution(StartupSequencer& cogStartSeq);
};

}  // namespace WylApp
