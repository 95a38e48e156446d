/*
 * Runs the window of one harvester, from the camera's close-up to the collect button. Open starts
 * the close-up and passes the building on, SetupWindow takes it over, and TeardownWindow undoes
 * both steps. While the window is open, OnUpdate follows the growing yield, and updates of the
 * home base replace the building record or close the window. Collecting is left to
 * HarvestingManager.
 */
#include "client/region/harvest/HarvesterPopup.h"

#include <algorithm>
#include <stdexcept>

#include "client/core/runtime/Time.h"
#include "client/core/text/Localizer.h"
#include "client/economy/crafting/CraftUIController.h"
#include "client/fx/AudioClick.h"
#include "client/region/BaseManager.h"
#include "client/region/data/RegionHarvestUtils.h"
#include "client/region/harvest/HarvestingManager.h"
#include "client/region/scene/BuildingCloseUp.h"
#include "client/rules/data/BuildingRows.h"
#include "client/session/FeatureKillManager.h"
#include "client/session/LocalPlayerUtils.h"
#include "client/ui/view/Dispatcher.h"

REGISTER_CLASS(HarvesterPopup, NoxPopup);

void HarvesterPopup::Open(const Building& building) {
  // Paired with BuildingCloseUp::End in TeardownWindow.
  BuildingCloseUp::Begin(*building);
  Show<HarvesterPopup>(building);
}

void HarvesterPopup::SetupWindow() {
  buildingData = InitData<Building>();
  // Thrown before instance_ is set, so a popup without a building is not registered as the open
  // one.
  if (!buildingData) throw std::invalid_argument("HarvesterPopup > SetupWindow > initInfo data structure missing.");
  instance_ = this;
  CraftUIController::SetCurrentWindow(*this);
  SetHudState(HUDVisibilityFlags::MinimalNoBlur, HUDCurrencyFlags::Minimal, buildingData);
  Listen<BaseManager>(&BaseManager::onBaseUpdated, &HarvesterPopup::OnBaseUpdated);
  InitHarvester();
  NoxPopup::SetupWindow();
}

void HarvesterPopup::TeardownWindow() {
  NoxPopup::TeardownWindow();
  instance_ = nullptr;
  BuildingCloseUp::End();
  // Sent after instance_ is cleared, so handlers that ask IsOpen() get false. Harvester answers by
  // bringing its animation and effects up to date.
  ReactiveViewLayer::Dispatcher::Dispatch(HarvesterPopupClose{});
}

void HarvesterPopup::InitHarvester() {
  // No real amount is -1, so the next OnUpdate is sure to write the capacity label again.
  prevYield = prevMax = -1;
  const HarvesterConfig* config = RegionHarvestUtils::GetHarvesterConfig(buildingData.get());
  if (!config) return;
  // The units per hour are rounded down before multiplying: a TimePerUnit of 7 gives 514, and a
  // BasketCount of 2 makes that 1028. A time below 1 counts as 1, which prevents a division by
  // zero.
  const std::int64_t perHour = std::int64_t{config->BasketCount} * (3600 / std::max(1, config->TimePerUnit));
  rateLbl->SetText(Hux::Localizer::Substitute("ID_RATE_PER_HOUR", "number", perHour));
}

// An upgrade may have ended, or the backend may have replaced the building's record.
void HarvesterPopup::OnBaseUpdated(const std::shared_ptr<BaseData>& base) {
  if (base != LocalPlayerUtils::HomeBase()) return;
  const Building building = base->BuildingDataForEntityId(buildingData->entityId);
  // The home base no longer has this building, so there is nothing left to show.
  if (!building) return CloseWindow();
  buildingData = building;
  InitHarvester();
}

void HarvesterPopup::OnUpdate() {
  const HarvesterConfig* config = RegionHarvestUtils::GetHarvesterConfig(buildingData.get());
  if (!config) return;
  const std::int32_t maxYield = RegionHarvestUtils::GetMaxYield(*buildingData, *config);
  const float yield = RegionHarvestUtils::GetYield(*buildingData, *config, Hux::Time::NowMS());
  // Fractions are cut off and the amount is capped: with a maximum of 10, a yield of 6.9 shows as
  // 6 and 12.3 as 10.
  const auto fullUnits = std::min(static_cast<std::int32_t>(yield), maxYield);
  // Runs on every update, so the text is rebuilt only when a displayed number changes.
  if (fullUnits == prevYield && maxYield == prevMax) return;
  prevYield = fullUnits;
  prevMax = maxYield;
  const std::string amount = Hux::Localizer::FormatInteger(fullUnits);
  const std::string capacity = Hux::Localizer::FormatInteger(maxYield);
  capacityLbl->SetText(Hux::Localizer::Substitute("ID_BASIC_RATIO", {{"number1", amount}, {"number2", capacity}}));
}

void HarvesterPopup::OnCollect() {
  // The window stays open either way, and OnUpdate picks up the new amount.
  if (HarvestingManager::Instance().Collect(buildingData)) {
    AudioCollect::Play();
  } else {
    AudioError::Play();
  }
}

void HarvesterPopup::OnBoost() {
  AudioClick::Play();
  FeatureKillManager::DisabledUI();
}
