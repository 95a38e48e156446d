#pragma once

#include <optional>
#include <string>
#include <vector>

#include "client/core/runtime/Symbols.h"
#include "toolkit/text/BitmapFont.h"

namespace Hux {

// Selects the font for the player's language. The font is loaded when a label first asks for it, and released after the
// language has changed. Font paths are addresses of TrueType fonts, or of templates with a bitmap font.
class LanguageFont {
 public:
  struct Mapping {
    Language language = Language::Unknown;
    std::string fontPath;
    engine::Vector2 lineSpacingOverride{0};  // between characters and between lines; 0, 0: the label's own

    static void describe(auto& type) {
      Fields<&Mapping::language, &Mapping::fontPath, &Mapping::lineSpacingOverride>(type);
    }
  };
  std::vector<Mapping> Fonts;
  std::string defaultFontPath;  // font for languages that are not in `Fonts`
  int defaultFontSize = 16;     // for TrueType fonts

  static void describe(auto& type) {
    Fields<&LanguageFont::Fonts>(type);
    type.field("defaultFontPath", &LanguageFont::defaultFontPath).main();
    Fields<&LanguageFont::defaultFontSize>(type);
  }

 protected:
  // If the font is missing, keeps the previous one, and logs an error that names `owner`.
  void SelectFont(const std::string& owner);
  void LoadFont(const std::string& path, const std::string& owner);
  engine::Material* SelectedMaterial() const;
  int SelectedSize() const { return bitmapFont_ ? bitmapFont_->defaultSize : defaultFontSize; }

  engine::Held<toolkit::TrueTypeFont> trueTypeFont_;  // null if the font is a bitmap font
  engine::Ref<toolkit::BitmapFont> bitmapFont_;       // null if the font is a TrueType font
  engine::Vector2 spacing_{0};
  std::optional<Language> language_;  // language of the selected font
};

}  // namespace Hux
