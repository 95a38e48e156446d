/*
 * Drives the item picker for a building upgrade in progress. The constructor passes the remaining
 * milliseconds to the base class, and RemainingTime then feeds the choice of card, the progress
 * display and the decision to close. Selecting a card stores the time it skips, which OnProgress
 * hands to the display on a refresh. Using an item queues a command and then calls the owner's
 * callback, while buying through dispatches one action that ends the whole upgrade.
 */
#include "client/region/windows/BuildingRushISDP.h"

#include "client/core/runtime/Time.h"
#include "client/core/runtime/Util.h"
#include "client/economy/rush/LocalGameExchange.h"
#include "client/region/BuildingActions.h"
#include "client/region/data/LocalBuildingUtils.h"
#include "client/rules/data/BuildingRows.h"
#include "client/rules/data/ConsumableConfigData.h"
#include "client/session/commands/RegionCommands.h"
#include "client/session/LocalPlayerUtils.h"
#include "client/session/ZindleManager.h"
#include "client/ui/items/CostItemFactory.h"
#include "client/ui/items/ItemSelectorUtils.h"
#include "client/ui/items/LocalItemUtils.h"
#include "client/ui/view/Dispatcher.h"

static constexpr std::int64_t kMillisecondsPerSecond = 1000;

// `building` must not be null, because its durations are read here. The total is fixed at this
// point, so later changes to the upgrade do not alter it.
BuildingRushISDP::BuildingRushISDP(const std::shared_ptr<BuildingData>& building, OnSelectedCallback callback)
    : TimeISDP(building),
      m_buildingData(building),
      onSelected(std::move(callback)),
      m_freeSeconds(LocalGameExchange::FreeBuildingRushCostTimeSeconds()),
      m_totalDurationMS(building->UpgradeDuration()) {
  m_isMilliseconds = true;
  SetRemainingTime(static_cast<float>(building->CurrentUpgradeDuration(Hux::Time::NowMS())));
}

// Looks the building up again, because the base's record may have been replaced since the last call.
const BuildingData& BuildingRushISDP::Building() {
  // If the base no longer has the building, the last known record is used. A later call may
  // replace that record, so don't keep the returned reference.
  const auto building = LocalPlayerUtils::HomeBase()->BuildingDataForEntityId(m_buildingData->entityId);
  if (building) m_buildingData = building;
  return *m_buildingData;
}

// ---- Items

bool BuildingRushISDP::ShouldIncludeItem(const ConsumableConfigData& config) const {
  return config.Intersects(LocalItemUtils::BuildingUpgradeMethods);
}

void BuildingRushISDP::OnCardSelected(const Item& item) {
  m_currentAmount = ItemSelectorUtils::SkippedMS(item, static_cast<std::int64_t>(RemainingTime()));
  RefreshUI();
}

std::int32_t BuildingRushISDP::GetAutoSelectIndex(const Cards& cards) {
  // The selection works in seconds and leaves out the free part. With 600,000 ms left and 300 free
  // seconds, the items have to cover 600 - 300 = 300 seconds.
  return ItemSelectorUtils::GetAutoSelectIndex2(
      cards, RemainingTime() / kMillisecondsPerSecond - static_cast<float>(m_freeSeconds));
}

void BuildingRushISDP::OnSelected(const Item& item, bool needsBuy) {
  ZindleManager::QueueCommand(std::make_shared<Zindle::Region::UseItemOnBuildingUpgrade>(
      LocalPlayerUtils::HomeBase()->baseId, m_buildingData->entityId, item.id, needsBuy));
  if (onSelected) onSelected(item, userData, needsBuy);
}

void BuildingRushISDP::OnUseItem(const Item& item) {
  TimeISDP::OnUseItem(item);
  RefreshUI();
}

// ---- Finishing immediately

std::int32_t BuildingRushISDP::GetBuyThroughCost() {
  // Depends on the current time and the latest record, so two calls can give different costs.
  return LocalBuildingUtils::GetCostToFinalize(Building(), Hux::Time::NowMS());
}

void BuildingRushISDP::OnBuyThrough() {
  ReactiveViewLayer::Dispatcher::Dispatch(FinalizeBuildingUpgrade{m_buildingData->entityId});
}

engine::SceneObject* BuildingRushISDP::CreateBuyThroughVisual(engine::SceneObject& parent) {
  constexpr float kLarge = 1.8f;
  const BuildingConfig* config = Building().Config();
  if (!config) return nullptr;
  CostButton::InitData data;
  data.buildingConfig = config;
  engine::SceneObject& picture =
      CostItemFactory::AddCostItem(parent, data, /*useGoTo=*/false, /*hideCTA=*/true)->Owner();
  picture.SetLocalScale(picture.LocalScale() * kLarge);
  return &picture;
}

bool BuildingRushISDP::WantsParentClose() {
  // Either condition is enough: an upgrade with time left also closes the parent once finishing it
  // costs nothing.
  m_wantsParentClose = RemainingTime() <= 0 || GetBuyThroughCost() < 1;
  return m_wantsParentClose;
}

void BuildingRushISDP::Teardown() {
  // Dropped before the base class cleans up, so that a late selection no longer reaches the owner.
  onSelected = nullptr;
  TimeISDP::Teardown();
}

// ---- Progress

void BuildingRushISDP::InitUI(engine::SceneObject& parent) {
  TimeISDP::InitUI(parent);
  engine::SceneObject* header = Hux::Util::AddChild(Hux::Util::GetObjectExactMatch(&parent, "ProgressAnchor"),
                                                    ItemSelectorSingleProgress::GetPrefab());
  m_progress = header->Get<ItemSelectorSingleProgress>();
  m_progress->InitUI("ID_BUILD_INFO_TITLE", "ID_BUILD_INFO", {this, &BuildingRushISDP::OnProgress});
}

void BuildingRushISDP::RefreshUI() {
  // The display does not exist before InitUI, and a card may be selected earlier than that.
  if (m_progress) m_progress->RefreshUI();
}

bool BuildingRushISDP::OnProgress(Progress& progress) {
  // Uses the same limit as WantsParentClose, and leaves `progress` untouched when finishing is
  // free.
  if (GetBuyThroughCost() < 1) return false;
  const std::int64_t freeTime = m_freeSeconds * kMillisecondsPerSecond;
  progress.Show({.left = static_cast<std::int64_t>(RemainingTime()),
                 .skipped = m_currentAmount,
                 .total = m_totalDurationMS,
                 .free = freeTime});
  // The free part as a share of the whole: 300,000 ms of 3,600,000 ms gives about 0.083. The check
  // avoids a division by zero.
  if (m_totalDurationMS > 0) progress.EndPercent = static_cast<float>(freeTime) / static_cast<float>(m_totalDurationMS);
  return true;
}
