#pragma once

#include "toolkit/sprites/Sprite.h"
#include "toolkit/text/Label.h"

// A dial with the phases of the world's day. It turns, so that the present is at its top.
class VerdanceClockUI : public engine::Component {
 public:
  engine::Ref<toolkit::Widget> PhaseContainer;
  engine::Ref<toolkit::Sprite> DawnPhase, DayPhase, DuskPhase, NightPhase;  // filled around
  engine::Ref<toolkit::Label> TimeLabel;
  bool ShowTimeLabel = false;

  void UpdateClock();

  static void describe(auto& type) {
    type.field("PhaseContainer", &VerdanceClockUI::PhaseContainer);
    type.field("DawnPhase", &VerdanceClockUI::DawnPhase);
    type.field("DayPhase", &VerdanceClockUI::DayPhase);
    type.field("DuskPhase", &VerdanceClockUI::DuskPhase);
    type.field("NightPhase", &VerdanceClockUI::NightPhase);
    type.field("TimeLabel", &VerdanceClockUI::TimeLabel);
    type.field("ShowTimeLabel", &VerdanceClockUI::ShowTimeLabel);
  }

 protected:
  void OnStart() override;
  void OnDestroy() override;
};
