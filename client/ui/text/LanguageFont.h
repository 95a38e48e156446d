#pragma once

#include <optional>
#include <string>
#include <vector>

#include "client/core/runtime/Symbols.h"
#include "toolkit/text/BitmapFont.h"

namespace Hux {

// Selects the font for the player's language. It is loaded when a label first asks for it, and released after the
// language has changed. An address refers to a TrueType font, or to a template with a bitmap font.
class LanguageFont {
 public:
  struct Mapping {
    Language language = Language::Unknown;
    std::string fontPath;
    engine::Vector2 lineSpacingOverride{0};  // between letters and between lines; 0, 0: the label's own

    static void describe(auto& type) {
      Fields<&Mapping::language, &Mapping::fontPath, &Mapping::lineSpacingOverride>(type);
    }
  };
  std::vector<Mapping> Fonts;
  std::string defaultFontPath;  // for all other languages
  int defaultFontSize = 16;     // for TrueType fonts

  static void describe(auto& type) {
    Fields<&LanguageFont::Fonts>(type);
    type.field("defaultFontPath", &LanguageFont::defaultFontPath).main();
    Fields<&LanguageFont::defaultFontSize>(type);
  }

 protected:
  void SelectFont(const std::string& owner);  // `owner`: name in the log if the font is missing
  engine::Material* SelectedMaterial() const;
  int SelectedSize() const { return bitmapFont_ ? bitmapFont_->defaultSize : defaultFontSize; }

  engine::Held<toolkit::TrueTypeFont> trueTypeFont_;  // either this one ...
  engine::Ref<toolkit::BitmapFont> bitmapFont_;       // ... or this one
  engine::Vector2 spacing_{0};

 private:
  std::optional<Language> language_;
};

}  // namespace Hux
