#include "engine/render/Picture.h"

#include <jerror.h>
#include <jpeglib.h>

#include <algorithm>
#include <cmath>
#include <cstdlib>
#include <cstring>
#include <memory>
#include <stdexcept>
#include <string>

// stb_image trusts its input. These replacements of its memory functions limit the size of unpacked files, and skip
// empty blocks, which it would copy to a null pointer.
static void* Resize(void* memory, std::size_t size) {
  constexpr std::size_t kMaxSize = 256 << 20;
  return size <= kMaxSize ? std::realloc(memory, size) : nullptr;
}
static void* Copy(void* to, const void* from, std::size_t size) { return size > 0 ? std::memcpy(to, from, size) : to; }

#define STB_IMAGE_IMPLEMENTATION
#define STB_IMAGE_STATIC
#define STBI_ONLY_PNG
#define STBI_NO_STDIO
#define STBI_FAILURE_USERMSG
#define STBI_MAX_DIMENSIONS 4096  // pixels per side, in JPEG files too: no screen needs more
#define STBI_MALLOC(size) Resize(nullptr, size)
#define STBI_REALLOC(memory, size) Resize(memory, size)
#define STBI_FREE(memory) std::free(memory)
#define STB_IMAGE_WRITE_IMPLEMENTATION
#define STB_IMAGE_WRITE_STATIC
#define STBI_WRITE_NO_STDIO
#pragma GCC diagnostic push
#pragma GCC diagnostic ignored "-Wunused-function"
#pragma GCC diagnostic ignored "-Wmissing-field-initializers"
#define memcpy Copy
#include <stb/stb_image.h>
#undef memcpy
#include <stb/stb_image_write.h>
#pragma GCC diagnostic pop

namespace engine {
namespace {

std::uint8_t ToByte(float value) { return static_cast<std::uint8_t>(std::lround(Clamp01(value) * 255)); }

Picture DecodePng(BytesView file) {
  int width = 0, height = 0;
  stbi_set_flip_vertically_on_load_thread(1);
  const std::unique_ptr<stbi_uc, void (*)(void*)> decoded(
      stbi_load_from_memory(file.data(), static_cast<int>(file.size()), &width, &height, nullptr, sizeof(Pixel)),
      stbi_image_free);
  if (!decoded) throw std::runtime_error(stbi_failure_reason());
  Picture picture(width, height);
  std::memcpy(static_cast<void*>(picture.pixels.data()), decoded.get(), picture.pixels.size() * sizeof(Pixel));
  return picture;
}

// Throws an exception through libjpeg, which must not continue after an error.
[[noreturn]] void FailJpeg(j_common_ptr decoder) {
  char message[JMSG_LENGTH_MAX];
  decoder->err->format_message(decoder, message);
  throw std::runtime_error(message);
}

// Ignores warnings, so that unusual files are shown as well as possible, but rejects truncated files.
void CheckWarning(j_common_ptr decoder, int) {
  if (decoder->err->msg_code == JWRN_JPEG_EOF) FailJpeg(decoder);
}

// Rejects files with very many scans: even small ones could keep the decoder busy for a long time.
void CheckScans(j_common_ptr decoder) {
  constexpr int kMaxScans = 100;
  const int scans = reinterpret_cast<j_decompress_ptr>(decoder)->input_scan_number;
  if (scans > kMaxScans) throw std::runtime_error("too many scans");
}

Picture DecodeJpeg(BytesView file) {
  jpeg_error_mgr errors{};
  jpeg_progress_mgr progress{};
  jpeg_decompress_struct decoder{};
  decoder.err = jpeg_std_error(&errors);
  errors.error_exit = FailJpeg;
  errors.emit_message = CheckWarning;
  jpeg_create_decompress(&decoder);
  const std::shared_ptr<void> end(nullptr, [&](void*) { jpeg_destroy_decompress(&decoder); });
  decoder.progress = &progress;
  progress.progress_monitor = CheckScans;
  jpeg_mem_src(&decoder, file.data(), file.size());
  jpeg_read_header(&decoder, TRUE);
  const auto largerSide = std::max(decoder.image_width, decoder.image_height);
  if (largerSide > STBI_MAX_DIMENSIONS) throw std::runtime_error("Very large image");

  Picture picture(static_cast<int>(decoder.image_width), static_cast<int>(decoder.image_height));
  const bool isCmyk = decoder.num_components == 4;
  decoder.out_color_space = isCmyk ? JCS_CMYK : JCS_EXT_RGBA;
  jpeg_start_decompress(&decoder);
  for (int y = picture.height - 1; y >= 0; --y) {  // the file begins with the top row
    JSAMPROW row = &picture.At(0, y).r;
    jpeg_read_scanlines(&decoder, &row, 1);
  }
  if (isCmyk) {  // the values are inverted (255: no ink), and black is in the alpha channel
    const auto withBlack = [](int color, int black) { return static_cast<std::uint8_t>(color * black / 255); };
    for (Pixel& it : picture.pixels) it = {withBlack(it.r, it.a), withBlack(it.g, it.a), withBlack(it.b, it.a)};
  }
  return picture;
}

}  // namespace

Pixel::Pixel(const Color& color) : r(ToByte(color.r)), g(ToByte(color.g)), b(ToByte(color.b)), a(ToByte(color.a)) {}

Color Pixel::ToColor() const {
  const auto toFraction = [](std::uint8_t level) { return static_cast<float>(level) / 255; };
  return {toFraction(r), toFraction(g), toFraction(b), toFraction(a)};
}

Picture DecodePicture(BytesView file) {
  const bool isJpeg = file.size() > 2 && file[0] == 0xFF && file[1] == 0xD8;
  try {
    return isJpeg ? DecodeJpeg(file) : DecodePng(file);
  } catch (const std::runtime_error& error) {
    throw std::runtime_error(std::string("not a PNG or JPEG picture: ") + error.what());
  }
}

Bytes EncodePng(const Picture& picture) {
  Bytes file;
  if (picture.pixels.empty()) return file;
  const auto append = [](void* to, void* data, int size) {
    const auto* bytes = static_cast<const std::uint8_t*>(data);
    static_cast<Bytes*>(to)->insert(static_cast<Bytes*>(to)->end(), bytes, bytes + size);
  };
  const int row = picture.width * static_cast<int>(sizeof(Pixel));
  stbi_write_png_to_func(append, &file, picture.width, picture.height, sizeof(Pixel),
                         &picture.At(0, picture.height - 1),
                         -row);  // PNG files begin with the top row
  return file;
}

}  // namespace engine
