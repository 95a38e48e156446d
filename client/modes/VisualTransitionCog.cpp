/*
 * Covers the screen while modes change, with a fade, clouds or a page that carries a picture of
 * the screen, and uncovers it again. StartTransition covers, ContinueTransition uncovers and
 * StopTransition puts everything away; the caller waits in between by asking IsTransitionPlaying.
 * Turning a page needs a picture of the place behind it: the page routines request it in each
 * frame, and HandleBackgroundSet puts it on the page. m_animationDelay keeps a transition playing
 * while no clip runs yet, and m_capturedCamera is set while a picture is awaited.
 */
#include "client/modes/VisualTransitionCog.h"

#include "client/assets/TextureUtils.h"
#include "client/core/runtime/Coroutines.h"
#include "client/fx/AudioManager.h"
#include "client/session/LocalPlayerUtils.h"
#include "client/startup/LoadingScreen.h"
#include "client/ui/kit/PlayerFaction.h"
#include "client/ui/view/Dispatcher.h"
#include "client/ui/window/WindowManager.h"
#include "client/world/camera/BackgroundManager.h"
#include "client/world/camera/MainGameCamera.h"
#include "client/world/input/InputEventDispatcher.h"
#include "engine/assets/Resources.h"
#include "engine/core/Find.h"
#include "engine/core/Screen.h"
#include "engine/core/Time.h"
#include "engine/render/Texture.h"

namespace WylGameplay {

using engine::SceneObject;
using Hux::LoadingScreen;
using ReactiveViewLayer::Dispatcher;

// The effect is kept across scenes, because scenes change while it covers the screen, and stays
// hidden until a transition needs it. Returns null if there is no prefab.
static SceneObject* MakeEffect(const std::string& path) {
  SceneObject* prefab = engine::resources::LoadTemplate(path);
  if (!prefab) return nullptr;
  SceneObject* effect = prefab->Instantiate();
  effect->KeepAcrossScenes();
  effect->SetActive(false);
  return effect;
}

// Captures the current screen, with all windows.
static engine::Held<engine::Texture> Screenshot() {
  const int width = engine::screen::Width();
  const int height = engine::screen::Height();
  auto* picture =
      engine::MakeAsset<engine::Texture>(width, height, engine::Texture::Format::RGB24, /*hasMipLevels=*/false);
  return Hux::TextureUtils::FromRenderTexture(nullptr, *picture, /*readable=*/false);
}

VisualTransitionCog::VisualTransitionCog() {
  Dispatcher::RegisterHandler(this, &VisualTransitionCog::OnCampaignBackgroundReady);
  Dispatcher::RegisterHandler(this, &VisualTransitionCog::HandleBackgroundSet);
}

VisualTransitionCog::~VisualTransitionCog() {
  Dispatcher::UnregisterHandler(this, &VisualTransitionCog::OnCampaignBackgroundReady);
  Dispatcher::UnregisterHandler(this, &VisualTransitionCog::HandleBackgroundSet);
}

void VisualTransitionCog::Cog_Prepare(WylCommon::CogManager&) {
  transitionRoot = MakeEffect("Prefabs/Shared/TransitionRoot");
  if (transitionRoot) m_rootAnimation = transitionRoot->GetInChildren<engine::Animation>(engine::Inactive::Included);
  SetupCampaignTransition(PlayerFaction::Tehlani, "Prefabs/Shared/Transition_Tehlani_Campaign");
  SetupCampaignTransition(PlayerFaction::Kovant, "Prefabs/Shared/Transition_Kovant_Campaign");
}

// Without a prefab the faction gets no entry, and ShowPage then plays the sound but shows no page.
void VisualTransitionCog::SetupCampaignTransition(const std::string& faction, const std::string& path) {
  SceneObject* root = MakeEffect(path);
  if (!root) return;
  // MakeEffect has already switched the root off, so the search has to include inactive parts.
  _campaignTransitions[faction] = {root, root->GetInChildren<toolkit::TextureWidget>(engine::Inactive::Included),
                                   root->GetInChildren<engine::Animation>(engine::Inactive::Included)};
}

void VisualTransitionCog::StartTransition(TransitionType type) {
  // While this is false, the tick leaves a finished cover in place, so the screen stays covered
  // until ContinueTransition.
  m_isUncovering = false;
  m_transitionType = type;
  switch (type) {
    case TransitionType::Fade:
      // Without a loading screen no fade runs, and the mode change does not wait for one.
      if (!LoadingScreen::Instance()) break;
      Hux::WindowManager::Instance()->ShowLoadingScreen(/*show=*/true, kLoadingReason);
      LoadingScreen::Instance()->FadeIn(kFadeDuration);
      break;
    case TransitionType::PushIn: ShowClouds("TransitionReverseAnim1", "ui_transition_in"); break;
    case TransitionType::PullOut: ShowClouds("TransitionAnim1", "ui_transition_out"); break;
    case TransitionType::CampaignIn: ShowPage("Transition_Region_2_Campaign_01", "ui_transition_in"); break;
    case TransitionType::CampaignOut: ShowPage("Transition_Campaign_2_Region_01", "ui_transition_out"); break;
    default:
      engine::log::Error("Unknown TransitionType: {}",
                         type == TransitionType::None ? "None" : std::to_string(static_cast<int>(type)));
  }
  UpdateTransitionPlayingStatus();
}

void VisualTransitionCog::ContinueTransition() {
  m_isUncovering = true;
  switch (m_transitionType) {
    case TransitionType::Fade:
      if (LoadingScreen::Instance()) LoadingScreen::Instance()->FadeOut(kFadeDuration);
      break;
    case TransitionType::PushIn: Play("TransitionReverseAnim2"); break;
    case TransitionType::PullOut: Play("TransitionAnim2"); break;
    case TransitionType::CampaignIn: m_page = Hux::Coroutines::Run(TurnPageToCampaign()); break;
    case TransitionType::CampaignOut: m_page = Hux::Coroutines::Run(TurnPageToRegion()); break;
    case TransitionType::None: break;
  }
  UpdateTransitionPlayingStatus();
}

void VisualTransitionCog::StopTransition() {
  m_isUncovering = m_animationDelay = false;
  const auto* map = CampaignPopup::Instance();
  // The exchange comes first, so the camera is forgotten even if the map is gone. Only the map's
  // camera is switched off, even if the main camera was to be captured.
  if (std::exchange(m_capturedCamera, nullptr) && map) {  // the picture has not arrived
    map->GetScreenShotCamera()->Owner().SetActive(false);
  }
  // On the way to the region, the routine may still be waiting for its picture when the clip ends.
  Hux::Coroutines::Stop(std::exchange(m_page, {}));
  if (m_transitionType == TransitionType::Fade) {
    if (auto* windows = Hux::WindowManager::Instance()) windows->ShowLoadingScreen(/*show=*/false, kLoadingReason);
  }
  // Hides clouds and page even after a fade, which may have begun while they were still there.
  if (transitionRoot) transitionRoot->SetActive(false);
  for (const auto& [faction, page] : _campaignTransitions) {
    if (page._root) page._root->SetActive(false);
    if (page._renderer) page._renderer->SetMainTexture({});
  }
  UpdateTransitionPlayingStatus();
}

void VisualTransitionCog::ShowClouds(std::string_view clip, std::string_view sound) {
  AudioManager::Play(sound);
  m_animation = m_rootAnimation;
  if (transitionRoot) transitionRoot->SetActive(true);
  Play(clip);
}

// ---- The page between the base and the campaign

void VisualTransitionCog::ShowPage(std::string_view clip, std::string_view sound) {
  AudioManager::Play(sound);
  const CampaignTransition* page = engine::FindByKey(_campaignTransitions, LocalPlayerUtils::Faction());
  m_animation = page ? page->_animation : nullptr;
  if (!m_animation) return;
  // The picture is taken before the page is shown, or the page would be in its own picture.
  SetCampaignTransitionScreenshot(Screenshot());
  page->_root->SetActive(true);
  Play(clip);
}

void VisualTransitionCog::SetCampaignTransitionScreenshot(const engine::Held<engine::Texture>& picture) {
  const CampaignTransition* page = engine::FindByKey(_campaignTransitions, LocalPlayerUtils::Faction());
  if (page && page->_renderer) page->_renderer->SetMainTexture(picture);
}

// Turns the page back once there is a picture of the campaign map at the player's node. If none arrives in time, ends
// the transition without turning the page.
engine::Routine VisualTransitionCog::TurnPageToCampaign() {
  constexpr float kTimeoutSeconds = 5;
  // Has to be set first: it makes IsTransitionPlaying true during the wait, and
  // OnCampaignBackgroundReady keeps the camera only while it is set.
  m_animationDelay = true;
  const float deadline = engine::time::Game() + kTimeoutSeconds;
  const auto* map = CampaignPopup::Instance();
  // The map may have become ready before this routine began, so this does not rely on its message
  // alone.
  if (map && map->IsReady()) OnCampaignBackgroundReady({map->GetScreenShotCamera()});
  // HandleBackgroundSet clears m_animationDelay when the picture arrives. After the timeout no
  // second clip starts, so the transition counts as over and the page is put away.
  while (m_animationDelay && engine::time::Game() < deadline) {
    RequestCapture();
    co_await engine::NextFrame();
  }
  m_animationDelay = false;
  UpdateTransitionPlayingStatus();
}

// Turns the page back once the base has all its buildings. The picture of the base follows while the page is still
// almost edge-on.
engine::Routine VisualTransitionCog::TurnPageToRegion() {
  constexpr int kFramesUntilBaseIsBuilt = 5;
  m_animationDelay = true;
  for (int i = 0; i < kFramesUntilBaseIsBuilt; ++i) co_await engine::NextFrame();
  Play("Transition_Campaign_2_Region_02");
  // Has to be false before the picture arrives, because HandleBackgroundSet would otherwise start
  // the campaign's clip over this one.
  m_animationDelay = false;
  if (const auto* camera = MainGameCamera::Instance()) m_capturedCamera = camera->Camera();
  UpdateTransitionPlayingStatus();
  // The clip is already running, so a late picture does not hold up the transition. StopTransition
  // ends this wait if none comes.
  while (m_capturedCamera) {
    RequestCapture();
    co_await engine::NextFrame();
  }
}

void VisualTransitionCog::OnCampaignBackgroundReady(const CampaignPopup::OnReady& ready) {
  if (m_animationDelay) {
    m_capturedCamera = ready.ScreenShotCamera;
  } else {
    ready.ScreenShotCamera->Owner().SetActive(false);  // until a page waits for the picture
  }
}

// Call this in each frame until the picture comes: the background manager ignores requests within half a second of its
// last picture, and any new picture switches the campaign's camera off.
void VisualTransitionCog::RequestCapture() const {
  BackgroundManager* background = BackgroundManager::Instance();
  if (!m_capturedCamera || !background) return;
  m_capturedCamera->Owner().SetActive(true);
  background->GetBackgroundCapture(m_capturedCamera.Get());
}

void VisualTransitionCog::HandleBackgroundSet(const OnBackgroundSet&) {
  // A picture that no page waits for is ignored. Clearing the camera also ends the wait in
  // TurnPageToRegion.
  if (!std::exchange(m_capturedCamera, nullptr)) return;
  engine::log::Info("[Screenshot complete]{}", engine::time::FrameNumber());
  SetCampaignTransitionScreenshot(BackgroundManager::Instance()->Background->MainTexture());
  // The new picture is on the page before this clip starts. On the way to the region the delay is
  // already over and the page is turning, so only the picture changes.
  if (std::exchange(m_animationDelay, false)) Play("Transition_Region_2_Campaign_02");
  UpdateTransitionPlayingStatus();
}

// ---- Whether a transition is playing

void VisualTransitionCog::Play(std::string_view clip) const {
  if (m_animation) m_animation->Play(clip);
}

bool VisualTransitionCog::IsTransitionPlaying() const {
  if (m_transitionActiveOverride) return true;
  // A fade is judged by the loading screen, the other types by the delay and their clip. With
  // neither a delay nor an animation, nothing is playing.
  if (m_transitionType != TransitionType::Fade) return m_animationDelay || (m_animation && m_animation->IsPlaying());
  const auto state = LoadingScreen::Instance() ? LoadingScreen::Instance()->FadeState() : LoadingScreen::State::None;
  return state == LoadingScreen::State::FadeIn || state == LoadingScreen::State::FadeOut;
}

// While this is set, IsTransitionPlaying stays true, so TransitionModes cannot leave either visual
// stage.
void VisualTransitionCog::SetTransitioningOverride(bool active) {
  m_transitionActiveOverride = active;
  UpdateTransitionPlayingStatus();
}

void VisualTransitionCog::Cog_UpdateTickMain(WylCommon::CogManager&, float) {
  if (m_isUncovering && !IsTransitionPlaying()) StopTransition();  // in case the caller is gone
  // Input is switched only when the status differs from the last tick, so a change that is undone
  // between two ticks sends nothing.
  if (m_isPlaying == m_wasPlaying) return;
  m_wasPlaying = m_isPlaying;
  Dispatcher::Dispatch(InputEventDispatcher::SetInputActive{.Active = !m_isPlaying});
}

}  // namespace WylGameplay
