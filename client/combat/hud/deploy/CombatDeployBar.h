#pragma once

#include <cstdint>
#include <memory>
#include <utility>
#include <vector>

#include "client/combat/hud/CombatWindow.h"
#include "client/combat/hud/deploy/ButtonAnimation.h"
#include "client/core/runtime/Action.h"
#include "engine/render/Camera.h"
#include "engine/render/ParticleSystem.h"
#include "toolkit/sprites/Sprite.h"
#include "toolkit/text/Label.h"

class EnergyBar;
class UnitDeployButton;
struct CombatPhase;
struct EntityConfig;
namespace WylGameplay {
class DeployBarManager;
}

// Shows the cards from which a player deploys units in a battle, the next card, and the player's energy. Each player
// whose hand is shown has a bar. All bars receive the static events, but ignore events for other players.
class CombatDeployBar : public CombatWindow {
 public:
  using Vector3 = engine::Vector3;
  using ButtonAnimation = WylCombatSim::buttonAnim::ButtonAnimation;

  struct DeployInitInfo : Hux::WindowInitInfo {
    std::shared_ptr<Knob> simKnob;
    engine::Ref<engine::Camera> camera;  // camera of the battlefield
    std::int32_t playerIdx = 0;
  };

  // Selects a card. Arguments: player index, card index, unit. Index -1 and null deselect the current card.
  static inline Hux::Action<std::int32_t, std::int32_t, const EntityConfig*> OnSetCurrentButtonIndex;
  // Handles a touch of the battlefield if a card is selected. Arguments: player index, position, whether it is a tap.
  static inline Hux::Action<std::int32_t, const Vector3&, bool> OnPressDeploy;
  // Starts or stops showing new players where to drop a card. Arguments: card index, position, whether to start.
  static inline Hux::Action<std::int32_t, const Vector3&, bool> OnNUEAnimation;
  static void ClearSelection(std::int32_t playerIdx);
  // Called when a bar has been set up. Developer tools add to the bar here.
  static inline Hux::Action<CombatDeployBar&, const DeployInitInfo&> OnSetUp;

  static void Open(std::shared_ptr<Knob> simKnob, std::int32_t playerIdx, engine::Ref<engine::Camera> camera);
  static bool Exists(const Knob& simKnob, std::int32_t playerIndex);  // whether the player has a bar in any battle
  static void CloseExisting(std::int32_t playerIdx);                  // closes the player's bars in all battles

  // ---- Set by the template
  engine::Ref<toolkit::Atlas> IconAtlasKovant, IconAtlasTehlani;
  engine::Ref<toolkit::Sprite> PreviewRarityBorder;
  engine::Ref<engine::ParticleSystem> EnergyUp1_Sparkles, EnergyUp2_Sparkles;
  engine::Ref<engine::SceneObject> EnergyVfxContainer, EnergyBurstTemplate;

  // ---- For its cards
  EnergyBar* energyBar() const;  // null if the bar is at the side, or if the battle has no energy
  std::shared_ptr<WylGameplay::CombatLordContext> Lord() const { return Context(); }
  void OnTapDeployButton(UnitDeployButton& deployButton, bool toggle);
  void AddButtonAnimation(UnitDeployButton& button);  // animates a card that is dealt
  void AddButtonAnimation(UnitDeployButton& button, const Vector3& sourcePos, bool cancelling);
  void AddButtonAnimation(std::unique_ptr<ButtonAnimation> animation) { m_buttonAnims.push_back(std::move(animation)); }
  void removeAllAnimations(UnitDeployButton& button);
  bool isAnimating(const UnitDeployButton& button) const;
  void PulseEnergyContainer(float delay);

  void SetCurrentButtonIndex(std::int32_t index, bool toggle, const EntityConfig* entityConfig);
  const std::vector<engine::Ref<UnitDeployButton>>& Buttons() const { return m_unitDeployButtons; }

  void SetupWindow() override;
  void TeardownWindow() override;
  void GameFlow_Event(WylCommon::enGameFlowEvent flowEvent) override;
  void OnPause(bool paused) override;

  static void describe(auto& type) {
    Fields<&CombatDeployBar::IconAtlasKovant, &CombatDeployBar::IconAtlasTehlani, &CombatDeployBar::PreviewRarityBorder,
           &CombatDeployBar::EnergyUp1_Sparkles, &CombatDeployBar::EnergyUp2_Sparkles,
           &CombatDeployBar::EnergyVfxContainer, &CombatDeployBar::EnergyBurstTemplate>(type);
  }

 protected:
  void OnCreate() override;
  void OnUpdate() override;
  void OnDestroy() override;
  void OnBattleOver() override;

 private:
  // ---- Set-up
  void ChooseBar();
  void createBars();
  void CreateSegments(int numPips);

  // ---- Each frame
  void UpdateEnergyBar();
  void ShowEnergy(float max);
  void ShowSlider(float max);
  void UpdateDeploySlots();
  void UpdatePreview();
  void UpdateAnimations();

  UnitDeployButton* CreateDeployButtonSlot(std::int32_t index);
  bool allLocalButtonsReady() const;
  void StartFullEnergyPulse();
  void StopFullEnergyPulse();
  void SetPreviewForEntityID(WylCombatSim::UniqId unitId);

  void onSetCurrentButtonIndex(std::int32_t playerIdx, std::int32_t index, const EntityConfig* entityConfig);
  void onPressDeploy(std::int32_t playerIdx, const Vector3& pos, bool tap);
  void onNUEAnimation(std::int32_t index, const Vector3& destination, bool start);
  void allowSelection(std::int32_t index);  // -1: any card
  void HandleCombatPhaseEvent(const CombatPhase& action);
  void EnergyBurst(float scale);
  void enableParticles(bool enable);

  std::int32_t m_playerIdx = -1;
  engine::Ref<engine::Camera> m_gameCamera;
  WylGameplay::DeployBarManager* m_deployBarManager = nullptr;
  bool m_localPlayerControlled = false;
  bool m_usesEnergy = true;

  engine::Ref<engine::SceneObject> DeployBar;  // the bar in use, one of several positions on the screen
  engine::Ref<engine::SceneObject> m_buttonAnchors;
  engine::Ref<toolkit::Widget> m_buttonTray, m_shrinkZone;
  std::vector<engine::Ref<UnitDeployButton>> m_unitDeployButtons;  // by slot
  std::vector<std::unique_ptr<ButtonAnimation>> m_buttonAnims;
  std::vector<engine::Ref<engine::SceneObject>> m_nueAnimations;  // ghosts of cards

  engine::Ref<toolkit::Sprite> PreviewUnitIcon;
  WylCombatSim::UniqId m_previewUnitID = 0;

  engine::Ref<EnergyBar> m_energyBar;
  engine::Ref<toolkit::Image> m_sliderPartial, m_sliderWhole, m_sliderOver;  // used if there is no energy bar
  engine::Ref<engine::SceneObject> m_energyContainer;
  Vector3 m_energyContainerScale{1};
  engine::Ref<toolkit::Label> DeployEnergyNumber;
  engine::Ref<toolkit::Widget> DeployEnergyFlash;
  float m_previousEnergy = 0, m_currentEnergy = 0;
  std::int32_t m_shownEnergy = -1;
  bool m_fullEnergyPulseStarted = false;
  float m_pulseEnergyContainerExpire = 0;  // game time until which no new pulse starts
};
