#pragma once

#include "client/world/sacred-sites/SacredSiteControllerBase.h"

// A site of the world map. Its arms are templates of their own.
class SacredSiteControllerGame : public SacredSiteControllerBase {
 public:
  std::string KovantDestructionModel;  // the template of its wreck

  static void describe(auto& type) { Fields<&SacredSiteControllerGame::KovantDestructionModel>(type); }

 protected:
  void OnUpdate() override;
  void EnableKovantGrinders(bool enabled) override;

 private:
  // At once, without the way there.
  void ShowTehlani(VisualState state, bool isWorking);
  void ShowKovant(VisualState state, bool isWorking);
  // After a fight the holder goes on, unless the other side has won.
  void EndFight(VisualState lost, float seconds, VisualState kept, VisualState falls);
  void WreckKovant();
};
