/*
 * Holds the rows that make up the tutorial: modules, which say when a part may run, and steps,
 * which say what is shown and done. A module names its first step by id and a step names its
 * successor, so the course of a module is a chain of text ids that has to be looked up link by
 * link. The structs only store these ids and do not resolve them. Through describe, each struct
 * passes its list of members to Fields.
 */
#pragma once

#include <cstdint>
#include <string>
#include <vector>

#include "client/core/data/InternedString.h"
#include "client/rules/data/RedeemerObject.h"

// A part of the tutorial, and when it begins.
struct NUEModulesConfig {
  std::string id;
  std::string refId;
  bool enabled = false;
  std::vector<std::string> preReqIds;
  std::vector<std::string> triggers;
  // Where the module enters the chain; from there, nextStepId of each step leads on.
  std::string firstStepId;
  std::string faction;
  // The three minimums start at 0, which a level counted from 0 meets by itself.
  std::int32_t minPlayerLevel = 0;
  std::int32_t minCommonsLevel = 0;
  std::int32_t minAllianceLevel = 0;
  std::string requiredMode;  // game mode in which it can run; empty: any
  std::vector<std::string> requiredStatus;
  std::vector<std::string> autoCompleteStatus;
  bool saveStart = false;
  bool repeatable = false;
  std::vector<std::string> storeGachas;
  std::vector<std::string> endingHudVisibility;
  std::vector<std::string> linkedModuleIds;
  std::vector<RedeemerObject> minResources;  // the player's goods are topped up to these at the start
  std::string startModuleOnComplete;
  std::string tod;  // the time of day

  // Fields gets only the members named here, so a new member needs an entry in this list, too. The
  // list keeps the order of declaration, which makes a gap easy to spot.
  static void describe(auto& type) {
    Fields<&NUEModulesConfig::id, &NUEModulesConfig::refId, &NUEModulesConfig::enabled, &NUEModulesConfig::preReqIds,
           &NUEModulesConfig::triggers, &NUEModulesConfig::firstStepId, &NUEModulesConfig::faction,
           &NUEModulesConfig::minPlayerLevel, &NUEModulesConfig::minCommonsLevel, &NUEModulesConfig::minAllianceLevel,
           &NUEModulesConfig::requiredMode, &NUEModulesConfig::requiredStatus, &NUEModulesConfig::autoCompleteStatus,
           &NUEModulesConfig::saveStart, &NUEModulesConfig::repeatable, &NUEModulesConfig::storeGachas,
           &NUEModulesConfig::endingHudVisibility, &NUEModulesConfig::linkedModuleIds, &NUEModulesConfig::minResources,
           &NUEModulesConfig::startModuleOnComplete, &NUEModulesConfig::tod>(type);
  }
};

// One step of the tutorial. A step added to a table by key alone starts with empty texts and
// lists, numbers at 0 and flags off.
struct NUEStepsConfig {
  std::string id;
  // Links run forward only. To go back, RulesIndexer::prevNUEStepLookup is keyed by the later
  // step: if "a" names "b" here, looking up "b" gives "a". It holds one step per key, even if
  // several lead to the same one.
  std::string nextStepId;
  std::string type;
  std::string text;
  std::string speakerName;
  std::string speakerTexture;
  std::string speakerPrefab3D;
  // Position and rotation are texts, unlike the offsets below, so their user has to parse them.
  // The scale is a number that starts at 0, not 1.
  std::string speaker3DPos;
  std::string speaker3DRot;
  float speaker3DScale = 0;
  std::string uiPrefab;
  std::string arrowPrefab;
  std::string clickGO;
  std::string anchorObjType;
  std::string anchorObj;
  std::string anchorGO;
  std::string anchorDirection;
  std::string completionSfx;
  // The type does not fix the length of the list, so check it before indexing. The same goes for
  // arrowOffset.
  std::vector<std::int32_t> anchorOffset;
  std::string arrowGO;
  std::string arrowAnchorDir;
  std::vector<std::int32_t> arrowOffset;
  std::int32_t arrowRotation = 0;
  std::vector<std::string> highlightGO;
  std::string vfxGO;
  std::vector<std::string> hudVisibilityFlags;
  std::vector<std::string> disabledFeatures;
  std::vector<std::string> enabledFeatures;
  bool savePoint = false;
  bool pauseGame = false;
  bool lockCamera = false;
  bool wantsClickBlocker = false;
  bool wantsScrim = false;
  std::vector<std::string> onTopOfScrim;
  bool wantsTapFX = false;
  // From here on, types and values come in pairs, and the value is text whatever the type says.
  // clickActionType is a std::string while the other three types are InternedString, so shared
  // code has to accept both.
  InternedString enterActionType;
  std::string enterActionValue;
  InternedString continueType;
  std::string continueValue;
  InternedString exitActionType;
  std::string exitActionValue;
  std::string clickActionType;
  std::string clickActionValue;
  std::vector<RedeemerObject> saveRedeemers;

  static void describe(auto& type) {
    Fields<&NUEStepsConfig::id, &NUEStepsConfig::nextStepId, &NUEStepsConfig::type, &NUEStepsConfig::text,
           &NUEStepsConfig::speakerName, &NUEStepsConfig::speakerTexture, &NUEStepsConfig::speakerPrefab3D,
           &NUEStepsConfig::speaker3DPos, &NUEStepsConfig::speaker3DRot, &NUEStepsConfig::speaker3DScale,
           &NUEStepsConfig::uiPrefab, &NUEStepsConfig::arrowPrefab, &NUEStepsConfig::clickGO,
           &NUEStepsConfig::anchorObjType, &NUEStepsConfig::anchorObj, &NUEStepsConfig::anchorGO,
           &NUEStepsConfig::anchorDirection, &NUEStepsConfig::completionSfx, &NUEStepsConfig::anchorOffset,
           &NUEStepsConfig::arrowGO, &NUEStepsConfig::arrowAnchorDir, &NUEStepsConfig::arrowOffset,
           &NUEStepsConfig::arrowRotation, &NUEStepsConfig::highlightGO, &NUEStepsConfig::vfxGO,
           &NUEStepsConfig::hudVisibilityFlags, &NUEStepsConfig::disabledFeatures, &NUEStepsConfig::enabledFeatures,
           &NUEStepsConfig::savePoint, &NUEStepsConfig::pauseGame, &NUEStepsConfig::lockCamera,
           &NUEStepsConfig::wantsClickBlocker, &NUEStepsConfig::wantsScrim, &NUEStepsConfig::onTopOfScrim,
           &NUEStepsConfig::wantsTapFX, &NUEStepsConfig::enterActionType, &NUEStepsConfig::enterActionValue,
           &NUEStepsConfig::continueType, &NUEStepsConfig::continueValue, &NUEStepsConfig::exitActionType,
           &NUEStepsConfig::exitActionValue, &NUEStepsConfig::clickActionType, &NUEStepsConfig::clickActionValue,
           &NUEStepsConfig::saveRedeemers>(type);
  }
};
