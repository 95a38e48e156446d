/*
 * Works out the time left on demand, by taking the seconds since SetRemainingTime and the time
 * from used items off the stored value.
 */
#include "client/ui/items/TimeISDP.h"

#include "client/core/runtime/Time.h"
#include "client/rules/data/ConsumableConfigData.h"
#include "client/rules/data/GameData.h"

float TimeISDP::RemainingTime() const {
  // At 2 units per second, 100 units set 10 seconds ago with 5 units used leave 100 - 5 - 20 = 75.
  return m_remainingTime - m_usedTime - static_cast<float>(UnitsPerSecond() * (Hux::Time::Now() - m_setTS));
}

void TimeISDP::SetRemainingTime(float time) {
  m_remainingTime = time;
  m_setTS = Hux::Time::Now();
}

void TimeISDP::OnUseItem(const Item& item) {
  const ConsumableConfigData* config = WorldRulesFacade::Instance().GetConsumableConfigData(item.id);
  if (config) m_usedTime += config->dataValue * static_cast<float>(UnitsPerSecond());
}
