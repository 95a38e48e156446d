#pragma once

#include "client/world/sacred-sites/SacredSiteControllerBase.h"

// The site in the background while the player chooses a faction. Kovant ships wait in front of the tree until they are
// told to fire.
class SacredSiteControllerTitleScreen : public SacredSiteControllerBase {
 public:
  void PrepareShipsToFireMissiles() { m_bPrepareShips = true; }
  void TriggerMissilesToFire() { m_bTehlaniFireMissiles = true; }

 protected:
  void OnUpdate() override;

 private:
  void UpdateShips();

  bool m_bPrepareShips = false, m_bTehlaniFireMissiles = false;
};

// Calls the ships when its object is activated.
class DestroySacredSiteTrigger : public engine::Component {
 public:
  float fireAfter = 0;  // seconds until the ships fire; 0: they wait for TriggerMissilesToFire

  static void describe(auto& type) { Fields<&DestroySacredSiteTrigger::fireAfter>(type); }

 protected:
  void OnCreate() override;
};

// Replaces the tree in a cinematic with the Kovant shaft when its object is activated.
class SacredSiteTriggerHelper : public engine::Component {
 protected:
  void OnEnable() override;
};
