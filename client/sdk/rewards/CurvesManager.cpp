/*
 * Stores curves by provider and id and evaluates them, with the result limited to the curve's
 * range. AddCurves replaces a provider's whole set, and GetCurveValue returns NaN if the provider
 * or the curve is unknown.
 */
#include "client/sdk/rewards/CurvesManager.h"

#include <cmath>

#include "client/core/data/Dot.h"
#include "engine/core/Find.h"

namespace Hux::Zentro {

CurveData::CurveData(const engine::Json& data)
    : ID(Dot::String("id", data)),
      a(Dot::Single("a", data)),
      exp(Dot::Single("exp", data)),
      b(Dot::Single("b", data)),
      c(Dot::Single("c", data)),
      min(Dot::Integer("min", data, kLowest)),
      max(Dot::Integer("max", data, kHighest)) {}

// Returns the maximum if the result is NaN.
float CurveData::CalculateValue(float x) const {
  float value = a * std::pow(x, exp) + b * x + c;
  // Negated because NaN fails each comparison. It arises, for instance, from a negative x with a
  // fractional exponent.
  if (!(value < static_cast<float>(max))) value = static_cast<float>(max);
  // Applied last, so the minimum wins if it is above the maximum.
  return value > static_cast<float>(min) ? value : static_cast<float>(min);
}

void CurvesManager::AddCurves(std::string_view provider, const engine::Json& curves) {
  if (provider.empty() || !curves.IsList()) return;
  // An empty list thus clears the provider, while data that isn't a list leaves its curves alone.
  CurvesDict& curvesById = _curvesProviders[std::string(provider)] = {};
  for (const engine::Json& each : curves.Items()) {
    // If an id occurs twice, the last valid curve wins.
    if (CurveData curve(each); curve.IsValid()) curvesById.insert_or_assign(curve.ID, curve);
  }
}

float CurvesManager::GetCurveValue(std::string_view provider, std::string_view curveId, float x) const {
  const CurvesDict* curves = engine::FindByKey(_curvesProviders, provider);
  const CurveData* curve = curves ? engine::FindByKey(*curves, curveId) : nullptr;
  return curve ? curve->CalculateValue(x) : NAN;
}

}  // namespace Hux::Zentro
