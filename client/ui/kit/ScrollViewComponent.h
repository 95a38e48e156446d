#pragma once

#include <cstddef>
#include <string>
#include <string_view>
#include <vector>

#include "client/core/runtime/Action.h"
#include "client/ui/kit/ScrollFrame.h"
#include "client/ui/view/ViewComponent.h"

struct ScrollViewComponentProps : ReactiveViewLayer::GameObjectProperties {
  std::string contentID = "ScrollView";  // a different id scrolls back to the start
  float elementSize = 0;                 // length of each child in the direction of scrolling
  Hux::Function<float, const ReactiveViewLayer::ViewElement&> getElementSize;  // if set, replaces `elementSize`
  toolkit::ScrollView::Movement movement = toolkit::ScrollView::Movement::Vertical;
  toolkit::Pivot origin = toolkit::Pivot::Top;  // position of the first child
  float width = 0, height = 0;                  // size of the visible region
  bool keepContentPositionOnChange = false;     // visible children stay in place if earlier ones come or go
  bool animateNewItemsOnChange = false;         // new children slide in if the list is at its start
  engine::Vector2 softness{5, 5};               // width of the borders where the content fades out
};

// A long list, of which only the visible children and some around them exist. It places its children by their sizes:
//
//   auto list = Element<ScrollViewComponent>("Members", {.elementSize = 80, .width = 600, .height = 500});
//   for (const Member& member : members) list->Add(Element<MemberRow>(member.id, {.member = member}));
//
// Children are positioned by their far edge, so the rows of a list from top to bottom need their pivots at the bottom.
// If `origin` is Center, children are positioned by their center.
class ScrollViewComponent : public ReactiveViewLayer::View<ScrollViewComponentProps> {
 public:
  void ScrollTo(int index);                 // scrolls until that child is in view
  int SideRelativeToView(int index) const;  // 0: that child is in view; -1: it is before the visible part; 1: after it
  void ToggleDraggable(bool draggable) { frame_.SetDraggable(draggable); }

  // ---- For the renderer
  ReactiveViewLayer::ElementPtr Render() override;
  void ComponentDidMount() override;
  void ComponentDidUpdate() override;

 protected:
  void ComponentWillUpdate(const Properties& newProps) override;

 private:
  static constexpr float kSpringStrength = 8;

  bool IsVertical() const { return props->movement == toolkit::ScrollView::Movement::Vertical; }
  bool IsCentered() const { return props->origin == toolkit::Pivot::Center; }
  float Extent() const { return IsVertical() ? props->height : props->width; }
  float Direction() const;  // order of the children: 1 is upwards or to the right
  engine::Vector3 ToScrollVector(float position) const {
    return IsVertical() ? engine::Vector3(0, position, 0) : engine::Vector3(position, 0, 0);
  }
  float SizeOf(const ReactiveViewLayer::ViewElement& child) const;
  float ChildPosition(std::size_t index) const;
  float Position() const { return ScrollCoordinate(scrollViewGO->LocalPosition()); }  // position of the content
  float ScrollCoordinate(const engine::Vector3& position) const { return IsVertical() ? position.y : position.x; }
  float ScrollToShowLast(std::size_t index) const;  // scroll distance at which that child is the last in view
  float TotalSize() const;
  void UpdateChildOffsets();
  int TopIndex() const;
  int GetMinIndex() const;
  int GetMaxIndex() const;
  void Tick();
  void UpdateSize();
  std::string FirstId() const;
  float SizeBefore(std::string_view id) const;
  void AdjustForGrowthAtStart(float growth);
  void KeepInBounds();

  ReactiveViewLayer::Child<engine::SceneObject> scrollViewGO{this, "ScrollView"};
  ReactiveViewLayer::Child<engine::SceneObject> dragScrollGO{this, "DragCollider"};
  ScrollFrame frame_;
  // Distance from the start to each child's far edge. If the list is centered: from the first child's center to each
  // child's center.
  std::vector<float> childOffsets;
  int contentOriginIndex = -1;  // last child that has scrolled out of view at the start; -1: none
  engine::Vector3 lastPos{0};
  std::size_t childCountBefore = 0;
  std::string firstIdBefore;  // id of the first child
  float totalSizeBefore = 0;
};
