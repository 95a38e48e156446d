/*
 * Takes a matrix apart by its columns: the first three hold the rotated and scaled axes, the
 * fourth the translation. Each part is computed from the matrix alone, so the extraction steps can
 * run in any order.
 */
#include "client/kernel/TransformUtils.h"

#include "engine/scene/SceneObject.h"

using engine::Matrix;
using engine::Quaternion;
using engine::Vector3;

Quaternion TransformUtils::ExtractRotationFromMatrix(const Matrix& matrix) {
  // The z column gives the forward direction and the y column the up direction; the x column is
  // not consulted.
  return engine::LookRotation(matrix[2], matrix[1]);
}

Vector3 TransformUtils::ExtractScaleFromMatrix(const Matrix& matrix) {
  // Rotation keeps lengths, so a scale of (2, 3, 4) leaves columns of length 2, 3 and 4.
  return {glm::length(matrix[0]), glm::length(matrix[1]), glm::length(matrix[2])};
}

void TransformUtils::DecomposeMatrix(const Matrix& matrix, Vector3& localPosition, Quaternion& localRotation,
                                     Vector3& localScale) {
  localPosition = ExtractTranslationFromMatrix(matrix);
  localRotation = ExtractRotationFromMatrix(matrix);
  localScale = ExtractScaleFromMatrix(matrix);
}

void TransformUtils::SetTransformFromMatrix(engine::SceneObject& transform, const Matrix& matrix) {
  transform.SetLocalPosition(ExtractTranslationFromMatrix(matrix));
  transform.SetLocalRotation(ExtractRotationFromMatrix(matrix));
  transform.SetLocalScale(ExtractScaleFromMatrix(matrix));
}

Matrix TransformUtils::TranslationMatrix(const Vector3& offset) {
  Matrix matrix = IdentityMatrix;
  matrix[3] = {offset, 1};
  return matrix;
}
