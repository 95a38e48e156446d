#pragma once

#include "engine/scene/Component.h"
#include "toolkit/sprites/Sprite.h"

// A star that lights up, and stays lit.
class PlayerStar : public engine::Component {
 public:
  void Initialize();
  void SetEnabled(bool enabled) { SetEnabledHelper(enabled, /*forced=*/false); }
  void SetEnabledHelper(bool enabled, bool forced);  // turning it off requires `forced`

 private:
  engine::Ref<toolkit::Widget> m_starTexture;
  bool m_enabled = false;
};
