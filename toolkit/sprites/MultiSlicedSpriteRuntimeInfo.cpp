/*
 * Works out how large each column and row of a sliced sprite is in one widget, and turns them into
 * quads. Sizes are fractions of the sprite's full width or height, before scaling by pixelSize.
 * Validate brings their number in line with the slices, SetDimensions fits the stretched ones to
 * the widget, and the methods for tools shift size from one slice to another. Changes of size end
 * in NotifyChange, which drops the cached quads and tells the listeners; FillWidgetGeometry
 * rebuilds the quads when it next needs them.
 */
#include "toolkit/sprites/MultiSlicedSpriteRuntimeInfo.h"

#include <algorithm>

#include "engine/core/Log.h"
#include "engine/core/NotifyAll.h"
#include "toolkit/sprites/Atlas.h"

namespace Hux::UI {

using engine::Vector2;
using engine::Vector3;
using engine::Vector4;
namespace log = engine::log;

void MultiSlicedSpriteRuntimeInfo::SetFlip(toolkit::Flip flip) {
  if (flip == mFlip) return;
  // The cached vertices are already mirrored, so they can't be used for another flip.
  InvalidateFillCache();
  mFlip = flip;
}

void MultiSlicedSpriteRuntimeInfo::NotifyChange() {
  InvalidateFillCache();
  engine::NotifyAll("MultiSlicedSpriteRuntimeInfo.onChange", onChange);
}

void MultiSlicedSpriteRuntimeInfo::Clear() {
  cumulativeColSizes.clear();
  cumulativeRowSizes.clear();
  columnWidths.clear();
  rowHeights.clear();
  InvalidateFillCache();
}

float MultiSlicedSpriteRuntimeInfo::GetSliceSize(Direction direction, int index) const {
  const std::vector<float>& sizes = GetList(direction);
  const auto at = static_cast<std::size_t>(index);
  return index >= 0 && at < sizes.size() ? sizes[at] : 0;
}

void MultiSlicedSpriteRuntimeInfo::Validate() {
  if (!slicedData) return log::Error("MultiSlicedSpriteRuntimeInfo.Validate() > slicedData must be provided.");
  for (const Direction direction : {Direction::Column, Direction::Row}) {
    const std::vector<Slice>& slices = slicedData->GetSlices(direction);
    std::vector<float>& sizes = List(direction);
    // The last slice only marks the end, so there is one size fewer than slices; the max keeps an
    // empty list from wrapping around to a huge count. Existing sizes survive, but the loop sets
    // fixed ones again: a slice from 0.25 to 0.4 gets 0.15.
    sizes.resize(std::max<std::size_t>(slices.size(), 1) - 1, 1.0f);
    for (std::size_t i = 0; i < sizes.size(); ++i) {
      if (slices[i].style == Style::Fixed) sizes[i] = slices[i + 1].startPos - slices[i].startPos;
    }
  }
  ValidateLocked(Direction::Row);
  ValidateLocked(Direction::Column);
}

// ---- The size of the widget

void MultiSlicedSpriteRuntimeInfo::SetDimensions(float w, float h) {
  if (!slicedData) return log::Error("MultiSlicedSpriteRuntimeInfo.SetDimensions > no slicedData!");
  if (!slicedData->spriteData) return log::Error("MultiSlicedSpriteRuntimeInfo.SetDimensions > no spriteData!");
  SetDimension(w, Direction::Column);
  SetDimension(h, Direction::Row);
  NotifyChange();
}

void MultiSlicedSpriteRuntimeInfo::SetDimension(float val, Direction direction) {
  const auto fullSize = slicedData ? static_cast<float>(slicedData->GetDimension(direction)) : 0;
  if (fullSize <= 0) return;
  const std::vector<Slice>& slices = slicedData->GetSlices(direction);
  std::vector<float>& sizes = List(direction);
  const std::size_t count = std::min(slices.size(), sizes.size());

  float fixed = 0, stretched = 0;
  int stretchedCount = 0;
  for (std::size_t i = 0; i < count; ++i) {
    const float size = slicedData->pixelSize * sizes[i];
    if (slices[i].style == Style::Stretched) {
      stretched += size;
      ++stretchedCount;
    } else {
      fixed += size;
    }
  }
  // For a sprite 100 wide in a widget 300 wide, with pixelSize 1 and fixed parts of 0.2 and 0.2, 3
  // - 0.4 = 2.6 remains for the stretched slices. If the widget is too small even for the fixed
  // parts, the stretched ones shrink to 0.
  const float remaining = std::max(val / fullSize - fixed, 0.0f);
  for (std::size_t i = 0; i < count; ++i) {
    if (slices[i].style != Style::Stretched) continue;
    // Stretched slices keep their proportions. If all of them are 0 there are no proportions to
    // keep, so they share the space equally, and can grow again after having shrunk to nothing.
    sizes[i] = stretched > 0 ? remaining * sizes[i] / stretched
                             : remaining / (static_cast<float>(stretchedCount) * slicedData->pixelSize);
  }
}

// ---- Geometry

static void SumUp(const std::vector<float>& sizes, std::size_t slices, std::vector<float>& sums) {
  // Each sum is the offset at which a slice starts: sizes 0.2, 2.6 and 0.2 give 0, 0.2, 2.8 and 3.
  // Missing sizes count as 0.
  sums.assign(slices, 0);
  for (std::size_t i = 1; i < slices; ++i) sums[i] = sums[i - 1] + (i <= sizes.size() ? sizes[i - 1] : 0);
}

void MultiSlicedSpriteRuntimeInfo::RebuildFillCache(const Vector4& spriteVerts, const Vector4& atlasUVs) {
  const std::vector<Slice>&columns = slicedData->columns, &rows = slicedData->rows;
  SumUp(columnWidths, columns.size(), cumulativeColSizes);
  SumUp(rowHeights, rows.size(), cumulativeRowSizes);

  const auto vertex = [&](std::size_t column, std::size_t row) {
    // Dividing by the total makes the grid fill the rectangle exactly, whatever the sizes add up
    // to. Fixed parts are therefore squeezed when the widget is too small for them.
    Vector2 part(cumulativeColSizes[column] / cumulativeColSizes.back(),
                 cumulativeRowSizes[row] / cumulativeRowSizes.back());
    // Only the vertices are mirrored. The texture coordinates stay with their slices, which turns
    // the picture around.
    if (isFlippedHorizontally()) part.x = 1 - part.x;
    if (isFlippedVertically()) part.y = 1 - part.y;
    return Vector3(glm::mix(spriteVerts.x, spriteVerts.z, part.x), glm::mix(spriteVerts.w, spriteVerts.y, part.y), 0);
  };
  const auto uv = [&](std::size_t column, std::size_t row) {
    return Vector2(glm::mix(atlasUVs.x, atlasUVs.z, columns[column].startPos),
                   glm::mix(atlasUVs.w, atlasUVs.y, rows[row].startPos));
  };
  // Mirroring along both axes is half a turn, which keeps the order of the corners, so only a
  // single flip needs the swap.
  const bool isMirrored = isFlippedHorizontally() != isFlippedVertically();
  auto& [verts, uvs, hasData, lastV, lastU] = _fillCache;
  verts.clear();
  uvs.clear();
  for (std::size_t r = 0; r + 1 < rows.size(); ++r) {
    // Skipping empty rows and columns also avoids a division by 0 in `vertex` when all sizes are
    // 0.
    if (cumulativeRowSizes[r] == cumulativeRowSizes[r + 1]) continue;
    for (std::size_t c = 0; c + 1 < columns.size(); ++c) {
      if (cumulativeColSizes[c] == cumulativeColSizes[c + 1]) continue;
      // Keeps the order of the corners the same whether the sprite is mirrored or not.
      const std::size_t first = isMirrored ? c : c + 1, last = isMirrored ? c + 1 : c;
      verts.insert(verts.end(), {vertex(first, r), vertex(first, r + 1), vertex(last, r + 1), vertex(last, r)});
      uvs.insert(uvs.end(), {uv(first, r), uv(first, r + 1), uv(last, r + 1), uv(last, r)});
    }
  }
  lastV = spriteVerts;
  lastU = atlasUVs;
  hasData = true;
}

void MultiSlicedSpriteRuntimeInfo::FillWidgetGeometry(std::vector<Vector3>& verts, std::vector<Vector2>& uvs,
                                                      const Vector4& spriteVerts, const Vector4& atlasUVs) {
  if (!slicedData) return log::Error("MultiSlicedSpriteRuntimeInfo.FillWidgetGeometry > no slicedData!");
  // Only the two rectangles are compared. Whoever changes sizes or slices must drop the cache, as
  // NotifyChange does.
  if (!_fillCache.hasData || spriteVerts != _fillCache.lastV || atlasUVs != _fillCache.lastU) {
    RebuildFillCache(spriteVerts, atlasUVs);
  }
  // Appends to the caller's lists and leaves what they already contain.
  verts.insert(verts.end(), _fillCache.verts.begin(), _fillCache.verts.end());
  uvs.insert(uvs.end(), _fillCache.uvs.begin(), _fillCache.uvs.end());
}

// ---- For tools

void MultiSlicedSpriteRuntimeInfo::ValidateLocked(Direction direction) {
  if (!slicedData) return log::Error("MultiSlicedSpriteRuntimeInfo.Validate() > slicedData must be provided.");
  // There is one lock for each slice, including the end marker. New entries start unlocked.
  LockedList(direction).resize(slicedData->GetSlices(direction).size());
}

bool MultiSlicedSpriteRuntimeInfo::HasSliceToLock(Direction direction, int index) {
  const auto exists = [&] { return index >= 0 && static_cast<std::size_t>(index) < LockedList(direction).size(); };
  // The slices may have grown since the locks were last resized, so an index beyond the end gets a
  // second chance before it counts as an error.
  if (index >= 0 && !exists()) ValidateLocked(direction);
  if (!exists()) log::Error("LockList access out of bounds: {}", index);
  return exists();
}

bool MultiSlicedSpriteRuntimeInfo::GetSliceLocked(Direction direction, int index) {
  return HasSliceToLock(direction, index) && LockedList(direction)[index];
}

void MultiSlicedSpriteRuntimeInfo::SetSliceLocked(Direction direction, int index, bool locked) {
  if (HasSliceToLock(direction, index)) LockedList(direction)[index] = locked;
}

bool MultiSlicedSpriteRuntimeInfo::IsFree(Direction direction, std::size_t index) const {
  const std::vector<bool>& locked = GetLockedList(direction);
  // A slice without an entry in the list of locks counts as unlocked.
  return slicedData->GetSlices(direction)[index].style == Style::Stretched && !(index < locked.size() && locked[index]);
}

void MultiSlicedSpriteRuntimeInfo::SetMultiSliceSize(Direction direction, int index, float value) {
  // Written as a negation so that NaN is rejected too.
  if (!(value >= 0)) return log::Error("Invalid new value ({:.2f}). Must be >= 0f", value);
  std::vector<float>& sizes = List(direction);
  const auto sliceIndex = static_cast<std::size_t>(index);
  if (!slicedData || index < 0 || sliceIndex >= sizes.size()) return;

  const std::size_t slices = slicedData->GetSlices(direction).size();
  int freeCount = 0;
  for (std::size_t i = 0; i < slices; ++i) freeCount += IsFree(direction, i);
  if (freeCount > 1) {
    // The other free slices pay for the change in equal parts. With free sizes 1, 1 and 0.2,
    // setting the first to 2 takes 0.5 from each of the others. The last can give only 0.2, so the
    // deficit is 0.3, the first gets 1.7, and the total stays 2.2.
    const float reduction = (value - sizes[sliceIndex]) / static_cast<float>(freeCount - 1);
    float deficit = 0;  // size still missing after other slices have shrunk to 0
    for (std::size_t i = 0; i < std::min(slices, sizes.size()); ++i) {
      if (i == sliceIndex || !IsFree(direction, i)) continue;
      const float size = sizes[i] - reduction;
      deficit += std::max(-size, 0.0f);
      sizes[i] = std::max(size, 0.0f);
    }
    sizes[sliceIndex] = value - deficit;
  }
  NotifyChange();
}

void MultiSlicedSpriteRuntimeInfo::AdjustAdvancedSliceSize(Direction direction, int index, float value) {
  const std::vector<Slice> none;
  const std::vector<Slice>& slices = slicedData ? slicedData->GetSlices(direction) : none;
  const auto sliceIndex = static_cast<std::size_t>(index);
  // The slice at index - 2 is changed as well, so index must be at least 2.
  if (index < 2 || sliceIndex + 1 >= slices.size())
    return log::Error("AdjustAdvancedSliceSize > Bad index: '{}'", index);
  const auto isOfStyle = [&](std::size_t at, Style style, const char* label) {
    if (slices[at].style == style) return true;
    log::Error("AdjustAdvancedSliceSize > Bad slice type: '{}' @ {}({})", engine::EnumName(slices[at].style), label,
               at);
    return false;
  };
  if (!isOfStyle(sliceIndex - 1, Style::Fixed, "idx-1") || !isOfStyle(sliceIndex, Style::Stretched, "idx") ||
      !isOfStyle(sliceIndex + 1, Style::Fixed, "idx")) {
    return;
  }
  std::vector<float>& sizes = List(direction);
  if (sliceIndex >= sizes.size()) return;
  const float sum = sizes[sliceIndex - 2] + sizes[sliceIndex];
  // Moves the fixed slice between the two by trading size across it, while their sum stays the
  // same. With sizes 1 and 0.5, a value of 0.8 is cut off at 1.5 and 0, so neither becomes
  // negative.
  sizes[sliceIndex - 2] = std::clamp(sizes[sliceIndex - 2] + value, 0.0f, std::max(sum, 0.0f));
  sizes[sliceIndex] = sum - sizes[sliceIndex - 2];
  NotifyChange();
}

void MultiSlicedSpriteRuntimeInfo::AdjustMultiSliceSizeInPixels(Direction direction, int index, float pixels) {
  const auto fullSize = slicedData ? static_cast<float>(slicedData->GetDimension(direction)) : 0;
  // Reverses the scaling to pixels: with pixelSize 2 and a sprite 100 wide, 30 pixels are 0.15.
  if (fullSize > 0) AdjustAdvancedSliceSize(direction, index, pixels / (slicedData->pixelSize * fullSize));
}

void MultiSlicedSpriteRuntimeInfo::ResetAdvancedSliceSizes() {
  if (!slicedData || !slicedData->spriteData || !slicedData->spriteData->slicedSpriteData) return;
  for (const Direction direction : {Direction::Column, Direction::Row}) {
    const std::vector<Slice>& slices = slicedData->spriteData->slicedSpriteData->GetSlices(direction);
    std::vector<float>& sizes = List(direction);
    sizes.clear();
    // Unlike Validate, this also resets stretched slices, to the share that they have in the
    // picture itself.
    for (std::size_t i = 0; i + 1 < slices.size(); ++i) sizes.push_back(slices[i + 1].startPos - slices[i].startPos);
  }
  NotifyChange();
}

}  // namespace Hux::UI
