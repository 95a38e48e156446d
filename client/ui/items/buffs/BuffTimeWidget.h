#pragma once

#include <cstdint>

#include "client/core/runtime/Action.h"
#include "client/rules/data/ConsumableBuffData.h"
#include "client/ui/widgets/UITextureRef.h"
#include "toolkit/controls/ProgressBar.h"
#include "toolkit/text/Label.h"

// Shows what is active in a slot, and for how long: an item or, once its effect has ended, the slot's rent.
class BuffTimeWidget : public engine::Component {
 public:
  Hux::Action<> onComplete;  // called when neither an item nor the rent is active anymore

  void Initialize(bool isForRent) { hasSlotTimer = isForRent; }
  bool SetData(const ActiveBuffSlotHC& data);  // returns false if `data` is not active or doesn't fit the slot

  static void describe(auto& type) {
    Fields<&BuffTimeWidget::TextLabel, &BuffTimeWidget::TimeRemainingLabel, &BuffTimeWidget::BuffTexture,
           &BuffTimeWidget::ProgressBar>(type);
  }

 protected:
  void OnEnable() override;
  void OnDisable() override;

 private:
  enum class BuffTimerType { None, Consumable, Slot };

  BuffTimerType GetCurrentTimerType() const;
  void OnOncePerSecond();
  void Refresh();
  void ShowTime(std::int32_t duration, std::int32_t expiry);

  engine::Ref<toolkit::Label> TextLabel, TimeRemainingLabel;
  engine::Ref<Hux::UITextureRef> BuffTexture;
  engine::Ref<toolkit::ProgressBar> ProgressBar;
  ActiveBuffSlotHC m_buffData;
  BuffTimerType currentTimer = BuffTimerType::None;
  bool hasSlotTimer = false;
};
