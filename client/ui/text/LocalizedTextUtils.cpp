#include "client/ui/text/LocalizedTextUtils.h"

#include <unicode/brkiter.h>
#include <unicode/uchar.h>
#include <unicode/utext.h>

#include <algorithm>
#include <memory>

#include "client/core/text/Localizer.h"
#include "client/ui/text/EastAsianTextUtils.h"
#include "engine/core/Text.h"
#include "toolkit/text/LabelConfig.h"
#include "toolkit/text/Markup.h"
#include "toolkit/text/TextMeasurer.h"

namespace Hux::UI {
namespace {

using engine::NextCharacter;
using toolkit::Tag;
using toolkit::TextMeasurer;

// Finds the words of a Thai text by a dictionary, because there are no spaces between them.
class ThaiWords {
 public:
  explicit ThaiWords(std::string_view text) {
    UErrorCode error = U_ZERO_ERROR;
    UText* utext = utext_openUTF8(nullptr, text.data(), static_cast<std::int64_t>(text.size()), &error);
    if (!Words() || U_FAILURE(error)) return;
    Words()->setText(utext, error);
    utext_close(utext);  // the iterator has a copy
  }
  // Must be called with ascending positions.
  bool StartsAt(std::size_t position) {
    const auto at = static_cast<std::int32_t>(position);
    while (start_ < at && start_ != icu::BreakIterator::DONE && Words()) start_ = Words()->next();
    return start_ == at;
  }

 private:
  static icu::BreakIterator* Words() {
    static UErrorCode error = U_ZERO_ERROR;
    static icu::BreakIterator* words = icu::BreakIterator::createLineInstance("th", error);
    return words;
  }
  std::int32_t start_ = 0;
};

// Splits a text into blocks, such as words, and fills one line after the other with them. Only blocks that are longer
// than a line are broken.
class LineWrapper {
 public:
  LineWrapper(std::string_view text, bool isRightToLeft, const TextMeasurer& measurer, int maxLines, std::string& out)
      : text_(text),
        isRightToLeft_(isRightToLeft),
        measurer_(measurer),
        maxWidth_(static_cast<float>(measurer.rectWidth)),
        maxLines_(maxLines),
        out_(out) {
    spaceWidth_ = measurer.GlyphWidth(' ') + measurer.FinalSpacing();
    const Language language = Localizer::Current();
    if (language == Language::Japanese) isBlockEnd_ = JapaneseTextUtils::IsBlockEnd;
    if (language == Language::ChineseSimplified || language == Language::ChineseTraditional) {
      isBlockEnd_ = ChineseTextUtils::IsBlockEnd;
    }
  }

  // Returns false if the text did not fit, or a word of a left-to-right text had to be split.
  bool Run() {
    for (std::size_t start = 0, at = 0; at < text_.size();) {
      if (const Tag tag = TagAt(text_, at)) {
        at += tag.length;
        if (at < text_.size()) continue;
      } else {
        const std::size_t characterStart = at;
        const char32_t character = NextCharacter(text_, at);
        blockWidth_ += MeasureNext(character);
        if (lineWidth_ + blockWidth_ <= maxWidth_ && !IsMark(character)) {
          fittingBytes_ = characterStart - start;
          fittingWidth_ = blockWidth_;
        }
        if (at < text_.size() && !EndsBlock(character, at)) continue;
      }
      if (!AddBlock(text_.substr(start, at - start))) return false;
      blockWidth_ = 0;
      fittingBytes_ = 0;
      fittingWidth_ = 0;
      start = at;
    }
    widestLine_ = std::max(widestLine_, lineWidth_);
    return areWordsWhole_;
  }

  float WidestLine() const { return widestLine_; }
  int Lines() const { return lines_; }

 private:
  Tag TagAt(std::string_view text, std::size_t at) const {
    return measurer_.encoding && !isRightToLeft_ ? toolkit::TagAt(text, at) : Tag();
  }

  static bool IsMark(char32_t character) {  // a combining mark belongs to the character before it
    return (U_GET_GC_MASK(static_cast<UChar32>(character)) & U_GC_M_MASK) != 0;
  }

  float MeasureNext(char32_t character) {
    const char32_t previous = std::exchange(previous_, character);
    return character == '\n' ? 0 : measurer_.GlyphWidth(character, previous) + measurer_.FinalSpacing();
  }

  // Scripts without spaces between words. Checked in every language of the game, because players also write to each
  // other in other languages.
  static bool IsThai(char32_t character) { return character >= 0x0E00 && character < 0x0E80; }
  static bool IsEastAsian(char32_t character) {
    return (character >= 0x3000 && character < 0xA000) || character >= 0xFF00;
  }

  bool StartsThaiWord(std::size_t position) {
    if (!thai_) thai_ = std::make_unique<ThaiWords>(text_);
    return thai_->StartsAt(position);
  }

  bool EndsBlock(char32_t character, std::size_t end) {
    if (character == '\n') return true;
    if (isRightToLeft_) return character == ' ';
    if (!isBlockEnd_) {
      if (character == ' ' || character == '-') return true;
      if (IsThai(character)) return StartsThaiWord(end);
      if (!IsEastAsian(character)) return false;
    }
    while (const Tag tag = TagAt(text_, end)) end += tag.length;
    const auto isBlockEnd = isBlockEnd_ ? isBlockEnd_ : JapaneseTextUtils::IsBlockEnd;
    return isBlockEnd(character, end < text_.size() ? NextCharacter(text_, end) : 0);
  }

  // Adds a block to the current line, or to a new line if it does not fit. Like Split, BreakLine and EndLine, returns
  // false if there is no room for another line.
  bool AddBlock(std::string_view block) {
    const float widthWithoutSpace = blockWidth_ - (block.ends_with(' ') ? spaceWidth_ : 0);
    if (lineWidth_ + widthWithoutSpace > maxWidth_) {
      if (widthWithoutSpace > maxWidth_) return Split(block);
      if (!BreakLine()) return false;
    }
    out_ += block;
    lineWidth_ += blockWidth_;
    return !block.ends_with('\n') || EndLine();
  }

  // Splits a block that is longer than a line. In left-to-right text, the block first fills the current line, except
  // for the last character that would fit. In right-to-left text, the block begins on a new line.
  bool Split(std::string_view block) {
    if (isRightToLeft_) fittingBytes_ = 0;
    areWordsWhole_ = isRightToLeft_;
    out_ += block.substr(0, fittingBytes_);
    if (lineWidth_ > 0 || fittingBytes_ > 0) {
      lineWidth_ += fittingWidth_;
      if (!BreakLine()) return false;
    }
    previous_ = 0;
    for (std::size_t at = fittingBytes_; at < block.size();) {
      std::size_t end = at;
      if (const Tag tag = TagAt(block, at)) {
        end += tag.length;
      } else {
        const char32_t character = NextCharacter(block, end);
        const float width = MeasureNext(character);
        if (character != ' ' && lineWidth_ > 0 && lineWidth_ + width > maxWidth_ && !BreakLine()) return false;
        lineWidth_ += width;
      }
      out_ += block.substr(at, end - at);
      at = end;
    }
    return !block.ends_with('\n') || EndLine();
  }

  // Begins a new line. The line break replaces a space at the end of the current line.
  bool BreakLine() {
    if (out_.ends_with(' ')) {
      out_.pop_back();
      lineWidth_ -= spaceWidth_;
    }
    out_ += '\n';
    return EndLine();
  }

  bool EndLine() {
    widestLine_ = std::max(widestLine_, lineWidth_);
    lineWidth_ = 0;
    if (++lines_ <= maxLines_) return true;
    out_.pop_back();
    return false;
  }

  std::string_view text_;
  bool isRightToLeft_;
  const TextMeasurer& measurer_;
  float maxWidth_, spaceWidth_ = 0;
  int maxLines_;
  std::string& out_;
  bool (*isBlockEnd_)(char32_t cur, char32_t next) = nullptr;
  std::unique_ptr<ThaiWords> thai_;

  char32_t previous_ = 0;
  float lineWidth_ = 0, blockWidth_ = 0, widestLine_ = 0;
  std::size_t fittingBytes_ = 0;  // bytes of the block before the last character that fits on the line
  float fittingWidth_ = 0;        // width of the block up to and including that character
  int lines_ = 1;
  bool areWordsWhole_ = true;
};

int FindMaxLines(const TextMeasurer& measurer, bool clampHeight) {
  constexpr int kUnlimited = 1'000'000;
  constexpr float kRoundingError = 0.01f;
  const int limit = measurer.maxLines > 0 ? measurer.maxLines : kUnlimited;
  if (toolkit::labelConfig.ActiveResizeStrategy == toolkit::ResizeStrategy::CUSTOM_SCALE_DOWN && !clampHeight)
    return limit;
  const float linesThatFit = static_cast<float>(measurer.rectHeight) / measurer.FinalLineHeight();
  return static_cast<int>(std::min(static_cast<float>(limit), linesThatFit) + kRoundingError);
}

}  // namespace

bool LocalizedTextUtils::WrapText(std::string_view text, const toolkit::WrapOptions& options,
                                  toolkit::WrappedText& result) {
  return WrapTextLeftToRight(text, {.keepCharCount = false, .clampHeight = options.clampHeight}, result);
}

bool LocalizedTextUtils::WrapTextLeftToRight(std::string_view text, const toolkit::WrapOptions& options,
                                             toolkit::WrappedText& result) {
  return BreakLines(text, /*isRightToLeft=*/false, options.clampHeight, result);
}

bool LocalizedTextUtils::BreakLines(std::string_view text, bool isRightToLeft, bool clampHeight,
                                    toolkit::WrappedText& result) {
  const TextMeasurer& measurer = TextMeasurer::Shared();
  result.text.clear();
  result.widthUsage = result.heightUsage = 0;
  result.fits = false;
  const float lineHeight = measurer.FinalLineHeight();
  if (measurer.rectWidth < 1 || measurer.rectHeight < 1 || lineHeight < 1) return false;
  const int maxLines = FindMaxLines(measurer, clampHeight);
  if (maxLines == 0) return false;
  if (text.empty()) {
    result.fits = true;
    return true;
  }

  measurer.Prepare(text);
  LineWrapper wrapper(text, isRightToLeft, measurer, maxLines, result.text);
  result.fits = wrapper.Run();
  if (isRightToLeft) return result.fits;
  result.widthUsage = wrapper.WidestLine() / static_cast<float>(measurer.rectWidth);
  result.heightUsage = lineHeight * static_cast<float>(wrapper.Lines()) / static_cast<float>(measurer.rectHeight);
  if (toolkit::labelConfig.ActiveResizeStrategy == toolkit::ResizeStrategy::CUSTOM_SCALE_DOWN &&
      result.heightUsage > 1) {
    result.fits = false;
  }
  return result.fits;
}

float LocalizedTextUtils::GetStringWidth(std::string_view textBuffer, std::size_t fromIndex, std::size_t len) {
  const TextMeasurer& measurer = TextMeasurer::Shared();
  const std::string text = toolkit::StripTags(textBuffer.substr(std::min(fromIndex, textBuffer.size()), len));
  float width = 0;
  char32_t previous = 0;
  for (std::size_t at = 0; at < text.size();) {
    const char32_t character = NextCharacter(text, at);
    width += measurer.GlyphWidth(character, std::exchange(previous, character)) + measurer.FinalSpacing();
  }
  return width;
}

}  // namespace Hux::UI
