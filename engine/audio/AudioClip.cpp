/*
 * Registers the decoder for "sounds" during static initialization; the bool exists only to run it.
 */
#include "engine/audio/AudioClip.h"

#include "engine/assets/Resources.h"

namespace engine {

static const bool areSoundsDecoded =
    resources::AddDecoder<AudioClip>("sounds", [](const AssetFile& file) { return audio::ReadSound(file.bytes); });

}  // namespace engine
