#pragma once

#include "client/ui/items/BasicISDP.h"
#include "client/ui/items/ItemSelectorProgress.h"

// The base of providers with a progress bar that can be finished at once.
class ProgressISDP : public BasicISDP {
 public:
  explicit ProgressISDP(engine::Value userData);

  void InitUI(engine::SceneObject& parent) override;
  void UpdateDataProvider() override;
  bool WantsParentClose() override { return wantsParentClose; }

 protected:
  virtual bool OnProgress(const engine::Value& data, ItemSelectorProgress::Progress& progress);  // true: it is done
  virtual void OnFinishNow() {}

  engine::Ref<ItemSelectorProgress> progressBar;
  bool wantsParentClose = false;

 private:
  engine::Held<engine::SceneObject> progressPrefab;
};
