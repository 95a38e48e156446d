#pragma once

#include <vector>

#include "client/core/runtime/Action.h"
#include "client/ui/view/ViewComponent.h"
#include "toolkit/scroll/DragScroll.h"
#include "toolkit/scroll/ScrollView.h"

struct ScrollViewComponentProps : ReactiveViewLayer::GameObjectProperties {
  using SizeOf = Hux::Function<float, const ReactiveViewLayer::ViewElement&>;

  std::string contentID = "ScrollView";  // with another one it goes back to its start
  float elementSize = 0;                 // of each child, along the way it scrolls ...
  SizeOf getElementSize;                 // ... or what this says
  toolkit::ScrollView::Movement movement = toolkit::ScrollView::Movement::Vertical;
  toolkit::Pivot origin = toolkit::Pivot::Top;  // where the first child lies
  float width = 0, height = 0;                  // of what is seen
  bool keepContentPositionOnChange = false;     // what is seen stays in its place when children come or go before it
  bool animateNewItemsOnChange = false;         // new ones slide in, where the list is at its start
  engine::Vector2 softness{5, 5};               // the border in which it fades
};

struct ScrollViewComponentState {
  int contentOriginIndex = -1;  // of the child at the start of what is seen; -1: not known yet
};

// A long list, of which only the children in view and some around them exist. It gives them their places by their
// sizes:
//
//   auto list = Element<ScrollViewComponent>("Members", {.elementSize = 80, .width = 600, .height = 500});
//   for (const Member& member : members) list->Add(Element<MemberRow>(member.id, {.member = member}));
class ScrollViewComponent : public ReactiveViewLayer::View<ScrollViewComponentProps, ScrollViewComponentState> {
 public:
  void ScrollTo(int index);  // springs to where that child is in view
  void ToggleDraggable(bool draggable);

  // ---- For the renderer
  ReactiveViewLayer::ElementPtr Render() override;
  void ComponentDidMount() override;
  void ComponentDidUpdate() override;
  void ComponentWillUnmount() override;

 protected:
  void ComponentWillUpdate(const Properties& newProps) override;

 private:
  int Axis() const { return props->movement == toolkit::ScrollView::Movement::Vertical ? 1 : 0; }
  float Extent() const { return Axis() == 1 ? props->height : props->width; }
  engine::Vector3 Along(float place) const;
  float SizeOf(const ReactiveViewLayer::ViewElement& child) const;
  float TotalSize() const;
  void FindOffsets();
  int TopIndex() const;
  int GetMinIndex(int originIndex) const;
  int GetMaxIndex(int originIndex) const;
  void Place(ReactiveViewLayer::ViewElement& child, int index) const;
  void Tick();
  void StopSpring();

  ReactiveViewLayer::Child<engine::SceneObject> scrollViewGO{this, "ScrollView"};
  ReactiveViewLayer::Child<engine::SceneObject> dragScrollGO{this, "DragCollider"};
  engine::Ref<toolkit::Panel> panel;
  engine::Ref<toolkit::ScrollView> scrollView;
  std::vector<float> childOffsets;
  engine::Vector3 lastPos{0};
  int childCountBefore = 0;
  float totalSizeBefore = 0;
};
