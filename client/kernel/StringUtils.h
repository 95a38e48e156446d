#pragma once

#include <string_view>

#include "engine/core/Math.h"

// Parses vectors and rotations written as "x,y,z" in configuration files. Malformed strings are logged, and become zero
// or no rotation.
struct StringUtils {
  // Returns false if `input` is not three numbers. The first part that is not a number, and all parts after it, become
  // 0.
  static bool GetXYZFromCommaSeparatedString(std::string_view input, float& x, float& y, float& z);
  static engine::Vector3 GetVectorFromConfigString(std::string_view vec);
  static engine::Quaternion GetQuaternionFromConfigString(std::string_view vec);  // the numbers are angles in degrees
};

struct Extensions {
  static bool CaseInsensitiveContains(std::string_view text, std::string_view value);
};
