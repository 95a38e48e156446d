/*
 * Shows the player's portrait, level and renown, and handles touches of them. Render builds
 * everything except the number of renown, which a ValueLabelAnimator writes, so that it can lag
 * behind the real value. OnFrame registers the target for flying rewards, detects when the renown
 * is held, and runs the delay before the number counts up. The displayed value and the delay are
 * static and thus outlive a single overlay. A touch goes through OnPressScore, perhaps
 * ShowBreakdown, and then OnClickScore, which relies on the release having set wasTap.
 */
#include "client/ui/hud/PlayerInfoOverlay.h"

#include <algorithm>

#include "client/army/CommanderManager.h"
#include "client/army/commanders/ClientCommanderUtils.h"
#include "client/fx/AudioClick.h"
#include "client/fx/rewards/DooberManager.h"
#include "client/fx/rewards/ValueLabelAnimator.h"
#include "client/fx/rewards/VFXUI_SparkleBlast.h"
#include "client/modes/GameModeCog.h"
#include "client/progression/levelups/LevelRewardsUtils.h"
#include "client/progression/tutorial/rules/NUEUtils.h"
#include "client/rules/data/DisplayableGood.h"
#include "client/rules/data/RulesFacade.h"
#include "client/sdk/chat/UserProfileManager.h"
#include "client/sdk/events/StatsManager.h"
#include "client/sdk/goods/ResourcesManager.h"
#include "client/sdk/rewards/BuffsManager.h"
#include "client/sdk/rewards/LevelRewardsManager.h"
#include "client/session/FeatureBlockerManager.h"
#include "client/session/LocalPlayerUtils.h"
#include "client/session/NoxTimeManager.h"
#include "client/session/PlayerDataManager.h"
#include "client/social/leaderboards/LeaderboardUtils.h"
#include "client/social/profile/ChaseBreakdown.h"
#include "client/social/profile/UserProfileStore.h"
#include "client/social/PromptUtils.h"
#include "client/ui/kit/GenericStatDisplayModal.h"
#include "client/ui/kit/StyleGuide.h"
#include "engine/core/Time.h"
#include "engine/gui/DevMenu.h"
#include "toolkit/input/Listener.h"
#include "toolkit/motion/Tweens.h"

using engine::SceneObject;
using Hux::Zentro::BuffsManager;
using Hux::Zentro::LevelRewardsManager;
using Hux::Zentro::ResourcesManager;
using Hux::Zentro::StatsManager;
using Hux::Zentro::UserProfileManager;

// Serves both as the name of the stat and as the ID of the good whose picture is shown.
static constexpr std::string_view kRenown = "pcs";
static constexpr float kMaxTapSeconds = 0.3f;
static constexpr auto kRenownFormat = ValueLabelAnimator::Format::IntegerAbbreviate;

// Set on mounting, so a newer overlay takes the place of an older one.
static engine::Ref<PlayerInfoOverlay> playerInfo;

PlayerInfoOverlay* PlayerInfoOverlay::Instance() { return playerInfo.Get(); }

std::string PlayerInfoOverlay::ChaseSprite() {
  const DisplayableGood* renown = RulesFacade::Instance().GetDisplayableGoodById(kRenown, {});
  // The picture depends on the player's faction. It is empty if the rules do not contain the good.
  return renown ? renown->SkinnedSpriteName(LocalPlayerUtils::Faction()) : "";
}

// ---- Rendering

// Returns the progress to the next level, from 0 to 1.
static float LevelProgress() {
  const auto gained = static_cast<float>(LevelRewardsUtils::GetRelativePlayerXP());
  const auto needed = static_cast<float>(LevelRewardsUtils::GetNextLevelXPRequired());
  // 50 of 200 points give 0.25. Without a requirement for the next level, the result is 0 instead
  // of a division by zero, and surplus points cannot fill the ring beyond 1.
  return gained >= 0 && needed > 0 ? std::min(gained / needed, 1.f) : 0;
}

static std::string PortraitPath() {
  const std::string chosenPath = UserProfileStore::GetPicturePath(LocalPlayerUtils::ProfilePictureSprite());
  // Without a chosen picture, the portrait shows the strongest commander, which is why a change of
  // commanders also causes a refresh.
  return chosenPath.empty() ? ClientCommanderUtils::GetStrongestCommanderSprite(LocalPlayerUtils::uid()) : chosenPath;
}

ReactiveViewLayer::ElementPtr PlayerInfoOverlay::Render() {
  const float progress = LevelProgress();
  auto root = GetComponentRoot();
  auto corner = root->Add(Bind("TopLeft", GOP().SetLocalPosition({screen->LeftWithSafeZone(), screen->Top(), 0})));
  auto portrait = corner->Add(Bind("PortraitContainer"));
  portrait->Add(Bind("PortraitCircleBg", GOP().SetOnClick(this, &PlayerInfoOverlay::OnPortrait)));
  portrait->Add(Bind("PortraitTexture", GOP().SetTexturePath(PortraitPath())));
  // The ring is hidden entirely while there is no progress.
  portrait->Add(Bind("ProgressCircle", GOP().SetActive(progress > 0).SetSpriteFillAmount(progress)));
  portrait->Add(Bind("LevelLabel", GOP().SetLabelText(std::to_string(LevelRewardsUtils::GetPlayerLevel()))));
  portrait->Add(Bind("DooberDestAnchor"));
  auto renown =
      corner->Add(Bind("ChaseScoreContainer", GOP()
                                                  .SetActive(m_menu->IsFlagSet(HUDVisibilityFlags::ChaseScore))
                                                  .SetOnClick(this, &PlayerInfoOverlay::OnClickScore)));
  renown->Add(Bind("FakeButton", GOP().SetSpriteName(ChaseSprite())));
  // Gets no text here. Otherwise each render would reveal the new value before the counter has
  // been animated.
  renown->Add(Bind("ChaseScoreValue"));
  corner->Add(Bind("ChaseBreakdown"));
  return root;
}

void PlayerInfoOverlay::ComponentDidMount() {
  using Self = PlayerInfoOverlay;
  playerInfo = this;
  Listen<LevelRewardsManager>(&LevelRewardsManager::OnLevelChange,
                              &Self::Refresh<const Hux::Zentro::LevelRewardsStatus&>);
  Listen<ResourcesManager>(&ResourcesManager::OnResourceChange, &Self::Refresh<const Hux::Zentro::ResourcesStatus&>);
  Listen<BuffsManager>(&BuffsManager::OnBuffsUpdated, &Self::Refresh<>);
  Listen<StatsManager>(&StatsManager::OnStatChange, &Self::Refresh<const std::string&>);
  Listen<CommanderManager>(&CommanderManager::OnCommandersChange,
                           &Self::Refresh<const CommanderManager::CommanderList&>);
  Listen<PlayerDataManager>(&PlayerDataManager::OnPortraitChanged, &Self::Refresh<>);
  Listen(NoxTimeManager::Instance().OnUpdate, &Self::OnFrame);
  // The click alone cannot tell a tap from a hold, so presses and releases are tracked, too.
  toolkit::Listener::Get(*chaseScoreContainer).onPress += {this, &Self::OnPressScore};
  StyleGuide::AddButtonOffset(chaseScoreContainer.Get());
  StyleGuide::AddButtonOffset(PlayerIconContainer->Owner().Find("PortraitCircleBg"), &PlayerIconContainer->Owner());

  // On the first mount, or if an earlier overlay left a delay unfinished, the current value is
  // shown without an animation. Otherwise the old value stays: if 100 was displayed and the player
  // now has 130, the label starts at 100 until a delay is set and has passed.
  if (m_oldChaseScore < 0 || m_chaseFeedbackDelay > 0) {
    m_chaseFeedbackDelay = 0;
    m_oldChaseScore = LocalPlayerUtils::GetStat(kRenown);
  }
  chaseScoreLabel->Owner().GetOrAdd<ValueLabelAnimator>().SetCurrent(m_oldChaseScore, kRenownFormat);
}

// ---- In each frame

void PlayerInfoOverlay::OnFrame() {
  // Runs once after each update of the view, because ComponentDidUpdate clears the flag. The
  // anchor's position is read here, in a later frame, and not while rendering.
  if (!std::exchange(isPlaced, true)) {
    DooberManager::DooberAnchors.RegisterDooberAnchor(DooberAnchorsContainer::DOOBER_TYPE_XP,
                                                      dooberDestAnchor->Position());
  }
  // A press at 10 seconds becomes a hold after 10.3. Setting wantsBreakdown ensures that this
  // happens only once per press.
  if (pressed && !wantsBreakdown && engine::time::Game() > pressTime + kMaxTapSeconds) {
    wantsBreakdown = true;
    AudioClick::Play();
    if (auto* profiles = Hux::Zentro::Hub::Find<UserProfileManager>()) {
      // Shows the known profile first, then replaces it when the requested one arrives.
      ShowBreakdown({}, profiles->localProfile);
      profiles->GetProfile(LocalPlayerUtils::uid(), /*forceRefresh=*/true, {this, &PlayerInfoOverlay::ShowBreakdown});
    }
  }
  // A delay that is set before the gain has arrived does not run down yet; it waits until the stat
  // exceeds the displayed value.
  if (m_chaseFeedbackDelay <= 0 || LocalPlayerUtils::GetStat(kRenown) <= m_oldChaseScore) return;
  if (WylGameplay::GameModeCog::IsTransitioning()) return;  // the HUD is still hidden
  m_chaseFeedbackDelay -= engine::time::FrameTime();
  // The delay is now zero or less, so the check above stops further calls until someone sets a new
  // one.
  if (m_chaseFeedbackDelay <= 0) TickUpScore();
}

void PlayerInfoOverlay::TickUpScore() {
  constexpr float kSeconds = 1, kStartScale = 1.5f;
  const std::int32_t renown = LocalPlayerUtils::GetStat(kRenown);
  SceneObject& icon = *chaseVfxTarget;
  VFXUI_SparkleBlast::Play(icon, "UI/SharedComponents/VFXUI_SparkleBlast2");
  // The icon jumps to one and a half times its size and bounces back while the number counts up.
  icon.SetLocalScale(engine::Vector3(kStartScale));
  toolkit::ScaleTween::Begin(icon, kSeconds, engine::Vector3(1))->method = toolkit::Tween::Method::BounceIn;
  ValueLabelAnimator::Animate(*chaseScoreLabel, m_oldChaseScore, renown, kSeconds, kRenownFormat);
  // Must come after the animation has received the old value as its start. From now on, there is
  // no gain left to show.
  m_oldChaseScore = renown;
}

// ---- Input

void PlayerInfoOverlay::OnPortrait() {
  if (FeatureBlockerManager::Instance().IsElementDisabled(GameElement::PLAYER_INFO)) return;
  AudioClick::Play();
  PromptUtils::ShowPlayerInfoPopup(LocalPlayerUtils::uid());
}

void PlayerInfoOverlay::OnPressScore(SceneObject*, bool isDown) {
  pressed = isDown;
  if (isDown) {
    pressTime = engine::time::Game();
    return;
  }
  // A release after a hold is no tap, so OnClickScore ignores it. Clearing wantsBreakdown also
  // makes the next press start anew.
  wasTap = !std::exchange(wantsBreakdown, false);
  chaseBreakdown->SetActive(false);
}

void PlayerInfoOverlay::ShowBreakdown(const std::string&, const Profile& profile) {
  // The requested profile can arrive after the release. It must not fill the breakdown then.
  if (wantsBreakdown) chaseBreakdown->Get<ChaseBreakdown>()->SetUserProfile(profile.get());
}

void PlayerInfoOverlay::OnClickScore() {
  // Holding the renown has already shown the breakdown, so only a short touch goes on to the
  // modal.
  if (!IsValidClick() || FeatureBlockerManager::Instance().IsElementDisabled(GameElement::CHASE_INFO)) return;
  if (!NUEUtils::IsNUEIslandComplete()) return;
  // Shows the real amount, which can be higher than the number in the corner while a gain has not
  // been counted up yet.
  GenericStatDisplayModal::InitInfo info{.iconPath = ChaseSprite(),
                                         .title = "ID_CHASE",
                                         .infoText = "ID_CHASE_SCORE_DESCRIPTION",
                                         .buttonText = "ID_LEADERBOARDS",
                                         .count = LocalPlayerUtils::GetStat(kRenown)};
  info.cb = [](const engine::Value&) { LeaderboardUtils::OpenLeaderboardPopup(); };
  GenericStatDisplayModal::Open(info);
}

void PlayerInfoOverlay::OnClickAvEScore() {
  if (NUEUtils::IsNUEIslandComplete()) engine::log::Error("TODO");
}

// ---- For developers

void PlayerInfoOverlay::DebugSetChaseScore(std::int32_t delta) { m_oldChaseScore -= delta; }

// Lowers the displayed value first and then sets a short delay, so that OnFrame finds a gain and
// starts the animation almost immediately.
static const engine::DevMenu countRenown("Screens/Count renown", [] {
  PlayerInfoOverlay::DebugSetChaseScore(30);
  PlayerInfoOverlay::SetChaseFeedbackDelay(0.1f);
});
