#pragma once

#include <string>
#include <string_view>
#include <vector>

#include "engine/scene/Component.h"
#include "toolkit/text/TrueTypeFont.h"

namespace toolkit {

// A named font with pictures of its own for some letters, say ":)". It lies on the root of a template. Everything else it
// shows comes from the font inside it.
class BitmapFont : public engine::Component {
 public:
  struct Symbol {
    std::string letters;
    engine::Held<engine::Texture> texture;

    static void describe(auto& type) { Fields<&Symbol::letters, &Symbol::texture>(type); }
  };

  engine::Held<TrueTypeFont> dynamicFont;
  int defaultSize = 16;
  bool isUpperCaseOnly = false;             // texts for it are put into capitals
  bool premultipliedAlpha = false;
  engine::Held<engine::Material> material;  // null: the usual one
  std::vector<Symbol> symbols;

  bool HasSymbols() const { return !symbols.empty(); }
  // The longest that the text begins with; null when there is none.
  const Symbol* FindSymbol(std::string_view text) const;
  float AdvanceOf(const Symbol& symbol) const;  // at the default size

  static void describe(auto& type) {
    type.field("dynamicFont", &BitmapFont::dynamicFont).main();
    Fields<&BitmapFont::defaultSize, &BitmapFont::isUpperCaseOnly, &BitmapFont::premultipliedAlpha,
           &BitmapFont::material, &BitmapFont::symbols>(type);
  }
};

}  // namespace toolkit
