#pragma once

#include <memory>
#include <string>

#include "client/ui/kit/ButtonFeedbackController.h"

namespace Hux::Zentro {
struct InviteItemHelp;
}

namespace SocialActivity {

// The button that gives a member of the alliance what he has asked for. It is hidden from himself, and tells others why
// they cannot. The user data is the id of his request.
class ItemDonateFeedback : public ButtonFeedbackController {
 public:
  void Initialize(const std::string& inviteId, const Hux::Action<UserData>& tapCB,
                  const Hux::Function<bool, UserData>& donationCheck);

 private:
  static std::shared_ptr<Hux::Zentro::InviteItemHelp> FindInvite(const UserData& inviteId);  // null when it is over
};

}  // namespace SocialActivity
