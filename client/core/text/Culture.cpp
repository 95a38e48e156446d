/*
 * Applies the conventions of one locale to numbers, prices, short dates and letter case by means
 * of ICU. The constructor resolves the language code once and stores the ICU name of the locale
 * with three number symbols. FormatNumber needs just these symbols, whereas prices and dates build
 * an ICU formatter from the stored name on each call and throw if that fails.
 */
#include "client/core/text/Culture.h"

#include <unicode/bytestream.h>
#include <unicode/casemap.h>
#include <unicode/dcfmtsym.h>
#include <unicode/numfmt.h>
#include <unicode/smpdtfmt.h>

#include <memory>
#include <stdexcept>

namespace Hux {
namespace {

std::string Symbol(const icu::DecimalFormatSymbols& symbols, icu::DecimalFormatSymbols::ENumberFormatSymbol which) {
  std::string text;
  return symbols.getSymbol(which).toUTF8String(text);
}

}  // namespace

Culture::Culture(const std::string& code) {
  UErrorCode error = U_ZERO_ERROR;
  icu::Locale locale = icu::Locale::forLanguageTag(code, error);
  if (U_FAILURE(error) || !*locale.getISO3Language()) throw std::invalid_argument("unknown language " + code);
  // Must precede getName, so that the stored name carries the keyword and the formatters for
  // prices and dates use these digits too.
  locale.setKeywordValue("numbers", "latn", error);  // digits are 0 to 9 in every language
  locale_ = locale.getName();
  isNeutral_ = !*locale.getCountry();
  const icu::DecimalFormatSymbols symbols(locale, error);
  decimal_ = Symbol(symbols, icu::DecimalFormatSymbols::kDecimalSeparatorSymbol);
  group_ = Symbol(symbols, icu::DecimalFormatSymbols::kGroupingSeparatorSymbol);
  minus_ = Symbol(symbols, icu::DecimalFormatSymbols::kMinusSignSymbol);
}

std::string Culture::NameOf(const std::string& code) {
  if (code.empty()) return {};
  const icu::Locale language(code.c_str());
  icu::UnicodeString name;
  std::string text;
  // Some languages write their own name in lower case: "français" becomes "Français".
  language.getDisplayName(language, name).toTitle(nullptr, language).toUTF8String(text);
  return text;
}

std::string Culture::FormatNumber(const engine::Printable& value, std::string_view format) const {
  std::string text;
  // A single pass keeps the symbols apart: in German, "1,234.5" becomes "1.234,5". Replacing all
  // commas first and then all points would also change the new points.
  for (const char c : value.ToText(format)) {
    switch (c) {
      case '.': text += decimal_; break;
      case ',': text += group_; break;
      case '-': text += minus_; break;
      default: text += c;
    }
  }
  return text;
}

std::string Culture::FormatPrice(double amount, std::string_view currency) const {
  UErrorCode error = U_ZERO_ERROR;
  const std::unique_ptr<icu::NumberFormat> format(icu::NumberFormat::createCurrencyInstance(locale_.c_str(), error));
  if (U_SUCCESS(error)) format->setCurrency(icu::UnicodeString::fromUTF8(currency).getTerminatedBuffer(), error);
  if (U_FAILURE(error)) throw std::runtime_error("this language has no format for prices");
  icu::UnicodeString text;
  std::string out;
  return format->format(amount, text).toUTF8String(out);
}

std::string Culture::FormatShortDate(engine::DateTime date) const {
  UErrorCode error = U_ZERO_ERROR;
  const std::unique_ptr<icu::DateFormat> format(
      icu::DateFormat::createInstanceForSkeleton("yMd", locale_.c_str(), error));
  if (U_FAILURE(error)) throw std::runtime_error("this language has no format for dates");
  // A calendar day arrives as midnight UTC, which a time zone west of it would show as the day
  // before.
  format->setTimeZone(*icu::TimeZone::getGMT());
  // Rounds down before 1970 too, where a duration_cast would round towards zero and could reach
  // the next day.
  const auto sinceEpoch = std::chrono::floor<std::chrono::milliseconds>(date.time_since_epoch());
  icu::UnicodeString text;
  std::string out;
  return format->format(static_cast<UDate>(sinceEpoch.count()), text).toUTF8String(out);
}

std::string Culture::ToLower(std::string_view text) const {
  std::string out;
  // The size is a hint for the buffer; the result may be longer.
  icu::StringByteSink<std::string> sink(&out, static_cast<std::int32_t>(text.size()));
  UErrorCode error = U_ZERO_ERROR;
  icu::CaseMap::utf8ToLower(locale_.c_str(), 0, text, sink, nullptr, error);
  return out;
}

std::string Culture::ToUpper(std::string_view text) const {
  std::string out;
  icu::StringByteSink<std::string> sink(&out, static_cast<std::int32_t>(text.size()));
  UErrorCode error = U_ZERO_ERROR;
  icu::CaseMap::utf8ToUpper(locale_.c_str(), 0, text, sink, nullptr, error);
  return out;
}

}  // namespace Hux
