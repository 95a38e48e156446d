/*
 * Builds and drives the display above an entity: health, shields, level, occupants and damage
 * effects. CreateHealthBarForEntity instantiates the template, ties it to the entity's position
 * and calls Initialize, which must settle the maxima, the tower flag and the fighter count before
 * the first forced UpdateValues. After that, UpdateValues compares incoming values with the last
 * ones shown and derives visibility, width, text and flash from them. Death and visibility events
 * switch the whole object on or off, independently of what the two Bars inside it show.
 */
#include "client/combat/scene/health/HealthBar.h"

#include <cmath>
#include <numbers>

#include "client/combat/scene/AssetCache.h"
#include "client/combat/scene/entity/Covers.h"
#include "client/combat/scene/entity/Entity.h"
#include "client/combat/scene/health/HealthBarWindow.h"
#include "client/combat/scene/looks/CombatColors.h"
#include "client/combat/session/PlayerManager.h"
#include "client/combat/sim/SimContextKnob.h"
#include "client/combat/view/CombatViewUtils.h"
#include "client/core/runtime/Util.h"
#include "client/kernel/GetComponent.h"
#include "client/rules/CombatConfigManager.h"
#include "client/rules/data/BalanceDataFacade.h"
#include "client/rules/data/ClientConfig.h"
#include "client/rules/data/CombatRows.h"
#include "client/rules/data/EntityRows.h"
#include "client/rules/data/RulesFacade.h"
#include "client/session/PlayerProfileManager.h"
#include "engine/assets/Resources.h"
#include "engine/scene/World.h"
#include "toolkit/motion/Tweens.h"

using config::CombatColors;
using engine::SceneObject;
using engine::Vector3;
using WylGameplay::EventManager;
using WylGameplay::PlayerManager;

REGISTER_CLASS(HealthBar, engine::Component);
REGISTER_CLASS(HealthBarDamage, engine::Component);

// ---- Bar: either health or shields

bool HealthBar::Bar::SetVisible(bool visible, bool forced) {
  // A forced call goes through even if the flag already matches, because the template's root
  // object may be active while m_isVisible still has its initial false. It also returns true,
  // which makes UpdateValues set the frame's width.
  if (!forced && visible == m_isVisible) return false;
  m_isVisible = visible;
  if (m_components.BarRootObject) m_components.BarRootObject->SetActive(visible);
  return true;
}

void HealthBar::Bar::SetValue(float currentHealth) {
  // The constructor keeps m_maxValue at 1 or more, so an entity without shields does not divide by
  // zero here.
  if (m_components.BarTexture) m_components.BarTexture->SetFillAmount(currentHealth / m_maxValue);
  if (m_components.ExtraBarTexture) m_components.ExtraBarTexture->SetFillAmount(0);
}

// ---- Creation

void HealthBar::CreateHealthBarForEntity(SceneObject& container, Entity& entity, const WylCombatSim::EntityInfo& info,
                                         WylGameplay::AssetCache& assetCache) {
  const EntitySetupConfig* setup = RulesFacade::Instance().rules->EntitySetupConfigs.Find(entity.Config()->id);
  SceneObject* prefab = setup ? assetCache.get("UI/HealthBar") : nullptr;
  HealthBar* bar = prefab ? Hux::Util::AddChild(&container, prefab)->Get<HealthBar>() : nullptr;
  if (!bar) return;
  const float flightHeight = entity.Movement() ? entity.Movement()->logicalHeight : 0;
  // Flying units carry their bar higher: a HealthBarHeight of 3 and a logicalHeight of 2 put it 5
  // above the entity.
  HealthBarWindow::Follow(bar->Owner(), entity.Owner(), {0, setup->HealthBarHeight + flightHeight, 0});
  bar->Initialize(entity, info, assetCache);
  entity.SetHealthBar(bar);
}

void HealthBar::Initialize(Entity& entity, const WylCombatSim::EntityInfo& info, WylGameplay::AssetCache& assetCache) {
  // Must come first: ShowLevel, ShowsNumber and CreatePips read m_entityConfig without a null
  // check.
  m_entityConfig = entity.Config();
  m_ownerId = info.id;
  m_isLocal = info.playerIdx == PlayerManager::GetInstance()->LocalPlayerIndex();
  m_isTower = m_entityConfig->HasAttribute("PrimaryDefensive") || m_entityConfig->HasAttribute("MainBuilding");

  const CombatInstanceData& battle = *entity.SimKnob()->combatInitData;
  const auto& state = WorldRulesFacade::Instance().worldRules->CombatStateConfig.At(battle.CombatStateConfigId);
  m_maxHealth = entity.MaxHealth();
  m_healthBar = {m_healthBarComponents, m_maxHealth};
  if (m_entityConfig->ShieldHealth > 0) {
    m_maxShields = static_cast<float>(CombatViewUtils::GetValueForLevel(m_entityConfig->ShieldHealth, info.level - 1,
                                                                        state.UnitShieldHealthPerLevel));
    if (m_shieldBarComponents.BarTexture) {
      m_shieldBarComponents.BarTexture->SetColor(CombatColors::Instance().UnitShieldBar);
    }
  }
  m_shieldBar = {m_shieldBarComponents, m_maxShields};
  // Full shields are not shown, so the bar starts hidden whatever state the template left it in.
  m_shieldBar.SetVisible(/*visible=*/false, /*forced=*/true);
  for (const auto& indicator : {m_convertedIndicator, m_poisonedIndicator, m_stunnedIndicator}) {
    if (indicator) indicator->SetActive(false);
  }
  // Raises the default of 2 but never lowers it. With 4 fighters, indices 0 to 3 are players and 4
  // upward are neutral. ShowLevel and UpdateColor depend on this count, so it is set before they
  // run.
  m_fighterCount = std::max(m_fighterCount, static_cast<int>(battle.CountFighters()));
  ShowLevel(info.playerIdx, info.level);
  // m_health is still -1, so even full health counts as a change and gets past the early return in
  // UpdateValues.
  UpdateValues(m_maxHealth, m_maxShields, /*stunned=*/false, /*forced=*/true, /*damaged=*/false);
  if (m_entityConfig->Capacity >= 1 && !entity.Owner().GetInChildren<CoverComponent>(engine::Inactive::Included)) {
    CreatePips(assetCache);
  }
}

// At first, only other players' units show their level: players know the levels of their own units, and all buildings
// have their commander's level.
void HealthBar::ShowLevel(int playerIndex, int level) {
  const bool isShown = !m_isLocal && !m_isTower && !m_entityConfig->HasAttribute("Building") &&
                       !m_entityConfig->HasAttribute("AirBuilding");
  if (m_entityLevelWidget) {
    m_entityLevelWidget->Owner().SetActive(isShown);
    if (isShown) EnableLevelFade(true);
    if (playerIndex >= m_fighterCount || level < 0) m_entityLevelWidget = nullptr;
  }
  if (playerIndex >= m_fighterCount || level < 0) return;
  // The widget may just have been hidden, hence the search includes inactive children. The text
  // has to be ready anyway, since UpdateValues can show the widget later.
  if (auto* label = m_entityLevelWidget
                        ? m_entityLevelWidget->Owner().GetInChildren<toolkit::Label>(engine::Inactive::Included)
                        : nullptr) {
    label->SetText(std::to_string(level));
    label->SetColor(CombatColors::Instance().UnitLevel_Normal);
  }
  UpdateColor(playerIndex);
}

void HealthBar::CreatePips(WylGameplay::AssetCache& assetCache) {
  SceneObject* prefab = assetCache.get("UI/Pip");
  if (!prefab) return;
  const int capacity = m_entityConfig->Capacity;
  for (int i = 0; i < capacity; ++i) {
    SceneObject* pip = Hux::Util::AddChild(&Owner(), prefab);
    // Pips are 10 apart and centered on the bar: a capacity of 3 gives x = -10, 0, 10, a capacity
    // of 2 gives -5, 5.
    pip->SetLocalPosition({static_cast<float>(10 * i - 5 * (capacity - 1)), -10, 0});
    m_pips.emplace_back(pip->Get<Pip>());
    if (m_pips.back()) m_pips.back()->ClearPipState();
  }
}

// ---- Owner and occupants

void HealthBar::UpdateColor(int playerIndex) {
  const CombatColors& colors = CombatColors::Instance();
  // Sides alternate by index: for local player 0, player 2 is on the same side and players 1 and 3
  // are enemies. The neutral test below comes before this result is used, since a neutral index
  // has a parity too.
  const bool isOwnSide = playerIndex % 2 == PlayerManager::GetInstance()->LocalPlayerIndex() % 2;
  const engine::Color& color = playerIndex >= m_fighterCount ? colors.UnitHealthBar_Neutral
                               : isOwnSide                   ? colors.UnitHealthBar_Local
                                                             : colors.UnitHealthBar_Enemy;
  if (m_healthBarComponents.BarTexture) m_healthBarComponents.BarTexture->SetColor(color);
  if (m_mainSizeWidget) m_mainSizeWidget->SetColor(color);
  if (m_entityLevelWidget) m_entityLevelWidget->SetColor(color);
}

void HealthBar::UpdateOccupancy(const Knob& simKnob, int occupancy, int playerIdx) {
  int index = 0;
  for (const auto& pip : m_pips) {
    if (pip) pip->SetPipStateOn(simKnob, index < occupancy, playerIdx);
    // Counts missing pips as well, so that each pip keeps its seat number. With an occupancy of 2,
    // pips 0 and 1 are on.
    ++index;
  }
}

// ---- Health and shields

bool HealthBar::UpdateValues(float health, float shieldAmount, bool stunned, bool forced, bool damaged) {
  // Rounding up keeps a remnant of 0.3 visible as 1. The rounded value is also what gets stored
  // and compared, so a drop from 4.8 to 4.2 alone is no change.
  const float shield = std::ceil(shieldAmount);
  // Handled before the early return, because a stun can begin or end while health and shields stay
  // the same.
  if (m_stunnedIndicator && m_stunnedIndicator->IsActive() != stunned) m_stunnedIndicator->SetActive(stunned);
  if (health == m_health && shield == m_shields) return false;
  m_healthBar.SetValue(health);
  const bool isShieldVisible = shield > 0 && shield < m_maxShields;
  m_shieldBar.SetVisible(isShieldVisible, forced);
  m_shieldBar.SetValue(shield);

  const float totalPoints = m_maxHealth + m_maxShields;
  const float pointsLeft = std::ceil(health) + shield;
  // Health and shields count together, so losing shields alone reveals the health bar too. With
  // maxima of 100 and 50, health 100 and shield 20 leave 120 of 150: shown. At 150 or at 0, only a
  // tower's bar is shown.
  const bool isHealthVisible = m_isTower || (pointsLeft > 0 && pointsLeft < totalPoints);
  // SetVisible has to stay on the left of the condition, as it must run even without a size
  // widget. The width is recomputed only when it reports a change.
  if (m_healthBar.SetVisible(isHealthVisible, forced) && m_mainSizeWidget) {
    const auto& sizes = BalanceDataFacade::Instance().Section(&BalanceData::client_config);
    // The arctangent maps any total to a fraction from 0 towards 1, so huge totals approach the
    // maximum size without passing it. A total equal to CombatHealthBarApproxMax gives atan(3) * 2
    // / pi, about 0.8 of the range.
    const float sizeFraction =
        std::atan(3 * totalPoints / sizes.CombatHealthBarApproxMax) * 2 * std::numbers::inv_pi_v<float>;
    const float width =
        sizes.CombatHealthBarMinSize + (sizes.CombatHealthBarMaxSize - sizes.CombatHealthBarMinSize) * sizeFraction;
    m_mainSizeWidget->SetWidth(isHealthVisible ? static_cast<int>(width) : 0);
  }
  // Reveals levels that ShowLevel had hidden, once a bar appears. For towers this happens already
  // during Initialize.
  if ((isHealthVisible || isShieldVisible) && m_entityLevelWidget && !m_entityLevelWidget->Owner().IsActive()) {
    m_entityLevelWidget->Owner().SetActive(true);
  }
  if (damaged) FlashDamage();
  if (m_healthValueLabel && ShowsNumber()) {
    m_healthValueLabel->Owner().SetActive(true);
    // Drops the fraction but shows at least 1: 57.9 reads 57, and 0.4 reads 1.
    m_healthValueLabel->SetText(std::to_string(std::max(static_cast<int>(health), 1)));
  }
  if (damaged && m_health > 0 && PlayerProfileManager::GetDebugShowDamageDebug()) ShowLostHealth(m_health - health);
  // Stored last, since the damage number above needs the previous health. Its test for m_health >
  // 0 also rules out the initial -1.
  m_health = health;
  m_shields = shield;
  return true;
}

bool HealthBar::ShowsNumber() const {
  return m_isTower || m_entityConfig->HasAttribute("GateLevel") || PlayerProfileManager::GetDebugShowDamageDebug();
}

void HealthBar::EnableLevelFade(bool enable) {
  if (!m_entityLevelWidget) return;
  std::vector<toolkit::AlphaTween*> fades;
  m_entityLevelWidget->Owner().GetAllInChildren(fades);
  for (auto* fade : fades) fade->SetEnabled(enable);
}

void HealthBar::FlashDamage() {
  // The fade is stopped before the alpha is set; a running fade would overwrite it.
  EnableLevelFade(false);
  if (m_entityLevelWidget) m_entityLevelWidget->SetAlpha(1);
  const auto& combat = config::CombatConfigManager::Instance()->Data;
  for (auto* flash : WylCommon::GetComponent::All<toolkit::ColorTween>(Owner())) {
    // A flash in progress is left to finish. Restarting it would take the half-blended color as
    // its starting color.
    if (flash->IsActiveAndEnabled()) continue;
    if (const auto* texture = flash->Owner().Get<toolkit::Image>()) {
      // Read anew for each flash, because UpdateColor may have recolored the image since the last
      // one.
      flash->from = texture->GetColor();
      flash->from.a = 1;
    }
    flash->duration = combat ? combat->DamageFlashDuration : 0;
    flash->SetEnabled(true);
    flash->ResetToBeginning();
    flash->PlayForward();
  }
}

// Shows a damage number, for developers.
void HealthBar::ShowLostHealth(float lost) {
  SceneObject* prefab = engine::resources::LoadTemplate("UI/HealthDamage");
  auto* label = prefab
                    ? Hux::Util::AddChild(&Owner(), prefab)->GetInChildren<toolkit::Label>(engine::Inactive::Included)
                    : nullptr;
  if (label) label->SetText(std::to_string(static_cast<int>(lost)));
}

// Belongs on a child of the damage number's root. On the root itself, it would destroy the health
// bar, under which ShowLostHealth places the number.
void HealthBarDamage::DestroyParent() { engine::Destroy(Owner().Parent()); }

// ---- Events

void HealthBar::OnCreate() {
  if (auto* events = EventManager::GetInstance()) {
    events->Register(EventManager::COMBAT_UNIT_DEATH, {this, &HealthBar::onUnitDeath});
    events->Register(EventManager::COMBAT_UNIT_VISIBILITY, {this, &HealthBar::onUnitVisibility});
  }
}

void HealthBar::OnDestroy() {
  if (auto* events = EventManager::GetInstance()) {
    // Must mirror the registrations in OnCreate, or the manager would keep handlers that point to
    // a destroyed bar.
    events->Unregister(EventManager::COMBAT_UNIT_DEATH, {this, &HealthBar::onUnitDeath});
    events->Unregister(EventManager::COMBAT_UNIT_VISIBILITY, {this, &HealthBar::onUnitVisibility});
  }
}

void HealthBar::onUnitDeath(const WylCombatSim::EntityId& id) {
  if (id == m_ownerId) Owner().SetActive(false);
}

void HealthBar::onUnitVisibility(const EventManager::UnitVisibility& data) {
  // Showing the object again does not reveal the bar of an undamaged unit, since each Bar switches
  // its own root object.
  if (data.id == m_ownerId) Owner().SetActive(data.isVisible);
}
