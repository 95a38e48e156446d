#include "client/startup/fragments/StartFrag_PrepareContinentContext.h"

#include "client/startup/fragments/StartFrag_PrepareGameContext.h"
#include "client/startup/StartupSequencer.h"

namespace WylApp {

void StartFrag_PrepareContinentContext::StartFrag_Init(StartupSequencer& cogStartSeq) {
  cogStartSeq.AddDependency<StartFrag_PrepareGameContext>(*this);
}

}  // namespace WylApp
