#pragma once

#include <memory>
#include <vector>

#include "client/rules/data/RedeemerObject.h"
#include "client/sdk/chat/MessengerMessage.h"
#include "client/ui/kit/CTAButtonView.h"
#include "client/ui/view/ViewComponent.h"

namespace SocialActivity {

struct MailProps : ReactiveViewLayer::GameObjectProperties {
  std::shared_ptr<Hux::Zentro::MessengerMessage> message;
};
struct MailState {
  bool isClaiming = false;
  bool hasClaimed = false;  // the gift has been claimed since the mail was opened
};

// The full view of a mail, in which its gift can be claimed.
class MailContentView : public ReactiveViewLayer::View<MailProps, MailState> {
 public:
  static void MarkRead(Hux::Zentro::MessengerMessage& mail);
  static bool HasLoot(const Hux::Zentro::MessengerMessage& mail) { return mail.Gift.IsValid(); }
  static bool HasUnclaimedLoot(const Hux::Zentro::MessengerMessage& mail) {
    return HasLoot(mail) && !mail.Gift.Claimed;
  }

  void ComponentDidMount() override;

 protected:
  std::vector<RedeemerObject> Goods() const;
  CTAButtonProperties ClaimButton();

 private:
  void OnClaim();
  void OnReply(bool isGiven);
};

}  // namespace SocialActivity
