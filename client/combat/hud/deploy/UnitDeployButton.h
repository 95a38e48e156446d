#pragma once

#include <cstdint>
#include <memory>
#include <string>
#include <vector>

#include "client/core/simulation/FrameRecord.h"
#include "engine/render/Camera.h"
#include "toolkit/sprites/Sprite.h"
#include "toolkit/text/Label.h"

class CombatDeployBar;
class CombatGrid;
class Entity;
struct EntityConfig;
namespace WylCombatSim {
class DeployPreview;
struct SimContextKnob;
}  // namespace WylCombatSim

// A card of the deploy bar: the unit in one slot of a player's hand. A tap selects it. Dragged onto the battlefield, it
// previews the unit there and deploys it where it is dropped. Dropped over its tray, it returns to its slot.
class UnitDeployButton : public engine::Component {
 public:
  using Knob = WylCombatSim::SimContextKnob;
  using Vector2 = engine::Vector2;
  using Vector3 = engine::Vector3;

  // ---- Set by the template
  engine::Ref<toolkit::Image> RadialFill;  // covers the card; filled by the fraction of the cost that is still missing
  engine::Ref<toolkit::Sprite> UnitIcon, UnitIconDisabled, EnergyIcon, RarityBorder;
  engine::Ref<toolkit::Label> LevelLabel;
  engine::Ref<toolkit::Atlas> IconAtlasKovant, IconAtlasTehlani;

  // ---- Called by the bar
  // `buttonTray` and `shrinkZone` may be null. A dragged card shrinks once it leaves `shrinkZone`.
  void Initialize(std::shared_ptr<Knob> simKnob, engine::Ref<engine::Camera> gameCamera, std::int32_t playerIdx,
                  std::int32_t index, CombatDeployBar& parent, engine::Ref<toolkit::Widget> buttonTray,
                  engine::Ref<toolkit::Widget> shrinkZone);
  void UpdateState(const WylCombatSim::DeploySlotInfo& slotInfo, float energy);  // call in each frame
  bool SetCurrent(bool isCurrent, bool toggle);  // returns whether the card is selected now
  bool LooksReady() const { return m_missingFraction == 0 && !m_bIsDragging; }
  void PressDeploy(const Vector3& pos, bool tap);  // handles a touch of the battlefield, if the card is selected
  void OnEnteredForeground() { CompleteDrag(true); }
  void FlashButton() {}                                                  // cards do not flash
  const ::EntityConfig* EntityConfig() const { return m_entityConfig; }  // null until a unit is dealt
  bool IsSelected() const { return m_selected; }

  static void describe(auto& type) {
    Fields<&UnitDeployButton::RadialFill, &UnitDeployButton::UnitIcon, &UnitDeployButton::UnitIconDisabled,
           &UnitDeployButton::EnergyIcon, &UnitDeployButton::RarityBorder, &UnitDeployButton::LevelLabel,
           &UnitDeployButton::IconAtlasKovant, &UnitDeployButton::IconAtlasTehlani>(type);
    type.method("OnPress", &UnitDeployButton::OnPress);
    type.method("OnClick", &UnitDeployButton::OnClick);
    type.method("OnDragStart", &UnitDeployButton::OnDragStart);
    type.method("OnDrag", &UnitDeployButton::OnDrag);
    type.method("OnDragEnd", &UnitDeployButton::OnDragEnd);
  }

 protected:
  void OnLateUpdate() override;  // must run after the bar's animations, which move the card
  void OnDestroy() override;

 private:
  static constexpr int UNINITIALISED = 1000;  // added to m_previewOverrideFrames until the first card is dealt
  static constexpr float kLiftHeight = 25, kLiftSeconds = 0.3f;

  void OnPress(bool pressed);
  void OnClick();
  void OnDragStart();
  void OnDrag(Vector2 delta);
  void OnDragEnd() { CompleteDrag(false); }

  // ---- Appearance
  void UpdatePortrait(WylCombatSim::UniqId unitId);
  void ShowPortrait(const std::string& name);
  void SetCooldownFraction(float fraction);
  void updateScale();
  void updatePosition();
  float NextScale();
  float ScaleOverTray() const;

  // ---- Dragging
  void MoveTo(Vector2 screenPoint);
  bool IsInCancelArea() const;
  bool CastRayFromUITouchToWorld(Vector3& point) const;
  bool UpdatePreviewObjectsFromCurrentTouchPosition();
  void SetGridVisibility(bool visible);
  void UpdateThreatIndicators(const Vector3& position);
  bool WillEnterCover(const Entity& entity, const Vector3& position) const;
  void CompleteDrag(bool forceCancel);
  bool Deploy();
  void AddDepth(int depth);
  void InformNUE() const;

  std::shared_ptr<Knob> m_simKnob;
  engine::Ref<engine::Camera> m_gameCamera;
  engine::Ref<CombatDeployBar> m_parentWindow;
  engine::Ref<toolkit::Widget> m_buttonTray, m_shrinkZone;
  engine::Ref<CombatGrid> m_grid;
  std::vector<WylCombatSim::EntityId> m_threats;  // entities that threaten the dragged unit at its current position
  std::int32_t m_playerIdx = 0;

  const ::EntityConfig* m_entityConfig = nullptr;
  WylCombatSim::UniqId m_unitId;  // unit shown now
  std::int32_t m_id = -1;         // id of the dealt card
  bool m_usesEnergy = true;
  bool m_preview = false;            // whether the simulation hides the card
  int m_previewOverrideFrames = 0;   // frames for which the card stays hidden
  float m_missingFraction = 0;       // fraction of the cost that is still missing
  float m_pulseDuration = 0;         // seconds left
  const char* m_rarityBorderSprite;  // used while the card is affordable
  bool m_selected = false;
  float m_animTime = 0;  // game time at which the card was selected or deselected; 0: not moving

  bool m_bIsDragging = false;
  Vector3 m_localPosition{0};  // position of the card in its slot
  Vector2 m_touchPos{0};       // screen position of the point to deploy at
  std::shared_ptr<WylCombatSim::DeployPreview> m_deployPreview;
};
