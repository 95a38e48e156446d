#pragma once

#include "toolkit/sprites/Sprite.h"
#include "toolkit/text/Label.h"

// A dial with the phases of the world's day. It turns to keep the current time at the top.
class VerdanceClockUI : public engine::Component {
 public:
  engine::Ref<toolkit::Widget> PhaseContainer;
  engine::Ref<toolkit::Sprite> DawnPhase, DayPhase, DuskPhase, NightPhase;  // filled radially
  engine::Ref<toolkit::Label> TimeLabel;
  bool ShowTimeLabel = false;

  void UpdateClock();

  static void describe(auto& type) {
    Fields<&VerdanceClockUI::PhaseContainer, &VerdanceClockUI::DawnPhase, &VerdanceClockUI::DayPhase,
           &VerdanceClockUI::DuskPhase, &VerdanceClockUI::NightPhase, &VerdanceClockUI::TimeLabel,
           &VerdanceClockUI::ShowTimeLabel>(type);
  }

 protected:
  void OnStart() override;
  void OnDestroy() override;
};
