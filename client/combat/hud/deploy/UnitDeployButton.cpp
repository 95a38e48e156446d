/*
 * Runs one card of the deploy bar from the deal to the drop. UpdateState feeds in the slot and the
 * energy, which set the portrait, the shading and how long the card stays hidden, and OnLateUpdate
 * turns that into scale and position. OnDragStart creates a preview, which follows the touch point
 * projected onto the ground. CompleteDrag deploys or cancels, then undoes what OnDragStart
 * changed. The flags for selection and dragging and the counter of hidden frames decide which of
 * these steps act.
 */
#include "client/combat/hud/deploy/UnitDeployButton.h"

#include <algorithm>
#include <cmath>
#include <vector>

#include "client/combat/hud/CombatActions.h"
#include "client/combat/hud/deploy/ButtonAnimation.h"
#include "client/combat/hud/deploy/CombatDeployBar.h"
#include "client/combat/hud/deploy/EnergyBar.h"
#include "client/combat/scene/CombatUIManager.h"
#include "client/combat/scene/entity/Entity.h"
#include "client/combat/scene/entity/SimEntityManager.h"
#include "client/combat/scene/EntityConfigManager.h"
#include "client/combat/scene/field/CombatCameraManager.h"
#include "client/combat/scene/field/CombatGrid.h"
#include "client/combat/scene/preview/DeployPreview.h"
#include "client/combat/session/CombatLordContext.h"
#include "client/combat/session/PlayerManager.h"
#include "client/fx/AudioClick.h"
#include "client/fx/AudioManager.h"
#include "client/rules/CombatConfigManager.h"
#include "client/rules/data/EntityRows.h"
#include "client/rules/data/RulesFacade.h"
#include "client/rules/data/UnitRows.h"
#include "client/ui/kit/StyleGuide.h"
#include "client/ui/view/Dispatcher.h"
#include "client/ui/widgets/UITextureRef.h"
#include "engine/anim/Easing.h"
#include "engine/core/Find.h"
#include "engine/core/Screen.h"
#include "engine/core/Text.h"
#include "engine/core/Time.h"
#include "toolkit/input/Touch.h"

using engine::Vector2;
using engine::Vector3;
using WylGameplay::AudioManager;
using WylGameplay::PlayerManager;
using WylGameplay::SimEntityManager;

REGISTER_CLASS(UnitDeployButton, engine::Component);

static constexpr int kDragDepth = 20;  // added to the depth of a card while it is dragged

// Falls back to a default config while no data is loaded, so callers can read settings without a
// null check.
static const config::CombatConfigManager::ConfigData& DeploySettings() {
  static const config::CombatConfigManager::ConfigData kNone{};
  const auto& data = config::CombatConfigManager::Instance()->Data;
  return data ? *data : kNone;
}

// ---- Set-up and updates

void UnitDeployButton::Initialize(std::shared_ptr<Knob> simKnob, engine::Ref<engine::Camera> gameCamera,
                                  std::int32_t playerIdx, std::int32_t index, CombatDeployBar& parent,
                                  engine::Ref<toolkit::Widget> buttonTray, engine::Ref<toolkit::Widget> shrinkZone) {
  m_simKnob = std::move(simKnob);
  m_gameCamera = gameCamera;
  m_playerIdx = playerIdx;
  m_parentWindow = &parent;
  m_buttonTray = buttonTray;
  m_shrinkZone = shrinkZone;
  // This is the home position of the card. Lifts are measured from it, and each drag ends by
  // returning to it.
  m_localPosition = Owner().LocalPosition();
  m_rarityBorderSprite = StyleGuide::RARITY_TROOP_RECT_SPRITE_COMMON;
  if (!m_buttonTray || !m_shrinkZone) engine::log::Error("UnitDeployButton ButtonTray or ShrinkZone is null");

  // Deals the cards one after the other, from left to right.
  const int frameRate = engine::time::TargetFrameRate() > 0 ? engine::time::TargetFrameRate() : 60;
  // A delay of 0.1 seconds at 60 frames per second gives 6 frames, so the card with index 2 waits
  // 18. The rate falls back to 60 if no positive target is set.
  const int frames =
      static_cast<int>(std::lrint(DeploySettings().DeployButtonInitialDelay * static_cast<float>(frameRate)));
  // Values above UNINITIALISED mark the first deal. At least one frame is added, because
  // UpdateState ends this phase when it sees exactly UNINITIALISED + 1.
  m_previewOverrideFrames = std::max(1, (index + 1) * frames) + UNINITIALISED;

  if (const auto lord = parent.Lord()) {
    m_usesEnergy = lord->IsEnergyEnabled();
    // Inactive children are searched too, so a grid that is switched off is found as well.
    if (lord->CombatRootObj) m_grid = lord->CombatRootObj->GetInChildren<CombatGrid>(engine::Inactive::Included);
  }
  // The counter is already positive, so this shrinks the card before it can appear at full size.
  updateScale();
}

void UnitDeployButton::OnDestroy() {
  // A card can be destroyed in the middle of a drag. After a successful drop the pointer is empty,
  // so the preview of a deployed unit is left alone.
  if (m_deployPreview) m_deployPreview->Dispose();
}

// Lowers the counter of hidden frames by one per call, so the delays are right only if this runs
// once per frame.
void UnitDeployButton::UpdateState(const WylCombatSim::DeploySlotInfo& slotInfo, float energy) {
  UpdatePortrait(slotInfo.m_unitID);
  // The portrait is updated first so that the cost belongs to the new unit. With a cost of 4 and
  // an energy of 3, the missing fraction is 0.25. A cost of 0 takes the first branch for any
  // energy from 0 up and is never divided by.
  const float cost = m_usesEnergy && m_entityConfig ? m_entityConfig->DeployCost : 0;
  SetCooldownFraction(energy >= cost ? 0 : 1 - energy / cost);

  // A new slot id is ignored during the first deal, while the counter is still at UNINITIALISED or
  // above.
  if (m_previewOverrideFrames < UNINITIALISED && slotInfo.m_id != m_id) {
    if (m_selected || m_bIsDragging) CombatDeployBar::ClearSelection(m_playerIdx);  // the selected card was replaced
    m_id = slotInfo.m_id;
    m_animTime = 0;
    // Drops to 1 at the end of this call and to 0 in the next, so the card stays hidden until
    // then.
    m_previewOverrideFrames = 2;
    // Old animations must go before the card is put back, or they could move it again while the
    // new one runs.
    m_parentWindow->removeAllAnimations(*this);
    Owner().SetLocalPosition(m_localPosition);
    m_parentWindow->AddButtonAnimation(*this);
  } else if (m_previewOverrideFrames == UNINITIALISED + 1) {
    m_previewOverrideFrames = 2;
  }
  m_preview = slotInfo.m_preview == 1;
  if (m_previewOverrideFrames > 0) --m_previewOverrideFrames;
}

void UnitDeployButton::OnLateUpdate() {
  if (!m_parentWindow) return;
  updateScale();
  updatePosition();
  // Refreshed here as well as on touch movement, so threats and covers stay current while the
  // finger rests.
  if (m_bIsDragging) UpdatePreviewObjectsFromCurrentTouchPosition();
}

// ---- Appearance

void UnitDeployButton::UpdatePortrait(WylCombatSim::UniqId unitId) {
  if (m_entityConfig && unitId == m_unitId) return;
  const ::EntityConfig* config = EntityConfigManager::Instance().GetEntityConfigByID(unitId);
  // The old portrait stays. As m_unitId is not changed either, the next call tries again.
  if (!config) return;
  m_entityConfig = config;
  m_unitId = unitId;
  const RulesFacade& rules = RulesFacade::Instance();
  if (const EntitySetupConfig* setup = rules.rules->EntitySetupConfigs.Find(config->id)) {
    ShowPortrait(setup->PortraitUrl);
  }
  UnitIcon->SetEnabled(true);
  const UnitConfig* unit = rules.GetUnitConfig(config->id);
  m_rarityBorderSprite = StyleGuide::GetRarityBorderSpriteByInt(unit ? unit->rating : 1);
  // While energy is missing the border must stay common. The new sprite is only stored then, and
  // SetCooldownFraction applies it once the card is ready.
  if (m_missingFraction == 0) RarityBorder->SetSpriteName(m_rarityBorderSprite);
  const std::int32_t level = PlayerManager::GetInstance()->GetUnitLevelForPlayer(*m_simKnob, m_playerIdx, config->id);
  LevelLabel->SetText(std::to_string(m_usesEnergy ? static_cast<std::int32_t>(config->DeployCost) : level));
}

// Shows the portrait from an atlas if it is there, and otherwise from a texture on the parent of
// the icon. The texture component is added when first needed, then kept and only disabled while
// the atlas serves.
void UnitDeployButton::ShowPortrait(const std::string& name) {
  const engine::Ref<toolkit::Atlas>& atlas = engine::ContainsText(name, "kovant") ? IconAtlasKovant : IconAtlasTehlani;
  const bool isInAtlas = atlas && atlas->Find(name);
  engine::SceneObject& parent = *UnitIcon->Owner().Parent();
  auto* texture = parent.Get<Hux::UITextureRef>();
  for (toolkit::Sprite* icon : {UnitIcon.Get(), UnitIconDisabled.Get()}) {
    icon->SetAtlas(atlas);
    icon->SetSpriteName(isInAtlas ? name : "");
  }
  if (texture) texture->SetEnabled(!isInAtlas);
  if (isInAtlas) return;
  if (!texture) {
    texture = parent.Add<Hux::UITextureRef>();
    texture->SetDimensions(UnitIcon->Width(), UnitIcon->Height());
  }
  texture->SetDepth(UnitIcon->Depth() + 1);
  texture->SetBaseTexturePath("Bundles/UITextures/" + name);
  texture->RefreshTexture();
}

void UnitDeployButton::SetCooldownFraction(float fraction) {
  if (fraction == m_missingFraction) return;
  const bool wasReady = m_missingFraction == 0, isReady = fraction == 0;
  m_missingFraction = fraction;
  RadialFill->SetFillAmount(fraction);
  // A step from 0.25 to 0.1 changes only the radial fill. The sprites are swapped just when the
  // fraction reaches or leaves 0, and the pulse and the sound follow only when it reaches 0.
  if (wasReady == isReady) return;
  RadialFill->SetEnabled(!isReady);
  EnergyIcon->SetSpriteName(isReady ? "ui_01_energy_01" : "ui_01_energyDisabled_01");
  RarityBorder->SetSpriteName(isReady ? m_rarityBorderSprite : StyleGuide::RARITY_TROOP_RECT_SPRITE_COMMON);
  RarityBorder->SetColor(isReady ? engine::Color(1) : engine::Color{0.5f, 0.5f, 0.5f, 1});
  UnitIcon->SetRendering(isReady);
  UnitIconDisabled->SetRendering(!isReady);
  if (!isReady) return;
  m_pulseDuration = 0.25f;
  m_parentWindow->PulseEnergyContainer(0);
  AudioManager::Play(DeploySettings().DeployButtonReadySFX);
}

void UnitDeployButton::updateScale() {
  // ScaleOverTray can return less than zero near the corners of the tray.
  const float scale = std::max(0.f, NextScale());
  if (scale != Owner().LocalScale().x) Owner().SetLocalScale(Vector3(scale));
}

// The order of the tests sets the priority: a hidden card stays tiny even if it is dragged or
// pulses.
float UnitDeployButton::NextScale() {
  if (m_preview || m_previewOverrideFrames > 0) return 0.001f;
  if (m_bIsDragging) return ScaleOverTray();
  // Returning the current scale makes updateScale leave the value of the running animation alone.
  if (m_parentWindow->isAnimating(*this)) return Owner().LocalScale().x;
  if (m_pulseDuration <= 0) return 1;
  // The remaining time runs from 0.25 down to 0, so the input runs from 1 to 0. The card jumps to
  // 1.1 and eases back to 1.
  const float scale = engine::Ease(engine::Easing::SinusoidalOut, m_pulseDuration * 4, 1, 0.1f, 1);
  m_pulseDuration = std::max(0.f, m_pulseDuration - engine::time::FrameTime());
  return scale;
}

// Returns the offset of a point from a rectangle (left, bottom, right, top); zero within it.
static Vector2 OffsetFromRect(const engine::Vector4& sides, Vector2 point) {
  return point - glm::clamp(point, Vector2(sides.x, sides.y), Vector2(sides.z, sides.w));
}

// Shrinks the card as it leaves the inner zone, and hides it outside the tray, where the preview
// takes over. If the diagonals of tray and zone are 500 and 300, the fade distance is 100: 25
// units from the zone the scale is 0.75, and at 110 it is -0.1. Without a zone the tray stands in
// for it, which gives a fade distance of 0 and a scale of 1.
float UnitDeployButton::ScaleOverTray() const {
  if (!IsInCancelArea()) return 0;
  const toolkit::Widget& zone = m_shrinkZone ? *m_shrinkZone : *m_buttonTray;
  const Vector2 position(m_buttonTray->Owner().ToLocal(Owner().Position()));
  const float distance = glm::length(OffsetFromRect(zone.Sides(), position));
  const float fadeDistance = (glm::length(m_buttonTray->Size()) - glm::length(zone.Size())) / 2;
  return distance == 0 || fadeDistance <= 0 ? 1 : 1 - distance / fadeDistance;
}

// Lifts a selected card, and lowers it once it is deselected.
void UnitDeployButton::updatePosition() {
  // A start time of 0 means that no lift is running, so the position is left to the button
  // animations.
  if (m_bIsDragging || m_animTime == 0) return;
  const float time = engine::time::Game() - m_animTime;
  const bool isOver = time >= kLiftSeconds;
  // The end position is still written below, since the time is capped at kLiftSeconds. Later
  // frames then return early.
  if (isOver) m_animTime = 0;
  const float lift =
      m_selected
          ? engine::Ease(engine::Easing::BackOut, std::min(time, kLiftSeconds), 0, kLiftHeight, kLiftSeconds)
          : engine::Ease(engine::Easing::BackIn, std::min(time, kLiftSeconds), kLiftHeight, -kLiftHeight, kLiftSeconds);
  Owner().SetLocalPosition(m_localPosition + Vector3(0, lift, 0));
}

// ---- Selection

bool UnitDeployButton::SetCurrent(bool isCurrent, bool toggle) {
  if (m_entityConfig) {
    const bool wasSelected = m_selected;
    m_selected = isCurrent && !(toggle && wasSelected);
    if (m_selected != wasSelected) m_animTime = engine::time::Game();
    if (toggle && isCurrent && wasSelected) AudioClick::Play();
    // m_selected is already false here, which tells CompleteDrag not to clear the selection of the
    // card that replaces this one.
    if (!isCurrent) CompleteDrag(/*forceCancel=*/true);
  }
  // The flag is set only in the branch above, so a selected card has a config to read the cost
  // from.
  if (m_selected && m_parentWindow && m_parentWindow->energyBar()) {
    m_parentWindow->energyBar()->HighlightRange(static_cast<int>(m_entityConfig->DeployCost));
  }
  return m_selected;
}

void UnitDeployButton::OnPress(bool pressed) {
  if (!pressed || m_selected) return;
  AudioManager::Play("ui_loadout_select");
  if (!m_parentWindow) return engine::log::Error("UnitDeployButton m_parentWindow == null");
  m_parentWindow->AddButtonAnimation(std::make_unique<WylCombatSim::buttonAnim::Selected>(Owner()));
}

void UnitDeployButton::OnClick() {
  if (m_parentWindow) m_parentWindow->OnTapDeployButton(*this, /*toggle=*/true);
}

void UnitDeployButton::PressDeploy(const Vector3& pos, bool tap) {
  if (!m_selected) return;
  // Must be set before the drag starts, because OnDragStart already places the preview by it.
  m_touchPos = Vector2(m_gameCamera->WorldToScreen(pos));
  OnDragStart();
  if (!m_bIsDragging) return;
  MoveTo(m_touchPos);
  if (!tap) return;  // the next tap deploys the card
  // OnDragStart hides the preview, and no drag event follows a tap to show it. The drop below is
  // still cancelled if the point lies over the tray.
  m_deployPreview->Show(true);
  CompleteDrag(/*forceCancel=*/false);
}

// ---- Dragging

void UnitDeployButton::OnDragStart() {
  SimEntityManager* entities = SimEntityManager::GetInstance();
  // The drag relies on each of these, so it does not start without them. PressDeploy checks the
  // flag afterwards to learn whether it did.
  if (m_bIsDragging || !m_entityConfig || !entities || !m_parentWindow) return;
  m_bIsDragging = true;
  AddDepth(kDragDepth);
  SetGridVisibility(true);
  m_deployPreview = std::make_shared<WylCombatSim::DeployPreview>(*m_simKnob, *entities, *m_entityConfig, m_playerIdx,
                                                                  Owner().Position());
  m_deployPreview->energyBar = m_parentWindow->energyBar();
  // Stays hidden until the card has left the tray.
  m_deployPreview->Show(false);
  m_parentWindow->OnTapDeployButton(*this, /*toggle=*/false);
  UpdatePreviewObjectsFromCurrentTouchPosition();
  // Otherwise the same drag would also move the camera. CompleteDrag enables the input again.
  if (auto* camera = CombatCameraManager::Instance()) camera->CameraDirector()->DisableInput();
}

void UnitDeployButton::OnDrag(Vector2) {
  if (!m_deployPreview) return;
  m_touchPos = toolkit::CurrentTouch()->position;
  // The card stays under the finger, so it moves before the offset is added. The offset is a
  // fraction of the screen height: 0.05 of 1080 pixels puts the unit 54 pixels higher.
  MoveTo(m_touchPos);
  // A finger covers the point that it touches, so the unit lands above it.
  m_touchPos.y += DeploySettings().DeployDragOffset * static_cast<float>(engine::screen::Height());
  m_deployPreview->Show(!IsInCancelArea());
}

// Borrows the conversion of a touch to turn a screen point into the space of the parent. The depth
// of the slot is kept.
void UnitDeployButton::MoveTo(Vector2 screenPoint) {
  toolkit::Touch touch;
  touch.position = screenPoint;
  touch.camera = toolkit::CurrentCamera();
  Owner().SetLocalPosition(Vector3(touch.PositionIn(*Owner().Parent()), m_localPosition.z));
}

// Tests the position of the card, not of the finger. Without a tray there is no cancel area.
bool UnitDeployButton::IsInCancelArea() const {
  return m_buttonTray && OffsetFromRect(m_buttonTray->Sides(),
                                        Vector2(m_buttonTray->Owner().ToLocal(Owner().Position()))) == Vector2(0);
}

// Leaves `point` unchanged if the ray misses the ground plane, so callers must check the result.
bool UnitDeployButton::CastRayFromUITouchToWorld(Vector3& point) const {
  if (!m_gameCamera) return false;
  const engine::Ray ray = m_gameCamera->ScreenToRay(m_touchPos);
  const auto intersection = CombatUIManager::UpPlane.Intersect(ray);
  if (intersection.hit) point = ray.At(intersection.distance);
  return intersection.hit;
}

bool UnitDeployButton::UpdatePreviewObjectsFromCurrentTouchPosition() {
  Vector3 ground(0);
  if (!m_deployPreview || !CastRayFromUITouchToWorld(ground)) return false;
  auto& previews = SimEntityManager::GetInstance()->DeployPreviews();
  const Vector3 position = previews.ApplyPreviewPositions(*m_entityConfig, m_playerIdx, ground, *m_deployPreview);
  m_deployPreview->UpdateObjectPositions(position);
  UpdateThreatIndicators(position);
  if (m_grid) {
    // The grid takes two coordinates, so the z of the world goes into its y.
    m_grid->posXY_RadiusZ.x = position.x;
    m_grid->posXY_RadiusZ.y = position.z;
    m_grid->SetIsBuildingDeploy(m_entityConfig->HasAttribute("Building"));
  }
  return true;
}

void UnitDeployButton::UpdateThreatIndicators(const Vector3& position) {
  constexpr std::int32_t kMaxThreats = 50;
  auto& entities = *SimEntityManager::GetInstance();
  const auto count = entities.GetDeployThreats(m_threats, kMaxThreats, position, m_playerIdx);
  // The list is reused between calls. Cutting it to the returned count keeps ids beyond that from
  // being matched below.
  m_threats.resize(static_cast<std::size_t>(count));
  // Sets the indicators of each entity both on and off, so units that the card has moved away from
  // lose theirs.
  entities.ForEachEntity([&](Entity& entity) {
    entity.SetThreatIndicator(engine::Contains(m_threats, entity.Id()));
    entity.SetCoverIndicator(WillEnterCover(entity, position));
  });
}

// Returns whether the dragged cover would take in this unit.
bool UnitDeployButton::WillEnterCover(const Entity& entity, const Vector3& position) const {
  if (!entity.IsLocalPlayer() || entity.PlayerIndex() != m_playerIdx || !m_entityConfig->HasAttribute("Cover")) {
    return false;
  }
  const Vector3 offset = entity.Owner().Position() - position;
  // Measures on the ground, from the edge of the unit. With an action radius of 3 and a unit
  // radius of 0.5, a unit 3.4 away is taken in (2.9), and one 3.6 away is not (3.1).
  return m_entityConfig->IntersectsAttribute(entity.Config()->CoverAttributesArray()) &&
         m_entityConfig->ActionRadius >= glm::length(Vector2(offset.x, offset.z)) - entity.Config()->LogicRadius;
}

void UnitDeployButton::SetGridVisibility(bool visible) {
  if (auto* player = PlayerManager::GetInstance()->getPlayerInfo(*m_simKnob, m_playerIdx)) {
    player->m_deploying = visible && !m_entityConfig->HasAttribute("SpecialPower");
  }
  if (!m_grid) return;
  if (visible) {
    m_grid->Show(m_simKnob);
  } else {
    m_grid->Hide();
  }
}

// Inactive widgets are shifted too, so one that is switched on during the drag has the right
// depth. CompleteDrag passes the negative value to undo this.
void UnitDeployButton::AddDepth(int depth) {
  std::vector<toolkit::Widget*> widgets;
  Owner().GetAllInChildren(widgets, engine::Inactive::Included);
  for (toolkit::Widget* widget : widgets) widget->SetDepth(widget->Depth() + depth);
}

// ---- Dropping

void UnitDeployButton::CompleteDrag(bool forceCancel) {
  if (!m_bIsDragging) return;
  // Must be decided before the card returns to its slot, as the test reads its current position.
  const bool isCancelled = forceCancel || IsInCancelArea();
  // Cleared before anything else is called, so a nested call through SetCurrent returns at once.
  m_bIsDragging = false;
  AddDepth(-kDragDepth);
  Owner().SetLocalScale(Vector3(1));
  SetGridVisibility(false);
  SimEntityManager::GetInstance()->HideAllThreatIndicators();

  const bool isDeployed = !isCancelled && Deploy();
  Owner().SetLocalPosition(m_localPosition);
  if (isDeployed) {
    m_deployPreview.reset();  // the deployed unit keeps the preview
    InformNUE();
  } else if (isCancelled) {
    m_parentWindow->AddButtonAnimation(*this, m_localPosition, /*cancelling=*/true);
    if (m_selected) CombatDeployBar::ClearSelection(m_playerIdx);  // otherwise another card is already selected
  } else {
    AudioManager::Play("ui_deploy_fail");
  }
  m_animTime = 0;  // the card is already back in its slot
  // Only a drag that did not deploy still has a preview here.
  if (m_deployPreview) {
    m_deployPreview->DragCancelled();
    m_deployPreview->Dispose();
    m_deployPreview.reset();
  }
  if (auto* camera = CombatCameraManager::Instance()) camera->CameraDirector()->EnableInput();
  if (EnergyBar* energy = m_parentWindow->energyBar()) energy->ClearHighlight();
}

bool UnitDeployButton::Deploy() {
  auto& entities = *SimEntityManager::GetInstance();
  Vector3 ground(0);
  if (!CastRayFromUITouchToWorld(ground)) {
    CombatDeployBar::ClearSelection(m_playerIdx);
    return false;
  }
  // Moves the preview to the final touch point before it is handed over, as the finger may have
  // moved since the last frame.
  m_deployPreview->UpdateObjectPositions(
      entities.DeployPreviews().ApplyPreviewPositions(*m_entityConfig, m_playerIdx, ground, *m_deployPreview));
  if (!entities.HandleDragDrop(ground, m_playerIdx, m_deployPreview)) return false;
  // A new slot id ends this early. If the id stays the same, the card reappears after 100 calls of
  // UpdateState. The value must be below UNINITIALISED, or UpdateState would not notice the next
  // card.
  m_previewOverrideFrames = 100;  // hidden until the next card is dealt
  // CompleteDrag has reset the scale to 1 and is about to move the card back, so it must shrink
  // now to avoid showing in its slot.
  updateScale();
  m_deployPreview->DragReleased();
  return true;
}

// Reports a drop only in a local combat; other contexts send nothing.
void UnitDeployButton::InformNUE() const {
  if (m_simKnob->simContextType == SimBridge::SIMCTXT_Combat_Local) {
    ReactiveViewLayer::Dispatcher::Dispatch(CombatDeploy{});
  }
}
