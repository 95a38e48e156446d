/*
 * Builds the widgets that go with a deploy: a label that follows a ghost, a clock and a rising
 * number. The label is filled once, while the other two count frame time in OnUpdate and destroy
 * their own object at the end. StartTimer must be called before the clock's first update, because
 * a deploy time of 0 makes the clock destroy itself.
 */
#include "client/combat/scene/preview/DeployLabels.h"

#include "client/combat/scene/AssetCache.h"
#include "client/combat/scene/health/HealthBarWindow.h"
#include "client/combat/session/PlayerManager.h"
#include "client/combat/sim/SimContextKnob.h"
#include "client/core/runtime/Util.h"
#include "client/core/text/Localizer.h"
#include "client/rules/data/EntityRows.h"
#include "engine/core/Time.h"
#include "engine/scene/World.h"
#include "toolkit/text/Label.h"

using engine::SceneObject;
using engine::time::FrameTime;

namespace WylCombatSim {

REGISTER_CLASS(DeployTimer, engine::Component);

SceneObject* DeployLabel::Create(const SimContextKnob& knob, SceneObject& target, const EntityConfig& config,
                                 std::int32_t playerIdx, WylGameplay::AssetCache& assetCache) {
  auto* window = HealthBarWindow::Instance();
  SceneObject* prefab = window ? assetCache.get("UI/DeployLabel") : nullptr;
  if (!prefab) return nullptr;
  SceneObject* labelObject = Hux::Util::AddChild(&window->Owner(), prefab);
  HealthBarWindow::Follow(*labelObject, target, {0, 8, 0});
  const std::int32_t level =
      WylGameplay::PlayerManager::GetInstance()->GetUnitLevelForPlayer(knob, playerIdx, config.id);
  if (auto* label = labelObject->GetInChildren<toolkit::Label>(engine::Inactive::Included)) {
    label->SetText(Hux::Localizer::Substitute("ID_COMBAT_ENTITY_DEPLOY")
                       .Param("id", config.FlavorName())
                       .Param("level", std::to_string(level))
                       .Build());
  }
  return labelObject;
}

void DeployTimer::ShowClock(bool show) {
  for (const auto& texture : {m_wipeTexture, m_clockTexture}) {
    if (texture) texture->Owner().SetActive(show);
  }
}

void DeployTimer::StartTimer(float deployTime, float startDelay) {
  m_timeElapsed = 0;
  m_deployTime = deployTime;
  m_startDelay = startDelay;
}

void DeployTimer::OnUpdate() {
  if (m_deployTime <= 0 || !m_wipeTexture) return engine::Destroy(&Owner());
  // Taken before the time advances, so that the clock appears in the frame that reaches the delay.
  // The strict comparison covers a delay of 0 as well: the first update still counts as not begun
  // and shows the clock.
  const bool hadBegun = m_timeElapsed > m_startDelay;
  m_timeElapsed += FrameTime();
  const float elapsed = m_timeElapsed - m_startDelay;
  if (elapsed < 0) return;
  if (!hadBegun) ShowClock(true);
  // With a delay of 1 and a deploy time of 4, the wipe is half full after 3 seconds: (3 - 1) / 4.
  m_wipeTexture->SetFillAmount(elapsed / m_deployTime);
  if (elapsed < m_deployTime) return;
  Owner().SetActive(false);
  engine::Destroy(&Owner(), 1);
}

}  // namespace WylCombatSim

REGISTER_CLASS(EnergySpendBehaviour, engine::Component);

void EnergySpendBehaviour::init(int amount) {
  if (auto* label = Owner().GetInChildren<toolkit::Label>(engine::Inactive::Included)) {
    label->SetText(std::to_string(amount));
  }
}

void EnergySpendBehaviour::OnUpdate() {
  // The speed is multiplied by the time left, so it falls from 150 to 0 within the second and the
  // number climbs about 75 units in all.
  constexpr float kStartSpeed = 5 * 30;  // units per second, at first
  m_timeout -= FrameTime();
  if (m_timeout <= 0) return engine::Destroy(&Owner());
  Owner().SetLocalPosition(Owner().LocalPosition() + engine::Vector3(0, kStartSpeed * m_timeout * FrameTime(), 0));
  // Opaque for the first half second, then fading evenly: 0.25 seconds left give an alpha of 0.5.
  if (auto* widget = Owner().Get<toolkit::Widget>(); widget && m_timeout < 0.5f) widget->SetAlpha(2 * m_timeout);
}
