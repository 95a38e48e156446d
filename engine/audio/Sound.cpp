/*
 * Turns the bytes of a sound file into interleaved 16-bit samples, and samples back into a WAV
 * file. ReadSound looks at the first four bytes to choose the Ogg decoder or the WAV decoder, and
 * passes other input on as the text of a recipe. Both decoders reduce the sound to at most two
 * channels, keep the sample rate of the file and limit the number of frames. Errors leave as
 * exceptions, and unique_ptr frees what the libraries allocated.
 */
#include "engine/audio/Sound.h"

#include <fmt/format.h>
#include <SDL2/SDL_audio.h>

#include <algorithm>
#include <cstring>
#include <memory>
#include <stdexcept>

#pragma GCC diagnostic push
#pragma GCC diagnostic ignored "-Wunused-value"
#pragma GCC diagnostic ignored "-Wunused-function"
#define STB_VORBIS_NO_STDIO
#define STB_VORBIS_NO_PUSHDATA_API
#include <stb/stb_vorbis.h>
#pragma GCC diagnostic pop
// stb_vorbis leaves macros with short names behind, which would break other files of the same batch.
#undef L
#undef C
#undef R

namespace engine::audio {
namespace {

// The limit counts frames: 44100 * 60 * 15 = 39,690,000, which is 15 minutes at kSampleRate.
constexpr std::size_t kMaxFrameCount = std::size_t{kSampleRate} * 60 * 15;

void CheckLength(std::size_t frames) {
  if (frames > kMaxFrameCount) throw std::runtime_error("the sound is longer than 15 minutes");
}

Sound ReadOgg(BytesView file) {
  int error = 0;
  // The decoder reads straight from the memory of `file`, which must therefore stay valid until
  // the loop below is done.
  const std::unique_ptr<stb_vorbis, void (*)(stb_vorbis*)> ogg(
      stb_vorbis_open_memory(file.data(), static_cast<int>(file.size()), &error, nullptr), stb_vorbis_close);
  if (!ogg) throw std::runtime_error(fmt::format("not a readable Ogg Vorbis file ({})", error));
  const stb_vorbis_info info = stb_vorbis_get_info(ogg.get());
  Sound sound{{}, std::min(info.channels, 2), static_cast<int>(info.sample_rate)};
  std::int16_t block[4096];
  // The last argument counts samples of all channels together, but the result counts frames. A
  // stereo block thus holds up to 2048 frames, or 4096 samples. A result of 0 means the end of the
  // stream.
  while (const int frames = stb_vorbis_get_samples_short_interleaved(ogg.get(), sound.channels, block,
                                                                     static_cast<int>(std::size(block)))) {
    sound.samples.insert(sound.samples.end(), block, block + std::ptrdiff_t{frames} * sound.channels);
    // Checked after each block, so that an overlong file fails before all of it is unpacked into
    // memory.
    CheckLength(sound.FrameCount());
  }
  return sound;
}

Sound ReadWav(BytesView file) {
  SDL_AudioSpec spec{};
  Uint8* data = nullptr;
  Uint32 size = 0;
  // The 1 lets SDL free the reader, also if loading fails.
  if (!SDL_LoadWAV_RW(SDL_RWFromConstMem(file.data(), static_cast<int>(file.size())), 1, &spec, &data, &size)) {
    throw std::runtime_error(SDL_GetError());
  }
  const std::unique_ptr<Uint8, void (*)(Uint8*)> owner(data, SDL_FreeWAV);
  Sound sound{{}, std::min<int>(spec.channels, 2), spec.freq};
  // Source and target have the same rate, so this changes the sample format and the channels but
  // does not resample.
  SDL_AudioCVT conversion{};
  if (SDL_BuildAudioCVT(&conversion, spec.format, spec.channels, spec.freq, AUDIO_S16SYS,
                        static_cast<Uint8>(sound.channels), spec.freq) < 0) {
    throw std::runtime_error(SDL_GetError());
  }
  // SDL converts in place, so the buffer needs room for the largest intermediate result: 1000
  // bytes with a len_mult of 4 take 4000.
  std::vector<Uint8> converted(std::size_t{size} * std::max(conversion.len_mult, 1));
  std::memcpy(converted.data(), data, size);
  conversion.buf = converted.data();
  conversion.len = static_cast<int>(size);
  if (conversion.needed) {
    SDL_ConvertAudio(&conversion);
  } else {
    // Set by hand because SDL_ConvertAudio, which otherwise sets it, is skipped. The code below
    // then works for both cases.
    conversion.len_cvt = conversion.len;
  }
  sound.samples.resize(static_cast<std::size_t>(conversion.len_cvt) / sizeof(std::int16_t));
  std::memcpy(sound.samples.data(), converted.data(), sound.samples.size() * sizeof(std::int16_t));
  CheckLength(sound.FrameCount());
  return sound;
}

}  // namespace

Sound ReadSound(BytesView file) {
  // Input shorter than four bytes matches neither signature, so even an empty file is handled as a
  // recipe.
  const std::string_view text(reinterpret_cast<const char*>(file.data()), file.size());
  Sound sound = text.starts_with("OggS")   ? ReadOgg(file)
                : text.starts_with("RIFF") ? ReadWav(file)
                                           : SynthesizeSound(text);
  // Seconds() divides by the rate. The rate of an Ogg file is unsigned, so one above 2,147,483,647
  // turns negative in the cast and is refused here too.
  if (sound.sampleRate <= 0) throw std::runtime_error("the sample rate must be above 0");
  return sound;
}

Bytes WriteWav(const Sound& sound) {
  const auto size = static_cast<std::uint32_t>(sound.samples.size() * sizeof(std::int16_t));
  Bytes file;
  // Appends a value as it lies in memory, so its type decides the width of the header field. WAV
  // fields are little-endian, so this relies on a little-endian machine.
  const auto add = [&](auto value) {
    const auto* bytes = reinterpret_cast<const std::uint8_t*>(&value);
    file.insert(file.end(), bytes, bytes + sizeof value);
  };
  const auto addText = [&](std::string_view text) { file.insert(file.end(), text.begin(), text.end()); };
  const auto channels = static_cast<std::uint16_t>(sound.channels);
  const auto step = static_cast<std::uint16_t>(channels * sizeof(std::int16_t));
  const auto rate = static_cast<std::uint32_t>(sound.sampleRate);
  // The RIFF size leaves out its own 8 bytes, hence 36 + size for a header of 44. For 100 stereo
  // frames at 44100 Hz, size is 400, the RIFF size 436, step 4 and the byte rate 176400.
  addText("RIFF"), add(std::uint32_t{36} + size), addText("WAVEfmt "), add(std::uint32_t{16});
  add(std::uint16_t{1}), add(channels), add(rate), add(rate * step), add(step), add(std::uint16_t{16});
  addText("data"), add(size);
  const auto* samples = reinterpret_cast<const std::uint8_t*>(sound.samples.data());
  file.insert(file.end(), samples, samples + size);
  return file;
}

}  // namespace engine::audio
