#pragma once

#include "client/army/march/MarchActions.h"
#include "client/region/RegionActions.h"
#include "client/ui/view/Store.h"

struct CampaignStoreState {};

// Opens the campaign from the home base, and starts its battles after the choice of an army.
class CampaignStore : public ReactiveViewLayer::Store<CampaignStore, CampaignStoreState> {
 public:
  CampaignStore();

 private:
  using Assembled = MarchBuilder::AssembleAndStartCampaignBattle;
  void HandleAssembleAndStartCampaignBattle(const Assembled& action);
  void HandleCampaignClicked(const CampaignClicked& action);
  static void StartCombat(const Assembled& action);
};
