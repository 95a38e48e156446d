#include "client/army/recovery/RecoveryProgressWidget.h"

#include "client/army/commanders/ClientCommanderUtils.h"
#include "client/core/runtime/Time.h"
#include "client/session/TimeUtils.h"

REGISTER_CLASS(RecoveryProgressWidget, engine::Component);

void RecoveryProgressWidget::Set(const std::shared_ptr<CommanderData>& commander) {
  commanderData = commander;
  shownSeconds_ = -1;
}

void RecoveryProgressWidget::OnUpdate() {
  if (!commanderData) return;
  const std::int64_t now = Hux::Time::NowMS();
  const std::int32_t seconds = ClientCommanderUtils::GetRecoverySecondsRemaining(*commanderData, now);
  if (std::exchange(shownSeconds_, seconds) == seconds) return;
  TimeRemainingLabel->SetText(TimeUtils::GameFormatSeconds(seconds));
  ProgressBar->SetValue(ClientCommanderUtils::GetRecoveryPercent(*commanderData, now));
}
