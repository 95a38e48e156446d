/*
 * Draws an alliance's profile and carries out what the player taps there. Mounting subscribes to
 * alliance, member and invite events and requests the details; most events merely mark the view
 * dirty, and Render then takes the current alliance from the manager's cache. The buff lines come
 * from a second request, sent once the details have arrived. Joining, requesting and editing go
 * out through AllianceUtils, InviteManager or AlliancesManager. Leaving takes its own path, which
 * closes the popup through the UI queue.
 */
#include "client/social/alliance/AllianceInfoView.h"

#include <algorithm>

#include "client/core/text/Localizer.h"
#include "client/fx/FloatingTextManager.h"
#include "client/rules/data/AllianceRows.h"
#include "client/rules/data/RulesFacade.h"
#include "client/rules/data/WorldRulesFacade.h"
#include "client/sdk/rewards/Buff.h"
#include "client/sdk/social/AlliancesManager.h"
#include "client/sdk/social/InvitesManager.h"
#include "client/session/FeatureKillManager.h"
#include "client/session/goods/BuffUtils.h"
#include "client/session/LocalPlayerUtils.h"
#include "client/social/alliance/AllianceBadgeView.h"
#include "client/social/alliance/AllianceDetails.h"
#include "client/social/AllianceUtils.h"
#include "client/social/chat/ChatPopup.h"
#include "client/social/chat/InviteManager.h"
#include "client/social/PromptUtils.h"
#include "client/store/StoreWindow.h"
#include "client/ui/kit/ContextMenuView.h"
#include "client/ui/kit/GenericModal.h"
#include "client/ui/UISurfaceQueueManager.h"
#include "client/ui/window/blockers/BusyBlockerManager.h"
#include "engine/core/Log.h"

using Hux::Localizer;
using Hux::Zentro::AlliancesDB;
using Hux::Zentro::AlliancesManager;
using Hux::Zentro::InvitesManager;
using ReactiveViewLayer::Dispatcher;
using ReactiveViewLayer::ElementPtr;

// ---- Alliance data

bool AllianceInfoView::IsOwn() const { return props->aid == AllianceUtils::LocalAID(); }

// The order matters: alliance_ is dereferenced only after the null check, so this is false until
// the alliance has loaded. Callers rely on a true result to mean that alliance_ is set.
bool AllianceInfoView::CanEditAllianceInfo() const {
  return IsOwn() && alliance_ && AllianceUtils::HasEntitlement(LocalPlayerUtils::uid(), *alliance_, "change_data");
}

void AllianceInfoView::ComponentDidMount() {
  announcement->onSubmit += {this, &AllianceInfoView::SubmitAnnouncement};
  Listen<AlliancesManager>(&AlliancesManager::OnResourceChange, &AllianceInfoView::OnResourceChange);
  Listen<AlliancesManager>(&AlliancesManager::OnLocalUserAllianceUpdated, &AllianceInfoView::OnAllianceChange);
  Listen<AlliancesManager>(&AlliancesManager::OnLocalUserChangedAlliance, &AllianceInfoView::OnAllianceChange);
  Listen<AlliancesManager>(&AlliancesManager::OnLocalUserPromoted, &AllianceInfoView::OnAllianceChange);
  Listen<AlliancesManager>(&AlliancesManager::OnLocalUserDemoted, &AllianceInfoView::OnAllianceChange);
  Listen<AlliancesManager>(&AlliancesManager::OnLocalUserLeft, &AllianceInfoView::OnLeft);
  // This registration with the Dispatcher is paired with the UnregisterHandler call in
  // ComponentWillUnmount; keep the two in step.
  Dispatcher::RegisterHandler(this, &AllianceInfoView::OnAllianceQuit);
  // Events are grouped by the arguments they pass: member events carry the member and its
  // alliance, invite events an invite. An event with other arguments needs a handler of its own.
  for (const auto event :
       {&AlliancesManager::OnMemberJoined, &AlliancesManager::OnMemberLeft, &AlliancesManager::OnMemberKicked,
        &AlliancesManager::OnMemberPromoted, &AlliancesManager::OnMemberDemoted}) {
    Listen<AlliancesManager>(event, &AllianceInfoView::OnMemberChange);
  }
  for (const auto event :
       {&InvitesManager::OnInviteAdded, &InvitesManager::OnInviteRejected, &InvitesManager::OnInviteRemoved}) {
    Listen<InvitesManager>(event, &AllianceInfoView::OnInviteChange);
  }
  AlliancesManager* manager = AlliancesManager::Instance();
  if (!manager) return;
  if (manager->DB.config) announcement->characterLimit = manager->DB.config->msg_max_len;
  engine::log::Info("Getting alliance details for {}", props->aid.Value());
  // Both requests below share this callback, so whichever is sent, the reply ends in OnDetails.
  const AlliancesManager::Callback onReply = Hux::BlockingUiAction::Wrap(
      this, QueltBlockerFlag::BlockingCommunication(), AlliancesManager::Callback(this, &AllianceInfoView::OnDetails));
  if (IsOwn() && manager->RefreshOnScreenEnter()) {
    manager->Refresh(onReply);
  } else {
    manager->GetAllianceDetails(props->aid, onReply);
  }
}

// Failure is recognized by the alliance being absent from the database, whatever the error text
// says. The player then gets a floating message and the window closes, since there is nothing to
// show. On success the alliance isn't stored here: marking the view dirty makes Render look it up.
void AllianceInfoView::OnDetails(const std::string&, const AlliancesDB& db) {
  const AlliancePtr alliance = db.GetAlliance(props->aid);
  if (!alliance) {
    engine::log::Info("Current Alliance is null??");
    FloatingTextManager::SpawnTextUI("ID_ALLIANCE_MANAGE_ERROR_FETCH");
    return (*window)->CloseWindow();
  }
  engine::log::Info("Loaded alliance details for {}", alliance->name);
  MarkDirty();
  // The reply may arrive after the view is gone, so the lambda holds a Ref and checks it before
  // touching any member. A null list leaves the buff lines as they are.
  AlliancesManager::Instance()->GetAllianceBuffs(
      props->aid, [self = engine::Ref(this)](const Hux::Zentro::BuffList* buffs) {
        if (!self || !buffs) return;
        for (const auto& buff : *buffs) {
          const RulesFacade& rules = RulesFacade::Instance();
          const bool isDisplayable = rules.rulesIndexer->displayableGoods.contains(buff->id);  // most buffs are not
          const std::string& name = buff->localizedName;
          // A buff's own localized name is used only if the buff isn't a displayable good and the
          // name isn't empty. Otherwise the rules supply the name. With the name "Harvest" and
          // quantity 5, the line reads "Harvest +5".
          const std::string text =
              isDisplayable || name.empty() ? rules.GetDisplayableGoodById(buff->id, {})->FlavorName() : name;
          auto& lines = BuffUtils::IsSeasonBuff(buff.get()) ? self->seasonBuffs_ : self->otherBuffs_;
          lines.push_back(fmt::format("{} +{}", text, buff->quantity));
        }
        self->MarkDirty();
      });
}

void AllianceInfoView::ComponentWillUnmount() {
  Dispatcher::UnregisterHandler(this, &AllianceInfoView::OnAllianceQuit);
}

// Ignores a null alliance and any alliance other than the one shown, so leaving one alliance
// doesn't close the profile of another. A match is treated just like a dispatched AllianceQuit.
void AllianceInfoView::OnLeft(const AlliancePtr& alliance) {
  if (alliance && alliance->aid == props->aid) OnAllianceQuit({});
}

// Closes the profile after the player has left the alliance, and opens the alliance search, unless they have already
// joined another one.
void AllianceInfoView::OnAllianceQuit(const AllianceActions::AllianceQuit&) {
  // Captures the window rather than the view, because the view may be gone by the time the queue
  // runs this. The cast yields null if the window no longer exists, and closing is then skipped.
  // Membership is checked when the lambda runs, not when it is queued, so that a player who has
  // joined another alliance by then doesn't get the search.
  const auto openAllianceSearch = [popup = *window](const engine::Value&, const UISurfaceQueueManager::DoneCallback&) {
    if (auto* infoPopup = dynamic_cast<AllianceInfoPopup*>(popup.Get())) infoPopup->ClosePopup();
    if (!AllianceUtils::IsInAlliance()) ChatPopup::OpenAtAllianceSearch();
  };
  UISurfaceQueueManager::Instance()->Add(openAllianceSearch, 0, 0, {}, UISurfaceQueueManager::TriggerFlags::Immediate);
}

// ---- Rendering

ElementPtr AllianceInfoView::Render() {
  const AlliancesManager* manager = AlliancesManager::Instance();
  // The only place that sets alliance_. A miss in the cache leaves the earlier pointer untouched.
  if (const AlliancePtr cached = manager ? manager->DB.GetAlliance(props->aid) : nullptr) alliance_ = cached;
  const AlliancePtr alliance = alliance_;
  auto root = GetComponentRoot();
  auto page = root->Add(Prefab("AllianceInfoWidget", "UI/SharedComponents/AllianceInfoWidget"));
  // Stands before the early return so that the input is also switched off while the alliance is
  // still loading.
  page->Add(Bind("Announcement", GOP().SetActive(CanEditAllianceInfo())));
  if (!alliance) return root;

  const auto setLabel = [&](const char* label, const std::string& text) {
    page->Add(Bind(label, GOP().SetLabelText(text)));
  };
  const auto* leader = AllianceUtils::GetLeader(*alliance);
  const AllianceConfig* level = AllianceUtils::GetAllianceConfig(*alliance);
  setLabel("AllianceName", AllianceUtils::GetAllianceTagName(*alliance));
  setLabel("LeaderName", leader ? leader->name : "");
  setLabel("ChaseScore", Localizer::FormatInteger(AllianceUtils::GetChaseScore(*alliance)));
  setLabel("MinChaseScore", Localizer::FormatInteger(AllianceUtils::GetMinJoinRequirement(*alliance, "pcs")));
  // Without a config for the alliance's level, the maximum is shown as 0.
  setLabel("Members", Localizer::Substitute("ID_BASIC_RATIO")
                          .Param("number1", std::to_string(alliance->GetMemberCount(1, "")))
                          .Param("number2", std::to_string(level ? level->maxMembers : 0))
                          .Build());
  const char* type = "ID_CLOSED";
  // The order decides: a public alliance shows as public whether or not it allows requests, and
  // "closed" remains for one that is neither public nor open to requests.
  if (alliance->IsPublic()) {
    type = "ID_PUBLIC";
  } else if (alliance->AllowsRequests()) {
    type = "ID_INVITE_ONLY";
  }
  setLabel("AllianceType", type);
  setLabel("Language", alliance->language);
  setLabel("AnnouncementLabel", alliance->msg);
  page->Add(Bind("Icon"))->Add(AllianceBadgeView::Element({.badgeId = AllianceUtils::GetAllianceBadgeId(*alliance)}));
  AddLevel(page, *alliance);
  AddBuffs(page);

  AddButtons(*page->Add(Bind("Buttons")), *alliance);
  return root;
}

void AllianceInfoView::AddButtons(ReactiveViewLayer::ViewElement& row, const Alliance& alliance) {
  // The container is bound even when hidden, because it belongs to the prefab and has to be
  // switched off explicitly. The button inside is created only when visible.
  const auto addButton = [&](const char* container, bool isVisible, CTAButtonProperties button) {
    auto element = row.Add(Bind(container, GOP().SetActive(isVisible)));
    if (isVisible) element->Add(CTAButtonView::OneLineContainerSized("Button", std::move(button)));
  };
  const auto secondary = [&](const char* label, void (AllianceInfoView::*onClick)()) -> CTAButtonProperties {
    return {.label1 = label, .color = CTAButton::StyleColor::Secondary, .onClick = {this, onClick}};
  };
  // Joining is offered only for another alliance on the player's own continent id and faction, and
  // only while the feature is active. These conditions hide the button; JoinButton merely disables
  // it when the player can't join at the moment.
  const bool canJoin = !IsOwn() && FeatureKillManager::IsFeatureActive(FeatureKillManager::ALLIANCE_JOIN) &&
                       alliance.cid == LocalPlayerUtils::cid() && alliance.faction == LocalPlayerUtils::Faction();
  addButton("MemberListButton", /*isVisible=*/true, secondary("ID_MEMBERS", &AllianceInfoView::OpenMemberList));
  addButton("AllianceShopButton", /*isVisible=*/true, secondary("ID_UI_STORE", &AllianceInfoView::OnShop));
  addButton("AllianceBenefitsButton", /*isVisible=*/true,
            secondary("ID_ALLIANCE_BENEFITS", &AllianceInfoView::OnBenefits));
  addButton("ManageButton", IsOwn(),
            secondary(CanEditAllianceInfo() ? "ID_ALLIANCE_MANAGE_MANAGE" : "ID_ALLIANCE_MANAGE_LEAVE",
                      &AllianceInfoView::ShowManageMenu));
  addButton("JoinButton", canJoin, JoinButton(alliance));
}

// The XP values are totals, and a level's config holds the total at which that level ends, so the
// previous level's value is where this one starts. If level 2 ends at 1000, level 3 at 1500 and
// the alliance has 1200, startXp is 1000 and the bar shows 200 of 500, a fraction of 0.4. Level 1
// has no predecessor and starts at 0.
void AllianceInfoView::AddLevel(const ElementPtr& page, const Alliance& alliance) const {
  const AllianceConfig* level = AllianceUtils::GetAllianceConfig(alliance);
  const std::int32_t levelNumber = AllianceUtils::GetLevel(alliance);
  const AllianceConfig* previousLevel =
      levelNumber > 1 ? WorldRulesFacade::Instance().GetAllianceConfigForLevel(levelNumber - 1) : nullptr;
  const std::int32_t startXp = previousLevel ? previousLevel->allianceXP : 0;
  const std::int32_t xpInLevel = AllianceUtils::GetAllianceXP(alliance) - startXp;
  const std::int32_t xpOfLevel = level ? level->allianceXP - startXp : 0;
  const bool isHighest = xpInLevel >= xpOfLevel;  // if there were a next level, the alliance would have reached it
  const std::string ratio = Localizer::Substitute("ID_BASIC_RATIO")
                                .Param("number1", Localizer::FormatInteger(xpInLevel))
                                .Param("number2", Localizer::FormatInteger(xpOfLevel))
                                .Build();
  // Testing isHighest first also avoids a division by zero when the level has no config or spans
  // no XP.
  const float fraction = isHighest ? 1 : static_cast<float>(xpInLevel) / static_cast<float>(xpOfLevel);
  page->Add(Bind("Level/AllianceLevel", GOP().SetLabelText(std::to_string(levelNumber))));
  page->Add(Bind("ProgressBar", GOP().SetActive(level).SetProgressBar(fraction)));
  page->Add(Bind("AllianceXP", GOP().SetActive(level).SetLabelText(isHighest ? "ID_UI_MAX_LEVEL_REACHED" : ratio)));
}

// Title and list are switched together, so an empty group leaves no orphaned heading.
void AllianceInfoView::AddBuffs(const ElementPtr& page) const {
  const auto addBuffs = [&](const char* title, const char* list, const std::vector<std::string>& buffs) {
    page->Add(Bind(title, GOP().SetActive(!buffs.empty())));
    page->Add(Bind(list, GOP().SetActive(!buffs.empty()).SetLabelText(fmt::format("{}", fmt::join(buffs, "\n")))));
  };
  addBuffs("BuffArea/SeasonLabel", "BuffArea/BuffGridSeason", seasonBuffs_);
  addBuffs("BuffArea/SSLabel", "BuffArea/BuffGridAlliance", otherBuffs_);
}

// The first match wins: a public alliance can be joined directly, even with an invite pending;
// next comes accepting an invite, then a request already sent, and last sending a request. The
// disabled style set at the start survives every branch, since none of them enables the button
// again. A sent request gets no click handler at all.
CTAButtonProperties AllianceInfoView::JoinButton(const Alliance& alliance) {
  const std::int64_t aid = alliance.aid.Value();
  CTAButtonProperties button;
  if (!AllianceUtils::CanJoinAlliance()) button.style = CTAButton::Style::Disabled;
  if (alliance.IsPublic()) {
    button.label1 = AllianceUtils::IsInAlliance() ? "ID_SWITCH" : "ID_JOIN";
    button.onClick = {this, &AllianceInfoView::OnJoinAlliance};
  } else if (InviteManager::HasInviteFromAlliance(aid)) {
    button.label1 = "ID_ACCEPT_INVITE";
    button.onClick = {this, &AllianceInfoView::OnAcceptInvite};
  } else if (InviteManager::HasSentRequestToAlliance(aid)) {
    button.label1 = "ID_REQUEST_SENT";
    button.style = CTAButton::Style::Disabled;
  } else {
    button.label1 = "ID_REQUEST";
    button.onClick = {this, &AllianceInfoView::OnRequestJoin};
  }
  return button;
}

// ---- Player actions

void AllianceInfoView::OpenMemberList() {
  if (alliance_) PromptUtils::ShowAllianceMemberList(*alliance_);
}

void AllianceInfoView::OnShop() { StoreWindow::Open(/*debugMode=*/false, StoreTab::AllianceStore); }

void AllianceInfoView::OnBenefits() { FeatureKillManager::DisabledUI(); }

void AllianceInfoView::ShowManageMenu() {
  const auto askToSwitch = [] {  // to join or found another alliance
    GenericModal::OpenWithTwoButtons({.title = "ID_SWITCH_ALLIANCE_TITLE",
                                      .msg = "ID_ALLIANCE_SWITCH_OR_CREATE_NEW",
                                      .leftButtonText = "ID_SWITCH",
                                      .rightButtonText = "ID_CREATE_ALLIANCE_BUTTON"},
                                     [](bool leftTapped, bool rightTapped) {
                                       if (leftTapped) Dispatcher::Dispatch(AllianceActions::SwitchAlliance());
                                       if (rightTapped) Dispatcher::Dispatch(AllianceActions::ShowCreateDetails());
                                     });
  };
  // Members without the right to edit skip the menu and go straight to the dialog, matching their
  // "leave" label. Past this line alliance_ is known to be set, which the badge lookup needs.
  if (!CanEditAllianceInfo()) return askToSwitch();
  constexpr int kAllianceIconSize = 100;
  const std::int32_t badge = AllianceUtils::GetAllianceBadgeId(*alliance_);
  ContextMenuView::Builder menu(
      1, [badge] { return AllianceBadgeView::Element({.badgeId = badge, .width = kAllianceIconSize}); });
  menu.StartGroup()
      .AddButton("ID_ALLIANCE_MANAGE_EDIT", [] { Dispatcher::Dispatch(AllianceActions::ShowEditDetails()); })
      .AddButton("ID_ALLIANCE_MANAGE_LEAVE", askToSwitch);
  ContextMenuView::Open(AllianceStore::Instance().GetAllianceName(props->aid.Value()),
                        "ID_ALLIANCE_MANAGEMENT_SUBTITLE", menu.Build());
}

// An empty error string means success, so only refusals are logged.
static void LogRefusal(const std::string& error) {
  if (!error.empty()) engine::log::Warning("Error: {}", error);
}

// The callback captures nothing, so it may run after the view is gone. A successful join reaches
// the view through the events subscribed to in ComponentDidMount.
void AllianceInfoView::OnJoinAlliance() {
  AllianceUtils::JoinAlliance(props->aid.Value(),
                              [](const std::string& error, const AlliancesDB&) { LogRefusal(error); });
}

void AllianceInfoView::OnRequestJoin() { AllianceUtils::RequestJoin(props->aid.Value(), {}); }

void AllianceInfoView::OnAcceptInvite() { InviteManager::AcceptInvite(props->aid.Value()); }

// Sends the typed text as the alliance's new message. An empty input is not sent; the field
// returns to the current message instead.
void AllianceInfoView::SubmitAnnouncement() {
  const std::string message = announcement->Value();
  if (!alliance_ || message.empty()) return ResetAnnouncement();
  AllianceDetails details(*alliance_);
  details.allianceName = details.allianceTag = "";  // empty: unchanged
  details.allianceMessage = message;
  auto data = details.ToAllianceCreateData();
  // Carries over the alliance's existing data, replacing whatever ToAllianceCreateData put there,
  // so that the update is sent with the current values.
  data.data = alliance_->data;
  AlliancesManager::Instance()->UpdateAlliance(
      data, [self = engine::Ref(this)](const std::string& error, const AlliancesDB&) {
        LogRefusal(error);
        // Only success triggers a redraw. After a refusal the typed text isn't reset here, so the
        // player can try again.
        if (error.empty() && self) self->MarkDirty();
      });
}

void AllianceInfoView::ComponentDidUpdate() {
  // The default text records which message the field was last filled with. A difference therefore
  // means that the alliance's message has changed since then, not that the player has typed. While
  // the field has focus the reset is put off until a later update finds it without focus.
  const bool isNew = alliance_ && announcement->DefaultText() != alliance_->msg;
  if (isNew && !announcement->HasFocus()) ResetAnnouncement();  // otherwise the player may have written something
}

void AllianceInfoView::ResetAnnouncement() {
  if (!alliance_) return;
  // Both are needed: the value is what the player sees and edits, and the default text is what
  // ComponentDidUpdate compares. If only the value were set, every later update would reset the
  // field again.
  announcement->SetDefaultText(alliance_->msg);
  announcement->SetValue(alliance_->msg);
}
