#pragma once

#include <map>
#include <memory>

#include "client/combat/sim/SimulacrumDepot.h"

class PrefabPreloader;

namespace WylGameplay {

// Loads the templates of a battle before it begins.
class TemplatePreloaderCog : public WylCommon::Cog<TemplatePreloaderCog>, public WylCombatSim::ISimContextEarlobe {
 public:
  // Returns the preloader of a battle, or null. It is removed with the battle, so keep this pointer while it is
  // loading.
  std::shared_ptr<PrefabPreloader> GetKnobPreloader(const WylCombatSim::SimContextKnob& knob) const;

  void SimCtxt_Event(WylCombatSim::SimContextKnob& knob, WylCombatSim::enSimContextEvents event) override;
  void Cog_Prepare(WylCommon::CogManager& mgrCogs) override;
  void Cog_Finish(WylCommon::CogManager& mgrCogs) override;

 private:
  std::map<const WylCombatSim::SimContextKnob*, std::shared_ptr<PrefabPreloader>> m_preloader;
};

}  // namespace WylGameplay
