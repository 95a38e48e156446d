#pragma once

#include <string>

#include "client/ui/kit/ScrollFrame.h"
#include "client/ui/view/ViewComponent.h"

struct SimpleScrollViewComponentProps : ReactiveViewLayer::GameObjectProperties {
  std::string contentID = "ScrollView";  // a different id scrolls back to the start
  toolkit::ScrollView::Movement movement = toolkit::ScrollView::Movement::Vertical;
  toolkit::Pivot contentPivot = toolkit::Pivot::Top;
  toolkit::Panel::Clipping clipping = toolkit::Panel::Clipping::SoftClip;
  float width = 0, height = 0;                    // size of the visible region; 0: the nearest parent widget's size
  float colliderWidth = -1, colliderHeight = -1;  // size of the region that can be dragged; -1: the visible region
  int panelDepth = 0;                             // 0: one above the surrounding panel
  float dampenStrength = toolkit::ScrollView::globalDampenStrength;
  // Set both if the widgets never change, so that frames don't check them for changes.
  bool widgetsAreStatic = false;
  bool skipUpdateIfWidgetsAreStatic = false;
  bool resetPosition = false;      // first shows the start of the content, wherever the children are placed
  OnClick onClickCB;               // called for taps that no child receives
  engine::Vector2 softness{0, 5};  // width of the borders where the content fades out
};

// Lets the player scroll its children. It creates all of them at the same time, and does not place them: usually its
// only child is a grid.
class SimpleScrollViewComponent : public ReactiveViewLayer::View<SimpleScrollViewComponentProps> {
 public:
  using ElementPtr = ReactiveViewLayer::ElementPtr;

  void ScrollTo(float position, float strength) { frame_.SpringTo(ToScrollVector(position), strength); }
  void MoveTo(float position) { frame_.MoveTo(ToScrollVector(position)); }  // moves without an animation
  void ToggleDraggable(bool draggable) { frame_.SetDraggable(draggable); }
  toolkit::ScrollView* GetInternalUIScrollView() const { return frame_.scrollView.Get(); }

  // Adds a scrolling row or column to `parent`, and returns the grid that the cells have to be added to. One that
  // is not full is aligned to `contentPivot`.
  static ElementPtr AddHorizontalScrollingGrid(const ElementPtr& parent, int width, int height, int elementWidth,
                                               toolkit::Pivot contentPivot = toolkit::Pivot::Center,
                                               engine::Vector2 softness = {0, 5});
  static ElementPtr AddVerticalScrollingGrid(const ElementPtr& parent, int width, int height, int elementHeight,
                                             const std::string& contentID,
                                             toolkit::Pivot contentPivot = toolkit::Pivot::Center);

  // ---- For the renderer
  ElementPtr Render() override;
  void ComponentDidMount() override;
  void ComponentDidUpdate() override;

 protected:
  void ComponentWillUpdate(const Properties& newProps) override;

 private:
  engine::Vector3 ToScrollVector(float position) const;
  void UpdateSize();
  void KeepInBounds();
  void UpdatePanelDepth();
  void HandleMessage(const std::string& message);
  void OnTapped(engine::SceneObject* object);

  ReactiveViewLayer::Child<engine::SceneObject> scrollViewGO{this, "ScrollView"};
  ReactiveViewLayer::Child<engine::SceneObject> dragScrollGO{this, "DragCollider"};
  ScrollFrame frame_;
  engine::Vector4 bounds_{0};  // bounds of the children at the last call of KeepInBounds
};
