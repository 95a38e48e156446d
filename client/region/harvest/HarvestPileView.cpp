/*
 * Keeps a harvester's pile in step with its harvest data and collects the harvest once the pile
 * has been emptied. SetBuildingData and OnHarvest both lead to Begin, which sets the pile up
 * again. Hits on the pile come back through OnHitPile, and the one that leaves no bundles leads to
 * Collect. Enabled views register in a shared list, which the static finders search for the pile
 * under a swipe.
 */
#include "client/region/harvest/HarvestPileView.h"

#include "client/core/runtime/Time.h"
#include "client/fx/AudioClick.h"
#include "client/region/data/RegionHarvestUtils.h"
#include "client/region/data/RegionViewUtils.h"
#include "client/region/harvest/HarvestingManager.h"
#include "client/rules/data/BuildingRows.h"
#include "client/session/FeatureBlockerManager.h"
#include "engine/core/Find.h"

REGISTER_CLASS(HarvestPileView, BuildingViewBehaviour);

void HarvestPileView::OnCreate() {
  if (!Pile) return;
  Pile->CanHarvestYield = {this, &HarvestPileView::CanCollect};
  Pile->OnHitPile += {this, &HarvestPileView::OnHitPile};
}

void HarvestPileView::OnEnable() {
  all_.push_back(this);
  HarvestingManager::Instance().OnHarvest += {this, &HarvestPileView::OnHarvest};
}

void HarvestPileView::OnDisable() {
  std::erase(all_, this);
  HarvestingManager::Instance().OnHarvest -= {this, &HarvestPileView::OnHarvest};
}

HarvestPileView* HarvestPileView::FindCollectible(engine::Vector2 startPos, engine::Vector2 curPos) {
  return engine::FindIf(all_, [&](HarvestPileView* view) {
    return view->Pile && view->Pile->BundleCount() > 0 && view->Pile->IsSwipeAtPile(startPos, curPos) &&
           view->CanCollect();
  });
}

HarvestPileView* HarvestPileView::FindTouched(engine::Vector2 startPos, engine::Vector2 curPos) {
  return engine::FindIf(
      all_, [&](HarvestPileView* view) { return view->Pile && view->Pile->IsSwipeAtPile(startPos, curPos); });
}

bool HarvestPileView::CanCollect() {
  return building_ && RegionViewUtils::IsHarvestReady(*building_) &&
         FeatureBlockerManager::Instance().IsElementEnabled(GameElement::HARVEST);
}

// Restarts the pile only for a new harvest or another building, because this is called often.
void HarvestPileView::SetBuildingData(const std::shared_ptr<BuildingData>& buildingData) {
  building_ = buildingData;
  const std::int64_t harvestStart = building_->harvestData ? building_->harvestData->lastHarvestTime : 0;
  // A building without harvest data counts as start 0. Begin returns before recording that, so the
  // next call tries again.
  if (!Pile || (shownBuilding_ == building_->entityId && shownHarvestStart_ == harvestStart)) return;
  Begin();
}

void HarvestPileView::Begin() {
  const HarvesterConfig* config = RegionHarvestUtils::GetHarvesterConfig(building_.get());
  if (!config || !building_->harvestData) return;
  shownBuilding_ = building_->entityId;
  shownHarvestStart_ = building_->harvestData->lastHarvestTime;
  const std::int64_t millisecondsLeft =
      RegionHarvestUtils::GetPickReadyTime(building_.get(), config) - Hux::Time::NowMS();
  Pile->CollectAllBundles();
  Pile->Initialize(building_);
  // The cast comes before the division so that fractions survive: 1500 milliseconds left become
  // 1.5 seconds. A harvest that is already due skips this call and keeps what the first Initialize
  // set up.
  if (millisecondsLeft > 0)
    Pile->Initialize(static_cast<float>(millisecondsLeft) / 1000, static_cast<float>(config->TimeUntilPick));
}

void HarvestPileView::OnHarvest(const std::shared_ptr<BuildingData>& harvested) {
  // Restarts without comparing start times, and ignores harvests of other buildings. Begin records
  // the start, so a later SetBuildingData with the same start leaves the pile running.
  if (building_ && Pile && harvested->entityId == building_->entityId) Begin();
}

void HarvestPileView::OnHitPile() {
  if (Pile->BundleCount() == 0) Collect();
}

void HarvestPileView::Collect() {
  if (!CanCollect()) return;
  RegionViewUtils::RecordTapPosition(*building_);
  // The sound depends on the manager's result, so a refused collection stays silent.
  if (HarvestingManager::Instance().Collect(building_)) AudioCollect::Play();
}
