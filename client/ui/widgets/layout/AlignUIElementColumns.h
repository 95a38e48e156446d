#pragma once

#include <vector>

#include "client/ui/widgets/layout/AlignUIElements.h"

namespace Hux {

struct ColumnData {
  float columnSize = 0;  // the gap behind the column
  // If an item is smaller than this column, adds the free space behind the next item, so that the two stay together.
  bool lockToPreviousItem = false;

  static void describe(auto& type) { Fields<&ColumnData::columnSize, &ColumnData::lockToPreviousItem>(type); }
};

// Makes a table of several rows: the items of each column start at the same distance in every row.
class AlignUIElementColumns : public engine::Component {
 public:
  std::vector<engine::Ref<AlignUIElements>> aligners;  // the rows
  std::vector<ColumnData> columnData;

  void Reposition();

  static void describe(auto& type) {
    Fields<&AlignUIElementColumns::aligners, &AlignUIElementColumns::columnData>(type);
    type.method("Reposition", &AlignUIElementColumns::Reposition);
  }

 protected:
  void OnStart() override { Reposition(); }
};

}  // namespace Hux
