#pragma once

#include <string>
#include <vector>

#include "engine/scene/SceneObject.h"
#include "toolkit/controls/ProgressBar.h"
#include "toolkit/text/Label.h"

// Shows how much health a commander gets back after a battle, and why.
class HealthFeedbackWidget : public engine::Component {
 public:
  static HealthFeedbackWidget* Create(engine::SceneObject& container);

  void Animate(float from, float to, const std::string& reason);  // `from`, `to`: health from 0 to 1

  static void describe(auto& type) {
    using Self = HealthFeedbackWidget;
    Fields<&Self::Label, &Self::HealthBar1Container, &Self::HealthBar2Container, &Self::HealthBarSparkContainer,
           &Self::HealthBar1, &Self::HealthBar2, &Self::HealthBarSpark>(type);
  }

 protected:
  void OnCreate() override;

 private:
  engine::Routine Run(float from, float to);
  engine::Routine Fill(std::vector<engine::Ref<toolkit::ProgressBar>> bars, float from, float to);

  engine::Ref<toolkit::Label> Label;
  engine::Ref<toolkit::Widget> HealthBar1Container, HealthBar2Container, HealthBarSparkContainer;
  engine::Ref<toolkit::ProgressBar> HealthBar1;      // current health
  engine::Ref<toolkit::ProgressBar> HealthBar2;      // runs ahead to the new health
  engine::Ref<toolkit::ProgressBar> HealthBarSpark;  // shines at the end of HealthBar2
};
