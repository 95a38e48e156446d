#pragma once

#include <cstdint>
#include <string>

#include "client/core/runtime/Action.h"
#include "client/ui/items/ItemSelectorHeader.h"
#include "toolkit/text/Label.h"

// Shows the progress of something, and how far the selected item would advance it.
class ItemSelectorSingleProgress : public ItemSelectorHeader {
 public:
  // Durations in milliseconds.
  struct Times {
    std::int64_t left;
    std::int64_t skipped;  // time that the selected item skips; 0: none is selected
    std::int64_t total;
    std::int64_t free = 0;  // final part that can be finished for free
    float start = 0;        // progress at the beginning, from 0 to 1
  };
  struct Progress {
    std::string Title, Info;
    float CurrentPercent = 0, NextPercent = 0;  // from 0 to 1
    float EndPercent = 0;                       // length of a third bar, for the part that is free; 0: hidden
    std::string CurrentAmount, NextAmount;

    void Show(const Times& times);
  };
  using OnProgress = Hux::Function<bool, Progress&>;  // fills in what to show; false: the header stays as it is

  static engine::SceneObject* GetPrefab();
  void InitUI(const std::string& infoTitle, const std::string& info, const OnProgress& onProgress);
  void RefreshUI() { Populate(); }

  static void describe(auto& type) {
    Fields<&ItemSelectorSingleProgress::DividerObject, &ItemSelectorSingleProgress::ProgressCurrent,
           &ItemSelectorSingleProgress::ProgressNext, &ItemSelectorSingleProgress::ProgressEnd,
           &ItemSelectorSingleProgress::ValueCurrent, &ItemSelectorSingleProgress::ValueNext,
           &ItemSelectorSingleProgress::Info>(type);
  }

 protected:
  void Populate() override;
  void OnInfoTapped(engine::SceneObject* tapped) override;
  void OnUpdate() override { Ease(*ProgressNext, m_percentDestination); }

 private:
  engine::Ref<engine::SceneObject> DividerObject;
  engine::Ref<toolkit::ProgressBar> ProgressCurrent, ProgressNext, ProgressEnd;
  engine::Ref<toolkit::Label> ValueCurrent, ValueNext, Info;
  OnProgress m_onProgress;
  Progress m_progress;
  float m_percentDestination = 0;
};
