#pragma once

#include <cstddef>
#include <cstdint>
#include <memory>
#include <optional>
#include <span>
#include <vector>

#include "toolkit/core/Widget.h"

namespace toolkit {

class Batcher;

// Draws the widgets below it that do not belong to another panel, and clips them to its region. Panels are drawn in the
// order of their depth; panels of the same depth, in tree order.
class Panel : public Area {
 public:
  enum class Clipping { None = 0, TextureMask = 1, SoftClip = 3, ConstrainButDontClip = 4 };

  Panel();
  ~Panel() override;

  int depth = 0;
  float alpha = 1;
  Clipping clipping = Clipping::None;
  Vector4 baseClipRegion{0, 0, 300, 200};  // x and y of its center, width, height
  Vector2 clipOffset{0};                   // added to the center; keeps the region in place while scrolling
  Vector2 clipSoftness{0};                 // the width of the border within which widgets fade
  bool widgetsAreStatic = false;           // the widgets never change, so frames do not check them
  bool updateOnce = false;                 // whether to check static widgets in the next frame

  bool HasClipping() const { return clipping == Clipping::TextureMask || clipping == Clipping::SoftClip; }
  Vector4 FinalClipRegion() const;  // x and y of its center, width, height
  float Alpha() const override { return alpha; }
  void SetAlpha(float value) override { alpha = value; }
  Vector4 Sides() const override;  // its clip region, or the whole screen if it has none
  // Moves the content; the clip region stays in place.
  void Scroll(const Vector3& offset);
  // Whether the point is inside the clip regions of this panel and of all panels around it.
  bool Shows(const Vector3& worldPoint) const;

  // The clip region for custom shaders, such as those of models. They multiply alpha by clamp(min((1 - abs(position *
  // range.zw + range.xy)) * args.xy)), with the position in the panel's space.
  Vector4 ClipRange() const;
  Vector4 ClipArgs() const;

  void Remember(engine::InitialState& initialState) override;
  void InvalidateBatches();  // rebuilds all its batches when it is next drawn
  static void RefreshAll();  // immediately updates the layout of all panels, and the widgets that have changed
  static void DrawAll();     // refreshes and draws all panels; called in each frame
  static std::span<Panel* const> InDrawingOrder();  // the enabled panels, in drawing order
  // Returns the nearest panel on or above the object. If there is none, adds one to the top of the tree.
  static Panel& FindOrAdd(SceneObject& object);
  // The widgets that it draws, in drawing order, as of the last refresh.
  std::span<Widget* const> Widgets() const { return widgets_; }
  std::size_t BatchCount() const;

  static void describe(auto& type) {
    Fields<&Panel::depth, &Panel::alpha, &Panel::clipping, &Panel::baseClipRegion, &Panel::clipOffset,
           &Panel::clipSoftness, &Panel::widgetsAreStatic>(type);
  }

 protected:
  void OnEnable() override;
  void OnDisable() override;
  void SetSidesInParent(const Vector4& sides) override;

 private:
  friend class Batcher;
  friend class PanelTree;
  friend class Widget;

  // The part of a panel that clip regions leave visible, in the panel's space.
  struct ClipArea {
    Vector4 sides;
    Vector2 softness;
    Vector4 Range() const;
    Vector4 Args() const;
  };
  std::optional<ClipArea> OuterClipArea() const;  // clipped by the panels around it; empty: not clipped
  std::optional<ClipArea> TotalClipArea() const;  // clipped by its own region, too
  void SetClip(engine::PropertyBlock& values) const;

  static void Refresh();
  static void StartLater(Widget& widget);  // called when a widget is enabled
  static void SortAgain();                 // called when the depth of a widget has changed
  bool Shows(const Widget& widget) const;
  int RenderQueueOf(const Widget& widget) const;
  bool IsAtRest() const { return widgetsAreStatic && !updateOnce; }
  const engine::Matrix& FromWorld();

  std::vector<Widget*> widgets_;
  std::unique_ptr<Batcher> batcher_;
  engine::Matrix fromWorld_{1};
  std::uint32_t placementVersion_ = 0;  // the object's placement version for which fromWorld_ is valid
};

}  // namespace toolkit
