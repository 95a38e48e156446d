/*
 * Colours its object's widget black in Initialize and yellow once enabled.
 */
#include "client/combat/hud/PlayerStar.h"

#include "engine/scene/SceneObject.h"

REGISTER_CLASS(PlayerStar, engine::Component);

void PlayerStar::Initialize() {
  m_starTexture = Owner().Get<toolkit::Widget>();
  // Needs force: m_enabled is already false, and an unforced call to disable is ignored.
  SetEnabledHelper(/*enabled=*/false, /*forced=*/true);
}

void PlayerStar::SetEnabledHelper(bool enabled, bool forced) {
  if (!forced && (!enabled || m_enabled)) return;
  m_enabled = enabled;
  if (m_starTexture) m_starTexture->SetColor(enabled ? engine::Color{1, 0.92f, 0.016f, 1} : engine::Color{0, 0, 0, 1});
}
