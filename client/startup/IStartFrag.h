#pragma once

namespace WylApp {

class StartupSequencer;

// A step of the startup. StartFrag_Init declares the steps that it depends on. After StartFrag_Enter,
// StartFrag_UpdateUntilDone is called each frame until it returns true. A step overrides only what it needs. `dt` is in
// seconds.
//
// Everything runs on the main thread except StartFrag_BackmanTick. It may overlap StartFrag_UpdateUntilDone, but no
// other function of the step. StartFrag_Enter blocks the background thread, so it has to be short.
class IStartFrag {
 public:
  virtual ~IStartFrag() = default;
  virtual void StartFrag_Init(StartupSequencer& /*cogStartSeq*/) {}
  virtual void StartFrag_Enter(StartupSequencer& /*cogStartSeq*/) {}
  virtual void StartFrag_Exit(StartupSequencer& /*cogStartSeq*/) {}
  virtual void StartFrag_Abort(StartupSequencer& /*cogStartSeq*/) {}  // replaces StartFrag_Exit if the startup restarts
  virtual bool StartFrag_UpdateUntilDone(StartupSequencer& /*cogStartSeq*/, float /*dt*/) { return true; }
  virtual void StartFrag_BackmanTick(StartupSequencer& /*cogStartSeq*/, float /*dt*/) {}
};

}  // namespace WylApp
