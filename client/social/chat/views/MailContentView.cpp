/*
 * Holds the reading and claiming logic for views of an open mail. A click on the claim button sets
 * isClaiming, marks the mail as read and requests the gift; the reply then records the outcome,
 * and ClaimButton turns these flags into a label and a style.
 */
#include "client/social/chat/views/MailContentView.h"

#include "client/core/runtime/Time.h"
#include "client/core/text/Localizer.h"
#include "client/sdk/chat/MessageManager.h"
#include "client/sdk/hub/Hub.h"
#include "client/session/goods/ClientRedeemerUtils.h"

namespace SocialActivity {

// Marks the mail as read without waiting for the backend's response.
void MailContentView::MarkRead(Hux::Zentro::MessengerMessage& mail) {
  // Keeps the first read time and avoids telling the inbox twice.
  if (mail.Read()) return;
  mail.ReadTime = Hux::Time::Now();
  if (auto* inbox = Hux::Zentro::Hub::Find<Hux::Zentro::MessageManager>()) inbox->Read(std::vector{mail.MessageID}, {});
}

void MailContentView::ComponentDidMount() {
  // A mail with a gift isn't marked as read by opening it, but by claiming.
  if (!HasLoot(*props->message)) MarkRead(*props->message);
}

std::vector<RedeemerObject> MailContentView::Goods() const {
  return ClientRedeemerUtils::ToRedeemerObjects(props->message->Gift.Items);
}

CTAButtonProperties MailContentView::ClaimButton() {
  CTAButtonProperties button;
  const bool isClaimed = props->message->Gift.Claimed;
  if (state->hasClaimed) {
    button.label1 = Hux::Localizer::ToUpper(Hux::Localizer::GetString("ID_CLAIMED"));
    button.color = CTAButton::StyleColor::Secondary;
  } else {
    button.label1 = isClaimed ? "ID_CLAIMED" : "ID_CLAIM";
  }
  // A disabled button gets no click handler, so a second claim can't start while the first is
  // pending.
  if (isClaimed || state->isClaiming || state->hasClaimed) {
    button.style = CTAButton::Style::Disabled;
  } else {
    button.onClick = {this, &MailContentView::OnClaim};
  }
  return button;
}

void MailContentView::OnClaim() {
  SetState({.isClaiming = true});
  MarkRead(*props->message);
  props->message->ClaimGift({this, &MailContentView::OnReply});
}

// Doesn't add the gift to the inventory: the backend sends that update.
void MailContentView::OnReply(bool isGiven) {
  if (isGiven) props->message->Gift.Claimed = true;
  // The new state has isClaiming at false, so after a failure the button can be clicked again.
  SetState({.hasClaimed = isGiven});
}

}  // namespace SocialActivity
