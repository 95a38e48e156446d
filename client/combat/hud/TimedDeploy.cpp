/*
 * Mirrors the timed deploys in a player's frame data as icons. TimedDeploys::Update sorts the
 * deploys, removes icons whose slot is gone, adds missing ones and passes each its position. Icons
 * are matched by slot, so one that changes its place slides there instead of being rebuilt. Update
 * has to be called repeatedly, because MoveTo covers only part of the way per call, while OnUpdate
 * runs the countdown in between.
 */
#include "client/combat/hud/TimedDeploy.h"

#include <algorithm>
#include <tuple>

#include "client/combat/scene/EntityConfigManager.h"
#include "client/combat/sim/SimContextKnob.h"
#include "client/core/runtime/Util.h"
#include "client/rules/data/EntityRows.h"
#include "client/rules/data/RulesFacade.h"
#include "engine/core/Find.h"
#include "engine/core/Time.h"
#include "engine/scene/World.h"

REGISTER_CLASS(TimedDeploy, engine::Component);

using engine::SceneObject;
using engine::Vector3;

static constexpr float kNextScale = 0.75f, kLaterScale = 0.5f;  // the next unit has a larger icon

void TimedDeploy::Set(const Data& data, int index) {
  constexpr float kFramesPerSecond = WylCombatSim::SimContextKnob::TARGET_FPS;
  m_slot = data.slot;
  MoveTo(index);
  m_time = static_cast<float>(data.totalFrames) / kFramesPerSecond;
  // A negative count empties the timer and leaves the flash as it was.
  if (data.remainingFrames < 0) {
    m_timeout = 0;
  } else {
    // The simulation's value is taken only while the local countdown stands at zero. After that
    // OnUpdate counts down by frame time, so later calls do not make the timer jump.
    if (data.remainingFrames > 0 && m_timeout == 0)
      m_timeout = static_cast<float>(data.remainingFrames) / kFramesPerSecond;
    Flash->SetActive(data.remainingFrames == 0);
  }
  ShowUnit(data.id);
}

void TimedDeploy::MoveTo(int index) {
  constexpr float kStepFraction = 0.25f, kTolerance = 0.01f;
  // The strip grows to the left: index 1 lies at x = -110 and index 2 at x = -200.
  const Vector3 target = index == 0 ? Vector3(0) : Vector3(-90 * index - 20, 12, 0);
  const float scale = index == 0 ? kNextScale : kLaterScale;
  SceneObject& object = Owner();
  const Vector3 offset = target - object.LocalPosition();
  // Each call covers a quarter of the remaining distance, so 100 units shrink to 75 and then
  // 56.25. The tolerance applies to the squared distance, so movement stops within 0.1 units of
  // the target.
  if (glm::dot(offset, offset) > kTolerance) object.SetLocalPosition(object.LocalPosition() + offset * kStepFraction);
  const float growth = scale - object.LocalScale().x;
  if (std::abs(growth) > kTolerance) object.SetLocalScale(Vector3(object.LocalScale().x + growth * kStepFraction));
}

void TimedDeploy::ShowUnit(WylCombatSim::UniqId id) {
  if (id == m_currentId) return;
  // Stored even if the lookup below finds nothing, so a missing config is not searched for again
  // until the id changes.
  m_currentId = id;
  const EntityConfig* unit = EntityConfigManager::Instance().GetEntityConfigByID(id);
  const EntitySetupConfig* setup = unit ? RulesFacade::Instance().rules->EntitySetupConfigs.Find(unit->id) : nullptr;
  if (setup) Image->SetBaseTexturePath(setup->PortraitUrl);
}

void TimedDeploy::OnUpdate() {
  m_timeout = std::max(0.f, m_timeout - engine::time::FrameTime());
  Timer->SetFillAmount(m_time > 0 ? m_timeout / m_time : 0);
}

// ---- The strip

void TimedDeploys::Update(const WylCombatSim::PlayerFrameDataInfo& frame, SceneObject& strip, SceneObject* prefab) {
  std::vector<TimedDeploy::Data> deploys;
  for (std::int32_t i = 0; i < frame.m_numTimedDeploys; ++i) {
    deploys.push_back({frame.m_timedDeploySlots[i], frame.m_timedDeployTotalFrames[i],
                       frame.m_timedDeployRemainingFrames[i], frame.m_timedDeployIds[i]});
  }
  // Ties are broken by slot, so that icons with equal countdowns do not swap places between
  // updates.
  std::ranges::sort(deploys, {}, [](const auto& deploy) { return std::tuple(deploy.remainingFrames, deploy.slot); });

  const auto destroyIfGone = [&](const engine::Ref<TimedDeploy>& view) {
    if (engine::Contains(deploys, view->Slot(), &TimedDeploy::Data::slot)) return false;
    engine::Destroy(&view->Owner());
    return true;
  };
  std::erase_if(views_, destroyIfGone);
  strip.SetActive(!deploys.empty());

  int index = 0;
  for (const TimedDeploy::Data& deploy : deploys) {
    auto view = std::ranges::find_if(views_, [&](const auto& other) { return other->Slot() == deploy.slot; });
    if (view == views_.end()) {
      // Skipping leaves `index` unchanged, so the icons that do exist close the gap.
      if (!prefab) continue;
      SceneObject* object = Hux::Util::AddChild(&strip, prefab);
      object->SetLocalScale(object->LocalScale() * kNextScale);
      views_.emplace_back(object->Get<TimedDeploy>());
      // Adding to the vector may reallocate it, so the iterator is fetched again.
      view = std::prev(views_.end());
    }
    (*view)->Set(deploy, index++);
  }
}
