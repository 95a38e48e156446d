#pragma once

#include <cstdint>
#include <string>
#include <utility>

#include "client/core/runtime/Action.h"
#include "client/core/simulation/FrameRecord.h"
#include "client/rules/data/CombatInstanceData.h"
#include "client/rules/data/DisplayableGood.h"

// The results of a battle. The local player is on the left, the opponent on the right.
struct CombatResultsWidgetInfo {
  Hux::Action<> onCollectCb;  // called when the player has seen the results; call it through NotifyCollected
  std::string battleKnobId;
  SimBridge::enSimContextTypes simContextType = SimBridge::SIMCTXT_None;
  ::CombatType combatType = ::CombatType::World;
  SimBridge::eVictoryState victoryStateOriginal = SimBridge::kVS_None;  // before ties are resolved
  SimBridge::eVictoryState victoryState = SimBridge::kVS_None;          // kVS_None: the local player has lost
  std::string data;  // the battle's id in the world, or the campaign's node
  std::string localCommanderId;
  std::string topLabel;

  std::string leftFaction;
  std::string leftPlayerName;
  std::string leftPlayerClanName;
  std::int32_t leftPlayerClanBadge = 0;
  std::string leftPlayerIconPath;
  ItemRarity leftPlayerCommanderRarity = ItemRarity::common;
  std::string leftCommanderName;
  std::int32_t leftCommanderLevel = 0;

  std::string rightFaction;
  std::string rightPlayerName;
  std::string rightPlayerClanName;
  std::int32_t rightPlayerClanBadge = 0;
  std::string rightPlayerIconPath;
  ItemRarity rightPlayerCommanderRarity = ItemRarity::common;
  std::string rightCommanderName;
  std::int32_t rightCommanderLevel = 0;

  // Which buildings were destroyed. The opponent may have no side buildings.
  bool leftTopDead = false, leftMidDead = false, leftBotDead = false;
  bool rightTopDead = false, rightMidDead = false, rightBotDead = false;
  bool rightTopActive = false, rightBotActive = false;
  bool isRotatedView = false;  // the player saw the field turned by 180 degrees, with the top towers at the bottom

  bool isSuddenDeath = false;
  bool isTotalVictory = false;  // a main building has fallen
  bool wantsAutoClose = false;  // closes without a tap
  bool hideRightFactionAndPlayerName = false;

  void NotifyCollected() {  // calls `onCollectCb` only once
    if (const auto callback = std::exchange(onCollectCb, {})) callback();
  }
};
