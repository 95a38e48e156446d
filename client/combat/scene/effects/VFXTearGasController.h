#pragma once

#include <vector>

#include "client/combat/scene/effects/PowerController.h"
#include "engine/render/LineRenderer.h"
#include "engine/render/ParticleSystem.h"
#include "engine/scene/SceneObject.h"

// A canister that is thrown, bounces to its destination, and spins there while it sprays over an area. In the end it
// sinks into the ground.
class VFXTearGasController : public PowerController {
 public:
  enum class ControllerState {
    BOUNCING_INIT,
    BOUNCING,
    IDLE,
    INIT_ACTIVE,  // initial state of a canister that starts at its destination
    RAMP_UP,
    SPRAYING,
    RAMP_DOWN,
    SINKING_DELAY,
    SINKING,
    DISPOSE
  };
  using Particles = std::vector<engine::Ref<engine::ParticleSystem>>;

  ControllerState InitialState = ControllerState::BOUNCING_INIT;
  float Duration = 10;  // seconds for which it sprays
  float Radius = 10;
  engine::Ref<engine::SceneObject> CanisterObject;
  int NumBounces = 4;
  float BounceHeight = 1;             // for a throw of 10 units; proportional to the distance
  float BounceTime = 1;               // seconds until it reaches its destination
  float BounceRotationAmount = 1080;  // total rotation until the canister lies still, in degrees
  float Exponent = 1;                 // above 1, the canister slows down on its way, and keeps bouncing high for longer
  float SprayRotationRampTime = 0.5f;  // fraction of Duration for speeding up, and as much again for slowing down
  float SprayRotationRate = 15;        // degrees per 1/30 second
  float SinkDistance = 1, SinkTime = 1;
  engine::Held<engine::Material> ReticleGradientMaterial, ReticleLineMaterial;
  engine::Color ReticleColor;
  // The spray, and its initial burst. If empty: all particles of the canister.
  Particles m_particles, m_explosionParticles;

  Vector3 GetSourcePos() const override { return m_sourcePosition; }
  void SetSourcePos(const Vector3& position) override { m_sourcePosition = position; }
  Vector3 GetDestinationPos() const override { return m_destinationPosition; }
  void SetDestinationPos(const Vector3& position) override { m_destinationPosition = position; }
  float GetDuration() const override { return BounceTime; }
  void SetDuration(float duration) override { BounceTime = duration; }
  float GetEffectDuration() const override { return Duration; }
  void SetEffectDuration(float duration) override { Duration = duration; }
  float GetRadius() const override { return Radius; }
  void SetRadius(float radius) override { Radius = radius; }
  ControllerState State() const { return m_currentState; }

  static void describe(auto& type) {
    Fields<&VFXTearGasController::InitialState, &VFXTearGasController::Duration, &VFXTearGasController::Radius,
           &VFXTearGasController::CanisterObject, &VFXTearGasController::NumBounces,
           &VFXTearGasController::BounceHeight, &VFXTearGasController::BounceTime,
           &VFXTearGasController::BounceRotationAmount, &VFXTearGasController::Exponent,
           &VFXTearGasController::SprayRotationRampTime, &VFXTearGasController::SprayRotationRate,
           &VFXTearGasController::SinkDistance, &VFXTearGasController::SinkTime,
           &VFXTearGasController::ReticleGradientMaterial, &VFXTearGasController::ReticleLineMaterial,
           &VFXTearGasController::ReticleColor, &VFXTearGasController::m_particles,
           &VFXTearGasController::m_explosionParticles>(type);
  }

 protected:
  void OnCreate() override;
  void OnStart() override;

 private:
  void OnUpdate() override;
  void Init();
  void Enter(ControllerState state);
  void Bounce();
  void PlaceCanister(const Vector3& position);
  void TrailController(bool enabled);
  void SetSpray(bool enabled);
  void TintRing(float strength);
  void Spin(float rate) const;

  ControllerState m_currentState = ControllerState::BOUNCING_INIT;
  float m_currentStateTimer = 0, m_rampTime = 0, m_spinTime = 0, m_bounceMultiplier = 0;
  engine::Ref<engine::TrailRenderer> m_trail;
  engine::Held<engine::Mesh> m_meshGradient, m_meshLine;
  engine::Held<engine::Material> m_materialGradient, m_materialLine;  // copies, because they are tinted
  Vector3 m_sourcePosition{0}, m_destinationPosition{0};
};
