// Turns a text into a TextLayout, in four steps: tags; directions; faces and scripts; glyphs.

#include <hb.h>
#include <unicode/ubidi.h>
#include <unicode/uchar.h>
#include <unicode/utf16.h>

#include <algorithm>
#include <array>
#include <span>

#include "engine/core/Find.h"
#include "engine/core/NeverDestroyed.h"
#include "engine/core/Text.h"
#include "toolkit/text/BitmapFont.h"
#include "toolkit/text/Markup.h"
#include "toolkit/text/TextLayout.h"
#include "toolkit/text/TrueTypeFont.h"

namespace toolkit {
namespace {

constexpr float kBaseline = -0.37f;  // from the middle of a line, in ems, so that capitals are centered
constexpr float kSmallScale = 0.7f;  // font scale of superscript and subscript
constexpr float kRaised = 0.36f, kLowered = -0.16f;
constexpr float kBoxWidth = 0.6f;  // in ems; boxes stand for characters if there is no font
// Boxes and symbols both lack a face. This index tells a box from a symbol, whose index is its
// position among the layout's symbols.
constexpr std::uint32_t kBox = UINT32_MAX;
constexpr char32_t kSymbolCharacter = 0xFFFC;  // placeholder for a symbol: OBJECT REPLACEMENT CHARACTER
// The maximum number of marks on a character. Shaping time grows with the square of their number, and players can enter
// any text.
constexpr int kMaxMarks = 16;

bool IsRightToLeft(char32_t character) {  // a quick test, which also accepts a few neighboring characters
  return (character >= 0x590 && character <= 0x8FF) || (character >= 0xFB1D && character <= 0xFEFC) ||
         (character >= 0x10800 && character <= 0x10FFF) || (character >= 0x1E800 && character <= 0x1EFFF);
}

// Returns the direction of the first character with a strong direction; left to right if there is none.
UBiDiLevel BaseDirection(std::span<const char32_t> characters) {
  // The results 0 and 1 are paragraph levels for ICU, and also equal UBIDI_LTR and UBIDI_RTL,
  // which LayOutLine relies on.
  for (const char32_t character : characters) {
    const UCharDirection direction = u_charDirection(static_cast<UChar32>(character));
    if (direction == U_LEFT_TO_RIGHT) return 0;
    if (direction == U_RIGHT_TO_LEFT || direction == U_RIGHT_TO_LEFT_ARABIC) return 1;
  }
  return 0;
}

// Whether the character belongs to the one before it, and should be drawn by the same face if possible.
bool BelongsToPrevious(char32_t character) {
  // Spaces count too, so that a sentence in a fallback font is not split at each of them. Other
  // characters below 0x300 skip the lookup of their category.
  if (character < 0x300) return character == ' ' || character == 0xA0;
  return (U_GET_GC_MASK(character) & (U_GC_M_MASK | U_GC_CF_MASK)) != 0;
}

hb_script_t ScriptOf(char32_t character) {
  // This range needs no lookup: 0xE9 counts as Latin, while digits and ASCII punctuation are
  // common and can join a piece of another script.
  if (character < 0x2E0)
    return character >= 0xC0 || engine::IsAsciiLetter(character) ? HB_SCRIPT_LATIN : HB_SCRIPT_COMMON;
  const hb_script_t script = hb_unicode_script(hb_unicode_funcs_get_default(), character);
  const bool isKana = script == HB_SCRIPT_HIRAGANA || script == HB_SCRIPT_KATAKANA;
  return isKana ? HB_SCRIPT_HAN : script;  // treated as one script, because Japanese mixes kana with Han characters
}

bool IsSpecific(hb_script_t script) { return script != HB_SCRIPT_COMMON && script != HB_SCRIPT_INHERITED; }

}  // namespace

// Lays out texts. Reuses its memory, so that a label whose number changes allocates nothing.
class TypeSetter {
 public:
  void LayOut(std::string_view text, const TextMeasurer& settings, bool isVisual, TextLayout& layout);

 private:
  using Style = TextLayout::Style;

  // The end is exclusive. A piece has one face and at most one specific script. Without a face it
  // is a single character: a symbol, or a character that no font has.
  struct Piece {  // characters that are shaped together
    std::size_t start, end;
    FontFace* face;
    hb_script_t script;
    bool isRightToLeft;
  };

  void Read(std::string_view text);
  void Add(char32_t character, const BitmapFont::Symbol* symbol = nullptr);
  void ApplyTag(const Tag& tag);
  const Style& StyleOf(std::size_t character) const { return layout_->styles_[styleIndices_[character]]; }
  void LayOutLine(std::size_t start, std::size_t end);
  void LayOutByDirection(std::size_t start, std::size_t end);
  void LayOutRun(std::size_t start, std::size_t end, bool isRightToLeft);
  void LayOutPiece(const Piece& piece, std::size_t runStart);
  void AddSymbolOrBox(std::size_t character);
  void AddGlyph(TextLayout::Glyph glyph, Vector2 offset);

  const TextMeasurer* settings_ = nullptr;
  TextLayout* layout_ = nullptr;
  TrueTypeFont* font_ = nullptr;
  bool isVisual_ = false;

  std::vector<char32_t> characters_;
  std::vector<std::uint16_t> styleIndices_;                                 // of each character
  std::vector<std::pair<std::size_t, const BitmapFont::Symbol*>> symbols_;  // index of the character, and its symbol
  std::vector<Color> colors_;                                               // colors of open tags, the innermost last
  std::vector<Piece> pieces_;
  std::u16string units_;
  std::vector<std::size_t> characterIndices_;  // index of the character for each UTF-16 unit
  float pen_ = 0;                              // x of the next glyph in the line

  hb_buffer_t* buffer_ = hb_buffer_create();
  UBiDi* directions_ = nullptr;
};

// The setter is shared and holds pointers to the settings and the layout while it works, so calls
// must not overlap on several threads.
void TextLayout::LayOut(std::string_view text, const TextMeasurer& settings, bool isVisual) {
  static engine::NeverDestroyed<TypeSetter> setter;
  setter->LayOut(text, settings, isVisual, *this);
}

void TypeSetter::LayOut(std::string_view text, const TextMeasurer& settings, bool isVisual, TextLayout& layout) {
  settings_ = &settings;
  layout_ = &layout;
  font_ = settings.font.Get();
  isVisual_ = isVisual;
  layout.glyphs_.clear();
  layout.lines_.clear();
  layout.symbols_.clear();
  layout.fontSize_ = static_cast<float>(settings.fontSize);
  layout.lineHeight_ = settings.FinalLineHeight();
  layout.size_ = Vector2(0);
  Read(text);
  // In these cases the layout keeps no lines and a size of zero. The later steps use the font
  // without another check.
  if (characters_.empty() || !font_) return;

  // The comparison includes the size, so that a line break at the end opens an empty last line.
  // For "A\n", the lines are 0 to 1 and 2 to 2, which gives the height of two lines.
  for (std::size_t start = 0; start <= characters_.size();) {
    const auto end = static_cast<std::size_t>(std::find(characters_.begin() + start, characters_.end(), U'\n') -
                                              characters_.begin());
    LayOutLine(start, end);
    start = end + 1;
  }
  layout.size_.y = layout.lineHeight_ * static_cast<float>(layout.lines_.size());
}

// ---- Tags

void TypeSetter::Read(std::string_view text) {
  characters_.clear();
  styleIndices_.clear();
  symbols_.clear();
  colors_.clear();
  Style baseStyle;
  baseStyle.isBold = IsBold(settings_->fontStyle);
  baseStyle.isItalic = IsItalic(settings_->fontStyle);
  // There must be a style before the first character or tag, because Add refers to the last style
  // and ApplyTag copies it.
  layout_->styles_.assign(1, baseStyle);
  const BitmapFont* symbols =
      settings_->symbols && settings_->symbols->HasSymbols() ? settings_->symbols.Get() : nullptr;
  int marks = 0;
  for (std::size_t at = 0; at < text.size();) {
    // Tags are tried before symbols, so a symbol whose letters also form a tag is not found while
    // encoding is on. A bracket that begins no tag goes on as ordinary text.
    if (text[at] == '[' && settings_->encoding) {
      if (const Tag tag = TagAt(text, at)) {
        ApplyTag(tag);
        at += tag.length;
        continue;
      }
    }
    if (const auto* symbol = symbols ? symbols->FindSymbol(text.substr(at)) : nullptr) {
      Add(kSymbolCharacter, symbol);
      at += symbol->letters.size();
      continue;
    }
    char32_t character = engine::NextCharacter(text, at);
    if (character == '\t') character = ' ';
    // Tags do not reset the count, so it continues over a tag between two marks. Of 20 marks after
    // a letter, the first 16 are kept.
    marks = character >= 0x300 && BelongsToPrevious(character) ? marks + 1 : 0;
    // Other control characters are dropped, so "\r\n" gives a single line break.
    if ((character >= ' ' || character == '\n') && marks <= kMaxMarks) Add(character);
  }
}

void TypeSetter::Add(char32_t character, const BitmapFont::Symbol* symbol) {
  if (symbol) symbols_.emplace_back(characters_.size(), symbol);
  characters_.push_back(character);
  styleIndices_.push_back(static_cast<std::uint16_t>(layout_->styles_.size() - 1));
}

void TypeSetter::ApplyTag(const Tag& tag) {
  Style style = layout_->styles_.back();
  // Colors are nested, so ending the inner one brings back the outer one. The other styles are
  // plain flags: one end tag switches bold off, however often it was switched on, and even if the
  // font style of the settings is bold.
  const auto endColor = [&] {
    if (!colors_.empty()) colors_.pop_back();
    style.color = colors_.empty() ? Color() : colors_.back();
  };
  switch (tag.kind) {
    case TagKind::Color:
      colors_.push_back(tag.color);
      style.color = tag.color;
      break;
    case TagKind::ColorEnd: endColor(); break;
    case TagKind::Bold: style.isBold = true; break;
    case TagKind::BoldEnd: style.isBold = false; break;
    case TagKind::Italic: style.isItalic = true; break;
    case TagKind::ItalicEnd: style.isItalic = false; break;
    case TagKind::Underline: style.isUnderlined = true; break;
    case TagKind::UnderlineEnd: style.isUnderlined = false; break;
    case TagKind::Strikethrough: style.isStruck = true; break;
    case TagKind::StrikethroughEnd: style.isStruck = false; break;
    case TagKind::IgnoreColor: style.ignoresTint = true; break;
    case TagKind::IgnoreColorEnd: style.ignoresTint = false; break;
    case TagKind::Superscript: style.script = 1; break;
    case TagKind::Subscript: style.script = -1; break;
    case TagKind::SuperscriptEnd:
    case TagKind::SubscriptEnd: style.script = 0; break;
    case TagKind::Link:
    case TagKind::None: return;
  }
  std::vector<Style>& styles = layout_->styles_;
  // Indices never decrease, so the last character tells whether the newest style is in use. In
  // "a[b][i]c", the first tag adds style 1 and the second changes it, because no character has
  // used it yet. The number of styles stops at 65536, since an index has 16 bits.
  const bool isUsed = !styleIndices_.empty() && styleIndices_.back() == styles.size() - 1;
  if (isUsed && styles.size() <= UINT16_MAX) {
    styles.push_back(style);
  } else {
    styles.back() = style;
  }
}

// ---- Directions

void TypeSetter::LayOutLine(std::size_t start, std::size_t end) {
  pen_ = 0;
  const auto line = characters_.begin();
  const bool hasRightToLeft = std::any_of(line + start, line + end, IsRightToLeft);
  // Text in visual order already has its characters in the order of drawing, so reordering would
  // scramble it.
  if (hasRightToLeft && !isVisual_) {
    LayOutByDirection(start, end);
  } else {
    LayOutRun(start, end, /*isRightToLeft=*/false);
  }
  // Spacing follows each drawn character, also the last, where it must not count. On an empty
  // line, a positive spacing would make the width negative without the limit.
  const float width = std::max(0.0f, pen_ - settings_->FinalSpacing());
  // A line without such characters is marked as left to right even if the text as a whole runs the
  // other way.
  const bool isRightToLeft = hasRightToLeft && (isVisual_ || BaseDirection(characters_) == UBIDI_RTL);
  // The line stores where its glyphs end; they begin where those of the line before end.
  layout_->lines_.push_back({layout_->glyphs_.size(), width, isRightToLeft});
  layout_->size_.x = std::max(layout_->size_.x, width);
}

void TypeSetter::LayOutByDirection(std::size_t start, std::size_t end) {
  units_.clear();
  characterIndices_.clear();
  for (std::size_t i = start; i < end; ++i) {
    const char32_t character = characters_[i];
    if (character > 0xFFFF) units_ += static_cast<char16_t>(U16_LEAD(character));
    units_ += static_cast<char16_t>(character > 0xFFFF ? U16_TRAIL(character) : character);
    // Both units of a surrogate pair refer to the same character. For A, U+1F600 and B from index
    // 0, the indices are 0, 1, 1, 2.
    characterIndices_.resize(units_.size(), i);
  }
  // One more entry lets a run that reaches the last unit find its end, which is read at first +
  // length.
  characterIndices_.push_back(end);
  if (!directions_) directions_ = ubidi_open();
  UErrorCode error = U_ZERO_ERROR;
  // The whole text determines the base direction, because a line may begin with a foreign word.
  ubidi_setPara(directions_, units_.data(), static_cast<std::int32_t>(units_.size()), BaseDirection(characters_),
                nullptr, &error);
  const std::int32_t runs = ubidi_countRuns(directions_, &error);
  // If ICU fails, the line still appears, in its stored order.
  if (U_FAILURE(error)) return LayOutRun(start, end, /*isRightToLeft=*/false);
  // Visual runs are numbered from left to right, so the pen simply moves on from one to the next.
  for (std::int32_t run = 0; run < runs; ++run) {
    std::int32_t first = 0, length = 0;
    const UBiDiDirection direction = ubidi_getVisualRun(directions_, run, &first, &length);
    LayOutRun(characterIndices_[first], characterIndices_[first + length], direction == UBIDI_RTL);
  }
}

// ---- Faces and scripts

void TypeSetter::LayOutRun(std::size_t start, std::size_t end, bool isRightToLeft) {
  pieces_.clear();
  FontFace* lastFace = nullptr;
  for (std::size_t i = start; i < end; ++i) {
    const char32_t character = characters_[i];
    const Style& style = StyleOf(i);
    // Just a change of boldness or of superscript and subscript splits a piece. Letters on both
    // sides of a change of color stay together, so they can still join and be kerned.
    const bool isNewStyle = i > start && styleIndices_[i] != styleIndices_[i - 1] &&
                            (style.isBold != StyleOf(i - 1).isBold || style.script != StyleOf(i - 1).script);
    if (isNewStyle) lastFace = nullptr;
    FontFace* face = character == kSymbolCharacter
                         ? nullptr
                         : font_->FaceFor(character, style.isBold, BelongsToPrevious(character) ? lastFace : nullptr);
    // In visual order each character counts as common, so pieces are not split by script.
    const hb_script_t script = isVisual_ ? HB_SCRIPT_COMMON : ScriptOf(character);
    if (face && face == lastFace && !pieces_.empty()) {
      Piece& piece = pieces_.back();
      // Common characters join either side, and a piece takes the first specific script it meets.
      // With one face, "(Use 5" becomes a single Latin piece, although it begins as common; a
      // Cyrillic letter after it starts a new one.
      if (!IsSpecific(script) || !IsSpecific(piece.script) || script == piece.script) {
        if (IsSpecific(script)) piece.script = script;
        piece.end = i + 1;
        continue;
      }
    }
    pieces_.push_back({i, i + 1, face, script, isRightToLeft});
    lastFace = face;
  }
  // Pieces were collected in reading order, but the pen moves from left to right, so the last
  // piece comes first. Within a piece, the shaper reverses the glyphs.
  if (isRightToLeft) std::ranges::reverse(pieces_);
  for (const Piece& piece : pieces_) LayOutPiece(piece, start);
}

// ---- Glyphs

void TypeSetter::LayOutPiece(const Piece& piece, std::size_t runStart) {
  if (!piece.face) return AddSymbolOrBox(piece.start);
  // Clearing also resets the direction and the script, so both are set again for each piece.
  hb_buffer_clear_contents(buffer_);
  hb_buffer_set_direction(buffer_, piece.isRightToLeft ? HB_DIRECTION_RTL : HB_DIRECTION_LTR);
  hb_buffer_set_script(buffer_, piece.script);
  // The shaper also gets the characters around the piece, because they determine how characters join.
  const std::size_t from = isVisual_ ? piece.start : runStart;
  hb_buffer_add_utf32(buffer_, reinterpret_cast<const std::uint32_t*>(&characters_[from]),
                      static_cast<int>(characters_.size() - from), static_cast<unsigned>(piece.start - from),
                      static_cast<int>(piece.end - piece.start));
  static constexpr std::array<hb_feature_t, 2> kNoLigatures{hb_feature_t{HB_TAG('l', 'i', 'g', 'a'), 0, 0, UINT32_MAX},
                                                            hb_feature_t{HB_TAG('c', 'l', 'i', 'g'), 0, 0, UINT32_MAX}};
  const float spacing = settings_->FinalSpacing();
  // With spacing, ligatures are switched off, because "fi" as one glyph would leave no gap between
  // its letters. Otherwise no features are passed, and the font's defaults apply.
  hb_shape(piece.face->Shaper(), buffer_, kNoLigatures.data(), spacing != 0 ? kNoLigatures.size() : 0);

  unsigned count = 0;
  const hb_glyph_info_t* infos = hb_buffer_get_glyph_infos(buffer_, &count);
  const hb_glyph_position_t* positions = hb_buffer_get_glyph_positions(buffer_, &count);
  for (unsigned i = 0; i < count; ++i) {
    // Clusters count from the start of the array that the shaper got, not from the piece. If the
    // run starts at 10 and the piece at 14, the first character has cluster 4, and 10 + 4 leads
    // back to its style.
    const std::size_t character = from + infos[i].cluster;
    const FontFace& face = *piece.face;
    AddGlyph({.face = piece.face,
              .index = infos[i].codepoint,
              .style = styleIndices_[character],
              .advance = face.ToEms(positions[i].x_advance)},
             {face.ToEms(positions[i].x_offset), face.ToEms(positions[i].y_offset)});
    // A letter and its marks can be several glyphs of one cluster, and get spacing once. For
    // clusters 0, 0, 1, it follows the second and the third glyph.
    const bool isLastOfCharacter = i + 1 == count || infos[i + 1].cluster != infos[i].cluster;
    if (isLastOfCharacter) pen_ += spacing;
  }
}

// Adds a symbol, or a box if there is no font at all. A character that no font has is left out.
void TypeSetter::AddSymbolOrBox(std::size_t character) {
  if (const auto* symbol = engine::Find(symbols_, character, &decltype(symbols_)::value_type::first)) {
    // Dividing by the default size turns the advance into ems, as AddGlyph expects: 24 at a
    // default size of 20 gives 1.2.
    const float width =
        settings_->symbols->AdvanceOf(*symbol->second) / static_cast<float>(settings_->symbols->defaultSize);
    const auto index = static_cast<std::uint32_t>(layout_->symbols_.size());
    layout_->symbols_.emplace_back(symbol->second->texture);
    AddGlyph({.index = index, .style = styleIndices_[character], .advance = width}, {0, -0.13f});
  } else if (!font_->HasFaces()) {
    AddGlyph({.index = kBox, .style = styleIndices_[character], .advance = kBoxWidth}, {0, 0});
  } else {
    // Returning here also skips the spacing, so the omitted character leaves no gap.
    return;
  }
  pen_ += settings_->FinalSpacing();
}

// Adds a glyph at the end of the line. Its `advance` and `offset` are in ems.
void TypeSetter::AddGlyph(TextLayout::Glyph glyph, Vector2 offset) {
  const Style& style = layout_->styles_[glyph.style];
  float baselineShift = 0;
  if (style.script > 0) baselineShift = kRaised;
  if (style.script < 0) baselineShift = kLowered;
  // Offset and advance scale with the reduced size, but the baseline shift with the full one. At
  // font size 20, a superscript with an advance of 0.5 gets size 14 and y -0.2, and moves the pen
  // by 7.
  glyph.size = layout_->fontSize_ * (style.script == 0 ? 1 : kSmallScale);
  glyph.position = Vector2(pen_, (kBaseline + baselineShift) * layout_->fontSize_) + offset * glyph.size;
  glyph.advance *= glyph.size;
  pen_ += glyph.advance;
  layout_->glyphs_.push_back(glyph);
}

}  // namespace toolkit
