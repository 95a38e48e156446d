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

// Leads the player to where he can do what he wants to do next. A tour is a tree of steps, see BTBehavior, that point at
// one thing after the other until he has come there:
//
//   TourManager::Instance().GoThere(source);                             // from LocateUtils
//   TourManager::Instance().StartTour(std::make_unique<BT_GiverTour>("BaseElderOma", 1.75f));
//
// One runs at a time. It ends when the player does nothing that it waits for. Main thread.
class TourManager {
 public:
  using Vector3 = engine::Vector3;
  using Tour = std::unique_ptr<BTBehavior>;
  static constexpr float TIMEOUT_DURATION = 15;  // in seconds

  static TourManager& Instance() {
    static TourManager instance;
    return instance;
  }

  // ---- Where to. Each ends the tour that runs.
  bool GoThere(const LocationInfo& location);  // false: there is no way to such a thing
  void GoThere(const ItemSourceInfo& source);
  void StartTour(Tour tour);
  void CancelActiveTour();  // its arrow stays for its time

  bool HasTour() const { return m_tour != nullptr; }
  const std::type_info* GetTourType() const;  // null: none runs
  void ResetTimout();                         // of the tour: a step of it begins
  void ResetVars();                           // what it was asked for

  // ---- The arrow, one at a time. False, and nothing for those without an answer, where it cannot point there now.
  void HidePreviousPointer();
  const std::string& GetCurrentPointerKey() const { return m_currentPointerKey; }  // empty: none was shown

  bool PointToHomeButton();
  bool PointToCampaignCloseButton();
  bool PointToBuildButton();
  bool PointToGachaButton();
  bool PointToCommanderButton();
  bool PointToAvEButton();
  bool PointToUpgradeButton();  // in the header of a building's window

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

  // The offset counts up from the building; 0: the usual one. Where the rules name a place for its type, it is that one.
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
  bool PointToButton(engine::SceneObject* button, float across, float up, float rotation, bool wantsIcon = true);

  std::shared_ptr<BTBehavior> m_tour;  // its step keeps it: that may begin another one
  std::shared_ptr<const LocationInfo> m_locationInfo;
  std::unique_ptr<const ItemSourceInfo> m_sourceInfo;
  float m_expireTimeStamp = 0;  // in game time
  std::string m_currentPointerKey;
  bool previousCanPointAtObjects = false;
  int m_run = 0;  // how many have begun
};
