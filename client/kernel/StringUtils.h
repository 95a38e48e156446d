#pragma once

#include <string_view>

#include "engine/core/Math.h"

// Vectors and rotations that configuration gives as "x,y,z". What is malformed is logged and gives zero, or no
// rotation.
struct StringUtils {
  // False, and zeros from the first part that is no number on, when `input` does not hold three numbers.
  static bool GetXYZFromCommaSeparatedString(std::string_view input, float& x, float& y, float& z);
  static engine::Vector3 GetVectorFromConfigString(std::string_view vec);
  static engine::Quaternion GetQuaternionFromConfigString(std::string_view vec);  // of angles in degrees
};

struct Extensions {
  static bool CaseInsensitiveContains(std::string_view text, std::string_view value);
};
