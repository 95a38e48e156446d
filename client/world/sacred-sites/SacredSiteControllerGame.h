#pragma once

#include <string>

#include "client/world/sacred-sites/SacredSiteControllerBase.h"

// A site on the world map. Here, the arms of the shaft are separate templates.
class SacredSiteControllerGame : public SacredSiteControllerBase {
 public:
  std::string KovantDestructionModel;  // template of the destroyed shaft

  static void describe(auto& type) { Fields<&SacredSiteControllerGame::KovantDestructionModel>(type); }

 protected:
  void OnUpdate() override;
  void EnableKovantGrinders(bool enabled) override;

 private:
  void ShowTehlani(VisualState state, bool isWorking);  // shows `state` immediately, without a transition
  void ShowKovant(VisualState state, bool isWorking);   // shows `state` immediately, without a transition
  // Ends a fight. If the preferred state is `lost`, the other side has won, and the state `falls` begins; otherwise
  // `kept` begins after `seconds`.
  void EndFight(VisualState lost, float seconds, VisualState kept, VisualState falls);
  void ShowKovantDestruction();
};
