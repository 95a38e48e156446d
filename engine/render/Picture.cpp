#include "engine/render/Picture.h"

#include <cmath>
#include <cstring>
#include <memory>
#include <stdexcept>
#include <string>

#define STB_IMAGE_IMPLEMENTATION
#define STB_IMAGE_STATIC
#define STBI_ONLY_PNG
#define STBI_ONLY_JPEG
#define STBI_NO_STDIO
#define STBI_MAX_DIMENSIONS 16384
#define STB_IMAGE_WRITE_IMPLEMENTATION
#define STB_IMAGE_WRITE_STATIC
#define STBI_WRITE_NO_STDIO
#pragma GCC diagnostic push
#pragma GCC diagnostic ignored "-Wunused-function"
#pragma GCC diagnostic ignored "-Wmissing-field-initializers"
#include <stb/stb_image.h>
#include <stb/stb_image_write.h>
#pragma GCC diagnostic pop

namespace engine {
namespace {

std::uint8_t Level(float value) { return static_cast<std::uint8_t>(std::lround(Clamp01(value) * 255)); }

}  // namespace

Pixel::Pixel(const Color& color) : r(Level(color.r)), g(Level(color.g)), b(Level(color.b)), a(Level(color.a)) {}

Color Pixel::ToColor() const {
  const auto part = [](std::uint8_t level) { return static_cast<float>(level) / 255; };
  return {part(r), part(g), part(b), part(a)};
}

Picture DecodePicture(BytesView file) {
  int width = 0, height = 0;
  stbi_set_flip_vertically_on_load_thread(1);
  const std::unique_ptr<stbi_uc, void (*)(void*)> decoded(
      stbi_load_from_memory(file.data(), static_cast<int>(file.size()), &width, &height, nullptr, sizeof(Pixel)),
      stbi_image_free);
  if (!decoded) throw std::runtime_error(std::string("no PNG or JPEG picture: ") + stbi_failure_reason());
  Picture picture(width, height);
  std::memcpy(static_cast<void*>(picture.pixels.data()), decoded.get(), picture.pixels.size() * sizeof(Pixel));
  return picture;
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
                         -row);  // it wants the top row first
  return file;
}

}  // namespace engine
