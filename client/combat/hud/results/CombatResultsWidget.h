#pragma once

#include <cstdint>
#include <memory>
#include <optional>
#include <string>
#include <string_view>
#include <vector>

#include "client/combat/hud/CombatResultsWidgetInfo.h"
#include "client/combat/scene/field/CombatOutroConfig.h"
#include "client/rules/data/RedeemerObject.h"
#include "client/ui/items/CostItemFactory.h"
#include "client/ui/widgets/UITextureRef.h"
#include "engine/scene/Routine.h"
#include "toolkit/core/Widget.h"
#include "toolkit/text/Label.h"

class CombatLogData;
class CombatTransitionOverlay;
struct CombatOutcomeEvent;

// Shows the results of a battle in steps ("beats"): two commanders clash, each side's fallen towers are crossed out,
// the winner is shown, and the player's rewards drop in. A tap speeds up the steps; the next tap collects the rewards.
//
// CombatResultsWidget.cpp fills in the parts, CombatResultsWidgetRewards.cpp finds and shows the rewards,
// CombatResultsWidgetShow.cpp plays the steps, and CombatResultsWidgetPreview.cpp has made-up results for development.
class CombatResultsWidget : public engine::Component {
 public:
  template <class T>
  using Ref = engine::Ref<T>;
  using Widget = toolkit::Widget;
  using Label = toolkit::Label;
  using Picture = Hux::UITextureRef;
  using SceneObject = engine::SceneObject;
  using Vector3 = engine::Vector3;
  using Config = engine::Held<CombatOutroConfig>;
  using Rewards = std::vector<RedeemerObject>;

  void Initialize(std::shared_ptr<CombatResultsWidgetInfo> initInfo, const Config& config);
  void InitializeFake(std::string_view scenario);  // such as "initFake2to1"; an unknown name shows the first scenario
  void SetCombatTransitionOverlay(CombatTransitionOverlay* overlay);  // the window that contains this widget

  bool ReadyToClose() const { return IsDoneAnimating && !m_persistBG; }
  bool HurryClose();  // ignored before the commanders clash; returns whether the widget closes by itself
  void AutoClose();

  void SetRewards(Rewards rewards);
  void SetRewardsMulti(Rewards left, Rewards right);
  void InitCampaignRewardsView(int newScore, const Rewards& firstTimeRewards, const Rewards& masteryRewards);

  static void describe(auto& type);

 protected:
  void OnCreate() override;
  void OnUpdate() override;
  void OnDestroy() override;
  void OnQuit() override { isQuitting = true; }

 private:
  // The widgets that show one side's player.
  struct PlayerParts {
    Picture &icon, &rarity;
    Label &name, &clanName, &commanderName, &commanderLevel;
    Picture& clanIcon;  // contains the alliance's badge
    SceneObject& noClanIcon;
  };
  struct PlayerInfo {
    const std::string &iconPath, &name, &clanName, &commanderName;
    ItemRarity rarity;
    std::int32_t commanderLevel, clanBadge;
  };
  struct Tower {
    bool isDead;
    Widget& cross;
    SceneObject& picture;
    float shockwaveScale;
  };
  // A row of reward cards, with its label, glow and container.
  struct RewardRow {
    const std::optional<Rewards>& rewards;
    Widget &label, &glow, &container;
    std::vector<Ref<CostButton>>& cards;
    Ref<CostItemOverflow>& overflow;
    int max;
    float startScale, endScale;
  };

  // ---- Content
  void HideAll();
  void ShowPlayer(const PlayerParts& parts, const PlayerInfo& player);
  void ShowLocalPlayer();
  void ShowOpponent();
  void ShowTowers();
  void ShowTopLabel();
  void ShowColors();
  static void SetupTower(Picture& texture, const std::string& faction, bool active);
  void SwapSideTowers();
  static void SetupPlayerIcon(Picture& texture, const std::string& path);
  bool IsCampaign() const { return m_initInfo->combatType == CombatType::Campaign; }
  bool IsLostCampaign() const { return IsCampaign() && m_numStars == 0; }
  bool IsPreview() const { return m_initInfo->battleKnobId == "fake"; }

  // ---- Rewards
  void FindRewards();
  void SetRewardsFromCombatOutcome(const CombatOutcomeEvent& outcome);
  void SetRewardsFromCombatOutcome(const CombatLogData& log);
  void SetRewardsFromCampaignOutcome();
  void OnCombatOutcome(const CombatOutcomeEvent& outcome);
  void InitRewards(const RewardRow& row);
  float AnimateReward(const RewardRow& row, int ndx);
  float AnimateCollectRewards();
  RewardRow SingleRow();
  RewardRow LeftRow();
  RewardRow RightRow();

  // ---- After a lost battle of the campaign
  void InitUpgradeCTAButtons();
  void OpenCommanderDeck();
  void OpenCommanderUpgrade();
  void WaitForWindows();
  void OnStackChanged(const Hux::WindowLayer* layer);

  // ---- Steps ("beats")
  float CheckHurry(float dur) const { return m_hurry ? 0 : dur; }
  bool BeatComplete() const { return m_beatDur <= 0 || m_hurry; }
  engine::Wait Beat(float seconds);
  engine::Wait Tap();
  engine::Routine AnimCor();
  void ShowNames();
  void ShowVersus();
  void ShowTowerGroups();
  void SlideIn(Widget& group, float distance);
  engine::Routine CrossOffLeft();
  engine::Routine CrossOffRight();
  void TickUp(const Tower& tower);
  void ShowWinner();
  bool ShowHealthBack();
  engine::Routine AnimRewardsCor();
  engine::Routine AnimMultiRewardsCor();
  engine::Routine ShowRow(RewardRow row, float secondsAfterGlow);
  engine::Routine AnimateExitNoRewards();
  engine::Routine WaitForCollect(std::string_view prompt);
  void FadeOutEverythingButRewards(float fadeOutDur);
  void DispatchOnCollect();
  bool OpenRewardChoice();
  void OnAvEBuffSelected(int rewardIndex);
  void OnAvEBuffModalClosed();

  void AnimateNextStar(SceneObject& sourceTower);
  engine::Routine AnimateNextStarCor(Ref<SceneObject> star, Ref<SceneObject> sourceTower);
  void StarUp(SceneObject& star, const SceneObject& sourceTower, float startScale, float endScale);
  void ShockwaveVfx(const Vector3& worldPos, float scale, float delay, bool disableAudio);
  void WinnerVfx(const Vector3& worldPos, float scale, float delay);

  // ---- Set by the template
  Ref<Widget> CollectionTarget;  // target of flying rewards
  Ref<Widget> Background;        // the backdrop
  Ref<Widget> VfxStencil;        // bounds of the effects
  Ref<Widget> TopGroup, TieGroup, StarsContainer, Star1Active, Star2Active, Star3Active;
  Ref<Label> TopLabel, TipLabel, TieLabel, TieLabelShadow;
  Ref<Widget> RightPlayerInfoGroup;
  Ref<Picture> RightPlayerIcon, RightPlayerRarity, RightPlayerClanIcon;
  Ref<Label> RightPlayerName, RightPlayerClanName, RightCommanderName, RightCommanderLevel;
  Ref<SceneObject> RightNoClanIcon;
  Ref<Picture> LeftPlayerIcon, LeftPlayerRarity, LeftPlayerClanIcon;
  Ref<Label> LeftPlayerName, LeftPlayerClanName, LeftCommanderName, LeftCommanderLevel;
  Ref<SceneObject> LeftNoClanIcon;
  Ref<Label> RewardsLabel, RewardsLabelLeft, RewardsLabelRight;
  Ref<Widget> RewardsGlow, RewardsGlowLeft, RewardsGlowRight;
  Ref<Widget> RewardsContainer, RewardsContainerLeft, RewardsContainerRight;
  Ref<SceneObject> RewardsOverflowPrefab;  // shows the number of hidden rewards
  Ref<Widget> VsWidget, VsSprite, SmashGlow, PlayerLeft, PlayerRight;
  Ref<Widget> LeftScoreWidget, RightScoreWidget;
  Ref<Label> LeftScoreResult, LeftScoreResultShadow, RightScoreResult, RightScoreResultShadow;
  Ref<Widget> LeftTowerGroup, RightTowerGroup;
  Ref<Picture> LeftTowerTop, LeftTowerMid, LeftTowerBot, RightTowerTop, RightTowerMid, RightTowerBot;
  Ref<Widget> LeftCrossOutTop, LeftCrossOutMid, LeftCrossOutBot, RightCrossOutTop, RightCrossOutMid, RightCrossOutBot;
  Ref<Label> LabelTapToSkip, LabelTapToCollect;
  Ref<Widget> UpgradeCTAGroup, UpgradeUnitsCTAContainer, UpgradeCommandersCTAContainer;

  std::shared_ptr<CombatResultsWidgetInfo> m_initInfo = std::make_shared<CombatResultsWidgetInfo>();
  Config m_config;
  Ref<CombatTransitionOverlay> combatTransitionOverlay;
  bool IsDoneAnimating = false;
  bool m_canHurry = false, m_hurry = false;  // m_hurry: the remaining steps take no time
  bool m_autoClose = false;                  // closes without a tap
  bool m_persistBG = false;                  // keeps the background while the player chooses a reward
  bool m_dispatchedOnCollect = false;
  bool isQuitting = false;
  float m_beatDur = 0;          // seconds left of the current step
  int m_uiSequenceBlocker = 0;  // ID of the pause that holds back celebrations and offers

  bool m_pendingResults = false;  // whether the rewards are still unknown
  float m_rewardsTimeout = 0;     // game time at which to stop waiting for the rewards
  bool m_rewardsReady = false;
  bool m_hideRewardsLabel = false;
  std::optional<Rewards> m_rewardList, m_rewardListLeft, m_rewardListRight;
  std::vector<Ref<CostButton>> m_rewardCards, m_rewardCardsLeft, m_rewardCardsRight;
  Ref<CostItemOverflow> m_moreRewardsCard, m_moreRewardsCardLeft, m_moreRewardsCardRight;
  std::string m_healthBackId;  // ID of the reason why the commander regains health; empty: none
  float m_healthBackHealth = 0, m_commanderHealth = 0;

  int m_numStars = 0;     // campaign stars after this battle
  int m_currentStar = 0;  // index of the next star to fly
};
