#pragma once

#include <string>

#include "client/modes/campaign/CampaignModeInitData.h"
#include "client/modes/GameMode.h"
#include "client/modes/ModeAudio.h"
#include "client/modes/ModeHud.h"

namespace WylGameplay {

// What is left of the campaign when the next mode is there: its map, which goes.
struct CampaignModeTransition {
  void TransitionComplete() const;
};

// The mode of the battles that the player fights alone. Their map is a window, the CampaignPopup; who closes it goes
// back to where he came from. It may take a CampaignModeInitData.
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

  engine::Ref<engine::SceneObject> gameObject;  // what belongs to this visit
  ModeHud m_hud;
  ModeAudio m_audioMusic{"CampaignMode"};
  bool m_isLeft = false;  // the player has closed the map, maybe before the way to it was over
};

}  // namespace WylGameplay
