#pragma once

#include <optional>

#include "toolkit/core/Layout.h"
#include "toolkit/core/Panel.h"

namespace toolkit {

class SpringPanel;

// Content that is longer than its widgets, below a scroll view: of a long list only the rows in view have any.
struct LongContent {
  virtual ~LongContent() = default;
  // `sides` holds what the widgets below the scroll view cover, in its space.
  virtual void Extend(Vector4& sides) const = 0;
};

// Lets the player move what is below the panel on its object: by dragging anything in it that does not drag itself,
// with a fling, with the wheel. Beyond its ends content gives way, and springs back. Where a finger should also find
// hold between widgets, lay a DragScroll behind them.
//
// It moves the object of the panel, which may be moved by others as well, through Panel::Scroll.
class ScrollView : public Layout {
 public:
  enum class Movement { Horizontal, Vertical, Unrestricted, Custom };
  static inline float globalDampenStrength = 2;  // of those that are made from now on

  Movement movement = Movement::Vertical;
  // With Custom, how much of a drag is followed along each axis. 0, 0: the player moves nothing.
  Vector2 customMovement{0};
  Pivot contentPivot = Pivot::TopLeft;  // which end the content starts from, and where it rests when it is short
  bool disableDragIfFits = false;       // content that fits stays where it is
  bool startsAtPivot = false;           // for lists in templates: it stays at its start until it is first moved

  // How fast a fling ends: with 2 it loses nine tenths of its speed in about a second.
  float dampenStrength = globalDampenStrength;
  Vector2 currentMomentum{0};  // units per second

  Action<> onDragStarted, onDragFinished;
  Action<> onMomentumMove;   // in each frame in which it moves by itself
  Action<> onStoppedMoving;  // after a drag, once all has come to rest

  Panel* GetPanel() const { return Owner().Get<Panel>(); }
  bool MovesAlong(int axis) const;  // 0: x, 1: y

  // What the content covers, in the panel's space. It is measured again when objects have come or gone or a finger
  // takes hold; who changes sizes or places otherwise calls InvalidateBounds.
  const Vector4& Bounds();
  void InvalidateBounds() { areBoundsKnown_ = false; }

  // Where it should be, in that space: the region of the panel without the border in which widgets fade.
  Vector4 Region() const;

  void ResetPosition();  // to its start, at rest
  void MoveRelative(const Vector2& way);
  // Back to where there is no gap between content and region, along the axes in which it moves.
  void RestrictWithinBounds(bool instant);
  // Between the ends of the content: 0, 0 is the upper left one, 1, 1 the lower right one.
  Vector2 DragAmount();
  void SetDragAmount(float x, float y);
  Vector2 VisibleShare();  // how much of the content is in view
  // Where a fling will end, from here, if nothing is in its way.
  Vector2 WayAhead() const;

  // What a finger does, or the wheel. DragScroll calls these too.
  void Hold(bool isDown);
  void StartDrag();
  void Drag(Vector2 way);
  void Wheel(float notches);
  // A SpringPanel moves the content from here on.
  void GiveWay();

  void Remember(engine::MadeState& made) override;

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
  void OnEnable() override { AskForTurn(); }
  void OnUpdate() override;
  void OnDisable() override;
  void LayOut() override;

 private:
  // By how much the content can move along one axis, from where it is. Content that fits has one place: both are the
  // way there.
  struct Range {
    float low, high;
    float Nearest(float way) const;
    bool IsOne() const { return low == high; }
  };
  Range FindRange(int axis);
  float Pull(int axis, float way);
  void Release();
  void Tell(const Action<>& listeners) const;
  void MeasureSpeed(float seconds);
  void MoveOn(float seconds);
  float MoveOn(int axis, float seconds);
  void Rest();
  SpringPanel* Spring() const;  // that moves it now, or null

  Vector4 bounds_{0};
  bool areBoundsKnown_ = false;
  std::uint32_t treeVersion_ = 0;

  std::optional<Vector3> start_;  // where ResetPosition last put it

  int fingers_ = 0;
  bool isDragged_ = false;
  bool isMoving_ = false;  // since a finger moved it, until it rests
  bool hasGivenWay_ = false;
  float fade_ = 1;        // how fast the present motion fades
  Vector2 moved_{0};      // by the finger, since the last frame
  Vector2 recentWay_{0};  // what it did lately; the longer ago, the less it counts
  float recentTime_ = 0;
};

}  // namespace toolkit
