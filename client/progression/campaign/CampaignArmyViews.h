#pragma once

#include <memory>
#include <string>
#include <string_view>
#include <vector>

#include "client/army/select/ArmySelectStore.h"
#include "client/army/select/UnitIconView.h"
#include "client/ui/view/ViewComponent.h"

struct CampaignConfig;

// What is special where the player chooses his army for a battle of the campaign.

struct CampaignDeckSelectProperties : ReactiveViewLayer::GameObjectProperties {
  std::shared_ptr<const ArmySelect::ArmySelectState> armySelectState;
};

// His deck, or the one that he must take. Of that he is told once without asking.
class CampaignDeckSelectView : public ReactiveViewLayer::View<CampaignDeckSelectProperties> {
 public:
  // All places of a deck, by a text such as "tl_unit_reedbow|2,tl_unit_mossback|1", which begins anew at its end.
  static std::vector<UnitIconProperties> GetUnitGridPropsFromLoadout(std::string_view loadout);

  ReactiveViewLayer::ElementPtr Render() override;
  void ComponentDidMount() override;

 private:
  const CampaignConfig* FixedNode() const;  // null: he chooses
  std::vector<UnitIconProperties> GetUnitGridPropsFromCampaign(const CampaignConfig& node) const;
  void OnLockedIconClicked();
};

struct CampaignNodeProperties : ReactiveViewLayer::GameObjectProperties {
  std::string nid;
};

// What the node pays: for the first victory, and for all three stars.
class CampaignMarchBuilderRewardsView : public ReactiveViewLayer::View<CampaignNodeProperties> {
 public:
  ReactiveViewLayer::ElementPtr Render() override;
};
