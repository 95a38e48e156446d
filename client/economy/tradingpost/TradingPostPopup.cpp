/*
 * Shows a panel for each boat of a building and keeps the panels up to date. Rushes, base updates,
 * finished buildings and inventory changes merely mark the popup as stale, and OnUpdate() then
 * fills in all panels in one go. The camera close-up that begins in Open() ends in
 * TeardownWindow().
 */
#include "client/economy/tradingpost/TradingPostPopup.h"

#include <stdexcept>

#include "client/economy/crafting/CraftUIController.h"
#include "client/economy/tradingpost/TradingPostCaravanUI.h"
#include "client/region/BaseManager.h"
#include "client/region/scene/BuildingCloseUp.h"
#include "client/session/NoxInventoryListener.h"
#include "client/store/StoreWindow.h"
#include "client/ui/view/Dispatcher.h"

REGISTER_CLASS(TradingPostPopup, NoxPopup);

using ReactiveViewLayer::Dispatcher;

Hux::WindowInfoPtr TradingPostPopup::Open(const Building& building, const std::string& window) {
  // Dereferences the building, so it must not be null even though SetupWindow() checks it again.
  BuildingCloseUp::Begin(*building);
  return Window::Show(QueltWindowLayer::Popup(), window, InitInfo{building});
}

void TradingPostPopup::SetupWindow() {
  const Building building = InitData<InitInfo>().buildingData;
  if (!building) throw std::invalid_argument("TradingPostPopup > SetupWindow > there is no building");
  // Only the id is kept, so that each refresh finds the current building even after the base was
  // replaced.
  m_post = building->entityId;
  SetHudState(HUDVisibilityFlags::Minimal, HUDCurrencyFlags::Minimal, building);
  NoxPopup::SetupWindow();
  CraftUIController::SetCurrentWindow(*this);
  Listen<BaseManager>(&BaseManager::onBuildingFinalized, &TradingPostPopup::OnBuildingFinalized);
  Listen<BaseManager>(&BaseManager::onBaseUpdated, &TradingPostPopup::OnBaseUpdated);
  Listen(WYL::NoxInventoryListener::OnInventoryChange, &TradingPostPopup::OnInventoryChange);
  Dispatcher::RegisterHandler(this, &TradingPostPopup::OnRushed);
  PopulateCaravans();
}

void TradingPostPopup::TeardownWindow() {
  NoxPopup::TeardownWindow();
  // Undoes the registration in SetupWindow(), so that the dispatcher does not call a popup that
  // has been torn down.
  Dispatcher::UnregisterHandler(this, &TradingPostPopup::OnRushed);
  BuildingCloseUp::End();
}

// Refreshes at most once per frame.
void TradingPostPopup::OnUpdate() {
  if (std::exchange(m_isStale, false)) PopulateCaravans();
}

void TradingPostPopup::PopulateCaravans() {
  // Boat 0 serves only as a way to reach the building and its post.
  const PostBoat firstBoat{m_post, 0};
  // A refresh can find that the building is gone, and then there is nothing left to show.
  if (!firstBoat.Building()) return CloseWindow();
  const TradingPostData* post = firstBoat.Post();
  if (!post) return;
  // Missing panels are cloned from the first one, so the grid needs at least one: with 1 panel and
  // 4 caravans, 3 are added. Later refreshes reuse them.
  engine::SceneObject& grid = CaravanGrid->Owner();
  while (grid.Children().size() < post->caravans.size()) grid.Children().front()->Instantiate(&grid);
  int index = 0;
  for (const auto& panel : grid.Children()) {
    // The position of a panel in the grid is the index of its boat.
    panel->Get<TradingPostCaravanUI>()->InitCaravan(
        {.Window = this, .Boat = {m_post, index++}, .OnHCDeficit = {this, &TradingPostPopup::OnHCDeficit}});
  }
  CaravanGrid->Reposition();
}

void TradingPostPopup::OnHCDeficit() {
  // The panel calls this as its last step, so it does nothing more in the closing window.
  CloseWindow();
  StoreWindow::Open(/*debugMode=*/false, StoreTab::Offers);
}
