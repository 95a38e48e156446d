// Rows for joining an alliance: invitations, requests and search results.
#include <fmt/format.h>

#include "client/core/data/Dot.h"
#include "client/core/runtime/Time.h"
#include "client/core/text/Localizer.h"
#include "client/fx/AudioClick.h"
#include "client/rules/data/AllianceRows.h"
#include "client/sdk/hub/Hub.h"
#include "client/sdk/social/InvitesManager.h"
#include "client/session/FeatureKillManager.h"
#include "client/session/LocalPlayerUtils.h"
#include "client/session/NoxCriticalError.h"
#include "client/social/alliance/AllianceBadgeView.h"
#include "client/social/AllianceUtils.h"
#include "client/social/chat/ChatUtils.h"
#include "client/social/chat/InviteManager.h"
#include "client/social/chat/views/ChatRows.h"
#include "client/social/chat/views/MessageRow.h"
#include "client/social/PlayerNameUtils.h"
#include "client/social/PromptUtils.h"
#include "client/ui/kit/CTAButtonView.h"
#include "client/ui/kit/GenericModal.h"
#include "client/ui/kit/StyleGuide.h"
#include "client/ui/view/Dispatcher.h"
#include "engine/core/Text.h"

using Hux::Localizer;
using Hux::Zentro::Hub;
using Hux::Zentro::InvitesManager;
using ReactiveViewLayer::Dispatcher;

namespace SocialActivity {
namespace {

using Row = ReactiveViewLayer::ElementPtr;

// Binds the named container of the row and puts one button into it. `isActive` picks only the
// style: the handler is attached either way. Since `view` and `onClick` share one template type,
// each row passes `this` with a method of its own class, which may be private because the pointer
// is formed inside that class.
template <class View>
void AddButton(const Row& row, const char* container, const std::string& label, bool isActive,
               CTAButton::StyleColor color, View* view, void (View::*onClick)()) {
  CTAButtonProperties button;
  button.label1 = label;
  button.style = isActive ? CTAButton::Style::Active : CTAButton::Style::Disabled;
  button.color = color;
  button.onClick = {view, onClick};
  row->Add(ReactiveViewLayer::ViewContext::Bind(container))
      ->Add(CTAButtonView::OneLineContainerSized("Button", std::move(button)));
}

// A full alliance can be reported in two places: as the error itself, or in the result's "err"
// field while the error may be empty. Callers therefore have to test this before they treat an
// empty error as success.
bool IsFull(const std::string& error, const engine::Json& result) {
  return error == "full" || Hux::Dot::String("err", result) == "full";
}
void ShowAllianceFull() {
  GenericModal::Open({.title = "ID_ALLIANCE_ACCEPT_JOIN_FAIL", .msg = "ID_ALLIANCE_ACCEPT_JOIN_FULL"});
}

// ---- The player's own invitations and requests

class AllianceJoinRow : public MessageRow {
 protected:
  // Dereferences without a check, so these rows may only be created for messages that carry an
  // invite.
  const Hux::Zentro::Invite& Invite() const { return *props->message->invite; }

  // Builds what both kinds of row share and returns the inner row, so that Render can add buttons
  // to it while still returning the root. The alliance is known here only by its ID: its name
  // comes from AllianceStore and may not be loaded at the first render, which ComponentDidMount
  // makes up for by rerendering.
  Row AddRow(const Row& root, const char* id, const std::string& asset, const char* text) const {
    const std::int64_t aid = Invite().organization.Value();
    auto row = root->Add(Prefab(id, asset, GOP(), Flags::PooledUI));
    row->Add(Bind("PlayerNameLabel", GOP().SetLabelText(AllianceStore::Instance().GetAllianceName(aid))));
    row->Add(Bind("MessageLabel", GOP().SetLabelText(text)));
    // The time shown is relative to the invite's expiry, unlike in received requests, which use
    // the message's own timestamp.
    row->Add(Bind("MessageTime", GOP().SetLabelText(ChatUtils::GetRelativeTimestamp(Invite().expiry))));
    row->Add(Bind("IconContainer"))->Add(AllianceBadgeView::Element({.aid = aid}));
    return row;
  }
  void ComponentDidMount() override {
    MessageRow::ComponentDidMount();
    // The alliance's name may have been loaded.
    Listen(AllianceStore::Instance().onChanged, &AllianceJoinRow::Rerender);
  }
};

// An invitation from an alliance, with buttons to accept or reject it. Both buttons depend on
// CanJoinAlliance as it was at the last render, so rejecting is also unavailable while the player
// can't join.
class AllianceJoinInviteReceivedMessageView : public AllianceJoinRow {
 public:
  ElementPtr Render() override {
    using enum CTAButton::StyleColor;
    const bool canJoin = AllianceUtils::CanJoinAlliance();
    auto root = GetComponentRoot();
    auto row = AddRow(root, "AllianceJoinInviteReceivedView",
                      "UI/SharedComponents/Chat/AllianceJoinInviteReceivedWidget", "ID_ALLIANCE_RECEIVED_JOIN_INVITE");
    AddButton(row, "AcceptButtonContainer", "ID_ACCEPT", canJoin, Primary, this,
              &AllianceJoinInviteReceivedMessageView::OnAcceptClicked);
    AddButton(row, "RejectButtonContainer", "ID_REJECT", canJoin, Secondary, this,
              &AllianceJoinInviteReceivedMessageView::OnRejectClick);
    return root;
  }

 private:
  void OnAcceptClicked() {
    // The lambda copies the invite's ID and the completion handler is static, so neither touches
    // this view, which may be gone by the time the player confirms or the reply arrives.
    InviteManager::ConfirmSwitch([id = Invite().id] { Hub::Find<InvitesManager>()->Accept(id, &OnAcceptComplete); });
  }
  // Once the player has joined, declines all their other invitations.
  static void OnAcceptComplete(const std::string& error, const std::string&, const engine::Json& result) {
    // Has to come before the test for an empty error. A reply with error "" and "err" set to
    // "full" would otherwise pass for a successful join, and the player's remaining invitations
    // would be declined although they joined nothing.
    if (IsFull(error, result)) return ShowAllianceFull();
    if (!error.empty()) return;
    Hub::Find<InvitesManager>()->RejectAllOfCategory(
        "alliance_join", [](const std::string& rejectError, const std::string& text) {
          // Prefers the readable text and falls back to the error code when the text is empty.
          if (!rejectError.empty()) WylApp::NoxCriticalError::ShowError(text.empty() ? rejectError : text);
        });
  }
  void OnRejectClick() {
    // Checked again on the click, because the answer may have changed since the buttons were
    // rendered. The reply to the rejection is ignored.
    if (!AllianceUtils::CanJoinAlliance()) return AllianceUtils::ShowCantJoinAllianceModal();
    Hub::Find<InvitesManager>()->Reject(Invite().id, [](const std::string&, const std::string&) {});
  }
};
// Nothing refers to this variable by name, so its whole effect lies in being constructed at
// startup; it is not dead code. The number is the row's height, which the history list needs for
// its layout, so it has to follow changes to the widget.
const ChatRow invitation("alliance_join", &ChatRow::CreateRow<AllianceJoinInviteReceivedMessageView>, 160,
                         MessageContext::Invite);

// The player's own pending request. It offers no buttons, so the shared row is all it renders, at
// a height of 90 instead of the invitation's 160.
class AllianceJoinRequestSentMessageView : public AllianceJoinRow {
 public:
  ElementPtr Render() override {
    auto root = GetComponentRoot();
    AddRow(root, "AllianceJoinRequestSentView", "UI/SharedComponents/Chat/AllianceJoinRequestSentWidget",
           "ID_ALLIANCE_SENT_JOIN_REQUEST");
    return root;
  }
};
const ChatRow sentRequest("alliance_join-sent", &ChatRow::CreateRow<AllianceJoinRequestSentMessageView>, 90,
                          MessageContext::Invite);

// ---- Requests to join the player's alliance

class AllianceJoinRequestReceivedMessageView : public MessageRow {
 public:
  static constexpr int kHeight = 160;  // also moves the row down: the officers' channel places rows by their upper edge

  // The buttons follow IsOpen, so an answered request is still listed but with both of them
  // disabled.
  ElementPtr Render() override {
    using enum CTAButton::StyleColor;
    auto root = GetComponentRoot();
    auto row = root->Add(
        Prefab("AllianceJoinRequestReceivedView", "UI/SharedComponents/Chat/AllianceJoinRequestReceivedWidget",
               GOP().SetYOffset(-kHeight).SetOnClick(this, &AllianceJoinRequestReceivedMessageView::OnClicked),
               Flags::PooledUI));
    row->Add(Bind("PlayerNameLabel", GOP().SetLabelText(PlayerNameUtils::UIFormat(Invite().senderName))));
    row->Add(Bind("MessageLabel", GOP().SetLabelText("ID_ALLIANCE_RECEIVED_JOIN_REQUEST")));
    row->Add(Bind("MessageTime", GOP().SetLabelText(ChatUtils::GetRelativeTimestamp(props->message->TS()))));
    AddButton(row, "AcceptButtonContainer", "ID_ACCEPT", IsOpen(), Primary, this,
              &AllianceJoinRequestReceivedMessageView::OnAcceptClicked);
    AddButton(row, "RejectButtonContainer", "ID_REJECT", IsOpen(), Secondary, this,
              &AllianceJoinRequestReceivedMessageView::OnRejectClick);
    return root;
  }

 private:
  const Hux::Zentro::Invite& Invite() const { return *props->message->invite; }
  bool IsOpen() const { return props->message->isActionable; }  // answered requests stay until the channel is left
  // Accepts the request in two stages. The member count known locally is compared first: with a
  // maximum of 50, 50 members show the modal at once and 49 send the request. Local data may be
  // out of date, so the reply is tested for "full" as well.
  void OnAcceptClicked() {
    if (!IsOpen()) return;
    const auto alliance = AllianceUtils::GetLocalAlliance();
    const AllianceConfig* level = alliance ? AllianceUtils::GetAllianceConfig(*alliance) : nullptr;
    // Without an alliance or its config the limit is unknown, and the click does nothing.
    if (!level) return;
    if (std::ssize(alliance->members()) >= level->maxMembers) return ShowAllianceFull();
    Hub::Find<InvitesManager>()->Accept(Invite().id,
                                        [](const std::string& error, const std::string&, const engine::Json& result) {
                                          if (IsFull(error, result)) ShowAllianceFull();
                                        });
  }
  void OnRejectClick() {
    if (IsOpen()) Hub::Find<InvitesManager>()->Reject(Invite().id, [](const std::string&, const std::string&) {});
  }
  // Opens the menu for the sender. IsOpen is not consulted, so this also works on requests that
  // have been answered.
  void OnClicked() {
    AudioClick::Play();
    PromptUtils::ShowPlayerChatContextMenu(Invite().sender.Value(), *props->message, {});
  }
};
// Uses the same constant as the Y offset in Render, so the reserved height and the shift can't
// drift apart.
const ChatRow receivedRequest("alliance_join-request", &ChatRow::CreateRow<AllianceJoinRequestReceivedMessageView>,
                              AllianceJoinRequestReceivedMessageView::kHeight, MessageContext::Invite);

// ---- Search results

class AllianceSearchResultView : public MessageRow {
 public:
  // Lays out one found alliance from the data in the message itself. AddLastDetail is virtual: it
  // is the one part that recommended alliances replace, so changes made here affect both kinds of
  // row.
  ElementPtr Render() override {
    const Hux::Zentro::Alliance& alliance = Alliance();
    auto root = GetComponentRoot();
    auto row = root->Add(Prefab("AllianceSearchResultView", "UI/SharedComponents/Chat/AllianceSearchResultWidget",
                                GOP(), Flags::PooledUI));
    const std::int32_t badge = AllianceUtils::GetAllianceBadgeId(alliance);
    row->Add(Bind("AllianceBadgeContainer"))->Add(AllianceBadgeView::Element({.badgeId = badge}));
    row->Add(Bind("AllianceNameLabel", GOP().SetLabelText(PlayerNameUtils::BuildName(alliance.tag, alliance.name))));
    AddDetail(row, "Label1", "ID_ALLIANCE_SEARCH_RESULT_LEVEL", std::to_string(AllianceUtils::GetLevel(alliance)));
    AddDetail(row, "Label2", "ID_ALLIANCE_SEARCH_RESULT_POWER",
              Localizer::FormatInteger(AllianceUtils::GetChaseScore(alliance)));
    AddDetail(row, "Label3", "ID_ALLIANCE_SEARCH_RESULT_MEMBERS", GetMembersLabel());
    AddLastDetail(row);
    AddJoinButton(row);
    AddButton(row, "ButtonContainer2", "ID_VIEW_ALLIANCE_SHORT", /*isActive=*/true, CTAButton::StyleColor::Primary,
              this, &AllianceSearchResultView::OnViewClicked);
    return root;
  }
  void ComponentDidMount() override {
    // An added or removed invite can change HasSentRequestToAlliance, and with it whether the
    // request button is active. Looping over a braced list requires both events to have the same
    // type.
    for (const auto event : {&InvitesManager::OnInviteAdded, &InvitesManager::OnInviteRemoved}) {
      Listen<InvitesManager>(event, &AllianceSearchResultView::OnInvite);
    }
  }

 protected:
  const Hux::Zentro::Alliance& Alliance() const { return *props->message->alliance; }
  // Fills "Label4". If no leader is found, the label keeps its caption with an empty value.
  virtual void AddLastDetail(const Row& row) const {
    const auto* leader = AllianceUtils::GetLeader(Alliance());
    AddDetail(row, "Label4", "ID_ALLIANCE_SEARCH_RESULT_LEADER", leader ? PlayerNameUtils::UIFormat(leader->name) : "");
  }

 private:
  // Joins a dimmed caption and a brighter value in one label; each "[-]" ends the colour opened
  // before it. The caption is localized here because it becomes part of a longer string, while the
  // value is inserted as it is.
  static void AddDetail(const Row& row, const char* label, const char* name, const std::string& value) {
    row->Add(Bind(label, GOP().SetLabelText(fmt::format(
                             "[{}]{}[-] [{}]{}[-]", StyleGuide::ColorToHex(StyleGuide::textLightAlpha70()),
                             Localizer::GetString(name), StyleGuide::ColorToHex(StyleGuide::textLight()), value))));
  }
  // For 42 members, a maximum of 50 and 7 who logged in within the last day, this gives "42/50 "
  // and then "[7 …]" in green, with the localized word for active. The inner brackets are visible
  // text, not a colour tag. Without a config the maximum reads 0.
  std::string GetMembersLabel() const {
    const AllianceConfig* level = AllianceUtils::GetAllianceConfig(Alliance());
    return fmt::format("{}/{} [{}][{} {}][-]", Alliance().numMembers, level ? level->maxMembers : 0,
                       StyleGuide::ColorToHex(StyleGuide::green()),
                       Alliance().GetMembersThatLoggedInWithin(Hux::Time::kSecondsPerDay),
                       Localizer::GetString("ID_ALLIANCE_ACTIVE"));
  }
  // Picks one state for the button, and the order of the tests matters. The player's own alliance
  // gets no button. A score that is too low comes next, for public and private alliances alike: if
  // 1000 is required and the player has 800, a disabled button names the 1000. Only then does it
  // matter whether joining needs a request.
  void AddJoinButton(const Row& row) {
    const Hux::Zentro::Alliance& alliance = Alliance();
    const std::int64_t aid = alliance.aid.Value();
    if (aid == AllianceUtils::LocalAID()) {
      row->Add(Bind("ButtonContainer"));
      return;
    }
    // Every variant of the button leads to OnJoinClicked, which therefore has to work out for
    // itself whether to join or to send a request.
    const auto addButton = [&](const std::string& label, bool isActive, CTAButton::StyleColor color) {
      AddButton(row, "ButtonContainer", label, isActive, color, this, &AllianceSearchResultView::OnJoinClicked);
    };
    const bool canJoin = AllianceUtils::CanJoinAlliance();
    using enum CTAButton::StyleColor;
    if (!alliance.CheckMemberJoinRequirementsGTE("gamestats.pcs", LocalPlayerUtils::GetStat("pcs"))) {
      const std::string score = std::to_string(AllianceUtils::GetMinJoinRequirement(alliance, "pcs"));
      return addButton(Localizer::Substitute("ID_CHASESCORE_LOW", "score", score), /*isActive=*/false, Primary);
    }
    if (!alliance.IsPublic()) {
      // Disabled once a request has been sent, so that the same alliance isn't asked twice.
      return addButton("ID_REQUEST", canJoin && !InviteManager::HasSentRequestToAlliance(aid), Secondary);
    }
    addButton(AllianceUtils::IsInAlliance() ? "ID_SWITCH" : "ID_JOIN", canJoin, Secondary);
  }

  void OnInvite(const std::shared_ptr<Hux::Zentro::Invite>&) { Rerender(); }  // the player's request may have changed
  // Only dispatches an action; the outcome is not handled here. IsPublic is read again at the
  // click and decides between joining directly and asking to be let in, matching the label chosen
  // in AddJoinButton.
  void OnJoinClicked() {
    if (!FeatureKillManager::IsFeatureActive(FeatureKillManager::ALLIANCE_JOIN))
      return FeatureKillManager::DisabledUI();
    const std::int64_t aid = Alliance().aid.Value();
    if (Alliance().IsPublic()) return Dispatcher::Dispatch(AllianceActions::TryToJoinAlliance{aid});
    Dispatcher::Dispatch(AllianceActions::RequestJoinAlliance{aid});
  }
  void OnViewClicked() { PromptUtils::ShowAllianceInfoPopup(Alliance().aid.Value()); }
};
const ChatRow foundAlliance("alliance-found", &ChatRow::CreateRow<AllianceSearchResultView>, 115,
                            MessageContext::SearchedAlliance);

// Shows the alliance's language where search results show the leader; all else is inherited.
class AllianceRecommendedResultView : public AllianceSearchResultView {
  void AddLastDetail(const Row& row) const override {
    const std::string& language = Alliance().language;
    // "de" becomes the key "ID_LANGUAGE_DE", and an empty language counts as international. The
    // key is set directly, without the caption and colours that AddDetail would add.
    row->Add(Bind("Label4", GOP().SetLabelText(language.empty() ? "ID_LANGUAGE_INTERNATIONAL"
                                                                : "ID_LANGUAGE_" + engine::ToUpper(language))));
  }
};
const ChatRow recommendedAlliance("alliance-recommended", &ChatRow::CreateRow<AllianceRecommendedResultView>, 115,
                                  MessageContext::RecommendedAlliance);

}  // namespace
}  // namespace SocialActivity
