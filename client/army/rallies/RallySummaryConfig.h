/*
 * Holds the delays, durations and offsets that pace the summary's animations and lists them in
 * describe, so that the engine can reach them by name while other code reads them through the
 * const reference from Instance.
 */
#pragma once

#include <string>

#include "engine/assets/Asset.h"
#include "engine/core/Class.h"

// Animations of the rally summary and of its outcome. Times are in seconds, distances in UI units.
class RallySummaryConfig : public engine::Asset {
 public:
  // These have no default and stay empty until they are set, unlike the numbers below.
  std::string ParticipantsGridToggleButtonSprite, BasePortraitToggleButtonSprite;  // button sprites, one for each mode
  float SecondsBeforeIntro = 0.5f, SecondsBetweenHeaderAndPanels = 0.15f, SecondsBetweenPanelsAndFades = 0.5f;
  float IntroHeaderOffset = 800, IntroHeaderDur = 0.3f, IntroPanelOffset = 500, IntroPanelDur = 0.3f;
  float IntroFadeElementsDur = 0.3f;
  float SecondsBeforeWinnerText = 0.5f, SecondsBeforeClaims = 1, SecondsBetweenClaims = 0.5f, FadeContinueDelay = 1.5f;

  static const RallySummaryConfig& Instance();

  // A field added above needs an entry here too, or the engine's description of the type will lack
  // it.
  static void describe(auto& type) {
    using Self = RallySummaryConfig;
    Fields<&Self::ParticipantsGridToggleButtonSprite, &Self::BasePortraitToggleButtonSprite, &Self::SecondsBeforeIntro,
           &Self::SecondsBetweenHeaderAndPanels, &Self::SecondsBetweenPanelsAndFades, &Self::IntroHeaderOffset,
           &Self::IntroHeaderDur, &Self::IntroPanelOffset, &Self::IntroPanelDur, &Self::IntroFadeElementsDur,
           &Self::SecondsBeforeWinnerText, &Self::SecondsBeforeClaims, &Self::SecondsBetweenClaims,
           &Self::FadeContinueDelay>(type);
  }
};
