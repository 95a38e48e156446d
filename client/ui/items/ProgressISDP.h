#pragma once

#include "client/ui/items/BasicISDP.h"
#include "client/ui/items/ItemSelectorProgress.h"

// Base class of data providers with a progress bar that can be finished immediately.
class ProgressISDP : public BasicISDP {
 public:
  using BasicISDP::BasicISDP;

  void InitUI(engine::SceneObject& parent) override;
  bool WantsParentClose() override { return progressBar && progressBar->WantsWindowClose(); }

 protected:
  // Returns true once the progress is complete, which closes the window.
  virtual bool OnProgress(const engine::Value& /*data*/, ItemSelectorProgress::Progress& /*progress*/) { return false; }
  virtual void OnFinishNow() {}

  engine::Ref<ItemSelectorProgress> progressBar;
};
