/*
 * Splits an item's `methods` once, when the row is read, and answers questions about the pieces.
 * OnRead has to run again if `methods` changes, since the searches use only the stored pieces.
 */
#include "client/rules/data/ConsumableConfigData.h"

#include <algorithm>

#include "engine/core/Find.h"
#include "engine/core/Saturate.h"
#include "engine/core/Text.h"

void ConsumableConfigData::OnRead() {
  m_methods.clear();
  std::string_view rest = methods;
  // Runs once more than there are separators: "a|b" gives two entries.
  for (auto separators = std::ranges::count(rest, '|'); separators >= 0; --separators) {
    m_methods.push_back(engine::TakeUntil('|', rest));
  }
}

bool ConsumableConfigData::Contains(std::string_view method) const { return engine::Contains(m_methods, method); }

bool ConsumableConfigData::Intersects(std::span<const std::string_view> methods) const {
  return std::ranges::any_of(methods, [this](std::string_view method) { return Contains(method); });
}

std::int64_t ConsumableConfigData::SkippedMS() const {
  // Multiplied as double before the conversion, so 1.5 seconds gives 1500.
  return engine::Saturate<std::int64_t>(double{dataValue} * 1000);
}

std::string_view ConsumableConfigData::GetMethodWithToken(std::string_view token) const {
  const std::string_view* method =
      engine::FindIf(m_methods, [token](std::string_view each) { return engine::ContainsText(each, token); });
  return method ? *method : std::string_view();
}
