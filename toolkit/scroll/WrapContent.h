#pragma once

#include <vector>

#include "toolkit/scroll/ScrollView.h"

namespace toolkit {

// A long list in which only the visible rows exist. The rows are its children: add enough of them to fill the region of
// the scroll view on or above it, and one more. A row that leaves the view at one end is reused for another item at the
// other end. Item i is i times `itemSize` below item 0, or to its right.
class WrapContent : public Component, public LongContent {
 public:
  int itemSize = 100;               // along the axis in which the view moves
  int minIndex = 0, maxIndex = -1;  // range of the items' indices; if maxIndex is below minIndex, there are none
  // Must make a child show an item. Receives the child, its index among the children, and the item's index. Children
  // without an item are deactivated.
  Action<SceneObject*, int, int> onInitializeItem;

  void Refresh();  // updates all visible rows; call this when the items or their number have changed

  void Extend(Vector4& sides) const override;

  void Remember(engine::InitialState& initialState) override;

  static void describe(auto& type) {
    Fields<&WrapContent::itemSize, &WrapContent::minIndex, &WrapContent::maxIndex>(type);
  }

 protected:
  void OnEnable() override;
  // Finds the scroll view again, because the object may have got another parent.
  void OnStart() override { OnEnable(); }
  void OnLateUpdate() override;

 private:
  static constexpr int kNone = INT32_MIN, kUnknown = kNone + 1;
  int Axis() const;
  float PositionOf(float index) const;  // along the axis
  float RowCenter() const;              // offset from the position of a row to its middle
  int CenterIndex() const;              // of the item that would be in the middle of the view
  int IndexFor(int child, int count, int centerIndex) const;
  void Show(SceneObject& child, int childIndex, int index);

  Ref<ScrollView> scrollView_;
  std::vector<int> shown_;  // the item index of each child
};

}  // namespace toolkit
