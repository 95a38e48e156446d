#pragma once

#include "engine/core/Entry.h"

// What a button of the HUD opens. The family of the screen enters it, by the feature that switches it off:
//
//   const HUDScreen log(FeatureKillManager::LOG, [] { LogPopupControllerView::Open(); });
//
// There is no button without an entry.
struct HUDScreen : engine::Entry<HUDScreen> {
  using Open = void (*)();
  HUDScreen(std::string_view feature, Open open) : Entry(feature), open(open) {}

  const Open open;
};
