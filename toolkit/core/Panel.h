#pragma once

#include <memory>
#include <optional>
#include <span>
#include <vector>

#include "toolkit/core/Widget.h"

namespace toolkit {

class Batcher;

// Draws the widgets below it, as far as no nearer panel does, and cuts them at its clip region. Panels are drawn one after
// the other by depth, those of one depth by their order in the tree.
class Panel : public Area {
 public:
  enum class Clipping { None = 0, TextureMask = 1, SoftClip = 3, ConstrainButDontClip = 4 };

  Panel();
  ~Panel() override;

  int depth = 0;
  float alpha = 1;
  Clipping clipping = Clipping::None;
  Vector4 baseClipRegion{0, 0, 300, 200};  // its middle, width and height
  Vector2 clipOffset{0};                   // added to the middle: scrolling moves the panel one way and this the other
  Vector2 clipSoftness{0};                 // the width of the border within which widgets fade
  bool widgetsAreStatic = false;           // nobody changes them, so that frames need not look for it ...
  bool updateOnce = false;                 // ... but in the next one

  bool HasClipping() const { return clipping == Clipping::TextureMask || clipping == Clipping::SoftClip; }
  Vector4 FinalClipRegion() const;  // middle, width and height
  float Alpha() const override { return alpha; }
  void SetAlpha(float value) override { alpha = value; }
  Vector4 Sides() const override;   // the region when it has one, else all of the screen
  // Its content moves, the region stays where it is.
  void Scroll(const Vector3& way);
  // Whether no clip region cuts the point off: its own, or that of a panel around it.
  bool Shows(const Vector3& worldPoint) const;

  // For who draws within its region with a shader of their own, such as models: alpha times
  // clamp(min((1 - abs(place * range.zw + range.xy)) * args.xy)), place being that in the panel's space.
  Vector4 ClipRange() const;
  Vector4 ClipArgs() const;

  void Remember(engine::MadeState& made) override;
  void Renew();              // all its batches are made anew
  static void RefreshAll();  // all panels, now: everything takes its place, and what changed is made ready
  static void DrawAll();     // and adds them to what is drawn in this frame; the frame does this by itself
  static std::span<Panel* const> InOrder();           // that are on, the first one to be drawn first
  static Panel& Find(SceneObject& object);            // the nearest on or above; none: the top of the tree gets one
  // The widgets that it draws, the first one first; as of the last refresh.
  std::span<Widget* const> Widgets() const { return widgets_; }
  std::size_t BatchCount() const;

  static void describe(auto& type) {
    Fields<&Panel::depth, &Panel::alpha, &Panel::clipping, &Panel::baseClipRegion, &Panel::clipOffset,
           &Panel::clipSoftness, &Panel::widgetsAreStatic>(type);
  }

 protected:
  void OnEnable() override;
  void OnDisable() override;
  void Occupy(const Vector4& sides) override;

 private:
  friend class Batcher;
  friend class PanelTree;
  friend class Widget;

  // What is left of a panel by clip regions, in its own space.
  struct Cut {
    Vector4 sides;
    Vector2 softness;
    Vector4 Range() const;
    Vector4 Args() const;
  };
  std::optional<Cut> OuterCut() const;  // by the panels around it
  std::optional<Cut> WholeCut() const;  // and its own
  void SetClip(engine::PropertyBlock& values) const;

  static void Refresh();
  static void Welcome(Widget& widget);  // it was switched on
  static void SortAgain();              // the depth of a widget has changed
  bool Shows(const Widget& widget) const;
  int RenderQueueOf(const Widget& widget) const;
  bool IsAtRest() const { return widgetsAreStatic && !updateOnce; }
  const engine::Matrix& FromWorld();

  std::vector<Widget*> widgets_;
  std::unique_ptr<Batcher> batcher_;
  engine::Matrix fromWorld_{1};
  std::uint32_t placement_ = 0;  // the version that this holds for
};

}  // namespace toolkit
