/*
 * Attaches interface sounds to click and press callbacks, and instantiates the template for each
 * sound.
 */
#include "client/fx/AudioClick.h"

#include "client/fx/AudioManager.h"

template <class Sound>
void InterfaceSound<Sound>::Play() {
  WylGameplay::AudioManager::Play(Sound::id);
}

template <class Sound>
typename InterfaceSound<Sound>::OnClick InterfaceSound<Sound>::Add(const OnClick& callback) {
  const OnClick sound = PlayForClick;
  // Removing the sound first prevents a duplicate, and adding it again puts it last, after the
  // handler.
  return callback - sound + sound;
}

template <class Sound>
typename InterfaceSound<Sound>::OnPress InterfaceSound<Sound>::AddOnPress(const OnPress& callback) {
  const OnPress sound = PlayForPress;
  return callback - sound + sound;
}

// The member bodies exist only in this file, so a new sound type needs its own line here to link.
template class InterfaceSound<AudioClick>;
template class InterfaceSound<AudioSelect>;
template class InterfaceSound<AudioSpend>;
template class InterfaceSound<AudioCollect>;
template class InterfaceSound<AudioExit>;
template class InterfaceSound<AudioError>;
