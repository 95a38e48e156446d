/*
 * Defines the numbered levels that a performance profile uses, and the structures that hold such a
 * profile. PerformanceInfo keeps one EnvironmentInfo per eENVIRONMENT and uses the enumerator as
 * the index, so that enum and the array's size must change together. The backend's numbers are
 * cast straight to these enums, so inserting a level in the middle would change the meaning of
 * existing data. Except for postFX and decalQuality, the initial values also stand in for single
 * keys that the data lacks.
 */
#pragma once

#include <array>
#include <map>
#include <string>
#include <string_view>
#include <vector>

#include "engine/core/Json.h"

// Quality levels. The backend refers to them by their numbers.
enum class eENVIRONMENT { World, Combat, Region };
enum class ePLATFORM { iOS, Android };
enum class eDEFAULT { Default, ForceOff, ForceOn };
enum class eLIGHTING { Default, Prefer8Bit, Prefer10Bit, Prefer16Bit };
enum class eTARGET_FPS { Default, FPS30, FPS60 };
enum class eUI_QUALITY { Low, Med, High };
enum class ePARTICLE_QUALITY { Low, Med, High };
enum class eDYNAMICPROPS_QUALITY { Low, Med, High };
// Off is -1 here and in several enums below, so that the real levels count from 0: Low is 0 and
// High is 2.
enum class eTRAIL_QUALITY { Off = -1, Low, Med, High };
enum class eSHADOW_QUALITY { Off = -1, Low, Med, High };
enum class eREFLECTION_QUALITY { Off = -1, Low, High };
enum class eLENS_FLARE_QUALITY { Off = -1, Low, High };
enum class ePOSTFX_QUALITY { Off = -1, On };
enum class eLUT_QUALITY { Off = -1, On };
// The numbers run the other way from the enums around it: -1 means On and 0 means Off.
enum class eDECAL_QUALITY { On = -1, Off };
// On is 1 here, not 0 as in eLUT_QUALITY, so 0 has no name in this enum.
enum class eRAGDOLL_QUALITY { Off = -1, On = 1 };
// ContactShadow::eSHADOW_QUALITY numbers the same names differently, with TorsoAndFeet as 0 and
// Off as 2, so convert between the two by name and not by a cast.
enum class eCONTACT_SHADOW_QUALITY { Off = -1, Torso, TorsoAndFeet };
enum class ePOSTFX { Vignette, Bloom, Warp, LowResParticles, FXAA };
enum class eSHADOW_COUNT { _1 = 1, _2 };
enum class eSHADOW_UPDATE { Dynamic, Static, LastIsStatic };
enum class eRENDER_RESOLUTION { Native, Percentage, DPI };
enum class eMSAA { _1 = 1, _2 = 2, _4 = 4, _8 = 8 };
// The numbers do not match the names: _4 is 0, _2 is 1 and _1 is 2.
enum class eSKINNING_QUALITY { _4, _2, _1 };
enum class eTEXTURE_LIMIT { auto_, standard, optimized, low };
// These values are not consecutive, so 1 and 3, for example, have no name.
enum class eVILLAGER_COUNT { None = 0, Low = 2, Medium = 4, High = 8 };
enum class eCAMPAIGN_QUEST_GIVER { High, Low };
enum class eNUE_CONTEXTUAL { High, Low };

// The settings for one of the game's environments. The defaults apply if the profile lacks this environment.
struct EnvironmentInfo {
  int lod = 2000;
  eLIGHTING hdrLighting = eLIGHTING::Default;
  eTARGET_FPS fps = eTARGET_FPS::Default;
  eDEFAULT anisotropic = eDEFAULT::ForceOff;
  eREFLECTION_QUALITY reflectionQuality = eREFLECTION_QUALITY::High;
  eMSAA reflectionMSAA = eMSAA::_4;
  ePARTICLE_QUALITY particleQuality = ePARTICLE_QUALITY::High;
  eDYNAMICPROPS_QUALITY dynamicPropsQuality = eDYNAMICPROPS_QUALITY::High;
  eTRAIL_QUALITY trailQuality = eTRAIL_QUALITY::High;
  eLENS_FLARE_QUALITY lensFlareQuality = eLENS_FLARE_QUALITY::High;
  eSKINNING_QUALITY skinningQuality = eSKINNING_QUALITY::_4;
  eTEXTURE_LIMIT textureLimit = eTEXTURE_LIMIT::auto_;
  eSHADOW_QUALITY shadowQuality = eSHADOW_QUALITY::Med;
  eSHADOW_COUNT shadowCount = eSHADOW_COUNT::_2;
  eSHADOW_UPDATE shadowUpdate = eSHADOW_UPDATE::Dynamic;
  // Each bit selects a layer: 10240 is 8192 + 2048, so bits 13 and 11 are set.
  int hiddenLayers = 0, reflectedLayers = 1062914, shadowLayers = 10240, staticShadowLayers = 10240;  // masks
  eCONTACT_SHADOW_QUALITY contactShadowQuality = eCONTACT_SHADOW_QUALITY::TorsoAndFeet;
  ePOSTFX_QUALITY postFXQuality = ePOSTFX_QUALITY::On;
  // ReadEnvironment always replaces this list, so these two effects remain only where the profile
  // lacks the environment.
  std::vector<ePOSTFX> postFX{ePOSTFX::Bloom, ePOSTFX::Warp};
  eDECAL_QUALITY decalQuality = eDECAL_QUALITY::Off;
  eLUT_QUALITY lutQuality = eLUT_QUALITY::Off;
  eRAGDOLL_QUALITY ragdoll = eRAGDOLL_QUALITY::On;
  eRENDER_RESOLUTION renderResolution = eRENDER_RESOLUTION::Native;
  int renderResolutionPercent = 95, renderResolutionDPI = 300;  // for the modes Percentage and DPI
  eMSAA msaa = eMSAA::_1;
  eUI_QUALITY uiQuality = eUI_QUALITY::High;
  eVILLAGER_COUNT villagerCount = eVILLAGER_COUNT::High;
  eCAMPAIGN_QUEST_GIVER campaignQuestGiver = eCAMPAIGN_QUEST_GIVER::High;
  eNUE_CONTEXTUAL nueContextual = eNUE_CONTEXTUAL::High;
};

// The performance profile that the backend has chosen for a device like this one.
struct PerformanceInfo {
  explicit PerformanceInfo(const engine::Json& data);

  std::string ProfileName, ProfileId;
  std::array<EnvironmentInfo, 3> Environments;  // by eENVIRONMENT
  std::map<std::string, eENVIRONMENT> Scenes;   // environments of individual scenes, from the backend

  // Derives the environment from the scene's name; the default is World.
  static eENVIRONMENT EnvironmentForScene(std::string_view scene);
};
