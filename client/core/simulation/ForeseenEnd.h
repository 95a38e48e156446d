#pragma once

namespace WylCombatSim {

// A client simulates frames before it has heard of every card that other players have played, and simulates them again
// when such a card arrives late. So the end of a battle between players is only a prediction at first. It is final once
// the server has passed it, since no earlier card can arrive after that, and only in frames that are simulated from
// then on.
class ForeseenEnd {
 public:
  static constexpr int kFarthestBack = 3 * 30;  // maximum number of frames that are simulated again

  void ServerHasReached(int frame, int nextToMake) {
    if (first_ >= 0 && reached_ >= first_) return;  // the server had already passed the end
    reached_ = frame;
    known_ = nextToMake;
  }
  // Must be called for each displayed frame.
  bool Holds(int frame, bool isEnd) {
    if (!isEnd) {
      first_ = -1;
    } else if (first_ < 0) {
      first_ = frame;
    }
    return isEnd && ((reached_ >= first_ && frame >= known_) || frame - first_ >= kFarthestBack);
  }

 private:
  int first_ = -1;  // first displayed frame that shows the end; -1: the latest one does not
  int reached_ = -1, known_ = 0;
};

}  // namespace WylCombatSim
