// Rewards, and the windows that show them.

#include "client/core/runtime/Coroutines.h"
#include "client/core/text/Localizer.h"
#include "client/fx/AudioManager.h"
#include "client/fx/FloatingTextManager.h"
#include "client/fx/rewards/DooberManager.h"
#include "client/fx/VFXManager.h"
#include "client/modes-extra/ave/rules/AvEUtils.h"
#include "client/modes-extra/ave/screens/AvEOverviewModal.h"
#include "client/modes-extra/ave/screens/AvEResultsModalView.h"
#include "client/modes-extra/ave/screens/AvESelectBuffView.h"
#include "client/modes-extra/ave/store/AvEStore.h"
#include "client/progression/tutorial/store/NUEStore.h"
#include "client/rules/data/RulesFacade.h"
#include "client/rules/data/UnitRows.h"
#include "client/sdk/hub/Hub.h"
#include "client/sdk/store/GameEntitlementsManager.h"
#include "client/session/goods/RedeemerUtil.h"
#include "client/session/LocalPlayerUtils.h"
#include "client/store/GachaModal.h"
#include "client/ui/kit/GenericModal.h"
#include "client/ui/kit/UIPositionHelper.h"
#include "client/ui/window/WindowManager.h"
#include "client/world/camera/WorldCameraStore.h"
#include "engine/core/Find.h"
#include "engine/core/Text.h"

using AvE::RewardType;
using Hux::Localizer;
using ReactiveViewLayer::Dispatcher;

static std::string NameOfUnit(const std::string& id) {  // empty if it is not a unit
  const UnitConfig* unit = RulesFacade::Instance().GetUnitConfig(id);
  return unit ? unit->FlavorName() : "";
}

// Makes the callback for requests whose result is already shown before the backend answers. After
// a refusal, the map is fetched again to replace what was changed in advance. The id is copied
// because the callback outlives the call.
AvEManager::OnDone AvEStore::FetchAgainOnError(const std::string& instanceId) {
  return [instanceId](const std::string& error) {
    if (error.empty()) return;
    FloatingTextManager::SpawnTextUI(error);
    Manager().FetchInstance(instanceId, {});
  };
}

// ---- Tapping the icon over an island

namespace {

// What one island gives, split by how it is shown: rewards fly to their counters or appear in a
// window, and buffs become text messages.
struct Gains {
  std::vector<RedeemerObject> rewards;
  std::vector<std::pair<std::string, std::int32_t>> buffs;
};

// Sorts the rewards of an island by how they are shown. Types other than the three below are left
// out.
Gains GainsOf(const AvE::NodeData& node) {
  Gains gains;
  for (const AvE::RewardData& reward : AvEUtils::GetRewards(node)) {
    const auto amount = static_cast<std::int32_t>(reward.value);
    if (reward.type == RewardType::TeamRedeemer) {
      // Split at the first colon, so "a:b:c" becomes the type "a" and the item "b:c". An entry
      // without a colon is logged and skipped, and the others still count.
      const std::size_t colon = reward.id.find(':');
      if (colon == std::string::npos) {
        engine::log::Error("Invalid reward of island {}, expected a type and an item: {}", node.nodeId, reward.id);
        continue;
      }
      gains.rewards.push_back({reward.id.substr(0, colon), reward.id.substr(colon + 1), amount});
    } else if (reward.type == RewardType::ActionPoints) {
      // There is no type here, just the stamina id, by which OnGuitarPickTapped finds action
      // points again.
      gains.rewards.push_back({"", std::string(RedeemerUtil::AVE_STAMINA_ID), amount});
    } else if (reward.type == RewardType::TeamBuff) {
      // Buffs with the same id are added up, so two of +1 give one message with +2. The order is
      // that of their first appearance.
      auto* buff = engine::Find(gains.buffs, reward.id, &std::pair<std::string, std::int32_t>::first);
      if (buff) {
        buff->second += amount;
      } else {
        gains.buffs.emplace_back(reward.id, amount);
      }
    }
  }
  return gains;
}

// Shows an effect over the island, from which the rewards fly to their counters. The rewards of a boss are shown in a
// window instead.
void ShowClaimed(const AvE::NodeData& node, const std::vector<RedeemerObject>& rewards) {
  WylGameplay::AudioManager::Play("ui_reward_claim");
  auto* doobers = DooberManager::Instance();
  auto* windows = Hux::WindowManager::Instance();
  engine::Camera* camera = WorldCameraStore::Instance().Camera();
  // The effect needs all three. Without them the sound still plays, and the window for a boss
  // still opens.
  if (doobers && windows && camera) {
    const UIPositionHelper positionHelper(camera, windows->GetUiRoot()->Get<engine::Camera>(), {}, &doobers->Owner());
    // The hex position goes to world space and from there to a position local to the owner of the
    // doobers. The effect needs it in world space again, while the doobers start from the local
    // one.
    const engine::Vector3 start(positionHelper.GetLocalUIPos(AvEUtils::HexToWorld(node.pos)), 0);
    constexpr float kScale = 10;
    constexpr int kMaxEffects = 1000;
    VFXManager::CreateFX("ui_buildMenuCTAVFX", doobers->Owner().ToWorld(start), engine::kNoRotation,
                         engine::Vector3(kScale), {}, kMaxEffects);
    if (!rewards.empty() && node.type != AvE::NodeType::Boss) DooberManager::SpawnDoobersUI(start, rewards);
  }
  if (!rewards.empty() && node.type == AvE::NodeType::Boss) GachaModal::ShowRewards(rewards, "ID_RECEIVED_REWARDS", "");
}

}  // namespace

// Shows the gains at once and then claims them, without waiting for the backend.
void AvEStore::OnGuitarPickTapped(const AvE::GuitarPickTapped& action) {
  const InstancePtr instance = GetState()->InstanceData;
  const AvE::NodeData* node = instance ? instance->FindNode(action.nodeId) : nullptr;
  if (!node) return;
  // If there is something to choose, nothing is claimed yet and the player picks first.
  if (AvEUtils::HasRewardOptions(*node)) return Dispatcher::Dispatch(AvE::ShowRewardOptions{node->nodeId});
  // Worked out before the claim is dispatched, since that marks the island as claimed.
  const Gains gains = GainsOf(*node);
  if (engine::Contains(gains.rewards, RedeemerUtil::AVE_STAMINA_ID, &RedeemerObject::data)) {
    FloatingTextManager::SpawnTextUI("ID_AVE_ACTION_POINT_GAINED");
  }
  ShowBuffGainedFeedback(gains.buffs);
  ShowClaimed(*node, gains.rewards);
  Dispatcher::Dispatch(AvE::ClaimNodeRewards{node->nodeId});
}

// Shows the messages one after the other, each above the previous one.
void AvEStore::ShowBuffGainedFeedback(const std::vector<std::pair<std::string, std::int32_t>>& gained) {
  constexpr int kStepMS = 1200;
  constexpr float kLowestHeight = 0.5f, kHeightStep = 0.1f;
  for (int i = 0; const auto& [key, amount] : gained) {
    const float height = kLowestHeight + kHeightStep * static_cast<float>(i);
    // The message is built now and moved into the callback, because the list of gains is gone when
    // later ones run. The first appears at once at height 0.5, the second after 1200 ms at 0.6,
    // the third after 2400 ms at 0.7.
    Hux::Coroutines::SetTimeout(
        [text = GetMessage(key, amount), height] { FloatingTextManager::SpawnTextUI(text, {}, 0.5f, height); },
        kStepMS * i);
    ++i;
  }
}

// The key is either a unit or a general buff. A unit is named in a shared text, while a buff such
// as "attack" has its own, ID_AVE_BUFF_GAINED_ATTACK.
std::string AvEStore::GetMessage(const std::string& key, std::int32_t amount) {
  const std::string unit = NameOfUnit(key);
  if (unit.empty()) return Localizer::Substitute("ID_AVE_BUFF_GAINED_" + engine::ToUpper(key), "num", amount);
  return Localizer::Substitute("ID_AVE_BUFF_GAINED_SPECIFIC_TROOP", {{"num", std::to_string(amount)}, {"name", unit}});
}

// Marks the island as claimed right after sending the request, so the map changes without a wait.
// If the claim is refused, the callback fetches the map again.
void AvEStore::OnClaimNodeRewards(const AvE::ClaimNodeRewards& action) {
  const InstancePtr instance = GetState()->InstanceData;
  AvE::NodeData* node = instance ? instance->FindNode(action.nodeId) : nullptr;
  if (!node) return;
  // Keeps ids instead of the node pointer, because the map may be replaced before the answer
  // arrives.
  const auto onReply = [this, id = instance->_id, nodeId = node->nodeId](const std::string& error) {
    FetchAgainOnError(id)(error);
    const InstancePtr shownInstance = GetState()->InstanceData;
    // The player may be looking at another map by now, whose islands can have the same ids.
    const AvE::NodeData* claimed =
        shownInstance && shownInstance->_id == id ? shownInstance->FindNode(nodeId) : nullptr;
    // A claim can leave the local player with options to choose from, and then the choice opens
    // right away.
    if (claimed && AvEUtils::GetRewardOptionsForLocalPlayer(*claimed)) ShowRewardOptions(*claimed);
    Notify();
  };
  Manager().ClaimNodeReward(instance->_id, node->nodeId, onReply);
  AvEUtils::MarkClaimed(*node);
  Notify();
}

// ---- Choosing one of several rewards

void AvEStore::OnShowRewardOptions(const AvE::ShowRewardOptions& action) {
  const InstancePtr instance = GetState()->InstanceData;
  if (const AvE::NodeData* node = instance ? instance->FindNode(action.nodeId) : nullptr) ShowRewardOptions(*node);
}

void AvEStore::ShowRewardOptions(const AvE::NodeData& node) {
  const auto* options = AvEUtils::GetRewardOptionsForLocalPlayer(node);
  // Reached when an island has options, but none for this player, or when they have already been
  // used.
  if (!options) return log.Error("Missing RewardOptions for local player. nodeId={}", node.nodeId);
  AvESelectBuffProperties choice;
  choice.showCombatStyleBG = true;
  choice.showUnlockHeader = node.type == AvE::NodeType::SupplyCrate;
  choice.instanceData = GetState()->InstanceData;
  choice.options = *options;
  // The window gives back just an index. The island's id is stored with it, so the choice does not
  // depend on this node still existing.
  choice.onRewardSelected = [this, id = node.nodeId](int index) { OnBuffSelected(id, index); };
  AvESelectBuffView::Open(std::move(choice));
}

void AvEStore::OnBuffSelected(std::int32_t nodeId, std::int32_t index) {
  OnSelectReward({AvEUtils::ActiveInstanceId(), nodeId, index});
}

// Sends the choice and removes it from the map at once. As with a claim, a refusal brings the map
// back from the backend.
void AvEStore::OnSelectReward(const AvE::SelectReward& action) {
  const InstancePtr instance = Manager().GetInstanceData(action.instanceId);
  AvE::NodeData* node = instance ? instance->FindNode(action.nodeId) : nullptr;
  if (!node) return;
  // Takes the options out of the map, so they cannot be offered a second time, but keeps them
  // alive in the handle for the check below. The handle is empty if this player had none.
  const auto options = node->rewardOptions.extract(LocalPlayerUtils::uid());
  Manager().SelectReward(instance->_id, node->nodeId, action.rewardIndex, FetchAgainOnError(instance->_id));
  Notify();
  // A negative index becomes a huge number here, so the single comparison below covers both ends
  // of the range.
  const auto index = static_cast<std::size_t>(action.rewardIndex);
  // The emptiness check has to come first, because an empty handle has no mapped value.
  if (node->type != AvE::NodeType::SupplyCrate || options.empty() || index >= options.mapped().size()) return;
  ShowStrongTroopBuffPromptIfNotInDeck(instance, options.mapped()[index]);
}

// Offers to edit the deck if the chosen troop is not in it yet. The offer is left out if the
// participant or a commander is missing.
void AvEStore::ShowStrongTroopBuffPromptIfNotInDeck(const InstancePtr& instance, const AvE::RewardOptionData& option) {
  constexpr int kPauseMS = 500;
  const auto* entitlements = Hux::Zentro::Hub::Find<Hux::Zentro::GameEntitlementsManager>();
  const bool hasUnlockedFirstTroop = entitlements && entitlements->HasEntitlements("first_troop_unlocked_ave");
  if (NUEStore::Instance().GetState()->NUEEnabled() && !hasUnlockedFirstTroop) return;  // the tutorial covers this
  const auto* player = AvEUtils::GetParticipant(*instance, LocalPlayerUtils::uid());
  if (!player || player->commanders.empty()) return;
  // Only the deck used in this run counts, and it is that of the participant's first commander.
  if (engine::Contains(AvEUtils::GetDeck(*player, player->commanders.begin()->key), option.id)) return;
  const auto offerToEditDeck = [] {
    GenericModal::Open({.title = "ID_AVE_NEW_TROOP_UNLOCKED_TITILE",
                        .msg = "ID_AVE_NEW_TROOP_UNLOCKED_DESC",
                        .leftButtonText = "ID_YES",
                        .rightButtonText = "ID_NO"},
                       [](bool isYes) {
                         if (isYes) Dispatcher::Dispatch(AvE::EditDeck());
                       });
  };
  // The half second leaves a gap between the choice and the question. The callback captures
  // nothing, so it does not depend on this map.
  Hux::Coroutines::SetTimeout(offerToEditDeck, kPauseMS);
}

// ---- Windows

void AvEStore::OnShowBuffs(const AvE::ShowBuffs& action) {
  const InstancePtr instance = GetState()->InstanceData;
  // A uid of 0 or less stands for the local player.
  const std::int64_t uid = action.uid > 0 ? action.uid : LocalPlayerUtils::uid();
  if (const auto* player = instance ? AvEUtils::GetParticipant(*instance, uid) : nullptr) {
    std::string text = fmt::format("Towers: +{}\n", instance->commanderBuffLevel);
    for (const auto& [key, amount] : player->buffs) {
      const std::string unit = NameOfUnit(key);
      // Units appear under their own name. For other keys the name comes from the text table, so a
      // key "x" is looked up as ID_STAT_OBJECT_FILTER_x.
      text +=
          fmt::format("{} +{}\n", unit.empty() ? Localizer::GetString("ID_STAT_OBJECT_FILTER_" + key) : unit, amount);
    }
    GenericModal::Open({.title = "Buffs", .msg = text});
  }
  ClearSelectionAndTooltip();
}

void AvEStore::OnShowOverview(const AvE::ShowOverview& action) {
  SetRenderState(RenderState::Capture);  // until the window closes
  AvEOverviewModal::Open(action.aveId);
  ClearSelectionAndTooltip();
}

void AvEStore::OnShowHistory(const AvE::ShowHistory&) {
  // With no finished runs there is nothing to list, and the tap has no effect.
  if (!AvEUtils::GetResolvedAvEs().empty()) AvEResultsModalView::Open(AvEResultsMode::History, "");
}
