/*
 * Animates a commander's health from an old to a new value. Create instantiates the prefab, which
 * stays invisible until Animate sets the reason and starts Run. Run fades the widget in, fills the
 * leading bar and its spark, and then lets the main bar catch up, with Fill moving the bars.
 */
#include "client/combat/hud/results/HealthFeedbackWidget.h"

#include <algorithm>

#include "client/ui/kit/UIHelper.h"
#include "engine/core/Time.h"
#include "toolkit/motion/Tweens.h"

REGISTER_CLASS(HealthFeedbackWidget, engine::Component);

using toolkit::AlphaTween;

static constexpr float kHealthFillSeconds = 0.5f;

HealthFeedbackWidget* HealthFeedbackWidget::Create(engine::SceneObject& container) {
  return UIHelper::InstantiateUIChild("UI/SharedComponents/Widgets/HealthFeedbackWidget", &container)
      ->Get<HealthFeedbackWidget>();
}

void HealthFeedbackWidget::OnCreate() {
  Owner().Get<toolkit::Widget>()->SetAlpha(0);
  for (const auto& part : {HealthBar2Container, HealthBarSparkContainer}) part->SetAlpha(0);
  Label->SetAlpha(0);
}

void HealthFeedbackWidget::Animate(float from, float to, const std::string& reason) {
  Label->SetText(reason);
  // A second call must stop the first run, or both would set the bars in turn.
  StopAllRoutines();
  StartRoutine(Run(from, to));
}

engine::Routine HealthFeedbackWidget::Run(float from, float to) {
  constexpr float kFadeInSeconds = 0.33f;
  // All bars start at the old value before the fade-in makes them visible.
  for (const auto& bar : {HealthBar1, HealthBar2, HealthBarSpark}) bar->SetValue(from);
  AlphaTween::Begin(Owner(), kFadeInSeconds, 1);
  co_await engine::Seconds(kFadeInSeconds);

  for (const auto& part : {HealthBar2Container, HealthBarSparkContainer}) AlphaTween::Begin(part->Owner(), 0.25f, 1);
  AlphaTween::Begin(Label->Owner(), 0.25f, 1)->delay = 0.2f;
  const std::vector<engine::Ref<toolkit::ProgressBar>> ahead{HealthBar2, HealthBarSpark}, behind{HealthBar1};
  co_await Fill(ahead, from, to);

  AlphaTween::Begin(HealthBarSparkContainer->Owner(), kHealthFillSeconds, 0);
  // Starts only after the leading bars have arrived, so the gain stays visible as the gap between
  // the bars.
  co_await Fill(behind, from, to);
  for (const auto& part : {HealthBar2Container, HealthBarSparkContainer}) part->SetRendering(false);
}

engine::Routine HealthFeedbackWidget::Fill(std::vector<engine::Ref<toolkit::ProgressBar>> bars, float from, float to) {
  for (float time = 0; time < kHealthFillSeconds;) {
    co_await engine::NextFrame();
    time += engine::time::FrameTime();
    // Going from 0.2 to 0.6, the value is 0.4 after 0.25 s. The limit of 1 makes a late last frame
    // end exactly on `to`.
    const float value = glm::mix(from, to, std::min(time / kHealthFillSeconds, 1.f));
    for (const auto& bar : bars) bar->SetValue(value);
  }
}
