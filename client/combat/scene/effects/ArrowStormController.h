#pragma once

#include <vector>

#include "client/combat/scene/effects/PowerController.h"
#include "engine/render/Camera.h"
#include "engine/render/Material.h"
#include "engine/render/Mesh.h"
#include "engine/scene/SceneObject.h"

class ArrowStormController;

// One arrow of a storm: it flies in an arc, sticks in the ground for a while, and sinks away.
class Arrow {
 public:
  using Vector3 = engine::Vector3;
  enum class State { FALLING, HIT, IDLE, SINKING, DISPOSE };

  Arrow(const Vector3& startPos, const Vector3& endPos, const ArrowStormController& controller);
  void Step(const ArrowStormController& controller);  // called each frame
  bool IsOver() const { return m_currentState == State::DISPOSE; }
  State CurrentState() const { return m_currentState; }
  const Vector3& Position() const { return m_position; }

 private:
  void Fall(const ArrowStormController& controller);
  void Land();
  void Draw(const ArrowStormController& controller) const;
  Vector3 PositionAt(float fraction, float height) const;

  Vector3 m_startPos, m_endPos, m_sinkPos{0}, m_position, m_cameraPosition;
  engine::Quaternion m_rotation;
  engine::Matrix m_matrix{1};
  State m_currentState = State::FALLING;
  float m_stateTimer = 0;
};

// A rain of arrows from one area onto another. The arrows are drawn without scene objects of their own.
class ArrowStormController : public PowerController {
 public:
  bool DebugEnabled = false;                 // uses Radius instead of the power's range
  engine::Ref<engine::Camera> PlayerCamera;  // arrows turn their flat side to it; null: the main camera
  engine::Held<engine::Mesh> ArrowFallingMesh, ArrowGroundMesh;
  float ArrowFallingScale = 1, ArrowGroundScale = 1;
  engine::Held<engine::Material> ArrowMaterialFalling, ArrowMaterialGround;
  engine::Ref<engine::SceneObject> HitVFX;  // template
  Vector3 SourcePosition{0}, DestinationPosition{0};
  float Radius = 1;
  int NumArrows = 16;  // at high quality; fewer at lower settings
  float ArrowTimeToGround = 10;
  float ArrowFireDuration = 1;  // time in which all arrows are fired
  float ArrowIdleDuration = 1, ArrowSinkDuration = 1;
  float MaxHeight = 15;

  Vector3 GetSourcePos() const override { return SourcePosition; }
  void SetSourcePos(const Vector3& position) override { SourcePosition = position; }
  Vector3 GetDestinationPos() const override { return DestinationPosition; }
  void SetDestinationPos(const Vector3& position) override { DestinationPosition = position; }
  float GetDuration() const override { return ArrowTimeToGround; }
  void SetDuration(float duration) override { ArrowTimeToGround = duration; }
  float GetEffectDuration() const override { return 0; }
  void SetEffectDuration(float /*duration*/) override {}
  float GetRadius() const override { return Radius; }
  void SetRadius(float radius) override { Radius = radius; }
  const std::vector<Arrow>& Arrows() const { return m_arrows; }

  static void describe(auto& type) {
    Fields<&ArrowStormController::DebugEnabled, &ArrowStormController::PlayerCamera,
           &ArrowStormController::ArrowFallingMesh, &ArrowStormController::ArrowFallingScale,
           &ArrowStormController::ArrowGroundMesh, &ArrowStormController::ArrowGroundScale,
           &ArrowStormController::ArrowMaterialFalling, &ArrowStormController::ArrowMaterialGround,
           &ArrowStormController::HitVFX, &ArrowStormController::Radius, &ArrowStormController::NumArrows,
           &ArrowStormController::ArrowTimeToGround, &ArrowStormController::ArrowFireDuration,
           &ArrowStormController::ArrowIdleDuration, &ArrowStormController::ArrowSinkDuration,
           &ArrowStormController::MaxHeight>(type);
  }

 protected:
  void OnCreate() override;
  void OnStart() override;

 private:
  void OnUpdate() override;
  void CreateArrow();

  std::vector<Arrow> m_arrows;
  int m_actualArrows = 0;  // arrows left to fire
  float m_actualArrowDelay = 0, m_timer = 0;
};
