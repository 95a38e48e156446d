#pragma once

#include "client/world/sacred-sites/SacredSiteControllerBase.h"

// The site behind the choice of a side. Ships of the Kovant wait before the tree until they are told to fire.
class SacredSiteControllerTitleScreen : public SacredSiteControllerBase {
 public:
  void PrepareShipsToFireMissiles() { m_bPrepareShips = true; }
  void TriggerMissilesToFire() { m_bTehlaniFireMissiles = true; }

 protected:
  void OnUpdate() override;

 private:
  void AwaitOrders();

  bool m_bPrepareShips = false, m_bTehlaniFireMissiles = false;
};

// The ships come once the object of this is switched on.
class DestroySacredSiteTrigger : public engine::Component {
 public:
  float fireAfter = 0;  // seconds; at 0 they wait for somebody's order

  static void describe(auto& type) { Fields<&DestroySacredSiteTrigger::fireAfter>(type); }

 protected:
  void OnCreate() override;
};

// The shaft of the Kovant takes the place of the tree in a film, once the object of this is switched on.
class SacredSiteTriggerHelper : public engine::Component {
 protected:
  void OnEnable() override;
};
