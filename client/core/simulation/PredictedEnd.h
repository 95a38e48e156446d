#pragma once

namespace WylCombatSim {

// A client simulates frames before it has received every card that other players have played, and simulates them again
// when such a card arrives late. So the end of a battle between players is only a prediction at first. Once the server
// has passed the frame of the end, no earlier card can arrive. The end becomes final with the first frame that is
// simulated after that and still shows it.
class PredictedEnd {
 public:
  static constexpr int kMaxResimulatedFrames = 3 * 30;  // maximum number of frames that are simulated again
  // Number of displayed frames after which the end is final without confirmation by the server. This must be longer
  // than CombatSyncTickTimeout: if the connection is lost, the client then reconnects first, and the server decides.
  static constexpr int kMaxUnconfirmedFrames = 5 * 30;

  // Call this when the server has reached `frame`. `nextFrame` is the one that the client will simulate next.
  void OnServerFrame(int frame, int nextFrame) {
    if (firstEndFrame_ >= 0 && serverFrame_ >= firstEndFrame_) return;  // the server had already passed the end
    serverFrame_ = frame;
    firstFinalFrame_ = nextFrame;
  }
  // Returns whether the end of the battle is final. Must be called for each displayed frame.
  bool UpdateIsFinal(int frame, bool isEnd) {
    if (!isEnd) {
      firstEndFrame_ = -1;
      framesWithEnd_ = 0;
      return false;
    }
    if (firstEndFrame_ < 0) firstEndFrame_ = frame;
    // Frame numbers jump when the client reconnects, so displayed frames are counted instead.
    return (serverFrame_ >= firstEndFrame_ && frame >= firstFinalFrame_) || ++framesWithEnd_ > kMaxUnconfirmedFrames;
  }

 private:
  int firstEndFrame_ = -1;  // first displayed frame that shows the end; -1: the latest frame does not
  int framesWithEnd_ = 0;   // number of consecutive displayed frames that show the end
  int serverFrame_ = -1, firstFinalFrame_ = 0;
};

}  // namespace WylCombatSim
