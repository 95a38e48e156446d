#pragma once

#include "engine/render/Material.h"
#include "engine/scene/Component.h"

namespace toolkit {

class BitmapFont;
class TrueTypeFont;

// Components that choose the font of a label, say by the language. A label asks them whenever it is processed, so what
// they answer may change in between.

// The whole font of a label.
class LabelFontSelector : public engine::Component {
 public:
  virtual BitmapFont* SelectedFont() = 0;             // either this one ...
  virtual TrueTypeFont* SelectedTrueTypeFont() = 0;   // ... or this one, or none
  virtual engine::Material* GetMaterial() = 0;        // null: the usual one
};

// The same, and it may replace the label's spacing.
class LabelCustomFont : public engine::Component {
 public:
  virtual engine::Material* GetMaterial() = 0;
  virtual engine::Vector2 Spacing() = 0;              // 0, 0: the label keeps its own
  virtual BitmapFont* GetBitmapFont() = 0;
  virtual bool IsBitmap() = 0;
  virtual int BitmapFontSize() = 0;                   // the label's size with that font
  virtual TrueTypeFont* GetTrueTypeFont() = 0;
  virtual bool IsTrueType() = 0;
};

}  // namespace toolkit
