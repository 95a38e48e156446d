/*
 * Moves a camera and a model's hair for visual tests. The camera component applies the requested
 * frame rate mode if it has changed, then turns its object a little in each frame. The hair
 * component acts when its methods are called, and once on creation, when ScaleChange sets a size
 * and calls BlowHair.
 */
#include "client/devtools/debug/SceneTests.h"

#include "client/devtools/OpenOrClose.h"
#include "engine/core/Enum.h"
#include "engine/core/Random.h"
#include "engine/core/Time.h"
#include "engine/gui/DevMenu.h"

REGISTER_CLASS(TestCameraMovement, engine::Component);
REGISTER_CLASS(TestTehlaniHair, engine::Component);

// ---- The camera

static const engine::DevMenu swing("Look/Swing the camera", OpenOrCloseOnCamera<TestCameraMovement>);

void TestCameraMovement::SetVsync(EVSync value) {
  // OnUpdate calls this in every frame, so an unchanged mode must end here. With the default NoOp,
  // the first call still passes, because _eVsync starts as None; it logs the mode and changes no
  // setting.
  if (value == _eVsync) return;
  _eVsync = value;
  engine::log::Info("Setting Vsync and FPS to: {}", engine::EnumName(value));
  if (value == EVSync::NoOp) return;
  engine::time::SetTargetFrameRate(value == EVSync::FPS30 ? 30 : value == EVSync::FPS60 ? 60 : -1);
  if (value == EVSync::Vsync1) engine::time::SetVerticalSyncCount(1);
  if (value == EVSync::Vsync2) engine::time::SetVerticalSyncCount(2);
}

void TestCameraMovement::OnUpdate() {
  SetVsync(eVsync);
  // Sets the direction instead of negating it: if a long step ends at 64 degrees and the next one
  // only gets back to 63, the swing still heads inwards.
  if (accum >= MaxDeg) direction = -1;
  if (accum <= -MaxDeg) direction = 1;
  const float step = Rate * engine::time::UnscaledFrameTime() * direction;
  accum += step;
  Owner().SetLocalRotation(Owner().LocalRotation() * engine::AngleAxis(step, {0, 1, 0}));
}

// ---- The hair

void TestTehlaniHair::ScaleChange() {
  engine::SceneObject& model = TehlaniAnimator->Owner();
  // With the default factors, a model of scale 1 first shrinks to 0.75; the next call finds it no
  // larger than that and sets 1.5.
  model.SetLocalScale(engine::Vector3(model.LocalScale().x > MinScaleFactor ? MinScaleFactor : MaxScaleFactor));
  BlowHair();
}

void TestTehlaniHair::BlowHair() {
  const auto draw = [&] { return engine::random::Range(-WindForceFactor, WindForceFactor); };
  // Drawn once, before the loop, so that all pieces get the same force. A WindForceFactor of 0
  // gives no wind.
  const float x = draw();
  const float y = draw();
  const float z = draw();
  for (const auto& piece : HairPieces) piece->AddForce({x, y, z});
}

void TestTehlaniHair::ToggleCraft() {
  static const engine::AnimatorParameter kCrafting("Crafting");
  m_crafting = !m_crafting;
  TehlaniAnimator->SetBool(kCrafting, m_crafting);
}
