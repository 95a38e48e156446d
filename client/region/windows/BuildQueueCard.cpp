/*
 * Drives one card in the list of builders. Init picks a state from the builder's index and the
 * upgrades in progress, and Show turns that state into visible parts and a button text. From then
 * on a tick each second renews only the times and the progress, while a tap acts on the stored
 * state: it rents a builder, goes to a building, speeds up an upgrade or finishes it. Actions that
 * open another window close the list first and pass a callback that opens it again.
 */
#include "client/region/windows/BuildQueueCard.h"

#include <fmt/format.h>

#include <algorithm>

#include "client/core/runtime/Time.h"
#include "client/fx/AudioClick.h"
#include "client/region/BuildingActions.h"
#include "client/region/data/LocalBuildingUtils.h"
#include "client/region/RegionManager.h"
#include "client/region/windows/BuildQueueISDP.h"
#include "client/region/windows/BuildQueueModal.h"
#include "client/rules/data/BuildingRows.h"
#include "client/session/NoxTimeManager.h"
#include "client/session/TimeUtils.h"
#include "client/store/OffersManager.h"
#include "client/ui/items/ItemSelectorPopup.h"
#include "client/ui/view/Dispatcher.h"
#include "toolkit/input/Listener.h"

REGISTER_CLASS(BuildQueueCard, engine::Component);

void BuildQueueCard::Init(int buildQueueIndex, BuildQueueModal& parent) {
  m_buildQueueIndex = buildQueueIndex;
  m_parent = &parent;
  toolkit::Listener::Get(*Button).onClick += {this, &BuildQueueCard::OnClicked};
  // The state must be known before the first tick, because OnOncePerSecond reads both m_state and
  // m_buildingData. Calling that tick directly below fills in the times without a second's wait.
  updateState();
  NoxTimeManager::Instance().OnHuxTick += {this, &BuildQueueCard::OnOncePerSecond};
  OnOncePerSecond();
}

// The time manager is shared and outlives the card, so the handler has to be taken off here or it
// would be called on a destroyed card.
void BuildQueueCard::OnDestroy() { NoxTimeManager::Instance().OnHuxTick -= {this, &BuildQueueCard::OnOncePerSecond}; }

// ---- State

void BuildQueueCard::updateState() {
  // An upgrade can outlast the rental of its builder. With 1 builder left and 2 upgrades running,
  // this gives 2, so the second upgrade still gets its card.
  const int builders = std::max(LocalBuildingUtils::GetNumBuildQueues(), LocalBuildingUtils::NumBuildingsUpgrading());
  if (m_buildQueueIndex >= builders) return Show(State::Empty, nullptr, "ID_BUILDQUEUE_NONACTIVE");
  m_buildingData = LocalBuildingUtils::GetUpgradingBuilding(m_buildQueueIndex);
  if (m_buildingData) {
    const bool isFree = LocalBuildingUtils::GetCostToFinalize(*m_buildingData, Hux::Time::NowMS()) == 0;
    Show(isFree ? State::Free : State::Upgrading, ActiveContainer.Get(),
         isFree ? "ID_BUILDQUEUE_ACTIVE_FREE_ACTION" : "ID_BUILDQUEUE_ACTIVE_ACTION");
  } else if (m_buildQueueIndex < builders - LocalBuildingUtils::GetNumTempBuildQueues()) {
    // Permanent builders take the lower indices. With 2 builders of which 1 is rented, index 0 is
    // below 2 - 1 and permanent, and index 1 is rented.
    Show(State::IdlePermanent, IdleContainer.Get(), "ID_BUILDQUEUE_USE_BUILDER");
  } else {
    Show(State::IdleRented, IdleTempContainer.Get(), "ID_BUILDQUEUE_ADD_BUILDER_TIME");
  }
}

// The building, not the state, decides between the active and the idle look, so m_buildingData
// must be set before this call.
void BuildQueueCard::Show(State state, const SceneObject* container, std::string_view buttonText) {
  m_state = state;
  // At most one container matches. A null container, as for State::Empty, hides all three.
  for (const auto& face : {ActiveContainer, IdleContainer, IdleTempContainer}) face->SetActive(face.Get() == container);
  const bool isActive = m_buildingData != nullptr;
  Icon->Owner().SetActive(!isActive);
  Texture->Owner().SetActive(isActive);
  ButtonLabel->Owner().SetActive(!isActive);
  ButtonActive->SetActive(isActive);
  (isActive ? ButtonActiveLabel : ButtonLabel)->SetText(buttonText);
  if (!isActive) return;
  ButtonActiveTarget->SetText(LocalBuildingUtils::GetFlavorName(*m_buildingData));
  const BuildingConfig* config = m_buildingData->Config();
  // A building whose config is not found gets an empty path, so that no name is read from a null
  // config.
  Texture->SetBaseTexturePath(config ? "Bundles/UITextures/" + std::string(config->spriteName) : std::string());
}

void BuildQueueCard::OnOncePerSecond() {
  if (m_buildingData) return ShowProgress();
  // Among the cards without an upgrade, only a rented builder has a time that runs down.
  if (m_state != State::IdleRented) return;
  IdleTempTime->SetText(TimeUtils::GameFormatSeconds(BuildQueueISDP::GetRentalSeconds(m_buildQueueIndex)));
}

void BuildQueueCard::ShowProgress() {
  const std::int64_t now = Hux::Time::NowMS();
  const std::int64_t millisecondsLeft = m_buildingData->CurrentUpgradeDuration(now);
  const std::int64_t total = m_buildingData->UpgradeDuration();
  // With 250 of 1000 ms left, the progress is 0.75. A total of 0 counts as complete and avoids a
  // division by zero.
  const float progress = total > 0 ? 1 - static_cast<float>(millisecondsLeft) / static_cast<float>(total) : 1;
  ActiveProgress->SetValue(progress);
  // The time left may be below zero once the upgrade is over, and is then shown as 0.
  ActiveTime->SetText(TimeUtils::GameFormatMS(std::max<std::int64_t>(0, millisecondsLeft)));
  // Completion is tested first, as a finished upgrade would otherwise be reported as merely free
  // to finish.
  ActiveState->SetText(progress >= 1 ? "ID_BUILDQUEUE_ACTIVE_COMPLETE"
                       : LocalBuildingUtils::GetCostToFinalize(*m_buildingData, now) < 1 ? "ID_BUILDQUEUE_ACTIVE_FREE"
                                                                                         : "ID_BUILDQUEUE_ACTIVE");
}

// ---- Taps

static void ReopenBuildQueue() { BuildQueueModal::Open(); }

static void GoToBuilding(const BuildingData& building) {
  HomeMapController::RegionFindItem(building.buildingConfigId, "Collect", /*needDelay=*/true);
}

void BuildQueueCard::OnClicked(SceneObject*) {
  switch (m_state) {
    case State::Empty:
    case State::IdleRented: return RentBuilder();
    case State::IdlePermanent:
      // If nothing can be upgraded, the tap does nothing and makes no sound.
      if (const auto building = LocalBuildingUtils::GetNextUpgradableBuilding()) {
        AudioClick::Play();
        GoToBuilding(*building);
      }
      return;
    case State::Upgrading:
      AudioClick::Play();
      m_parent->closeFromCard();
      return ItemSelectorPopup::Open(std::make_shared<BuildQueueBuildingRushISDP>(m_buildingData, &ReopenBuildQueue));
    case State::Free:
      // Without a region there is nothing to finish the upgrade in, so the tap goes to the
      // building instead and leaves the list open.
      if (!RegionManager::Instance()) return GoToBuilding(*m_buildingData);
      ReactiveViewLayer::Dispatcher::Dispatch(FinalizeBuildingUpgrade{m_buildingData->entityId});
      return m_parent->closeFromCard();
  }
}

void BuildQueueCard::RentBuilder() {
  m_parent->closeFromCard();
  // For an empty slot the selector waits until the new builder exists. Extending a rental adds no
  // builder, so there it must not wait.
  const bool isNew = m_state == State::Empty;
  ItemSelectorPopup::Open(std::make_shared<BuildQueueISDP>(m_buildQueueIndex, isNew, &ReopenBuildQueue));
  OffersManager::MaybeShowOfferForTrigger("add_builder");
}
