#pragma once

#include <string>

#include "client/modes-extra/vivu/FrayData.h"
#include "client/ui/view/Listening.h"
#include "client/ui/widgets/UITextureRef.h"
#include "toolkit/controls/Button.h"
#include "toolkit/text/Label.h"

namespace Vivu {

class FrayLobbyPopup;

// One of a lobby's six slots: the player in it, and the actions that it offers.
class FrayLobbyPlayer : public engine::Component, public Hux::Listening {
 public:
  void InitByMaster(FrayLobbyPopup& owner, enFraySquad squad);
  void AssignOrUpdateParty(const FrayPartyData& party);  // shown from the next update on

  bool HavePartyPlayerAssigned() const { return partyAssigned.HasPlayer(); }
  bool HavePartyArmy() const { return partyAssigned.HasArmy(); }

  static void describe(auto& type) {
    using Slot = FrayLobbyPlayer;
    Fields<&Slot::LabelName, &Slot::ButtonAddBot, &Slot::ButtonSetArmy, &Slot::ButtonDropKick, &Slot::LabelDropKick,
           &Slot::TextureRefCommanderPortrait, &Slot::LabelCommander, &Slot::OwnBorder, &Slot::Free, &Slot::Ready>(
        type);
    type.method("OnClickMainPortrait", &Slot::OnClickMainPortrait);
    type.method("OnClickSetArmy", &Slot::OnClickSetArmy);
    type.method("OnClickDropKick", &Slot::OnClickDropKick);
    type.method("OnClickTestBotJoin", &Slot::OnClickTestBotJoin);
  }

 protected:
  void OnUpdate() override;
  void OnDestroy() override { StopListening(); }

 private:
  void MarkDirty() { flagUiStateDirty = true; }
  void RefreshWidgets();
  void FreshenButtonState();
  void OnClickMainPortrait();
  void OnClickSetArmy();
  void OnClickDropKick();
  void OnClickTestBotJoin();
  bool IsOwn() const;

  engine::Ref<toolkit::Label> LabelName, LabelCommander, LabelDropKick;
  engine::Ref<toolkit::Button> ButtonAddBot, ButtonSetArmy, ButtonDropKick;
  engine::Ref<Hux::UITextureRef> TextureRefCommanderPortrait;
  engine::Ref<engine::SceneObject> OwnBorder, Free, Ready;

  engine::Ref<FrayLobbyPopup> ownerPopup;
  enFraySquad squadAssigned = SQUAD_Unassigned;
  FrayPartyData partyAssigned;  // has no player while the slot is free
  bool flagUiStateDirty = true;
};

}  // namespace Vivu
