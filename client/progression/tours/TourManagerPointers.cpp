// Where the arrow of a tour points, and where the camera goes with it.
#include "client/army/commanders/CommanderListPopup.h"
#include "client/army/units/ArmyLoadoutUI.h"
#include "client/economy/crafting/LocalRecipeUtils.h"
#include "client/economy/crafting/ParallelCraftUI.h"
#include "client/modes-extra/ave/rules/AvEUtils.h"
#include "client/progression/campaign/CampaignPopup.h"
#include "client/progression/tours/CalloutUI.h"
#include "client/progression/tours/TourManager.h"
#include "client/progression/tutorial/rules/NUEUtils.h"
#include "client/progression/unlocks/UnlockPopup.h"
#include "client/region/data/LocalBuildingUtils.h"
#include "client/region/RegionManager.h"
#include "client/region/scene/RegionGameObjectStore.h"
#include "client/region/windows/BuildingUpgradePopup.h"
#include "client/region/windows/BuildPopup.h"
#include "client/rules/data/BuildingRows.h"
#include "client/store/StoreWidget.h"
#include "client/ui/hud/MenuStore.h"
#include "client/ui/hud/SectorHUDButtons.h"
#include "client/ui/hud/WindowHeader.h"
#include "client/ui/items/LocalItemUtils.h"
#include "client/ui/view/Dispatcher.h"
#include "client/ui/view/ViewStateTracker.h"
#include "client/world/camera/WorldCameraActions.h"
#include "client/world/data/HexGrid.h"

using ReactiveViewLayer::Dispatcher;
using ReactiveViewLayer::ViewStateTracker;

// How long an arrow stays unless the caller of PointToBuilding chooses a duration.
static constexpr float kPointerSeconds = 5;
static constexpr float kCameraSeconds = 1.5f;

// Empties the stored key while handing the old one to CalloutUI, so GetCurrentPointerKey does not
// return the key of an arrow that was hidden here.
void TourManager::HidePreviousPointer() { CalloutUI::HidePointer(std::exchange(m_currentPointerKey, {})); }

// Returns the icon of the item that the current tour leads to; or an empty path.
std::string TourManager::ItemIconPath() const {
  // m_sourceInfo outlives its tour, so m_tour is checked too. Tours started from a plain location
  // or through StartTour have no source and thus no icon.
  const Item* item = m_tour && m_sourceInfo ? LocalRecipeUtils::GetItem(m_sourceInfo->item) : nullptr;
  return item ? LocalItemUtils::GetItemIconPath(*item) : "";
}

// ---- Buttons

// Returns a button of the HUD, or null.
static engine::SceneObject* HUDButton(std::string_view name) {
  const auto* buttons = SectorHUDButtons::Instance();
  // Null, for a missing HUD as well as a missing button, makes PointToButton return false.
  return buttons ? buttons->Button(name) : nullptr;
}

// `offsetX` and `offsetY` are in widths and heights of the button, from its center.
bool TourManager::PointToButton(engine::SceneObject* button, float offsetX, float offsetY, float rotation,
                                bool wantsIcon) {
  // Checked before anything is hidden, so a failed attempt leaves the previous arrow in place. A
  // button that is inactive, itself or through a parent, counts as missing.
  if (!button || !button->IsActiveInHierarchy() || !CalloutUI::Instance()) return false;
  HidePreviousPointer();
  const auto* widget = button->Get<toolkit::Widget>();
  // Scales with the button: on one that is 100 by 100, offsets of -0.355 and 0.355 become -35.5
  // and 35.5, about 50 from the center and so on the rim of a round button.
  const Vector3 offset(offsetX * static_cast<float>(widget->Width()), offsetY * static_cast<float>(widget->Height()),
                       0);
  m_currentPointerKey =
      CalloutUI::PointToUI(*button, offset, rotation, kPointerSeconds, wantsIcon ? ItemIconPath() : "");
  return true;
}

bool TourManager::PointToHomeButton() {
  return PointToButton(HUDButton("ViewBase"), -0.355f, 0.355f, CalloutUI::POINT_DOWN_RIGHT);
}

bool TourManager::PointToCampaignCloseButton() {
  const toolkit::Widget* button = CampaignPopup::Instance() ? CampaignPopup::CloseButton() : nullptr;
  // The null check comes first because Owner() is called on the button.
  return button && PointToButton(&button->Owner(), -0.355f, 0.355f, CalloutUI::POINT_UP_RIGHT);
}

// An offset of one width from the center puts the arrow half a width beyond the button's edge,
// from where it points back at it. The next two buttons use the same placement.
bool TourManager::PointToBuildButton() { return PointToButton(HUDButton("BuildButton"), 1, 0, CalloutUI::POINT_LEFT); }
bool TourManager::PointToGachaButton() {
  return PointToButton(HUDButton("CommanderStore"), 1, 0, CalloutUI::POINT_LEFT);
}
bool TourManager::PointToCommanderButton() {
  return PointToButton(HUDButton("Commanders"), 1, 0, CalloutUI::POINT_LEFT);
}

bool TourManager::PointToAvEButton() {
  // Hides first, unlike PointToButton, so the old arrow is gone even if this returns false because
  // the mode is active or the button is missing.
  HidePreviousPointer();
  return !AvEUtils::IsModeActive() && PointToButton(HUDButton("AvEButton"), 0, 0, CalloutUI::POINT_DOWN);
}

bool TourManager::PointToUpgradeButton() {
  const WindowHeader* header = WindowHeader::Instance();
  if (!header || !header->UpgradeBarButton) return false;
  // The header object can exist while the menu state hides its bar, so the flag is checked as
  // well.
  if (!MenuStore::Instance().GetState()->IsFlagSet(HUDVisibilityFlags::WindowHeaderBar)) return false;
  // PointToButton returns true whatever key it got. The extra test also reports failure if
  // CalloutUI returned an empty key.
  return PointToButton(&header->UpgradeBarButton->Owner(), 0.5f, -0.5f, CalloutUI::POINT_UP_LEFT,
                       /*wantsIcon=*/false) &&
         !m_currentPointerKey.empty();
}

// ---- Pointers placed by screens

bool TourManager::PointToCommanderIcon(const std::string& commanderId) {
  CommanderListPopup* list = CommanderListPopup::Instance();
  if (!list || !CalloutUI::Instance()) return false;
  HidePreviousPointer();
  // The list places the arrow itself. Keeping the key it returns lets the next pointer function
  // hide that arrow.
  m_currentPointerKey = list->PointAtCommander(commanderId, kPointerSeconds, {});
  return true;
}

bool TourManager::PointToUnitOption(const std::string& unitId) {
  ArmyLoadoutUI* loadout = ArmyLoadoutUI::Instance();
  if (!loadout || !CalloutUI::Instance()) return false;
  HidePreviousPointer();
  m_currentPointerKey = loadout->PointAtUnit(unitId, kPointerSeconds, {});
  return true;
}

void TourManager::PointToBuildOption(const std::string& configId) {
  // Hidden before the menu is looked up, so without an open menu no arrow remains.
  HidePreviousPointer();
  if (BuildPopup* menu = BuildPopup::Instance()) {
    m_currentPointerKey = menu->CalloutOption(configId, kPointerSeconds, ItemIconPath());
  }
}

bool TourManager::PointToBestAffordableTrialsItem() {
  const StoreWidget* store = StoreWidget::Instance();
  // Without a store the previous arrow stays, since nothing has been hidden yet.
  if (!store) return false;
  HidePreviousPointer();
  m_currentPointerKey = store->PointAtMostAffordableItemForTrials();
  return true;
}

bool TourManager::PointAtPremiumGacha() {
  const StoreWidget* store = StoreWidget::Instance();
  if (!store) return false;
  HidePreviousPointer();
  m_currentPointerKey = store->PointAtPremiumGacha();
  // An empty key means that the store placed no arrow. The previous one has been hidden by then
  // all the same.
  return !m_currentPointerKey.empty();
}

bool TourManager::PointToBuildingUpgradePopupUpgradeButton() {
  HidePreviousPointer();
  BuildingUpgradePopup* popup = BuildingUpgradePopup::Instance();
  // The popup's key is only tested for being empty and is not stored, so GetCurrentPointerKey
  // returns an empty string after this call.
  return popup && !popup->PointToUpgrade().empty();
}

bool TourManager::PointToUnlockButton() {
  HidePreviousPointer();
  UnlockPopup* popup = UnlockPopup::Instance();
  // A missing popup gives an empty key and so the result false, just like a popup that shows no
  // arrow.
  m_currentPointerKey = popup ? popup->ShowArrowOnUnlockButton() : "";
  return !m_currentPointerKey.empty();
}

void TourManager::PointToCraftItem(const std::string& itemId) {
  // Returns before hiding, so the current arrow survives while pointing at craft items is not
  // allowed.
  if (!NUEUtils::AllowPointingToCraftItem()) return;
  HidePreviousPointer();
  if (ParallelCraftUI* window = ParallelCraftUI::Instance()) window->PointToCraftItem(itemId);
}

void TourManager::PointToCraftButton(const std::string& itemId) {
  if (!NUEUtils::AllowPointingToCraftItem()) return;
  HidePreviousPointer();
  ParallelCraftUI* window = ParallelCraftUI::Instance();
  if (!window) return;
  // PointToCraftButton takes no item, so the craft has to be selected before the arrow is placed.
  window->SelectCraft(itemId);
  window->PointToCraftButton();
}

// ---- The town

void TourManager::PointToBuilding(const std::string& entityId, bool wantsPointer, bool wantsCameraMove,
                                  float overrideDurationSec, float overrideYOffset) {
  constexpr float kDefaultHeight = 5;
  const auto* views = ViewStateTracker::Instance();
  engine::SceneObject* model = RegionGameObjectStore::Instance().Get(entityId);
  RegionManager* region = RegionManager::Instance();
  // All conditions are checked before anything changes: if one fails, the old arrow stays and the
  // camera does not move.
  if (!views || !views->CanPointAtRegionObjects() || !model || !region) return;
  HidePreviousPointer();

  std::optional<Vector3> lookAt, arrow;
  const auto building = LocalPlayerUtils::HomeBase()->BuildingDataForEntityId(entityId);
  // Without building data or a config both points stay unset, and the code below falls back to the
  // model.
  if (const BuildingConfig* config = building ? building->Config() : nullptr) {
    const std::string type(std::string_view(config->BuildingType));
    const auto position = LocalBuildingUtils::GetLocatorPosition(type);
    const auto positionOf = [&](const char* suffix) {
      // Tries the specific locator first and then the one for the plain type. For a type "Kiln",
      // the arrow comes from "KilnArrow" if that exists, else from "Kiln".
      const auto ownPosition = LocalBuildingUtils::GetLocatorPosition(type + suffix);
      return ownPosition ? ownPosition : position;
    };
    lookAt = positionOf("LookAt");
    arrow = positionOf("Arrow");
  }
  // A locator at the origin counts as undefined. Since it was found, it does not fall back to the
  // plain type's position either; the model is used instead.
  const auto isSet = [](const std::optional<Vector3>& point) { return point && *point != Vector3(0); };
  if (wantsPointer && isSet(arrow)) {
    // A position from the rules keeps the default height, so overrideYOffset has no effect here,
    // and the arrow carries no icon.
    m_currentPointerKey =
        CalloutUI::PointToWorldPos(*arrow, /*rotation=*/0, overrideDurationSec, {0, kDefaultHeight, 0});
  } else if (wantsPointer) {
    // With overrideYOffset 0 the arrow floats 5 above the model, with 2 it floats 2 above.
    const float height = overrideYOffset == 0 ? kDefaultHeight : overrideYOffset;
    m_currentPointerKey =
        CalloutUI::PointToSceneObject(*model, {0, height, 0}, /*rotation=*/0, overrideDurationSec, ItemIconPath());
  }
  // Arrow and camera are independent: with wantsPointer false the camera still moves, although the
  // previous arrow has been hidden.
  if (!wantsCameraMove) return;
  if (isSet(lookAt)) {
    region->MoveToPos(*lookAt, {}, {}, kCameraSeconds);
  } else {
    region->MoveTo(*model);
  }
}

void TourManager::PointToRegionPosition(const Vector3& position, const Vector3& offset) {
  const auto* views = ViewStateTracker::Instance();
  RegionManager* region = RegionManager::Instance();
  if (!views || !views->CanPointAtRegionObjects() || !region) return;
  HidePreviousPointer();
  m_currentPointerKey = CalloutUI::PointToWorldPos(position, /*rotation=*/0, kPointerSeconds, offset, ItemIconPath());
  // The callback holds its own copy of the key, so it hides this arrow even if m_currentPointerKey
  // belongs to a newer one by then.
  region->MoveToPos(
      position, {}, [key = m_currentPointerKey] { CalloutUI::HidePointer(key); }, kCameraSeconds);
}

// ---- Maps

static constexpr engine::Vector3 kHexPointerOffset{0, 15, 0};

void TourManager::PointToWorldHex(HexPos hex) {
  const auto* views = ViewStateTracker::Instance();
  // Outside a view that allows it, neither the arrow nor the camera changes.
  if (!views || !views->CanPointAtWorldObjects()) return;
  HidePreviousPointer();
  m_currentPointerKey = CalloutUI::PointToWorldPos(HexGrid::HexToWorld(hex), /*rotation=*/0, kPointerSeconds,
                                                   kHexPointerOffset, ItemIconPath());
  MoveToWorldHex(hex);
}

void TourManager::PointToAvEHex(HexPos hex) {
  const auto* views = ViewStateTracker::Instance();
  if (!views || !views->CanPointAtAvEObjects()) return;
  HidePreviousPointer();
  // Needs AvEUtils for the position and its own action for the camera, since this map is separate
  // from the world's. No icon is passed.
  m_currentPointerKey =
      CalloutUI::PointToWorldPos(AvEUtils::HexToWorld(hex), /*rotation=*/0, kPointerSeconds, kHexPointerOffset);
  Dispatcher::Dispatch(CenterOnAvEHex{hex});
}

// Checks no view and leaves the arrow alone, so a search can center the map on its result without
// pointing at it.
void TourManager::MoveToWorldHex(HexPos hex) { Dispatcher::Dispatch(CenterOnHex{hex}); }
