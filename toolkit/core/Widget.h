#pragma once

#include <cstdint>
#include <string>

#include "engine/core/Callback.h"
#include "engine/render/Material.h"
#include "toolkit/core/Area.h"

namespace toolkit {

using engine::Action;
using engine::Held;
using engine::Material;
using engine::Shader;
using engine::Texture;

class Panel;

enum class Pivot { TopLeft, Top, TopRight, Left, Center, Right, BottomLeft, Bottom, BottomRight };
Vector2 PivotOffset(Pivot pivot);  // from 0, 0 at the bottom left to 1, 1

// An element of the user interface that a panel draws. Derived classes override Fill, and whatever else differs:
//
//   struct Patch : Widget {
//     void Fill(Geometry& to) override { to.AddQuad(Sides(), {0, 0, 1, 1}, ShownColor()); }
//   };
//
// A plain Widget draws nothing: it gives its object a size.
class Widget : public Area {
 public:
  // ---- Size and position
  int Width() const { return width_; }
  int Height() const { return height_; }
  void SetWidth(int width) { SetDimensions(width, height_); }
  void SetHeight(int height) { SetDimensions(width_, height); }
  virtual void SetDimensions(int width, int height);
  Pivot GetPivot() const { return pivot_; }
  void SetPivot(Pivot pivot);  // the rectangle moves, its object stays
  Vector2 PivotOffset() const { return toolkit::PivotOffset(pivot_); }
  Vector4 Sides() const override;
  enum class AspectRatio { Free, BasedOnWidth, BasedOnHeight };
  // Which side determines the other one, by `aspectRatio`: width divided by height.
  AspectRatio keepAspectRatio = AspectRatio::Free;
  float aspectRatio = 1;
  bool autoResizeBoxCollider = false;  // fits the collider of the same object to the widget's rectangle
  // Takes over the width, the height or both from its content, and follows later changes of the content. False if the
  // content has no size of its own.
  virtual bool FitToContent(bool /*width*/, bool /*height*/) { return false; }

  // ---- Appearance
  // Higher depths are in front; widgets of equal depth follow their order in the tree.
  int Depth() const { return depth_; }
  void SetDepth(int depth);
  const Color& GetColor() const { return color_; }
  void SetColor(const Color& color);
  float Alpha() const override { return color_.a; }
  void SetAlpha(float alpha) override;
  Color ShownColor() const;  // returns its color with its final alpha
  bool IsRendering() const { return isRendering_; }
  void SetRendering(bool on) { isRendering_ = on; }  // false hides it and all widgets inside it; their colliders stay
  bool IsVisible() const;                            // whether any part of it may be on the screen
  const std::string& ColorLookupName() const { return colorLookupName_; }
  // Replaces its color by the color of this name, now and when it starts.
  void SetColorLookupName(const std::string& name);

  // ---- Rendering
  virtual Material* GetMaterial() const { return nullptr; }
  virtual Texture* MainTexture() const { return nullptr; }
  virtual Shader* GetShader() const;  // not used if there is a material
  virtual bool HasMultipleUVs() const { return false; }
  virtual void Fill(Geometry& /*to*/) {}
  // Updates its geometry before the next frame is drawn.
  virtual void MarkAsChanged() { isChanged_ = true; }

  // Called when its size or position has changed: immediately if code changed it through this class, otherwise before
  // the frame is drawn.
  Action<> onChange;
  Action<> onDimensionsChanged;

  // ---- Panel
  Panel* GetPanel() const { return panel_.Get(); }  // null until it has started
  int RenderQueue() const;                          // of the batch it is drawn in, or -1
  void ParentHasChanged() override;
  void Remember(engine::InitialState& initialState) override;
  // Prepares the widget for its first use, which may be before its object was ever active: finds its panel and applies
  // its named color. Overrides add other one-time setup, and call this first.
  virtual void Start();
  bool HasStarted() const { return hasStarted_; }

  // Set by the game; gives a widget the color of its lookup name.
  static void (*applyNamedColor)(Widget& widget);

  static void describe(auto& type) {
    type.prop("width", &Widget::Width, &Widget::SetWidth);
    type.prop("height", &Widget::Height, &Widget::SetHeight);
    type.prop("pivot", &Widget::GetPivot, &Widget::SetPivot);
    Fields<&Widget::keepAspectRatio, &Widget::aspectRatio, &Widget::autoResizeBoxCollider>(type);
    type.prop("depth", &Widget::Depth, &Widget::SetDepth);
    type.prop("color", &Widget::GetColor, &Widget::SetColor);
    type.prop("isRendering", &Widget::IsRendering, &Widget::SetRendering);
    Fields<&Widget::colorLookupName_>(type);
  }

 protected:
  void OnEnable() override;
  bool IsOwnShown() const override { return isRendering_; }
  void SetSidesInParent(const Vector4& sides) override;
  void NotifyChange();
  // Sets a field that changes the widget's appearance.
  template <class Value>
  void SetAndRedraw(Value& member, const Value& value) {
    if (member == value) return;
    member = value;
    MarkAsChanged();
  }

 private:
  friend class Panel;
  friend class PanelTree;
  friend class Batcher;

  void FitCollider();
  // Whether it has moved within its panel since the last frame.
  bool DetectMovement(Panel& panel);

  int width_ = 100, height_ = 100;
  Pivot pivot_ = Pivot::Center;
  int depth_ = 0;
  Color color_;
  bool isRendering_ = true;
  bool hasStarted_ = false;
  std::string colorLookupName_;
  Ref<Panel> panel_;

  // What all widgets of a batch have in common.
  struct BatchKey {
    Ref<Material> material;
    Ref<Texture> texture;  // null: the material's own
    int layer = 0;
    bool operator==(const BatchKey&) const = default;
  };

  // The widget's state when its panel last updated it.
  struct Snapshot {
    engine::Matrix toPanel{0};                                      // from its own space to the panel's
    std::uint32_t placementVersion = 0, panelPlacementVersion = 0;  // the versions for which `toPanel` is valid
    float alpha = 0;
    BatchKey batchKey;
    Geometry geometry;          // in the panel's space
    Vector4 reservedBounds{0};  // the area that it may cover without the batches being rebuilt
    int batch = -1;
  };
  Snapshot snapshot_;
  bool isMoved_ = false;
  bool isChanged_ = true;
};

// Returns the box around all widgets on and below `top`, in the space of `relativeTo`.
engine::Bounds CalculateBounds(const SceneObject& top, const SceneObject& relativeTo);

}  // namespace toolkit
