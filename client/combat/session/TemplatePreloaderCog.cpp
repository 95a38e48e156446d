/*
 * Keeps one PrefabPreloader for each living battle. The depot's knob events drive it: a birth adds
 * an entry and a death removes it, and GetKnobPreloader looks entries up in between.
 */
#include "client/combat/session/TemplatePreloaderCog.h"

#include "client/combat/scene/PrefabPreloader.h"
#include "client/kernel/CogManager.h"
#include "engine/core/Find.h"

namespace WylGameplay {

void TemplatePreloaderCog::Cog_Prepare(WylCommon::CogManager& mgrCogs) {
  mgrCogs.CogMgr_GetCog<WylCombatSim::SimulacrumDepot>()->noticeKnobEvent +=
      {this, &TemplatePreloaderCog::SimCtxt_Event};
}
void TemplatePreloaderCog::Cog_Finish(WylCommon::CogManager& mgrCogs) {
  mgrCogs.CogMgr_GetCog<WylCombatSim::SimulacrumDepot>()->noticeKnobEvent -=
      {this, &TemplatePreloaderCog::SimCtxt_Event};
}

void TemplatePreloaderCog::SimCtxt_Event(WylCombatSim::SimContextKnob& knob, WylCombatSim::enSimContextEvents event) {
  if (event == WylCombatSim::SIMCTXT_Birth) m_preloader[&knob] = std::make_shared<PrefabPreloader>();
  // The key is the knob's address, which a later knob may get again, so the entry must not outlive
  // its knob.
  if (event == WylCombatSim::SIMCTXT_Death) m_preloader.erase(&knob);
}

std::shared_ptr<PrefabPreloader> TemplatePreloaderCog::GetKnobPreloader(
    const WylCombatSim::SimContextKnob& knob) const {
  return engine::FindByKey(m_preloader, &knob);
}

}  // namespace WylGameplay
