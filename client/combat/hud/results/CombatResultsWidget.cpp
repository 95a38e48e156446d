/*
 * Fills the results screen with the two players, their towers, the headline and the colors, then
 * starts the routine that plays the steps. Initialize stores the battle's info and the config
 * first, since the other methods read both, makes the animated parts transparent and starts
 * AnimCor last, when the content is in place. Timing runs through m_beatDur, which OnUpdate counts
 * down, and m_hurry, which cuts the steps short. From OnCreate to OnDestroy, the widget holds a
 * pause on the UI surface queue.
 */
#include "client/combat/hud/results/CombatResultsWidget.h"

#include "client/combat/session/CombatManager.h"
#include "client/fx/AudioManager.h"
#include "client/progression/tutorial/rules/NUEUtils.h"
#include "client/progression/tutorial/store/NUEDataManager.h"
#include "client/sdk/hub/Hub.h"
#include "client/social/AllianceBadge.h"
#include "client/ui/kit/StyleGuide.h"
#include "client/ui/UISurfaceQueueManager.h"
#include "client/ui/window/WindowManager.h"
#include "engine/core/Text.h"
#include "engine/core/Time.h"

using engine::Color;
using Hux::Zentro::Hub;

void CombatResultsWidget::describe(auto& type) {
  using Self = CombatResultsWidget;
  Fields<&Self::CollectionTarget, &Self::Background, &Self::VfxStencil, &Self::TopGroup, &Self::TieGroup,
         &Self::StarsContainer, &Self::Star1Active, &Self::Star2Active, &Self::Star3Active, &Self::TopLabel,
         &Self::TipLabel, &Self::TieLabel, &Self::TieLabelShadow, &Self::RightPlayerInfoGroup, &Self::RightPlayerIcon,
         &Self::RightPlayerRarity, &Self::RightPlayerClanIcon, &Self::RightPlayerName, &Self::RightPlayerClanName,
         &Self::RightCommanderName, &Self::RightCommanderLevel, &Self::RightNoClanIcon, &Self::LeftPlayerIcon,
         &Self::LeftPlayerRarity, &Self::LeftPlayerClanIcon, &Self::LeftPlayerName, &Self::LeftPlayerClanName,
         &Self::LeftCommanderName, &Self::LeftCommanderLevel, &Self::LeftNoClanIcon, &Self::RewardsLabel,
         &Self::RewardsLabelLeft, &Self::RewardsLabelRight, &Self::RewardsGlow, &Self::RewardsGlowLeft,
         &Self::RewardsGlowRight, &Self::RewardsContainer, &Self::RewardsContainerLeft, &Self::RewardsContainerRight,
         &Self::RewardsOverflowPrefab, &Self::VsWidget, &Self::VsSprite, &Self::SmashGlow, &Self::PlayerLeft,
         &Self::PlayerRight, &Self::LeftScoreWidget, &Self::RightScoreWidget, &Self::LeftScoreResult,
         &Self::LeftScoreResultShadow, &Self::RightScoreResult, &Self::RightScoreResultShadow, &Self::LeftTowerGroup,
         &Self::RightTowerGroup, &Self::LeftTowerTop, &Self::LeftTowerMid, &Self::LeftTowerBot, &Self::RightTowerTop,
         &Self::RightTowerMid, &Self::RightTowerBot, &Self::LeftCrossOutTop, &Self::LeftCrossOutMid,
         &Self::LeftCrossOutBot, &Self::RightCrossOutTop, &Self::RightCrossOutMid, &Self::RightCrossOutBot,
         &Self::LabelTapToSkip, &Self::LabelTapToCollect, &Self::UpgradeCTAGroup, &Self::UpgradeUnitsCTAContainer,
         &Self::UpgradeCommandersCTAContainer>(type);
}

REGISTER_CLASS(CombatResultsWidget, engine::Component);

// ---- Lifecycle

void CombatResultsWidget::OnCreate() {
  // The pause is requested with a limit of 900 seconds, which is 15 minutes; OnDestroy normally
  // ends it earlier.
  constexpr float kRewardsTimeoutSeconds = 900;
  if (auto* surfaces = UISurfaceQueueManager::Instance())
    m_uiSequenceBlocker = surfaces->PauseQueue(kRewardsTimeoutSeconds);
}

void CombatResultsWidget::OnUpdate() {
  // May end slightly below zero: 0.01 seconds left minus a frame of 0.03 gives -0.02. BeatComplete
  // therefore tests for <= 0, not for equality.
  if (m_beatDur > 0) m_beatDur -= engine::time::FrameTime();
}

void CombatResultsWidget::OnDestroy() {
  // When the application quits, the shared managers are left alone and no collection is
  // dispatched.
  if (isQuitting) return;
  if (auto* battles = Hub::Find<CombatManager>()) {
    battles->OnCombatOutcome -= {this, &CombatResultsWidget::OnCombatOutcome};
  }
  if (auto* windows = Hux::WindowManager::Instance()) {
    windows->StackChangeNotification -= {this, &CombatResultsWidget::OnStackChanged};
  }
  if (auto* surfaces = UISurfaceQueueManager::Instance()) surfaces->Finish(m_uiSequenceBlocker);
  // Also reached when the widget goes away without a tap to collect.
  DispatchOnCollect();
}

bool CombatResultsWidget::HurryClose() {
  // False here means that the tap was ignored, even if m_autoClose is set. Once hurrying is
  // allowed, false means that the widget still waits for the player.
  if (!m_canHurry) return false;
  m_hurry = true;
  return m_autoClose;
}

// Unlike HurryClose, this does not check m_canHurry, so it takes effect even before the commanders
// clash.
void CombatResultsWidget::AutoClose() { m_hurry = m_autoClose = true; }

// ---- Content

void CombatResultsWidget::Initialize(std::shared_ptr<CombatResultsWidgetInfo> initInfo, const Config& config) {
  m_initInfo = std::move(initInfo);
  m_config = config;
  // Either the config or the battle's info can ask for automatic closing. This assignment also
  // replaces what an earlier AutoClose call stored in m_autoClose, but leaves m_hurry as it was.
  m_autoClose = config->AutoClose || m_initInfo->wantsAutoClose;
  HideAll();
  RightPlayerInfoGroup->SetRendering(!m_initInfo->hideRightFactionAndPlayerName);
  TipLabel->SetText("");
  // Must come before FindRewards. Set afterwards, it would mark the rewards as unknown again even
  // if they had just been found.
  m_pendingResults = true;
  FindRewards();
  ShowTowers();
  if (!IsCampaign()) ShowTopLabel();
  ShowLocalPlayer();
  ShowOpponent();
  ShowColors();
  const auto outcome = m_initInfo->victoryState;
  // Losing is the default: any outcome other than a win or a tie plays this stinger.
  const char* music = "mx_combat_lose_stinger";
  if (outcome == SimBridge::kVS_PlayerWon) music = "mx_combat_win_stinger";
  if (outcome == SimBridge::kVS_PlayersTied) music = "mx_combat_tie_stinger";
  WylGameplay::AudioManager::Play(music);
  StartRoutine(AnimCor());
}

// Uses alpha instead of deactivating the objects, so they stay active and the steps only need to
// raise their alpha.
void CombatResultsWidget::HideAll() {
  const std::initializer_list<Ref<Widget>> parts{
      Background,       TopGroup,         RewardsLabel,     RewardsLabelLeft,  RewardsLabelRight,
      RewardsGlow,      RewardsGlowLeft,  RewardsGlowRight, VsWidget,          SmashGlow,
      PlayerLeft,       PlayerRight,      LeftScoreWidget,  RightScoreWidget,  LeftTowerGroup,
      LeftCrossOutTop,  LeftCrossOutMid,  LeftCrossOutBot,  RightTowerGroup,   RightCrossOutTop,
      RightCrossOutMid, RightCrossOutBot, LabelTapToSkip,   LabelTapToCollect, UpgradeCTAGroup};
  for (const auto& part : parts) part->SetAlpha(0);
}

// Only the faction is put in upper case. For example, "kovant" with "_Turret" gives
// "Bundles/UITextures/Combat/KOVANT_Turret".
static std::string TowerPath(const std::string& faction, std::string_view kind) {
  return "Bundles/UITextures/Combat/" + engine::ToUpper(faction) + std::string(kind);
}

void CombatResultsWidget::ShowTowers() {
  const CombatResultsWidgetInfo& info = *m_initInfo;
  // The left side gets both turret pictures unconditionally; on the right, each turret depends on
  // its own active flag. The middle towers are set on both sides.
  for (const auto& turret : {LeftTowerTop, LeftTowerBot}) {
    turret->SetBaseTexturePath(TowerPath(info.leftFaction, "_Turret"));
  }
  LeftTowerMid->SetBaseTexturePath(TowerPath(info.leftFaction, "_Tower"));
  RightTowerMid->SetBaseTexturePath(TowerPath(info.rightFaction, "_Tower"));
  SetupTower(*RightTowerTop, info.rightFaction, info.rightTopActive);
  SetupTower(*RightTowerBot, info.rightFaction, info.rightBotActive);
  if (info.isRotatedView) SwapSideTowers();
}

// Keeps the towers that the player saw at the top of the field on the left.
void CombatResultsWidget::SwapSideTowers() {
  // Each cross-out moves with its turret, or it would mark the wrong one. Negating x turns -120
  // into 120, which swaps top and bottom turrets if they lie symmetrically around their parent's
  // origin. The middle towers keep their place, and a second call would undo the swap.
  for (SceneObject* part :
       {&LeftTowerTop->Owner(), &LeftTowerBot->Owner(), &LeftCrossOutTop->Owner(), &LeftCrossOutBot->Owner(),
        &RightTowerTop->Owner(), &RightTowerBot->Owner(), &RightCrossOutTop->Owner(), &RightCrossOutBot->Owner()}) {
    const engine::Vector3 position = part->LocalPosition();
    part->SetLocalPosition({-position.x, position.y, position.z});
  }
}

void CombatResultsWidget::SetupTower(Picture& texture, const std::string& faction, bool active) {
  if (active) {
    texture.SetBaseTexturePath(TowerPath(faction, "_Turret"));
  } else {
    texture.Owner().SetActive(false);
  }
}

// Shows how the battle was decided; by default, the `topLabel` of the results.
void CombatResultsWidget::ShowTopLabel() {
  const CombatResultsWidgetInfo& info = *m_initInfo;
  const bool isTie = info.victoryState == SimBridge::kVS_PlayersTied;
  const bool wasTie = info.victoryStateOriginal == SimBridge::kVS_PlayersTied;
  std::string_view text = info.topLabel;
  // The order sets the priority. A battle that was tied originally but has a winner now shows the
  // tie result, even if it also went to sudden death; sudden death in turn comes before total
  // victory.
  if (wasTie && !isTie) {
    text = "ID_RALLY_TIE_RESULT";
  } else if (info.isSuddenDeath) {
    text = "ID_SUDDEN_DEATH";
  } else if (info.isTotalVictory) {
    text = "ID_TOTAL_VICTORY";
  }
  TopLabel->SetText(text);
}

// ---- Players

static bool IsOffTutorialIsland() { return !NUEDataManager::Tutorial() || NUEUtils::IsNUEIslandComplete(); }

void CombatResultsWidget::ShowLocalPlayer() {
  const CombatResultsWidgetInfo& info = *m_initInfo;
  // Both structs are filled by position, so the arguments must follow the order of their
  // declarations; swapped strings would still compile. They hold references, so nothing is copied.
  ShowPlayer({*LeftPlayerIcon, *LeftPlayerRarity, *LeftPlayerName, *LeftPlayerClanName, *LeftCommanderName,
              *LeftCommanderLevel, *LeftPlayerClanIcon, *LeftNoClanIcon},
             {info.leftPlayerIconPath, info.leftPlayerName, info.leftPlayerClanName, info.leftCommanderName,
              info.leftPlayerCommanderRarity, info.leftCommanderLevel, info.leftPlayerClanBadge});
  // Must follow ShowPlayer, which itself switches the clan icons on or off. In the campaign, the
  // commander's name and level remain visible.
  if (!IsCampaign()) return;
  for (SceneObject* part :
       {&LeftPlayerClanName->Owner(), LeftNoClanIcon.Get(), &LeftPlayerClanIcon->Owner(), &LeftPlayerName->Owner()}) {
    part->SetActive(false);
  }
}

void CombatResultsWidget::ShowOpponent() {
  const CombatResultsWidgetInfo& info = *m_initInfo;
  ShowPlayer({*RightPlayerIcon, *RightPlayerRarity, *RightPlayerName, *RightPlayerClanName, *RightCommanderName,
              *RightCommanderLevel, *RightPlayerClanIcon, *RightNoClanIcon},
             {info.rightPlayerIconPath, info.rightPlayerName, info.rightPlayerClanName, info.rightCommanderName,
              info.rightPlayerCommanderRarity, info.rightCommanderLevel, info.rightPlayerClanBadge});
  // The info group is shown for human opponents only: not in the campaign, not in AvE and not
  // before the tutorial island is complete. Without a tutorial, the island counts as complete.
  const bool isPlayer = !IsCampaign() && info.combatType != CombatType::AvE && IsOffTutorialIsland();
  if (!isPlayer) RightPlayerInfoGroup->Owner().SetActive(false);
}

void CombatResultsWidget::ShowPlayer(const PlayerParts& parts, const PlayerInfo& player) {
  SetupPlayerIcon(parts.icon, player.iconPath);
  const char* ring = StyleGuide::GetRarityRingSprite(player.rarity);
  // A rarity without a ring sprite gives null, which becomes an empty path; building a string from
  // null would be undefined.
  parts.rarity.SetBaseTexturePath(ring ? "Bundles/UITextures/Common/" + std::string(ring) : std::string());
  parts.name.SetText(player.name);
  parts.commanderName.SetText(player.commanderName);
  parts.commanderLevel.SetText(std::to_string(player.commanderLevel));

  // An empty clan name stands for no alliance. The badge is created only for members, and exactly
  // one of the two icons is active.
  const bool isInAlliance = !player.clanName.empty();
  parts.clanIcon.Owner().SetActive(isInAlliance);
  if (isInAlliance) AllianceBadge::Create(parts.clanIcon, player.clanBadge);
  parts.noClanIcon.SetActive(!isInAlliance);
  parts.clanName.SetText(isInAlliance ? player.clanName : "ID_NO_ALLIANCE");
  if (!isInAlliance && !IsOffTutorialIsland()) parts.clanName.SetEnabled(false);
}

// Hides the picture until it has loaded.
void CombatResultsWidget::SetupPlayerIcon(Picture& texture, const std::string& path) {
  // Subscribes before the path is set, so that a picture that loads at once is not missed. The
  // handler holds a Ref and tests it, because the widget may be gone when loading ends.
  texture.onLoaded += [shown = Ref<Picture>(&texture)] {
    if (shown) shown->SetColor(Color(1));
  };
  texture.SetColor(Color(0));
  texture.SetBaseTexturePath(path);
}

void CombatResultsWidget::ShowColors() {
  const auto setGradient = [](Label& label, const Color& top, const Color& base) {
    label.SetGradient(true);
    label.SetGradientTop(top);
    label.SetGradientBottom(base);
  };
  setGradient(*LeftScoreResult, m_config->LeftColorTop, m_config->LeftColorBase);
  setGradient(*RightScoreResult, m_config->RightColorTop, m_config->RightColorBase);
  setGradient(*TieLabel, m_config->NeutralColorTop, m_config->NeutralColorBase);
  const auto outcome = m_initInfo->victoryState;
  // The right side's color is the default, so it also covers every outcome that is neither a win
  // nor a tie.
  Color versusColor = m_config->RightColorBase;
  if (outcome == SimBridge::kVS_PlayerWon) versusColor = m_config->LeftColorBase;
  if (outcome == SimBridge::kVS_PlayersTied) versusColor = m_config->NeutralColorBase;
  VsSprite->SetColor(versusColor);
}
