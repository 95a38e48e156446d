// The panels of the players in a battle.
#include <algorithm>
#include <cmath>

#include "client/combat/hud/CombatStateWindow.h"
#include "client/combat/hud/deploy/CombatDeployBar.h"
#include "client/combat/session/PlayerManager.h"
#include "client/combat/sim/SimContextKnob.h"
#include "client/kernel/WylLogger.h"
#include "client/rules/CombatConfigManager.h"
#include "client/rules/data/BalanceData.h"
#include "client/rules/data/BalanceDataFacade.h"
#include "client/rules/data/ClientConfig.h"
#include "client/rules/data/CommanderRows.h"
#include "client/rules/data/WorldRulesFacade.h"
#include "client/ui/hud/ToasterManager.h"
#include "client/ui/kit/PlayerFaction.h"
#include "client/ui/kit/StyleGuide.h"
#include "client/ui/widgets/UITextureRef.h"
#include "client/world/camera/MainGameCamera.h"
#include "engine/anim/Easing.h"
#include "engine/core/Find.h"
#include "engine/core/NotifyAll.h"
#include "engine/core/SetIfChanged.h"
#include "engine/core/Time.h"

using WylGameplay::PlayerManager;

// ---- Refreshing panels

void CombatStateWindow::UpdatePlayer(std::int32_t playerIndex) {
  // The request is dropped when no window is open.
  if (CombatStateWindow* window = Instance()) window->onUpdatePlayer(playerIndex);
}

// Only queues the index, and UpdatePlayers does the work later. An index that is already waiting
// is not added again, and one that finds kMaxPlayers others waiting is dropped.
void CombatStateWindow::onUpdatePlayer(std::int32_t playerIndex) {
  auto& indices = m_playerIndicesToUpdate;
  const bool isWaiting = engine::Contains(indices, playerIndex);
  if (!isWaiting && indices.size() < kMaxPlayers) indices.push_back(playerIndex);
}

void CombatStateWindow::UpdatePlayers() {
  // The queue is emptied before the loop starts. A request that arrives during a refresh therefore
  // goes into a fresh list for the next call instead of growing the list that is being walked.
  for (const std::int32_t player : std::exchange(m_playerIndicesToUpdate, {})) {
    OpenDeployBar(player);
    if (IsNeutralPlayer(player)) continue;
    CreatePlayerStarsController(player);
    SetPlayerCommander(player);
    SetPlayerName(player);
    SetPlayerType(player, m_playerManager->GetPlayerTypeByIndex(*m_simKnob, player));
    SetPlayerColor(player);
  }
}

// In a sandbox battle, each human or pending player gets a deploy bar. In the other battles only
// the local player does, whatever their type, and in replays and observed battles nobody.
void CombatStateWindow::OpenDeployBar(std::int32_t playerIndex) {
  using namespace SimBridge;
  const enSimContextTypes contextType = m_simKnob->simContextType;
  if (contextType == SIMCTXT_Combat_Replay || contextType == SIMCTXT_Combat_SimObserver) return;
  const std::int32_t type = m_playerManager->GetPlayerTypeByIndex(*m_simKnob, playerIndex);
  const bool isPlayedHere = contextType == SIMCTXT_Combat_Sandbox &&
                            (type == PlayerManager::PLAYER_TYPE_HUMAN || type == PlayerManager::PLAYER_TYPE_PENDING);
  if (isPlayedHere || playerIndex == m_playerManager->UnsafeLocalPlayerIndex()) {
    CombatDeployBar::Open(m_simKnob, playerIndex, MainGameCamera::Instance()->Camera());
  }
}

// ---- HUD positions

// The local player has the first position, and their side is on the left. One side's players have even indices, the
// other side's odd ones.
void CombatStateWindow::MapPlayersToPositions() {
  // With seven players and local player 4, the order is natural and indices 0 and 4 swap
  // positions. With three players and local player 1, the pairs are flipped, so player 1 has
  // position 0 and player 0 has position 1.
  auto& positions = mappingSimPlayerIndexToHudPlayerPosition;
  const auto local = static_cast<std::size_t>(m_playerManager->LocalPlayerIndex());
  const auto count = static_cast<std::size_t>(m_playerManager->GetNumPlayers(*m_simKnob));
  flagUsingNaturalOrder = local % 2 == 0;
  // The size is rounded up to an even number, for example from 7 to 8, so that `i ^ 1` stays
  // inside the list for the last index too.
  positions.resize((count + 1) / 2 * 2);
  for (std::size_t i = 0; i < positions.size(); ++i) positions[i] = flagUsingNaturalOrder ? i : i ^ 1;
  // Whoever holds position 0 takes the local player's former position, so each position is still
  // used once. Both are on the same side, which keeps the even and odd positions apart.
  std::swap(*std::ranges::find(positions, 0u), positions.at(local));
}

// The mapping is made at the first query and then kept until the list is emptied. A negative index
// or one past the list throws.
std::size_t CombatStateWindow::GetHudPlayerPositionForSimPlayerIndex(std::int32_t playerIndex) {
  if (mappingSimPlayerIndexToHudPlayerPosition.empty()) MapPlayersToPositions();
  return mappingSimPlayerIndexToHudPlayerPosition.at(playerIndex);
}

// The last player of each battle is neutral, and has no panel.
bool CombatStateWindow::IsNeutralPlayer(std::int32_t playerIndex) const {
  // With seven players, index 6 is neutral and 0 to 5 have panels. Larger indices count as neutral
  // too, which keeps them away from the position mapping.
  return playerIndex + 1 >= m_playerManager->GetNumPlayers(*m_simKnob);
}

bool CombatStateWindow::IsPlayerIndexLeftSide(std::int32_t playerIndex) {
  // The mapping is made here for the sake of flagUsingNaturalOrder, which has no meaning before.
  // If local player 1 has cleared it, the odd indices are on the left.
  if (mappingSimPlayerIndexToHudPlayerPosition.empty()) MapPlayersToPositions();
  return (playerIndex % 2 == 0) == flagUsingNaturalOrder;
}

// ---- Panels

template <class T>
static T* PartAt(const std::vector<engine::Ref<T>>& parts, std::size_t index) {
  // An index past the end gives null, so a layout may list fewer parts than there are positions,
  // and callers skip what is absent.
  return index < parts.size() ? parts[index].Get() : nullptr;
}

void CombatStateWindow::SetPlayerCommander(std::int32_t playerIndex) {
  const std::string id = m_playerManager->GetPlayerCommanderIdByIndex(*m_simKnob, playerIndex);
  const CommanderConfig* commander = WorldRulesFacade::Instance().GetCommanderConfig(id);
  // An unknown commander leaves the portrait and the ring as they were.
  if (!commander) return;
  const std::size_t hudPosition = GetHudPlayerPositionForSimPlayerIndex(playerIndex);
  if (const SceneObject* anchor = PartAt(PlayerCommanderAnchors, hudPosition)) {
    if (auto* picture = anchor->GetInChildren<Hux::UITextureRef>(engine::Inactive::Included)) {
      picture->SetBaseTexturePath(PlayerFaction::IconTexturePathForCurrentFaction(commander->radialSpriteName));
    } else {
      WylCommon::WylLogger::GetLogger<CombatStateWindow>().Error("UI-SetPlayerCommander : textureRef is null! anchor=" +
                                                                 anchor->Name());
    }
  }
  // The ring does not depend on the portrait, so it is set even after the error above.
  if (toolkit::Sprite* ring = PartAt(PlayerRarityBorders, hudPosition)) {
    ring->SetSpriteName(StyleGuide::GetRarityRingSprite(StyleGuide::GetRarityByInt(commander->rarity)));
  }
}

void CombatStateWindow::SetPlayerName(std::int32_t playerIndex) {
  SceneObject* anchor = PartAt(PlayerNameAnchors, GetHudPlayerPositionForSimPlayerIndex(playerIndex));
  if (!anchor) return;
  bool isLocal = false;
  anchor->SetActive(true);
  anchor->GetInChildren<toolkit::Label>(engine::Inactive::Included)
      ->SetText(m_playerManager->GetPlayerName(*m_simKnob, playerIndex, isLocal));
}

void CombatStateWindow::SetPlayerColor(std::int32_t playerIndex) {
  const bool isOwnSide = IsPlayerIndexLeftSide(playerIndex);
  const std::vector<Color>& colors = isOwnSide ? LocalColor : EnemyColor;
  // Halving the index gives the rank within a side: players 4 and 5 both have rank 2. Ranks beyond
  // the list share its last color.
  const auto colorIndex = static_cast<std::size_t>(playerIndex / 2);
  // This must come before `colors.size() - 1`, which would wrap around to a huge number for an
  // empty list.
  if (colors.empty()) return;
  const Color color = colors[std::min(colorIndex, colors.size() - 1)];

  constexpr float kGlow = 3;
  const std::size_t side = isOwnSide ? 0 : 1;
  const std::size_t hudPosition = GetHudPlayerPositionForSimPlayerIndex(playerIndex);
  if (auto* skill = PartAt(PlayerSkillPercents, hudPosition)) {
    // All four channels are tripled, so a red of 0.4 becomes 1.2.
    skill->SetColor({color.r * kGlow, color.g * kGlow, color.b * kGlow, color.a * kGlow});
  }
  if (auto* mark = PartAt(PlayerColorMarks, hudPosition)) mark->SetColor(color);
  if (hudPosition >= 2) return;  // the health bar of a side has the color of its first panel
  // UpdateHealth computes its flash from this stored color. If it read the color back from the
  // bar, the glow would build up from frame to frame.
  m_healths[side].color = color;
  if (auto* health = PartAt(PlayerHealthColors, side)) health->SetColor(color);
  const SceneObject* shelf = PartAt(PlayerShelfColorAnchors, side);
  if (auto* texture = shelf ? shelf->GetInChildren<toolkit::TextureWidget>(engine::Inactive::Included) : nullptr) {
    texture->SetColor(color);
  }
}

// ---- Computer control

void CombatStateWindow::SetPlayerType(std::int32_t playerIndex, std::int32_t type) {
  const std::size_t hudPosition = GetHudPlayerPositionForSimPlayerIndex(playerIndex);
  // Pending players count as computers here, because only PLAYER_TYPE_HUMAN is excluded.
  const bool isComputer = type != PlayerManager::PLAYER_TYPE_HUMAN;
  // Positions past the list of buttons only have an icon, which shows that a computer plays. The
  // others have the button, and its tweens show the state.
  if (hudPosition >= PlayerTypeButtons.size()) {
    if (SceneObject* icon = PartAt(PlayerTypeIconAnchors, hudPosition)) icon->SetActive(isComputer);
  } else if (showAIToggle()) {
    PlayerTypeButtons[hudPosition]->Owner().SetActive(true);
    ShowTypeToggle(isComputer);
  }
}

void CombatStateWindow::ShowTypeToggle(bool isComputer) {
  // A refresh that doesn't change the state stops here, so the tweens are not started again.
  if (!engine::SetIfChanged(m_playerTypeToggle, isComputer)) return;
  for (toolkit::Tween* tween : m_playerTypeTweens) {
    if (isComputer) {
      tween->PlayForward();
    } else {
      tween->PlayReverse();
    }
  }
}

// OnPlayerChangeType checks this again at each click, and hides the button instead of toggling
// once it is false.
bool CombatStateWindow::showAIToggle() const {
  using namespace SimBridge;
  const enSimContextTypes contextType = m_simKnob->simContextType;
  return contextType != SIMCTXT_Combat_Replay && contextType != SIMCTXT_Combat_SimObserver &&
         !m_simKnob->IsCampaignCombat();
}

void CombatStateWindow::OnPlayerChangeType() {
  if (showAIToggle()) {
    const std::int32_t type = m_playerManager->TogglePlayerType(*m_simKnob);
    // A negative type means that nothing was toggled, so there is no toast and the button is not
    // blocked.
    if (type < 0) return;
    ShowTypeToast(type);
    SetPlayerType(m_playerManager->LocalPlayerIndex(), type);
    StartRoutine(BlockTypeButton());
  } else {
    PlayerTypeButtons.front()->Owner().SetActive(false);
  }
  // The early return above can't skip this for an observer, because showAIToggle is false for
  // them.
  if (m_simKnob->simContextType == SimBridge::SIMCTXT_Combat_SimObserver) CombatDeployBar::CloseExisting(0);
}

// Keeps the button disabled for the configured time after a toggle, which limits how often a
// player can switch.
engine::Routine CombatStateWindow::BlockTypeButton() {
  PlayerTypeButtons.front()->SetEnabled(false);
  co_await engine::Seconds(BalanceDataFacade::Instance().Section(&BalanceData::client_config).CombatTypeToggleTimeout);
  PlayerTypeButtons.front()->SetEnabled(true);
}

// ---- Health

void CombatStateWindow::UpdateHealths() {
  // UpdateHealth indexes this array without a check of its own.
  if (!m_simKnob->userData.playerInfos) return;
  // Players 0 and 1 are on opposite sides, so these two calls cover both bars in team battles too.
  UpdateHealth(0);
  UpdateHealth(1);
}

// One part of the bar shows the commander's health, the rest the side towers that still stand. Despite its name, the
// setting `TowerVisualHealth` enlarges the commander's part.
void CombatStateWindow::UpdateHealth(std::int32_t playerIndex) {
  const std::size_t side = IsPlayerIndexLeftSide(playerIndex) ? 0 : 1;
  toolkit::Sprite* bar = PartAt(PlayerHealthColors, side);
  if (!bar) return;

  const auto& config = *config::CombatConfigManager::Instance()->Data;
  // With a base of 0.4 and a tower setting of 0.1, the commander's part is 0.6 of the bar and the
  // towers share 0.4.
  const float commanderFraction = engine::Clamp01(config.BaseVisualHealth + 2 * config.TowerVisualHealth);
  const WylCombatSim::PlayerInfo& player = m_simKnob->userData.playerInfos[playerIndex];
  // Each destroyed tower takes half of this part. The lower limit keeps it at 0 if more than two
  // are counted.
  const float standingTowerFraction = std::max(1 - 0.5f * static_cast<float>(player.DefensiveTowersDestroyed), 0.f);
  // With a commander's part of 0.6, half the commander's health and one tower lost, the bar shows
  // 0.6 * 0.5 + 0.4 * 0.5 = 0.5.
  const float health = commanderFraction * player.CommanderHealth + (1 - commanderFraction) * standingTowerFraction;

  Health& shownHealth = m_healths[side];
  constexpr float kMinStep = 0.001f;
  // Only a loss starts the flash, not a gain or a change within kMinStep. The comparison needs the
  // old target, so it comes before the assignment.
  if (health < shownHealth.target - kMinStep) shownHealth.flashSecondsLeft = config.HealthFlashTimeout;
  shownHealth.target = health;
  // The bar covers half of the remaining distance in each call: from 1 towards 0.6 it shows 0.8,
  // 0.7, 0.65 and so on, until it is within kMinStep.
  if (std::abs(health - bar->FillAmount()) > kMinStep) bar->SetFillAmount((health + bar->FillAmount()) / 2);
  if (shownHealth.flashSecondsLeft <= 0) return;
  // The limit of 0 makes the glow of the last frame exactly 1, which restores the plain color. The
  // glow is close to 2 when a flash starts.
  shownHealth.flashSecondsLeft = std::max(shownHealth.flashSecondsLeft - engine::time::FrameTime(), 0.f);
  const float glow = 1 + shownHealth.flashSecondsLeft / config.HealthFlashTimeout;
  bar->SetColor(
      {shownHealth.color.r * glow, shownHealth.color.g * glow, shownHealth.color.b * glow, shownHealth.color.a});
}

// ---- Skills

void CombatStateWindow::UpdateSkills() {
  if (!m_simKnob->userData.playerInfos) return;
  // The neutral player is left out, so seven players give six meters.
  const std::int32_t fighters = std::max(m_playerManager->GetNumPlayers(*m_simKnob) - 1, 2);
  for (std::int32_t player = 0; player < fighters; ++player) UpdateSkill(player);
}

void CombatStateWindow::UpdateSkill(std::int32_t playerIndex) {
  constexpr float kFillSeconds = 0.5f;
  toolkit::Sprite* meter = PartAt(PlayerSkillPercents, GetHudPlayerPositionForSimPlayerIndex(playerIndex));
  // A meter that was switched off below for lack of a skill is skipped from then on, until
  // something else activates it.
  if (!meter || !meter->Owner().IsActive()) return;
  const float skillFraction = m_simKnob->userData.playerInfos[playerIndex].SkillPercent;
  if (skillFraction < 0) return meter->Owner().SetActive(false);  // no skill

  Skill& skill = m_skillValues[playerIndex];
  // A new target restarts the animation from the fill that is shown now, so the meter doesn't jump
  // if the value changes halfway.
  if (skillFraction != skill.target) skill = {meter->FillAmount(), skillFraction, kFillSeconds};
  if (skill.secondsLeft <= 0) return;
  skill.secondsLeft -= engine::time::FrameTime();
  // With 0.1 of the 0.5 seconds left, progress is 0.8. The last step may take secondsLeft below 0,
  // and the clamp then ends the animation at 1, exactly on the target.
  const float progress = engine::Clamp01(1 - skill.secondsLeft / kFillSeconds);
  // BackOut runs a little past the target before it settles, so the fill may briefly exceed it.
  meter->SetFillAmount(engine::Ease(engine::Easing::BackOut, progress, skill.from, skill.target - skill.from, 1));
}
