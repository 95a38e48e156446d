#pragma once

#include <string>

#include "client/ui/kit/ScrollFrame.h"
#include "client/ui/view/ViewComponent.h"

struct SimpleScrollViewComponentProps : ReactiveViewLayer::GameObjectProperties {
  std::string contentID = "ScrollView";  // with another one it goes back to its start
  toolkit::ScrollView::Movement movement = toolkit::ScrollView::Movement::Vertical;
  toolkit::Pivot contentPivot = toolkit::Pivot::Top;
  toolkit::Panel::Clipping clipping = toolkit::Panel::Clipping::SoftClip;
  float width = 0, height = 0;                    // of what is seen; 0: that of the nearest widget above
  float colliderWidth = -1, colliderHeight = -1;  // of where a finger finds hold; -1: all that is seen
  int panelDepth = 0;                             // 0: right above the panel around it
  float dampenStrength = toolkit::ScrollView::globalDampenStrength;
  bool widgetsAreStatic = false;              // nobody changes them ...
  bool skipUpdateIfWidgetsAreStatic = false;  // ... so that frames need not look for it
  bool resetPosition = false;                 // it begins at its start, wherever the children lie
  OnClick onClickCB;                          // a tap on what is between the children
  engine::Vector2 softness{0, 5};             // the border in which it fades
};

// Lets the player scroll what is in it. All children exist, and place themselves; mostly there is one, a grid.
class SimpleScrollViewComponent : public ReactiveViewLayer::View<SimpleScrollViewComponentProps> {
 public:
  using ElementPtr = ReactiveViewLayer::ElementPtr;

  void ScrollTo(float position, float strength) { frame_.SpringTo(Along(position), strength); }
  void MoveTo(float position) { frame_.MoveTo(Along(position)); }  // at once
  void ToggleDraggable(bool draggable) { frame_.SetDraggable(draggable); }
  toolkit::ScrollView* GetInternalUIScrollView() const { return frame_.scrollView.Get(); }

  // Adds a row or column of cells, which scrolls, to `parent`. The result is what the cells are to be added to. Few of them
  // stand at `contentPivot`.
  static ElementPtr AddHorizontalScrollingGrid(const ElementPtr& parent, int width, int height, int elementWidth);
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
  engine::Vector3 Along(float position) const;
  void Fit();
  void Fill();
  void UpdatePanelDepth();
  void HandleMessage(const std::string& message);
  void OnTapped(engine::SceneObject* object);

  ReactiveViewLayer::Child<engine::SceneObject> scrollViewGO{this, "ScrollView"};
  ReactiveViewLayer::Child<engine::SceneObject> dragScrollGO{this, "DragCollider"};
  ScrollFrame frame_;
  engine::Vector4 bounds_{0};  // of the children, when it last saw to it that they fill the view
};
