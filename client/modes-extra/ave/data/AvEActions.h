#pragma once

#include <cstdint>
#include <memory>
#include <string>
#include <vector>

// Actions of the mode that the members of an alliance play together.
namespace AvE {

struct InstanceData;

// ---- Entering and leaving the mode

struct SetInstanceData {  // the map that the player looks at; null: none
  std::shared_ptr<AvE::InstanceData> instanceData;
};
struct ModeReady {};  // the mode's scene is loaded
struct ModeShutdown {};
struct IntroTransitionComplete {};  // the cinematic that opens a run has ended
struct ShowIntroPicks {             // shows or hides the cinematic's boss portraits, by index
  std::vector<bool> show;
};
struct TransitionToAvE {  // takes the player to a squad's map
  std::string aveId, instanceId;
};
struct TransitionFromCombat {  // the player is back from a battle, and the map is visible
  std::shared_ptr<AvE::InstanceData> instanceData;
};
struct FogInitialized {};  // the fog covers the map

// ---- Starting and joining runs

struct TryToStartAvE {
  std::string aveConfigId;
};
struct ShowCommanderSelect {};
struct ConfirmCommanderSelection {
  std::vector<std::string> commanderIds;
};
struct LockInCommanders {};
struct JoinCurrentInstance {};
struct SwitchMapPreview {      // shows the map of another squad
  std::int32_t direction = 0;  // -1 or 1
};
struct ReturnToMyInstance {};
struct InstanceJoined {};

// ---- On the map

struct InteractWithNode {  // performs the action that the island offers
  std::int32_t nodeId = 0;
};
struct GuitarPickTapped {  // the player tapped the icon over an island with unclaimed rewards
  std::int32_t nodeId = 0;
};
struct ShareAvEHex {
  std::int32_t nodeId = 0;
};
struct BookmarkAvEHex {
  std::int32_t nodeId = 0;
};
struct ActivateTower {
  std::int32_t nodeIndex = 0;  // nodeId of the tower
};
struct ToggleProgressTooltip {};

// ---- Rewards

struct ClaimNodeRewards {
  std::int32_t nodeId = 0;
};
struct ShowRewardOptions {
  std::int32_t nodeId = 0;
};
struct SelectReward {  // the player's choice among the rewards of a battle or an island
  std::string instanceId;
  std::int32_t nodeId = 0;
  std::int32_t rewardIndex = 0;
};
struct ClaimRewards {  // claims the rewards of a run
  std::string aveId;
};

// ---- Windows and decks

struct ShowOverview {
  std::string aveId;
};
struct ShowBuffs {
  std::int64_t uid = 0;  // 0: the local player
};
struct ShowHistory {};
struct EditDeck {
  std::string commanderId;  // empty: the first one on the map
};
struct ReplaceDeckSlot {
  std::string commanderId;
  std::int32_t slotIndex = 0;
  std::string unitId;
};
struct CommanderHealthChanged {
  std::string commanderId;
};

// ---- Replay of what happened while the player was away

struct StartReplay {  // prepares the replay, without playing it
  std::int32_t startTS = 0;
};
struct PlayReplay {};
struct PauseReplay {};
struct StepReplay {
  std::int32_t direction = 0;
};
struct ReplayComplete {};

// ---- For the tutorial

struct TowerTapped {};
struct MiniBossTapped {};
struct SupplyTapped {};
struct MiniBossReward {};    // a reward for the whole squad is waiting on the map
struct SupplyReward {};      // action points are waiting on the map
struct SelectBuffOpened {};  // the player sees the rewards to choose from
struct CommanderCanHeal {};
struct TroopUnlocked {};

}  // namespace AvE

struct StartAvEBattle {
  std::string commanderId, deckId;
};
