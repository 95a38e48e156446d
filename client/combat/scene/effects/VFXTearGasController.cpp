/*
 * Runs a thrown canister through a chain of timed states, one step per frame. A throw goes through
 * flight and a short rest, while INIT_ACTIVE skips both; the two routes meet at RAMP_UP and
 * continue through spraying, slowing down and sinking. The states share one timer, which Enter
 * sets back to zero. Init derives the spin times and the bounce height once, so positions and
 * Duration must be set before OnStart, as must Radius, from which the ring meshes are built.
 */
#include "client/combat/scene/effects/VFXTearGasController.h"

#include <cmath>
#include <numbers>

#include "client/combat/scene/effects/StatusControllers.h"
#include "client/world/render/GraphicsUtils.h"
#include "engine/core/Time.h"
#include "engine/render/Frame.h"

REGISTER_CLASS(VFXTearGasController, PowerController);

using engine::Vector3;

static constexpr engine::Color kUnlit{0, 0, 0, 1};

static engine::Mesh* MakeGasRing(float radius, float width, const engine::Color& inside, const engine::Color& outside) {
  constexpr int kRingPieces = 128;
  // A ring cannot be wider than its radius. With Radius 4 the gradient of width 5 is missing, and
  // TintRing draws just the thin line.
  if (radius < width) return nullptr;
  return Rendering::GraphicsUtils::CreateRadialMesh(radius, width, kRingPieces, inside, outside);
}

// Without a copy, canisters in different states would overwrite each other's tint in the shared
// material.
static engine::Material* CopyOf(const engine::Held<engine::Material>& material) {
  return material ? engine::MakeAsset<engine::Material>(*material) : nullptr;
}

// Returns the fraction of a time span that has passed; 1 if the span is empty.
static float ElapsedFraction(float time, float span) { return span > 0 ? time / span : 1; }

// Unless positions are set, the canister stays where the object is.
void VFXTearGasController::OnCreate() { m_sourcePosition = m_destinationPosition = Owner().Position(); }

void VFXTearGasController::OnStart() {
  m_meshGradient = MakeGasRing(Radius, 5, kUnlit, ReticleColor);
  m_meshLine = MakeGasRing(Radius, 0.25f, ReticleColor, ReticleColor);
  m_materialGradient = CopyOf(ReticleGradientMaterial);
  m_materialLine = CopyOf(ReticleLineMaterial);
  Init();
}

void VFXTearGasController::Init() {
  // The two ramps are taken out of Duration. For 10 seconds and a ramp fraction of 0.2, the
  // canister speeds up for 2 seconds, spins for 6 and slows down for 2. At 0.5 no time is left for
  // steady spinning, and SPRAYING ends at its first update.
  m_rampTime = SprayRotationRampTime * Duration;
  m_spinTime = Duration - 2 * m_rampTime;
  m_bounceMultiplier = 0.1f * glm::distance(m_sourcePosition, m_destinationPosition);
  if (CanisterObject) {
    std::vector<engine::ParticleSystem*> all;
    CanisterObject->GetAllInChildren(all, engine::Inactive::Included);
    if (m_particles.empty()) m_particles.assign(all.begin(), all.end());
    if (m_explosionParticles.empty()) m_explosionParticles.assign(all.begin(), all.end());
    m_trail = CanisterObject->GetInChildren<engine::TrailRenderer>(engine::Inactive::Included);
  }
  Enter(InitialState);
  SetSpray(false);
  TrailController(false);
}

void VFXTearGasController::Enter(ControllerState state) {
  m_currentState = state;
  m_currentStateTimer = 0;
}

void VFXTearGasController::OnUpdate() {
  using enum ControllerState;
  // Without a canister the timer stands still too, so the state does not advance and no ring is
  // drawn.
  if (!CanisterObject) return;
  m_currentStateTimer += engine::time::FrameTime();
  const float ramp = ElapsedFraction(m_currentStateTimer, m_rampTime);
  switch (m_currentState) {
    case BOUNCING_INIT:
      PlaceCanister(m_sourcePosition);
      // Clears the trail after the jump to the source and before enabling it; otherwise the jump
      // itself would appear as a streak.
      if (m_trail) m_trail->Clear();
      TrailController(true);
      // Sets the state without Enter, to keep the timer: the time of this frame already counts as
      // flight.
      m_currentState = BOUNCING;
      break;
    case BOUNCING:
      if (m_currentStateTimer <= BounceTime) return Bounce();
      PlaceCanister(Owner().Position());
      Enter(IDLE);
      break;
    case IDLE:
      if (m_currentStateTimer < 0.5f) return;
      SetSpray(true);
      TrailController(false);
      Enter(RAMP_UP);
      break;
    case INIT_ACTIVE:
      PlaceCanister(m_destinationPosition);
      SetSpray(true);
      TrailController(false);
      Enter(RAMP_UP);
      break;
    case RAMP_UP:
      TintRing(ramp);
      if (ramp >= 1) return Enter(SPRAYING);
      // Squaring makes the start gentle: halfway through the ramp, the rate is a quarter of the
      // full one. Slowing down is linear, so halfway through it is still half.
      Spin(ramp * ramp * SprayRotationRate);
      break;
    case SPRAYING:
      TintRing(1);
      if (m_currentStateTimer < m_spinTime) return Spin(SprayRotationRate);
      // The spray stops when the slowdown begins, so it runs for Duration less one ramp.
      SetSpray(false);
      Enter(RAMP_DOWN);
      break;
    case RAMP_DOWN:
      TintRing(1 - ramp);
      if (ramp >= 1) return Enter(SINKING_DELAY);
      Spin((1 - ramp) * SprayRotationRate);
      break;
    case SINKING_DELAY:
      if (m_currentStateTimer >= 1) Enter(SINKING);
      break;
    case SINKING: {
      const float sunkFraction = ElapsedFraction(m_currentStateTimer, SinkTime);
      CanisterObject->SetPosition(m_destinationPosition - Vector3(0, sunkFraction * SinkDistance, 0));
      if (sunkFraction >= 1) Enter(DISPOSE);
      break;
    }
    case DISPOSE: break;  // destroyed together with its entity
  }
}

void VFXTearGasController::PlaceCanister(const Vector3& position) {
  CanisterObject->SetPosition(position);
  CanisterObject->SetRotation(engine::kNoRotation);
}

void VFXTearGasController::Bounce() {
  const float t = ElapsedFraction(m_currentStateTimer, BounceTime);
  // Reaches 0 at t = 0.625 for any positive Exponent, since 1.6 * 0.625 = 1. From then on the
  // canister slides without bouncing.
  const float fade = engine::Clamp01(1 - std::pow(1.6f * t, Exponent));
  const float progress = engine::Clamp01(1 - std::pow(1 - t, Exponent));
  Vector3 position = engine::Lerp(m_sourcePosition, m_destinationPosition, progress);
  // The absolute sine makes NumBounces arches of equal length. With 4, the swing is back at zero
  // at t = 0.25, 0.5, 0.75 and 1.
  const float swing = std::abs(std::sin(std::numbers::pi_v<float> * static_cast<float>(NumBounces) * t));
  position.y = (position.y + swing * BounceHeight) * fade * m_bounceMultiplier;
  CanisterObject->SetPosition(position);
  // The rotation unwinds to zero at t = 1, so the reset in PlaceCanister causes no visible jerk.
  CanisterObject->SetRotation(engine::FromEuler((1 - t) * BounceRotationAmount * Vector3(1, 0.66f, 0.44f)));
}

void VFXTearGasController::TrailController(bool enabled) {
  if (m_trail) m_trail->SetEnabled(enabled);
}

void VFXTearGasController::SetSpray(bool enabled) {
  SetPlaying(m_particles, enabled);
  SetPlaying(m_explosionParticles, enabled);
}

// The ring is not a scene object: the states that show it call this in each update. It lies around
// the destination, wherever the canister is at the moment.
void VFXTearGasController::TintRing(float strength) {
  const engine::Color tint = engine::Lerp(kUnlit, ReticleColor, strength);
  constexpr Vector3 kAboveGrass{0, 0.2f, 0};
  const engine::Matrix matrix = engine::Compose(m_destinationPosition + kAboveGrass, engine::kNoRotation, Vector3(1));
  const auto draw = [&](const auto& mesh, const auto& material) {
    if (!mesh || !material) return;
    material->SetColor("_ColorTint", tint);
    engine::render::Draw({.mesh = mesh, .material = material, .transform = matrix});
  };
  draw(m_meshGradient, m_materialGradient);
  draw(m_meshLine, m_materialLine);
}

void VFXTearGasController::Spin(float rate) const {
  constexpr float kFramesPerSecond = 30;  // `rate` is in degrees per frame at this frame rate
  // Scaling by the frame time keeps the speed independent of the frame rate. A rate of 15 is 450
  // degrees per second, or 7.5 degrees in a frame of 1/60 second.
  const float degrees = rate * kFramesPerSecond * engine::time::FrameTime();
  CanisterObject->SetRotation(CanisterObject->Rotation() * engine::AngleAxis(degrees, {0, 1, 0}));
}
