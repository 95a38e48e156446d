#pragma once

#include <algorithm>
#include <optional>
#include <ranges>
#include <span>
#include <string>
#include <string_view>
#include <vector>

#include "engine/core/DateTime.h"
#include "engine/core/Enum.h"
#include "engine/core/Json.h"
#include "engine/core/Math.h"
#include "engine/core/Text.h"

// Values: read from texts, rounded, grouped, and points turned from one space into another.
namespace Hux::Util {

// The member of that name in any letter case, or of that number. Anything else gives the enumeration's zero.
template <class T>
T GetEnumValueFromString(std::string_view s) {
  return engine::ParseEnum<T>(s).value_or(T());
}

template <class T>
std::vector<T> GetEnumValues() {  // ascending
  std::vector<T> values;
  for (const engine::EnumMember& member : engine::EnumMembers<T>()) values.push_back(static_cast<T>(member.value));
  return values;
}

bool FloatEquals(float a, float b, float epsilon);  // they differ by `epsilon` at most
// 12345 with 2 digits is 12000. A half goes to the even digit. Throws std::out_of_range below 0 digits.
int RoundToSignificantDigits(int d, int digits);

// "rgba(255,0,0,0.5)", where the first three go to 255 and the last to 1.
std::optional<engine::Color> ParseColour(std::string_view rgba);
engine::Color ColourFromString(std::string_view rgba, const engine::Color& defaultValue);
// The items that are numbers, or texts of such; the others are left out.
std::vector<int> GetIntArray(const engine::Json& data);
std::vector<float> GetFloatArray(const engine::Json& data);

// Lists of `count` successive items; the last may be shorter.
template <class T>
std::vector<std::vector<T>> Group(const std::vector<T>& list, std::size_t count) {
  std::vector<std::vector<T>> groups;
  for (std::size_t i = 0; i < list.size(); i += count) {
    const std::span<const T> rest = std::span(list).subspan(i);
    const auto group = rest.first(std::min(count, rest.size()));
    groups.emplace_back(group.begin(), group.end());
  }
  return groups;
}
std::vector<std::string> GroupJoin(const std::vector<std::string>& list, std::size_t count);  // with "," between them
// A table from a list of names and values in turn. Throws std::invalid_argument when a value is missing or a name comes
// twice.
engine::Json FromList(const engine::Json& list);

engine::Rect RectFromPointSize(const engine::Vector2& pt, const engine::Vector2& size);  // around the point
engine::Vector2 ScreenSize();
engine::Vector2 ScreenCenter();

// Between the world and the space of an object that stands at `start`, is turned by `rotation` and scaled.
engine::Vector3 TransformPoint(const engine::Quaternion& rotation, const engine::Vector3& start,
                               const engine::Vector3& local, const engine::Vector3& lossyScale = engine::Vector3(1));
engine::Vector3 InverseTransformPoint(const engine::Quaternion& rotation, const engine::Vector3& start,
                                      const engine::Vector3& world,
                                      const engine::Vector3& lossyScale = engine::Vector3(1));

engine::DateTime UnixTimeStampToDateTime(double unixTimeStamp);  // local

}  // namespace Hux::Util
