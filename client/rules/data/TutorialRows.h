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
  std::string firstStepId;
  std::string faction;
  std::int32_t minPlayerLevel = 0;
  std::int32_t minCommonsLevel = 0;
  std::int32_t minAllianceLevel = 0;
  std::string requiredMode;  // of the game
  std::vector<std::string> requiredStatus;
  std::vector<std::string> autoCompleteStatus;
  bool saveStart = false;
  bool repeatable = false;
  std::vector<std::string> storeGachas;
  std::vector<std::string> endingHudVisibility;
  std::vector<std::string> linkedModuleIds;
  std::vector<RedeemerObject> minResources;  // topped up at the start
  std::string startModuleOnComplete;
  std::string tod;  // the time of day

  static void describe(auto& type) {
    type.field("id", &NUEModulesConfig::id);
    type.field("refId", &NUEModulesConfig::refId);
    type.field("enabled", &NUEModulesConfig::enabled);
    type.field("preReqIds", &NUEModulesConfig::preReqIds);
    type.field("triggers", &NUEModulesConfig::triggers);
    type.field("firstStepId", &NUEModulesConfig::firstStepId);
    type.field("faction", &NUEModulesConfig::faction);
    type.field("minPlayerLevel", &NUEModulesConfig::minPlayerLevel);
    type.field("minCommonsLevel", &NUEModulesConfig::minCommonsLevel);
    type.field("minAllianceLevel", &NUEModulesConfig::minAllianceLevel);
    type.field("requiredMode", &NUEModulesConfig::requiredMode);
    type.field("requiredStatus", &NUEModulesConfig::requiredStatus);
    type.field("autoCompleteStatus", &NUEModulesConfig::autoCompleteStatus);
    type.field("saveStart", &NUEModulesConfig::saveStart);
    type.field("repeatable", &NUEModulesConfig::repeatable);
    type.field("storeGachas", &NUEModulesConfig::storeGachas);
    type.field("endingHudVisibility", &NUEModulesConfig::endingHudVisibility);
    type.field("linkedModuleIds", &NUEModulesConfig::linkedModuleIds);
    type.field("minResources", &NUEModulesConfig::minResources);
    type.field("startModuleOnComplete", &NUEModulesConfig::startModuleOnComplete);
    type.field("tod", &NUEModulesConfig::tod);
  }
};

struct NUEStepsConfig {
  std::string id;
  std::string nextStepId;
  std::string type;
  std::string text;
  std::string speakerName;
  std::string speakerTexture;
  std::string speakerPrefab3D;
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
    type.field("id", &NUEStepsConfig::id);
    type.field("nextStepId", &NUEStepsConfig::nextStepId);
    type.field("type", &NUEStepsConfig::type);
    type.field("text", &NUEStepsConfig::text);
    type.field("speakerName", &NUEStepsConfig::speakerName);
    type.field("speakerTexture", &NUEStepsConfig::speakerTexture);
    type.field("speakerPrefab3D", &NUEStepsConfig::speakerPrefab3D);
    type.field("speaker3DPos", &NUEStepsConfig::speaker3DPos);
    type.field("speaker3DRot", &NUEStepsConfig::speaker3DRot);
    type.field("speaker3DScale", &NUEStepsConfig::speaker3DScale);
    type.field("uiPrefab", &NUEStepsConfig::uiPrefab);
    type.field("arrowPrefab", &NUEStepsConfig::arrowPrefab);
    type.field("clickGO", &NUEStepsConfig::clickGO);
    type.field("anchorObjType", &NUEStepsConfig::anchorObjType);
    type.field("anchorObj", &NUEStepsConfig::anchorObj);
    type.field("anchorGO", &NUEStepsConfig::anchorGO);
    type.field("anchorDirection", &NUEStepsConfig::anchorDirection);
    type.field("completionSfx", &NUEStepsConfig::completionSfx);
    type.field("anchorOffset", &NUEStepsConfig::anchorOffset);
    type.field("arrowGO", &NUEStepsConfig::arrowGO);
    type.field("arrowAnchorDir", &NUEStepsConfig::arrowAnchorDir);
    type.field("arrowOffset", &NUEStepsConfig::arrowOffset);
    type.field("arrowRotation", &NUEStepsConfig::arrowRotation);
    type.field("highlightGO", &NUEStepsConfig::highlightGO);
    type.field("vfxGO", &NUEStepsConfig::vfxGO);
    type.field("hudVisibilityFlags", &NUEStepsConfig::hudVisibilityFlags);
    type.field("disabledFeatures", &NUEStepsConfig::disabledFeatures);
    type.field("enabledFeatures", &NUEStepsConfig::enabledFeatures);
    type.field("savePoint", &NUEStepsConfig::savePoint);
    type.field("pauseGame", &NUEStepsConfig::pauseGame);
    type.field("lockCamera", &NUEStepsConfig::lockCamera);
    type.field("wantsClickBlocker", &NUEStepsConfig::wantsClickBlocker);
    type.field("wantsScrim", &NUEStepsConfig::wantsScrim);
    type.field("onTopOfScrim", &NUEStepsConfig::onTopOfScrim);
    type.field("wantsTapFX", &NUEStepsConfig::wantsTapFX);
    type.field("enterActionType", &NUEStepsConfig::enterActionType);
    type.field("enterActionValue", &NUEStepsConfig::enterActionValue);
    type.field("continueType", &NUEStepsConfig::continueType);
    type.field("continueValue", &NUEStepsConfig::continueValue);
    type.field("exitActionType", &NUEStepsConfig::exitActionType);
    type.field("exitActionValue", &NUEStepsConfig::exitActionValue);
    type.field("clickActionType", &NUEStepsConfig::clickActionType);
    type.field("clickActionValue", &NUEStepsConfig::clickActionValue);
    type.field("saveRedeemers", &NUEStepsConfig::saveRedeemers);
  }
};
