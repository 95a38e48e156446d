#pragma once

// The challenges that go on now.
struct ChallengeManager {
  static ChallengeManager& Instance() {
    static ChallengeManager instance;
    return instance;
  }
  bool HasNews() const { return false; }  // there are none yet
};
