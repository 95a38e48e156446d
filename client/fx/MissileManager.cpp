/*
 * Launches missiles one by one, steers them to a fixed point, explodes them and reuses their
 * objects. An animation event starts a salvo; from then on each update first launches a missile if
 * one is due, then steps those in flight through Fire, Track and Detonate. A missile belongs
 * either to its launcher's active list or to the pool that all launchers share, and moves between
 * them by transfer of its unique_ptr. Scene objects can disappear independently of these records,
 * so their references are checked before use.
 */
#include "client/fx/MissileManager.h"

#include "client/core/runtime/Util.h"
#include "client/fx/VFXManager.h"
#include "engine/core/NeverDestroyed.h"
#include "engine/core/Random.h"
#include "engine/core/Time.h"
#include "engine/render/LineRenderer.h"

REGISTER_CLASS(MissileManager, engine::Component);
REGISTER_CLASS(MissileAnimEvent, engine::Component);

using engine::SceneObject;
using engine::Vector3;

enum class MissileState { Fire, Track, Detonate };

struct Missile {
  explicit Missile(const SceneObject& prefab)
      : m_go(prefab.Instantiate()),
        m_trailRenderer(m_go->GetInChildren<engine::TrailRenderer>(engine::Inactive::Included)) {
    // Stays hidden until Step() handles the Fire state, when position and trail are ready.
    m_go->SetActive(false);
  }
  void Init(const SceneObject& bone, const Vector3& target);
  void Track(const MissileManager& launcher);

  engine::Ref<SceneObject> m_go;
  engine::Ref<engine::TrailRenderer> m_trailRenderer;
  Vector3 m_targetPos{0};
  float m_maxLifeTimer = 0;  // seconds in flight
  float m_retireDelay = 0;   // seconds since the explosion
  MissileState m_currentState = MissileState::Fire;
};

void Missile::Init(const SceneObject& bone, const Vector3& target) {
  // The target is a point stored at launch, so the missile doesn't follow a parent that moves
  // later. All flight state is reset here because the record may come from the pool.
  m_targetPos = target;
  m_maxLifeTimer = m_retireDelay = 0;
  m_currentState = MissileState::Fire;
  m_go->SetPosition(bone.Position());
  m_go->SetRotation(bone.Rotation());
  if (m_go->Layer() != bone.Layer()) Hux::Util::SetLayerRecursive(m_go, bone.Layer());
}

void Missile::Track(const MissileManager& launcher) {
  const float seconds = engine::time::FrameTime();
  const float step = launcher.MissileSpeed * seconds;
  m_maxLifeTimer += seconds;
  const Vector3 position = m_go->Position();
  const Vector3 toTarget = m_targetPos - position;
  // Being closer than one step counts as a hit, so the missile can't jump past the target. At
  // speed 30 and 60 frames a second, that is 0.5 units.
  if (glm::length(toTarget) < step || m_maxLifeTimer >= launcher.MissileMaxLifeTime) {
    m_currentState = MissileState::Detonate;
    VFXManager::CreateFX(launcher.ExplosionTemplate, position);
    return;
  }
  const engine::Quaternion rotation = engine::RotateTowards(m_go->Rotation(), engine::LookRotation(toTarget),
                                                            launcher.MissileCorrectionAmount * seconds);
  // Moves along its own new forward direction, not straight to the target, so a limited turn rate
  // gives a curved path.
  m_go->SetPosition(position + rotation * Vector3(0, 0, step));
  m_go->SetRotation(rotation);
}

// ---- The launcher

static std::vector<std::unique_ptr<Missile>>& MissilePool() {
  static engine::NeverDestroyed<std::vector<std::unique_ptr<Missile>>> pool;
  return *pool;
}

MissileManager::MissileManager() = default;
MissileManager::~MissileManager() = default;

void MissileManager::OnStart() {
  const auto* trail =
      MissileTemplate ? MissileTemplate->GetInChildren<engine::TrailRenderer>(engine::Inactive::Included) : nullptr;
  // An exploded missile stays active this long so that its trail can run out. Without a trail it
  // retires at once.
  m_retireDelay = trail ? trail->time : 0;
}

void MissileManager::AnimEvent() {
  m_firing = true;
  m_numMissilesFired = 0;
}

void MissileManager::OnUpdate() {
  if (m_firing) Fire();
  for (auto& missile : m_active) {
    if (!Step(*missile)) Retire(missile);
  }
  // Retire() moves the pointer out and leaves null in the list. Erasing after the loop keeps the
  // iteration valid.
  std::erase(m_active, nullptr);
}

void MissileManager::Fire() {
  const VFXLOD quality = VFXManager::LOD();
  float missileFraction = 0.33f;  // fraction of a salvo that is fired at this quality
  if (quality == VFXLOD::High) missileFraction = 1;
  if (quality == VFXLOD::Medium) missileFraction = 0.66f;
  m_timer += engine::time::FrameTime();
  // The product is rounded down: 10 missiles at a fraction of 0.33 make 3.
  m_firing = m_numMissilesFired < static_cast<int>(static_cast<float>(NumMissiles) * missileFraction);
  // Dividing by the fraction stretches the gaps when fewer missiles are fired. The threshold is 0
  // for the first missile, so it leaves at once.
  if (m_firing && m_timer > MissileFireDelay / missileFraction * static_cast<float>(m_numMissilesFired)) FireMissile();
}

void MissileManager::FireMissile() {
  const SceneObject* target = Owner().Parent();
  if (!FireBone || !MissileTemplate || !target) {
    m_firing = false;
    return;
  }
  auto& pool = MissilePool();
  while (!pool.empty() && !pool.back()->m_go) pool.pop_back();  // destroyed with their scene
  // A new missile goes through the pool too, so the lines below take it out in the same way as a
  // reused one.
  if (pool.empty()) pool.push_back(std::make_unique<Missile>(*MissileTemplate));
  m_active.push_back(std::move(pool.back()));
  pool.pop_back();

  const auto randomOffset = [](float range) { return engine::random::Range(-range, range); };
  const Vector3 offset(randomOffset(TargetRandom.x), randomOffset(TargetRandom.y), randomOffset(TargetRandom.z));
  m_active.back()->Init(*FireBone, target->Position() + offset + TargetOffset);
  m_timer = 0;
  ++m_numMissilesFired;
}

// Returns false once the missile is done.
bool MissileManager::Step(Missile& missile) const {
  // If the object was destroyed in flight, the record still returns to the pool, where
  // FireMissile() drops it once it reaches the back.
  if (!missile.m_go) return false;
  switch (missile.m_currentState) {
    case MissileState::Fire:
      missile.m_go->SetActive(true);
      // A reused trail would otherwise draw a line from where the last flight ended to the new
      // start.
      if (missile.m_trailRenderer) missile.m_trailRenderer->Clear();
      missile.m_currentState = MissileState::Track;
      return true;
    case MissileState::Track: missile.Track(*this); return true;
    case MissileState::Detonate:
      missile.m_retireDelay += engine::time::FrameTime();
      // The missile's m_retireDelay is the time since the explosion; the launcher's is the limit.
      return missile.m_retireDelay <= m_retireDelay;
  }
  return false;
}

void MissileManager::Retire(std::unique_ptr<Missile>& missile) {
  if (missile->m_go) missile->m_go->SetActive(false);
  MissilePool().push_back(std::move(missile));
}

void MissileManager::OnDisable() {
  // Missiles in flight vanish without an explosion and become available to other launchers.
  for (auto& missile : m_active) Retire(missile);
  m_active.clear();
}

void MissileAnimEvent::OnEnable() {
  if (MissileManager) MissileManager->AnimEvent();
}
