#include "standins/backend/routes/Wording.h"

#include <unicode/normalizer2.h>
#include <unicode/uchar.h>
#include <unicode/unistr.h>
#include <unicode/uscript.h>
#include <unicode/uspoof.h>

#include <algorithm>
#include <array>
#include <stdexcept>

#include "engine/core/CsvReader.h"
#include "engine/core/Text.h"
#include "standins/backend/routes/Refreshed.h"
#include "toolkit/text/Markup.h"

namespace standins {
namespace {

// The word joiner. It is invisible, and nobody types it. Inserted between letters, it keeps clients from reading them
// as a tag, a placeholder or the id of a text.
constexpr char32_t kJoiner = 0x2060;
constexpr std::string_view kJoinerText = "\u2060";

// Includes letters that could reverse the direction of the text after them.
bool IsControl(char32_t letter) {
  return letter < ' ' || (letter >= 0x7F && letter < 0xA0) || (letter >= 0x202A && letter <= 0x202E) ||
         (letter >= 0x2066 && letter <= 0x2069);
}

bool IsBlank(char32_t letter) { return u_isUWhiteSpace(static_cast<UChar32>(letter)); }

// Whether a letter is drawn as an empty space. Besides blanks, these are the empty braille pattern and the fillers of
// the Korean alphabet.
bool LooksBlank(char32_t letter) {
  constexpr std::u32string_view kFillers = U"\u115F\u1160\u2800\u3164\uFFA0";
  return IsBlank(letter) || kFillers.find(letter) != kFillers.npos;
}

// Whether a letter has no shape of its own.
bool IsHidden(char32_t letter) {
  constexpr char32_t kEmptyBraille = 0x2800;
  return letter == kEmptyBraille ||
         u_hasBinaryProperty(static_cast<UChar32>(letter), UCHAR_DEFAULT_IGNORABLE_CODE_POINT);
}

// Whether a letter only affects its neighbors: it joins or separates them, sets their direction, or selects the form of
// an emoji. Many languages need these letters, and keyboards insert them automatically.
bool ShapesOthers(char32_t letter) {
  return (letter >= 0x200C && letter <= 0x200F) || letter == 0x061C || (letter >= 0xFE00 && letter <= 0xFE0F) ||
         (letter >= 0xE0020 && letter <= 0xE007F);
}

// Whether a letter is drawn above, below or around the one before it.
bool IsMark(char32_t letter) {
  const auto kind = u_charType(static_cast<UChar32>(letter));
  return kind == U_NON_SPACING_MARK || kind == U_ENCLOSING_MARK;
}

bool IsSeen(char32_t letter) { return !IsControl(letter) && !IsBlank(letter) && !IsHidden(letter) && !IsMark(letter); }

template <class Condition>
bool HasAny(std::string_view text, const Condition& isWanted) {
  for (std::size_t at = 0; at < text.size();) {
    if (isWanted(engine::TakeLetter(text, at))) return true;
  }
  return false;
}

// The ids of all texts that clients know.
class TextIds : public Service {
 public:
  void Load(Call& call) override {
    if (!ids_.empty()) return;  // they never change
    for (const std::string& file : call.package.List()) {
      if (file.starts_with("text/Languages/common/")) Add(engine::AsText(call.package.Read(file)));
    }
    for (const auto& [name, text] : call.Get<DataFiles>().Of("pyxlocalization")) Add(text);
  }
  // Some ids have a separate text for each side.
  bool Has(const std::string& id) const {
    return ids_.contains(id) || ids_.contains(id + "_TEHLANI") || ids_.contains(id + "_KOVANT");
  }

 private:
  void Add(std::string_view table) {
    engine::CsvReader rows(table);
    for (std::vector<std::string> row; rows.Next(row);) ids_.insert(row[0]);
  }
  std::set<std::string> ids_;
};

// Whether a name has only tags that clients end together with the name: bold, italic, strikethrough and one color.
bool HasOnlyHarmlessTags(std::string_view name) {
  bool hasColor = false;
  for (std::size_t at = 0; at < name.size(); ++at) {
    const toolkit::Tag tag = toolkit::TagAt(name, at);
    if (!tag) continue;
    using enum toolkit::TagKind;
    constexpr std::size_t kColorLength = 8;  // [RRGGBB]
    const bool isFirstColor = tag.kind == Color && tag.length == kColorLength && !hasColor;
    if (isFirstColor) hasColor = true;
    if (!isFirstColor && tag.kind != Bold && tag.kind != Italic && tag.kind != Strikethrough) return false;
    at += tag.length - 1;
  }
  return true;
}

// No language uses more marks on one letter. More of them would cover the lines above and below.
constexpr int kMaxMarks = 3;

// Returns how many marks in a row there are after this letter, if there were `marks` before it.
int CountMarks(char32_t letter, int marks) {
  if (IsMark(letter)) return marks + 1;
  return IsHidden(letter) ? marks : 0;
}

bool HasTooManyMarks(std::string_view text) {
  int marks = 0;
  for (std::size_t at = 0; at < text.size();) {
    marks = CountMarks(engine::TakeLetter(text, at), marks);
    if (marks > kMaxMarks) return true;
  }
  return false;
}

bool HasStrayBlanks(std::string_view text) {
  bool isAfterBlank = true;
  for (std::size_t at = 0; at < text.size();) {
    const bool isBlank = IsBlank(engine::TakeLetter(text, at));
    if (isBlank && isAfterBlank) return true;
    isAfterBlank = isBlank;
  }
  return isAfterBlank;
}

// Whether this is a Latin letter for phonetic spelling or for copies of old texts. Many of these look like a normal
// one.
bool IsPhonetic(char32_t letter) {
  return (letter >= 0x0250 && letter <= 0x02AF) || (letter >= 0x1D00 && letter <= 0x1DBF) ||
         (letter >= 0xA720 && letter <= 0xA7FF) || (letter >= 0xAB30 && letter <= 0xAB6F);
}

// Returns the letter that people mistake this one for, or the letter itself. Normal letters are only mistaken for those
// of another alphabet. A capital I looks like a small l, but a capital L does not.
icu::UnicodeString LookalikeOf(char32_t letter) {
  static const USpoofChecker* const checker = [] {
    UErrorCode fault = U_ZERO_ERROR;
    const USpoofChecker* newChecker = uspoof_open(&fault);
    if (U_FAILURE(fault)) throw std::runtime_error(u_errorName(fault));
    return newChecker;
  }();
  constexpr char32_t kLastOfAscii = 0x7F;
  constexpr char32_t kLargeL = 0xE000;  // stands for a capital L, which ToLower would turn into a small one
  constexpr std::u32string_view kLikeSmallL = U"I1|\u01C0\u04CF";  // a click and a palochka look like it, too
  if (kLikeSmallL.find(letter) != kLikeSmallL.npos) return u'l';
  if (letter == 'L') return static_cast<UChar32>(kLargeL);
  const icu::UnicodeString itself(static_cast<UChar32>(letter));
  if (letter <= kLastOfAscii) return itself;
  UErrorCode fault = U_ZERO_ERROR;
  icu::UnicodeString other;
  uspoof_getSkeletonUnicodeString(checker, 0, itself, other, &fault);
  const bool isPlain = other.length() == 1 && other.charAt(0) <= kLastOfAscii;
  const bool isOther = (isPlain && IsPhonetic(letter)) ||
                       (!other.isEmpty() && uscript_getScript(other.char32At(0), &fault) !=
                                                uscript_getScript(static_cast<UChar32>(letter), &fault));
  return U_SUCCESS(fault) && isOther ? other : itself;
}

std::string ReadingOf(std::string_view name) {
  icu::UnicodeString visibleText;
  for (std::size_t at = 0; at < name.size();) {
    const char32_t letter = engine::TakeLetter(name, at);
    constexpr char32_t kDotAbove = 0x0307;  // takes the place of the dot that i and j have anyway
    const bool isSecondDot = letter == kDotAbove && (visibleText.endsWith(u'i') || visibleText.endsWith(u'j'));
    if (!IsHidden(letter) && !isSecondDot) visibleText += LookalikeOf(letter);
  }
  UErrorCode fault = U_ZERO_ERROR;
  const icu::Normalizer2* normalizer = icu::Normalizer2::getNFKCInstance(fault);
  if (U_SUCCESS(fault)) visibleText = normalizer->normalize(visibleText, fault);
  std::string letters, reading;
  visibleText.toUTF8String(letters);
  for (const char letter : engine::ToLower(letters)) {
    if (letter != ' ' || !reading.ends_with(' ')) reading += letter;
  }
  return std::string(engine::Trim(reading));
}

// Returns two keys for comparing names: by spelling, whatever the case, and by look. "Ian" and "lan" look alike, "lan"
// and "Lan" are spelled alike, but nobody mistakes Ian for Lan.
std::array<std::string, 2> ComparisonKeysOf(std::string_view name) {
  const std::string plain = toolkit::StripTags(name);
  return {"spelled " + ReadingOf(engine::ToLower(plain)), "looks " + ReadingOf(plain)};
}

}  // namespace

std::string AsWritten(std::string_view text, int maxLines) {
  constexpr std::size_t kMaximum = 4096;  // in bytes: far more than anybody may write
  text = text.substr(0, kMaximum);
  std::string plain;
  int lines = 1;
  bool isAfterBlank = false;
  for (std::size_t at = 0; at < text.size();) {
    char32_t letter = engine::TakeLetter(text, at);
    if (letter == 0x2028 || letter == 0x2029) letter = '\n';
    if (letter == '\n') ++lines;
    if (letter == '\t' || (letter == '\n' && lines > maxLines)) letter = ' ';
    if (letter == kJoiner || (letter != '\n' && IsControl(letter))) continue;
    const bool isBlank = LooksBlank(letter);
    if (maxLines == 1 && isBlank && isAfterBlank) continue;
    if (isBlank || !IsHidden(letter)) isAfterBlank = isBlank;
    engine::AppendLetter(plain, letter);
  }
  plain = engine::Trim(plain);
  if (!HasAny(plain, IsSeen)) return "";
  std::string shownText(plain.starts_with("ID_") ? kJoinerText : "");
  for (std::size_t at = 0; at < plain.size(); ++at) {
    shownText += plain[at];
    if (plain[at] == '{' || toolkit::TagAt(plain, at)) shownText += kJoinerText;
  }
  return shownText;
}

std::int64_t LengthOf(std::string_view written) {
  std::int64_t length = 0;
  for (std::size_t at = 0; at < written.size();) {
    if (engine::TakeLetter(written, at) != kJoiner) ++length;
  }
  return length;
}

bool IsValidLine(std::string_view text, std::int64_t min, std::int64_t max) {
  std::int64_t length = 0;
  for (std::size_t at = 0; at < text.size(); ++length) engine::TakeLetter(text, at);
  return length >= min && length <= max && engine::Trim(text) == text && !HasAny(text, IsControl);
}

bool IsLanguage(std::string_view code) {
  constexpr int kMaximum = 20;
  return code.size() <= kMaximum && std::ranges::all_of(code, [](char letter) {
           return engine::IsAsciiLetter(letter) || engine::IsAsciiDigit(letter) || letter == '-';
         });
}

bool IsTextId(Call& call, const std::string& id) { return call.Get<TextIds>().Has(id); }

bool IsName(Call& call, std::string_view name, std::int64_t min, std::int64_t max) {
  const std::string plain = toolkit::StripTags(name);
  const auto isBad = [](char32_t letter) {  // brackets are reserved for the alliance's tag before the name
    return letter == '{' || letter == '[' || letter == ']' || (IsHidden(letter) && !ShapesOthers(letter));
  };
  return IsValidLine(name, min, max) && LengthOf(plain) >= min && HasOnlyHarmlessTags(name) && HasAny(plain, IsSeen) &&
         !HasAny(plain, isBad) && !HasStrayBlanks(plain) && !HasTooManyMarks(plain) && !plain.starts_with('^') &&
         !plain.starts_with("ID_") && !IsTextId(call, "ID_" + plain);
}

void TakenNames::Add(std::string_view name) {
  for (const std::string& reading : ComparisonKeysOf(name)) readings_.insert(reading);
}

bool TakenNames::Has(std::string_view name) const {
  return std::ranges::any_of(ComparisonKeysOf(name),
                             [this](const std::string& each) { return readings_.contains(each); });
}

std::string NameIn(Call& call, std::string_view text, std::int64_t min, std::int64_t max) {
  std::string name;
  int marks = 0;
  const std::string plain = toolkit::StripTags(text);
  for (std::size_t at = 0; at < plain.size() && LengthOf(name) < max;) {
    const char32_t letter = engine::TakeLetter(plain, at);
    constexpr std::u32string_view kBad = U"{}[]^";
    const bool isBlank = IsBlank(letter);
    const bool isAfterBlank = name.empty() || name.back() == ' ';
    marks = CountMarks(letter, marks);
    const bool isBad = IsControl(letter) || IsHidden(letter) || kBad.find(letter) != kBad.npos || marks > kMaxMarks;
    if (isBlank ? isAfterBlank : isBad) continue;
    engine::AppendLetter(name, isBlank ? U' ' : letter);
  }
  name = engine::Trim(name);
  return IsName(call, name, min, max) ? name : "";
}

}  // namespace standins
