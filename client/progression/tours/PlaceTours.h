#pragma once

#include <cstdint>
#include <memory>
#include <string>

#include "client/progression/tours/BTBehavior.h"
#include "client/rules/data/HexPos.h"
#include "engine/core/Math.h"

// Steps that lead from one place of the game to another, and the tours to a place.

struct BT_AtRegion : BTCondition {
  bool MeetsCondition() override;
};
struct BT_AtWorld : BTCondition {
  bool MeetsCondition() override;
};
struct BT_IsRegionReady : BTBehavior {  // waits for it
  Status Update() override;
};

// Takes the player to his town.
class BT_AutoGoToRegion : public BTBehavior {
 public:
  void Initialize() override { goingToRegion = false; }
  Status Update() override;

 private:
  bool goingToRegion = false;
};

// Leads him there: who is new is shown the button, and learns the way.
class BT_GoToRegion : public BTBehavior {
 public:
  Status Update() override;

 private:
  bool m_waitForRegion = false;
};

class BT_GoToWorld : public BTBehavior {
 public:
  Status Update() override;

 private:
  bool m_waitForWorld = false;
};

// The beginning of most tours of the town: who is elsewhere comes there, and the tour begins anew.
struct BT_ComeToRegion : BTSequence {
  BT_ComeToRegion();
};

struct BT_ShowDefaultHUD : BTBehavior {
  Status Update() override;
};
struct BT_PointToButton : BTBehavior {  // of what can be unlocked, once its window is there
  Status Update() override;
};

// ---- Tours

struct BT_GoToRegionPos : BTSelector {
  explicit BT_GoToRegionPos(const engine::Vector3& position);
};

class BT_GoToRegionPosWhileInRegion : public BTBehavior {
 public:
  explicit BT_GoToRegionPosWhileInRegion(const engine::Vector3& pos) : pos(pos) {}
  Status Update() override;

 private:
  const engine::Vector3 pos;
};

class BT_GoToWorldPos : public BTBehavior {
 public:
  explicit BT_GoToWorldPos(HexPos sitePos) : sitePos(sitePos) {}
  void Initialize() override { goingToWorld = false; }
  Status Update() override;

 private:
  const HexPos sitePos;
  bool goingToWorld = false;
};

// On a map of the islands; Invalid: where that player is now.
class BT_GoToAvEPos : public BTBehavior {
 public:
  BT_GoToAvEPos(HexPos destinationPos, std::string instanceId, std::int64_t uid);
  void Initialize() override { goingToAvE = false; }
  Status Update() override;

 private:
  Status Go();

  HexPos destinationPos;
  const std::string instanceId;
  const std::int64_t uid;
  bool goingToAvE = false;
};

// The one nearest to his town. Where there is none that is open, he is told when the next one will be.
struct BT_GoToNearestSacredSite : BTSelector {
  BT_GoToNearestSacredSite(const std::string& item, bool onlyActive);
};
