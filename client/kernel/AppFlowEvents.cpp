/*
 * Passes application events on to the listeners while holding the simulation's think lock, through
 * hooks that are fetched in Cog_Prepare and dropped in Cog_Finish.
 */
#include "client/kernel/AppFlowEvents.h"

#include "client/kernel/CogManager.h"

namespace WylCommon {
namespace {
// Does nothing without hooks. Its own copy of the pointer makes sure that the hooks that acquired
// the lock also release it, even if simLogicHooks changes meanwhile.
struct ThinkLock {
  explicit ThinkLock(ISimLogicHooks* hooks) : hooks(hooks) {
    if (hooks) hooks->SimLogic_AcquireCombatSimThinkLock();
  }
  ~ThinkLock() {
    if (hooks) hooks->SimLogic_ReleaseCombatSimThinkLock();
  }
  ISimLogicHooks* hooks;
};
}  // namespace

void AppFlowEvents::Cog_Prepare(CogManager& mgrCogs) {
  simLogicHooks = mgrCogs.GetApparatusHooks().Apparatus_GetSimLogicHooks();
}
void AppFlowEvents::Cog_Finish(CogManager&) { simLogicHooks = nullptr; }

void AppFlowEvents::ShoutEvent(enAppFlowEvent flowEvent) {
  const ThinkLock lock(simLogicHooks);
  Shout([&](IAppFlowEarlobe& ear) {
    try {
      ear.AppFlow_Event(flowEvent);
    } catch (...) {
      log.ReportException(std::current_exception(), /*suppressed=*/true, "Shouting");
    }
  });
}

}  // namespace WylCommon
