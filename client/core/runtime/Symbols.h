/*
 * Defines the languages and countries the program knows, and the tables that translate text codes
 * into them. The tables are constant arrays of pairs, and one template, Find, searches them from
 * code to value, so lookups also work at compile time. CodeOf goes the other way and depends on
 * the order of LanguageCode. A new language or country needs an enum value and also a row in the
 * matching tables, or lookups will give Unknown.
 */
#pragma once

#include <cstddef>
#include <cstdint>
#include <string>
#include <string_view>
#include <type_traits>
#include <utility>

namespace Hux {

// The numbers are written out, so adding a language in the middle does not shift the others. A new
// one should take the next free number, 19.
enum class Language : std::int32_t {
  // The result of a failed lookup, and also the value of a zero-initialized Language.
  Unknown = 0,
  English = 1,
  French = 2,
  Italian = 3,
  German = 4,
  Spanish = 5,
  Portuguese = 6,
  Russian = 7,
  Korean = 8,
  ChineseSimplified = 9,
  ChineseTraditional = 10,
  Japanese = 11,
  Turkish = 12,
  Arabic = 13,
  Indonesian = 14,
  Thai = 15,
  Norwegian = 16,
  Dutch = 17,
  Swedish = 18,
};

// Listed alphabetically with matching numbers. A country added in its alphabetical place should
// still take the next free number, 36, because renumbering would change the meaning of any number
// kept elsewhere.
enum class Country : std::int32_t {
  Unknown = 0,
  Argentina = 1,
  Bolivia = 2,
  Brazil = 3,
  Canada = 4,
  Chile = 5,
  China = 6,
  Colombia = 7,
  CostaRica = 8,
  DominicanRepublic = 9,
  Ecuador = 10,
  ElSalvador = 11,
  France = 12,
  Germany = 13,
  Guatemala = 14,
  Honduras = 15,
  HongKong = 16,
  Indonesia = 17,
  Italy = 18,
  Japan = 19,
  Korea = 20,
  Mexico = 21,
  Nicaragua = 22,
  Panama = 23,
  Paraguay = 24,
  Peru = 25,
  Portugal = 26,
  Russia = 27,
  Spain = 28,
  Sweden = 29,
  Taiwan = 30,
  Thailand = 31,
  Turkey = 32,
  Uruguay = 33,
  USA = 34,
  Venezuela = 35,
};

// Codes of languages and countries. They are case-sensitive.
struct Symbols {
  // The infinity and degree signs, written as escapes so that they do not depend on the encoding
  // of the source file. In UTF-8 they take three and two bytes, so size() is not the number of
  // characters.
  static constexpr std::string_view Infinity = "\u221E", Degrees = "\u00B0";
  static constexpr std::string_view LocIdPrefix = "ID_";  // of text ids

  // The first code listed for a language is its canonical one.
  static constexpr std::pair<std::string_view, Language> LanguageCode[] = {
      {"en", Language::English},
      {"fr", Language::French},
      {"fr-CA", Language::French},
      {"fr-FR", Language::French},
      {"fr-CH", Language::French},
      {"fr-BE", Language::French},
      {"it", Language::Italian},
      {"it-IT", Language::Italian},
      {"it-CH", Language::Italian},
      {"de", Language::German},
      {"de-DE", Language::German},
      {"de-CH", Language::German},
      {"de-AT", Language::German},
      {"de-LI", Language::German},
      {"es", Language::Spanish},
      {"es-SP", Language::Spanish},
      {"es-MX", Language::Spanish},
      {"es-US", Language::Spanish},
      {"pt", Language::Portuguese},
      {"pt-BR", Language::Portuguese},
      {"pt-PT", Language::Portuguese},
      {"ru", Language::Russian},
      {"ko", Language::Korean},
      {"zh-Hans", Language::ChineseSimplified},
      {"zh-Hant", Language::ChineseTraditional},
      {"ja", Language::Japanese},
      {"tr", Language::Turkish},
      {"no", Language::Norwegian},
      {"nb", Language::Norwegian},
      {"nn", Language::Norwegian},
      {"nb-NO", Language::Norwegian},
      {"nn-NO", Language::Norwegian},
      {"sv", Language::Swedish},
      {"sv-SE", Language::Swedish},
      {"th", Language::Thai},
      {"th-TH", Language::Thai},
      {"id", Language::Indonesian},
      {"id-ID", Language::Indonesian},
  };

  // The regional culture of each language, used if no region is given.
  static constexpr std::pair<std::string_view, std::string_view> DefaultCultureLanguageCode[] = {
      {"en", "en-US"}, {"fr", "fr-FR"}, {"it", "it-IT"},      {"de", "de-DE"},      {"es", "es-ES"}, {"pt", "pt-PT"},
      {"ru", "ru-RU"}, {"ko", "ko-KR"}, {"zh-Hans", "zh-CN"}, {"zh-Hant", "zh-TW"}, {"ja", "ja-JP"}, {"tr", "tr-TR"},
      {"no", "nb-NO"}, {"nb", "nb-NO"}, {"th", "th-TH"},      {"id", "id-ID"},
  };

  // These codes join language and region with an underscore, so "fr_CA" is found here and "fr-CA"
  // only in LanguageCode. The two tables also cover different languages: Arabic and Dutch appear
  // only here, Swedish only there. Several locales may share a language, as zh_HK and zh_TW do.
  static constexpr std::pair<std::string_view, Language> FacebookLocaleCode[] = {
      {"de_DE", Language::German},
      {"en_GB", Language::English},
      {"en_PI", Language::English},
      {"en_UD", Language::English},
      {"en_US", Language::English},
      {"es_ES", Language::Spanish},
      {"es_LA", Language::Spanish},
      {"fr_CA", Language::French},
      {"fr_FR", Language::French},
      {"it_IT", Language::Italian},
      {"ja_JP", Language::Japanese},
      {"ko_KR", Language::Korean},
      {"pt_BR", Language::Portuguese},
      {"pt_PT", Language::Portuguese},
      {"ru_RU", Language::Russian},
      {"tr_TR", Language::Turkish},
      {"zh_CN", Language::ChineseSimplified},
      {"zh_HK", Language::ChineseTraditional},
      {"zh_TW", Language::ChineseTraditional},
      {"ar_AR", Language::Arabic},
      {"nl_NL", Language::Dutch},
      {"nl_BE", Language::Dutch},
      {"nb_NO", Language::Norwegian},
      {"nn_NO", Language::Norwegian},
      {"th_TH", Language::Thai},
      {"id_ID", Language::Indonesian},
  };

  // Of the languages in the enum, only Arabic is written from right to left.
  static constexpr Language RightToLeftLanguages[] = {Language::Arabic};

  // Two-letter ISO country codes, one row for each Country except Unknown. A country added here
  // also gets the suffix "ENG" from Misc::GetLocaleSuffix until it has a case there.
  static constexpr std::pair<std::string_view, Country> CountryCode[] = {
      {"AR", Country::Argentina}, {"BO", Country::Bolivia},    {"BR", Country::Brazil},
      {"CA", Country::Canada},    {"CL", Country::Chile},      {"CN", Country::China},
      {"CO", Country::Colombia},  {"CR", Country::CostaRica},  {"DO", Country::DominicanRepublic},
      {"EC", Country::Ecuador},   {"SV", Country::ElSalvador}, {"FR", Country::France},
      {"DE", Country::Germany},   {"GT", Country::Guatemala},  {"HN", Country::Honduras},
      {"HK", Country::HongKong},  {"ID", Country::Indonesia},  {"IT", Country::Italy},
      {"JP", Country::Japan},     {"KR", Country::Korea},      {"MX", Country::Mexico},
      {"NI", Country::Nicaragua}, {"PA", Country::Panama},     {"PY", Country::Paraguay},
      {"PT", Country::Portugal},  {"PE", Country::Peru},       {"RU", Country::Russia},
      {"ES", Country::Spain},     {"SE", Country::Sweden},     {"TH", Country::Thailand},
      {"TW", Country::Taiwan},    {"TR", Country::Turkey},     {"UY", Country::Uruguay},
      {"US", Country::USA},       {"VE", Country::Venezuela},
  };

  // Unknown when the table lacks the code.
  static constexpr Language FindLanguage(std::string_view code) { return Find(LanguageCode, code, Language::Unknown); }
  // "PE" gives Peru, but "pe" gives Unknown, so callers must pass capitals.
  static constexpr Country FindCountry(std::string_view code) { return Find(CountryCode, code, Country::Unknown); }

  // Returns the canonical code of a language, or its name in lower case if it has no code.
  static std::string CodeOf(Language language);

  // The table is taken by reference to keep its size, which the compiler deduces.
  // std::type_identity_t keeps the default out of the deduction, so Value comes from the table
  // alone and the default merely has to convert to it.
  template <class Value, std::size_t size>
  static constexpr Value Find(const std::pair<std::string_view, Value> (&table)[size], std::string_view code,
                              std::type_identity_t<Value> defaultValue) {
    // Compares whole codes in table order and never shortens them: "fr-CA" is found because it has
    // its own row, while "en-US" has none in LanguageCode and gives the default, even though "en"
    // is listed. For a repeated code, the first row would win.
    for (const auto& [name, value] : table) {
      if (name == code) return value;
    }
    return defaultValue;
  }
};

}  // namespace Hux
