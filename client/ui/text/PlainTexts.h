#pragma once

#include <utility>

#include "toolkit/text/TextHooks.h"

// For tests: while an instance exists, labels show text ids untranslated, and have no styles.
struct PlainTexts {
  PlainTexts() = default;
  ~PlainTexts() { toolkit::textHooks = previousHooks; }
  PlainTexts(const PlainTexts&) = delete;

  const toolkit::TextHooks previousHooks = std::exchange(toolkit::textHooks, {});
};
