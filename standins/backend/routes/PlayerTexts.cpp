#include "standins/backend/routes/PlayerTexts.h"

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
#include "standins/backend/routes/DataRoutes.h"
#include "toolkit/text/Markup.h"

namespace standins {
namespace {

// The word joiner. It is invisible, and nobody types it. Inserted between characters, it keeps clients from reading
// them as a tag, a placeholder or the id of a text.
constexpr char32_t kJoiner = 0x2060;
constexpr std::string_view kJoinerText = "\u2060";

// Whether this is a control character, or one that could reverse the direction of the text after it.
bool IsControl(char32_t character) {
  return character < ' ' || (character >= 0x7F && character < 0xA0) || (character >= 0x202A && character <= 0x202E) ||
         (character >= 0x2066 && character <= 0x2069);
}

bool IsBlank(char32_t character) { return u_isUWhiteSpace(static_cast<UChar32>(character)); }

// Whether a character is drawn as an empty space. Besides blanks, these are the empty braille pattern and the fillers
// of the Korean alphabet.
bool LooksBlank(char32_t character) {
  constexpr std::u32string_view kFillers = U"\u115F\u1160\u2800\u3164\uFFA0";
  return IsBlank(character) || kFillers.find(character) != kFillers.npos;
}

// Whether a character has no shape of its own.
bool IsHidden(char32_t character) {
  constexpr char32_t kEmptyBraille = 0x2800;
  return character == kEmptyBraille ||
         u_hasBinaryProperty(static_cast<UChar32>(character), UCHAR_DEFAULT_IGNORABLE_CODE_POINT);
}

// Whether a character only affects its neighbors: it joins or separates them, sets their direction, or selects the form
// of an emoji. Many languages need these characters, and keyboards insert them automatically.
bool IsFormatCharacter(char32_t character) {
  return (character >= 0x200C && character <= 0x200F) || character == 0x061C ||
         (character >= 0xFE00 && character <= 0xFE0F) || (character >= 0xE0020 && character <= 0xE007F);
}

// Whether a character is drawn above, below or around the one before it.
bool IsMark(char32_t character) {
  const auto kind = u_charType(static_cast<UChar32>(character));
  return kind == U_NON_SPACING_MARK || kind == U_ENCLOSING_MARK;
}

bool IsVisibleCharacter(char32_t character) {
  return !IsControl(character) && !IsBlank(character) && !IsHidden(character) && !IsMark(character);
}

template <class Condition>
bool HasAny(std::string_view text, const Condition& isWanted) {
  for (std::size_t at = 0; at < text.size();) {
    if (isWanted(engine::NextCharacter(text, at))) return true;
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
    for (const auto& [name, text] : call.Get<DataFiles>().FilesOf("pyxlocalization")) Add(text);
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

// Returns the number of consecutive marks up to and including this character, if there were `marks` before it.
int CountMarks(char32_t character, int marks) {
  if (IsMark(character)) return marks + 1;
  return IsHidden(character) ? marks : 0;
}

bool HasTooManyMarks(std::string_view text) {
  int marks = 0;
  for (std::size_t at = 0; at < text.size();) {
    marks = CountMarks(engine::NextCharacter(text, at), marks);
    if (marks > kMaxMarks) return true;
  }
  return false;
}

bool HasStrayBlanks(std::string_view text) {
  bool isAfterBlank = true;
  for (std::size_t at = 0; at < text.size();) {
    const bool isBlank = IsBlank(engine::NextCharacter(text, at));
    if (isBlank && isAfterBlank) return true;
    isAfterBlank = isBlank;
  }
  return isAfterBlank;
}

// Whether this is a Latin letter from phonetic spelling or from transcripts of old manuscripts. Many of them look like
// normal letters.
bool IsPhonetic(char32_t character) {
  return (character >= 0x0250 && character <= 0x02AF) || (character >= 0x1D00 && character <= 0x1DBF) ||
         (character >= 0xA720 && character <= 0xA7FF) || (character >= 0xAB30 && character <= 0xAB6F);
}

// Returns the letter that people mistake this one for, or the letter itself. Apart from phonetic letters, only letters
// of different alphabets are mistaken for each other, and an uppercase I for a lowercase l. An uppercase L does not
// look like a lowercase l.
icu::UnicodeString LookalikeOf(char32_t character) {
  static const USpoofChecker* const checker = [] {
    UErrorCode errorCode = U_ZERO_ERROR;
    const USpoofChecker* newChecker = uspoof_open(&errorCode);
    if (U_FAILURE(errorCode)) throw std::runtime_error(u_errorName(errorCode));
    return newChecker;
  }();
  constexpr char32_t kLastOfAscii = 0x7F;
  constexpr char32_t kUppercaseL = 0xE000;  // placeholder for an uppercase L, because ToLower would make an L lowercase
  constexpr std::u32string_view kLikeLowercaseL = U"I1|\u01C0\u04CF";  // the last two are a click letter and a palochka
  if (kLikeLowercaseL.find(character) != kLikeLowercaseL.npos) return u'l';
  if (character == 'L') return static_cast<UChar32>(kUppercaseL);
  const icu::UnicodeString itself(static_cast<UChar32>(character));
  if (character <= kLastOfAscii) return itself;
  UErrorCode errorCode = U_ZERO_ERROR;
  icu::UnicodeString other;
  uspoof_getSkeletonUnicodeString(checker, 0, itself, other, &errorCode);
  const bool isPlain = other.length() == 1 && other.charAt(0) <= kLastOfAscii;
  const bool isOther = (isPlain && IsPhonetic(character)) ||
                       (!other.isEmpty() && uscript_getScript(other.char32At(0), &errorCode) !=
                                                uscript_getScript(static_cast<UChar32>(character), &errorCode));
  return U_SUCCESS(errorCode) && isOther ? other : itself;
}

std::string NormalizedName(std::string_view name) {
  icu::UnicodeString visibleText;
  for (std::size_t at = 0; at < name.size();) {
    const char32_t character = engine::NextCharacter(name, at);
    constexpr char32_t kDotAbove = 0x0307;  // invisible on i and j, whose own dot it replaces
    const bool isSecondDot = character == kDotAbove && (visibleText.endsWith(u'i') || visibleText.endsWith(u'j'));
    if (!IsHidden(character) && !isSecondDot) visibleText += LookalikeOf(character);
  }
  UErrorCode errorCode = U_ZERO_ERROR;
  const icu::Normalizer2* normalizer = icu::Normalizer2::getNFKCInstance(errorCode);
  if (U_SUCCESS(errorCode)) visibleText = normalizer->normalize(visibleText, errorCode);
  std::string utf8, normalizedName;
  visibleText.toUTF8String(utf8);
  for (const char character : engine::ToLower(utf8)) {
    if (character != ' ' || !normalizedName.ends_with(' ')) normalizedName += character;
  }
  return std::string(engine::Trim(normalizedName));
}

// Returns two keys for comparing names: by spelling, ignoring case, and by look. "Ian" and "lan" look alike, "lan" and
// "Lan" are spelled alike, but nobody mistakes Ian for Lan.
std::array<std::string, 2> ComparisonKeysOf(std::string_view name) {
  const std::string plain = toolkit::StripTags(name);
  return {"spelled " + NormalizedName(engine::ToLower(plain)), "looks " + NormalizedName(plain)};
}

}  // namespace

std::string EscapePlayerText(std::string_view text, int maxLines) {
  constexpr std::size_t kMaxTextBytes = 4096;  // far more than anybody may write
  text = text.substr(0, kMaxTextBytes);
  std::string plain;
  int lines = 1;
  bool isAfterBlank = false;
  for (std::size_t at = 0; at < text.size();) {
    char32_t character = engine::NextCharacter(text, at);
    if (character == 0x2028 || character == 0x2029) character = '\n';
    if (character == '\n') ++lines;
    if (character == '\t' || (character == '\n' && lines > maxLines)) character = ' ';
    if (character == kJoiner || (character != '\n' && IsControl(character))) continue;
    const bool isBlank = LooksBlank(character);
    if (maxLines == 1 && isBlank && isAfterBlank) continue;
    if (isBlank || !IsHidden(character)) isAfterBlank = isBlank;
    engine::AppendCharacter(plain, character);
  }
  plain = engine::Trim(plain);
  if (!HasAny(plain, IsVisibleCharacter)) return "";
  std::string shownText(plain.starts_with("ID_") ? kJoinerText : "");
  for (std::size_t at = 0; at < plain.size(); ++at) {
    shownText += plain[at];
    if (plain[at] == '{' || toolkit::TagAt(plain, at)) shownText += kJoinerText;
  }
  return shownText;
}

std::int64_t TypedLength(std::string_view escapedText) {
  std::int64_t length = 0;
  for (std::size_t at = 0; at < escapedText.size();) {
    if (engine::NextCharacter(escapedText, at) != kJoiner) ++length;
  }
  return length;
}

bool IsValidLine(std::string_view text, std::int64_t min, std::int64_t max) {
  std::int64_t length = 0;
  for (std::size_t at = 0; at < text.size(); ++length) engine::NextCharacter(text, at);
  return length >= min && length <= max && engine::Trim(text) == text && !HasAny(text, IsControl);
}

bool IsLanguageCode(std::string_view code) {
  constexpr int kMaxCodeLength = 20;
  return code.size() <= kMaxCodeLength && std::ranges::all_of(code, [](char character) {
           return engine::IsAsciiLetter(character) || engine::IsAsciiDigit(character) || character == '-';
         });
}

bool IsTextId(Call& call, const std::string& id) { return call.Get<TextIds>().Has(id); }

bool IsValidName(Call& call, std::string_view name, std::int64_t min, std::int64_t max) {
  const std::string plain = toolkit::StripTags(name);
  const auto isBad = [](char32_t character) {  // brackets are reserved for the alliance's tag before the name
    return character == '{' || character == '[' || character == ']' ||
           (IsHidden(character) && !IsFormatCharacter(character));
  };
  return IsValidLine(name, min, max) && TypedLength(plain) >= min && HasOnlyHarmlessTags(name) &&
         HasAny(plain, IsVisibleCharacter) && !HasAny(plain, isBad) && !HasStrayBlanks(plain) &&
         !HasTooManyMarks(plain) && !plain.starts_with('^') && !plain.starts_with("ID_") &&
         !IsTextId(call, "ID_" + plain);
}

void TakenNames::Add(std::string_view name) {
  for (const std::string& key : ComparisonKeysOf(name)) keys_.insert(key);
}

bool TakenNames::Has(std::string_view name) const {
  return std::ranges::any_of(ComparisonKeysOf(name), [this](const std::string& each) { return keys_.contains(each); });
}

std::string ValidPartOfName(Call& call, std::string_view text, std::int64_t min, std::int64_t max) {
  std::string name;
  int marks = 0;
  const std::string plain = toolkit::StripTags(text);
  for (std::size_t at = 0; at < plain.size() && TypedLength(name) < max;) {
    const char32_t character = engine::NextCharacter(plain, at);
    constexpr std::u32string_view kBad = U"{}[]^";
    const bool isBlank = IsBlank(character);
    const bool isAfterBlank = name.empty() || name.back() == ' ';
    marks = CountMarks(character, marks);
    const bool isBad =
        IsControl(character) || IsHidden(character) || kBad.find(character) != kBad.npos || marks > kMaxMarks;
    if (isBlank ? isAfterBlank : isBad) continue;
    engine::AppendCharacter(name, isBlank ? U' ' : character);
  }
  name = engine::Trim(name);
  return IsValidName(call, name, min, max) ? name : "";
}

}  // namespace standins
