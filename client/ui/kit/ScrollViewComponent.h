#pragma once

#include <string>
#include <vector>

#include "client/core/runtime/Action.h"
#include "client/ui/kit/ScrollFrame.h"
#include "client/ui/view/ViewComponent.h"

struct ScrollViewComponentProps : ReactiveViewLayer::GameObjectProperties {
  std::string contentID = "ScrollView";  // with another one it goes back to its start
  float elementSize = 0;                 // of each child, along the way in which it scrolls ...
  Hux::Function<float, const ReactiveViewLayer::ViewElement&> getElementSize;  // ... or what this says
  toolkit::ScrollView::Movement movement = toolkit::ScrollView::Movement::Vertical;
  toolkit::Pivot origin = toolkit::Pivot::Top;  // where the first child lies
  float width = 0, height = 0;                  // of what is seen
  bool keepContentPositionOnChange = false;     // what is seen stays in its place when children come before it, or go
  bool animateNewItemsOnChange = false;         // new ones slide in, where the list is at its start
  engine::Vector2 softness{5, 5};               // the border in which it fades
};

// A long list, of which only the children in view and some around them exist. It places them by their sizes:
//
//   auto list = Element<ScrollViewComponent>("Members", {.elementSize = 80, .width = 600, .height = 500});
//   for (const Member& member : members) list->Add(Element<MemberRow>(member.id, {.member = member}));
//
// The place of a child is its edge away from the start: rows of a list from the top down have their pivot at the
// bottom. With `origin` in the center it is their middle.
class ScrollViewComponent : public ReactiveViewLayer::View<ScrollViewComponentProps> {
 public:
  void ScrollTo(int index);  // springs to where that child is in view
  int SideOf(int index) const;  // 0: that child is in view; below 0 it lies before that, above 0 behind it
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
  float Direction() const;  // in which the children follow each other: 1 is up, or right
  engine::Vector3 Along(float place) const {
    return IsVertical() ? engine::Vector3(0, place, 0) : engine::Vector3(place, 0, 0);
  }
  float SizeOf(const ReactiveViewLayer::ViewElement& child) const;
  float PlaceOf(std::size_t index) const;
  float Position() const { return PositionIn(scrollViewGO->LocalPosition()); }  // of the content
  float PositionIn(const engine::Vector3& place) const { return IsVertical() ? place.y : place.x; }
  float HiddenBefore(std::size_t index) const;  // how far it has scrolled when that child is the last in view
  float TotalSize() const;
  void FindOffsets();
  int TopIndex() const;
  int GetMinIndex() const;
  int GetMaxIndex() const;
  void Tick();
  void Fit();
  void TakeIn(float growth);
  void StayWithinEnds();

  ReactiveViewLayer::Child<engine::SceneObject> scrollViewGO{this, "ScrollView"};
  ReactiveViewLayer::Child<engine::SceneObject> dragScrollGO{this, "DragCollider"};
  ScrollFrame frame_;
  std::vector<float>
      childOffsets;             // from the start to the far edge of each; centered: between the first and its middle
  int contentOriginIndex = -1;  // of the child at the start of what is seen; -1: the first has not gone out of view
  engine::Vector3 lastPos{0};
  std::size_t childCountBefore = 0;
  float totalSizeBefore = 0;
};
