#pragma once

#include <cstdint>
#include <string>
#include <vector>

#include "engine/assets/Asset.h"
#include "engine/core/Object.h"
#include "engine/render/Material.h"
#include "toolkit/text/FontFace.h"

namespace toolkit {

// A font for any language: what its own file lacks comes from the fonts it falls back to. It is made by a file below
// content/fonts/; content/README.md shows one.
class TrueTypeFont : public engine::Asset {
 public:
  struct Files {
    std::string regular, bold;           // bold: none, and the regular one is drawn thicker
    int face = 0;                        // within files that hold several
    std::vector<std::string> fallbacks;  // addresses of fonts; theirs follow

    static void describe(auto& type) {
      type.field("regular", &Files::regular).main();
      Fields<&Files::bold, &Files::face, &Files::fallbacks>(type);
    }
  };
  explicit TrueTypeFont(Files files) : files_(std::move(files)) {}
  static TrueTypeFont* Usual();  // what labels use that name no font

  engine::Held<engine::Material> material;  // what its text is drawn with; null: the usual one

  // The face that draws a letter, the preferred one if it can. Null when none has it, or all files are missing.
  FontFace* FaceFor(char32_t letter, bool isBold, FontFace* preferred = nullptr);
  bool HasFaces();  // false when all its files are missing
  // In ems; 0 for a letter that it does not have.
  float GlyphWidth(char32_t letter, char32_t previous, bool isBold);

 private:
  static constexpr std::uint8_t kUnknown = 255, kNowhere = 254;

  FontFace* Face(bool isBold);  // null when its file is missing
  std::uint8_t PlaceOf(char32_t letter);
  const std::vector<engine::Held<TrueTypeFont>>& Chain();  // the fonts that it falls back to

  Files files_;
  std::vector<engine::Held<TrueTypeFont>> chain_;
  bool isChainKnown_ = false;
  struct {
    FontFace* face = nullptr;
    bool isOpen = false;
  } own_[2];                               // regular and bold
  std::vector<std::uint8_t> places_;       // which font has a letter: 0 is this one, others are in the chain
};

}  // namespace toolkit
