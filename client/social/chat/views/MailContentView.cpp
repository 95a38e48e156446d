#include "client/social/chat/views/MailContentView.h"

#include "client/core/runtime/Time.h"
#include "client/fx/FloatingTextManager.h"
#include "client/fx/rewards/DooberManager.h"
#include "client/progression/levelups/ClaimCountdown.h"
#include "client/sdk/chat/MessageManager.h"
#include "client/sdk/hub/Hub.h"
#include "client/session/goods/ClientRedeemerUtils.h"

namespace SocialActivity {

// Marks the mail as read without waiting for the backend's response.
void MailContentView::MarkRead(Hux::Zentro::MessengerMessage& mail) {
  if (mail.Read()) return;
  mail.ReadTime = Hux::Time::Now();
  if (auto* inbox = Hux::Zentro::Hub::Find<Hux::Zentro::MessageManager>()) inbox->Read(std::vector{mail.MessageID}, {});
}

void MailContentView::ComponentDidMount() {
  if (!HasLoot(*props->message)) MarkRead(*props->message);
}

std::vector<RedeemerObject> MailContentView::Goods() const {
  return ClientRedeemerUtils::ToRedeemerObjects(props->message->Gift.Items);
}

CTAButtonProperties MailContentView::ClaimButton() {
  CTAButtonProperties button;
  if (props->message->Gift.Claimed) {
    button.label1 = "ID_CLAIMED";
    button.style = CTAButton::Style::Disabled;
    button.color = CTAButton::StyleColor::Secondary;
    return button;
  }
  button.label1 = "ID_CLAIM";
  if (state->isClaiming) {
    button.style = CTAButton::Style::Disabled;
  } else {
    button.onClick = {this, &MailContentView::OnClaim};
  }
  return button;
}

void MailContentView::OnClaim() {
  SetState({.isClaiming = true});
  MarkRead(*props->message);
  props->message->ClaimGift({this, &MailContentView::OnAnswer});
}

// Doesn't add the gift to the inventory: the backend sends that update.
void MailContentView::OnAnswer(bool isGiven) {
  SetState({});
  if (!isGiven) return FloatingTextManager::SpawnTextUI("ID_ZENTRO_ERROR_UNKNOWN");
  props->message->Gift.Claimed = true;
  props->onClaimed();
  DooberManager::SpawnDoobersUI(ClaimCountdown::SpawnPoint(ClaimPlace()), Goods());
}

}  // namespace SocialActivity
