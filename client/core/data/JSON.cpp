#include "client/core/data/JSON.h"

#include <algorithm>
#include <array>
#include <cmath>
#include <cstring>
#include <ostream>
#include <stdexcept>

#include "client/core/runtime/Debug.h"
#include "engine/core/Intern.h"
#include "engine/core/Log.h"
#include "engine/core/Text.h"

namespace Hux {
namespace {

using engine::IsAsciiDigit;
using engine::Json;
using namespace std::string_view_literals;

enum class Token {
  None,
  CurlyOpen,
  CurlyClose,
  SquaredOpen,
  SquaredClose,
  Colon,
  Comma,
  String,
  Number,
  True,
  False,
  Null
};

constexpr auto kTokens = [] {
  std::array<Token, 256> tokens{};
  for (char digit = '0'; digit <= '9'; ++digit) tokens[digit] = Token::Number;
  tokens['-'] = Token::Number;
  tokens['"'] = Token::String;
  tokens[','] = Token::Comma;
  tokens[':'] = Token::Colon;
  tokens['{'] = Token::CurlyOpen;
  tokens['}'] = Token::CurlyClose;
  tokens['['] = Token::SquaredOpen;
  tokens[']'] = Token::SquaredClose;
  tokens['t'] = Token::True;
  tokens['f'] = Token::False;
  tokens['n'] = Token::Null;
  return tokens;
}();

constexpr auto kNumberCharacters = [] {
  std::array<bool, 256> isInNumber{};
  for (const char character : "0123456789+-.eE"sv) isInNumber[character] = true;
  return isInNumber;
}();

constexpr std::uint64_t Digit(char c) { return static_cast<std::uint64_t>(c - '0'); }

const auto& PowersOfTen() {
  static const auto powers = [] {
    std::array<double, 309> powers;
    for (int i = 0; i < 309; ++i) powers[i] = std::pow(10.0, i);
    return powers;
  }();
  return powers;
}

// The items of one list or table while it is being read. All nesting levels share one vector: each level appends its
// items, and removes them when it is complete.
template <class Item>
class Collected {
 public:
  explicit Collected(std::vector<Item>& all) : all_(all), first_(all.size()) {}
  ~Collected() { all_.erase(all_.begin() + static_cast<std::ptrdiff_t>(first_), all_.end()); }
  template <class... Values>
  void Add(Values&&... values) {
    all_.emplace_back(std::forward<Values>(values)...);
  }
  std::span<Item> Items() { return std::span(all_).subspan(first_); }

 private:
  std::vector<Item>& all_;
  const std::size_t first_;
};

class ParseContext {
 public:
  explicit ParseContext(std::string_view text) : at_(text.data()), end_(text.data() + text.size()) {}

  Json ParseAll() {
    Json value;
    ParseValue([&](auto&& parsed) { value = std::move(parsed); });
    return success_ ? value : Json();
  }

 private:
  // Skips one character, which may have several bytes, and returns its first byte.
  char Read() {
    if (at_ == end_) {
      Debug::Log("Out of buffer!");
      return 0;
    }
    const char first = *at_++;
    while (first & 0x80 && at_ != end_ && (*at_ & 0xC0) == 0x80) ++at_;
    return first;
  }

  void EatWhitespace() {
    while (at_ != end_ && (*at_ == ' ' || *at_ == '\n' || *at_ == '\r' || *at_ == '\t')) ++at_;
  }

  // Consumes the next token, but only the first character of a string or number.
  Token NextToken() {
    EatWhitespace();
    if (at_ == end_) return Token::None;
    const Token token = kTokens[static_cast<std::uint8_t>(Read())];
    if (token < Token::True) return token;
    std::string_view rest = "ull";
    if (token == Token::True) rest = "rue";
    if (token == Token::False) rest = "alse";
    for (const char character : rest) {
      if (Read() != character) return Token::None;
    }
    return token;
  }

  Token LookAhead() {
    EatWhitespace();
    if (at_ == end_) return Token::None;
    Token token = kTokens[static_cast<std::uint8_t>(*at_)];
    if (token < Token::True) return token;
    const char* start = at_;
    token = NextToken();
    at_ = start;
    return token;
  }

  // Skips commas, which may be missing or repeated, and returns the next token without consuming it.
  Token SkipCommas() {
    Token token = LookAhead();
    while (token == Token::Comma) {
      ++at_;
      token = LookAhead();
    }
    return token;
  }

  // Passes the value to `add`, which creates the node in its final position, because moving a node that was just
  // written is slow.
  template <class Add>
  void ParseValue(Add add) {
    switch (LookAhead()) {
      case Token::CurlyOpen: return add(ParseObject());
      case Token::SquaredOpen: return add(ParseArray());
      case Token::String:
        if (!ParseString()) return add(nullptr);
        return text_.size() > Json::kShortText ? add(Json(text_, arena_)) : add(text_);
      case Token::Number: return add(ParseNumber());
      case Token::True: at_ += 4; return add(true);
      case Token::False: at_ += 5; return add(false);
      case Token::Null: at_ += 4; return add(nullptr);
      default: success_ = false; return add(nullptr);
    }
  }

  struct DepthGuard {
    explicit DepthGuard(int& depth) : depth(depth) {
      if (++depth > Json::kMaxDepth) throw std::length_error("the text is nested too deeply");
    }
    ~DepthGuard() { --depth; }
    int& depth;
  };

  // If the value of a member cannot be read, the member becomes null, and reading continues.
  Json ParseObject() {
    const DepthGuard guard(depth_);
    Collected members(members_);
    ++at_;
    while (true) {
      const Token token = SkipCommas();
      if (token == Token::None) return nullptr;
      if (token == Token::CurlyClose) {
        ++at_;
        return Json::TakeTable(members.Items(), &arena_);
      }
      const std::string_view name = ParseName();
      if (!name.data()) return nullptr;
      if (NextToken() != Token::Colon) return nullptr;
      ParseValue([&](auto&& value) { members.Add(name, std::move(value)); });
    }
  }

  Json ParseArray() {
    const DepthGuard guard(depth_);
    Collected items(items_);
    ++at_;
    while (true) {
      const Token token = SkipCommas();
      if (token == Token::None) return nullptr;
      if (token == Token::SquaredClose) {
        ++at_;
        return Json::TakeList(items.Items(), &arena_);
      }
      success_ = true;
      ParseValue([&](auto&& item) { items.Add(std::move(item)); });
      if (!success_) return nullptr;
    }
  }

  // Names usually repeat in the same order. So this first compares the input with the name that last followed the
  // previous name, which is faster than a lookup. If the input ends, the result's data() is null.
  std::string_view ParseName() {
    std::string_view& next = nextNames_[reinterpret_cast<std::uintptr_t>(name_.data()) / 16 % nextNames_.size()];
    const std::string_view rest(at_ + 1, end_);
    if (next.data() && rest.size() > next.size() && rest[next.size()] == '"' && rest.starts_with(next)) {
      at_ += next.size() + 2;
      name_ = next;
      return name_;
    }
    if (!ParseString()) return {};
    name_ = engine::Intern(text_);
    if (text_.data() != builder_.data()) next = name_;
    return name_;
  }

  // Skips the opening quote without checking it, and reads the string up to its closing quote into text_. Returns false
  // if there is no closing quote.
  bool ParseString() {
    Read();
    const char* start = at_;
    at_ = engine::FindQuote(at_, end_);
    if (at_ != end_ && *at_ == '"') {
      text_ = {start, at_++};
      return true;
    }
    builder_.assign(start, at_);
    if (!ParseEscapes()) return false;
    text_ = builder_;
    return true;
  }

  bool ParseEscapes() {
    highSurrogate_ = 0;
    while (at_ != end_) {
      if (*at_++ == '"') return true;
      if (at_ == end_) return false;
      ParseEscape();
      const char* start = at_;
      at_ = engine::FindQuote(at_, end_);
      if (at_ != start) highSurrogate_ = 0;
      builder_.append(start, at_);
    }
    return false;
  }

  void ParseEscape() {
    constexpr std::string_view escapes = "\"/\\bfnrt", characters = "\"/\\\b\f\n\r\t";
    const char escape = Read();
    if (escape == 'u') return AddUnit(ParseUnit());
    const auto found = escapes.find(escape);
    if (found == escapes.npos) return;
    builder_ += characters[found];
    highSurrogate_ = 0;
  }

  // Reads four hexadecimal digits; any other character counts as 0.
  char32_t ParseUnit() {
    char32_t unit = 0;
    for (int i = 0; i < 4 && at_ != end_; ++i) {
      const char c = Read();
      unit *= 16;
      if (IsAsciiDigit(c)) unit += static_cast<char32_t>(Digit(c));
      if ((c | 0x20) >= 'a' && (c | 0x20) <= 'f') unit += static_cast<char32_t>((c | 0x20) - 'a' + 10);
    }
    return unit;
  }

  // Appends a UTF-16 unit to builder_. A high surrogate is kept until the low one follows; unpaired surrogates are
  // dropped.
  void AddUnit(char32_t unit) {
    const bool isLow = unit >= 0xDC00 && unit <= 0xDFFF;
    if (unit >= 0xD800 && unit <= 0xDBFF) {
      highSurrogate_ = unit;
      return;
    }
    if (isLow && highSurrogate_)
      engine::AppendCharacter(builder_, 0x10000 + ((highSurrogate_ - 0xD800) << 10) + (unit - 0xDC00));
    if (!isLow) engine::AppendCharacter(builder_, unit);
    highSurrogate_ = 0;
  }

  bool IsInNumber() const { return at_ != end_ && kNumberCharacters[static_cast<std::uint8_t>(*at_)]; }

  double ParseNumber() {
    double value = 0;
    success_ = TryParseDouble(value);
    while (IsInNumber()) ++at_;
    return success_ ? value : 0;
  }

  // Reads the following digits as a number. The first `exactDigits`, at most 18, are summed up without rounding errors.
  // Digits after the first `maxDigits` make no difference, and are skipped.
  double ParseDigits(int exactDigits, std::ptrdiff_t maxDigits = PTRDIFF_MAX) {
    const char* first = at_;
    std::uint64_t exact = 0;
    for (; at_ != end_ && IsAsciiDigit(*at_) && exactDigits > 0; ++at_, --exactDigits) exact = exact * 10 + Digit(*at_);
    auto value = static_cast<double>(exact);
    for (; at_ != end_ && IsAsciiDigit(*at_); ++at_) {
      if (at_ - first < maxDigits) value = value * 10 + static_cast<double>(Digit(*at_));
    }
    return value;
  }

  bool TryParseDouble(double& value) {
    const bool isNegative = *at_ == '-';
    if (isNegative) ++at_;
    value = ParseDigits(15);
    if (IsInNumber()) {
      if (*at_++ != '.') return false;
      value += ParseFraction();
    }
    if (isNegative) value = -value;
    return !IsInNumber() || ApplyExponent(value);
  }

  double ParseFraction() {
    constexpr std::ptrdiff_t maxDigits = 300;
    const char* first = at_;
    const double digits = ParseDigits(18, maxDigits);
    return digits / powersOfTen_[std::min(at_ - first, maxDigits)];
  }

  // The sign may stand anywhere in the exponent: 1.0e5- is 1.0e-5.
  bool ApplyExponent(double& value) {
    if ((*at_++ | 0x20) != 'e') return false;
    std::size_t exponent = 0;
    bool isNegative = false;
    for (; IsInNumber(); ++at_) {
      if (IsAsciiDigit(*at_)) {
        exponent = std::min<std::size_t>(exponent * 10 + Digit(*at_), powersOfTen_.size());
      } else if (*at_ == '-') {
        isNegative = true;
      } else if (*at_ != '+') {
        return false;
      }
    }
    if (exponent == powersOfTen_.size()) throw std::out_of_range("an exponent is too large");
    value = isNegative ? value / powersOfTen_[exponent] : value * powersOfTen_[exponent];
    return true;
  }

  const char* at_;
  const char* const end_;
  const std::array<double, 309>& powersOfTen_ = PowersOfTen();
  bool success_ = true;
  int depth_ = 0;
  engine::Arena arena_;
  std::vector<Json::Member> members_;  // members of the tables being read
  std::vector<Json> items_;            // items of the lists being read
  std::string_view text_;              // the last string read; points into the input or builder_
  std::string builder_;
  std::string_view name_;                       // the last name read
  std::array<std::string_view, 64> nextNames_;  // by the address of a name: the name that last followed it
  char32_t highSurrogate_ = 0;
};

// A login response has a few MB. The limit is needed because a few packets can decompress to a response of any size,
// and the parsed tree takes up many times as much memory.
constexpr std::size_t kMaxTextSize = 32 << 20;

std::string ReadAll(engine::Stream& stream) {
  std::string bytes;
  std::size_t size = 0, count = 0;
  do {
    size += count;
    if (size > kMaxTextSize) throw std::length_error("the text is too long");
    if (bytes.size() == size) bytes.resize(std::max<std::size_t>(size * 2, 1 << 14));
    count = stream.Read({reinterpret_cast<std::uint8_t*>(&bytes[size]), bytes.size() - size});
  } while (count > 0);
  bytes.resize(size);
  return bytes;
}

}  // namespace

Json JSON::Parse(std::string_view json) {
  try {
    std::string validText;
    if (!engine::IsValidUtf8(json)) {
      validText = engine::ToValidUtf8(json);
      json = validText;
    }
    return ParseContext(json).ParseAll();
  } catch (const std::exception& error) {
    Debug::Log("JSON Parse failed: {0}", error.what());
    return nullptr;
  }
}

Json JSON::Parse(engine::Stream& stream) {
  std::string text;
  try {
    text = engine::DecodeText(ReadAll(stream));
    stream.Close();
  } catch (const std::exception& error) {
    Debug::LogError("JSON.Parse IO Exception. Rethrowing {0}", error.what());
    engine::Guarded("closing a stream after a read error", [&] { stream.Close(); });
    throw;
  }
  return Parse(text);
}

std::string JSON::Stringify(const Json& value) {
  try {
    return value.ToText();
  } catch (const std::length_error& error) {
    Debug::LogError("Failed to serialize: {0}", error.what());
    return {};
  }
}

std::string JSON::Stringify(const IDictionaryConvertable& value) {
  const Json table = value.ToDictionary();
  if (table.IsTable()) return Stringify(table);
  Debug::LogError("Failed to generate IDictionary from IDictionaryConvertable.ToDictionary");
  return {};
}

bool JSON::Stringify(const Json& value, engine::Stream& stream) {
  const std::string text = Stringify(value);
  stream.Write(engine::AsBytes(text));
  stream.Close();
  return !text.empty();
}

bool JSON::Stringify(const Json& value, std::ostream& writer) {
  const std::string text = Stringify(value);
  writer << text;
  return !text.empty() && writer.good();
}

}  // namespace Hux
