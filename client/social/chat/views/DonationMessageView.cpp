/*
 * Shows a request for an item and lets the player donate to it. What can still be given is worked
 * out from the request's accept counts and the caps each time it is needed, while a separate
 * counter covers donations that have no response yet. A tap either sends the donation or, if the
 * player has none of the item, opens a popup to buy it. Both ways end in OnReply, which lowers the
 * counter and renders again.
 */
#include <algorithm>

#include "client/army/commanders/CommanderUtils.h"
#include "client/core/text/Localizer.h"
#include "client/fx/AudioClick.h"
#include "client/progression/tutorial/rules/NUEUtils.h"
#include "client/rules/data/DonationUtils.h"
#include "client/rules/data/WorldRulesFacade.h"
#include "client/sdk/hub/Hub.h"
#include "client/sdk/social/InvitesManager.h"
#include "client/session/commands/PlayerCommands.h"
#include "client/session/goods/RedeemerUtil.h"
#include "client/session/LocalPlayerUtils.h"
#include "client/session/NoxInventoryListener.h"
#include "client/session/NoxTimeManager.h"
#include "client/session/ZindleManager.h"
#include "client/social/chat/ChatUtils.h"
#include "client/social/chat/views/ChatRows.h"
#include "client/social/chat/views/ItemDonateFeedback.h"
#include "client/social/chat/views/MessageRow.h"
#include "client/social/PlayerNameUtils.h"
#include "client/ui/items/CraftDeficitPopup.h"
#include "client/ui/items/ItemView.h"
#include "client/ui/items/LocalItemUtils.h"
#include "toolkit/text/Label.h"

using Hux::Localizer;
using Hux::Zentro::Hub;
using Hux::Zentro::InviteItemHelp;
using Hux::Zentro::InvitesManager;

namespace SocialActivity {

// A member of the alliance asks the others for an item.
class DonationMessageView : public MessageRow {
 public:
  ElementPtr Render() override {
    const InviteItemHelp& request = Request();
    const bool isOwn = request.IsFromLocal();
    const Donations donations = GetDonationAccepts();
    auto root = GetComponentRoot();
    auto row = root->Add(
        Prefab("DonationMessageView", "UI/SharedComponents/Chat/DonationMessageWidget", GOP(), Flags::PooledUI));
    row->Add(Bind("MessageBodyHighlight", GOP().SetActive(isOwn)));
    row->Add(Bind("MessageHeader", GOP().SetLabelText(PlayerNameUtils::UIFormat(request.senderName))));
    row->Add(Bind("MessageTimeRemaining", GOP().SetLabelText(Age())));
    row->Add(Bind("MessageItemsOwnedCount",
                  GOP().SetLabelText(Localizer::Substitute("ID_REQUEST_YOU_OWN_SIMPLE", "number1",
                                                           Localizer::FormatInteger(CountOwned())))));
    const std::int32_t received = request.GetNumAccepts();
    const std::int32_t requestCap = DonationUtils::GetPersonalDonationRequestCap(request.GetItemId());
    // The player's own request shows what has arrived out of the request cap. For another's it
    // shows the player's share: with 2 given and 3 left, 2 of 5.
    if (isOwn) {
      AddCount(row, "ID_REQUEST_NUM_RECEIVED", received, requestCap);
    } else if (CanDonate()) {
      AddCount(row, "ID_REQUEST_NUM_DONATED", donations.given, donations.given + donations.left);
    } else {
      row->Add(Bind("MessageDonateCount", GOP().SetLabelText("ID_DONATE_FINISHED")));
      row->Add(Bind("ProgressBarBkg", GOP().SetProgressBar(1)));
    }
    auto picture = row->Add(Bind("ItemSprite"));
    // An item without a config is shown without picture and name; the rest of the row still works.
    if (const ::Item* item = WorldRulesFacade::Instance().GetItemConfig(request.GetItemId())) {
      CostButton::InitData data;
      data.item = item;
      picture->Add(ItemView::Element("Item", data));  // tapping it shows where to find the item
      row->Add(Bind("ItemName", GOP().SetLabelText(item->FlavorName())));
    }
    row->Add(Bind("DonateButton"));
    return root;
  }

  void ComponentDidMount() override {
    MessageRow::ComponentDidMount();
    Listen(WYL::NoxInventoryListener::OnInventoryChange, &DonationMessageView::OnInventoryChange);
    Listen(NoxTimeManager::Instance().OnHuxTick, &DonationMessageView::OncePerSecond);
    ShowButton();
  }
  void ComponentDidUpdate() override {
    MessageRow::ComponentDidUpdate();
    ShowButton();
  }

 private:
  struct Donations {
    std::int32_t given = 0;
    std::int32_t left = 0;  // how many the player can still give
  };

  // The cast relies on the registration at the end: the row is created for invites of the kind
  // "item_help".
  const InviteItemHelp& Request() const { return static_cast<const InviteItemHelp&>(*props->message->invite); }
  std::string Age() const {
    const std::int64_t requestTime = Request().GetTimestamp();
    // A request time of 0 counts as not set, and the invite's own ts is used instead.
    return ChatUtils::GetRelativeTimestamp(requestTime != 0 ? requestTime : Request().ts);
  }
  std::int32_t CountOwned() const {
    const std::string& item = Request().GetItemId();
    return LocalItemUtils::IsValidItemId(item) ? LocalItemUtils::GetItemCount(item) : 0;
  }
  Donations GetDonationAccepts() const {
    const InviteItemHelp& request = Request();
    const std::int32_t given = request.GetNumAcceptsForUser(LocalPlayerUtils::uid());
    const std::int32_t cap = DonationUtils::GetPersonalDonationSendCap(request.GetItemId());
    // The tighter limit wins. With 8 of 10 accepts used, a cap of 5 and 1 given, min(2, 4) leaves
    // 2. The result can fall below zero if a cap is exceeded, so callers test for more than zero.
    return {given, std::min(request.GetMaxAccepts() - request.GetNumAccepts(), cap - given)};
  }
  bool DonateGateCheck(const engine::Value&) { return CanDonate(); }
  bool CanDonate() const { return props->message->isActionable && GetDonationAccepts().left > 0; }

  static void AddCount(const ElementPtr& row, const char* text, std::int32_t count, std::int32_t maximum) {
    row->Add(Bind("MessageDonateCount",
                  GOP().SetLabelText(Localizer::Substitute(
                      text, {{"number1", std::to_string(count)}, {"number2", std::to_string(maximum)}}))));
    // A maximum of zero would otherwise be a division by zero, so the bar stays empty.
    const float fraction = maximum < 1 ? 0 : static_cast<float>(count) / static_cast<float>(maximum);
    row->Add(Bind("ProgressBarBkg", GOP().SetProgressBar(fraction)));
  }
  // Rendering only binds the button's object. Its request and callbacks are handed over here,
  // after mounting and after each update, because the row may then show another request.
  void ShowButton() {
    donateFeedback->Initialize(Request().id, {this, &DonationMessageView::OnDonateTapped},
                               {this, &DonationMessageView::DonateGateCheck});
  }
  // Time changes only the age and the button, so these are updated directly without a new render.
  void OncePerSecond() {
    timeLabel->SetText(Age());
    donateFeedback->UpdateState();
  }
  void OnInventoryChange(std::string_view item, std::int32_t) {
    if (item == Request().GetItemId()) Rerender();
  }

  void OnDonateTapped(const engine::Value&) {
    // Donations under way may not be in the request's counts yet. With 2 left and 1 pending
    // another tap is accepted; with 2 pending it is ignored.
    if (GetDonationAccepts().left <= pendingDonations) return;
    AudioClick::Play();
    const std::string& item = Request().GetItemId();
    if (CountOwned() == 0) {
      const RedeemerObject missingItem{std::string(RedeemerUtil::GetTypeForItem(item)), item, 1};
      // Nothing is pending at this point. The counter goes up only if the player goes on to buy
      // the item.
      CraftDeficitPopup::Open({missingItem}, &CommanderUtils::OnDeficitGoto,
                              {this, &DonationMessageView::OnBuyItemToDonate});
      return;
    }
    // Raised before the call, so that the count is right even if the reply comes at once.
    ++pendingDonations;
    Hub::Find<InvitesManager>()->Accept(Request().id, {this, &DonationMessageView::OnReply});
  }
  // Also called after a refusal.
  void OnReply(const std::string&, const std::string&, const engine::Json&) {
    NUEUtils::MarkDonationContextualComplete();  // the player has seen how to donate
    // Each increase of the counter must lead to exactly one call of this method, or later taps are
    // blocked or too many are let through.
    --pendingDonations;
    Rerender();
  }
  void OnBuyItemToDonate() {
    CraftDeficitPopup::Close();
    const InvitesManager::AcceptCallback onReply{this, &DonationMessageView::OnReply};
    // A successful purchase passes its reply to the InvitesManager along with the callback. A
    // refusal calls it directly with empty arguments, which OnReply ignores, so the counter is
    // lowered either way.
    const auto purchase = std::make_shared<Zindle::Player::BuyItemToDonate>(
        Request().id, Request().GetItemId(),
        [onReply](const engine::Json& reply) { Hub::Find<InvitesManager>()->AcceptResponse("", "", reply, onReply); });
    purchase->onRefused = [onReply] { onReply("", "", {}); };
    // A command that wasn't taken must not be counted, since it would leave a donation pending.
    if (ZindleManager::TryCommand(purchase)) ++pendingDonations;
  }

  ReactiveViewLayer::Child<toolkit::Label> timeLabel{this, "MessageTimeRemaining"};
  ReactiveViewLayer::Child<ItemDonateFeedback> donateFeedback{this, "DonateButton"};
  std::int32_t pendingDonations = 0;  // donations without a response yet
};
// The context has to be Invite, or the lookup would reject the row. This constructor also fixes
// the height at 110, whatever the text.
static const ChatRow itemHelp("item_help", &ChatRow::CreateRow<DonationMessageView>, 110, MessageContext::Invite);

}  // namespace SocialActivity
