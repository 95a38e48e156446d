#pragma once

#include <cstdint>
#include <memory>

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

// A card of the deploy bar: the unit that lies in one slot of a player's hand. A tap selects it; dragged onto the
// battlefield it shows what would stand there, and deploys it where it is let go. Over its tray it goes home instead.
class UnitDeployButton : public engine::Component {
 public:
  using Knob = WylCombatSim::SimContextKnob;
  using Vector2 = engine::Vector2;
  using Vector3 = engine::Vector3;

  // ---- Of its template
  engine::Ref<toolkit::Image> RadialFill;  // covers what cannot be paid yet
  engine::Ref<toolkit::Sprite> UnitIcon, UnitIconDisabled, EnergyIcon, RarityBorder;
  engine::Ref<toolkit::Label> LevelLabel, NameLabel;
  engine::Ref<toolkit::Atlas> IconAtlasKovant, IconAtlasTehlani;

  // ---- For its bar. The tray and the zone in it where the card keeps its size may be absent
  void Initialize(std::shared_ptr<Knob> simKnob, engine::Ref<engine::Camera> gameCamera, std::int32_t playerIdx,
                  std::int32_t index, CombatDeployBar& parent, engine::Ref<toolkit::Widget> buttonTray,
                  engine::Ref<toolkit::Widget> shrinkZone);
  void UpdateState(const WylCombatSim::DeploySlotInfo& slotInfo, float energy);  // each frame
  bool SetCurrent(bool isCurrent, bool toggle);                                  // whether it is selected then
  bool LooksReady() const { return m_fraction == 0 && !m_bIsDragging; }
  void PressDeploy(const Vector3& pos, bool tap);  // the battlefield was touched there; for the selected card
  void OnEnteredForeground() { CompleteDrag(true); }
  const ::EntityConfig* EntityConfig() const { return m_entityConfig; }  // null before its first unit
  bool IsSelected() const { return m_selected; }

  static void describe(auto& type) {
    Fields<&UnitDeployButton::RadialFill, &UnitDeployButton::UnitIcon, &UnitDeployButton::UnitIconDisabled,
           &UnitDeployButton::EnergyIcon, &UnitDeployButton::RarityBorder, &UnitDeployButton::LevelLabel, &UnitDeployButton::NameLabel,
           &UnitDeployButton::IconAtlasKovant, &UnitDeployButton::IconAtlasTehlani>(type);
    type.method("OnHover", &UnitDeployButton::OnHover);
    type.method("OnPress", &UnitDeployButton::OnPress);
    type.method("OnClick", &UnitDeployButton::OnClick);
    type.method("OnDragStart", &UnitDeployButton::OnDragStart);
    type.method("OnDrag", &UnitDeployButton::OnDrag);
    type.method("OnDragEnd", &UnitDeployButton::OnDragEnd);
  }

 protected:
  void OnLateUpdate() override;  // behind the bar, whose animations move it
  void OnDestroy() override;

 private:
  static constexpr int UNINITIALISED = 1000;  // on top of the hidden frames until it is dealt for the first time
  static constexpr float kLift = 25, kLiftSeconds = 0.3f;

  void OnHover(bool isOver) { m_isHovered = isOver; }  // as only the mouse does, before it presses
  void OnPress(bool pressed);
  void OnClick();
  void OnDragStart();
  void OnDrag(Vector2 delta);
  void OnDragEnd() { CompleteDrag(false); }

  // ---- What it looks like
  void UpdatePortrait(WylCombatSim::UniqId unitId);
  void ShowPortrait(const std::string& name);
  void SetCooldownFraction(float fraction);
  void updateScale();
  void updatePosition();
  float WantedScale();
  float ScaleOverTray() const;

  // ---- What happens while it is dragged
  void MoveTo(Vector2 screenPoint);
  bool IsInCancelArea() const;
  bool CastRayFromUITouchToWorld(Vector3& point) const;
  bool UpdatePreviewObjectsFromCurrentTouchPosition();
  void SetGridVisibility(bool visible);
  void UpdateThreatIndicators(const Vector3& place);
  bool WillEnterCover(const Entity& entity, const Vector3& place) const;
  void CompleteDrag(bool forceCancel);
  bool Deploy();
  void Raise(int depth);
  void InformNUE() const;

  std::shared_ptr<Knob> m_simKnob;
  engine::Ref<engine::Camera> m_gameCamera;
  engine::Ref<CombatDeployBar> m_parentWindow;
  engine::Ref<toolkit::Widget> m_buttonTray, m_shrinkZone;
  engine::Ref<CombatGrid> m_grid;
  std::vector<WylCombatSim::EntityId> m_threats;  // to what is dragged, where it is now
  std::int32_t m_playerIdx = 0;

  const ::EntityConfig* m_entityConfig = nullptr;
  WylCombatSim::UniqId m_unitId;  // that is shown
  std::int32_t m_id = -1;         // of the dealt card
  bool m_usesEnergy = true;
  bool m_preview = false;            // the simulation hides it
  int m_previewOverrideFrames = 0;   // for which it is hidden
  float m_fraction = 0;              // of its cost that lacks
  float m_pulseDuration = 0;         // seconds left
  const char* m_rarityBorderSprite;  // once it can be paid
  bool m_selected = false;
  float m_animTime = 0;  // when it was selected or let go, in game time; 0: it is not moving

  bool m_isHovered = false, m_byMouse = false;
  bool m_bIsDragging = false;
  Vector3 m_localPosition{0};  // its home
  Vector2 m_touchPos{0};       // on the screen, above the ground that it is dragged to
  std::shared_ptr<WylCombatSim::DeployPreview> m_deployPreview;
};
