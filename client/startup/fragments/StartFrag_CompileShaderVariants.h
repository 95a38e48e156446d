#pragma once

#include "client/startup/IStartFrag.h"

namespace WylApp {

// Loads the lists of shader variants.
class StartFrag_CompileShaderVariants : public IStartFrag {
 public:
  void StartFrag_Init(StartupSequencer& cogStartSeq) override;
};

}  // namespace WylApp
