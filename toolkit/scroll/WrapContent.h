#pragma once

#include <vector>

#include "toolkit/scroll/ScrollView.h"

namespace toolkit {

// A long list of which only the rows in view exist. Its children are those rows: give it enough to fill the region of
// the scroll view on or above it, and one more. One that leaves the view at one end comes back at the other as another
// item. Item i lies i times `itemSize` below the first one, or to its right.
class WrapContent : public Component, public LongContent {
 public:
  int itemSize = 100;               // along the axis in which the view moves
  int minIndex = 0, maxIndex = -1;  // of the items; with a last one before the first there are none
  // Makes a child show an item: the child, its place among the children, and the item's index. Children that are left
  // without an item are switched off.
  Action<SceneObject*, int, int> onInitializeItem;

  void Refresh();  // the items are others, or there are more or less of them: all that are in view are made anew

  void Extend(Vector4& sides) const override;

  void Remember(engine::MadeState& made) override;

  static void describe(auto& type) {
    Fields<&WrapContent::itemSize, &WrapContent::minIndex, &WrapContent::maxIndex>(type);
  }

 protected:
  void OnEnable() override;
  void OnStart() override { OnEnable(); }  // it may have come to its place since
  void OnLateUpdate() override;

 private:
  static constexpr int kNone = INT32_MIN, kUnknown = kNone + 1;
  int Axis() const;
  float PlaceOf(float index) const;  // along the axis
  float RowMiddle() const;           // from the place of a row to its middle
  int MiddleIndex() const;           // of the item that would be in the middle of the view
  int IndexFor(int child, int count, int middle) const;
  void Show(SceneObject& child, int place, int index);

  Ref<ScrollView> scrollView_;
  std::vector<int> shown_;  // the index of each child
};

}  // namespace toolkit
