#pragma once

#include <cstddef>
#include <limits>
#include <memory>
#include <string>
#include <string_view>
#include <vector>

#include "client/army/select/ArmySelectStore.h"
#include "client/army/select/UnitIconView.h"
#include "client/ui/view/ViewComponent.h"

struct CampaignConfig;

// Views that are only needed when the player chooses an army for a battle of the campaign.

struct CampaignDeckSelectProperties : ReactiveViewLayer::GameObjectProperties {
  std::shared_ptr<const ArmySelect::ArmySelectState> armySelectState;
};

// The player's deck, or the one that the node prescribes. A popup explains a prescribed deck once.
class CampaignDeckSelectView : public ReactiveViewLayer::View<CampaignDeckSelectProperties> {
 public:
  // Returns the units for all slots of a deck, from a string such as "tl_unit_reedbow|2,tl_unit_mossback|1". Repeats
  // the units if there are too few.
  static std::vector<UnitIconProperties> GetUnitGridPropsFromLoadout(std::string_view loadout);

  ReactiveViewLayer::ElementPtr Render() override;
  void ComponentDidMount() override;

 private:
  const CampaignConfig* FindNodeWithFixedDeck() const;  // null: the player chooses the deck
  std::vector<UnitIconProperties> GetUnitGridPropsFromCampaign(const CampaignConfig& node) const;
  void OnLockedIconClicked();
};

struct CampaignRewardsProperties : ReactiveViewLayer::GameObjectProperties {
  std::string nid;
  std::size_t maxRewards = std::numeric_limits<std::size_t>::max();  // limit for each of the two grids
};

// The node's rewards, for the first victory and for all three stars.
class CampaignMarchBuilderRewardsView : public ReactiveViewLayer::View<CampaignRewardsProperties> {
 public:
  ReactiveViewLayer::ElementPtr Render() override;
};
