#pragma once

#include "toolkit/core/Widget.h"

namespace toolkit {

// A widget whose shape is made of points of its own, which grow with it.
struct Scalable {
  virtual ~Scalable() = default;
  virtual void ScaleDimensions(int width, int height) = 0;
};

// Keeps the widget beside it as large as the region of its panel, or the screen where that has none.
class Stretch : public Component {
 public:
  enum class Style { None, Horizontal, Vertical, Both };
  Style style = Style::Both;
  Vector2 relativeSize{1};  // the share of that

  static void describe(auto& type) {
    type.field("style", &Stretch::style).main();
    Fields<&Stretch::relativeSize>(type);
  }

 protected:
  void OnStart() override { Apply(); }
  void OnLateUpdate() override { Apply(); }

 private:
  void Apply();
};

}  // namespace toolkit
