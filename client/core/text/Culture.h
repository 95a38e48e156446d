#pragma once

#include <string>
#include <string_view>

#include "engine/core/DateTime.h"
#include "engine/core/Format.h"

namespace Hux {

// The conventions of a language, or of a language in one region, for numbers, dates and letter case.
class Culture {
 public:
  explicit Culture(const std::string& code);           // "de" or "de-AT"; throws if the language is unknown
  static std::string NameOf(const std::string& code);  // the language's own name for itself: "Deutsch" for "de"

  bool IsNeutral() const { return isNeutral_; }  // true for a language without a region
  const std::string& DecimalSeparator() const { return decimal_; }

  // `format` is a format specifier of engine::Format, such as "N0".
  std::string FormatNumber(const engine::Printable& value, std::string_view format = {}) const;
  std::string FormatPrice(double amount, std::string_view currency) const;  // "€0.99" or "0,99 €", for "EUR"
  std::string FormatShortDate(engine::DateTime date) const;
  std::string ToLower(std::string_view text) const;
  std::string ToUpper(std::string_view text) const;  // a sharp s becomes SS

 private:
  std::string locale_;  // the locale's name in ICU
  bool isNeutral_ = false;
  std::string decimal_, group_, minus_;
};

}  // namespace Hux
