#pragma once

#include <string>

// What the player can touch while a tutorial step leads them.
struct NUETapBlocker {
  // Whether the player can only touch what the step points at. This is already true while the step's overlay is
  // loading: the second of two quick taps must not reach what is behind it.
  static bool IsBlockingTaps();
  // Whether an open question or explanation interrupts the step. If the step's type contains "NoWindows", any window
  // does.
  static bool IsInterrupted();
  static void ContinueAtStep(const std::string& stepId);  // `stepId` must belong to the current module
  static void RecoverLostButton();                        // called when the button that the step waits for is gone
};
