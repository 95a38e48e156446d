/*
 * Fills a window with one player's profile, which is requested when the window opens and may
 * arrive later. SetupWindow stores the uid and asks for the profile; OnProfile keeps the result,
 * fills in the labels and goes on to ShowPortrait and Refresh. Refresh runs again when the player
 * returns to this window. While `profile` is still null, ShowPortrait, WindowReEntry and OnName do
 * nothing, whereas Refresh and InitButtons rely on their callers for it. Whether uid belongs to
 * the local player decides which buttons are shown and what they do.
 */
#include "client/social/profile/PlayerInfoPopup.h"

#include <fmt/format.h>

#include <algorithm>
#include <array>

#include "client/army/commanders/ClientCommanderUtils.h"
#include "client/core/runtime/Time.h"
#include "client/core/text/Localizer.h"
#include "client/fx/AudioClick.h"
#include "client/fx/FloatingTextManager.h"
#include "client/progression/tutorial/rules/NUEUtils.h"
#include "client/sdk/chat/UserProfileManager.h"
#include "client/sdk/social/Alliance.h"
#include "client/session/FeatureKillManager.h"
#include "client/session/LocalPlayerUtils.h"
#include "client/session/NoxTimeManager.h"
#include "client/session/PlayerDataManager.h"
#include "client/social/alliance/AllianceActions.h"
#include "client/social/AllianceBadge.h"
#include "client/social/AllianceUtils.h"
#include "client/social/leaderboards/LeaderboardUtils.h"
#include "client/social/PlayerNameUtils.h"
#include "client/social/profile/NewNameModal.h"
#include "client/social/profile/ProfileSelectorControllerView.h"
#include "client/social/profile/SwitchUserWidget.h"
#include "client/social/profile/UserProfileStore.h"
#include "client/social/PromptUtils.h"
#include "client/startup/AccountSelectDataManager.h"
#include "client/ui/kit/PlayerFaction.h"
#include "client/ui/kit/UIHelper.h"
#include "client/ui/view/Dispatcher.h"

REGISTER_CLASS(PlayerInfoPopup, NoxPopup);

using Hux::Localizer;
using Hux::Zentro::Hub;
using Hux::Zentro::UserProfileManager;

void PlayerInfoPopup::SetupWindow() {
  SetHudState(HUDVisibilityFlags::Minimal, HUDCurrencyFlags::Minimal, "ID_PLAYER_PROFILE");
  NoxPopup::SetupWindow();
  // Has to come before the first call of IsOwn, which would otherwise compare the initial 0.
  uid = InitData<std::int64_t>();
  // Stays hidden until OnProfile has filled it in and swaps it with the spinner.
  Details->SetActive(false);
  EditName->SetActive(IsOwn());
  SwitchUser->SetActive(IsOwn());
  if (IsOwn()) SetupSwitchUser();
  // The portrait may change before the profile has arrived; ShowPortrait then returns, and
  // OnProfile calls it later.
  Listen<PlayerDataManager>(&PlayerDataManager::OnPortraitChanged, &PlayerInfoPopup::ShowPortrait);
  Listen(NoxTimeManager::Instance().OnHuxTick, &PlayerInfoPopup::UpdateServerTime);
  // Without this call, the clock would show nothing useful until the first tick.
  UpdateServerTime();
  if (auto* profiles = Hub::Find<UserProfileManager>()) {
    // Comes last, so the window is already in its loading state when the answer arrives, however
    // early that is.
    profiles->GetProfile(uid, /*forceRefresh=*/false, {this, &PlayerInfoPopup::OnProfile});
  }
}

// Copies gridItem into the grid. The copy is activated explicitly, so gridItem itself can stay
// hidden as a template.
void PlayerInfoPopup::AddGear(const std::string& gearId) {
  SceneObject* line = UIHelper::AddChild(GearGrid, gridItem);
  line->Get<toolkit::Label>()->SetText(gearId);
  line->SetActive(true);
}

bool PlayerInfoPopup::IsOwn() const { return uid == LocalPlayerUtils::uid(); }

void PlayerInfoPopup::SetupSwitchUser() {
  const auto* accounts = Hub::Find<AccountSelectDataManager>();
  if (!accounts) return;
  // The card offers the faction that the player is not in now. A null account tells Populate that
  // there is none in that faction yet. The account needs to live just for this call, because the
  // press callbacks keep the faction and not the account.
  const std::string otherFaction = PlayerFaction::Opposite(LocalPlayerUtils::Faction());
  const auto account = PlayerFaction::IsTehlani(otherFaction) ? accounts->TehlaniData() : accounts->KovantData();
  SwitchUserWidget::Populate(*SwitchUser, otherFaction, account.get());
}

void PlayerInfoPopup::OnProfile(const std::string& error, const Profile& loaded) {
  // A missing profile counts as the failure, whatever `error` says. The window has nothing to show
  // then, so it closes.
  if (!loaded) {
    engine::log::Warning("Player profile doesn't exist {}", error);
    FloatingTextManager::SpawnTextUI("ID_ZENTRO_ERROR_UNKNOWN");
    return CloseWindow();
  }
  // Must be set before ShowPortrait and Refresh below, which read it.
  profile = loaded;
  LoadSpinner->SetActive(false);
  Details->SetActive(true);
  PlayerName->SetText(PlayerNameUtils::UIFormat(profile->name));
  PlayerID->SetText(Localizer::Substitute("ID_PLAYER_PROFILE_ID", "id", profile->puid));
  League->SetText(LocalPlayerUtils::cid());
  Language->SetText(profile->language);
  PlayerLevel->SetText(std::to_string(profile->levelRewards.Level));
  // The text id ends with the faction, so each faction can have its own name for the building.
  BuildingHeader->SetText("ID_BASE_Commons" + profile->faction);
  BuildingValue->SetText(std::to_string(profile->GetIntStat("cul")));
  ScoreValue->SetText(std::to_string(profile->GetIntStat("pcs")));
  ShowPortrait();
  Refresh();
}

// Refreshes the profile, because the player may have changed it in a window above this one.
void PlayerInfoPopup::WindowReEntry() {
  NoxPopup::WindowReEntry();
  // If the profile is still loading, nothing is lost by skipping this, because OnProfile calls
  // Refresh itself.
  if (profile) Refresh();
}

void PlayerInfoPopup::Refresh() {
  // Hides the previous alliance first. A player who has left theirs shows none, and a player who
  // has one shows it again when the answer arrives.
  ShowAlliance(nullptr);
  if (profile->aid.Valid()) {
    AllianceUtils::GetAlliance(profile->aid.Value(), {this, &PlayerInfoPopup::ShowAlliance});
  }
  InitButtons();
}

void PlayerInfoPopup::ShowPortrait() {
  if (!profile) return;
  // The path is empty if no usable picture is chosen; the player's strongest commander then takes
  // its place.
  const std::string chosenPath = UserProfileStore::GetPicturePath(UserProfileStore::Instance().GetUserPicture(uid));
  PlayerProfile->SetBaseTexturePath(chosenPath.empty() ? ClientCommanderUtils::GetStrongestCommanderSprite(uid)
                                                       : chosenPath);
}

void PlayerInfoPopup::ShowAlliance(const std::shared_ptr<Hux::Zentro::Alliance>& alliance) {
  Alliance->SetActive(alliance != nullptr);
  // Removed before the null check and before Create, so the icon starts out empty both when the
  // alliance is gone and when it is replaced.
  AllianceBadge::Remove(*AllianceIcon);
  if (!alliance) return;
  AllianceName->SetText(AllianceUtils::GetAllianceTagName(*alliance));
  AllianceRank->SetText(AllianceUtils::GetAllianceRankByUid(uid, *alliance));
  AllianceBadge::Create(*AllianceIcon, AllianceUtils::GetAllianceBadgeId(*alliance));
}

// ---- Buttons

// Makes the buttons narrower if all three are shown.
static void FitButtonWidths(const std::array<engine::Ref<engine::SceneObject>, 3>& buttons) {
  // Three narrow buttons take 3 * 175 = 525, which is slightly less than two full ones with 2 *
  // 271 = 542.
  constexpr int kNarrowWidth = 175, kFullWidth = 271;
  const bool areAllActive = std::ranges::all_of(buttons, [](const auto& each) { return each->IsActive(); });
  for (const auto& button : buttons) {
    button->Get<toolkit::Widget>()->SetWidth(areAllActive ? kNarrowWidth : kFullWidth);
  }
}

void PlayerInfoPopup::InitButtons() {
  const bool hasAlliance = profile->aid.Valid();
  const bool isOwn = IsOwn();
  // Until the island is complete, all four buttons below are hidden.
  const bool isOnIsland = !NUEUtils::IsNUEIslandComplete();
  EditPortrait->SetActive(!isOnIsland && isOwn &&
                          FeatureKillManager::IsFeatureActive(FeatureKillManager::PLAYER_PROFILE_PORTRAIT));
  MailButton->SetActive(!isOnIsland);
  // The label must be found even if the line above has just hidden its button, so inactive objects
  // are searched too.
  MailButton->GetInChildren<toolkit::Label>(engine::Inactive::Included)->SetText(isOwn ? "ID_LEADERBOARDS" : "ID_CHAT");
  // Not shown on the player's own profile, so the three buttons can be visible together just on
  // somebody else's.
  InviteButton->SetActive(!isOwn && !isOnIsland && AllianceUtils::CanLocalPlayerInvite(*profile));
  ViewAllianceButton->SetActive(!isOnIsland && (hasAlliance || isOwn));
  ViewAllianceButton->GetInChildren<toolkit::Label>(engine::Inactive::Included)
      ->SetText(hasAlliance ? "ID_VIEW_ALLIANCE" : "ID_CREATE_ALLIANCE");
  // Has to stay last, because it reads the active states that are set above.
  FitButtonWidths({MailButton, InviteButton, ViewAllianceButton});
}

void PlayerInfoPopup::OnName() {
  if (!profile || !IsOwn()) return;
  AudioClick::Play();
  NewNameModal::Open({this, &PlayerInfoPopup::OnRenamed});
}

void PlayerInfoPopup::OnRenamed(const std::string& name) {
  // An empty name means that nothing has changed, so the label keeps its text.
  if (!name.empty()) PlayerName->SetText(PlayerNameUtils::UIFormat(name));
}

void PlayerInfoPopup::OnPortrait() {
  // InitButtons has already decided whether the portrait may be edited, and the state of this
  // object holds the answer.
  if (!EditPortrait->IsActive()) return;
  AudioClick::Play();
  ProfileSelectorControllerView::Open();
}

void PlayerInfoPopup::OnMail() {
  AudioClick::Play();
  // Leaves this window open beneath the leaderboard, whereas a private chat replaces it.
  if (IsOwn()) return LeaderboardUtils::OpenLeaderboardPopup();
  CloseWindow();
  PromptUtils::StartPrivateChat(uid);
}

void PlayerInfoPopup::OnInvite() {
  AudioClick::Play();
  // The window may be gone when the answer arrives, so the callback holds a Ref and tests it.
  // InitButtons then checks again whether the player can still be invited.
  AllianceUtils::InvitePlayer(*profile, [self = Ref<PlayerInfoPopup>(this)](bool) {
    if (self) self->InitButtons();
  });
}

void PlayerInfoPopup::OnAlliance() {
  AudioClick::Play();
  // Without an alliance, InitButtons shows this button just on the player's own profile, so the
  // form to create one is meant for the local player.
  if (profile->aid.Valid()) return PromptUtils::ShowAllianceInfoPopup(profile->aid.Value());
  ReactiveViewLayer::Dispatcher::Dispatch(AllianceActions::ShowCreateDetails{});
}

void PlayerInfoPopup::UpdateServerTime() {
  const int now = Hux::Time::Now();
  // For example, 93784 seconds give 1563 minutes, so the hour is 26 % 24 = 2, the minute 3 and the
  // second 4, shown as "UTC: 2:03:04". The hour is not padded.
  const int minutes = now / 60;
  ServerTime->SetText(fmt::format("UTC: {}:{:02}:{:02}", minutes / 60 % 24, minutes % 60, now % 60));
}
