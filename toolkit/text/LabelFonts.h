#pragma once

#include "engine/render/Material.h"
#include "engine/scene/Component.h"

namespace toolkit {

class BitmapFont;
class TrueTypeFont;

// Components that choose the font of a label, for example by language. A label asks them each time it lays out its
// text, so their answers may change.

// Chooses the font of a label.
class LabelFontSelector : public engine::Component {
 public:
  virtual BitmapFont* SelectedFont() = 0;            // null unless it selects a bitmap font
  virtual TrueTypeFont* SelectedTrueTypeFont() = 0;  // null unless it selects a TrueType font
  virtual engine::Material* GetMaterial() = 0;       // null: the default one
};

// Chooses the font of a label, and may replace its spacing.
class LabelCustomFont : public engine::Component {
 public:
  virtual engine::Material* GetMaterial() = 0;
  virtual engine::Vector2 Spacing() = 0;  // 0, 0: the label keeps its own
  virtual BitmapFont* GetBitmapFont() = 0;
  virtual bool IsBitmap() = 0;
  virtual int BitmapFontSize() = 0;  // the label's font size; used only with a bitmap font
  virtual TrueTypeFont* GetTrueTypeFont() = 0;
  virtual bool IsTrueType() = 0;
};

}  // namespace toolkit
