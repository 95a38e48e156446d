#pragma once

#include <cstdint>
#include <string>
#include <utility>
#include <vector>

#include "engine/assets/Asset.h"
#include "engine/core/Object.h"
#include "engine/render/Material.h"
#include "toolkit/text/FontFace.h"

namespace toolkit {

// A font for any language: characters that its own file lacks come from its fallback fonts. It is defined by a file
// below content/fonts/; content/README.md has an example.
class TrueTypeFont : public engine::Asset {
 public:
  struct Files {
    std::string regular, bold;           // without a bold one, the regular one is drawn thicker
    int face = 0;                        // index, for files that contain several faces
    std::vector<std::string> fallbacks;  // addresses of fonts; their own fallbacks are tried next

    static void describe(auto& type) {
      type.field("regular", &Files::regular).main();
      Fields<&Files::bold, &Files::face, &Files::fallbacks>(type);
    }
  };
  explicit TrueTypeFont(Files files) : files_(std::move(files)) {}
  static TrueTypeFont* Default();  // the default font of labels

  engine::Held<engine::Material> material;  // for drawing its text; null: the default one

  // Returns a face that has the character, the preferred one if possible. Null if none has it, or all files are
  // missing.
  FontFace* FaceFor(char32_t character, bool isBold, FontFace* preferred = nullptr);
  bool HasFaces();  // false if its files and those of all fallbacks are missing
  // Returns the width in ems; 0 if no font has the character.
  float GlyphWidth(char32_t character, char32_t previous, bool isBold);

 private:
  static constexpr std::uint8_t kUnknown = 255, kNoFont = 254;

  FontFace* Face(bool isBold);  // null if its file is missing
  std::uint8_t FontIndexOf(char32_t character);
  const std::vector<engine::Held<TrueTypeFont>>& Fallbacks();

  Files files_;
  std::vector<engine::Held<TrueTypeFont>> fallbacks_;
  bool areFallbacksKnown_ = false;
  struct {
    FontFace* face = nullptr;
    bool isOpen = false;
  } faces_[2];                             // regular and bold
  std::vector<std::uint8_t> fontIndices_;  // by character: 0 if this font has it, n if the nth fallback does
};

}  // namespace toolkit
