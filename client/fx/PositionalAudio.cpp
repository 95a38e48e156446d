/*
 * Places the audio sources of map objects once at start and plays them, either continuously or on
 * clip events. Both components get their source from PlaceSource() and must cope with having none.
 * The ambient one also listens for settings changes and mutes its source, while the event one asks
 * for the setting at each event.
 */
#include "client/fx/PositionalAudio.h"

#include "client/fx/ClipEvents.h"
#include "client/kernel/WylLogger.h"
#include "client/ui/view/Dispatcher.h"
#include "client/world/map/objects/WorldViewUtils.h"
#include "engine/core/Random.h"
#include "engine/scene/SceneObject.h"

REGISTER_CLASS(PositionalAmbientAudio, engine::Component);
REGISTER_CLASS(PositionalAudioByEvents, engine::Component);

using ReactiveViewLayer::Dispatcher;
using WylCommon::WylLogger;

// Returns the first source on or below the object, after moving it as the header describes.
static engine::AudioSource* PlaceSource(const engine::SceneObject& object) {
  auto* source = object.GetInChildren<engine::AudioSource>();
  if (source && &source->Owner() != &object) {
    // The camera offset is a world direction, so it is turned into the object's own axes before it
    // serves as a local position.
    source->Owner().SetLocalPosition(object.DirectionToLocal(WorldViewUtils::GetWorldCameraPositionOffset()));
  }
  return source;
}

void PositionalAmbientAudio::OnCreate() { Dispatcher::RegisterHandler(this, &PositionalAmbientAudio::FollowSettings); }

void PositionalAmbientAudio::OnStart() {
  source_ = PlaceSource(Owner());
  if (!source_) return WylLogger::GetLogger<PositionalAmbientAudio>().Error("audiosource == null go=" + ObjectName());
  // A settings message that arrives before this point finds no source and does nothing, so the
  // current setting is applied here.
  FollowSettings({});
  SettingsUtils::IsSoundFXEnabled() ? source_->Play() : source_->Stop();
}

void PositionalAmbientAudio::OnDestroy() {
  Dispatcher::UnregisterHandler(this, &PositionalAmbientAudio::FollowSettings);
}

void PositionalAmbientAudio::FollowSettings(const SettingsUtils::SettingsChanged&) {
  if (source_) source_->isMuted = !SettingsUtils::IsSoundFXEnabled();
}

void PositionalAudioByEvents::OnStart() { audioSource = PlaceSource(Owner()); }

void PositionalAudioByEvents::PlayAudioEvent(const std::string& playEvent) {
  if (!SettingsUtils::IsSoundFXEnabled()) return;
  // Events count from 1 and the vector from 0: "1" gives index 0, and "0" gives -1, which is
  // reported as out of bounds.
  const int index = ClipEvents::ParseNumber(playEvent) - 1;
  const PositionalAudioEvent* event = ClipEvents::FindByIndex(positionalAudioEvents, index);
  if (!event) {
    return WylLogger::GetLogger<PositionalAudioByEvents>().Error("{} has no sound {}: out of bounds", ObjectName(),
                                                                 index);
  }
  if (!audioSource || event->eventAudioClips.empty() || engine::random::Value() < event->chanceToPlayBlankAudio) return;
  const int clipIndex = engine::random::Range(0, static_cast<int>(event->eventAudioClips.size()));
  const auto& clip = event->eventAudioClips[clipIndex];
  if (clip) audioSource->PlayOneShot(*clip);
}
