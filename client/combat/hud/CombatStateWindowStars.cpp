// The score of a battle, and the stars and rewards for destroyed towers.

#include "client/combat/hud/CombatStateWindow.h"
#include "client/combat/scene/effects/CombatDooberMotion.h"
#include "client/combat/scene/entity/Entity.h"
#include "client/combat/scene/field/CombatCameraManager.h"
#include "client/combat/session/CombatLordContext.h"
#include "client/combat/sim/SimContextKnob.h"
#include "client/fx/CurveManager.h"
#include "client/fx/FloatingTextManager.h"
#include "client/fx/rewards/DooberManager.h"
#include "client/kernel/WylLogger.h"
#include "client/ui/kit/ScreenRatioManager.h"
#include "client/ui/kit/UIHelper.h"
#include "client/world/camera/CameraUtils.h"
#include "engine/core/Find.h"
#include "engine/core/Saturate.h"
#include "engine/core/Time.h"
#include "engine/render/Camera.h"
#include "engine/render/ParticleSystem.h"
#include "engine/scene/World.h"

using engine::Vector3;

static constexpr float kStarDelaySeconds = 0.25f;  // delay between a tower's fall and the launch of its star

// CombatDooberMotion must be set before this is called. StartTowerFallFeedback checks it before
// its first use.
static const CombatDooberMotionConfig& StarMotion() { return *CurveManager::Instance().CombatDooberMotion; }

static WylCommon::WylLogger& BattleStarsLog() { return WylCommon::WylLogger::GetLogger<CombatStateWindow>(); }

// ---- Star counters of the first two players, one on each side

PlayerStarsController* CombatStateWindow::FindStars(std::int32_t playerIndex) const {
  // Gives null for a player without a counter, which includes everyone with an index above 1.
  return engine::FindIf(m_starsControllers, [&](const auto& counter) { return counter->PlayerIndex() == playerIndex; });
}

void CombatStateWindow::CreatePlayerStarsController(std::int32_t playerIndex) {
  if (playerIndex > 1) return;
  const std::size_t side = IsPlayerIndexLeftSide(playerIndex) ? 0 : 1;
  if (side >= PlayerStarsAnchors.size()) return;
  SceneObject& anchor = *PlayerStarsAnchors[side];
  // A repeated refresh finds the existing counter and initializes it again, so counters don't pile
  // up on one anchor.
  PlayerStarsController* counter = FindStars(playerIndex);
  if (!counter) {
    // The counter becomes a sibling of its anchor. Both then share a parent, and the anchor's
    // local position can be copied as it is.
    counter = SceneObject::Create("Star", anchor.Parent())->Add<PlayerStarsController>();
    counter->Owner().SetLayer(anchor.Layer());
    m_starsControllers.emplace_back(counter);
  }
  counter->Owner().SetLocalPosition(anchor.LocalPosition());
  counter->Initialize(anchor, playerIndex);
}

void CombatStateWindow::UpdateStars() {
  for (const auto& counter : m_starsControllers) counter->UpdateStars(m_simKnob->userData.playerInfos);
}

// ---- Stars that fly from destroyed towers to the score

bool CombatStateWindow::ShouldShowTowerFeedback() const {
  // A visible clock stands for a visible HUD: without it there is no score for a star to fly to.
  return TimerLabel && TimerLabel->Owner().IsActiveInHierarchy();
}

// A star starts after 0.25 seconds and then flies. The second delay leaves another 0.25 seconds
// after the landing, so a flight of 1 second gives 1.5.
float CombatStateWindow::GetTowerFallFeedbackDuration() { return StarMotion().FlightDuration + 2 * kStarDelaySeconds; }

void CombatStateWindow::ClientScoreIncrease(std::int32_t playerIndex, float delay) {
  // The score waits for the delay plus the flight, which is also when ScoreBurst runs in
  // StartDooberMotion. Change both together, or the number and the burst drift apart.
  if (auto* counter = FindStars(playerIndex)) counter->ClientScoreIncrease(StarMotion().FlightDuration + delay);
}

void CombatStateWindow::StartTowerFallFeedback(const Entity& owner) {
  // Each tower counts once, however often its fall is reported. The id is stored before the motion
  // is checked, so a missing motion is logged once for each tower too.
  if (engine::Contains(m_blownUpEntities, owner.Id())) return;
  m_blownUpEntities.push_back(owner.Id());
  if (!CurveManager::Instance().CombatDooberMotion) {  // without this motion, the score just follows the simulation
    BattleStarsLog().Error("StartDooberMotion CurveManager.Instance.CombatDooberMotion == null");
    return;
  }
  if (ShouldShowTowerFeedback()) m_waitForTowerFeedbackTime = engine::time::Game() + GetTowerFallFeedbackDuration();
  // The point goes to the opponent: a fallen tower of player 0 scores for player 1, and any other
  // tower for player 0.
  ClientScoreIncrease(owner.PlayerIndex() == 0 ? 1 : 0, kStarDelaySeconds);
  StartRoutine(StartDooberMotion(owner.Owner().Parent(), owner.Owner().Position(), owner.IsLocalPlayer(),
                                 owner.PlayerIndex() == 0 ? -1.f : 1.f));
}

// Takes a position, because the tower may be gone before its star starts.
engine::Routine CombatStateWindow::StartDooberMotion(engine::Ref<SceneObject> parent, Vector3 start, bool isOwn,
                                                     float dir) {
  constexpr float kDepth = 70, kAfterglowSeconds = 1;
  co_await engine::Seconds(kStarDelaySeconds);
  // The HUD may have been hidden, or the parent destroyed, during the delay.
  if (!ShouldShowTowerFeedback() || !parent) co_return;
  const auto* cameras = CombatCameraManager::Instance();
  if (!cameras) {
    BattleStarsLog().Error("StartDooberMotion CombatCameraIntroOutroManager.Instance == null");
    co_return;
  }
  if (!cameras->Camera()) co_return;
  const float flight = StarMotion().FlightDuration;
  // A lost tower of the local player scores for the right side, any other for the left. The ray
  // leads through that counter's place on the screen, so a point on it lies behind the counter as
  // the battle camera sees it.
  const engine::Ray ray = cameras->Camera()->ScreenToRay(ScoreScreenPos(isOwn ? 1 : 0));
  engine::Ref<SceneObject> missile = CombatDooberMissilePrefab->Instantiate(parent.Get());
  // Stars in flight are listed so that DestroyDooberMissiles can remove them early.
  m_dooberMissiles.push_back(missile);
  missile->SetPosition(start);
  missile->Add<CombatDooberMotion>()->Initialize(start, ray.origin + ray.direction * kDepth, flight, dir);
  co_await engine::Seconds(flight);
  ScoreBurst(isOwn ? 1 : 0);
  co_await engine::Seconds(kAfterglowSeconds);
  // DestroyDooberMissiles may have removed the star during the two waits.
  if (!missile) co_return;
  std::vector<engine::ParticleSystem*> trails;
  missile->GetAllInChildren(trails);
  // The trails stop first, and the star itself goes only after DeathDelay, so particles that are
  // already out have time to fade.
  for (auto* trail : trails) trail->Stop();
  engine::Destroy(missile, StarMotion().DeathDelay);
  std::erase(m_dooberMissiles, missile);
}

engine::Vector2 CombatStateWindow::ScoreScreenPos(std::size_t side) const {
  const auto* camera = CameraUtils::UICamera();
  // The anchor belongs to the UI, so the UI camera projects it. Screen coordinates are what it
  // shares with the battle camera, which turns the result into a ray.
  return engine::Vector2(camera->WorldToScreen(PlayerStarsAnchors.at(side)->Position()));
}

void CombatStateWindow::ScoreBurst(std::size_t side) {
  constexpr float kBurstSeconds = 3;
  const auto& container = side == 0 ? vfxContainerLeft : vfxContainerRight;
  if (SceneObject* burst = UIHelper::AddChild(container, CombatDooberExplosionPrefab))
    engine::Destroy(burst, kBurstSeconds);
}

void CombatStateWindow::DestroyDooberMissiles() {
  // The list is emptied first, so no destroyed star stays in it.
  for (const auto& missile : std::exchange(m_dooberMissiles, {})) engine::Destroy(missile);
}

// ---- Rewards that fly from destroyed towers to the player

void CombatStateWindow::StartRewardDoobers(const Entity& owner) {
  const auto context = Context();
  auto* doobers = DooberManager::Instance();
  auto* texts = FloatingTextManager::Instance();
  // Only a player who takes part in the battle gets rewards. The managers and the camera are
  // checked here once, because everything below uses them.
  if (!context || !context->IsLocalPlayerInvolved() || !doobers || !texts || !CombatCameraManager::Instance()) return;
  if (m_simKnob->combatInitData->IsBetweenTeams()) return;  // battles between teams reward only the victory
  const CombatType type = m_simKnob->combatInitData->CombatType;
  if (type == CombatType::Campaign || type == CombatType::AvE || type == CombatType::FBPvP) return;

  const auto& ui = ScreenRatioManager::Instance();
  const Vector3 screen = CombatCameraManager::Instance()->Camera()->WorldToScreen(owner.Owner().Position());
  // The depth is dropped, since the distance from the battle camera means nothing in the UI.
  const Vector3 startPoint = ui.ScreenToUiPoint({screen.x, screen.y, 0});
  std::vector<RedeemerObject> rewards;
  switch (owner.EntityType()) {
    case Entity::Type::Gate: rewards = context->GetGateRedeems(); break;
    case Entity::Type::Sentry: rewards = context->GetSentryRedeems(); break;
    case Entity::Type::MainTower: rewards = context->GetMainTowerRedeems(); break;
    // Other entities leave the list empty, and nothing flies.
    default: break;
  }
  for (const RedeemerObject& reward : rewards) {
    // A quantity above 2,147,483,647 is shown as that number instead of wrapping to a negative
    // one.
    DooberManager::Appearance appearance{
        .itemId = reward.data, .count = engine::Saturate<std::int32_t>(reward.quantity), .hideBackground = true};
    // The rewards fly to the top left corner of the UI, whatever the screen ratio.
    DooberManager::Flight flight{.target = Vector3(ui.Left(), ui.Top(), 0),
                                 .angleRange = 60,
                                 .motion = DooberManager::DooberMotionFlavor::Region};
    doobers->SpawnDoober(startPoint, *texts->GetContainer(), appearance, flight);
  }
}
