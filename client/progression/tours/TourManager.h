#pragma once

#include <memory>
#include <string>
#include <typeinfo>

#include "client/progression/tours/BTBehavior.h"
#include "client/rules/data/HexPos.h"
#include "client/ui/items/ItemSourceInfo.h"
#include "engine/core/Math.h"
#include "engine/scene/Routine.h"

namespace engine {
class SceneObject;
}

// Leads the player to where they can do what they want to do next. A tour is a tree of steps, see BTBehavior, that
// points at one thing after the other until the player has arrived:
//
//   TourManager::Instance().GoThere(source);                             // from LocateUtils
//   TourManager::Instance().StartTour(std::make_unique<BT_GiverTour>("BaseElderOma", 1.75f));
//
// Only one tour runs at a time: starting one ends the current one. A tour also ends if the player does nothing for a
// while. All tours share one arrow. While a function cannot point at its target, it returns false or does nothing. Main
// thread.
class TourManager {
 public:
  using Vector3 = engine::Vector3;
  using Tour = std::unique_ptr<BTBehavior>;
  static constexpr float TIMEOUT_DURATION = 15;  // in seconds

  static TourManager& Instance() {
    static TourManager instance;
    return instance;
  }

  // ---- Starting tours
  bool GoThere(const LocationInfo& location);  // returns false if no tour leads to this type of location
  void GoThere(const ItemSourceInfo& source);
  void StartTour(Tour tour);
  void CancelActiveTour();  // its arrow stays until it times out

  bool HasTour() const { return m_tour != nullptr; }
  const std::type_info* GetTourType() const;  // null if no tour is running
  void ResetTimout();                         // restarts the timeout, for the next step
  void ResetVars();                           // forgets the location and the source that were requested

  // ---- The arrow
  void HidePreviousPointer();
  const std::string& GetCurrentPointerKey() const { return m_currentPointerKey; }  // empty: none was shown

  bool PointToHomeButton();
  bool PointToCampaignCloseButton();
  bool PointToBuildButton();
  bool PointToGachaButton();
  bool PointToCommanderButton();
  bool PointToAvEButton();
  bool PointToUpgradeButton();  // the button is in the header of a building's window

  bool PointToCommanderIcon(const std::string& commanderId);
  bool PointToUnitOption(const std::string& unitId);
  void PointToBuildOption(const std::string& configId);
  bool PointToBestAffordableTrialsItem();
  bool PointAtPremiumGacha();
  bool PointToBuildingUpgradePopupUpgradeButton();
  bool PointToUnlockButton();
  void PointToCraftItem(const std::string& itemId);
  void PointToCraftButton(const std::string& itemId);
  void PointToCraftBuildingUpgradeButton() { HidePreviousPointer(); }
  void PointToGatherBuildingUpgradeButton() { HidePreviousPointer(); }
  void PointToGatherItem(const std::string& /*itemId*/) { HidePreviousPointer(); }

  // `overrideYOffset` is the height of the arrow above the building, 0 for the default. If the rules define a position
  // for the building's type, the arrow points there instead.
  void PointToBuilding(const std::string& entityId, bool wantsPointer = true, bool wantsCameraMove = true,
                       float overrideDurationSec = 5, float overrideYOffset = 0);
  void PointToRegionPosition(const Vector3& position, const Vector3& offset);
  void PointToWorldHex(HexPos hex);
  void PointToAvEHex(HexPos hex);
  static void MoveToWorldHex(HexPos hex);

 private:
  void Begin(Tour tour);
  engine::Routine Run(int run);
  void Step();
  void OnViewStateChange();
  std::string ItemIconPath() const;
  bool PointToButton(engine::SceneObject* button, float offsetX, float offsetY, float rotation, bool wantsIcon = true);

  std::shared_ptr<BTBehavior> m_tour;  // shared, so that it outlives a step that starts another tour
  std::shared_ptr<const LocationInfo> m_locationInfo;
  std::unique_ptr<const ItemSourceInfo> m_sourceInfo;
  float m_expireTimeStamp = 0;  // in game time
  std::string m_currentPointerKey;
  bool previousCanPointAtObjects = false;
  int m_run = 0;  // number of tours started so far
};
