#pragma once

#include <utility>

#include "toolkit/text/TextHooks.h"

// For tests: while there is one, labels show identifiers as they are, and have no styles.
struct PlainTexts {
  PlainTexts() = default;
  ~PlainTexts() { toolkit::textHooks = usual; }
  PlainTexts(const PlainTexts&) = delete;

  const toolkit::TextHooks usual = std::exchange(toolkit::textHooks, {});
};
