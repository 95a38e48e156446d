#pragma once

namespace WylApp {

class StartupSequencer;

// Registers all fragments of the startup. Each declares its dependencies itself.
struct StartupFragmentRegistry {
  static void AddFragmentsForExecution(StartupSequencer& cogStartSeq);
};

}  // namespace WylApp
