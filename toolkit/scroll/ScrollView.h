#pragma once

#include <cstdint>
#include <optional>

#include "toolkit/core/Layout.h"
#include "toolkit/core/Panel.h"

namespace toolkit {

class SpringPanel;

// Content of a scroll view that extends beyond its widgets, such as a long list in which only the visible rows have
// widgets.
struct LongContent {
  virtual ~LongContent() = default;
  // Extends `sides`, the rectangle around the widgets below the scroll view, in the space of the scroll view.
  virtual void Extend(Vector4& sides) const = 0;
};

// Lets the player move the content of the object's panel: by dragging anything in it that does not handle drags itself,
// with a fling, or with the wheel. Content can be pulled beyond its ends, and springs back. To let fingers drag the
// space between widgets, too, put a DragScroll behind them.
//
// This moves the panel's object. Other code may move it as well, through Panel::Scroll.
class ScrollView : public Layout {
 public:
  enum class Movement { Horizontal, Vertical, Unrestricted, Custom };
  static inline float globalDampenStrength = 2;  // the default for new scroll views

  Movement movement = Movement::Vertical;
  // For Custom: the factor for drags along each axis. 0, 0: the player cannot move anything.
  Vector2 customMovement{0};
  Pivot contentPivot = Pivot::TopLeft;  // the end where content starts, and where short content rests
  bool disableDragIfFits = false;       // content that fits cannot be dragged
  bool startsAtPivot = false;  // growing content stays at its start until it is first moved; for lists in templates

  // How fast a fling ends: with 2 it loses nine tenths of its speed in about a second.
  float dampenStrength = globalDampenStrength;
  Vector2 currentMomentum{0};  // units per second

  Action<> onDragStarted, onDragFinished;
  Action<> onMomentumMove;   // called in each frame in which the content moves by itself
  Action<> onStoppedMoving;  // called when the content has come to rest after a drag

  Panel* GetPanel() const { return Owner().Get<Panel>(); }
  bool MovesAlong(int axis) const;  // 0: x, 1: y

  // The rectangle around the content, in the panel's space. It is measured again when objects were added or removed, or
  // a finger goes down. After other changes of sizes or positions, call InvalidateBounds.
  const Vector4& Bounds();
  void InvalidateBounds() { areBoundsKnown_ = false; }

  // The rectangle that the content should cover, in the panel's space: the panel's region without the border in which
  // widgets fade.
  Vector4 Region() const;

  void ResetPosition();  // moves the content to its start, and stops it there
  void MoveRelative(const Vector2& offset);
  // Moves the content back, along the axes on which it can move, until there is no gap between it and the region.
  void RestrictWithinBounds(bool instant);
  // The position between the ends of the content, from 0, 0 at the top left to 1, 1 at the bottom right.
  Vector2 DragAmount();
  void SetDragAmount(float x, float y);
  Vector2 VisibleFraction();  // how much of the content is in view
  // The distance to where a fling will end if nothing stops it.
  Vector2 RemainingFlingDistance() const;

  // Called when a finger or the wheel acts on the content, also by DragScroll.
  void Hold(bool isDown);
  void StartDrag();
  void Drag(Vector2 delta);
  void Wheel(float notches);
  // Lets a SpringPanel move the content from now on.
  void YieldToSpring();

  void Remember(engine::InitialState& initialState) override;

  static void describe(auto& type) {
    type.field("movement", &ScrollView::movement).main();
    Fields<&ScrollView::customMovement, &ScrollView::contentPivot, &ScrollView::disableDragIfFits,
           &ScrollView::startsAtPivot, &ScrollView::dampenStrength>(type);
    type.method("OnHold", &ScrollView::Hold);
    type.method("OnDragStart", &ScrollView::StartDrag);
    type.method("OnDrag", &ScrollView::Drag);
    type.method("OnScroll", &ScrollView::Wheel);
  }

 protected:
  void OnEnable() override { RequestLayout(); }
  void OnUpdate() override;
  void OnDisable() override;
  void LayOut() override;

 private:
  // How far the content can move along one axis from its current position. If the content fits, there is only one
  // position for it, and both values are the distance to that position.
  struct Range {
    float low, high;
    float Nearest(float offset) const;
    bool IsSinglePosition() const { return low == high; }
  };
  Range FindRange(int axis);
  float ContentMovement(int axis, float delta);
  void Release();
  void Notify(const Action<>& listeners) const;
  void MeasureSpeed(float seconds);
  void Step(float seconds);
  float Step(int axis, float seconds);
  void FinishMoving();
  SpringPanel* Spring() const;  // the spring that moves the content now; null if there is none

  Vector4 bounds_{0};
  bool areBoundsKnown_ = false;
  std::uint32_t treeVersion_ = 0;

  std::optional<Vector3> start_;  // position after the last ResetPosition

  int fingers_ = 0;
  bool isDragged_ = false;
  bool isMoving_ = false;  // true from the first movement by a finger until the content rests
  bool isMovedBySpring_ = false;
  float damping_ = 1;          // how quickly the current movement slows down
  Vector2 moved_{0};           // distance that the finger has moved since the last frame
  Vector2 recentMovement_{0};  // the finger's latest movement; the older a part of it is, the less it counts
  float recentTime_ = 0;
};

}  // namespace toolkit
