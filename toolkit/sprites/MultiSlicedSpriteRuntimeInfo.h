#pragma once

#include <cstddef>
#include <memory>
#include <vector>

#include "engine/core/Callback.h"
#include "engine/core/Math.h"
#include "toolkit/sprites/Flip.h"
#include "toolkit/sprites/MultiSlicedSpriteData.h"

namespace Hux::UI {

// The sizes of a sprite's slices in one widget, as fractions of the sprite's size. For drawing, only their ratio within
// one direction matters.
class MultiSlicedSpriteRuntimeInfo {
 public:
  using Direction = MultiSlicedSpriteData::Direction;

  std::vector<float> columnWidths, rowHeights;  // of all slices but the last, which only marks the end
  std::vector<bool> columnsLocked, rowsLocked;  // locked slices keep their size in the methods for tools below
  std::shared_ptr<MultiSlicedSpriteData> slicedData;
  engine::Action<> onChange;  // called when sizes have changed

  toolkit::Flip flip() const { return mFlip; }
  void SetFlip(toolkit::Flip flip);
  bool isFlippedVertically() const { return toolkit::IsFlippedVertically(mFlip); }
  bool isFlippedHorizontally() const { return toolkit::IsFlippedHorizontally(mFlip); }

  // Adapts all lists to the number of slices, and sets the sizes of fixed ones.
  void Validate();
  void Clear();
  // Fits the stretched slices to the size of the widget.
  void SetDimensions(float w, float h);
  void SetDimension(float val, Direction direction);

  // Appends quads that cover `spriteVerts` with the sprite, which is at `atlasUVs` in the atlas. Both are left, bottom,
  // right, top.
  void FillWidgetGeometry(std::vector<engine::Vector3>& verts, std::vector<engine::Vector2>& uvs,
                          const engine::Vector4& spriteVerts, const engine::Vector4& atlasUVs);
  void RebuildFillCache(const engine::Vector4& spriteVerts, const engine::Vector4& atlasUVs);
  void InvalidateFillCache() { _fillCache.hasData = false; }

  const std::vector<float>& GetList(Direction direction) const {
    return direction == Direction::Row ? rowHeights : columnWidths;
  }
  float GetSliceSize(Direction direction, int index) const;  // 0 if there is no such slice

  // ---- For tools
  const std::vector<bool>& GetLockedList(Direction direction) const {
    return direction == Direction::Row ? rowsLocked : columnsLocked;
  }
  void ValidateLocked(Direction direction);
  bool GetSliceLocked(Direction direction, int index);
  void SetSliceLocked(Direction direction, int index, bool locked);
  // Resizes one slice; the other stretched ones that are not locked make room.
  void SetMultiSliceSize(Direction direction, int index, float value);
  // Moves the fixed slice before `index` between the two stretched ones around it.
  void AdjustAdvancedSliceSize(Direction direction, int index, float value);
  void AdjustMultiSliceSizeInPixels(Direction direction, int index, float pixels);
  void ResetAdvancedSliceSizes();  // restores the sizes in the sprite

 private:
  using Slice = MultiSlicedSpriteData::Slice;
  using Style = MultiSlicedSpriteData::Style;

  struct GeometryCache {
    std::vector<engine::Vector3> verts;
    std::vector<engine::Vector2> uvs;
    bool hasData = false;
    engine::Vector4 lastV{0}, lastU{0};
  };

  std::vector<float>& List(Direction direction) { return direction == Direction::Row ? rowHeights : columnWidths; }
  std::vector<bool>& LockedList(Direction direction) {
    return direction == Direction::Row ? rowsLocked : columnsLocked;
  }
  bool HasSliceToLock(Direction direction, int index);
  bool IsFree(Direction direction, std::size_t index) const;  // whether the slice is stretched and not locked
  void NotifyChange();

  toolkit::Flip mFlip = toolkit::Flip::Nothing;
  std::vector<float> cumulativeRowSizes, cumulativeColSizes;  // for each slice, the sum of the sizes before it
  GeometryCache _fillCache;
};

}  // namespace Hux::UI
