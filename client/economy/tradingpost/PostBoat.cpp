#include "client/economy/tradingpost/PostBoat.h"

#include "client/economy/tradingpost/TradingPostUtils.h"
#include "client/region/data/BaseData.h"
#include "client/session/LocalPlayerUtils.h"

std::shared_ptr<BuildingData> PostBoat::Building() const {
  return LocalPlayerUtils::HasBase() ? LocalPlayerUtils::HomeBase()->BuildingDataForEntityId(post) : nullptr;
}

const TradingPostData* PostBoat::Post() const {
  const auto building = Building();
  return building ? TradingPostUtils::GetTradingPostData(*LocalPlayerUtils::HomeBase(), building->buildingConfigId)
                  : nullptr;
}

const TradingPostCaravanData* PostBoat::Caravan() const {
  const TradingPostData* data = Post();
  const bool isThere = data && index >= 0 && static_cast<std::size_t>(index) < data->caravans.size();
  return isThere ? &data->caravans[static_cast<std::size_t>(index)] : nullptr;
}
