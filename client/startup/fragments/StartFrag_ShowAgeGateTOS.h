#pragma once

#include <cstddef>

#include "client/startup/ConsentModal.h"
#include "client/startup/IStartFrag.h"
#include "client/ui/window/WindowInfo.h"

namespace WylApp {

// Asks for the player's age and consent if the backend requires it. The startup never goes on for players who are too
// young.
class StartFrag_ShowAgeGateTOS : public IStartFrag {
 public:
  void StartFrag_Init(StartupSequencer& cogStartSeq) override;
  void StartFrag_Abort(StartupSequencer& cogStartSeq) override;
  bool StartFrag_UpdateUntilDone(StartupSequencer& cogStartSeq, float dt) override;

 private:
  enum enFragState {
    FRAGSTAT_Init,
    FRAGSTAT_PromptUser_AgeGate,
    FRAGSTAT_QueryAwait_AgeGate,
    FRAGSTAT_PromptUser_TOS,
    FRAGSTAT_QueryAwait_TOS,
    FRAGSTAT_Success
  };

  void ShowPrompt_AgeGate();
  void OnAgeGiven(bool);
  void ShowPrompt_TOS();
  void ShowPrompt_TOSSequence(std::size_t idx);
  void ShowPage(const ConsentModal::Messages& messages, const Hux::Action<>& callback);
  void OnConsentGiven();

  enFragState statFragment = FRAGSTAT_Init;
  Hux::WindowInfoPtr window_;  // the open page
};

}  // namespace WylApp
