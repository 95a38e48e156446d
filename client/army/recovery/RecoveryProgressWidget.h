#pragma once

#include <cstdint>
#include <memory>

#include "client/army/commanders/CommanderData.h"
#include "toolkit/controls/ProgressBar.h"
#include "toolkit/text/Label.h"

// How far a commander's recovery is.
class RecoveryProgressWidget : public engine::Component {
 public:
  void Set(const std::shared_ptr<CommanderData>& commander);

  static void describe(auto& type) {
    type.field("TimeRemainingLabel", &RecoveryProgressWidget::TimeRemainingLabel);
    type.field("ProgressBar", &RecoveryProgressWidget::ProgressBar);
  }

 protected:
  void OnUpdate() override;

 private:
  engine::Ref<toolkit::Label> TimeRemainingLabel;
  engine::Ref<toolkit::ProgressBar> ProgressBar;
  std::shared_ptr<CommanderData> commanderData;
  std::int32_t shownSeconds_ = -1;
};
