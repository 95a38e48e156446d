#pragma once

#include "client/ui/text/LanguageFont.h"
#include "toolkit/text/LabelFonts.h"

namespace Hux {

using CustomFontBase = toolkit::LabelCustomFont;

// Gives labels the font for the player's language, and the spacing that goes with it.
class FontLocalizer : public CustomFontBase, public LanguageFont {
 public:
  engine::Ref<FontLocalizer> replacement;  // if set, used instead of this one

  engine::Material* GetMaterial() override { return Selected().SelectedMaterial(); }
  engine::Vector2 Spacing() override { return Selected().spacing_; }
  toolkit::BitmapFont* GetBitmapFont() override { return Selected().bitmapFont_.Get(); }
  bool IsBitmap() override { return GetBitmapFont() != nullptr; }
  int BitmapFontSize() override { return Selected().SelectedSize(); }
  toolkit::TrueTypeFont* GetTrueTypeFont() override { return Selected().trueTypeFont_.Get(); }
  bool IsTrueType() override { return GetTrueTypeFont() != nullptr; }

  void SelectFont() { LanguageFont::SelectFont(ObjectName()); }
  void LoadFont(const std::string& path) { LanguageFont::LoadFont(path, ObjectName()); }
  void UnloadCurrentFont() {  // the font is selected again when a label asks for it
    trueTypeFont_ = nullptr;
    bitmapFont_ = nullptr;
    language_.reset();
  }

  static void describe(auto& type) {
    LanguageFont::describe(type);
    Fields<&FontLocalizer::replacement>(type);
  }

 private:
  const FontLocalizer& Selected();
};

}  // namespace Hux
