#pragma once

#include "client/kernel/IApparatus.h"
#include "client/kernel/TShouter.h"
#include "client/kernel/WylLogger.h"

namespace WylCommon {

enum enAppFlowEvent {
  APPFLOW_AppConstruction = 0,
  APPFLOW_AppPausing = 1,
  APPFLOW_AppResuming = 2,
  APPFLOW_AppDestruction = 3,
};

class IAppFlowEarlobe {
 public:
  virtual ~IAppFlowEarlobe() = default;
  virtual void AppFlow_Event(enAppFlowEvent flowEvent) = 0;
};

// Notifies listeners when the application starts, pauses, resumes and ends. The battle simulation is locked while they
// run, so they may touch its state, but must not wait for its thread. If a listener throws, the error is logged and the
// others are still notified.
class AppFlowEvents : public Cog<AppFlowEvents>, public TShouter<IAppFlowEarlobe> {
 public:
  void Cog_Prepare(CogManager& mgrCogs) override;
  void Cog_Finish(CogManager& mgrCogs) override;
  void ShoutEvent(enAppFlowEvent flowEvent);

 private:
  ISimLogicHooks* simLogicHooks = nullptr;
  WylLogger& log = WylLogger::GetLogger<AppFlowEvents>();
};

}  // namespace WylCommon
