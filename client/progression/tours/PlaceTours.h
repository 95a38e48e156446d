#pragma once

#include <cstdint>
#include <string>

#include "client/progression/tours/BTBehavior.h"
#include "client/rules/data/HexPos.h"
#include "engine/core/Math.h"

// Steps and tours that lead from one place of the game to another.

struct BT_AtRegion : BTCondition {
  bool MeetsCondition() override;
};
struct BT_AtWorld : BTCondition {
  bool MeetsCondition() override;
};
struct BT_IsRegionReady : BTBehavior {  // waits until the home base is ready
  Status Update() override;
};

// Takes the player to the home base.
class BT_AutoGoToRegion : public BTBehavior {
 public:
  void Initialize() override { goingToRegion = false; }
  Status Update() override;

 private:
  bool goingToRegion = false;
};

// Like BT_AutoGoToRegion, but shows new players the button instead, so that they learn the way.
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

// Brings the player to the home base, after which the tour starts over. Fails if they are already there, so that the
// next steps run. Most tours in the home base begin with it.
struct BT_ComeToRegion : BTSequence {
  BT_ComeToRegion();
};

struct BT_ShowDefaultHUD : BTBehavior {
  Status Update() override;
};
struct BT_PointToButton : BTBehavior {  // points at the unlock button, as soon as its window is open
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

// Shows a hex on the map of the islands. HexPos::Invalid stands for the current position of the player `uid`.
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

// Leads to the sacred site nearest to the home base; with `onlyActive`, to the nearest open one. If there is none, the
// player is told when the next one opens.
struct BT_GoToNearestSacredSite : BTSelector {
  BT_GoToNearestSacredSite(const std::string& item, bool onlyActive);
};
