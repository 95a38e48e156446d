#pragma once

#include <gtest/gtest.h>

#include <memory>
#include <ostream>

#include "engine/core/Screen.h"
#include "engine/render/Device.h"
#include "engine/render/Frame.h"
#include "engine/render/RenderTexture.h"
#include "engine/scene/World.h"

namespace engine {

// For tests that look at what is drawn: a screen of 32 x 32 pixels.
struct DrawTest : testing::Test {
  DrawTest() { screen::SetSize(32, 32); }

  // Reads a pixel of the active render target.
  static Pixel At(int x, int y) {
    Texture pixel(1, 1);
    pixel.ReadPixels({static_cast<float>(x), static_cast<float>(y), 1, 1});
    return pixel.GetPicture().At(0, 0);
  }

  std::unique_ptr<render::Device> device = render::Device::CreateOffscreen();
  World world;
};

inline void PrintTo(const Pixel& pixel, std::ostream* out) {
  *out << fmt::format("({}, {}, {}, {})", pixel.r, pixel.g, pixel.b, pixel.a);
}

}  // namespace engine
