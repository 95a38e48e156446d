#pragma once

#include <cstdint>
#include <memory>
#include <string>
#include <vector>

// What happens in the mode that the members of an alliance play together.
namespace AvE {

struct InstanceData;

// ---- The mode comes and goes

struct SetInstanceData {  // the map that the player looks at; null: none
  std::shared_ptr<AvE::InstanceData> instanceData;
};
struct ModeReady {};  // its scene is there
struct ModeShutdown {};
struct IntroTransitionComplete {};  // the film with which a run begins is over
struct ShowIntroPicks {             // in that film, which of its picks are seen
  std::vector<bool> show;
};
struct TransitionToAvE {  // the player goes there
  std::string aveId, instanceId;
};
struct TransitionFromCombat {  // he is back on the map, and has seen it
  std::shared_ptr<AvE::InstanceData> instanceData;
};
struct FogInitialized {};  // it lies over the map

// ---- Runs begin, and are joined

struct TryToStartAvE {
  std::string aveConfigId;
};
struct ShowCommanderSelect {};
struct ConfirmCommanderSelection {
  std::vector<std::string> commanderIds;
};
struct LockInCommanders {};
struct JoinCurrentInstance {};
struct SwitchMapPreview {      // to the map of another squad
  std::int32_t direction = 0;  // -1 or 1
};
struct ReturnToMyInstance {};
struct InstanceJoined {};

// ---- On the map

struct InteractWithNode {  // whatever can be done there
  std::int32_t nodeId = 0;
};
struct GuitarPickTapped {  // the sign over an island whose rewards wait
  std::int32_t nodeId = 0;
};
struct ShareAvEHex {
  std::int32_t nodeId = 0;
};
struct BookmarkAvEHex {
  std::int32_t nodeId = 0;
};
struct ActivateTower {
  std::int32_t nodeIndex = 0;  // its nodeId
};
struct ToggleProgressTooltip {};

// ---- Rewards

struct ClaimNodeRewards {
  std::int32_t nodeId = 0;
};
struct ShowRewardOptions {
  std::int32_t nodeId = 0;
};
struct SelectReward {  // that the player has chosen of those that a battle or a place has offered
  std::string instanceId;
  std::int32_t nodeId = 0;
  std::int32_t rewardIndex = 0;
};
struct ClaimRewards {  // of a run
  std::string aveId;
};

// ---- Windows and decks

struct ShowOverview {
  std::string aveId;
};
struct ShowBuffs {
  std::int64_t uid = 0;  // 0: the player's own
};
struct ShowHistory {};
struct EditDeck {};
struct ReplaceDeckSlot {
  std::string commanderId;
  std::int32_t slotIndex = 0;
  std::string unitId;
};
struct CommanderHealthChanged {
  std::string commanderId;
};

// ---- What has happened there while the player was away

struct StartReplay {  // keeps it ready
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
struct MiniBossReward {};    // one for the whole squad waits on the map
struct SupplyReward {};      // action points do
struct SelectBuffOpened {};  // he sees what he can choose from
struct CommanderCanHeal {};
struct TroopUnlocked {};

}  // namespace AvE

struct StartAvEBattle {
  std::string commanderId, deckId;
};
