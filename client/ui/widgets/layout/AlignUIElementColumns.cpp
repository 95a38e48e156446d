/*
 * Pads the items of several rows until their columns line up. Sizes are compared column by column,
 * the padding is written into the items' own gaps, and only then are the rows repositioned.
 */
#include "client/ui/widgets/layout/AlignUIElementColumns.h"

#include <algorithm>

namespace Hux {

REGISTER_CLASS(AlignUIElementColumns, engine::Component);

void AlignUIElementColumns::Reposition() {
  std::vector<AlignUIElements*> rows;
  for (const auto& aligner : aligners) {
    if (aligner) rows.push_back(aligner.Get());
  }
  std::vector<float> deferredSpace(rows.size(), 0);  // free space to add behind the next item, by row
  for (std::size_t column = 0; column < columnData.size(); ++column) {
    const auto& [gap, lockToPreviousItem] = columnData[column];
    std::vector<float> sizes(rows.size(), 0);
    float widest = 0;
    for (std::size_t row = 0; row < rows.size(); ++row) {
      const auto& items = rows[row]->alignedObjects;
      if (column < items.size()) sizes[row] = rows[row]->GetPixelSize(items[column], rows[row]->alignmentDirection);
      widest = std::max(widest, sizes[row]);
    }
    for (std::size_t row = 0; row < rows.size(); ++row) {
      if (column >= rows[row]->alignedObjects.size()) continue;
      AlignedObject& item = rows[row]->alignedObjects[column];
      const float filler = widest - sizes[row];
      const bool isLocked = column > 0 && lockToPreviousItem;
      item.overrideOffset = true;
      // Items of 30 and 45 with a gap of 10 get offsets of 25 and 10, so both next items start at
      // 55. In a locked column, the filler waits in deferredSpace for the next item's offset.
      item.customOffset = deferredSpace[row] + gap + (isLocked ? 0 : filler);
      deferredSpace[row] = isLocked ? filler : 0;
    }
  }
  for (AlignUIElements* row : rows) row->Reposition();
}

}  // namespace Hux
