#include "client/modes/VisualTransitionCog.h"

#include "client/assets/TextureUtils.h"
#include "client/core/runtime/Coroutines.h"
#include "client/fx/AudioManager.h"
#include "client/progression/campaign/CampaignPopup.h"
#include "client/session/LocalPlayerUtils.h"
#include "client/startup/LoadingScreen.h"
#include "client/ui/kit/PlayerFaction.h"
#include "client/ui/view/Dispatcher.h"
#include "client/ui/window/WindowManager.h"
#include "client/world/input/InputEventDispatcher.h"
#include "engine/assets/Resources.h"
#include "engine/core/Screen.h"
#include "engine/core/Time.h"
#include "engine/render/Texture.h"

namespace WylGameplay {

using engine::SceneObject;
using Hux::LoadingScreen;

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
  auto* picture = engine::MakeAsset<engine::Texture>(width, height, engine::Texture::Format::RGB24, false);
  return Hux::TextureUtils::FromRenderTexture(nullptr, *picture, false);
}

void VisualTransitionCog::Cog_Prepare(WylCommon::CogManager&) {
  transitionRoot = MakeEffect("Prefabs/Shared/TransitionRoot");
  if (transitionRoot) m_rootAnimation = transitionRoot->GetInChildren<engine::Animation>(true);
  SetupCampaignTransition(PlayerFaction::Tehlani, "Prefabs/Shared/Transition_Tehlani_Campaign");
  SetupCampaignTransition(PlayerFaction::Kovant, "Prefabs/Shared/Transition_Kovant_Campaign");
}

void VisualTransitionCog::SetupCampaignTransition(const std::string& faction, const std::string& path) {
  SceneObject* root = MakeEffect(path);
  if (!root) return;
  _campaignTransitions[faction] = {root, root->GetInChildren<toolkit::TextureWidget>(true),
                                   root->GetInChildren<engine::Animation>(true)};
}

void VisualTransitionCog::StartTransition(TransitionType type) {
  m_isUncovering = false;
  m_transitionType = type;
  switch (type) {
    case TransitionType::Fade:
      if (!LoadingScreen::Instance()) break;
      Hux::WindowManager::Instance()->ShowLoadingScreen(true, kLoadingReason);
      LoadingScreen::Instance()->FadeIn(kFadeDuration);
      break;
    case TransitionType::PushIn: ShowClouds("TransitionReverseAnim1", "ui_transition_in"); break;
    case TransitionType::PullOut: ShowClouds("TransitionAnim1", "ui_transition_out"); break;
    case TransitionType::CampaignIn: ShowPage("Transition_Region_2_Campaign_01", "ui_transition_in"); break;
    case TransitionType::CampaignOut: ShowPage("Transition_Campaign_2_Region_01", "ui_transition_out"); break;
    case TransitionType::None: break;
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
    case TransitionType::CampaignIn: m_page = Hux::Coroutines::Run(TurnPage("Transition_Region_2_Campaign_02")); break;
    case TransitionType::CampaignOut: m_page = Hux::Coroutines::Run(TurnPage("Transition_Campaign_2_Region_02")); break;
    case TransitionType::None: break;
  }
  UpdateTransitionPlayingStatus();
}

void VisualTransitionCog::StopTransition() {
  m_isUncovering = m_animationDelay = false;
  Hux::Coroutines::Stop(std::exchange(m_page, {}));
  if (m_transitionType == TransitionType::Fade) {
    if (auto* windows = Hux::WindowManager::Instance()) windows->ShowLoadingScreen(false, kLoadingReason);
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

void VisualTransitionCog::ShowPage(std::string_view clip, std::string_view sound) {
  AudioManager::Play(sound);
  const auto page = _campaignTransitions.find(LocalPlayerUtils::Faction());
  m_animation = page == _campaignTransitions.end() ? nullptr : page->second._animation;
  if (!m_animation) return;
  page->second._renderer->SetMainTexture(Screenshot());
  page->second._root->SetActive(true);
  Play(clip);
}

// Turns the page once the view behind it is complete: the campaign map at the player's node, or the base with all
// buildings.
engine::Routine VisualTransitionCog::TurnPage(std::string_view clip) {
  constexpr float kTimeout = 5;  // seconds
  constexpr int kFramesUntilBaseIsBuilt = 5;
  m_animationDelay = true;
  if (m_transitionType == TransitionType::CampaignIn) {
    const float latest = engine::time::Game() + kTimeout;
    const auto isPreparing = [] { return CampaignPopup::Instance() && !CampaignPopup::Instance()->IsReady(); };
    while (isPreparing() && engine::time::Game() < latest) co_await engine::NextFrame();
  } else {
    for (int i = 0; i < kFramesUntilBaseIsBuilt; ++i) co_await engine::NextFrame();
  }
  m_animationDelay = false;
  Play(clip);
  UpdateTransitionPlayingStatus();
}

void VisualTransitionCog::Play(std::string_view clip) const {
  if (m_animation) m_animation->Play(clip);
}

bool VisualTransitionCog::IsTransitionPlaying() const {
  if (m_transitionActiveOverride) return true;
  if (m_transitionType != TransitionType::Fade) return m_animationDelay || (m_animation && m_animation->IsPlaying());
  const auto state = LoadingScreen::Instance() ? LoadingScreen::Instance()->FadeState() : LoadingScreen::State::None;
  return state == LoadingScreen::State::FadeIn || state == LoadingScreen::State::FadeOut;
}

void VisualTransitionCog::SetTransitioningOverride(bool active) {
  m_transitionActiveOverride = active;
  UpdateTransitionPlayingStatus();
}

void VisualTransitionCog::Cog_UpdateTickMain(WylCommon::CogManager&, float) {
  if (m_isUncovering && !IsTransitionPlaying()) StopTransition();  // in case the caller is gone
  if (m_isPlaying == m_wasPlaying) return;
  m_wasPlaying = m_isPlaying;
  ReactiveViewLayer::Dispatcher::Dispatch(InputEventDispatcher::SetInputActive{.active = !m_isPlaying});
}

}  // namespace WylGameplay
