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
  std::string text;        // with a line feed at the end of each line but the last
  float widthUsage = 0;    // how much of the room it takes; 1 is all of it
  float heightUsage = 0;
  bool fits = true;
  bool isVisual = false;   // its letters stand as ToVisual of VisualText.h puts them
};

// What the game does to the texts of labels. Each may be left out: then a label shows its text as it is, and breaks it at
// line feeds only.
struct TextHooks {
  // The text for an identifier, which is one that begins with "ID_".
  std::string (*localize)(std::string_view id) = nullptr;
  // Whether the language is written from right to left.
  bool (*isRightToLeft)() = nullptr;
  // Breaks a text into lines. TextPrinter::Shared() holds the settings of the label that is to show it. `result` comes with
  // the values above, but its text has still the memory of the last one.
  void (*wrap)(std::string_view text, const WrapOptions& options, WrappedText& result) = nullptr;
  // The same for text from right to left. What is worth keeping until the text changes fits into label.rightToLeftCache.
  void (*wrapRightToLeft)(Label& label, WrappedText& result) = nullptr;
  // Gives a label what belongs to the style of that name. False when there is none.
  bool (*applyStyle)(Label& label, const std::string& styleName) = nullptr;
  // Units for each pixel of the glyphs' texture.
  float (*pixelSize)() = nullptr;
};
inline TextHooks textHooks;

}  // namespace toolkit
