#pragma once

#include <string>

#include "client/startup/IStartFrag.h"

namespace WylApp {

// Selects the backend that this build was packaged for.
class StartFrag_ZentroEndpointSelect : public IStartFrag {
 public:
  void StartFrag_Init(StartupSequencer& cogStartSeq) override;
  bool StartFrag_UpdateUntilDone(StartupSequencer& cogStartSeq, float dt) override;

  // Selects another backend, for a screen that offers several. Only the first call has an effect.
  void SelectorSelectionSelected(const std::string& endpointUrl);

 private:
  bool flagSelectorSelectionSelected = false;
};

}  // namespace WylApp
