#include "client/combat/hud/results/CombatResultsWidget.h"

#include "client/army/units/LocalUnitUtils.h"
#include "client/combat/session/CombatManager.h"
#include "client/core/text/Localizer.h"
#include "client/fx/AudioManager.h"
#include "client/progression/tutorial/rules/NUEUtils.h"
#include "client/progression/tutorial/store/NUEDataManager.h"
#include "client/rules/army/MatchRules.h"
#include "client/rules/data/EntityRows.h"
#include "client/rules/data/Rules.h"
#include "client/rules/data/RulesFacade.h"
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
  constexpr float kTimeout = 900;  // seconds
  if (auto* surfaces = UISurfaceQueueManager::Instance()) m_uiSequenceBlocker = surfaces->PauseQueue(kTimeout);
}

void CombatResultsWidget::OnUpdate() {
  if (m_beatDur > 0) m_beatDur -= engine::time::FrameTime();
}

void CombatResultsWidget::OnDestroy() {
  if (isQuitting) return;
  if (auto* battles = Hub::Find<CombatManager>()) {
    battles->OnCombatOutcome -= {this, &CombatResultsWidget::OnCombatOutcome};
  }
  if (auto* windows = Hux::WindowManager::Instance()) {
    windows->StackChangeNotification -= {this, &CombatResultsWidget::OnStackChanged};
  }
  if (auto* surfaces = UISurfaceQueueManager::Instance()) surfaces->Finish(m_uiSequenceBlocker);
  DispatchOnCollect();
}

bool CombatResultsWidget::HurryClose() {
  if (!m_canHurry) return false;
  m_hurry = true;
  return m_autoClose;
}

void CombatResultsWidget::AutoClose() { m_hurry = m_autoClose = true; }

// ---- Content

void CombatResultsWidget::Initialize(std::shared_ptr<CombatResultsWidgetInfo> initInfo, const Config& config) {
  m_initInfo = std::move(initInfo);
  m_config = config;
  m_autoClose = config->AutoClose || m_initInfo->wantsAutoClose;
  HideAll();
  RightPlayerInfoGroup->SetRendering(!m_initInfo->hideRightFactionAndPlayerName);
  TipLabel->SetText("");
  m_pendingResults = true;
  FindRewards();
  ShowTowers();
  if (!IsCampaign()) ShowTopLabel();
  ShowLocalPlayer();
  ShowOpponent();
  ShowColors();
  const auto outcome = m_initInfo->victoryState;
  WylGameplay::AudioManager::Play(outcome == SimBridge::kVS_PlayerWon     ? "mx_combat_win_stinger"
                                  : outcome == SimBridge::kVS_PlayersTied ? "mx_combat_tie_stinger"
                                                                          : "mx_combat_lose_stinger");
  StartRoutine(AnimCor());
}

void CombatResultsWidget::HideAll() {
  const std::initializer_list<Ref<Widget>> parts{
      Background,       TopGroup,         RewardsLabel,     RewardsLabelLeft,  RewardsLabelRight,
      RewardsGlow,      RewardsGlowLeft,  RewardsGlowRight, VsWidget,          SmashGlow,
      PlayerLeft,       PlayerRight,      LeftScoreWidget,  RightScoreWidget,  LeftTowerGroup,
      LeftCrossOutTop,  LeftCrossOutMid,  LeftCrossOutBot,  RightTowerGroup,   RightCrossOutTop,
      RightCrossOutMid, RightCrossOutBot, LabelTapToSkip,   LabelTapToCollect, UpgradeCTAGroup};
  for (const auto& part : parts) part->SetAlpha(0);
}

// Returns the path of a tower's picture, in the color that its side has on the battlefield.
static std::string TowerPath(const std::string& faction, std::string_view kind, bool isOwn) {
  return "Bundles/UITextures/Combat/" + engine::ToUpper(faction) + std::string(kind) + (isOwn ? "_Own" : "_Enemy");
}

void CombatResultsWidget::ShowTowers() {
  const CombatResultsWidgetInfo& info = *m_initInfo;
  for (const auto& turret : {LeftTowerTop, LeftTowerBot}) {
    turret->SetBaseTexturePath(TowerPath(info.leftFaction, "_Turret", true));
  }
  LeftTowerMid->SetBaseTexturePath(TowerPath(info.leftFaction, "_Tower", true));
  for (const auto& turret : {RightTowerTop, RightTowerBot}) {
    turret->SetBaseTexturePath(TowerPath(info.rightFaction, "_Turret", false));
  }
  RightTowerTop->Owner().SetActive(info.rightTopActive);
  RightTowerBot->Owner().SetActive(info.rightBotActive);
  RightTowerMid->SetBaseTexturePath(TowerPath(info.rightFaction, "_Tower", false));
}

// Shows how the battle was decided, from the player's point of view. Draws and ordinary results show the label that
// came with the results.
void CombatResultsWidget::ShowTopLabel() {
  const CombatResultsWidgetInfo& info = *m_initInfo;
  const bool isTie = info.victoryState == SimBridge::kVS_PlayersTied;
  const bool isWon = info.victoryState == SimBridge::kVS_PlayerWon;
  const bool wasTie = info.victoryStateOriginal == SimBridge::kVS_PlayersTied;
  TopLabel->SetText(wasTie && !isTie                ? "ID_RALLY_TIE_RESULT"
                    : info.isSuddenDeath && !isTie  ? "ID_SUDDEN_DEATH"
                    : info.isTotalVictory && !isTie ? (isWon ? "ID_TOTAL_VICTORY" : "ID_TOTAL_DEFEAT")
                                                    : std::string_view(info.topLabel));
}

// ---- Players

static bool IsOffTutorialIsland() { return !NUEDataManager::Tutorial() || NUEUtils::IsNUEIslandComplete(); }

// Returns a tip that names the unit that beat the player, and which of the player's own troops is best against it.
// Empty if either is unknown.
static std::string AdviceAgainst(const std::string& enemy) {
  if (enemy.empty()) return {};
  const Rules& rules = *RulesFacade::Instance().rules;
  const EntityConfig* beatenBy = rules.EntityConfigs.Find(enemy);
  std::vector<std::string> own;
  for (const UnitSlotInfo& unit : LocalUnitUtils::GetValidUnits()) {
    if (unit.state == UnitSlotInfo::State::Enabled) own.push_back(unit.unitId);
  }
  const EntityConfig* remedy = beatenBy ? MatchRules::BestAgainst(*beatenBy, own) : nullptr;
  if (!remedy) return {};
  return Hux::Localizer::Substitute("ID_DEFEAT_TIP_MATCH")
      .Param("enemy", beatenBy->FlavorName())
      .Param("troop", remedy->FlavorName())
      .Build();
}

std::string CombatResultsWidget::s_lastAdvice;

// Returns what would help the player most after a defeat. Empty after any other result, for spectators and in the
// campaign.
std::string CombatResultsWidget::Advice() const {
  using namespace SimBridge;
  constexpr float kIsWounded = 0.5f;
  const CombatResultsWidgetInfo& info = *m_initInfo;
  const bool isLost = info.victoryState != kVS_PlayerWon && info.victoryState != kVS_PlayersTied;
  if (!isLost || IsWatching() || IsCampaign()) return {};
  const bool costsHealth =
      info.combatType == CombatType::World && info.simContextType != SIMCTXT_Combat_Fray && IsOffTutorialIsland();
  using Hux::Localizer;
  if (costsHealth && m_healthBackHealth < kIsWounded) return Localizer::GetString("ID_DEFEAT_TIP_HEAL");
  if (std::string advice = AdviceAgainst(info.beatenBy); !advice.empty()) return advice;
  return Localizer::GetString(LocalUnitUtils::CanUpgradeAnyUnit() ? "ID_DEFEAT_TIP_TRAIN" : "ID_DEFEAT_TIP_CARDS");
}

void CombatResultsWidget::ShowLocalPlayer() {
  const CombatResultsWidgetInfo& info = *m_initInfo;
  ShowPlayer({*LeftPlayerIcon, *LeftPlayerRarity, *LeftPlayerName, *LeftPlayerClanName, *LeftCommanderName,
              *LeftCommanderLevel, *LeftPlayerClanIcon, *LeftNoClanIcon},
             {info.leftPlayerIconPath, info.leftPlayerName, info.leftPlayerClanName, info.leftCommanderName,
              info.leftPlayerCommanderRarity, info.leftCommanderLevel, info.leftPlayerClanBadge});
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
  const bool isPlayer = !IsCampaign() && info.combatType != CombatType::AvE && IsOffTutorialIsland();
  if (!isPlayer) RightPlayerInfoGroup->Owner().SetActive(false);
}

void CombatResultsWidget::ShowPlayer(const PlayerParts& parts, const PlayerInfo& player) {
  SetupPlayerIcon(parts.icon, player.iconPath);
  const char* ring = StyleGuide::GetRarityRingSprite(player.rarity);
  parts.rarity.SetBaseTexturePath(ring ? "Bundles/UITextures/Common/" + std::string(ring) : std::string());
  parts.name.SetText(player.name);
  parts.commanderName.SetText(player.commanderName);
  parts.commanderLevel.SetText(std::to_string(player.commanderLevel));

  const bool isInAlliance = !player.clanName.empty();
  parts.clanIcon.Owner().SetActive(isInAlliance);
  if (isInAlliance) AllianceBadge::Create(parts.clanIcon, player.clanBadge);
  parts.noClanIcon.SetActive(!isInAlliance);
  parts.clanName.SetText(isInAlliance ? player.clanName : "ID_NO_ALLIANCE");
  if (!isInAlliance && !IsOffTutorialIsland()) parts.clanName.SetEnabled(false);
}

// Hides the picture until it has loaded.
void CombatResultsWidget::SetupPlayerIcon(Picture& texture, const std::string& path) {
  texture.onLoaded += [shown = Ref<Picture>(&texture)] {
    if (shown) shown->SetColor(Color(1));
  };
  texture.SetColor(Color(0));
  texture.SetBaseTexturePath(path);
}

void CombatResultsWidget::ShowColors() {
  const auto paint = [](Label& label, const Color& top, const Color& base) {
    label.SetGradient(true);
    label.SetGradientTop(top);
    label.SetGradientBottom(base);
  };
  paint(*LeftScoreResult, m_config->LeftColorTop, m_config->LeftColorBase);
  paint(*RightScoreResult, m_config->RightColorTop, m_config->RightColorBase);
  paint(*TieLabel, m_config->NeutralColorTop, m_config->NeutralColorBase);
  const auto outcome = m_initInfo->victoryState;
  const Color& versus = outcome == SimBridge::kVS_PlayerWon     ? m_config->LeftColorBase
                        : outcome == SimBridge::kVS_PlayersTied ? m_config->NeutralColorBase
                                                                : m_config->RightColorBase;
  VsSprite->SetColor(versus);
}
