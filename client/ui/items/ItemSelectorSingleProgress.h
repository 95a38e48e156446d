#pragma once

#include <cstdint>

#include "client/core/runtime/Action.h"
#include "client/ui/items/ItemSelectorHeader.h"

// How far something is, and how far the selected item would take it.
class ItemSelectorSingleProgress : public ItemSelectorHeader {
 public:
  // Of something that takes time, in milliseconds.
  struct Times {
    std::int64_t left, skipped;  // by the selected item; 0: none is selected
    std::int64_t whole;
    std::int64_t free = 0;  // the end that costs nothing
    float start = 0;        // how far it was when it began
  };
  struct Progress {
    std::string Title, Info;
    float CurrentPercent = 0, NextPercent = 0;  // from 0 to 1
    float EndPercent = 0;                       // 0: there is no third bar
    std::string CurrentAmount, NextAmount;

    void Show(const Times& times);
  };
  using OnProgress = Hux::Function<bool, Progress&>;  // false: nothing changes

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
