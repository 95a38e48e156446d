/*
 * Offers stateless helpers that read the parts of a matrix, either into separate values or
 * straight into a scene object, and build a matrix that only translates.
 */
#pragma once

#include "engine/core/Math.h"

namespace engine {
// Declared only, since the object is passed by reference and its definition is needed just in the
// source file.
class SceneObject;
}

// Splits transformation matrices into position, rotation and scale. A mirrored axis gets a positive scale.
struct TransformUtils {
  static constexpr engine::Quaternion IdentityQuaternion = engine::kNoRotation;
  static constexpr engine::Matrix IdentityMatrix{1};

  // Drops the fourth component of the column.
  static engine::Vector3 ExtractTranslationFromMatrix(const engine::Matrix& matrix) { return matrix[3]; }
  static engine::Quaternion ExtractRotationFromMatrix(const engine::Matrix& matrix);
  static engine::Vector3 ExtractScaleFromMatrix(const engine::Matrix& matrix);
  static void DecomposeMatrix(const engine::Matrix& matrix, engine::Vector3& localPosition,
                              engine::Quaternion& localRotation, engine::Vector3& localScale);
  // Sets the object's local values, so the matrix must be relative to its parent.
  static void SetTransformFromMatrix(engine::SceneObject& transform, const engine::Matrix& matrix);
  static engine::Matrix TranslationMatrix(const engine::Vector3& offset);
};
