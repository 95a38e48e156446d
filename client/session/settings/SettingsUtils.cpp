/*
 * Opens the settings menu and everything that can be reached from it. The general and notification
 * pages are built from rows of the rules data and handed to SettingsPopup, while the other pages
 * have popups of their own. Web pages go through OpenLink, which ignores missing addresses.
 * Support first gathers facts about the player for the support service and falls back to
 * HelpPopup.
 */
#include "client/session/settings/SettingsUtils.h"

#include "client/core/runtime/Time.h"
#include "client/core/runtime/Version.h"
#include "client/core/text/Localizer.h"
#include "client/rules/data/RulesFacade.h"
#include "client/rules/data/SettingsRows.h"
#include "client/sdk/hub/Hub.h"
#include "client/sdk/login/ExternalServices.h"
#include "client/sdk/login/LoginManager.h"
#include "client/sdk/login/TosManager.h"
#include "client/sdk/login/User.h"
#include "client/sdk/services/URLManager.h"
#include "client/sdk/social/Alliance.h"
#include "client/session/FeatureBlockerManager.h"
#include "client/session/FeatureKillManager.h"
#include "client/session/settings/AccountPopup.h"
#include "client/session/settings/CreditsPopup.h"
#include "client/session/settings/HelpPopup.h"
#include "client/session/settings/LegalPopup.h"
#include "client/session/settings/SettingsPopup.h"
#include "client/social/AllianceUtils.h"
#include "client/social/chat/BlockPopup.h"
#include "client/ui/hud/HUDScreen.h"
#include "client/ui/kit/ContextMenuView.h"

using Hux::Zentro::Hub;
using Hux::Zentro::TosManager;

static const HUDScreen settingsMenu({.name = "Settings",
                                     .flag = HUDVisibilityFlags::Settings,
                                     .feature = FeatureKillManager::SETTINGS_MENU,
                                     .element = GameElement::SETTINGS,
                                     .waitsForSurfaces = false,
                                     .open = &SettingsUtils::BuildSettingsMenu});

void SettingsUtils::BuildSettingsMenu() {
  // Checked here rather than by the callers, since both the HUD entry above and the back button of
  // a SettingsPage lead to this function.
  if (FeatureBlockerManager::Instance().IsElementDisabled(GameElement::SETTINGS)) return;
  ContextMenuView::Builder menu(2);
  auto group = menu.StartGroup();
  group.AddButton("ID_SETTINGS_GENERAL", &ShowGeneralSettings)
      .AddButton("ID_SETTINGS_ACCOUNT", &ShowAccount)
      .AddButton("ID_SETTINGS_NOTIFICATIONS", &ShowNotificationSettings)
      .AddButton("ID_SETTINGS_BLOCKED_USERS", &ShowBlockedUsers)
      .AddButton("ID_SETTINGS_SUPPORT", &ShowSupport);
  // Hiding the feature removes the button. Merely disabling it is handled in ShowCredits, where
  // the button stays but a tap opens nothing.
  if (!FeatureKillManager::IsFeatureHidden(FeatureKillManager::CREDITS))
    group.AddButton("ID_SETTINGS_CREDITS", &ShowCredits);
  group.AddButton("ID_SETTINGS_LEGAL", &ShowLegal);
  ContextMenuView::Open("ID_SETTINGS_TITLE",
                        Hux::Localizer::Substitute("ID_VERSION", "version", Hux::Version::GetVersion()), menu.Build());
}

// ---- Pages of the game

static void OpenPage(const char* title, std::string_view page) {
  std::vector<SettingsPopup::PrefItem> prefs;
  for (const SettingsConfig* row : RulesFacade::Instance().GetSettingsForPage(page)) {
    // A row that names no feature is never off. Only the notifications page drops rows that are
    // off; the general page keeps them, and SettingsPopup itself leaves out the connection row
    // when that feature is hidden.
    const bool isOff = !row->featureKill.empty() && !FeatureKillManager::IsFeatureActive(row->featureKill);
    if (page == SettingsUtils::kNotificationsPage && isOff) continue;
    // The values follow the order of PrefItem's fields, so reordering that struct breaks this
    // line. The remaining fields keep their defaults until SettingsPopup sets up the row.
    prefs.push_back({row->id, row->defaultValue, row->group, row->header});
  }
  SettingsPopup::Open(title, std::move(prefs));
}

void SettingsUtils::ShowGeneralSettings() { OpenPage("ID_SETTINGS_GENERAL", KGeneralPage); }
void SettingsUtils::ShowNotificationSettings() { OpenPage("ID_SETTINGS_NOTIFICATIONS", kNotificationsPage); }
void SettingsUtils::ShowAccount() { AccountPopup::Open(); }
void SettingsUtils::ShowLegal() { LegalPopup::Open(); }

void SettingsUtils::ShowCredits() {
  if (!FeatureKillManager::IsFeatureDisabled(FeatureKillManager::CREDITS)) CreditsPopup::Open();
}

void SettingsUtils::ShowBlockedUsers() {
  // Unlike ShowCredits, which stays silent, this calls DisabledUI when the feature is not active.
  if (!FeatureKillManager::IsFeatureActive(FeatureKillManager::BLOCK_CHAT_USER))
    return FeatureKillManager::DisabledUI();
  BlockPopup::Open();
}

// ---- Web pages

static void OpenLink(std::string (TosManager::*link)() const, const char* from) {
  // The getter is passed as a member pointer, so the address is read at the moment of the tap.
  // Skipping an empty one lets LegalPopup::OnOptional request both extra pages and open just those
  // that exist.
  const std::string url = (Hub::Instance()->TosManager->*link)();
  if (!url.empty()) Hub::Instance()->URLManager->HandleUrl(url, from);
}

void SettingsUtils::ShowTermsOfUse() { OpenLink(&TosManager::GetToSLink, "options.termsOfUse"); }
void SettingsUtils::ShowPrivacyPolicy() { OpenLink(&TosManager::GetPrivacyPolicyLink, "options.privacyPolicy"); }
void SettingsUtils::ShowAdChoices() { OpenLink(&TosManager::GetAdChoiceLink, "options.adChoices"); }
void SettingsUtils::ShowAttributions() { OpenLink(&TosManager::GetAttributionsLink, "options.attribution"); }
void SettingsUtils::ShowFurtherNotice() { OpenLink(&TosManager::GetFurtherNoticeLink, "options.furtherNotice"); }
void SettingsUtils::ShowDontSellInfo() { OpenLink(&TosManager::GetDontSellInfoLink, "options.dontSellInfo"); }

// ---- Help

static engine::Json SupportTags(const Hux::Zentro::User& user) {
  constexpr int kNewPlayerSeconds = 7 * Hux::Time::kSecondsPerDay;
  const int revenue = user.Revenue;
  const char* customerTag = "customer";
  // Tests run from the highest limit down, and the limits themselves belong to the lower tier:
  // 300101 gives platinum_vip, 300100 gives vip, 30100 gives customer, and 0 gives unpaid. Exactly
  // one of these tags is added, ahead of the others.
  if (revenue > 300100) {
    customerTag = "platinum_vip";
  } else if (revenue > 30100) {
    customerTag = "vip";
  } else if (revenue < 1) {
    customerTag = "unpaid";
  }
  engine::Json tags;
  tags.Append(customerTag);
  // The limit is inclusive: an account that is exactly seven days old still counts as new, and one
  // of eight days does not.
  if (Hux::Time::Since(user.JoinDate) <= kNewPlayerSeconds) tags.Append("new_player");
  if (user.CurrentRegular) tags.Append("regulars");
  return tags;
}

// Facts about the player for the support staff.
static engine::Json SupportFacts(const Hux::Zentro::User& user) {
  auto facts = engine::Json::Table({{"user_name", user.Name},
                                    {"pid", user.Puid},
                                    {"euid_hs", user.EidHS},
                                    {"level", user.Level},
                                    {"faction", user.Faction},
                                    {"revenue", user.Revenue},
                                    {"last_revenue", user.RevenueDate},
                                    {"gamecenter_id", user.GameCenterId},
                                    {"facebook_id", user.FacebookId}});
  // Without an alliance both keys are left out, rather than sent with empty values.
  if (const auto alliance = AllianceUtils::GetLocalAlliance()) {
    facts.Set("alliance_id", std::to_string(alliance->aid.Value()));
    facts.Set("alliance_name", alliance->name);
  }
  facts.Set("current_login_streak", user.CurrentLoginStreak);
  facts.Set("max_login_streak", user.MaxLoginStreak);
  facts.Set("hs-tags", SupportTags(user));
  return facts;
}

void SettingsUtils::ShowSupport() {
  const Hub& hub = *Hub::Instance();
  const Hux::Zentro::User* user = hub.LoginManager->LocalUser();
  // Without a local user there are no facts to send, so neither the support service nor the help
  // popup opens.
  if (!user) return;
  const auto settings = engine::Json::Table({{"hs-custom-metadata", SupportFacts(*user)}});
  // ShowFAQs returns false when it has not shown anything itself, and the built-in popup takes
  // over.
  if (!Hux::Zentro::SupportService::Instance().ShowFAQs(settings)) HelpPopup::Open();
}
