/*
 * Lets a new player tap one of two characters, asks the backend to switch to that faction and
 * plays the way out. Timers run the entrance, and tapSelectDelay holds taps back until the menu is
 * in. A tap becomes a ray into the scene, then a call of Choose, which stops listening and starts
 * the ChooseFaction routine. That routine sends the request and polls creation_, which OnCreated
 * sets to Refused at once or to Done after four fetches. A refusal moves the characters back and
 * listens again, while success ends with the action that hides the screen.
 */
#include "client/startup/faction/FactionSelectScreen.h"

#include <array>
#include <utility>

#include "client/army/CommanderManager.h"
#include "client/fx/AudioManager.h"
#include "client/modes/NUEChooseFactionMode.h"
#include "client/progression/campaign/CampaignManager.h"
#include "client/progression/tutorial/store/NUEDataManager.h"
#include "client/region/BaseManager.h"
#include "client/rules/data/BalanceDataFacade.h"
#include "client/rules/data/ClientConfig.h"
#include "client/rules/world/ContinentData.h"
#include "client/sdk/chat/ChatManager.h"
#include "client/sdk/goods/InventoryManager.h"
#include "client/sdk/goods/ResourcesManager.h"
#include "client/sdk/hub/Hub.h"
#include "client/sdk/login/LoginManager.h"
#include "client/sdk/login/User.h"
#include "client/session/FeatureKillManager.h"
#include "client/session/NetZentroFusionCog.h"
#include "client/session/PlayerDataManager.h"
#include "client/startup/cinematics/CinematicManager.h"
#include "client/startup/cinematics/CinematicStore.h"
#include "client/startup/faction/FactionSelectManager.h"
#include "client/startup/faction/FactionSelectOverlay.h"
#include "client/startup/ProgressActions.h"
#include "client/store/StoreManager.h"
#include "client/ui/hud/SmallSpinner.h"
#include "client/ui/kit/GenericModal.h"
#include "client/ui/kit/PlayerFaction.h"
#include "client/ui/kit/StyleGuide.h"
#include "client/ui/widgets/UIAtlasManager.h"
#include "client/world/data/WorldManager.h"
#include "client/world/input/InputManager.h"
#include "engine/core/Time.h"
#include "engine/physics/Rays.h"
#include "engine/scene/World.h"
#include "toolkit/motion/Tweens.h"

namespace WylApp {

REGISTER_CLASS(FactionSelectScreen, engine::Component);

using engine::SceneObject;
using engine::Vector3;
using Hux::Zentro::Hub;
using ReactiveViewLayer::Dispatcher;
using toolkit::PositionTween;
using WylGameplay::AudioManager;

// ---- Entrance

void FactionSelectScreen::OnStart() {
  constexpr float kMaxSecondsUntilSlideIn = 20;  // taps are ignored for at most this long
  if (StyleGuide::IsLowEndDevice()) SwapToLowRes();
  // Both figures stand still until SlideMenuIn sets their speed to animatorPlaySpeed.
  for (engine::Animator* figure : {walkerFrameAnimator.Get(), tehlaniWarriorAnimator.Get()}) {
    if (figure) figure->speed = 0;
  }
  // Recorded before a choice can move anything, so that ReportRefusal can bring the parts back. A
  // missing part is stored as null and passed over there.
  for (const auto& part : MovingObjects()) {
    restingPositions_.push_back({part, part ? part->LocalPosition() : Vector3(0)});
  }
  // SlideMenuIn replaces this with the configured delay. If the menu slides in after 3 seconds and
  // the configured delay is 1, taps count after about 4 seconds; the 20 seconds matter only if the
  // menu takes longer than that.
  tapSelectDelay = kMaxSecondsUntilSlideIn;
  if (const SceneObject* renderManagerObject = engine::World::Instance().Find("RenderManager")) {
    factionSelectTransition = renderManagerObject->Get<FactionSelectTransition>();
  }
  After(delayTodOverrideStart, [this] {
    if (factionSelectTransition) factionSelectTransition->EnteringFactionSelect();
  });
  After(delayCharactersDropIn, [this] { DropInLabels(); });
  After(delayMenuSlideIn, [this] { SlideMenuIn(); });
  ListenToTaps(true);
}

// The lambda's captures live in the lambda object and not in the coroutine, so StartRoutine has to
// keep that object until the routine ends. The steps passed in capture a plain this, so they must
// not run after the screen is gone.
void FactionSelectScreen::After(float seconds, std::function<void()> step) {
  StartRoutine([seconds, step = std::move(step)]() -> engine::Routine {
    co_await engine::Seconds(seconds);
    step();
  });
}

void FactionSelectScreen::OnUpdate() {
  if (tapSelectDelay > 0) tapSelectDelay -= engine::time::FrameTime();
  // A device can come to count as low-end while the screen is open. The flag limits the swap to
  // one attempt.
  if (!prevLowEndState && StyleGuide::IsLowEndDevice()) SwapToLowRes();
}

void FactionSelectScreen::OnDestroy() {
  ListenToTaps(false);
  if (creation_ == Creation::Pending) Dispatcher::Dispatch(SmallSpinnerEnd());  // the session ended during the request
}

void FactionSelectScreen::SwapToLowRes() {
  // Set before the check below, so that missing materials are reported once and not again on every
  // frame.
  prevLowEndState = true;
  if (!lowResTehlaniMaterial || !lowResKovantMaterial || !kovantMeshRenderer || !tehlaniMeshRenderer) {
    return engine::log::Warning("Missing low res materials for faction select screen when using low end device");
  }
  // The check above covers the two bodies only. Shields, spears and labels are optional, and each
  // is skipped if its renderer or material is missing.
  const auto setMaterial = [](engine::Renderer* renderer, const engine::Held<engine::Material>& material) {
    if (renderer && material) renderer->SetSharedMaterial(material);
  };
  const auto rendererBelow = [](const Ref<SceneObject>& label) {
    return label ? label->GetInChildren<engine::Renderer>() : nullptr;
  };
  setMaterial(tehlaniMeshRenderer.Get(), lowResTehlaniMaterial);
  setMaterial(tehlaniShield.Get(), lowResTehlaniShield);
  setMaterial(tehlaniSpear.Get(), lowResTehlaniSpear);
  setMaterial(rendererBelow(tehlaniLabel), lowResTehlaniLabel);
  setMaterial(kovantMeshRenderer.Get(), lowResKovantMaterial);
  setMaterial(rendererBelow(kovantLabel), lowResKovantLabel);
}

void FactionSelectScreen::DropInLabels() {
  AudioManager::Play("ui_faction_select_slide_in");
  if (tehlaniLabel) PositionTween::Begin(*tehlaniLabel, 1, {31, 22, -1075});
  if (kovantLabel) PositionTween::Begin(*kovantLabel, 1, {5, 29, -1149});
}

void FactionSelectScreen::SlideMenuIn() {
  for (engine::Animator* figure : {walkerFrameAnimator.Get(), tehlaniWarriorAnimator.Get()}) {
    if (figure) figure->speed = animatorPlaySpeed;
  }
  factionSelectOverlay = FactionSelectOverlay::Open();
  tapSelectDelay = BalanceDataFacade::Instance().Section(&BalanceData::client_config).ChooseFactionBlockInputDelay;
}

void FactionSelectScreen::CloseHintOverlay() {
  // The exchange forgets the window before closing it, so a further call does nothing until
  // SlideMenuIn opens the overlay again.
  if (std::exchange(factionSelectOverlay, nullptr)) FactionSelectOverlay::Close();
}

// ---- Taps

void FactionSelectScreen::ListenToTaps(bool on) {
  auto* input = InputManager::Instance();
  if (!input && on) return engine::log::Error("Event Dispatcher system does not exist yet");
  if (!input) return engine::log::Info("Event Dispatcher system does not exist");
  auto& taps = input->EventDispatcher().OnTap;
  const engine::Action<engine::Vector2> listener(this, &FactionSelectScreen::OnTap);
  // Removing the listener first keeps it from being registered twice when listening is switched on
  // repeatedly. This relies on two actions with the same object and method being equal.
  taps -= listener;
  if (on) taps += listener;
}

void FactionSelectScreen::OnTap(engine::Vector2 point) {
  const auto* scene = FactionSelectManager::Instance();
  if (tapSelectDelay > 0 || !scene || !scene->Camera) return;
  const auto hit = engine::CastRay(scene->Camera->ScreenToRay(point), RaycastMaxDistance);
  if (!hit) return;
  // The names must match those of the collider objects in the scene. A hit on another object is
  // ignored, and the screen goes on listening.
  const std::string& name = hit->collider->ObjectName();
  if (name == "TehlaniButtonCollider") ChooseTehlani();
  if (name == "KovantButtonCollider") ChooseKovant();
}

void FactionSelectScreen::ChooseTehlani() {
  // While the faction is disabled a tap has no effect, and the player can still choose the other
  // one.
  if (!FeatureKillManager::IsFeatureDisabled(FeatureKillManager::NUE_TEHLANI)) Choose(PlayerFaction::Tehlani);
}

void FactionSelectScreen::ChooseKovant() {
  if (!FeatureKillManager::IsFeatureDisabled(FeatureKillManager::NUE_KOVANT)) Choose(PlayerFaction::Kovant);
}

void FactionSelectScreen::Choose(const std::string& chosen) {
  // Comes first, so that a second tap cannot start another request while this one is running. Only
  // a refusal switches listening on again.
  ListenToTaps(false);
  const auto* scene = FactionSelectManager::Instance();
  if (scene && scene->Scrims) scene->Scrims->SetActive(false);
  CloseHintOverlay();
  faction = chosen;
  StartRoutine(ChooseFaction());
}

// Sends the request while the character walks off, but starts the cinematic only once the backend has accepted.
engine::Routine FactionSelectScreen::ChooseFaction() {
  // Sent before the animation, so that the second it takes also counts towards the wait for the
  // backend.
  CreateUser();
  // PlaySelectionAnimation uses these four without checking them, so it may run only when all are
  // set. Without them the intro cinematic further down is left out as well, but the choice still
  // goes through.
  const bool canAnimate = walkerFrameAnimator && tehlaniWarriorAnimator && KovantFactionButton && TEHLANIFactionButton;
  if (canAnimate) {
    PlaySelectionAnimation();
    co_await engine::Seconds(1);
  } else {
    engine::log::Error("{} lacks animators or name plates, so the choice isn't animated", Owner().Path());
  }
  // The spinner appears only if the answer takes longer than the animation: data that is ready
  // after 0.4 seconds shows none, while data that takes 3 seconds shows it for about 2.
  if (creation_ == Creation::Pending) Dispatcher::Dispatch(SmallSpinnerBegin());
  while (creation_ == Creation::Pending) co_await engine::NextFrame();
  Dispatcher::Dispatch(SmallSpinnerEnd());
  // The routine ends here. A new choice after the error message starts a new one, and CreateUser
  // sets creation_ back to Pending for it.
  if (creation_ == Creation::Refused) {
    ReportRefusal();
    co_return;
  }
  if (canAnimate) {
    CinematicManager::InitializeToFactionSelected(faction);
    WylGameplay::NUEChooseFactionMode::PlayIntroCinematic(faction);
    if (factionSelectTransition) factionSelectTransition->ExitingFactionSelect();
  }
  while (!UserHasBeenCreated()) co_await engine::NextFrame();
  // Creation::Done says only that the four fetches have reported back. The loop above also waits
  // until the fetched tutorial data contains a chosen faction.
  Dispatcher::Dispatch(SelectedFaction());
  co_await engine::Seconds(5);
  Dispatcher::Dispatch(ProgressHideFactionSelectScreen());
}

// The chosen character plays its exit animation; the other one slides off the screen with its name plate.
void FactionSelectScreen::PlaySelectionAnimation() {
  static const engine::AnimatorParameter kExit = "Exit";
  const auto slideOut = [](SceneObject& part, const Vector3& target) { PositionTween::Begin(part, 0.5f, target); };
  const bool isTehlani = PlayerFaction::IsTehlani(faction);
  AudioManager::Play(isTehlani ? "ui_faction_select_select_tehlani" : "ui_faction_select_select_kovant");
  // The character that wasn't chosen leaves to its own side, the Kovant's towards positive x and
  // the Tehlani towards negative x. Its 0.5 seconds fit into the 1 second that ChooseFaction
  // waits.
  if (isTehlani) {
    tehlaniWarriorAnimator->SetTrigger(kExit);
    slideOut(walkerFrameAnimator->Owner(), {400, 0, 0});
    slideOut(*KovantFactionButton, {770, 0, -1150});
  } else {
    walkerFrameAnimator->SetTrigger(kExit);
    slideOut(tehlaniWarriorAnimator->Owner(), {-400, 0, 0});
    slideOut(*TEHLANIFactionButton, {-540, 0, -1075});
  }
}

// The two labels are not included, because DropInLabels moves them and a choice doesn't.
std::vector<FactionSelectScreen::Ref<SceneObject>> FactionSelectScreen::MovingObjects() const {
  std::vector<Ref<SceneObject>> parts{KovantFactionButton, TEHLANIFactionButton};
  for (const auto& figure : {walkerFrameAnimator, tehlaniWarriorAnimator}) {
    parts.push_back(figure ? &figure->Owner() : nullptr);
  }
  return parts;
}

// Says why the backend refused, then brings both characters back.
void FactionSelectScreen::ReportRefusal() {
  GenericModal::Open({.title = "ID_ERROR", .msg = refusalMessage_, .leftButtonText = "ID_UI_OK", .closingIsNo = true},
                     [screen = Ref<FactionSelectScreen>(this)](bool) {
                       // The message can outlast the screen, which is why the callback holds a Ref
                       // and not a plain this.
                       if (!screen) return;
                       for (const auto& [part, position] : screen->restingPositions_) {
                         if (part) PositionTween::Begin(*part, 0.5f, position);
                       }
                       for (const auto& figure : {screen->walkerFrameAnimator, screen->tehlaniWarriorAnimator}) {
                         // Leaves the exit animation that the choice triggered and starts again
                         // from the controller's start state.
                         if (figure) figure->Play(figure->Controller()->start);
                       }
                       const auto* scene = FactionSelectManager::Instance();
                       if (scene && scene->Scrims) scene->Scrims->SetActive(true);
                       // Also opens the hint again and restarts tapSelectDelay. Doing so before
                       // listening resumes means that the delay already applies to the first tap
                       // that arrives.
                       screen->SlideMenuIn();
                       screen->ListenToTaps(true);
                     });
}

// ---- Backend

bool FactionSelectScreen::UserHasBeenCreated() {
  const auto* manager = Hub::Find<NUEDataManager>();
  // False as long as the manager, its data or the chosen faction is missing, so it can be polled
  // at any stage of the login.
  return manager && manager->Data() && manager->Data()->chosenFaction;
}

void FactionSelectScreen::CreateUser() {
  // Overwrites a Refused left by an earlier attempt; otherwise ChooseFaction would report the old
  // refusal again.
  creation_ = Creation::Pending;
  auto* player = Hub::Find<PlayerDataManager>();
  player->SwitchFaction(faction, "NUE", "", {this, &FactionSelectScreen::OnCreated});
}

// Everything the player owns now belongs to the chosen faction, and is fetched again.
void FactionSelectScreen::OnCreated(const std::string& error,
                                    const WorldShared::PrepareContinentContextData* continent) {
  // A missing continent is what marks a refusal. The error text is not looked at in the other
  // case.
  if (!continent) {
    refusalMessage_ = error;
    creation_ = Creation::Refused;
    return;
  }
  if (auto* user = Hub::Instance()->LoginManager->LocalUser()) {
    user->Faction = faction;
    // Only a user without a name is given one, so an existing name survives the switch of faction.
    if (!user->HasName()) NetZentroFusionCog::GetInstance()->NameUser();
  }
  Hux::UIAtlasManager::Instance()->RunConfig("FrontEnd", faction);
  Hub::Find<CampaignManager>()->IndexRules();
  Hub::Find<WorldManager>()->SetWorldData(*continent);
  Hub::Instance()->ChatManager->Reconnect();

  // ChooseFaction doesn't wait for these three; only the four fetches below count towards
  // Creation::Done.
  Hub::Instance()->ResourcesManager->Fetch();
  Hub::Instance()->InventoryManager->Sync();
  Hub::Find<StoreManager>()->Sync("", [](const auto&) {});
  // Must equal the number of Sync calls that receive onFetched. The callback's copies share this
  // counter through the pointer: after three answers it stands at 1 and creation_ is still
  // Pending, and the fourth sets Done. With a higher number the routine would wait forever.
  const auto pendingCount = std::make_shared<int>(4);
  const auto onFetched = [pendingCount, screen = Ref<FactionSelectScreen>(this)](const auto&) {
    if (--*pendingCount == 0 && screen) screen->creation_ = Creation::Done;
  };
  Hub::Find<BaseManager>()->Sync(onFetched);
  Hub::Find<CommanderManager>()->Sync(onFetched);
  Hub::Find<PlayerDataManager>()->Sync(onFetched);
  Hub::Find<NUEDataManager>()->Sync(onFetched);
}

}  // namespace WylApp
