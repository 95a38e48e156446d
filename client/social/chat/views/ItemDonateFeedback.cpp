/*
 * Sets up a donate button by giving the base class two checks, each paired with the floating text
 * for its failure. The user data is the id of the request, and isFromOther looks the request up by
 * it each time instead of holding on to it.
 */
#include "client/social/chat/views/ItemDonateFeedback.h"

#include "client/fx/FloatingTextManager.h"
#include "client/sdk/hub/Hub.h"
#include "client/sdk/social/InvitesManager.h"

using Hux::Zentro::InviteItemHelp;
using Hux::Zentro::InvitesManager;

namespace SocialActivity {

REGISTER_CLASS(ItemDonateFeedback, ButtonFeedbackController);

std::shared_ptr<InviteItemHelp> ItemDonateFeedback::FindInvite(const UserData& inviteId) {
  const auto* invites = Hux::Zentro::Hub::Find<InvitesManager>();
  const auto* id = inviteId.GetIf<std::string>();
  // Null if there is no manager, if the user data isn't a string, or if the id doesn't lead to an
  // item request.
  return invites && id ? std::dynamic_pointer_cast<InviteItemHelp>(invites->GetInvite(*id)) : nullptr;
}

void ItemDonateFeedback::Initialize(const std::string& inviteId, const Hux::Action<UserData>& tapCB,
                                    const Hux::Function<bool, UserData>& donationCheck) {
  const auto showText = [](const char* text) {
    return [text](const UserData&) { FloatingTextManager::SpawnTextUI(text); };
  };
  const auto isFromOther = [](const UserData& id) {
    const auto request = FindInvite(id);
    // A request that can't be found fails this check just as the player's own does.
    return request && !request->IsFromLocal();
  };
  ButtonFeedbackController::Initialize(tapCB, inviteId,
                                       {{isFromOther, showText("ID_DONATE_ERROR_SELF"), true},
                                        {donationCheck, showText("ID_DONATE_ERROR_NO_RES"), false}});
}

}  // namespace SocialActivity
