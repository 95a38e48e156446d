#pragma once

#include <array>
#include <cstddef>
#include <cstdint>
#include <deque>
#include <memory>
#include <string>
#include <utility>
#include <vector>

#include "client/combat/hud/CombatActions.h"
#include "client/combat/hud/CombatWindow.h"
#include "client/combat/hud/PlayerJoinedContainer.h"
#include "client/combat/hud/PlayerStarsController.h"
#include "client/combat/hud/TimedDeploy.h"
#include "toolkit/controls/Button.h"
#include "toolkit/layout/Grid.h"
#include "toolkit/motion/Tweens.h"
#include "toolkit/sprites/Sprite.h"
#include "toolkit/text/Label.h"

class Entity;
namespace WylGameplay {
class PlayerManager;
}

// The HUD of a battle: players, clock, score and announcements. When the battle is over, it fades out, shows the
// results, and notifies the battle's lifecycle once the player has seen them.
//
// Players are arranged by HUD position. The local player is at 0. Their side has the even positions, on the left.
class CombatStateWindow : public CombatWindow {
 public:
  using Color = engine::Color;
  template <class T>
  using List = std::vector<engine::Ref<T>>;
  using SceneObject = engine::SceneObject;

  static void Create(std::shared_ptr<Knob> simKnob) { Open("CombatStateWindow", std::move(simKnob)); }
  static CombatStateWindow* Instance();  // the latest battle's window, or null

  static void UpdatePlayer(std::int32_t playerIndex);  // refreshes the player's panel in the next frame
  // Shows that a player has handed control to the computer or, if `joined` is true, has taken it back.
  static void CreatePlayerJoinedNotification(std::int32_t playerIndex, const std::string& name, bool joined);
  // Fades out and shows the results, which `initInfo` contains as a std::shared_ptr<CombatResultsWidgetInfo>. Does
  // nothing if `simKnob` belongs to another battle.
  void CombatEnded(const Knob& simKnob, const Hux::WindowInitInfoPtr& initInfo);

  void SetupWindow() override;
  void GameFlow_Event(WylCommon::enGameFlowEvent flowEvent) override;

  void StartTowerFallFeedback(const Entity& owner);  // shows the star for a destroyed tower
  void StartRewardDoobers(const Entity& owner);      // shows the rewards for a destroyed tower
  bool ShouldShowTowerFeedback() const;
  static float GetTowerFallFeedbackDuration();  // in seconds

  // Adds a star to the player's score after a star's usual flight time plus `delay` seconds.
  void ClientScoreIncrease(std::int32_t playerIndex, float delay);
  void ScoreBurstLeft() { ScoreBurst(0); }  // plays the effect of a star that lands on the score
  void ScoreBurstRight() { ScoreBurst(1); }
  engine::Vector2 GetLeftScoreScreenPos() const { return ScoreScreenPos(0); }
  engine::Vector2 GetRightScoreScreenPos() const { return ScoreScreenPos(1); }

  void OnPlayerChangeType();  // hands control to the computer, or back to the player
  void OnRallySummaryButtonClicked();
  void OnEmoteButton();
  std::int64_t FindHudPosition(std::int64_t playerIndex);  // -1: the player doesn't fight

  // ---- Set by the template
  engine::Ref<toolkit::Widget> HUDWidget;
  engine::Ref<toolkit::Label> TimerLabel, FullScreenTimerLabel;
  engine::Ref<toolkit::Label> PhaseLabel;       // names the half of the battle whose end the clock shows
  engine::Ref<toolkit::Label> ObserversLabel;   // number of observers; its parent contains nothing else
  engine::Ref<SceneObject> AutoPlay;            // has the button for OnPlayerChangeType
  engine::Ref<SceneObject> RallySummaryButton;  // shown in battles of a rally
  engine::Ref<SceneObject> SpecialDeployRoot, SpecialDeployPrefab;

  engine::Ref<toolkit::Widget> PhaseMessageWidget;
  engine::Ref<toolkit::Label> PhaseMessageLabel, PhaseMessageLabelShadow;
  Color PhaseMessageStartBattleColorTop{1, 1, 1, 1}, PhaseMessageStartBattleColorBot{0.5f, 0.5f, 0.5f, 1};
  Color PhaseMessageEnergyUpColorTop{1, 1, 1, 1}, PhaseMessageEnergyUpColorBot{1, 0.92156863f, 0.015686275f, 1};
  Color PhaseMessageOvertimeColorTop{1, 1, 1, 1}, PhaseMessageOvertimeColorBot{1, 0, 0, 1};

  // Indexed by HUD position.
  List<SceneObject> PlayerRootContainers, PlayerCommanderAnchors, PlayerNameAnchors, PlayerTypeIconAnchors;
  List<toolkit::Sprite> PlayerRarityBorders, PlayerSkillPercents, PlayerColorMarks;
  List<toolkit::Button> PlayerTypeButtons;
  // Indexed by side; the player's own side is first.
  List<toolkit::Sprite> PlayerHealthColors;
  List<SceneObject> PlayerShelfColorAnchors;
  std::vector<Color> LocalColor, EnemyColor;  // one color for each player of a side
  List<SceneObject> PlayerStarsAnchors;
  List<toolkit::Grid> PlayerEmotes;                              // the first has the emotes that the player can send
  engine::Ref<SceneObject> vfxContainerLeft, vfxContainerRight;  // containers for the effects of arriving stars
  engine::Ref<SceneObject> CombatDooberMissilePrefab, CombatDooberExplosionPrefab;

  static void describe(auto& type) {
    using Self = CombatStateWindow;
    type.method("OnPlayerChangeType", &Self::OnPlayerChangeType);
    type.method("OnRallySummaryButtonClicked", &Self::OnRallySummaryButtonClicked);
    type.method("OnEmoteButton", &Self::OnEmoteButton);
    Fields<&Self::RallySummaryButton, &Self::HUDWidget, &Self::TimerLabel, &Self::FullScreenTimerLabel,
           &Self::ObserversLabel, &Self::AutoPlay, &Self::SpecialDeployRoot, &Self::SpecialDeployPrefab,
           &Self::PhaseMessageWidget, &Self::PhaseMessageLabel, &Self::PhaseMessageLabelShadow,
           &Self::PhaseMessageStartBattleColorTop, &Self::PhaseMessageStartBattleColorBot,
           &Self::PhaseMessageEnergyUpColorTop, &Self::PhaseMessageEnergyUpColorBot,
           &Self::PhaseMessageOvertimeColorTop, &Self::PhaseMessageOvertimeColorBot, &Self::PlayerRootContainers,
           &Self::PlayerCommanderAnchors, &Self::PlayerNameAnchors, &Self::PlayerTypeIconAnchors,
           &Self::PlayerRarityBorders, &Self::PlayerSkillPercents, &Self::PlayerColorMarks, &Self::PlayerTypeButtons,
           &Self::PlayerHealthColors, &Self::PlayerShelfColorAnchors, &Self::LocalColor, &Self::EnemyColor,
           &Self::PlayerStarsAnchors, &Self::PlayerEmotes, &Self::vfxContainerLeft, &Self::vfxContainerRight,
           &Self::CombatDooberMissilePrefab, &Self::CombatDooberExplosionPrefab, &Self::PhaseLabel>(type);
  }

 protected:
  void OnCreate() override;
  void OnUpdate() override;
  void OnDestroy() override;

 private:
  static constexpr std::size_t kMaxPlayers = 8;

  // A text that sweeps in when a phase begins.
  struct PhaseMessage {
    Color topColor, botColor;
    std::string message;  // text id
    std::string audioId;
    float delay = 0;  // seconds
    float scale = 1;  // final scale
  };

  void HideUnusedParts();
  void HideConfiguredObjects();  // hides the parts that this kind of battle doesn't need
  void OnSubscribers(const CombatSubscriberEvent& event);
  void ShowObservers();
  static void ShowTypeToast(std::int32_t type);
  bool IsFightingOnServer() const;  // whether the player fights in a battle on a server
  bool IsPlayer() const;            // whether the player fights, rather than watches

  // ---- The end of the battle
  void ShowResults(const Hux::WindowInitInfoPtr& initInfo);
  engine::Routine FadeAway();

  // ---- Phases
  void UpdateTimers();
  void UpdateStateAppearance(const WylCombatSim::SimCombatState& state);
  void UpdateCombatStateTime(const WylCombatSim::SimCombatState& state);
  void UpdateCombatStateTimeLabel(const WylCombatSim::SimCombatState& state);
  void Pulse(toolkit::AlphaTween* tween) const;
  void AnnouncePhase(SimBridge::eCombatPhase phase);
  void PlayPhaseMessage(const PhaseMessage& message);
  void StopPhaseMessages();
  engine::Routine PlayPhaseMessageCor();
  void ShowPhaseMessage(const PhaseMessage& message);

  // ---- Players
  void onUpdatePlayer(std::int32_t playerIndex);
  void UpdatePlayers();
  void OpenDeployBar(std::int32_t playerIndex);
  void MapPlayersToPositions();
  std::size_t GetHudPlayerPositionForSimPlayerIndex(std::int32_t playerIndex);
  bool IsNeutralPlayer(std::int32_t playerIndex) const;
  bool IsPlayerIndexLeftSide(std::int32_t playerIndex);
  void SetPlayerCommander(std::int32_t playerIndex);
  void SetPlayerName(std::int32_t playerIndex);
  void SetPlayerType(std::int32_t playerIndex, std::int32_t type);
  void SetPlayerColor(std::int32_t playerIndex);
  void ShowTypeToggle(bool isComputer);
  bool showAIToggle() const;
  engine::Routine BlockTypeButton();
  void UpdateHealths();
  void UpdateHealth(std::int32_t playerIndex);
  void UpdateSkills();
  void UpdateSkill(std::int32_t playerIndex);

  // ---- Emotes
  bool showEmotesButton() const;
  void SetupEmotes();
  void SetupEmotes(toolkit::Grid& grid, const engine::Action<SceneObject*>& onClick) const;
  void OnEmote0Clicked(SceneObject* clicked);
  void OnEmoteClicked(const SceneObject* clicked, toolkit::Grid& grid) const;

  // ---- The score
  void CreatePlayerStarsController(std::int32_t playerIndex);
  PlayerStarsController* FindStars(std::int32_t playerIndex) const;
  void UpdateStars();
  engine::Routine StartDooberMotion(engine::Ref<SceneObject> parent, engine::Vector3 start, bool isOwn, float dir);
  engine::Vector2 ScoreScreenPos(std::size_t side) const;
  void ScoreBurst(std::size_t side);
  void DestroyDooberMissiles();

  WylGameplay::PlayerManager* m_playerManager = nullptr;
  std::int32_t m_numObservers = 0;
  bool m_languageIsEn = true;

  bool m_gameEnded = false;
  bool m_delayedCloseStarted = false;
  bool m_exitCombatOnDestroy = false;  // whether to close after fading out, because no results are shown
  bool m_combatExited = false;

  WylCombatSim::SimCombatState m_lastCombatState;
  std::int32_t m_lastDurationRemaining = -1;  // whole seconds, as of the clock's last update
  engine::Ref<toolkit::AlphaTween> m_timerLabelTweener, m_fullScreenTimerLabelTweener;
  std::deque<PhaseMessage> m_phaseMessageQueue;
  bool m_playingPendingMessages = false;
  float m_playEnergyCooldown = 0;  // game time until which duplicates of queued messages are dropped

  std::vector<std::size_t> mappingSimPlayerIndexToHudPlayerPosition;  // empty until it is needed
  bool flagUsingNaturalOrder = true;                                  // whether the local player's index is even
  std::vector<std::int32_t> m_playerIndicesToUpdate;                  // players to refresh in the next frame
  struct Health {
    float target = 1, flashSecondsLeft = 0;
    Color color{1, 1, 1, 1};
  };
  std::array<Health, 2> m_healths;  // indexed by side
  struct Skill {
    float from = -1, target = -1, secondsLeft = -1;
  };
  std::array<Skill, kMaxPlayers> m_skillValues;
  std::vector<toolkit::Tween*> m_playerTypeTweens;
  bool m_playerTypeToggle = false;  // whether the button shows computer control

  std::vector<engine::Ref<PlayerStarsController>> m_starsControllers;
  std::vector<WylCombatSim::EntityId> m_blownUpEntities;   // towers whose fall was shown
  std::vector<engine::Ref<SceneObject>> m_dooberMissiles;  // stars in flight
  float m_waitForTowerFeedbackTime = 0;                    // game time at which the last star has arrived

  TimedDeploys m_timedDeploys;
  std::unique_ptr<PlayerJoinedContainer> m_playerJoined;
};
