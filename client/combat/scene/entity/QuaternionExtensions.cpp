/*
 * Normalizes quaternions, takes rotations out of matrices, and writes both types to the log as
 * single lines.
 */
#include "client/combat/scene/entity/QuaternionExtensions.h"

#include "client/kernel/TransformUtils.h"
#include "engine/core/Format.h"
#include "engine/core/Log.h"

// Divides by the length, so (0, 0, 0, 2) becomes (0, 0, 0, 1). The test avoids a division by zero,
// which would fill the result with NaN.
engine::Quaternion QuaternionExtensions::Normalized(const engine::Quaternion& q) {
  const float magnitude = GetMagnitude(q);
  return magnitude > 0 ? q * (1 / magnitude) : q;
}

engine::Quaternion QuaternionExtensions::FromMatrix(const engine::Matrix& m) {
  return TransformUtils::ExtractRotationFromMatrix(m);
}

void QuaternionExtensions::LogValue(const engine::Quaternion& q, std::string_view label) {
  engine::log::Write(engine::log::Level::Log, engine::Format("{0}: {1} {2} {3} {4}", label, q.x, q.y, q.z, q.w));
}

// The first index is the column, so each printed group is a row, and a translation appears as the
// last number of r1 to r3.
void Matrix44Extensions::LogValue(const engine::Matrix& m, std::string_view label) {
  engine::log::Write(engine::log::Level::Log,
                     engine::Format("{0}: r1[{1} {2} {3} {4}] r2[{5} {6} {7} {8}] r3[{9} {10} {11} {12}] "
                                    "r4[{13} {14} {15} {16}]",
                                    label, m[0][0], m[1][0], m[2][0], m[3][0], m[0][1], m[1][1], m[2][1], m[3][1],
                                    m[0][2], m[1][2], m[2][2], m[3][2], m[0][3], m[1][3], m[2][3], m[3][3]));
}
