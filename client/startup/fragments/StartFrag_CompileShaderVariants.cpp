#include "client/startup/fragments/StartFrag_CompileShaderVariants.h"

#include "client/startup/fragments/StartFrag_ZentroLogin.h"
#include "client/startup/StartupSequencer.h"

namespace WylApp {

void StartFrag_CompileShaderVariants::StartFrag_Init(StartupSequencer& cogStartSeq) {
  cogStartSeq.AddDependency<StartFrag_ZentroLogin>(*this);
}

}  // namespace WylApp
