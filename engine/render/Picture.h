#pragma once

#include <cstddef>
#include <cstdint>
#include <vector>

#include "engine/core/Bytes.h"
#include "engine/core/Math.h"

namespace engine {

struct Pixel {
  std::uint8_t r = 0, g = 0, b = 0, a = 255;
  Pixel() = default;
  Pixel(std::uint8_t red, std::uint8_t green, std::uint8_t blue, std::uint8_t alpha = 255)
      : r(red), g(green), b(blue), a(alpha) {}
  explicit Pixel(const Color& color);  // rounds to the nearest values
  Color ToColor() const;
  bool operator==(const Pixel&) const = default;
};

// A picture in memory, row by row from the bottom left corner.
struct Picture {
  int width = 0, height = 0;
  std::vector<Pixel> pixels;

  Picture() = default;
  Picture(int width, int height) : width(width), height(height), pixels(static_cast<std::size_t>(width * height)) {}
  Pixel& At(int x, int y) { return pixels[y * width + x]; }
  const Pixel& At(int x, int y) const { return pixels[y * width + x]; }
};

// Reads a PNG or JPEG file. Throws if it is invalid. Any thread may call it.
Picture DecodePicture(BytesView file);
Bytes EncodePng(const Picture& picture);  // any thread may call it

}  // namespace engine
