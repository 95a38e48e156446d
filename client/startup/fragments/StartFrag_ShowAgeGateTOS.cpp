/*
 * Leads the player through the age gate and then the terms, as a small state machine. The update
 * opens a page and then idles in a waiting state, and the callback of the page sets statFragment
 * to move it on. TosManager decides which prompts are due and receives the final consent.
 */
#include "client/startup/fragments/StartFrag_ShowAgeGateTOS.h"

#include "client/core/runtime/Telemetry.h"
#include "client/sdk/hub/Hub.h"
#include "client/startup/AgeGateModal.h"
#include "client/startup/fragments/StartFrags_Preparation.h"
#include "client/startup/fragments/StartFrags_Splash.h"
#include "client/startup/StartupSequencer.h"
#include "client/ui/window/WindowManager.h"

namespace WylApp {

using Hux::Zentro::Hub;

void StartFrag_ShowAgeGateTOS::StartFrag_Init(StartupSequencer& cogStartSeq) {
  cogStartSeq
      .AddDependency<StartFrag_ShowSplashScreens, StartFrag_PrepareAtlasManager, StartFrag_PreloadSessionPrefabs>(
          *this);
}

// Closes the open page, because its answer would reach this fragment, which a restart destroys. The next fragment asks
// again, possibly another player.
void StartFrag_ShowAgeGateTOS::StartFrag_Abort(StartupSequencer&) {
  // window_ is null until the first page has been opened.
  if (window_) Hux::WindowManager::Instance()->Close(window_->layer, window_->name);
}

// Advances by at most one state per frame. The player's answers end the waiting states.
bool StartFrag_ShowAgeGateTOS::StartFrag_UpdateUntilDone(StartupSequencer&, float) {
  // If neither prompt is due, the first update leads to FRAGSTAT_PromptUser_TOS, the second to
  // FRAGSTAT_Success, and the third returns true.
  switch (statFragment) {
    case FRAGSTAT_Init:
      statFragment =
          Hub::Instance()->TosManager->ShouldPresentAgeGate() ? FRAGSTAT_PromptUser_AgeGate : FRAGSTAT_PromptUser_TOS;
      break;
    case FRAGSTAT_PromptUser_AgeGate:
      // The waiting state is set before the page opens. Set afterwards, it would overwrite the
      // state chosen by an answer that came at once. The terms below keep the same order.
      statFragment = FRAGSTAT_QueryAwait_AgeGate;
      ShowPrompt_AgeGate();
      break;
    case FRAGSTAT_PromptUser_TOS:
      statFragment = Hub::Instance()->TosManager->ShouldPresentToS() ? FRAGSTAT_QueryAwait_TOS : FRAGSTAT_Success;
      if (statFragment == FRAGSTAT_QueryAwait_TOS) ShowPrompt_TOS();
      break;
    case FRAGSTAT_QueryAwait_AgeGate:
    case FRAGSTAT_QueryAwait_TOS: break;
    case FRAGSTAT_Success: return true;
  }
  return false;
}

void StartFrag_ShowAgeGateTOS::ShowPrompt_AgeGate() {
  Telemetry::Event("consent/start", 1);
  window_ = AgeGateModal::Open({this, &StartFrag_ShowAgeGateTOS::OnAgeGiven});
}

// The argument is not looked at and the terms follow in either case, so the modal must call this
// only when the player may go on.
void StartFrag_ShowAgeGateTOS::OnAgeGiven(bool) {
  const Hux::Zentro::TosManager& terms = *Hub::Instance()->TosManager;
  Telemetry::Event("consent/age", 1,
                   engine::Json::Table({{"ageGate", terms.GetAgeGate()}, {"retries", terms.GetRetries()}}));
  statFragment = FRAGSTAT_PromptUser_TOS;
}

void StartFrag_ShowAgeGateTOS::ShowPrompt_TOS() {
  const Hux::Zentro::TosManager& terms = *Hub::Instance()->TosManager;
  // A sequence of pages takes precedence over the single page of messages.
  if (!terms.GetToSSequence().empty()) return ShowPrompt_TOSSequence(0);
  ShowPage(terms.GetToSMessages(), {this, &StartFrag_ShowAgeGateTOS::OnConsentGiven});
}

// Shows one page, whose callback calls this again with the next index. With two pages, idx runs
// through 0 and 1, and at 2 the consent is complete.
void StartFrag_ShowAgeGateTOS::ShowPrompt_TOSSequence(std::size_t idx) {
  const auto& pages = Hub::Instance()->TosManager->GetToSSequence();
  if (idx >= pages.size()) return OnConsentGiven();
  ShowPage(pages[idx].Messages, [this, idx] { ShowPrompt_TOSSequence(idx + 1); });
}

void StartFrag_ShowAgeGateTOS::ShowPage(const ConsentModal::Messages& messages, const Hux::Action<>& callback) {
  window_ = ConsentModal::Open({messages, callback});
}

void StartFrag_ShowAgeGateTOS::OnConsentGiven() {
  // Called only after the last page, so leaving a sequence halfway accepts nothing. The fragment
  // does not wait for the backend to confirm.
  Hub::Instance()->TosManager->Accept();
  statFragment = FRAGSTAT_Success;
}

}  // namespace WylApp
