#pragma once

#include <array>
#include <optional>

#include "engine/scene/Component.h"
#include "engine/scene/SceneObject.h"
#include "toolkit/core/Geometry.h"

namespace toolkit {

using engine::Component;
using engine::Ref;
using engine::SceneObject;

// Ties one side of an area to another object.
struct Anchor {
  Ref<SceneObject> target;  // an area, the root of the screen, or any other object, which counts as a point
  float relative = 0;       // position along the target: 0 at its left or lower edge, 1 at the other
  float absolute = 0;       // additional offset, in units
  // Whether the target is always the nearest area above, or the root of the screen. It then changes when the object
  // gets another parent.
  bool toParent = false;

  bool IsTied() const { return toParent || target; }

  static void describe(auto& type) {
    Fields<&Anchor::target, &Anchor::relative, &Anchor::absolute, &Anchor::toParent>(type);
  }
};

// A rectangle on the screen: a widget or a panel. Its sides can be anchored to other objects, which they then follow.
// Anchors ignore the area's own scale, so it can grow or shrink in place.
//
// Rectangles are written as left, bottom, right, top throughout the toolkit.
class Area : public Component {
 public:
  Anchor leftAnchor, bottomAnchor, rightAnchor, topAnchor;

  bool IsAnchoredHorizontally() const { return leftAnchor.IsTied() || rightAnchor.IsTied(); }
  bool IsAnchoredVertically() const { return bottomAnchor.IsTied() || topAnchor.IsTied(); }
  bool IsAnchored() const { return IsAnchoredHorizontally() || IsAnchoredVertically(); }
  // Anchors all sides to `target`. `inset` is the distance from its left, bottom, right and top edge, in units.
  void AnchorTo(const Ref<SceneObject>& target, const Vector4& inset = Vector4(0));
  // An area is fitted to its anchors when it is enabled, and in each frame in which a target has changed. Call
  // ResetAnchors to fit it in the next frame in any case, UpdateAnchors to fit it immediately.
  void ResetAnchors() { lastAnchoredSides_.reset(); }
  void UpdateAnchors();

  virtual Vector4 Sides() const = 0;  // in its object's space
  Vector2 Center() const;             // in its object's space
  Vector2 Size() const;
  std::array<Vector3, 4> LocalCorners() const;  // clockwise from the bottom left
  std::array<Vector3, 4> WorldCorners() const;

  virtual float Alpha() const = 0;
  virtual void SetAlpha(float alpha) = 0;
  float FinalAlpha() const;  // its own alpha, times the alphas of all areas around it
  bool IsShown() const;      // false when it, or a widget around it, has its rendering switched off
  Area* ParentArea() const;  // the nearest area above; null at the top
  // Call this after moving the object, or one above it, to another parent, if its panel or anchors are needed before
  // the frame is drawn.
  virtual void ParentHasChanged();
  void Remember(engine::InitialState& initialState) override;

  static void describe(auto& type) {
    Fields<&Area::leftAnchor, &Area::bottomAnchor, &Area::rightAnchor, &Area::topAnchor>(type);
    type.method("ParentHasChanged", &Area::ParentHasChanged);
  }

 protected:
  void OnEnable() override;
  virtual bool IsOwnShown() const { return true; }  // false when its own rendering is switched off
  // Moves and resizes the area to this rectangle, which is in the parent's space.
  virtual void SetSidesInParent(const Vector4& sides) = 0;

  // Returns the rectangle around the transformed `sides`.
  static Vector4 Transformed(const Vector4& sides, const engine::Matrix& matrix);

 private:
  friend class Batcher;
  friend class PanelTree;
  void FindParentTargets();
  static Vector4 SidesOf(const SceneObject& target, const SceneObject* parent);
  Vector4 AnchoredSides() const;  // the rectangle that the anchors determine, in the parent's space
  bool FollowAnchors();           // returns false if nothing has changed
  Area* FindParentArea() const;

  std::optional<Vector4> lastAnchoredSides_;  // last result of AnchoredSides; empty: it must be applied again
  void SetParentArea(Area* parentArea) const {
    parentArea_ = parentArea;
    isParentAreaKnown_ = true;
  }

  float lastFinalAlpha_ = 1;  // final alpha in the last frame; 0 if it was hidden
  mutable Ref<Area> parentArea_;
  mutable bool isParentAreaKnown_ = false;
};

}  // namespace toolkit
