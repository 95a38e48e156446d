/*
 * Draws a rain of arrows that exist only as entries of a vector and are submitted to the renderer
 * frame by frame. OnCreate() and OnStart() settle the positions, the radius and the number of
 * arrows; OnUpdate() then advances the arrows in flight, drops those that are over and fires new
 * ones when the timer is due. An arrow reads its durations, scales, meshes and materials from the
 * controller at each step, so a change to them also affects arrows that are already on their way.
 */
#include "client/combat/scene/effects/ArrowStormController.h"

#include <cmath>
#include <numbers>

#include "client/combat/scene/entity/Entity.h"
#include "client/fx/VFXManager.h"
#include "client/rules/data/EntityRows.h"
#include "client/world/camera/MainGameCamera.h"
#include "engine/core/Random.h"
#include "engine/core/Time.h"
#include "engine/render/Frame.h"

REGISTER_CLASS(ArrowStormController, PowerController);

using engine::Vector3;

// ---- One arrow

static Vector3 ViewerPosition(const ArrowStormController& storm) {
  const engine::Camera* camera = storm.PlayerCamera.Get();
  if (const MainGameCamera* main = MainGameCamera::Instance(); !camera && main) camera = main->Camera();
  return camera ? camera->Owner().Position() : Vector3(0, 20, 0);
}

// The viewer's position is taken once, so an arrow doesn't follow later camera movement.
// m_rotation uses m_cameraPosition and must stay declared after it.
Arrow::Arrow(const Vector3& startPos, const Vector3& endPos, const ArrowStormController& controller)
    : m_startPos(startPos),
      m_endPos(endPos),
      m_position(startPos),
      m_cameraPosition(ViewerPosition(controller)),
      m_rotation(engine::LookRotation(endPos - startPos, startPos - m_cameraPosition)) {}

// The height is half a sine wave: with a height of 15 it is 0 at fraction 0, 15 at 0.5 and about 0
// at 1. The y of the start and end points is ignored, so the arc begins and ends at y = 0.
Vector3 Arrow::PositionAt(float fraction, float height) const {
  return {engine::Lerp(m_startPos.x, m_endPos.x, fraction), height * std::sin(std::numbers::pi_v<float> * fraction),
          engine::Lerp(m_startPos.z, m_endPos.z, fraction)};
}

void Arrow::Step(const ArrowStormController& controller) {
  const auto enter = [this](State state) {
    m_currentState = state;
    m_stateTimer = 0;
  };
  m_stateTimer += engine::time::FrameTime();
  switch (m_currentState) {
    case State::FALLING:
      // Once the time is up, the arrow isn't moved again but lands where its last Fall() put it.
      if (m_stateTimer < controller.ArrowTimeToGround) return Fall(controller);
      Land();
      enter(State::HIT);
      break;
    case State::HIT:
      // This state lasts a single step, so the hit effect is created once per arrow. The matrix
      // set here is reused while the arrow is idle.
      m_matrix = engine::Compose(m_position, m_rotation, Vector3(controller.ArrowGroundScale));
      Draw(controller);
      if (controller.HitVFX) {
        VFXManager::CreateFX(controller.HitVFX.Get(), m_position, engine::kNoRotation, Vector3(1), {}, /*max=*/1000);
      }
      enter(State::IDLE);
      break;
    case State::IDLE:
      Draw(controller);
      if (m_stateTimer >= controller.ArrowIdleDuration) enter(State::SINKING);
      break;
    case State::SINKING: {
      const float span = controller.ArrowSinkDuration;
      // A duration of 0 counts as finished at once and avoids a division by zero.
      const float fraction = span > 0 ? m_stateTimer / span : 1;
      if (fraction >= 1) m_currentState = State::DISPOSE;
      m_position = engine::Lerp(m_endPos, m_sinkPos, fraction);
      m_matrix = engine::Compose(m_position, m_rotation, Vector3(controller.ArrowGroundScale));
      Draw(controller);
      break;
    }
    case State::DISPOSE: break;
  }
}

// Moves the arrow along its arc, and turns it in its direction of flight.
void Arrow::Fall(const ArrowStormController& controller) {
  // Greater than 0 here, because Step() calls this only while the timer is below it.
  const float span = controller.ArrowTimeToGround;
  m_position = PositionAt(m_stateTimer / span, controller.MaxHeight);
  const Vector3 next = PositionAt((m_stateTimer + engine::time::FrameTime()) / span, controller.MaxHeight);
  m_rotation = engine::LookRotation(next - m_position, m_position - m_cameraPosition);
  m_matrix = engine::Compose(m_position, m_rotation, Vector3(controller.ArrowFallingScale));
  engine::render::Draw({.mesh = controller.ArrowFallingMesh,
                        .material = controller.ArrowMaterialFalling,
                        .transform = m_matrix,
                        .layer = VFXManager::defaultLayer});
}

// Makes the arrow stick in the ground at a slant.
void Arrow::Land() {
  // Halfway between the flight direction and straight down: (0.8, -0.6, 0) becomes (0.4, -0.8, 0).
  // It isn't normalized, so the arrow sinks by at most 3 units, here about 2.7.
  const Vector3 direction = engine::Lerp(m_rotation * Vector3(0, 0, 1), Vector3(0, -1, 0), 0.5f);
  m_rotation = engine::LookRotation(direction, m_position - m_cameraPosition);
  // Sinking starts from m_endPos, so it must be the actual landing point, or the arrow would jump.
  m_endPos = m_position;
  m_sinkPos = m_position + 3.f * direction;
}

void Arrow::Draw(const ArrowStormController& controller) const {
  engine::render::Draw({.mesh = controller.ArrowGroundMesh,
                        .material = controller.ArrowMaterialGround,
                        .transform = m_matrix,
                        .layer = VFXManager::defaultLayer});
}

// ---- The storm

// Unless positions are set, the arrows come down where the object is.
void ArrowStormController::OnCreate() { SourcePosition = DestinationPosition = Owner().Position(); }

void ArrowStormController::OnStart() {
  const auto* entity = Owner().Get<Entity>();
  if (!DebugEnabled && entity && entity->Config()) Radius = entity->Config()->AttackRange;
  const VFXLOD quality = VFXManager::LOD();
  int divisor = 4;
  if (quality == VFXLOD::High) divisor = 1;
  if (quality == VFXLOD::Medium) divisor = 2;
  // Rounds down: 16 arrows stay 16 at high quality and become 8 at medium and 4 otherwise, while 3
  // become 0 at the lowest. With none left, the delay isn't computed, which would divide by zero.
  m_actualArrows = NumArrows / divisor;
  if (m_actualArrows > 0) m_actualArrowDelay = ArrowFireDuration / static_cast<float>(m_actualArrows);
}

void ArrowStormController::OnUpdate() {
  // The timer stands still until all four assets are set, so the storm starts late instead of
  // catching up with a burst.
  if (!ArrowFallingMesh || !ArrowGroundMesh || !ArrowMaterialFalling || !ArrowMaterialGround) return;
  for (Arrow& arrow : m_arrows) arrow.Step(*this);
  std::erase_if(m_arrows, [](const Arrow& arrow) { return arrow.IsOver(); });
  m_timer -= engine::time::FrameTime();
  // Adding the delay keeps the remainder, so the rate doesn't depend on the frame rate. With a
  // delay of 0.0625, a first frame of 0.1 seconds takes the timer from -0.1 over -0.0375 to 0.025
  // and fires two arrows. With a delay of 0, the falling count ends the loop.
  for (; m_timer <= 0 && m_actualArrows > 0; m_timer += m_actualArrowDelay) CreateArrow();
}

void ArrowStormController::CreateArrow() {
  --m_actualArrows;
  const auto drawOffset = [this] {
    const float x = engine::random::Range(-1.f, 1.f);
    const float z = engine::random::Range(-1.f, 1.f);
    const Vector3 direction(x, 0, z);
    const float length = glm::length(direction);
    // The distance is uniform along the radius, not over the area, so arrows are denser near the
    // centre.
    const float distance = engine::random::Range(0.f, Radius);
    return length > 0 ? direction * (distance / length) : Vector3(0);
  };
  const Vector3 startPoint = SourcePosition + drawOffset();
  m_arrows.emplace_back(startPoint, DestinationPosition + drawOffset(), *this);
}
