#pragma once

#include <string>
#include <string_view>
#include <vector>

#include "engine/scene/Component.h"
#include "toolkit/text/TrueTypeFont.h"

namespace toolkit {

// A font with its own pictures for some sequences of characters, such as ":)". It takes all other characters from
// `dynamicFont`. This component is on the root of a template.
class BitmapFont : public engine::Component {
 public:
  struct Symbol {
    std::string letters;
    engine::Held<engine::Texture> texture;

    static void describe(auto& type) { Fields<&Symbol::letters, &Symbol::texture>(type); }
  };

  engine::Held<TrueTypeFont> dynamicFont;
  int defaultSize = 16;
  bool isUpperCaseOnly = false;  // translated texts are converted to capitals
  bool premultipliedAlpha = false;
  engine::Held<engine::Material> material;  // null: the default one
  std::vector<Symbol> symbols;

  bool HasSymbols() const { return !symbols.empty(); }
  // Returns the longest symbol with which the text begins; null if there is none.
  const Symbol* FindSymbol(std::string_view text) const;
  float AdvanceOf(const Symbol& symbol) const;  // at the default size

  static void describe(auto& type) {
    type.field("dynamicFont", &BitmapFont::dynamicFont).main();
    Fields<&BitmapFont::defaultSize, &BitmapFont::isUpperCaseOnly, &BitmapFont::premultipliedAlpha,
           &BitmapFont::material, &BitmapFont::symbols>(type);
  }
};

}  // namespace toolkit
