#pragma once

#include <string>
#include <string_view>

#include "client/core/runtime/Action.h"
#include "client/ui/items/ItemSelectorHeader.h"
#include "toolkit/text/Label.h"

// Shows how much of a required good the player has, and would have after opening the selected pack.
class ItemPackSelectorProgress : public ItemSelectorHeader {
 public:
  struct Progress {
    std::string Title, Info;
    float CurrentPercent = 0, NextPercent = 0;  // from 0 to 1
    std::string CurrentAmount, CurrentMax;
  };
  using OnProgress = Hux::Function<bool, Progress&>;  // fills in what to show; false: the header stays as it is

  static engine::SceneObject* GetPrefab();
  void InitUI(const std::string& infoTitle, const std::string& info, std::string_view itemId,
              const OnProgress& onProgress);
  void RefreshUI() { Populate(); }
  void SetActive(bool active) { ActiveRoot->SetActive(active); }

  static void describe(auto& type) {
    Fields<&ItemPackSelectorProgress::ActiveRoot, &ItemPackSelectorProgress::ProgressCurrent,
           &ItemPackSelectorProgress::ProgressNext, &ItemPackSelectorProgress::ValueCurrent,
           &ItemPackSelectorProgress::ValueMax, &ItemPackSelectorProgress::Info,
           &ItemPackSelectorProgress::IconContainer>(type);
  }

 protected:
  void Populate() override;
  void OnUpdate() override { Ease(*ProgressNext, m_percentDestination); }

 private:
  engine::Ref<engine::SceneObject> ActiveRoot;
  engine::Ref<toolkit::ProgressBar> ProgressCurrent, ProgressNext;
  engine::Ref<toolkit::Label> ValueCurrent, ValueMax, Info;
  engine::Ref<toolkit::Widget> IconContainer;
  OnProgress m_onProgress;
  Progress m_progress;
  float m_percentDestination = 0;
};
