// Rewards, and the windows that tell of them.
#include "client/modes-extra/ave/screens/AvEOverviewModal.h"
#include "client/modes-extra/ave/store/AvEStore.h"

void AvEStore::OnGuitarPickTapped(const AvE::GuitarPickTapped&) {}
void AvEStore::ShowBuffGainedFeedback(const std::vector<std::pair<std::string, std::int32_t>>&) {}
// The result is an empty string, whatever name and number are passed.
std::string AvEStore::GetMessage(const std::string&, std::int32_t) { return {}; }
void AvEStore::OnClaimNodeRewards(const AvE::ClaimNodeRewards&) {}
void AvEStore::OnShowRewardOptions(const AvE::ShowRewardOptions&) {}
void AvEStore::ShowRewardOptions(const AvE::NodeData&) {}
void AvEStore::OnBuffSelected(std::int32_t, std::int32_t) {}
void AvEStore::OnSelectReward(const AvE::SelectReward&) {}
void AvEStore::ShowStrongTroopBuffPromptIfNotInDeck(const InstancePtr&, const AvE::RewardOptionData&) {}
void AvEStore::OnShowBuffs(const AvE::ShowBuffs&) {}
// Shows the window for the run named in the action, which need not be the one in the record. The
// render state changes before the window opens, and the selection on the map is dropped once the
// window has been asked for.
void AvEStore::OnShowOverview(const AvE::ShowOverview& action) {
  SetRenderState(RenderState::Capture);  // until the window has gone
  AvEOverviewModal::Open(action.aveId);
  ClearSelectionAndTooltip();
}
void AvEStore::OnShowHistory(const AvE::ShowHistory&) {}
