/*
 * Reacts to the death of units and animates objects that fall, sink, rise, stick or fly past.
 * DeathListener subscribes to the death event when it starts and calls OnDeath() if the id is that
 * of the entity above it; the derived classes supply the reaction. UnparentAndDestroy hands over
 * to SinkThroughGround, which moves the detached object until it is destroyed. The moving
 * components advance in OnUpdate() by the length of the frame, using values that an init method or
 * OnStart() prepared.
 */
#include "client/combat/scene/effects/DeathBehaviours.h"

#include <algorithm>

#include "client/combat/hud/CombatStateWindow.h"
#include "client/combat/scene/entity/Entity.h"
#include "client/combat/scene/entity/SimEntityManager.h"
#include "client/combat/scene/EventManager.h"
#include "client/combat/scene/field/CombatCameraManager.h"
#include "client/combat/session/PlayerManager.h"
#include "client/fx/FloatingTextManager.h"
#include "client/rules/CombatConfigManager.h"
#include "client/rules/data/EntityRows.h"
#include "client/rules/data/RulesFacade.h"
#include "engine/core/Log.h"
#include "engine/core/Random.h"
#include "engine/core/Time.h"
#include "engine/render/ParticleSystem.h"
#include "engine/scene/World.h"

using engine::SceneObject;
using engine::Vector3;
using engine::time::FrameTime;
using WylCombatSim::SimContextKnob;
using WylGameplay::EventManager;
using WylGameplay::SimEntityManager;

REGISTER_CLASS(DeathListener, engine::Component);
REGISTER_CLASS(CameraShakeOnDeath, DeathListener);
REGISTER_CLASS(CombatDooberOnDeath, DeathListener);
REGISTER_CLASS(SuppliesDeathComponent, DeathListener);
REGISTER_CLASS(UnparentAndDestroy, DeathListener);

// ---- When an entity dies

void DeathListener::OnStart() {
  m_entity = Owner().GetInParents<Entity>();
  // The id is kept because the event carries only an id. Without an entity above, m_id isn't set
  // here, and onUnitDeath() checks for that.
  if (m_entity) m_id = m_entity->Id();
  if (auto* events = EventManager::GetInstance()) {
    events->Register(EventManager::COMBAT_UNIT_DEATH, {this, &DeathListener::onUnitDeath});
  }
}

void DeathListener::OnDestroy() {
  if (auto* events = EventManager::GetInstance()) {
    // Must name the same object and method as the registration, or the listener would stay
    // registered after its destruction.
    events->Unregister(EventManager::COMBAT_UNIT_DEATH, {this, &DeathListener::onUnitDeath});
  }
}

void DeathListener::onUnitDeath(const WylCombatSim::EntityId& id) {
  if (m_id && id == m_id) OnDeath();
}

void CameraShakeOnDeath::OnDeath() { CombatCameraManager::Shake(1); }

void CombatDooberOnDeath::OnDeath() {
  CombatStateWindow* window = CombatStateWindow::Instance();
  if (!window || !DyingEntity()) return;
  if (AwardStars) window->StartTowerFallFeedback(*DyingEntity());
  // Reward doobers appear only for units that aren't the local player's, while stars depend on
  // AwardStars alone.
  if (!DyingEntity()->IsLocalPlayer()) window->StartRewardDoobers(*DyingEntity());
}

void SuppliesDeathComponent::OnDeath() { FloatingTextManager::SpawnTextUI("ID_COMBAT_COMMANDER_HEALTH_LOST"); }

void UnparentAndDestroy::OnDeath() {
  constexpr float kDestroyDelaySeconds = 2;
  auto* entities = SimEntityManager::GetInstance();
  // Leaves the hierarchy of the dying entity, so that it can outlast it. Without an entity manager
  // it moves to no parent.
  Owner().SetParent(entities ? entities->FreeEntityRoot() : nullptr);
  if (auto* particles = Owner().GetInChildren<engine::ParticleSystem>()) particles->Stop();
  // The delay leaves two seconds in which the component added below can sink the object.
  engine::Destroy(&Owner(), kDestroyDelaySeconds);
  Owner().Add<fx::SinkThroughGround>();
}

namespace fx {

REGISTER_CLASS(FallToGround, engine::Component);
REGISTER_CLASS(SinkThroughGround, engine::Component);
REGISTER_CLASS(RiseOutOfGround, engine::Component);
REGISTER_CLASS(CreateObject, engine::Component);
REGISTER_CLASS(SetToWeaponRange, engine::Component);
REGISTER_CLASS(ArrowTarget, ConfigurableEntityComponent);

// Returns the length of this frame in simulation frames, the unit of time for falls and tilts.
static float ElapsedSimulationFrames() { return FrameTime() * SimContextKnob::TARGET_FPS; }

// ---- Falling, sinking and rising

void FallToGround::init(const Entity& entity) {
  const MovementConfig* movement = entity.Movement();
  if (!movement || movement->fallTime <= 0) {
    return engine::log::Info("FallToGround::init() fallTime is <= 0 for entity = {}", entity.Config()->id);
  }
  // From height = gravity * time² / 2. A height of 4 and a fallTime of 2 seconds give 2 units per
  // second². Dividing by TARGET_FPS makes m_fallRate count units per simulation frame, which
  // matches ElapsedSimulationFrames() in OnUpdate().
  m_gravity = 2 * movement->logicalHeight / (movement->fallTime * movement->fallTime) / SimContextKnob::TARGET_FPS;
}

void FallToGround::OnUpdate() {
  if (m_gravity <= 0) return;
  m_fallRate += FrameTime() * m_gravity;
  for (const auto& child : Owner().Children()) {
    Vector3 position = child->LocalPosition();
    if (position.y <= 0) continue;  // already on the ground
    position.y -= m_fallRate * ElapsedSimulationFrames();
    if (position.y <= 0) {
      position.y = 0;
      // Marks the fall as finished: later updates return at the top.
      m_gravity = 0;
    }
    child->SetLocalPosition(position);
  }
}

// Has to run before OnStart() to have an effect on the tilt axis, since that is chosen there if
// m_rotate is set. Without combat data, both settings keep their values.
void SinkThroughGround::init(const EntityConfig& config) {
  const auto& combat = config::CombatConfigManager::Instance()->Data;
  if (!combat) return;
  m_rotate = config.IntersectsAttribute(combat->ApplyRotatingSinkOnDeath);
  m_delay = combat->SinkOnDeathDelay;
}

// Compares the direct children before going deeper, so a direct child wins over a deeper match
// under an earlier sibling. The object itself isn't compared. Returns null if no descendant has
// the name.
static SceneObject* FindDescendant(const SceneObject& object, std::string_view name) {
  for (const auto& child : object.Children()) {
    if (child->Name() == name) return child.get();
  }
  for (const auto& child : object.Children()) {
    if (SceneObject* found = FindDescendant(*child, name)) return found;
  }
  return nullptr;
}

void SinkThroughGround::OnStart() {
  if (m_rotate) {
    const auto side = [] { return static_cast<float>(engine::random::Range(-1, 1)); };
    const float x = side();
    // Both draws can be 0, which leaves no axis; OnUpdate() then sinks the object without tilting
    // it.
    m_rotateAxis = {x, 0, side()};
  }
  SceneObject* shadow = FindDescendant(Owner(), "ShadowQuad");
  if (!shadow) shadow = FindDescendant(Owner(), "Shadow");
  if (shadow) shadow->SetActive(false);
}

void SinkThroughGround::OnUpdate() {
  if (m_delay > 0) {
    m_delay -= FrameTime();
    return;
  }
  const auto& combat = config::CombatConfigManager::Instance()->Data;
  Owner().SetPosition(Owner().Position() - Vector3(0, combat ? combat->DeathSinkSpeed * FrameTime() : 0, 0));
  // A zero axis can't be normalized.
  if (!m_rotate || m_rotateAxis == Vector3(0)) return;
  // This is a rate, not the total angle: it grows with time and is applied on top of the current
  // rotation in each frame, so the tilt speeds up. After one second it is 0.2 per simulation
  // frame.
  m_rotateAngle += 0.2f * FrameTime();
  const engine::Quaternion tilt =
      engine::AngleAxis(m_rotateAngle * ElapsedSimulationFrames(), glm::normalize(m_rotateAxis));
  Owner().SetLocalRotation(Owner().LocalRotation() * tilt);
}

void RiseOutOfGround::OnStart() {
  m_visualRoot = FindDescendant(Owner(), "visual_root");
  if (!m_visualRoot) return;
  const Vector3 position = m_visualRoot->Position();
  m_visualRoot->SetPosition({position.x, -DEPTH, position.z});
}

void RiseOutOfGround::OnUpdate() {
  if (!m_visualRoot) return;
  Vector3 position = m_visualRoot->Position();
  // Rises by one unit per second, so it takes DEPTH seconds. The clamp yields exactly 0 at the
  // end, which the comparison below relies on.
  position.y = std::min(position.y + FrameTime(), 0.0f);
  // Grows from 0 at -DEPTH over 0.5 at half the depth to 1 at the surface, so the object widens as
  // it rises.
  const float width = 1 + position.y / DEPTH;
  m_visualRoot->SetPosition(position);
  m_visualRoot->SetLocalScale({width, 1, width});
  if (position.y == 0) SetEnabled(false);
}

// ---- Created objects, and missiles that stick

void CreateObject::OnStart() {
  StartRoutine([this]() -> engine::Routine {
    co_await engine::Seconds(Delay);
    // Looked up after the delay, so the preview check reflects the state at the moment of
    // creation. An owner without an entity isn't a preview.
    const Entity* entity = Owner().Get<Entity>();
    const bool isGhost = entity && !entity->ReadyForVFX();  // a deploy preview
    if (!Prefab || isGhost) co_return;
    SceneObject* effect = Prefab->Instantiate(Owner().Position(), Owner().Rotation());
    // Send() reports whether a component handled the message. A missing handler is logged, but the
    // effect stays in the scene.
    if (!effect->Send("Init", &Owner())) engine::log::Error("{} has no component that handles Init", effect->Name());
    if (!effect->Send("Die", Lifetime)) engine::log::Error("{} has no component that handles Die", effect->Name());
  });
}

void SetToWeaponRange::Init(SceneObject* parent) {
  const Entity* entity = parent ? parent->Get<Entity>() : nullptr;
  if (!entity || !entity->Config() || !Target) return;
  const AttackConfig* deathAttack = RulesFacade::Instance().rules->AttackConfigs.Find(entity->Config()->DeathDamage);
  // The scale is a diameter: a radius of 3 gives 6, which fits a Target that is one unit wide.
  if (deathAttack && deathAttack->RadiusAoE > 0) Target->SetLocalScale(Vector3(2 * deathAttack->RadiusAoE));
}

bool ArrowTarget::Valid(const Entity& entity) { return entity.Config()->id == "Missile"; }

void ArrowTarget::HandleEntityDeath(const Entity& entity) {
  if (!Valid(entity)) return;
  if (Entity* target = entity.Target()) target->Owner().Send(HIT_BY_TARGET, &entity.Owner());
}

void ArrowTarget::OnHitByMissile(SceneObject* missile) {
  std::vector<engine::Renderer*> parts;
  Owner().GetAllInChildren(parts);
  if (parts.empty()) return;
  // The upper bound of the integer range is exclusive, so the index stays within the list, which
  // isn't empty here.
  SceneObject& part = parts[engine::random::Range(0, static_cast<int>(parts.size()))]->Owner();
  const auto randomTilt = [] { return engine::random::Range(-20.0f, 20.0f); };
  const float x = randomTilt();
  const float y = randomTilt();
  const float z = randomTilt();
  const engine::Quaternion rotation = missile->Rotation() * engine::FromEuler({x, y, z});
  // A copy is attached, because the missile itself is dying.
  SceneObject* stuckArrow = missile->Instantiate(missile->Position(), rotation);
  stuckArrow->SetParent(&part);  // keeps its size
  stuckArrow->Send("DisableFX");
  m_arrows.emplace_back(stuckArrow);
  // New arrows are appended, so the front is the oldest. One is added per hit, so removing one is
  // enough to stay within MAX_ARROWS.
  if (m_arrows.size() <= MAX_ARROWS) return;
  engine::Destroy(m_arrows.front());
  m_arrows.erase(m_arrows.begin());
}

void ArrowTarget::OnDestroy() {
  // The arrows hang on parts of the target, not on this component, and could remain there if only
  // the component were removed.
  for (const auto& arrow : m_arrows) engine::Destroy(arrow);
}

}  // namespace fx

namespace WylCombatSim {

REGISTER_CLASS(FlyThroughComponent, engine::Component);

constexpr float kFlightSeconds = 4;

void FlyThroughComponent::InitFlyThrough(const FlyThroughData& data) {
  constexpr float kStartDistance = 80;
  // Without a simKnob, the flight counts as Side_0.
  const auto side =
      data.simKnob ? WylGameplay::PlayerManager::GetInstance()->GetPlayerSideByIndex(*data.simKnob, data.playerIndex)
                   : SimBridge::Side_0;
  // Side_0 flies from x = -80 to 80, the other side the opposite way; y and z stay as they were
  // placed.
  const float from = side == SimBridge::Side_0 ? -kStartDistance : kStartDistance;
  m_start = m_end = Owner().Position();
  m_start.x = from;
  m_end.x = -from;
  m_timeout = kFlightSeconds;
  Owner().SetPosition(m_start);
  Owner().SetRotation(engine::LookRotation(m_end - m_start));
}

void FlyThroughComponent::OnUpdate() {
  m_timeout -= FrameTime();
  // After one second, 3 of 4 are left, so the fraction is 0.25 and a flight of Side_0 is at x =
  // -40.
  Owner().SetPosition(engine::Lerp(m_start, m_end, 1 - m_timeout / kFlightSeconds));
  if (m_timeout <= 0) engine::Destroy(&Owner());
}

}  // namespace WylCombatSim
