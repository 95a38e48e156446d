#pragma once

namespace WylCombatSim {

// Clients show frames in which cards may be missing that others have played: they are made again when these are heard
// of. So the end of a battle between players is only foreseen at first. It holds once the server has passed it, as no
// earlier card can come behind that news, in the frames that are made from then on.
class ForeseenEnd {
 public:
  static constexpr int kFarthestBack = 3 * 30;  // no more frames are made again

  void ServerHasReached(int frame, int nextToMake) {
    if (first_ >= 0 && reached_ >= first_) return;  // it had passed the end already
    reached_ = frame;
    known_ = nextToMake;
  }
  // To be asked of each frame on the screen.
  bool Holds(int frame, bool isEnd) {
    if (!isEnd) {
      first_ = -1;
    } else if (first_ < 0) {
      first_ = frame;
    }
    return isEnd && ((reached_ >= first_ && frame >= known_) || frame - first_ >= kFarthestBack);
  }

 private:
  int first_ = -1;  // of the frames on the screen that show the end; -1: the last one did not
  int reached_ = -1, known_ = 0;
};

}  // namespace WylCombatSim
