#pragma once

#include "client/ui/hud/HUDFlags.h"

// An action: the HUD's counters of these currencies sparkle.
struct SparkleHUDCurrencyIcons {
  HUDCurrencyFlags flags = HUDCurrencyFlags::None;
};
