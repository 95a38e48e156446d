#include "client/startup/cinematics/CinematicTracks.h"

#include <algorithm>

#include "client/fx/AudioManager.h"
#include "client/world/render/SceneHelper.h"
#include "engine/anim/Animator.h"
#include "engine/anim/ClipTracks.h"
#include "engine/core/Find.h"
#include "engine/core/Text.h"
#include "engine/scene/World.h"

namespace WylApp {

REGISTER_CLASS(CinematicTracks, engine::Component);

using engine::SceneObject;

void CinematicTracks::OnCreate() {
  animation_ = Owner().Get<engine::Animation>();
  for (const auto& child : Owner().Children()) {
    tracks_.push_back({.object = child.get(),
                       .source = child->Get<engine::AudioSource>(),
                       .ownCamera = child->Get<engine::Camera>()});
  }
}

// Only the first part of the path has to be active: "Town/Lights" is found even if the lights are switched off.
static SceneObject* FindInGame(std::string_view path) {
  const std::string_view topName = engine::TakeUntil('/', path);
  SceneObject* found = engine::World::Instance().Find(topName);
  return found && !path.empty() ? found->Find(path) : found;
}

void CinematicTracks::OnStart() {
  for (const auto& [track, path] : cast) Bind(track, FindInGame(path));
  if (playAutomatically) Play();
}

CinematicTracks::Track* CinematicTracks::Find(std::string_view track) {
  return engine::FindIf(tracks_, [&](const Track& own) { return own.object && own.Name() == track; });
}

void CinematicTracks::Unbind(Track& track) {
  if (track.boundCamera) track.boundCamera->fieldOfView = track.fieldOfView;
  track.bound = nullptr;
  track.boundCamera = nullptr;
}

void CinematicTracks::Bind(std::string_view track, SceneObject* object) {
  Track* found = Find(track);
  if (!found) return;
  Unbind(*found);
  found->bound = object;
  if (!object || !found->ownCamera) return;
  found->boundCamera = object->GetInChildren<engine::Camera>(engine::Inactive::Included);
  if (found->boundCamera) found->fieldOfView = found->boundCamera->fieldOfView;
}

void CinematicTracks::Play() {
  if (!animation_) return;
  animation_->Play();
  isMoving_ = true;
  SetEnabled(true);
}

void CinematicTracks::Stop() {
  if (animation_) animation_->Stop();
  isMoving_ = false;
}

bool CinematicTracks::IsPlaying() const { return animation_ && animation_->IsPlaying(); }

float CinematicTracks::Length() const {
  return animation_ && !animation_->clips.empty() && animation_->clips.front() ? animation_->clips.front()->Length()
                                                                               : 0;
}

// Checks last whether the clip is still playing, so that its final frame is applied, too.
void CinematicTracks::OnLateUpdate() {
  if (!isMoving_) return SetEnabled(false);
  for (const Track& track : tracks_) {
    if (!track.bound || !track.object) continue;
    engine::LocalTransform::Of(*track.object).ApplyTo(*track.bound);
    if (track.boundCamera) track.boundCamera->fieldOfView = track.ownCamera->fieldOfView;
  }
  if (light) {
    SceneHelper::SetTodOverride(light, light, 0);  // each frame, because the scene that it lights may still be loading
    lightOwner_ = this;
  }
  isMoving_ = IsPlaying();
}

void CinematicTracks::OnDestroy() {
  constexpr float kFadeSeconds = 1;
  std::ranges::for_each(tracks_, &CinematicTracks::Unbind);
  // If this is no longer the owner of the light, the next cinematic has already set its own.
  if (lightOwner_ == this) SceneHelper::ExitTodOverride(kFadeSeconds);
}

// ---- Animation events

SceneObject* CinematicTracks::FindActor(std::string_view track) {
  const Track* found = Find(track);
  if (!found) {
    engine::log::Error("The cinematic {} has no track {}", Owner().Path(), track);
    return nullptr;
  }
  return found->bound ? found->bound.Get() : found->object.Get();
}

void CinematicTracks::Sound(const std::string& id) {
  if (const Track* track = Find(id); track && track->source) {
    track->source->Play();
  } else {
    WylGameplay::AudioManager::Play(id);
  }
}

void CinematicTracks::Act(const std::string& trackAndClip) {
  const std::size_t slash = trackAndClip.find('/');
  const SceneObject* actor = FindActor(trackAndClip.substr(0, slash));
  if (!actor || slash == std::string::npos) return;
  const std::string clipName = trackAndClip.substr(slash + 1);
  if (auto* animator = actor->GetInChildren<engine::Animator>()) {
    animator->Play(clipName);
  } else if (auto* animation = actor->GetInChildren<engine::Animation>()) {
    animation->Play(clipName);
  }
}

void CinematicTracks::Show(const std::string& track) {
  if (SceneObject* actor = FindActor(track)) actor->SetActive(true);
}

void CinematicTracks::Hide(const std::string& track) {
  if (SceneObject* actor = FindActor(track)) actor->SetActive(false);
}

}  // namespace WylApp
