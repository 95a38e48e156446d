#pragma once

#include <functional>
#include <map>
#include <string>
#include <vector>

#include "client/fx/VFXSync.h"
#include "engine/render/Texture.h"
#include "engine/scene/SceneObject.h"

// The look of a sacred site: the tree of the Tehlani or the shaft of the Kovant, at peace, contested, falling or
// growing again. It passes through the states until it reaches the preferred one. The objects that it shows are given
// as names of templates; each is created once, on first use, and hidden when not needed. Times are in seconds.
//
// Derived classes decide which states there are, and where each leads.
class SacredSiteControllerBase : public engine::Component {
 public:
  // Do not rename the states: the data of tutorial steps contains their names.
  enum class VisualState {
    Init = 0,
    Empty = 1,
    Tehlani_JumpHarvest = 2,
    Tehlani_InitHarvest = 3,
    Tehlani_PreHarvest = 4,
    Tehlani_Harvest = 5,
    Tehlani_PostHarvest = 6,
    Tehlani_Inactive = 7,
    Tehlani_JumpFight = 8,
    Tehlani_InitFight = 9,
    Tehlani_PreFight = 10,
    Tehlani_Fight = 11,
    Tehlani_PostFight = 12,
    Tehlani_InitializeDestruction = 13,
    Tehlani_PreAssault = 14,
    Tehlani_AssaultFire = 15,
    Tehlani_PreDestruction = 16,
    Tehlani_Destruction = 17,
    Tehlani_InitializeConstruction = 18,
    Tehlani_PreConstruction = 19,
    Tehlani_Construction = 20,
    Kovant_JumpHarvest = 21,
    Kovant_InitHarvest = 22,
    Kovant_PreHarvest = 23,
    Kovant_Harvest = 24,
    Kovant_PostHarvest = 25,
    Kovant_Inactive = 26,
    Kovant_JumpFight = 27,
    Kovant_InitFight = 28,
    Kovant_PreFight = 29,
    Kovant_Fight = 30,
    Kovant_PostFight = 31,
    Kovant_InitializeDestruction = 32,
    Kovant_PreDestruction = 33,
    Kovant_Destruction = 34,
    Kovant_InitializeConstruction = 35,
    Kovant_PreConstruction = 36,
    Kovant_Construction = 37,
  };

  // Sets the preferred state. Only the "Jump" and "Inactive" states take effect immediately.
  void SetState(VisualState state);
  void SetCurrentState(VisualState state) { m_currentState = state; }
  void SetPreferredState(VisualState state) { m_preferredState = state; }
  VisualState CurrentState() const { return m_currentState; }
  VisualState PreferredState() const { return m_preferredState; }
  void EnableScorchedEarth(bool enable);

  // ---- Settings
  float FadeDistance = 100;  // distance from the center within which a site burns and grows
  std::string TehlaniNode, TehlaniPristineModel, TehlaniHarvestVFX, TehlaniHarvestModel, TehlaniPreConstructionVFX,
      TehlaniConstructionVFX, TehlaniPreDestructionAssault, TehlaniDestructionModel;
  std::string KovantNode, KovantPreConstructionVFX, KovantConstructionVFX, KovantHarvestVFXTemplate;
  std::vector<std::string> KovantArmTransforms;  // parts that are visible while the shaft is working
  engine::Ref<engine::Texture> TehlaniVFXNoise, TehlaniConstructionLUT, TehlaniDestructionLUT;
  engine::Color TehlaniConstructionColor{1}, TehlaniDestructionColor{1}, KovantConstructionEdgeColor{1},
      KovantConstructionLightColor{1};
  float TehlaniFightTransitionTime = 1, TehlaniHarvestTransitionTime = 1, TehlaniPreConstructionTime = 1,
        TehlaniConstructionTime = 1, TehlaniPreAssaultTime = 1, TehlaniAssaultFireTime = 1,
        TehlaniPreDestructionTime = 1, TehlaniDestructionTime = 1;
  float KovantFightTransitionTime = 1, KovantHarvestTransitionTime = 1, KovantPreConstructionTime = 1,
        KovantConstructionTime = 1, KovantPreDestructionTime = 1, KovantDestructionTime = 1;
  float TehlaniConstructionOffsetY = 10;  // height at which the tree begins to grow

  static void describe(auto& type) {
    using Base = SacredSiteControllerBase;
    Fields<&Base::FadeDistance, &Base::TehlaniNode, &Base::TehlaniPristineModel, &Base::TehlaniHarvestVFX,
           &Base::TehlaniHarvestModel, &Base::TehlaniPreConstructionVFX, &Base::TehlaniConstructionVFX,
           &Base::TehlaniPreDestructionAssault, &Base::TehlaniDestructionModel, &Base::KovantNode,
           &Base::KovantPreConstructionVFX, &Base::KovantConstructionVFX, &Base::KovantHarvestVFXTemplate,
           &Base::KovantArmTransforms, &Base::TehlaniVFXNoise, &Base::TehlaniConstructionLUT,
           &Base::TehlaniDestructionLUT, &Base::TehlaniConstructionColor, &Base::TehlaniDestructionColor,
           &Base::KovantConstructionEdgeColor, &Base::KovantConstructionLightColor>(type);
    Fields<&Base::TehlaniFightTransitionTime, &Base::TehlaniHarvestTransitionTime, &Base::TehlaniPreConstructionTime,
           &Base::TehlaniConstructionTime, &Base::TehlaniPreAssaultTime, &Base::TehlaniAssaultFireTime,
           &Base::TehlaniPreDestructionTime, &Base::TehlaniDestructionTime, &Base::KovantFightTransitionTime,
           &Base::KovantHarvestTransitionTime, &Base::KovantPreConstructionTime, &Base::KovantConstructionTime,
           &Base::KovantPreDestructionTime, &Base::KovantDestructionTime, &Base::TehlaniConstructionOffsetY>(type);
  }

 protected:
  using SceneObject = engine::SceneObject;
  using Fades = VFXSync::VFXSyncUtils::List<VFXSync::VFXSyncFadeMaterial>;

  // ---- Objects
  SceneObject* GetObject(const std::string& name);     // creates it, hidden, on first use; null without a template
  void Enable(const std::string& name, bool enabled);  // ignores an empty name

  // Advances a transition that takes `seconds`, and returns its progress. At 1 it is over, and `next` begins.
  float Advance(float seconds, VisualState next);
  void Hold(VisualState state, VisualState next);  // stays in `state` while it is the preferred one, then begins `next`
  void SyncEffects(const std::string& name, float progress);
  void ResetEffects(const std::string& name);

  // ---- Updates of single states, each followed by `next`
  void InitStateUpdate(VisualState next);
  void JumpTo(VisualState state, bool isTehlani);  // shows the state immediately, without a transition
  void EmptyStateUpdate();
  void TehlaniPreHarvestStateUpdate(VisualState next);
  void TehlaniPostHarvestStateUpdate(VisualState next);
  void TehlaniPreAssaultStateUpdate(VisualState next);
  void TehlaniAssaultFireStateUpdate(VisualState next);
  void TehlaniInitializeDestructionStateUpdate(VisualState next);
  void TehlaniPreDestructionStateUpdate(VisualState next);
  // `restoresSite`: whether the materials become intact again once the site is hidden.
  void TehlaniDestructionStateUpdate(VisualState next, bool restoresSite = true);
  void TehlaniInitializeConstructionStateUpdate(VisualState next);
  void TehlaniPreConstructionStateUpdate(VisualState next);
  void TehlaniConstructionStateUpdate(VisualState next);
  void KovantInitStateUpdate(VisualState next);
  void KovantPreHarvestStateUpdate(VisualState next);
  void KovantPreDestructionStateUpdate(VisualState next);
  void KovantDestructionStateUpdate(VisualState next);
  void KovantInitializeConstructionStateUpdate(VisualState next);
  void KovantPreConstructionStateUpdate(VisualState next);
  void KovantConstructionStateUpdate(VisualState next);
  virtual void EnableKovantGrinders(bool enabled);
  void EnableKovantHarvestVFX(bool enabled);
  void FireAssault();  // makes the ships fire and fly away

  VisualState m_currentState = VisualState::Init;
  VisualState m_preferredState = VisualState::Empty;
  float m_timer = 0;  // seconds since the transition began
  // The fading materials of the sites, and of the parts of the tree.
  Fades m_tehlaniMaterialSync, m_kovantMaterialSync, m_tehlaniFeatherSyncMaterials, m_tehlaniBranchSyncMaterials;

 private:
  void CompleteFades();  // completes all fades, and hides their effects
  SceneObject* CreateObject(const std::string& name);
  void SetUp(const std::string& name, SceneObject& object);  // initializes an object that is shown for the first time
  void SyncTehlaniNodeMaterial();
  void SyncKovantNodeMaterial();
  void PlantTree(SceneObject& tree);       // moves the tree to its anchor at the site
  void SetBurningTree(SceneObject& tree);  // chooses the tree whose materials burn and regrow
  void SetTreeOnFire(float amount, bool regrows, const engine::Color& color, const engine::Ref<engine::Texture>& lut);

  std::map<std::string, engine::Ref<SceneObject>, std::less<>> m_objects;
  std::vector<engine::Ref<SceneObject>> m_kovantHarvestVFX;  // one at each arm
};
