#pragma once

#include "toolkit/core/Widget.h"

namespace toolkit {

// A widget whose shape consists of points, which have to be scaled with its size.
struct Scalable {
  virtual ~Scalable() = default;
  virtual void ScaleDimensions(int width, int height) = 0;
};

// Keeps the widget of its object as large as the clip region of its panel, or as the screen if the panel has none.
class Stretch : public Component {
 public:
  enum class Style { None, Horizontal, Vertical, Both };
  Style style = Style::Both;
  Vector2 relativeSize{1};  // fraction of the size of the region or screen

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
