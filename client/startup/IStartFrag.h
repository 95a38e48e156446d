#pragma once

namespace WylApp {

class StartupSequencer;

// A step of the start. It tells in StartFrag_Init which others it waits for; from StartFrag_Enter on it is asked once a
// frame whether it has finished. What a step does not say is nothing to do.
//
// All run on the main thread but StartFrag_BackmanTick, which may overlap StartFrag_UpdateUntilDone and StartFrag_Exit,
// and may come once more after the latter. StartFrag_Enter keeps the background thread waiting, so it is short.
class IStartFrag {
 public:
  virtual ~IStartFrag() = default;
  virtual void StartFrag_Init(StartupSequencer& /*cogStartSeq*/) {}
  virtual void StartFrag_Enter(StartupSequencer& /*cogStartSeq*/) {}
  virtual void StartFrag_Exit(StartupSequencer& /*cogStartSeq*/) {}
  virtual void StartFrag_Abort(StartupSequencer& /*cogStartSeq*/) {
  }  // in place of the exit, when the start begins anew
  virtual bool StartFrag_UpdateUntilDone(StartupSequencer& /*cogStartSeq*/, float /*dt*/) {
    return true;
  }  // in seconds
  virtual void StartFrag_BackmanTick(StartupSequencer& /*cogStartSeq*/, float /*dt*/) {}
};

}  // namespace WylApp
