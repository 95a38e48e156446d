#pragma once

#include <algorithm>
#include <cstddef>
#include <optional>
#include <span>
#include <string>
#include <string_view>
#include <vector>

#include "engine/core/DateTime.h"
#include "engine/core/Enum.h"
#include "engine/core/Json.h"
#include "engine/core/Math.h"

// Helpers for values: parsing, rounding, grouping, and conversion of points between spaces.
namespace Hux::Util {

// Holds a value that several owners share and change.
template <class T>
struct ValueWrapper {
  T Value{};
  operator const T&() const { return Value; }
};

// Returns the enumerator with this name, in any letter case, or with this number; otherwise zero.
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

bool FloatEquals(float a, float b, float epsilon);  // whether they differ by at most `epsilon`
// Rounds 12345 with 2 digits to 12000. Ties go to the even digit. Throws std::out_of_range if `digits` is negative.
int RoundToSignificantDigits(int d, int digits);

// Reads "rgba(255,0,0,0.5)": red, green and blue range from 0 to 255, alpha from 0 to 1.
std::optional<engine::Color> ParseColour(std::string_view rgba);
engine::Color ColourFromString(std::string_view rgba, const engine::Color& defaultValue);
// Returns the items that are numbers or numeric strings, and skips the others.
std::vector<int> GetIntArray(const engine::Json& data);
std::vector<float> GetFloatArray(const engine::Json& data);  // likewise

// Splits the list into lists of `count` items; the last one may be shorter.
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
// Joins the items of each group with ",".
std::vector<std::string> GroupJoin(const std::vector<std::string>& list, std::size_t count);
// Builds a table from a list of alternating names and values. Throws std::invalid_argument if a value is missing or a
// name is repeated.
engine::Json FromList(const engine::Json& list);

engine::Rect RectFromPointSize(const engine::Vector2& pt, const engine::Vector2& size);  // centered at `pt`
engine::Vector2 ScreenSize();
engine::Vector2 ScreenCenter();

// Converts a point to world space from the local space of an object with this position, rotation and scale.
engine::Vector3 TransformPoint(const engine::Quaternion& rotation, const engine::Vector3& start,
                               const engine::Vector3& local, const engine::Vector3& lossyScale = engine::Vector3(1));
// The inverse: converts a point from world space to the object's local space.
engine::Vector3 InverseTransformPoint(const engine::Quaternion& rotation, const engine::Vector3& start,
                                      const engine::Vector3& world,
                                      const engine::Vector3& lossyScale = engine::Vector3(1));
// Like the functions above, but the object's rotation is given by the directions of its +z and +y axes.
engine::Vector3 TransformPoint(const engine::Vector3& forward, const engine::Vector3& up, const engine::Vector3& start,
                               const engine::Vector3& local, const engine::Vector3& lossyScale = engine::Vector3(1));
engine::Vector3 InverseTransformPoint(const engine::Vector3& forward, const engine::Vector3& up,
                                      const engine::Vector3& start, const engine::Vector3& world,
                                      const engine::Vector3& lossyScale = engine::Vector3(1));

engine::DateTime UnixTimeStampToDateTime(double unixTimeStamp);  // in local time

}  // namespace Hux::Util
