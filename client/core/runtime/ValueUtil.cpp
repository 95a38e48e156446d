#include "client/core/runtime/ValueUtil.h"

#include <fmt/format.h>

#include <array>
#include <cmath>
#include <stdexcept>

#include "engine/core/Format.h"
#include "engine/core/Saturate.h"
#include "engine/core/Screen.h"
#include "engine/core/Text.h"

namespace Hux::Util {

using engine::Json;

bool FloatEquals(float a, float b, float epsilon) { return std::abs(a - b) <= epsilon; }

int RoundToSignificantDigits(int d, int digits) {
  if (digits < 0) throw std::out_of_range("the number of digits must not be below 0");
  double unit = 1;  // value of the last significant digit
  for (double limit = std::pow(10, digits); std::abs(static_cast<double>(d)) >= limit * unit;) unit *= 10;
  return engine::Saturate<int>(std::nearbyint(d / unit) * unit);
}

std::optional<engine::Color> ParseColour(std::string_view rgba) {
  constexpr std::string_view begin = "rgba(";
  if (!rgba.starts_with(begin) || !rgba.ends_with(')')) return {};
  rgba = rgba.substr(begin.size(), rgba.size() - begin.size() - 1);
  std::array<std::string_view, 4> parts;
  if (std::ranges::count(rgba, ',') != 3) return {};
  for (std::string_view& part : parts) part = engine::TakeUntil(',', rgba);
  const auto r = engine::TextToInteger(parts[0]);
  const auto g = engine::TextToInteger(parts[1]);
  const auto b = engine::TextToInteger(parts[2]);
  const auto a = engine::TextToNumber(parts[3]);
  if (!r || !g || !b || !a) return {};
  return engine::Color{static_cast<float>(*r) / 255, static_cast<float>(*g) / 255, static_cast<float>(*b) / 255,
                       static_cast<float>(*a)};
}

engine::Color ColourFromString(std::string_view rgba, const engine::Color& defaultValue) {
  return ParseColour(rgba).value_or(defaultValue);
}

std::vector<int> GetIntArray(const Json& data) {
  std::vector<int> numbers;
  for (const Json& item : data.Items()) {
    if (const auto number = engine::TextToInteger(engine::Printable(item).ToText())) numbers.push_back(*number);
  }
  return numbers;
}

std::vector<float> GetFloatArray(const Json& data) {
  std::vector<float> numbers;
  for (const Json& item : data.Items()) {
    const auto number = engine::TextToNumber(engine::Printable(item).ToText());
    if (number) numbers.push_back(static_cast<float>(*number));
  }
  return numbers;
}

std::vector<std::string> GroupJoin(const std::vector<std::string>& list, std::size_t count) {
  std::vector<std::string> joinedGroups;
  for (const auto& group : Group(list, count)) joinedGroups.push_back(fmt::format("{}", fmt::join(group, ",")));
  return joinedGroups;
}

Json FromList(const Json& list) {
  if (list.Size() % 2 != 0) throw std::invalid_argument("List must be even length!");
  Json table = Json::Table();
  for (std::size_t i = 0; i < list.Size(); i += 2) {
    const std::string name = engine::Printable(list[i]).ToText();
    if (table.Has(name)) throw std::invalid_argument("duplicate name: " + name);
    table.Set(name, list[i + 1]);
  }
  return table;
}

engine::Rect RectFromPointSize(const engine::Vector2& pt, const engine::Vector2& size) {
  return {pt.x - size.x / 2, pt.y - size.y / 2, size.x, size.y};
}
engine::Vector2 ScreenSize() { return {engine::screen::Width(), engine::screen::Height()}; }
engine::Vector2 ScreenCenter() { return ScreenSize() * 0.5f; }

engine::Vector3 TransformPoint(const engine::Quaternion& rotation, const engine::Vector3& start,
                               const engine::Vector3& local, const engine::Vector3& lossyScale) {
  return start + rotation * (lossyScale * local);
}

engine::Vector3 InverseTransformPoint(const engine::Quaternion& rotation, const engine::Vector3& start,
                                      const engine::Vector3& world, const engine::Vector3& lossyScale) {
  return glm::inverse(rotation) * (world - start) / lossyScale;
}

engine::Vector3 TransformPoint(const engine::Vector3& forward, const engine::Vector3& up, const engine::Vector3& start,
                               const engine::Vector3& local, const engine::Vector3& lossyScale) {
  return TransformPoint(engine::LookRotation(forward, up), start, local, lossyScale);
}

engine::Vector3 InverseTransformPoint(const engine::Vector3& forward, const engine::Vector3& up,
                                      const engine::Vector3& start, const engine::Vector3& world,
                                      const engine::Vector3& lossyScale) {
  return InverseTransformPoint(engine::LookRotation(forward, up), start, world, lossyScale);
}

engine::DateTime UnixTimeStampToDateTime(double unixTimeStamp) {
  constexpr double kYear1 = -62'135'596'800, kEndOfYear9999 = 253'402'300'799;
  const double seconds = std::clamp(unixTimeStamp, kYear1, kEndOfYear9999);
  const std::chrono::milliseconds sinceEpoch(engine::Saturate<std::int64_t>(std::round(seconds * 1000)));
  return engine::ToLocal(engine::DateTime(sinceEpoch));
}

}  // namespace Hux::Util
