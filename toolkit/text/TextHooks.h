#pragma once

#include <string>
#include <string_view>

namespace toolkit {

class Label;

struct WrapOptions {
  bool keepCharCount = true;
  bool wrapLineColors = false;
  bool clampHeight = false;
  bool useEllipsis = false;
};

struct WrappedText {
  std::string text;      // with a line feed at the end of each line but the last
  float widthUsage = 0;  // used fraction of the available width; above 1, the text does not fit
  float heightUsage = 0;
  bool fits = true;
  bool isVisual = false;  // the characters are in visual order, as returned by ToVisual in VisualText.h
};

// Lets the game process the texts of labels. Each function is optional: without them, a label shows its text as it is,
// and breaks it only at line feeds.
struct TextHooks {
  // Returns the text for an identifier, which begins with "ID_".
  std::string (*localize)(std::string_view id) = nullptr;
  // Whether the language is written from right to left.
  bool (*isRightToLeft)() = nullptr;
  // Breaks a text into lines. TextMeasurer::Shared() has the settings of the label that will show it. `result` has the
  // default values above, but still holds the last text, so that its memory can be reused.
  void (*wrap)(std::string_view text, const WrapOptions& options, WrappedText& result) = nullptr;
  // Breaks the text of a label into lines if it runs from right to left. label.rightToLeftCache can hold data that
  // stays valid until the text changes.
  void (*wrapRightToLeft)(Label& label, WrappedText& result) = nullptr;
  // Applies the style of that name to a label. False if there is no such style.
  bool (*applyStyle)(Label& label, const std::string& styleName) = nullptr;
  // Returns the size of a pixel in the texture of glyphs, in units.
  float (*pixelSize)() = nullptr;
};
inline TextHooks textHooks;

}  // namespace toolkit
