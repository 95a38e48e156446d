/*
 * Draws one slot of a lobby and passes the player's clicks on to the popup that owns it. The popup
 * calls InitByMaster once and then AssignOrUpdateParty whenever it redraws; both the new party and
 * a click just mark the slot as dirty, and OnUpdate does the drawing. The slot keeps a copy of its
 * party but asks the popup for shared state, such as the lifecycle, pending requests and the
 * sponsor. It sends no requests itself.
 */
#include "client/modes-extra/vivu/FrayLobbyPlayer.h"

#include "client/army/commanders/ClientCommanderUtils.h"
#include "client/modes-extra/vivu/FrayLobbyPopup.h"
#include "client/rules/data/CommanderRows.h"
#include "client/rules/data/WorldRulesFacade.h"
#include "client/session/LocalPlayerUtils.h"
#include "client/ui/kit/UIUtils.h"
#include "engine/core/SetIfChanged.h"

namespace Vivu {

REGISTER_CLASS(FrayLobbyPlayer, engine::Component);

// Must come before AssignOrUpdateParty, which uses ownerPopup without a check.
void FrayLobbyPlayer::InitByMaster(FrayLobbyPopup& owner, enFraySquad squad) {
  ownerPopup = &owner;
  squadAssigned = squad;
}

// Marks the slot as dirty even if the party is the same, because the buttons also depend on the
// popup's state, which may have changed.
void FrayLobbyPlayer::AssignOrUpdateParty(const FrayPartyData& party) {
  partyAssigned = party;
  flagUiStateDirty = true;
  LabelDropKick->SetText(ownerPopup->IsLocalPlayerTheSponsor() ? "ID_UI_FRAY_LOBBY_DKBUT_KICK"
                                                               : "ID_UI_FRAY_LOBBY_DKBUT_DROP");
}

void FrayLobbyPlayer::OnUpdate() {
  // Without an owner the flag is not touched, so the first drawing is put off and not lost.
  // SetIfChanged returns true only if the flag was set, and clears it in the same step.
  if (!ownerPopup || !engine::SetIfChanged(flagUiStateDirty, /*value=*/false)) return;
  RefreshWidgets();
  FreshenButtonState();
}

bool FrayLobbyPlayer::IsOwn() const {
  return HavePartyPlayerAssigned() && partyAssigned.uidPlayer == LocalPlayerUtils::uid();
}

// Shows the player in the slot and the commander whom they have chosen, or that the slot is free.
void FrayLobbyPlayer::RefreshWidgets() {
  LabelName->SetText(HavePartyPlayerAssigned() ? partyAssigned.playerName : "ID_UI_FRAY_LOBBY_TAPJOIN");
  // Stays null for a player without an army or a commander without a config; the portrait is then
  // hidden.
  const CommanderConfig* commander =
      HavePartyArmy() ? WorldRulesFacade::Instance().GetCommanderConfig(partyAssigned.commanderId) : nullptr;
  TextureRefCommanderPortrait->Owner().SetActive(commander != nullptr);
  TextureRefCommanderPortrait->SetBaseTexturePath(commander ? UIUtils::GetUITexturePath(commander->fullSpriteName)
                                                            : "");
  Free->SetActive(!HavePartyPlayerAssigned());
}

void FrayLobbyPlayer::FreshenButtonState() {
  const FrayLobbyData* lobby = ownerPopup->LobbyData();
  // An unknown lobby counts as not in battle.
  const bool isMayhem = lobby && lobby->frayLifecycle == FRAYLIFE_Mayhem;
  const bool canChange = !ownerPopup->HavePendingNetworkOperations() && !isMayhem;
  ButtonAddBot->Owner().SetActive(false);
  ButtonAddBot->SetEnabled(canChange);
  ButtonSetArmy->Owner().SetActive(IsOwn());
  ButtonSetArmy->SetEnabled(canChange);
  // The sponsor can kick other players; everybody else can only leave.
  const bool canDropKick = HavePartyPlayerAssigned() && IsOwn() != ownerPopup->IsLocalPlayerTheSponsor();
  // The comparison above is false for the sponsor in their own slot (true and true), so they get
  // no button there. For another player's slot, the sponsor has false and true, which shows it.
  ButtonDropKick->Owner().SetActive(canDropKick && !ownerPopup->IsDropKickExpired() && !isMayhem);
}

// ---- Player actions

void FrayLobbyPlayer::OnClickMainPortrait() {
  if (ownerPopup->HavePendingNetworkOperations() || ownerPopup->IsLocalPlayerParticipant()) return;
  if (!ClientCommanderUtils::HasFreeMarch()) return FrayManager::ShowToast(FrayManager::FRAYTOAST_NoArmySlots);
  // Redraws the slot in its next update, when the popup reports the new request as pending.
  flagUiStateDirty = true;
  ownerPopup->AttemptIncludePlayerInSquad(LocalPlayerUtils::uid(), squadAssigned);
}

void FrayLobbyPlayer::OnClickSetArmy() {
  if (!HavePartyPlayerAssigned() || ownerPopup->HavePendingNetworkOperations()) return;
  flagUiStateDirty = true;
  // FreshenButtonState shows the button only in the player's own slot, so the local uid is that of
  // the slot.
  ownerPopup->PartyWantsToSetArmy(LocalPlayerUtils::uid());
}

void FrayLobbyPlayer::OnClickDropKick() {
  if (!HavePartyPlayerAssigned() || ownerPopup->HavePendingNetworkOperations()) return;
  flagUiStateDirty = true;
  // Passes the uid of the slot: the sponsor's target, or the player themselves when they leave.
  // The popup checks the deadline.
  ownerPopup->DropKickFrayer(partyAssigned.uidPlayer);
}

void FrayLobbyPlayer::OnClickTestBotJoin() {
  if (HavePartyPlayerAssigned() || ownerPopup->HavePendingNetworkOperations()) return;
  flagUiStateDirty = true;
  ownerPopup->AttemptJoinBotToSquad(squadAssigned);
}

}  // namespace Vivu
