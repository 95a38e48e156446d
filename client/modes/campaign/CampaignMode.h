#pragma once

#include <string>

#include "client/modes/GameMode.h"
#include "client/modes/ModeAudio.h"
#include "client/modes/ModeHud.h"

namespace WylGameplay {

// Closes the campaign's map, which stays open during the transition to the next mode.
struct CampaignModeTransition {
  void TransitionComplete() const;
};

// The mode of the single-player campaign. Its map is a window, the CampaignPopup; closing it returns to the previous
// mode. It may take a CampaignModeInitData.
class CampaignMode : public GameMode {
 public:
  Result Update(float dt) override;
  void Unregister(TransitionStatePtr state) override;
  Routine Prepare(TransitionStatePtr state) override;
  Routine OnTransitioningOut(TransitionStatePtr state) override;
  Routine Cleanup(TransitionStatePtr state) override;
  Routine OnTransitioningIn(TransitionStatePtr state) override;

 private:
  void OnCombatPopupClosed(bool isEnteringCombat);

  engine::Ref<engine::SceneObject> gameObject;  // holds the components of the current visit
  ModeHud m_hud;
  ModeAudio m_audioMusic{"CampaignMode"};
  bool m_isMapClosed = false;  // the player closed the map, possibly before the mode was fully entered
};

}  // namespace WylGameplay
