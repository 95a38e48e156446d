/*
 * Keeps rows and columns in a form in which neighboring entries delimit a slice, from 0 to 1.
 */
#include "toolkit/sprites/MultiSlicedSpriteData.h"

#include "engine/core/Math.h"
#include "toolkit/sprites/Atlas.h"

namespace Hux::UI {

MultiSlicedSpriteData::Slice::Slice(Style style, float startPos) : style(style), startPos(engine::Clamp01(startPos)) {}

void MultiSlicedSpriteData::Reset() {
  rows.clear();
  columns.clear();
  Sanatize();
}

bool MultiSlicedSpriteData::Sanatize() {
  const auto setEnds = [](std::vector<Slice>& slices) {
    const std::vector<Slice> original = slices;
    if (slices.size() < 2) slices.resize(2);
    // Only the ends are overwritten: starts of 0.2, 0.5 and 0.8 become 0, 0.5 and 1.
    slices.front() = {Style::Fixed, 0};
    slices.back() = {Style::Fixed, 1};
    return slices != original;
  };
  const bool haveRowsChanged = setEnds(rows);
  const bool haveColumnsChanged = setEnds(columns);
  return haveRowsChanged || haveColumnsChanged;
}

int MultiSlicedSpriteData::GetDimension(Direction direction) const {
  // Without a sprite the size is 0, which MultiSlicedSpriteRuntimeInfo takes as a sign to leave
  // its sizes alone.
  if (!spriteData) return 0;
  return direction == Direction::Column ? spriteData->width : spriteData->height;
}

}  // namespace Hux::UI
