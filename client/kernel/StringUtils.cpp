#include "client/kernel/StringUtils.h"

#include <optional>
#include <string>

#include "engine/core/Log.h"
#include "engine/core/Text.h"

// Also accepts "1-" and "(1)" for -1, and ignores a currency symbol.
static std::optional<double> ReadNumber(std::string_view part) {
  constexpr std::string_view kCurrency = "¤";
  std::string text(engine::Trim(part));
  if (const std::size_t at = text.find(kCurrency); at != text.npos) {
    text.erase(at, kCurrency.size());
    text = std::string(engine::Trim(text));
  }
  if (text.starts_with('(') && text.ends_with(')')) {
    text = "-" + text.substr(1, text.size() - 2);
  } else if (text.ends_with('-') || text.ends_with('+')) {
    text = text.back() + text.substr(0, text.size() - 1);
  }
  return engine::TextToNumber(text);
}

bool StringUtils::GetXYZFromCommaSeparatedString(std::string_view input, float& x, float& y, float& z) {
  x = y = z = 0;
  if (input.empty()) return false;
  if (std::count(input.begin(), input.end(), ',') != 2) {
    engine::log::Warning("Input string is malformed. Should be x,y,z but was:{}", input);
    return false;
  }
  for (float* number : {&x, &y, &z}) {
    const auto parsed = ReadNumber(engine::TakeUntil(',', input));
    if (!parsed) return false;
    *number = static_cast<float>(*parsed);
  }
  return true;
}

engine::Vector3 StringUtils::GetVectorFromConfigString(std::string_view vec) {
  float x, y, z;
  if (GetXYZFromCommaSeparatedString(vec, x, y, z)) return {x, y, z};
  engine::log::Warning("Vector string is malformed. Should be x,y,z but was:{}", vec);
  return engine::Vector3(0);
}

engine::Quaternion StringUtils::GetQuaternionFromConfigString(std::string_view vec) {
  float x, y, z;
  if (GetXYZFromCommaSeparatedString(vec, x, y, z)) return engine::FromEuler({x, y, z});
  engine::log::Warning("Quaternion string is malformed. Should be x,y,z but was:{}", vec);
  return engine::kNoRotation;
}

bool Extensions::CaseInsensitiveContains(std::string_view text, std::string_view value) {
  return engine::ContainsText(engine::ToLower(text), engine::ToLower(value));
}
