/*
 * Drives the water's material and wave mesh by blending between looks and between colors over
 * time. Looks and colors run in separate named routines, so each can be replaced without stopping
 * the other. Every step goes through an Apply method, which also records the values in m_look or
 * m_colors, so a later transition can start from what is on screen. The shader's clock is fed each
 * frame, and SetCycle corrects its offset when the cycle changes.
 */
#include "client/economy/crafting/CraftPoolAnimationController.h"

#include <algorithm>

#include "client/fx/LerpEnumerator.h"
#include "engine/core/Time.h"

REGISTER_CLASS(CraftPoolAnimationController, engine::Component);

using engine::Lerp;

void CraftPoolAnimationController::OnCreate() {
  // Must precede Apply: SetCycle compares the new cycle with the one in m_look, and equal cycles
  // leave the time offset at 0.
  m_look = Idle;
  Apply(Idle);
  Apply(m_colors);
}

void CraftPoolAnimationController::OnUpdate() { MeshRend->OwnMaterial()->SetFloat("_InputTime", engine::time::Game()); }

// ---- Waves

void CraftPoolAnimationController::SetCycle(float cycle) {
  const float now = engine::time::Game();
  // Solves for the offset that leaves (time + offset) / cycle unchanged. At time 20 with offset 0,
  // going from cycle 10 to 5 gives 20 / 10 * 5 - 20 = -10, and both 20 / 10 and (20 - 10) / 5 are
  // 2. The old cycle must not be 0.
  m_curTimeOffset = (now + m_curTimeOffset) / m_look.cycle * cycle - now;
  m_look.cycle = cycle;
  engine::Material& material = *MeshRend->OwnMaterial();
  material.SetFloat("_TimeOffset", m_curTimeOffset);
  material.SetFloat("_Cycle", cycle);
}

void CraftPoolAnimationController::Apply(const Look& look) {
  // Has to run before m_look is overwritten, because it needs the previous cycle.
  SetCycle(look.cycle);
  m_look = look;
  engine::Material& material = *MeshRend->OwnMaterial();
  material.SetFloat("_Speed", look.speed);
  material.SetTextureScale("_BumpMap", engine::Vector2(look.tile));
  // Centers the scaled texture: a tile of 0.5 gets the offset 0.25 and covers 0.25 to 0.75.
  material.SetTextureOffset("_BumpMap", engine::Vector2((1 - look.tile) * 0.5f));
  PerlinMesh->perlinScale = look.perlinScale;
  PerlinMesh->waveHeight = look.waveHeight;
  PerlinMesh->SetWaveSpeed(look.waveSpeed);
}

static CraftPoolAnimationController::Look LerpLook(const CraftPoolAnimationController::Look& from,
                                                   const CraftPoolAnimationController::Look& to, float fraction) {
  return {.cycle = Lerp(from.cycle, to.cycle, fraction),
          .speed = Lerp(from.speed, to.speed, fraction),
          .tile = Lerp(from.tile, to.tile, fraction),
          .perlinScale = Lerp(from.perlinScale, to.perlinScale, fraction),
          .waveSpeed = Lerp(from.waveSpeed, to.waveSpeed, fraction),
          .waveHeight = Lerp(from.waveHeight, to.waveHeight, fraction)};
}

void CraftPoolAnimationController::SetMode(Mode mode, const Look& from, const Look& to) {
  if (m_state != mode) Begin(from, to, mode);
}

void CraftPoolAnimationController::SetCraftingProgress(float progress) {
  // Starts from the current look, so a new progress value during a transition continues without a
  // jump.
  Begin(m_look, LerpLook(Idle, Crafting, progress), Mode::Crafting);
}

void CraftPoolAnimationController::Begin(const Look& from, const Look& to, Mode end) {
  StopRoutine("Look");
  StartRoutine(ChangeLook(from, to, end), "Look");
}

// The looks are taken by value because the routine outlives the call, and `from` may be m_look,
// which each step changes.
engine::Routine CraftPoolAnimationController::ChangeLook(Look from, Look to, Mode end) {
  m_state = Mode::Transitioning;
  co_await LerpEnumerator::GetLerpEnumerator(
      TransitionDuration, [this, from, to](float time) { Apply(LerpLook(from, to, AnimCurve.At(time))); });
  m_state = end;
}

// ---- Colors

void CraftPoolAnimationController::Apply(const Colors& colors) {
  m_colors = colors;
  MeshRend->OwnMaterial()->SetColor("_Color", colors.water);
  MeshRend->OwnMaterial()->SetColor("_ReflectColor", colors.reflection);
}

void CraftPoolAnimationController::TransitionColor(const Colors& colors) {
  StopRoutine("Colors");
  StartRoutine(ChangeColors(m_colors, colors), "Colors");
}

engine::Routine CraftPoolAnimationController::ChangeColors(Colors from, Colors to) {
  co_await LerpEnumerator::GetLerpEnumerator(TransitionDuration, [this, from, to](float time) {
    const float fraction = AnimCurve.At(time);
    Apply(Colors{Lerp(from.water, to.water, fraction), Lerp(from.reflection, to.reflection, fraction)});
  });
}

void CraftPoolAnimationController::CelebrateAnimation(const Colors& colors) {
  StopRoutine("Celebration");
  StartRoutine(Celebrate(colors), "Celebration");
}

engine::Routine CraftPoolAnimationController::Celebrate(Colors colors) {
  constexpr float kFlashSeconds = 0.51f, kProgressAfterFlash = 0.1f;
  TransitionColor(colors);
  // With the default duration of 1 second, the flash gets about halfway to its colors before the
  // way back starts from the shade reached.
  co_await engine::Seconds(kFlashSeconds);
  SetCraftingProgress(kProgressAfterFlash);
  TransitionToDefaultColor();
}
