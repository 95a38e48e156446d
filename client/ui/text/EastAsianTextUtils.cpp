/*
 * Decides whether a line may break between two neighboring characters. Each language has one set
 * of characters that must not begin a line and one of those that must not end it; MayBreak applies
 * them together with the rule for Latin words. The functions keep no state and look at just this
 * one pair.
 */
#include "client/ui/text/EastAsianTextUtils.h"

#include <algorithm>
#include <string_view>

#include "engine/core/Text.h"

namespace Hux::UI {
namespace {

// A set of characters, in ascending order for a binary search.
struct Charset {
  std::u16string_view characters;
  constexpr explicit Charset(std::u16string_view sorted) : characters(sorted) {
    // The sets are constexpr, so a character in the wrong place stops compilation here instead of
    // making the search miss entries.
    if (!std::ranges::is_sorted(sorted)) throw "not in ascending order";
  }
  bool Has(char32_t character) const { return std::ranges::binary_search(characters, character); }
};

namespace chinese {
constexpr Charset CHARSET_FORBIDDEN_LINE_FRONT(
    u" !\"%),.:;?]}\u00A2\u00B0\u00B7\u2013\u2014\u2019\u2020\u2021\u2022\u203A\u2103\u2236\u3001\u3002\u3003\u3006"
    u"\u3009\u300B\u300D\u3015\u3017\u301E\uFE30\uFE31\uFE32\uFE33\uFE36\uFE38\uFE3A\uFE3C\uFE3E\uFE40\uFE42\uFE50"
    u"\uFE51\uFE52\uFE53\uFE54\uFE55\uFE56\uFE57\uFE58\uFE5A\uFE5C\uFF01\uFF02\uFF05\uFF07\uFF09\uFF0C\uFF0E\uFF1A"
    u"\uFF1B\uFF1F\uFF3D\uFF5C\uFF5D\uFF5E\uFF64");
constexpr Charset CHARSET_FORBIDDEN_LINE_END(
    u"\"$([{\u00A3\u00A5\u00B7\u2018\u2035\u3008\u300A\u300C\u300E\u3010\u3014\u3016\u301D\uFE34\uFE35\uFE37\uFE39"
    u"\uFE3B\uFE3D\uFE3F\uFE41\uFE43\uFE4F\uFE59\uFE5B\uFF04\uFF08\uFF0E\uFF3B\uFF5B\uFFE1\uFFE5");
}  // namespace chinese

namespace japanese {
constexpr Charset CHARSET_FORBIDDEN_LINE_FRONT(
    u"!),-.:;>?]\u00BB\u2010\u2013\u2019\u201D\u2026\u203C\u2047\u2048\u2049\u3001\u3002\u3005\u3009\u300B\u300D"
    u"\u300F\u3011\u3015\u3017\u3019\u301C\u301F\u3041\u3043\u3045\u3047\u3049\u3063\u3083\u3085\u3087\u308E\u30A0"
    u"\u30A1\u30A3\u30A5\u30A7\u30A9\u30C3\u30E3\u30E5\u30E7\u30EE\u30F5\u30F6\u30FB\u30FC\uFF01\uFF09\uFF1A\uFF1F"
    u"\uFF5D\uFF60");
constexpr Charset CHARSET_FORBIDDEN_LINE_END(
    u"(<[\u00AB\u2018\u201C\u3008\u300A\u300C\u300E\u3010\u3014\u3016\u3018\u301D\uFF08\uFF5B\uFF5F");
}  // namespace japanese

// '=' and '/' count as letters, so that "a/b=1" stays whole.
bool IsLatin(char32_t character) {
  return engine::IsAsciiLetter(character) || engine::IsAsciiDigit(character) || character == '=' || character == '/';
}

// A character in both sets, such as the Chinese set's '"', allows no break on either side. A
// `next` of 0 is in no set and not Latin, so `cur` alone decides. The Chinese front set has the
// space, so a line breaks after a space but not before it.
bool MayBreak(const Charset& front, const Charset& end, char32_t cur, char32_t next) {
  return !end.Has(cur) && !front.Has(next) && !(IsLatin(cur) && IsLatin(next));
}

}  // namespace

bool ChineseTextUtils::IsBlockEnd(char32_t cur, char32_t next) {
  return MayBreak(chinese::CHARSET_FORBIDDEN_LINE_FRONT, chinese::CHARSET_FORBIDDEN_LINE_END, cur, next);
}

bool JapaneseTextUtils::IsBlockEnd(char32_t cur, char32_t next) {
  return MayBreak(japanese::CHARSET_FORBIDDEN_LINE_FRONT, japanese::CHARSET_FORBIDDEN_LINE_END, cur, next);
}

}  // namespace Hux::UI
