/*
 * Runs one player's deploy bar, from the choice of its place on the screen to the input that goes
 * to its cards. Open packs its arguments into a DeployInitInfo, which SetupWindow reads and by
 * which open bars are later found in the window stack. Cards are not made during set-up: the frame
 * update creates one when it first meets a slot, then passes it the slot's state and the energy.
 * Taps on cards and the static selection event meet in SetCurrentButtonIndex, which keeps the
 * cards and the DeployBarManager in step. Card animations are owned here and dropped when they
 * report that they have finished.
 */
#include "client/combat/hud/deploy/CombatDeployBar.h"

#include <fmt/format.h>

#include <algorithm>
#include <cmath>

#include "client/assets/BundleManager.h"
#include "client/combat/hud/CombatActions.h"
#include "client/combat/hud/deploy/EnergyBar.h"
#include "client/combat/hud/deploy/UnitDeployButton.h"
#include "client/combat/scene/EntityConfigManager.h"
#include "client/combat/session/CombatLordContext.h"
#include "client/combat/session/DeployBarManager.h"
#include "client/combat/session/PlayerManager.h"
#include "client/core/runtime/Util.h"
#include "client/fx/AudioManager.h"
#include "client/fx/CurveManager.h"
#include "client/rules/CombatConfigManager.h"
#include "client/rules/data/EntityRows.h"
#include "client/rules/data/RulesFacade.h"
#include "client/rules/data/UnitRows.h"
#include "client/ui/kit/QueltWindowLayer.h"
#include "client/ui/kit/StyleGuide.h"
#include "client/ui/view/Dispatcher.h"
#include "client/ui/window/WindowManager.h"
#include "engine/core/Find.h"
#include "engine/core/Text.h"
#include "engine/core/Time.h"
#include "engine/physics/Collider.h"
#include "engine/scene/World.h"
#include "toolkit/input/Touch.h"
#include "toolkit/layout/Grid.h"
#include "toolkit/motion/Tweens.h"

using engine::SceneObject;
using engine::Vector3;
using ReactiveViewLayer::Dispatcher;
using toolkit::AlphaTween;
using toolkit::ScaleTween;
using toolkit::Tween;
using WylGameplay::AudioManager;
using WylGameplay::DeployBarManager;
using WylGameplay::PlayerManager;

REGISTER_CLASS(CombatDeployBar, Hux::Window);

// ---- Open bars

static std::vector<Hux::WindowInfoPtr> BarsOf(std::int32_t playerIdx) {
  // The layer can hold other windows; the dynamic cast gives null for their init data, which skips
  // them. The result is a separate vector, so CloseExisting can close windows while looping over
  // it, even if that changes the stack.
  std::vector<Hux::WindowInfoPtr> bars;
  for (const Hux::WindowInfoPtr& window : Hux::WindowManager::Instance()->GetStack(QueltWindowLayer::Overlay())) {
    const auto init = std::dynamic_pointer_cast<CombatDeployBar::DeployInitInfo>(window->initData);
    if (init && init->playerIdx == playerIdx) bars.push_back(window);
  }
  return bars;
}

void CombatDeployBar::Open(std::shared_ptr<Knob> simKnob, std::int32_t playerIdx, engine::Ref<engine::Camera> camera) {
  const auto isOfThisBattle = [&](const Hux::WindowInfoPtr& window) {
    // The static cast relies on BarsOf, which returns only windows whose init data passed the
    // dynamic cast. Battles are compared by the address of their Knob.
    return std::static_pointer_cast<DeployInitInfo>(window->initData)->simKnob == simKnob;
  };
  if (std::ranges::any_of(BarsOf(playerIdx), isOfThisBattle)) return;
  CloseExisting(playerIdx);  // a bar of the last battle may still be fading out
  const auto init = std::make_shared<DeployInitInfo>();
  // Must come before simKnob is moved from, or the name would contain a null address. Player index
  // and address together give bars of different battles different names.
  init->sourceName = fmt::format("{} in {}", playerIdx, fmt::ptr(simKnob.get()));
  init->simKnob = std::move(simKnob);
  init->camera = camera;
  init->playerIdx = playerIdx;
  Hux::WindowManager::Instance()->Open(QueltWindowLayer::Overlay(), "CombatDeployBar2", init);
}

bool CombatDeployBar::Exists(const Knob&, std::int32_t playerIndex) { return !BarsOf(playerIndex).empty(); }

void CombatDeployBar::CloseExisting(std::int32_t playerIdx) {
  for (const Hux::WindowInfoPtr& window : BarsOf(playerIdx)) {
    // Bars share their layer and window name, so sourceName is what tells one player's bar from
    // another's.
    Hux::WindowManager::Instance()->Close(window->layer, window->name, window->initData->sourceName);
  }
}

void CombatDeployBar::ClearSelection(std::int32_t playerIdx) {
  // Uses the event, so callers need a player index but no bar. Index -1 matches no card, so each
  // card of that player is deselected.
  if (OnSetCurrentButtonIndex) OnSetCurrentButtonIndex(playerIdx, -1, nullptr);
}

// ---- Set-up and teardown

void CombatDeployBar::OnCreate() {
  CombatWindow::OnCreate();
  OnSetCurrentButtonIndex += {this, &CombatDeployBar::onSetCurrentButtonIndex};
  OnPressDeploy += {this, &CombatDeployBar::onPressDeploy};
  OnNUEAnimation += {this, &CombatDeployBar::onNUEAnimation};
}

// The actions are static and outlive the window, so each subscription made in OnCreate is removed
// here.
void CombatDeployBar::OnDestroy() {
  OnSetCurrentButtonIndex -= {this, &CombatDeployBar::onSetCurrentButtonIndex};
  OnPressDeploy -= {this, &CombatDeployBar::onPressDeploy};
  OnNUEAnimation -= {this, &CombatDeployBar::onNUEAnimation};
  CombatWindow::OnDestroy();
}

// The order matters. ChooseBar reads m_simKnob and m_localPlayerControlled, and createBars reads
// m_usesEnergy and the parts that ChooseBar has found.
void CombatDeployBar::SetupWindow() {
  const auto init = InitInfo<DeployInitInfo>();
  m_simKnob = init->simKnob;
  m_gameCamera = init->camera;
  m_playerIdx = init->playerIdx;
  CombatWindow::SetupWindow();
  m_deployBarManager = DeployBarManager::GetInstance();
  m_localPlayerControlled = m_playerIdx == PlayerManager::GetInstance()->LocalPlayerIndex();
  // Without a lord, m_usesEnergy keeps its value, which is initially true.
  if (const auto lord = Context()) m_usesEnergy = lord->IsEnergyEnabled();
  ChooseBar();
  createBars();
  // UpdatePreview acts only when the ID changes, so the icon is first brought into the state that
  // belongs to ID 0.
  SetPreviewForEntityID(0);
  Dispatcher::RegisterHandler(this, &CombatDeployBar::HandleCombatPhaseEvent);
  // Listeners find the chosen bar and its energy display, but a new window has no cards yet:
  // UpdateDeploySlots creates them.
  if (OnSetUp) OnSetUp(*this, *init);
}

void CombatDeployBar::TeardownWindow() {
  CombatWindow::TeardownWindow();
  Dispatcher::UnregisterHandler(this, &CombatDeployBar::HandleCombatPhaseEvent);
  m_buttonAnims.clear();
}

// Null if the bar or the part is missing. This lets ChooseBar look up parts without checks even if
// no bar was found; the code that uses an optional part tests it.
static SceneObject* PartOf(const engine::Ref<SceneObject>& bar, std::string_view path) {
  return bar ? bar->Find(path) : nullptr;
}

// Also null if the part exists but has no T.
template <class T>
static T* PartOf(const engine::Ref<SceneObject>& bar, std::string_view path) {
  SceneObject* part = PartOf(bar, path);
  return part ? part->Get<T>() : nullptr;
}

// Searches inactive children too, so a part that is hidden at first is still found. The list stays
// empty if `top` is null.
template <class T>
static T* FindNamed(SceneObject* top, std::string_view name) {
  std::vector<T*> all;
  if (top) top->GetAllInChildren(all, engine::Inactive::Included);
  return engine::Find(all, name, &T::ObjectName);
}

// Places the player's own cards below the battlefield, and another player's cards on the same device beside it.
void CombatDeployBar::ChooseBar() {
  // In the contexts listed below, the bar is at the bottom whoever the player is. In others only
  // the local player's is: with local player 0, the bar of player 1 goes to the right edge.
  bool isBelow = m_localPlayerControlled;
  switch (m_simKnob->simContextType) {
    case SimBridge::SIMCTXT_Combat_PVPWorld:
    case SimBridge::SIMCTXT_Combat_Local:
    case SimBridge::SIMCTXT_Combat_SimClient:
    case SimBridge::SIMCTXT_Combat_Fray: isBelow = true; break;
    default: break;
  }
  const std::string_view chosenName = isBelow ? "DeployBarBottomEdge" : "DeployBarRightEdge";
  // Visits all four names, not just the chosen one, because the others have to be deactivated. If
  // the chosen bar is missing, DeployBar is left as it was.
  for (const char* name :
       {"DeployBarLeftEdge", "DeployBarRightEdge", "DeployBarBottomEdge", "DeployBarBottomLeftEdge"}) {
    SceneObject* bar = Owner().Find(name);
    if (!bar) continue;
    bar->SetActive(name == chosenName);
    if (name == chosenName) DeployBar = bar;
  }

  const auto& settings = config::CombatConfigManager::Instance()->Data;
  const bool isPreviewInTable = settings && settings->DeployBarEdgeLayout;
  PreviewUnitIcon =
      FindNamed<toolkit::Sprite>(PartOf(DeployBar, isPreviewInTable ? "Table/Preview" : "Preview"), "Icon");
  m_buttonAnchors = PartOf(DeployBar, "Table/UnitDeployButtons");
  m_buttonTray = PartOf<toolkit::Widget>(DeployBar, "Table/ButtonTray");
  m_shrinkZone = PartOf<toolkit::Widget>(DeployBar, "Table/ShrinkZone");
  m_sliderPartial = PartOf<toolkit::Image>(DeployBar, "Table/EnergyBar/SliderPartial");
  m_sliderWhole = PartOf<toolkit::Image>(DeployBar, "Table/EnergyBar/SliderWhole");
  m_sliderOver = PartOf<toolkit::Image>(DeployBar, "Table/EnergyBar/SliderOver");
  m_energyContainer = PartOf(DeployBar, "Table/EnergyNumber");
  if (!m_energyContainer) return;
  // The scale at rest, to which both kinds of pulse return. They multiply this value and not the
  // current scale, so a pulse that begins during another one doesn't grow beyond 1.25 times.
  m_energyContainerScale = m_energyContainer->LocalScale();
  DeployEnergyNumber = m_energyContainer->GetInChildren<toolkit::Label>(engine::Inactive::Included);
  DeployEnergyFlash = FindNamed<toolkit::Widget>(m_energyContainer.Get(), "Lighting_BoltFlash");
}

void CombatDeployBar::createBars() {
  const auto& settings = config::CombatConfigManager::Instance()->Data;
  // Drops any fraction, so 10.5 would give 10 pips. Missing settings give 0, which hides the
  // energy display below.
  const int numPips = settings ? static_cast<int>(settings->EnergyMaxLevel) : 0;
  SceneObject* slider = PartOf(DeployBar, "Table/EnergyBar");
  if (!m_usesEnergy || numPips <= 0) {
    if (slider) slider->SetActive(false);
    if (m_energyContainer) m_energyContainer->SetActive(false);
    return;
  }
  SceneObject* table = PartOf(DeployBar, "Table");
  // Only the bottom bar gets an EnergyBar. ShowEnergy tests m_energyBar first, so the hidden
  // slider is no longer updated. A non-null `table` implies that DeployBar is set, so its name can
  // be read.
  if (table && DeployBar->Name() == "DeployBarBottomEdge") {
    auto* pips = BundleManager::Load("UI/SharedComponents/UI01/Combat/EnergyBar");
    m_energyBar = Hux::Util::AddChild(table, pips)->Get<EnergyBar>();
    m_energyBar->Initialize(numPips, /*width=*/560, /*height=*/28);
    m_energyBar->Owner().SetLocalPosition({0, -40, 0});
    if (slider) slider->SetActive(false);
  }
  CreateSegments(numPips);
}

// Divides the slider into one segment per pip.
void CombatDeployBar::CreateSegments(int numPips) {
  SceneObject* bars = PartOf(DeployBar, "Table/EnergyBar/Bars");
  auto* grid = bars ? bars->GetInChildren<toolkit::Grid>(engine::Inactive::Included) : nullptr;
  if (!grid || !m_sliderOver || grid->Owner().ChildCount() == 0) return;
  SceneObject& firstSegment = *grid->Owner().Child(0);
  // Starts at 1 because the grid already contains the first segment: 10 pips need 9 copies.
  for (int i = 1; i < numPips; ++i) {
    Hux::Util::AddChild(&grid->Owner(), &firstSegment)->SetLocalScale(firstSegment.LocalScale());
  }
  // Makes the segments span the slider exactly. The casts avoid integer division: a width of 505
  // and 10 pips give 50.5, not 50.
  grid->cellWidth = static_cast<float>(m_sliderOver->Width()) / static_cast<float>(numPips);
  grid->Reposition();
}

EnergyBar* CombatDeployBar::energyBar() const { return m_energyBar.Get(); }

// ---- Each frame

void CombatDeployBar::OnUpdate() {
  // Energy comes first, because the slots are given the new value and compare it with the previous
  // one. Animations come last, so a waggle added by UpdateDeploySlots already advances in the same
  // frame.
  if (!m_simKnob || m_simKnob->userData.playerManagerInfos.empty()) return;
  UpdateEnergyBar();
  UpdateDeploySlots();
  UpdatePreview();
  UpdateAnimations();
}

void CombatDeployBar::UpdateEnergyBar() {
  const auto& settings = config::CombatConfigManager::Instance()->Data;
  // Also keeps ShowEnergy from dividing by zero. Both energy values then stay as they were, and
  // the cards still receive m_currentEnergy.
  if (!m_usesEnergy || m_playerIdx < 0 || !settings || settings->EnergyMaxLevel <= 0) return;
  // The last frame's value shows the moment at which energy becomes full. With a maximum of 10,
  // going from 9.9 to 10 plays the sound once; staying at 10 does not repeat it.
  m_previousEnergy = m_currentEnergy;
  m_currentEnergy = PlayerManager::GetInstance()->GetPlayerEnergy(*m_simKnob, m_playerIdx);
  ShowEnergy(settings->EnergyMaxLevel);
}

void CombatDeployBar::ShowEnergy(float max) {
  if (m_energyBar) {
    m_energyBar->SetPercent(m_currentEnergy / max);
  } else if (m_sliderPartial) {
    ShowSlider(max);
  }
  const bool isFull = m_currentEnergy >= max;
  // The flag limits starting and stopping to the frame in which the state changes. Otherwise the
  // tweens would be begun anew in each frame at full energy.
  if (isFull && !m_fullEnergyPulseStarted) StartFullEnergyPulse();
  if (!isFull && m_fullEnergyPulseStarted) StopFullEnergyPulse();
  // Truncates, so 3.9 is shown as 3: the player can spend only what the number says. The text is
  // set only when this number changes; m_shownEnergy starts at -1 so that an initial 0 is written
  // too.
  const auto wholeEnergy = static_cast<std::int32_t>(m_currentEnergy);
  if (DeployEnergyNumber && wholeEnergy != m_shownEnergy) DeployEnergyNumber->SetText(std::to_string(wholeEnergy));
  m_shownEnergy = wholeEnergy;
  if (isFull && m_previousEnergy < max) AudioManager::Play("ui_energy_full");
}

// Needs m_sliderPartial, which ShowEnergy has tested. With energy 3.5 of 10, the partial image
// gets 0.35 and the whole one 0.3. The third value is positive only once energy exceeds the
// maximum by at least 1: energy 12 gives 0.2.
void CombatDeployBar::ShowSlider(float max) {
  m_sliderPartial->SetFillAmount(m_currentEnergy / max);
  if (m_sliderWhole) m_sliderWhole->SetFillAmount(std::floor(m_currentEnergy) / max);
  if (m_sliderOver) m_sliderOver->SetFillAmount(std::floor(m_currentEnergy - max) / max);
}

void CombatDeployBar::UpdateDeploySlots() {
  // Taken before the cards are updated, to detect the frame in which the last one becomes ready.
  const bool wereReady = allLocalButtonsReady();
  m_deployBarManager->IterateDeploySlots(*m_simKnob, m_playerIdx, [&](std::int32_t i, const auto& slot) {
    const auto index = static_cast<std::size_t>(i);
    // Creates the card when its slot is first met. If the slot has no anchor there is no card, and
    // the callback returns false.
    UnitDeployButton* button =
        index < m_unitDeployButtons.size() ? m_unitDeployButtons[index].Get() : CreateDeployButtonSlot(i);
    if (button) button->UpdateState(slot, m_currentEnergy);
    return button != nullptr;
  });
  const auto& settings = config::CombatConfigManager::Instance()->Data;
  const float max = settings ? settings->EnergyMaxLevel : 0;
  const bool hasBecomeFull = m_usesEnergy && max > 0 && m_currentEnergy >= max && m_previousEnergy < max;
  // With energy in use, allLocalButtonsReady is false for the local player, so only energy
  // becoming full shakes the cards. Without energy, the last card becoming ready does. For other
  // players `wereReady` is always true, so their cards never shake.
  if (wereReady || !(hasBecomeFull || allLocalButtonsReady())) return;
  for (const auto& button : m_unitDeployButtons) {
    AddButtonAnimation(std::make_unique<WylCombatSim::buttonAnim::Waggle>(button->Owner()));
  }
}

bool CombatDeployBar::allLocalButtonsReady() const {
  if (!m_localPlayerControlled) return true;
  // Also true while there are no cards yet, so in a battle without energy the first cards don't
  // shake just because they were created ready.
  return !m_usesEnergy &&
         std::ranges::all_of(m_unitDeployButtons, [](const auto& button) { return button->LooksReady(); });
}

void CombatDeployBar::UpdatePreview() {
  const WylCombatSim::UniqId next = m_deployBarManager->GetPreviewUnitID(*m_simKnob, m_playerIdx);
  if (next != m_previewUnitID) SetPreviewForEntityID(next);
}

void CombatDeployBar::UpdateAnimations() {
  const float seconds = engine::time::FrameTime();
  // An animation is destroyed once update returns true. It must not add or remove animations of
  // this bar during update, since the vector is being filtered.
  std::erase_if(m_buttonAnims, [&](const auto& animation) { return animation->update(seconds); });
}

// ---- Cards

UnitDeployButton* CombatDeployBar::CreateDeployButtonSlot(std::int32_t index) {
  const auto slot = static_cast<std::size_t>(index);
  if (!m_buttonAnchors || slot >= m_buttonAnchors->ChildCount()) return nullptr;
  SceneObject* card =
      Hux::Util::AddChild(m_buttonAnchors->Child(slot), BundleManager::Load("UI/Overlays/UnitDeployButton"));
  auto* button = card->Get<UnitDeployButton>();
  // The card's place in this vector must equal its slot, because selection and updates use it as
  // the index. Slots therefore have to be created in ascending order, from 0.
  m_unitDeployButtons.emplace_back(button);
  button->Initialize(m_simKnob, m_gameCamera, m_playerIdx, index, *this, m_buttonTray, m_shrinkZone);
  // Without its collider the card takes no touches. In this class only allowSelection enables the
  // collider again.
  if (m_simKnob->combatInitData->ButtonsStartInactive != 0) {
    if (auto* collider = card->Get<engine::Collider>()) collider->SetEnabled(false);
  }
  return button;
}

void CombatDeployBar::OnTapDeployButton(UnitDeployButton& deployButton, bool toggle) {
  // Finds the slot by the card's address. A card that isn't in this bar is ignored.
  const auto found = std::ranges::find(m_unitDeployButtons, &deployButton, &engine::Ref<UnitDeployButton>::Get);
  if (found == m_unitDeployButtons.end()) return;
  SetCurrentButtonIndex(static_cast<std::int32_t>(found - m_unitDeployButtons.begin()), toggle,
                        deployButton.EntityConfig());
}

void CombatDeployBar::SetCurrentButtonIndex(std::int32_t index, bool toggle, const EntityConfig* entityConfig) {
  // Deselect the others first: a dragged card returns to its slot and removes its markers.
  for (std::size_t i = 0; i < m_unitDeployButtons.size(); ++i) {
    if (static_cast<std::int32_t>(i) != index)
      m_unitDeployButtons[i]->SetCurrent(/*isCurrent=*/false, /*toggle=*/false);
  }
  const bool isCard = index >= 0 && static_cast<std::size_t>(index) < m_unitDeployButtons.size();
  // SetCurrent returns false if the card is not selected afterwards, as when `toggle` is set and
  // it was selected already. The code below then clears the manager's selection too: tapping card
  // 2 twice gives index 2, then -1.
  if (isCard && m_unitDeployButtons[index]->SetCurrent(/*isCurrent=*/true, toggle)) {
    return m_deployBarManager->SetCurrentUnitIndex(*m_simKnob, m_playerIdx, index, entityConfig);
  }
  if (m_energyBar) m_energyBar->ClearHighlight();
  m_deployBarManager->SetCurrentUnitIndex(*m_simKnob, m_playerIdx, -1, nullptr);
}

void CombatDeployBar::onSetCurrentButtonIndex(std::int32_t playerIdx, std::int32_t index,
                                              const EntityConfig* entityConfig) {
  // No toggle here: the event asks for a certain selection, so it must not act like a second tap.
  if (playerIdx == m_playerIdx) SetCurrentButtonIndex(index, /*toggle=*/false, entityConfig);
}

void CombatDeployBar::onPressDeploy(std::int32_t playerIdx, const Vector3& pos, bool tap) {
  if (playerIdx != m_playerIdx) return;
  for (const auto& button : m_unitDeployButtons) button->PressDeploy(pos, tap);
}

void CombatDeployBar::AddButtonAnimation(UnitDeployButton& button) {
  AudioManager::Play("ui_unit_draw");
  if (!PreviewUnitIcon) return;
  // The icon and the card have different parents, so the icon's world position is converted to the
  // space of the card's anchor, in which MoveToDeploy works.
  const Vector3 source = button.Owner().Parent()->ToLocal(PreviewUnitIcon->Owner().Position());
  AddButtonAnimation(button, source, /*cancelling=*/false);
}

void CombatDeployBar::AddButtonAnimation(UnitDeployButton& button, const Vector3& sourcePos, bool cancelling) {
  constexpr float kUpwards = 0;  // the card moves in an arc above its path
  AddButtonAnimation(
      std::make_unique<WylCombatSim::buttonAnim::MoveToDeploy>(button.Owner(), sourcePos, kUpwards, cancelling));
}

void CombatDeployBar::removeAllAnimations(UnitDeployButton& button) {
  // disposeIfTargeting finishes an animation before it is erased, so the card isn't left halfway
  // along its path.
  std::erase_if(m_buttonAnims, [&](const auto& animation) { return animation->disposeIfTargeting(button.Owner()); });
}

bool CombatDeployBar::isAnimating(const UnitDeployButton& button) const {
  return std::ranges::any_of(m_buttonAnims,
                             [&](const auto& animation) { return animation->isTargeting(button.Owner()); });
}

void CombatDeployBar::SetPreviewForEntityID(WylCombatSim::UniqId unitId) {
  // Stored before the early returns, so that UpdatePreview doesn't repeat the lookup each frame
  // for an ID that can't be shown.
  m_previewUnitID = unitId;
  if (!PreviewUnitIcon) return;
  const EntityConfig* config = EntityConfigManager::Instance().GetEntityConfigByID(unitId);
  const RulesFacade& rules = RulesFacade::Instance();
  const EntitySetupConfig* setup = config ? rules.rules->EntitySetupConfigs.Find(config->id) : nullptr;
  PreviewUnitIcon->SetEnabled(setup != nullptr);
  if (!setup) return;
  // The text of the portrait's URL selects the atlas: one that contains "kovant" uses
  // IconAtlasKovant, any other IconAtlasTehlani. The same URL serves as the sprite's name in the
  // atlas.
  PreviewUnitIcon->SetAtlas(engine::ContainsText(setup->PortraitUrl, "kovant") ? IconAtlasKovant : IconAtlasTehlani);
  PreviewUnitIcon->SetSpriteName(setup->PortraitUrl);
  const UnitConfig* unit = rules.GetUnitConfig(config->id);
  if (PreviewRarityBorder && unit) {
    PreviewRarityBorder->SetSpriteName(StyleGuide::GetRarityBorderSpriteByInt(unit->rating));
  }
}

// ---- Energy number

void CombatDeployBar::StartFullEnergyPulse() {
  // Set even if there is no container, so that ShowEnergy doesn't call this again in the next
  // frame. It also blocks PulseEnergyContainer, which would use the same ScaleTween.
  m_fullEnergyPulseStarted = true;
  if (!m_energyContainer) return;
  const auto configurePulse = [](Tween* tween) {
    tween->style = Tween::Style::Loop;
    tween->curve = CurveManager::Instance().EnergyTotalScaleCurve;
  };
  // A short pulse may have left the number enlarged, so the loop begins from the scale at rest.
  m_energyContainer->SetLocalScale(m_energyContainerScale);
  configurePulse(ScaleTween::Begin(*m_energyContainer, 1, m_energyContainerScale * 1.25f));
  if (!DeployEnergyFlash) return;
  DeployEnergyFlash->SetAlpha(0);
  configurePulse(AlphaTween::Begin(DeployEnergyFlash->Owner(), 1, 0.1f));
}

void CombatDeployBar::StopFullEnergyPulse() {
  m_fullEnergyPulseStarted = false;
  if (!m_energyContainer) return;
  // The tweens are disabled before scale and alpha are reset; a running tween would overwrite the
  // reset values.
  if (auto* scaleTween = m_energyContainer->Get<ScaleTween>()) scaleTween->SetEnabled(false);
  m_energyContainer->SetLocalScale(m_energyContainerScale);
  if (!DeployEnergyFlash) return;
  if (auto* alphaTween = DeployEnergyFlash->Owner().Get<AlphaTween>()) alphaTween->SetEnabled(false);
  DeployEnergyFlash->SetAlpha(0);
}

void CombatDeployBar::PulseEnergyContainer(float delay) {
  const float now = engine::time::Game();
  // Limits how often the number pulses: after a pulse at game time 5, requests up to and including
  // 5.2 are ignored. While the full-energy loop runs, all are.
  if (!m_energyContainer || m_fullEnergyPulseStarted || now <= m_pulseEnergyContainerExpire) return;
  m_pulseEnergyContainerExpire = now + 0.2f;
  // The number grows at once and only shrinks gradually. With a `delay` it stays enlarged until
  // the tween begins.
  m_energyContainer->SetLocalScale(m_energyContainerScale * 1.25f);
  auto* tween = ScaleTween::Begin(*m_energyContainer, 0.25f, m_energyContainerScale);
  tween->method = Tween::Method::EaseOut;
  tween->delay = delay;
}

// ---- Events

void CombatDeployBar::OnBattleOver() {
  ClearSelection(m_playerIdx);  // otherwise a dragged card would leave its ghosts on the field
  HideWindow();
}

void CombatDeployBar::GameFlow_Event(WylCommon::enGameFlowEvent flowEvent) {
  CombatWindow::GameFlow_Event(flowEvent);
  switch (flowEvent) {
    case WylCommon::GAMEFLOW_HideCombatUI: return enableParticles(false);
    case WylCommon::GAMEFLOW_ShowCombatUI: return enableParticles(true);
    case WylCommon::GAMEFLOW_EnteredForegroundForAI:
    case WylCommon::GAMEFLOW_EnteredForegroundForHuman:
      // Makes the same call as OnPause, so a drag that was under way is cancelled here too.
      for (const auto& button : m_unitDeployButtons) button->OnEnteredForeground();
      return;
    default: return;
  }
}

// Cancels drags: leaving the game ends the touch, which must not count as a drop.
void CombatDeployBar::OnPause(bool paused) {
  if (!paused) return;
  for (const auto& button : m_unitDeployButtons) button->OnEnteredForeground();
}

void CombatDeployBar::enableParticles(bool enable) {
  if (!enable) return HandleCombatPhaseEvent({});
  // Sends the current phase again, so sparkles that were stopped for hiding start anew, together
  // with the phase's burst.
  if (m_simKnob) HandleCombatPhaseEvent({m_simKnob->userData.combatState.phase});
}

void CombatDeployBar::HandleCombatPhaseEvent(const CombatPhase& action) {
  if (!m_energyContainer || !EnergyUp1_Sparkles || !EnergyUp2_Sparkles) return;
  switch (action.phase) {
    case SimBridge::kCP_Uninitialized:
      EnergyUp1_Sparkles->Stop();
      EnergyUp2_Sparkles->Stop();
      return;
    case SimBridge::kCP_Combat2: EnergyUp1_Sparkles->Play(); return EnergyBurst(1);
    case SimBridge::kCP_Overtime: EnergyUp2_Sparkles->Play(); return EnergyBurst(1.5f);
    default: return;
  }
}

void CombatDeployBar::EnergyBurst(float scale) {
  // Each burst is a new copy of the template, activated here because the template may be inactive.
  // The delayed Destroy keeps copies from piling up in the container.
  SceneObject* burst = Hux::Util::AddChild(EnergyVfxContainer, EnergyBurstTemplate);
  if (!burst) return;
  burst->SetActive(true);
  burst->SetLocalScale(Vector3(scale));
  engine::Destroy(burst, 3);
}

// ---- Tutorial

void CombatDeployBar::onNUEAnimation(std::int32_t index, const Vector3& destination, bool start) {
  if (!start) {
    // A stop without a running ghost must not go on to allowSelection(-1), which would enable
    // cards that ButtonsStartInactive keeps disabled. It also makes the bars of other players
    // ignore the stop, since they never get a ghost.
    if (m_nueAnimations.empty()) return;
    for (const auto& ghost : m_nueAnimations) Hux::Util::Destroy(ghost);
    m_nueAnimations.clear();
    return allowSelection(-1);
  }
  if (m_playerIdx != 0 || index < 0 || static_cast<std::size_t>(index) >= m_unitDeployButtons.size()) return;
  const SceneObject& card = m_unitDeployButtons[index]->Owner();
  SceneObject* ghost = card.Instantiate(&Owner());
  // The copy brings along the card's behaviour and collider. Both are disabled, so it doesn't act
  // as a card or catch touches meant for the real one.
  ghost->Get<UnitDeployButton>()->SetEnabled(false);
  if (auto* collider = ghost->Get<engine::Collider>()) collider->SetEnabled(false);
  // Copies the world position, since the ghost's parent is the window and not the card's anchor;
  // the same local position would be elsewhere.
  ghost->SetPosition(card.Position());
  ghost->SetLocalScale(Vector3(0.9f));

  // `destination` lies on the battlefield, but NUEDeploy needs world space of the UI. The
  // battlefield camera turns it into a screen position, the UI camera turns that into a position
  // within this window, and ToWorld completes the conversion. The touch serves only for this
  // calculation.
  toolkit::Touch touch;
  touch.position = engine::Vector2(m_gameCamera->WorldToScreen(destination));
  touch.camera = toolkit::CurrentCamera();
  ghost->Add<WylCombatSim::buttonAnim::NUEDeploy>()->Destination =
      Owner().ToWorld(Vector3(touch.PositionIn(Owner()), 0));
  m_nueAnimations.emplace_back(ghost);
  allowSelection(index);
}

void CombatDeployBar::allowSelection(std::int32_t index) {
  for (std::size_t i = 0; i < m_unitDeployButtons.size(); ++i) {
    auto* collider = m_unitDeployButtons[i]->Owner().Get<engine::Collider>();
    // Affects only cards that exist now. One that is created later keeps the collider state from
    // CreateDeployButtonSlot.
    if (collider) collider->SetEnabled(index < 0 || static_cast<std::int32_t>(i) == index);
  }
}
