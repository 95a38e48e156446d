/*
 * Answers a label's questions about its font through Selected(), which updates the font if the
 * language has changed, so the pointers should be fetched anew rather than kept.
 */
#pragma once

#include "client/ui/text/LanguageFont.h"
#include "toolkit/text/LabelFonts.h"

namespace Hux {

// Gives labels the font for the player's language.
class FontSelector : public toolkit::LabelFontSelector, public LanguageFont {
 public:
  // Must not lead back to this selector, because Selected() would recurse without end.
  engine::Ref<FontSelector> replacement;  // if set, used instead of this one

  toolkit::BitmapFont* SelectedFont() override { return Selected().bitmapFont_.Get(); }
  toolkit::TrueTypeFont* SelectedTrueTypeFont() override { return Selected().trueTypeFont_.Get(); }
  engine::Material* GetMaterial() override { return Selected().SelectedMaterial(); }
  // Selects nothing itself: before the first request for a font, this is defaultFontSize.
  int SelectedFontSize() const { return replacement ? replacement->SelectedFontSize() : SelectedSize(); }
  bool PremultipliedAlpha() { return SelectedFont() && SelectedFont()->premultipliedAlpha; }
  bool HasSymbols() { return SelectedFont() && SelectedFont()->HasSymbols(); }

  void SelectFont() { LanguageFont::SelectFont(ObjectName()); }
  void LoadFont(const std::string& path) { LanguageFont::LoadFont(path, ObjectName()); }

  static void describe(auto& type) {
    LanguageFont::describe(type);
    Fields<&FontSelector::replacement>(type);
  }

 private:
  const FontSelector& Selected();
};

}  // namespace Hux
