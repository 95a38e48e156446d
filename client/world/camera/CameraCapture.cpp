/*
 * Takes a small blurred picture of a camera's view and hands it to the OnCapture listeners.
 * Capture puts a component beside the camera and then takes one of two ways: the spare camera
 * renders into a texture at the end of the frame, or OnPostRender reads the screen. Both go
 * through BlurredCapture and end in Finish. The static m_pendingCapture is shared by all instances
 * and lets only one capture run at a time.
 */
#include "client/world/camera/CameraCapture.h"

#include <algorithm>
#include <cmath>
#include <utility>

#include "client/assets/TextureUtils.h"
#include "client/fx/CurveManager.h"
#include "engine/core/NotifyAll.h"
#include "engine/core/Screen.h"
#include "engine/render/Blit.h"
#include "engine/render/Frame.h"
#include "engine/scene/World.h"

using engine::RenderTexture;
using engine::Texture;

REGISTER_CLASS(CaptureCameraRenderer, engine::Component);

static engine::Ref<CaptureCameraRenderer> captureCameraRenderer;

CaptureCameraRenderer* CaptureCameraRenderer::Instance() { return captureCameraRenderer.Get(); }

void CaptureCameraRenderer::OnEnable() {
  captureCameraRenderer = this;
  // The spare camera stays disabled and is rendered explicitly by RenderAtEndOfFrame.
  if (cam) cam->SetEnabled(false);
}

// ---- The picture

namespace {

struct PictureSize {
  int width, height;
};

PictureSize SizeFor(const engine::Camera& camera) {
  const int width = std::max(CurveManager::Instance().BlurResolution, 1);
  // The height is rounded up and at least 1: a width of 100 at an aspect of 1.5 gives 67 rows.
  return {width, std::max(static_cast<int>(std::ceil(static_cast<float>(width) / camera.Aspect())), 1)};
}

// Copies `from`, or the screen if it is null, to a new texture.
Texture* ReadCapture(RenderTexture* from, PictureSize size) {
  auto* picture = engine::MakeAsset<Texture>(size.width, size.height, Texture::Format::RGB24, from == nullptr);
  picture->SetWrap(Texture::Wrap::Clamp);
  return Hux::TextureUtils::FromRenderTexture(from, *picture, /*readable=*/true);
}

// Returns a blurred copy of `raw`, or of the screen if it is null. Releases `raw`.
Texture* BlurredCapture(RenderTexture* raw, PictureSize size, engine::Material* blur) {
  // The loop counter also selects the pass of the blur shader, so the limit of 2 allows passes 0
  // and 1. Without a material there is no blur.
  const int passes = blur ? std::clamp(CurveManager::Instance().BlurIterations, 0, 2) : 0;
  // With no pass to shrink the screen into a smaller texture, it is read at its full size.
  if (passes == 0 && !raw) return ReadCapture(nullptr, {engine::screen::Width(), engine::screen::Height()});
  if (blur) {
    blur->SetFloat("_Width", static_cast<float>(size.width));
    blur->SetFloat("_Height", static_cast<float>(size.height));
  }
  // Each pass draws into a new temporary texture and releases its source, so only the latest one
  // is left to release after the loop. If `raw` is null, the first pass reads the screen.
  for (int pass = 0; pass < passes; ++pass) {
    RenderTexture* next = RenderTexture::GetTemporary(size.width, size.height);
    if (raw) {
      engine::render::Blit(raw, next, blur, pass);
      RenderTexture::ReleaseTemporary(raw);
    } else {
      engine::render::BlitScreen(next, blur, pass);
    }
    raw = next;
  }
  Texture* picture = ReadCapture(raw, size);
  RenderTexture::ReleaseTemporary(raw);
  return picture;
}

}  // namespace

// ---- The capture

void CameraCapture::Init() {
  BlurMaterial = engine::MakeAsset<engine::Material>();
  BlurMaterial->SetShader(engine::Shader::Find("Quillwave/QuillwaveScreenBlur"));
}

void CameraCapture::Capture(engine::Camera* camera) {
  if (!camera) return;
  auto& capture = camera->Owner().GetOrAdd<CameraCapture>();
  // GetOrAdd reuses a component that is still waiting on this camera.
  if (CurveManager::Instance().BlurUseCameraRender) return capture.StartCapture(camera);
  capture.cam = camera;
  capture.usePostRender = true;
  // OnPostRender reads its picture from the screen, so the next frame has to be drawn there.
  engine::render::DrawNextFrameToScreen();
}

void CameraCapture::OnPostRender() {
  if (!usePostRender || m_pendingCapture || !cam) return;
  // m_isCapturing marks this instance as the one that set the shared flag; OnDisable relies on it.
  m_pendingCapture = m_isCapturing = true;
  Finish(BlurredCapture(nullptr, SizeFor(*cam), BlurMaterial.Get()));
}

void CameraCapture::StartCapture(engine::Camera* camera) {
  const CaptureCameraRenderer* spareRenderer = CaptureCameraRenderer::Instance();
  if (m_pendingCapture || !spareRenderer || !spareRenderer->cam || !IsActiveAndEnabled()) return;
  m_pendingCapture = m_isCapturing = true;
  // From here on, `cam` is the spare camera, which takes over the settings of the captured one.
  cam = spareRenderer->cam;
  cam->CopySettings(*camera);
  StartRoutine(RenderAtEndOfFrame());
}

engine::Routine CameraCapture::RenderAtEndOfFrame() {
  co_await engine::EndOfFrame();
  // The spare camera may have been destroyed during the wait.
  if (!cam) co_return engine::Destroy(this);
  const PictureSize size = SizeFor(*cam);
  RenderTexture* rawPicture =
      RenderTexture::GetTemporary(size.width, size.height, /*depthBits=*/24, RenderTexture::Format::ARGB32,
                                  std::max(CurveManager::Instance().BlurAntiAliasing, 1));
  const engine::Held<RenderTexture> previousTarget = std::exchange(cam->target, rawPicture);
  cam->Render();
  // The target is restored before BlurredCapture releases `rawPicture`, or the camera would keep
  // pointing to a released texture.
  cam->target = previousTarget;
  Finish(BlurredCapture(rawPicture, size, BlurMaterial.Get()));
}

void CameraCapture::Finish(Texture* picture) {
  const engine::Held<Texture> keptPicture = picture;
  // The flags are cleared and the component destroyed before the listeners run, so that a listener
  // can start the next capture at once with a new component. After DestroyNow only the static
  // OnCapture and local values are used.
  m_pendingCapture = m_isCapturing = usePostRender = false;
  engine::DestroyNow(this);
  engine::NotifyAll("CameraCapture.OnCapture", OnCapture, picture);
}

void CameraCapture::OnDisable() {
  // If the component is disabled during its capture, the shared flag is freed for others. An
  // instance that is not capturing leaves the flag alone.
  if (std::exchange(m_isCapturing, false)) m_pendingCapture = false;
}
