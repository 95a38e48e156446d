#pragma once

#include <array>
#include <optional>

#include "toolkit/core/Geometry.h"
#include "engine/scene/Component.h"
#include "engine/scene/SceneObject.h"

namespace toolkit {

using engine::Component;
using engine::Ref;
using engine::SceneObject;

// One side of an area, tied to another object.
struct Anchor {
  Ref<SceneObject> target;  // an area, the root of the screen, or any object, which then counts as a point
  float relative = 0;       // where along the target: 0 at its left or lower edge, 1 at the other
  float absolute = 0;       // units from there
  // The target is the nearest area above, or the root of the screen, wherever the object comes to stand.
  bool toParent = false;

  bool IsTied() const { return toParent || target; }

  static void describe(auto& type) {
    Fields<&Anchor::target, &Anchor::relative, &Anchor::absolute, &Anchor::toParent>(type);
  }
};

// A rectangle of the screen: a widget or a panel. Its sides can be tied to other objects; it then follows them. Its own
// scale is left out of that, so that it can grow, or give way to a finger, where it stands.
//
// A rectangle is written as left, bottom, right, top throughout the toolkit.
class Area : public Component {
 public:
  Anchor leftAnchor, bottomAnchor, rightAnchor, topAnchor;

  bool IsAnchoredHorizontally() const { return leftAnchor.IsTied() || rightAnchor.IsTied(); }
  bool IsAnchoredVertically() const { return bottomAnchor.IsTied() || topAnchor.IsTied(); }
  bool IsAnchored() const { return IsAnchoredHorizontally() || IsAnchoredVertically(); }
  // All sides to `target`, so many units inwards from its left, lower, right and upper edge.
  void AnchorTo(const Ref<SceneObject>& target, const Vector4& inset = Vector4(0));
  // The area goes where its anchors say. That happens by itself when it is switched on, and in each frame in which a
  // target has changed; whoever changes an anchor and cannot wait calls these.
  void ResetAnchors() { followed_.reset(); }
  void UpdateAnchors();

  virtual Vector4 Sides() const = 0;                     // in its object's space
  std::array<Vector3, 4> LocalCorners() const;           // from the bottom left one on clockwise
  std::array<Vector3, 4> WorldCorners() const;

  virtual float Alpha() const = 0;
  virtual void SetAlpha(float alpha) = 0;
  float FinalAlpha() const;   // its own, times those of all areas around it
  bool IsShown() const;       // false when it, or a widget around it, has its rendering switched off
  Area* Around() const;       // the nearest area above; null at the top
  // To be called when the object, or one above it, was given another parent in the middle of a frame.
  virtual void ParentHasChanged();
  void Remember(engine::MadeState& made) override;

  static void describe(auto& type) {
    Fields<&Area::leftAnchor, &Area::bottomAnchor, &Area::rightAnchor, &Area::topAnchor>(type);
    type.method("ParentHasChanged", &Area::ParentHasChanged);
  }

 protected:
  void OnEnable() override;
  virtual bool IsOwnShown() const { return true; }
  // Takes this rectangle in the space of the parent.
  virtual void Occupy(const Vector4& sides) = 0;

  static Vector4 Transformed(const Vector4& sides, const engine::Matrix& matrix);  // the rectangle around the result

 private:
  friend class Batcher;
  friend class PanelTree;
  void FindParentTargets();
  static Vector4 SidesOf(const SceneObject& target, const SceneObject* parent);
  Vector4 FindSides() const;  // where the anchors say, in the space of the parent
  bool FollowAnchors();       // true when a target has changed
  Area* FindAround() const;

  std::optional<Vector4> followed_;  // what the anchors last said
  void SetAround(Area* around) const {
    around_ = around;
    isAroundKnown_ = true;
  }

  float passedAlpha_ = 1;            // its final alpha, or 0 when it is hidden; as of the last frame
  mutable Ref<Area> around_;
  mutable bool isAroundKnown_ = false;
};

}  // namespace toolkit
