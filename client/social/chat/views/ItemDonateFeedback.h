#pragma once

#include <memory>
#include <string>

#include "client/ui/kit/ButtonFeedbackController.h"

namespace Hux::Zentro {
struct InviteItemHelp;
}

namespace SocialActivity {

// The button for donating an item that an alliance member has requested. It is hidden from that member, and tells
// others why they can't donate. The user data is the id of the request.
class ItemDonateFeedback : public ButtonFeedbackController {
 public:
  void Initialize(const std::string& inviteId, const Hux::Action<UserData>& tapCB,
                  const Hux::Function<bool, UserData>& donationCheck);

 private:
  static std::shared_ptr<Hux::Zentro::InviteItemHelp> FindInvite(const UserData& inviteId);  // null if it has ended
};

}  // namespace SocialActivity
