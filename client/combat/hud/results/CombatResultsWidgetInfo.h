#pragma once

#include <string>

#include "client/core/runtime/Action.h"
#include "client/core/simulation/FrameRecord.h"
#include "client/rules/data/CombatInstanceData.h"
#include "client/rules/data/DisplayableGood.h"

// What came of a battle, as its results show it: on the left the player of this device, on the right his opponent.
struct CombatResultsWidgetInfo {
  Hux::Action<> onCollectCb;  // the player has seen it all
  std::string battleKnobId;
  SimBridge::enSimContextTypes simContextType = SimBridge::SIMCTXT_None;
  CombatType combatType = CombatType::World;
  // kVS_PlayerWon: this player has; kVS_None: he has not.
  SimBridge::eVictoryState victoryStateOriginal = SimBridge::kVS_None;  // before it was decided who wins a tie
  SimBridge::eVictoryState victoryState = SimBridge::kVS_None;
  std::string data;  // of the battle in the world, or of the campaign's node
  std::string localCommanderId;
  std::string topLabel;  // a text's id; empty: none

  std::string leftFaction, leftPlayerName, leftPlayerClanName;
  int leftPlayerClanBadge = 0;
  std::string leftPlayerIconPath;
  ItemRarity leftPlayerCommanderRarity = ItemRarity::currency;
  std::string leftCommanderName;
  int leftCommanderLevel = 0;
  std::string rightFaction, rightPlayerName, rightPlayerClanName;
  int rightPlayerClanBadge = 0;
  std::string rightPlayerIconPath;
  ItemRarity rightPlayerCommanderRarity = ItemRarity::currency;

  // The three towers of each.
  bool leftTopDead = false, leftMidDead = false, leftBotDead = false;
  bool rightTopDead = false, rightMidDead = false, rightBotDead = false;
  bool rightTopActive = false, rightBotActive = false;  // whether he has them at all

  std::string rightCommanderName;
  int rightCommanderLevel = 0;
  bool isSuddenDeath = false;
  bool isTotalVictory = false;  // a main tower fell
  bool wantsAutoClose = false;
  bool hideRightFactionAndPlayerName = false;
};
