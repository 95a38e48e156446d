#include "engine/render/Frame.h"

#include <epoxy/gl.h>

#include "engine/core/Log.h"
#include "engine/core/Stream.h"
#include "engine/render/Device.h"
#include "engine/render/RenderTexture.h"

namespace engine::render {

void DrawFrame() {
  if (!Device::Current()) return;
  RenderTexture::SetActive(nullptr);
  RenderTexture::BindActiveToDraw();
  glClearColor(0, 0, 0, 1);
  glClear(GL_COLOR_BUFFER_BIT | GL_DEPTH_BUFFER_BIT | GL_STENCIL_BUFFER_BIT);
  RenderTexture::FreeUnusedTemporaries();
  if (Device::Current()->HasWindow()) RenderTexture::Screen().CopyToWindow();
}

bool SavePicture(const std::string& file) {
  if (!Device::Current()) {
    log::Error("there is no picture for {}: nothing is drawn", file);
    return false;
  }
  RenderTexture& screen = RenderTexture::Screen();
  RenderTexture* before = RenderTexture::Active();
  RenderTexture::SetActive(nullptr);
  Texture picture(screen.Width(), screen.Height(), Texture::Format::RGB24, false);
  picture.ReadPixels({0, 0, static_cast<float>(screen.Width()), static_cast<float>(screen.Height())});
  RenderTexture::SetActive(before);
  return Guarded("the picture " + file, [&] {
    FileStream stream = FileStream::Create(file);
    stream.Write(picture.EncodePng());
    stream.Close();
  });
}

}  // namespace engine::render
