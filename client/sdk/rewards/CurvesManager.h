#pragma once

#include <cstdint>
#include <functional>
#include <limits>
#include <map>
#include <string>
#include <string_view>

#include "client/sdk/hub/SubSystem.h"

namespace Hux::Zentro {

// a * x ^ exp + b * x + c, no less than min and no more than max.
struct CurveData {
  static constexpr std::int32_t kLowest = std::numeric_limits<std::int32_t>::min();
  static constexpr std::int32_t kHighest = std::numeric_limits<std::int32_t>::max();

  std::string ID;
  float a = 0, exp = 0, b = 0, c = 0;
  std::int32_t min = kLowest, max = kHighest;

  CurveData() = default;
  explicit CurveData(const engine::Json& data);
  bool IsValid() const { return !ID.empty(); }
  float CalculateValue(float x) const;
};

// Evaluates curves that the backend's services define, for example for prices.
class CurvesManager : public SubSystem {
 public:
  void AddCurves(std::string_view provider, const engine::Json& curves);  // replaces the provider's earlier curves
  float GetCurveValue(std::string_view provider, std::string_view curveId, float x) const;  // NaN: no such curve

  std::string Name() const override { return "curves"; }
  void Initialize(const Config&) override {}
  void Connect() override { SetState(SubSystemState::Connected); }
  void Disconnect(bool /*isLogout*/) override { _curvesProviders.clear(); }

 private:
  using CurvesDict = std::map<std::string, CurveData, std::less<>>;
  std::map<std::string, CurvesDict, std::less<>> _curvesProviders;
};

}  // namespace Hux::Zentro
