#pragma once

#include "client/ui/hud/HUDFlags.h"

// An action that makes the HUD's counters of these currencies sparkle.
struct SparkleHUDCurrencyIcons {
  HUDCurrencyFlags flags = HUDCurrencyFlags::None;
};
