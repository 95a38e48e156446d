/*
 * Shows the news to the player once a day, or again when forced news has changed. A login
 * subscribes to the data of MOTDManager, and each change of it leads to MaybeShowMOTD, which
 * checks the conditions and records the showing. DisplayMOTD then queues the view, and ShowMOTD
 * opens it when the queue gets to it.
 */
#include "client/session/NoxMOTDManager.h"

#include <algorithm>

#include "client/core/runtime/Time.h"
#include "client/progression/tutorial/rules/NUEUtils.h"
#include "client/progression/tutorial/store/NUEDataManager.h"
#include "client/rules/data/BalanceDataFacade.h"
#include "client/rules/data/GlobalValues.h"
#include "client/sdk/hub/Hub.h"
#include "client/sdk/services/MOTDManager.h"
#include "client/session/FeatureKillManager.h"
#include "client/session/LocalPlayerUtils.h"
#include "client/session/LoginListener.h"
#include "client/session/MOTDView.h"
#include "client/session/PlayerProfileManager.h"
#include "client/ui/kit/ReactModalLite.h"
#include "client/ui/UISurfaceQueueManager.h"

using Hux::Zentro::MOTDManager;

NoxMOTDManager& NoxMOTDManager::Instance() {
  static NoxMOTDManager instance;
  return instance;
}

NoxMOTDManager::NoxMOTDManager() {
  LoginListener::Instance()->onLoggedIn += {this, &NoxMOTDManager::OnLoggedIn};
  LoginListener::Instance()->onDisconnected += {this, &NoxMOTDManager::OnDisconnected};
  // The login may have happened before this object was made, and its event would be missed.
  OnLoggedIn();
}

void NoxMOTDManager::OnLoggedIn() {
  // Unsubscribes first, so that a second login doesn't lead to two calls for one change.
  OnDisconnected("");
  if (auto* news = Hux::Zentro::Hub::Find<MOTDManager>()) news->DataChanged += {this, &NoxMOTDManager::MaybeShowMOTD};
}

void NoxMOTDManager::OnDisconnected(const std::string&) {
  if (auto* news = Hux::Zentro::Hub::Find<MOTDManager>()) news->DataChanged -= {this, &NoxMOTDManager::MaybeShowMOTD};
}

// ---- Conditions

static bool CanShowNews() {
  const auto& values = BalanceDataFacade::Instance().Section(&BalanceData::global_values);
  return NUEUtils::IsNUEIslandComplete() && !NUEDataManager::HasActiveModule() &&
         FeatureKillManager::IsFeatureActive(FeatureKillManager::MOTD) &&
         LocalPlayerUtils::GetHomeBaseStrongholdLevel() >= values.MinSHLvForMOTD;
}

static bool HasForcedNews(const MOTDManager& news) {
  // Forced news counts only until its hash is stored, so the same set isn't forced twice.
  return std::ranges::any_of(news.Templates(), &Hux::Zentro::MOTDTemplate::ForceRefresh) &&
         PlayerProfileManager::GetMOTDHash() != news.Hash();
}

void NoxMOTDManager::MaybeShowMOTD() {
  const auto* news = Hux::Zentro::Hub::Find<MOTDManager>();
  if (!news || news->Templates().empty() || !CanShowNews()) return;
  if (HasForcedNews(*news)) {
    // Skips the daily check below. For other news, a view at or after Midnight() ends it here:
    // with midnight at 1000, a view at 1200 returns, one at 900 goes on.
    PlayerProfileManager::SetMOTDHash(news->Hash());
  } else if (PlayerProfileManager::GetMOTDViewedTS() >= Hux::Time::Midnight()) {
    return;
  }
  // Recorded when the news is queued, not when it is seen, so further data changes on the same day
  // don't queue it again.
  PlayerProfileManager::SetMOTDViewedTS(Hux::Time::Now());
  PlayerProfileManager::Save();
  DisplayMOTD();
}

void NoxMOTDManager::DisplayMOTD() {
  using Flags = UISurfaceQueueManager::TriggerFlags;
  auto* surfaces = UISurfaceQueueManager::Instance();
  surfaces->Finish(queuedSurfaceId_);  // otherwise the player would see the same messages twice
  queuedSurfaceId_ = surfaces->Add({this, &NoxMOTDManager::ShowMOTD}, 1, UISurfaceQueueManager::kNoTimeout, {},
                                   Flags::WaitForIdleView | Flags::WaitTillOutOfCombatMode);
}

void NoxMOTDManager::ShowMOTD(const engine::Value&, const engine::Action<>& done) {
  // The queue has started this surface, so a later DisplayMOTD must not finish it as a waiting
  // one.
  queuedSurfaceId_ = 0;
  const auto* news = Hux::Zentro::Hub::Find<MOTDManager>();
  if (!news || news->Templates().empty()) return done();  // a new session may have no messages
  // `done` is called once the news is closed, which tells the queue that this surface has ended.
  UISurfaceQueueManager::CallWhenClosed(
      ReactModalLite::Open<MOTDView>({.templates = news->Templates()}, /*showBG=*/true), done);
}
