// Converts Json to text, and reads hand-written files.

#include <fmt/format.h>
#include <unicode/utf16.h>

#include <algorithm>
#include <charconv>
#include <cmath>
#include <stdexcept>

#include "engine/core/Find.h"
#include "engine/core/Intern.h"
#include "engine/core/Json.h"
#include "engine/core/Text.h"

namespace engine {
namespace {

// Builds the text in one string during a recursive walk over the tree. Each item and member is
// followed by a comma, and Close drops the last one, so the loops need no special case for the
// first or last item.
class Writer {
 public:
  void Write(const Json& json, int depth = 0) {
    // The root has depth 0, so a value at depth 200 is still written and one at 201 throws. This
    // bounds the recursion.
    if (depth > Json::kMaxDepth) throw std::length_error("a tree is nested too deeply to be written");
    switch (json.GetKind()) {
      case Json::Kind::Null: out_ += "null"; break;
      case Json::Kind::Bool: out_ += json.Bool() ? "true" : "false"; break;
      case Json::Kind::Integer: WriteInteger(json.Integer()); break;
      // Number returns a double, and the cast back makes WriteFloat convert the value as a float,
      // not with the digits of a double.
      case Json::Kind::Single: WriteFloat(static_cast<float>(json.Number())); break;
      case Json::Kind::Double: WriteFloat(json.Number()); break;
      case Json::Kind::Text: WriteText(json.Text()); break;
      case Json::Kind::Fragment: out_ += json.FragmentText(); break;
      case Json::Kind::List:
        out_ += '[';
        for (const Json& item : json.Items()) {
          Write(item, depth + 1);
          out_ += ',';
        }
        Close(']');
        break;
      case Json::Kind::Table:
        out_ += '{';
        for (const auto& [name, value] : json.Members()) {
          WriteText(name);
          out_ += ':';
          Write(value, depth + 1);
          out_ += ',';
        }
        Close('}');
        break;
    }
  }

  std::string Finish() { return std::move(out_); }

 private:
  void Close(char bracket) {
    // Removes the comma after the last item. In an empty list or table the last character is still
    // the opening bracket, so nothing is removed. A fragment's own text is never cut, because a
    // comma was added after it.
    if (out_.back() == ',') out_.pop_back();
    out_ += bracket;
  }

  void WriteInteger(std::int64_t value) {
    char text[kMaxNumberLength];
    out_.append(text, std::to_chars(text, std::end(text), value).ptr);
  }

  template <class Float>
  void WriteFloat(Float value) {
    // JSON has no notation for infinity or NaN, so they are written as null and do not read back
    // as numbers.
    if (!std::isfinite(value)) {
      out_ += "null";
      return;
    }
    char text[kMaxNumberLength];
    const std::string_view number(text, WriteNumber(text, value));
    // Writes 1.0E+16 instead of 1E+16, because some readers reject an exponent without a fraction.
    const auto insertionPoint =
        number.find('.') == number.npos ? std::min(number.find('E'), number.size()) : number.size();
    // For "1E+16" the insertion point is 1, which gives "1" + ".0" + "E+16". For "5" or "1.5E+20"
    // it is the end of the number, and the text is copied unchanged.
    out_ += number.substr(0, insertionPoint);
    if (insertionPoint < number.size()) out_ += ".0";
    out_ += number.substr(insertionPoint);
  }

  // Copies runs of plain characters in one step. NextCharacter moves i past the character that
  // needs an escape, and the next run starts there.
  void WriteText(std::string_view text) {
    out_ += '"';
    std::size_t plainStart = 0;  // start of the characters that are copied unchanged
    for (std::size_t i = 0; i < text.size();) {
      if (IsPlain(text[i])) {
        ++i;
        continue;
      }
      out_.append(text, plainStart, i - plainStart);
      WriteEscape(NextCharacter(text, i));
      plainStart = i;
    }
    out_.append(text, plainStart);
    out_ += '"';
  }

  // Bytes from 0x80 fail one of the two comparisons whether char is signed or not, so the parts of
  // a UTF-8 sequence are never copied as they are.
  static bool IsPlain(char c) { return c >= 0x20 && c < 0x7F && c != '"' && c != '\\'; }

  void WriteEscape(char32_t character) {
    constexpr std::string_view characters = "\"\\\b\f\n\r\t", escapes = "\"\\bfnrt";
    // The two strings correspond by position. Without the check for 0x80, the cast would cut
    // U+0122 down to 0x22 and write it as a quote.
    const auto found = character < 0x80 ? characters.find(static_cast<char>(character)) : characters.npos;
    if (found != characters.npos) {
      out_ += '\\';
      out_ += escapes[found];
    } else if (character <= 0xFFFF) {
      WriteCodeUnit(character);
    } else {
      WriteCodeUnit(U16_LEAD(character));
      WriteCodeUnit(U16_TRAIL(character));
    }
  }

  void WriteCodeUnit(int codeUnit) {
    out_ += "\\u";
    // Takes four bits at a time from the highest, so leading zeros are kept: 0xE9 gives 00E9.
    for (int shift = 12; shift >= 0; shift -= 4) out_ += "0123456789ABCDEF"[codeUnit >> shift & 15];
  }

  std::string out_;
};

// Carries a failure from any depth of the Reader up to ReadJson. `at` points into the text being
// read, not into the Reader, so it is still valid after unwinding has destroyed the Reader.
struct ParseError {
  const char* at;
  std::string what;
};

// A recursive-descent parser. Unfinished tables and lists share the vectors below as stacks: each
// level remembers where its part starts and cuts the vector back to that size when it is done.
// Errors are reported at at_, so it must stand at the offending place before Fail is called.
class Reader {
 public:
  Reader(std::string_view text, RepeatedNames repeated)
      : at_(text.data()), end_(text.data() + text.size()), repeated_(repeated) {}

  Json ReadAll() {
    Json json = ReadValue(0);
    SkipSpace();
    if (at_ != end_) Fail("unexpected text after the first value");
    return json;
  }

 private:
  [[noreturn]] void Fail(std::string what) { throw ParseError{at_, std::move(what)}; }

  void SkipSpace() {
    while (at_ != end_) {
      if (*at_ == ' ' || *at_ == '\t' || *at_ == '\n' || *at_ == '\r') {
        ++at_;
      } else if (std::string_view(at_, end_).starts_with("//")) {
        while (at_ != end_ && *at_ != '\n') ++at_;
      } else {
        return;
      }
    }
  }

  // Skips space even if the expected character is absent, so that a following Fail points at the
  // next token and not at the gap before it.
  bool Take(char expected) {
    SkipSpace();
    if (at_ == end_ || *at_ != expected) return false;
    ++at_;
    return true;
  }

  // Does not check what follows the word. In "truex" the word is taken, and the caller then fails
  // at the x.
  bool TakeWord(std::string_view word) {
    if (!std::string_view(at_, end_).starts_with(word)) return false;
    at_ += word.size();
    return true;
  }

  Json ReadValue(int depth) {
    // Checked before descending, so that a long run of opening brackets gives an error and does
    // not exhaust the stack.
    if (depth > Json::kMaxDepth) Fail("the nesting is too deep");
    SkipSpace();
    if (at_ == end_) Fail("expected a value, but the text ends");
    switch (*at_) {
      case '{': return ReadTable(depth);
      case '[': return ReadList(depth);
      case '"': return Json(ReadText(), arena_);
      default: break;
    }
    if (TakeWord("true")) return true;
    if (TakeWord("false")) return false;
    if (TakeWord("null")) return nullptr;
    // Whatever is not recognized above ends here, so a misspelled word such as "tru" is reported
    // as an invalid value.
    return ReadNumber();
  }

  Json ReadTable(int depth) {
    ++at_;
    const std::size_t first = members_.size();
    if (Take('}')) return Json::Table();
    do {
      SkipSpace();
      // This also rejects a comma before the closing brace, because a name must follow each comma.
      if (at_ == end_ || *at_ != '"') Fail("expected a member's name in quotes");
      const char* start = at_;
      // The name is interned at once, because the view from ReadText expires when the value's own
      // strings are read.
      const std::string_view name = Intern(ReadText());
      if (!Take(':')) Fail("expected a colon");
      // Nested tables push onto members_ too, but have removed their part when this returns.
      // Pushing the member only afterwards keeps this table's members contiguous.
      Json value = ReadValue(depth + 1);
      members_.push_back({name, std::move(value)});
      starts_.push_back(start);
    } while (Take(','));
    if (!Take('}')) Fail("expected a comma or a closing brace");
    // The span is taken only after the last push_back, which could have moved the vector's memory.
    const auto members = std::span(members_).subspan(first);
    Json table = Json::TakeTable(members, &arena_);
    // TakeTable merges members with equal names, so a smaller size reveals a repetition without a
    // separate search.
    if (table.Size() < members.size() && repeated_ == RepeatedNames::AreErrors) FailAtRepeated(members);
    members_.resize(first);
    starts_.resize(first);
    return table;
  }

  // Finds the first name that occurred earlier. The loop has no bound of its own: call this only
  // if a name is repeated. It also needs the names to be in reading order still, to match starts_.
  [[noreturn]] void FailAtRepeated(std::span<const Json::Member> members) {
    std::size_t second = 1;
    const auto isRepeated = [&] { return Contains(members.first(second), members[second].name, &Json::Member::name); };
    while (!isRepeated()) ++second;
    // The members are the last ones in starts_. With three starts, two members and second = 1, the
    // index is 3 - 2 + 1 = 2.
    at_ = starts_[starts_.size() - members.size() + second];
    Fail(fmt::format("duplicate member \"{}\"", members[second].name));
  }

  Json ReadList(int depth) {
    ++at_;
    const std::size_t first = items_.size();
    if (Take(']')) return Json::List();
    do {
      Json item = ReadValue(depth + 1);
      items_.push_back(std::move(item));
    } while (Take(','));
    if (!Take(']')) Fail("expected a comma or a closing bracket");
    Json list = Json::TakeList(std::span(items_).subspan(first), &arena_);
    items_.resize(first);
    return list;
  }

  Json ReadNumber() {
    const char* start = at_;
    while (at_ != end_ && std::string_view("+-.0123456789eE").find(*at_) != std::string_view::npos) ++at_;
    if (IsValidNumber({start, at_})) {
      std::int64_t integer;
      double number;
      // Both conversions must consume the whole text. "1.5" stops at the point and
      // "99999999999999999999" overflows, so both go on to the double. "1e400" fits neither and is
      // invalid.
      if (const auto [end, error] = std::from_chars(start, at_, integer); error == std::errc() && end == at_) {
        return integer;
      }
      if (const auto [end, error] = std::from_chars(start, at_, number); error == std::errc() && end == at_) {
        return number;
      }
    }
    // Goes back so that the error names the start of the value: column 2 for "[1.]".
    at_ = start;
    Fail("invalid value");
  }

  // Requires digits on both sides of a point, and no leading zeros. The conversion checks the rest.
  static bool IsValidNumber(std::string_view text) {
    if (text.starts_with('-')) text.remove_prefix(1);
    const auto isDigit = [&](std::size_t at) { return at < text.size() && IsAsciiDigit(text[at]); };
    const auto point = text.find('.');
    // isDigit(0) comes first because the text may be empty, and text[0] must not be read then.
    // "0.4" passes, while ".4", "1." and "007" do not.
    return isDigit(0) && !(text[0] == '0' && isDigit(1)) && (point == text.npos || isDigit(point + 1));
  }

  // The result is valid until the next call.
  std::string_view ReadText() {
    ++at_;
    text_.clear();
    while (true) {
      const char* start = at_;
      // Stops at the first quote, backslash or line break, or at the end. A string cannot span
      // lines, so a forgotten quote is reported on its own line.
      at_ = std::find(start, FindQuote(start, end_), '\n');
      if (at_ == end_ || *at_ == '\n') Fail("the closing quote is missing");
      const char* end = at_++;
      const bool isClosed = *end == '"';  // otherwise, an escape sequence follows
      // Without escapes the result is a view of the source text, and nothing is copied.
      if (isClosed && text_.empty()) return {start, end};
      text_.append(start, end);
      if (isClosed) return text_;
      AppendCharacter(text_, ReadEscape());
    }
  }

  char32_t ReadEscape() {
    if (TakeWord("u")) return ReadUnicodeEscape();
    constexpr std::string_view escapes = "\"\\/bfnrt", characters = "\"\\/\b\f\n\r\t";
    const auto escape = at_ == end_ ? escapes.npos : escapes.find(*at_);
    if (escape == escapes.npos) Fail("unknown escape sequence");
    ++at_;
    return static_cast<char32_t>(characters[escape]);
  }

  // Characters above U+FFFF are written as a pair of escapes. One half without the other becomes U+FFFD.
  char32_t ReadUnicodeEscape() {
    const char32_t codeUnit = ReadCodeUnit();
    const char* afterLead = at_;
    if (U16_IS_LEAD(codeUnit) && TakeWord("\\u")) {
      const char32_t other = ReadCodeUnit();
      if (U16_IS_TRAIL(other)) return static_cast<char32_t>(U16_GET_SUPPLEMENTARY(codeUnit, other));
      at_ = afterLead;
    }
    return U16_IS_SURROGATE(codeUnit) ? 0xFFFD : codeUnit;
  }

  char32_t ReadCodeUnit() {
    unsigned codeUnit = 0;
    // The length is checked first, so nothing beyond the end is read. Comparing the pointer
    // requires all four characters to be digits: "12G4" stops after two.
    const bool isValid = end_ - at_ >= 4 && std::from_chars(at_, at_ + 4, codeUnit, 16).ptr == at_ + 4;
    if (!isValid) Fail("expected four hexadecimal digits");
    at_ += 4;
    return codeUnit;
  }

  const char* at_;
  const char* end_;
  const RepeatedNames repeated_;
  Arena arena_;
  std::vector<Json::Member> members_;  // members of all unfinished tables
  std::vector<const char*> starts_;    // positions of the members' names in the text
  std::vector<Json> items_;            // items of all unfinished lists
  std::string text_;
};

}  // namespace

std::string Json::ToText() const {
  Writer writer;
  writer.Write(*this);
  return writer.Finish();
}

ParsedJson ReadJson(std::string_view text, RepeatedNames repeated) {
  // Removed before the Reader starts, so that it does not count as columns.
  if (text.starts_with("\xEF\xBB\xBF")) text.remove_prefix(3);  // a byte-order mark
  try {
    return {Reader(text, repeated).ReadAll(), {}};
  } catch (const ParseError& error) {
    const std::string_view before(text.data(), error.at);
    const auto line = std::count(before.begin(), before.end(), '\n') + 1;
    // Counts bytes, not characters, from 1. If there is no line break before the error, rfind
    // returns npos, and npos + 1 wraps to 0, the start of the text.
    const auto column = before.size() - (before.rfind('\n') + 1) + 1;
    return {{}, fmt::format("line {}, column {}: {}", line, column, error.what)};
  }
}

}  // namespace engine
