/*
 * Prepares the game context in a single update, after the atlases, rules, shader variants and
 * local bundles it depends on.
 */
#include "client/startup/fragments/StartFrag_PrepareGameContext.h"

#include "client/startup/fragments/StartFrag_CompileShaderVariants.h"
#include "client/startup/fragments/StartFrag_DownloadGameRules.h"
#include "client/startup/fragments/StartFrags_Content.h"
#include "client/startup/fragments/StartFrags_Preparation.h"
#include "client/startup/GameContext.h"
#include "client/startup/StartupSequencer.h"

namespace WylApp {

void StartFrag_PrepareGameContext::StartFrag_Init(StartupSequencer& cogStartSeq) {
  cogStartSeq.AddDependency<StartFrag_PrepareAtlasManager, StartFrag_DownloadGameRules, StartFrag_CompileShaderVariants,
                            StartFrag_BundlesMountLocal>(*this);
}

bool StartFrag_PrepareGameContext::StartFrag_UpdateUntilDone(StartupSequencer&, float) {
  // This call is made once and nothing is polled afterwards, so whatever it needs must be ensured
  // by a dependency above.
  PrepareGameContext();
  return true;
}

}  // namespace WylApp
