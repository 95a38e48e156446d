// The bars below or above the messages of a channel.
#include "client/core/runtime/Time.h"
#include "client/core/text/Localizer.h"
#include "client/fx/FloatingTextManager.h"
#include "client/session/FeatureKillManager.h"
#include "client/session/NoxTimeManager.h"
#include "client/session/TimeUtils.h"
#include "client/social/chat/InviteManager.h"
#include "client/social/chat/Utils.h"
#include "client/social/chat/views/ChatInputBarView.h"
#include "client/social/chat/views/ChatRows.h"
#include "client/social/chat/views/FBChatInputBarView.h"
#include "client/social/PromptUtils.h"
#include "client/ui/kit/CTAButtonView.h"
#include "client/ui/view/Dispatcher.h"

using ReactiveViewLayer::Dispatcher;
using ReactiveViewLayer::ElementPtr;

namespace SocialActivity {
namespace {

// Takes the button's own properties as its props, so the caller decides on label, style and click.
struct SingleButtonInputBarView : ReactiveViewLayer::View<CTAButtonProperties> {
  ElementPtr Render() override {
    auto root = GetComponentRoot();
    root->Add(Prefab("InputBar", "UI/SharedComponents/Chat/SingleButtonInputBarWidget"))
        ->Add(Bind("ButtonContainer"))
        ->Add(CTAButtonView::OneLineContainerSized("Button", *props));
    return root;
  }
};

// A button that helps with all buildings at the same time.
struct HelpAllInputBarView : ReactiveViewLayer::View<> {
  ElementPtr Render() override {
    CTAButtonProperties help;
    help.label1 = "ID_HELP_ALL";
    // With no open timer request there is nothing to help with, and the button is disabled.
    help.style = InviteManager::GetTimerHelpRequestCount() < 1 ? CTAButton::Style::Disabled : CTAButton::Style::Active;
    help.onClick = {this, &HelpAllInputBarView::OnHelp};
    auto root = GetComponentRoot();
    root->Add(Prefab("InputBar", "UI/SharedComponents/Chat/HelpAllInputBarWidget"))
        ->Add(Bind("ButtonContainer"))
        ->Add(CTAButtonView::OneLineContainerSized("HelpAllButton", help));
    return root;
  }
  // An accepted invite can lower the number of requests, so the style is worked out again.
  void ComponentDidMount() override { Listen(InviteManager::OnInviteAccepted, &HelpAllInputBarView::OnAccepted); }
  void OnAccepted(const InviteManager::Invite&) { MarkDirty(); }
  void OnHelp() {
    InviteManager::FulfillAllTimerHelpRequests();
    MarkDirty();
  }
};

// A button for requesting an item, with the time until the player may request another one.
class DonationInputBarView : public ReactiveViewLayer::View<> {
 public:
  ElementPtr Render() override {
    // Kept until the next rendering, so that OnTick can notice when the answer changes.
    canRequest = Utils::CanRequestItem();
    CTAButtonProperties requestButton;
    requestButton.label1 = "ID_REQUEST";
    requestButton.style = canRequest ? CTAButton::Style::Active : CTAButton::Style::Disabled;
    requestButton.showNotifBadge = canRequest;
    requestButton.onClick = {this, &DonationInputBarView::OnRequest};
    auto root = GetComponentRoot();
    auto bar = root->Add(Prefab("InputBar", "UI/SharedComponents/Chat/DonationInputBarWidget"));
    bar->Add(Bind("ButtonContainer"))->Add(CTAButtonView::OneLineContainerSized("RequestButton", requestButton));
    bar->Add(Bind("Cooldown", GOP().SetActive(!canRequest)));
    return root;
  }
  void ComponentDidMount() override {
    Listen(NoxTimeManager::Instance().OnHuxTick, &DonationInputBarView::OnTick);
    // Fills the label at once, which would otherwise have no time in it until the first tick.
    OnTick();
  }

 private:
  // Zero or negative once the cooldown is over: with an end at 1000 it is 60 at 940 and 0 at 1000.
  static std::int32_t SecondsLeft() { return Utils::GetItemRequestCooldownEndTS() - Hux::Time::Now(); }
  // Writes the remaining time straight into the label, so a tick doesn't need a rendering. The bar
  // is rendered again only when the permission to request differs from the one last rendered,
  // which switches the button's style, its badge and the cooldown label together.
  void OnTick() {
    const std::int32_t secondsLeft = SecondsLeft();
    if (secondsLeft > 0) {
      cooldownLabel->SetText(
          Hux::Localizer::Substitute("ID_REQUEST_COOLDOWN", "duration", TimeUtils::GameFormatSeconds(secondsLeft)));
    }
    if (Utils::CanRequestItem() != canRequest) MarkDirty();
  }
  // Checks the time anew and doesn't rely on canRequest, which can be as old as the last tick. A
  // tap after the end of the cooldown opens the popup, and an earlier one shows floating text with
  // the time left. That text depends on whether a recent change of alliance is the cause.
  void OnRequest() {
    const std::int32_t secondsLeft = SecondsLeft();
    if (secondsLeft <= 0) return PromptUtils::ShowItemRequestPopup({});
    const char* text =
        Utils::CannotRequestItemBecauseUserRecentlyChangedAlliance() ? "ID_REQUEST_ALLIANCE_SWITCH" : "ID_REQUEST_NONE";
    FloatingTextManager::SpawnTextUI(
        Hux::Localizer::Substitute(text, "duration", TimeUtils::GameFormatSeconds(secondsLeft)));
  }

  // Found by name, so it must be the same name that Render binds.
  ReactiveViewLayer::Child<toolkit::Label> cooldownLabel{this, "Cooldown"};
  bool canRequest = false;
};

}  // namespace

// Picks the bar for a channel's input method. Each bar is named "InputBar", whatever its type.
// Callers must expect null, which is returned for a method without a bar.
ElementPtr ChatInputBar(const std::shared_ptr<Channel>& channel) {
  using ReactiveViewLayer::ViewContext;
  switch (channel->Config.inputMethod) {
    case ChannelInputMethod::Text:
      // Both conditions are needed: other text channels get the plain bar, and so does the default
      // alliance channel while friendly battles are disabled.
      return channel->ID == Utils::DefaultAllianceChannelID &&
                     !FeatureKillManager::IsFeatureDisabled(FeatureKillManager::FRIENDLY_BATTLES)
                 ? ViewContext::Element<FBChatInputBarView>("InputBar", {.channel = channel})
                 : ViewContext::Element<ChatInputBarView>("InputBar", {.channel = channel});
    case ChannelInputMethod::Search:
      // The same view serves for searching. It sees the input method in the channel's config and
      // chooses its prefab by that, so only the button's label is passed here.
      return ViewContext::Element<ChatInputBarView>("InputBar", {.channel = channel, .buttonText = "ID_SEARCH"});
    case ChannelInputMethod::HelpAll: return ViewContext::Element<HelpAllInputBarView>("InputBar");
    case ChannelInputMethod::DonationRequest: return ViewContext::Element<DonationInputBarView>("InputBar");
    case ChannelInputMethod::ClaimAllGifts: {
      CTAButtonProperties claim;
      claim.label1 = "ID_CLAIM_ALL";
      // Evaluated when the element is made. The button follows a change in the channel only if
      // this function is called again.
      claim.style = channel->IsActionable() ? CTAButton::Style::Active : CTAButton::Style::Disabled;
      claim.onClick = [] { Dispatcher::Dispatch(ClaimAllGiftsClicked{}); };
      return ViewContext::Element<SingleButtonInputBarView>("InputBar", claim);
    }
    default: return nullptr;
  }
}

}  // namespace SocialActivity
