/*
 * Opens an OpenGL context through EGL for drawing without a window. It tries a display that needs
 * no surfaces first and the default display second, and on each asks for OpenGL 3.3 before OpenGL
 * ES 3. The EGL objects belong to a Context, which releases them when the caller drops the
 * returned pointer.
 */
#include "engine/render/OffscreenContext.h"

#include <epoxy/egl.h>

#include <string_view>

namespace engine::render {
namespace {

struct Context {
  EGLDisplay display = EGL_NO_DISPLAY;
  EGLSurface surface = EGL_NO_SURFACE;  // only if the driver requires one
  EGLContext context = EGL_NO_CONTEXT;

  ~Context() {
    if (display == EGL_NO_DISPLAY) return;
    // A context that is still current would outlive its destruction, so it is released from the
    // thread first.
    eglMakeCurrent(display, EGL_NO_SURFACE, EGL_NO_SURFACE, EGL_NO_CONTEXT);
    if (context != EGL_NO_CONTEXT) eglDestroyContext(display, context);
    if (surface != EGL_NO_SURFACE) eglDestroySurface(display, surface);
    eglTerminate(display);
  }

  bool Make(EGLDisplay on) {
    if (on == EGL_NO_DISPLAY || !eglInitialize(on, nullptr, nullptr)) return false;
    // Set only after initialization succeeds, because the destructor takes it as the sign that
    // there is something to terminate.
    display = on;
    return MakeOf(EGL_OPENGL_API, EGL_OPENGL_BIT) || MakeOf(EGL_OPENGL_ES_API, EGL_OPENGL_ES3_BIT);
  }

  bool MakeOf(EGLenum api, EGLint kind) {
    const EGLint wanted[] = {EGL_SURFACE_TYPE, EGL_PBUFFER_BIT, EGL_RENDERABLE_TYPE, kind, EGL_NONE};
    const EGLint version33[] = {EGL_CONTEXT_MAJOR_VERSION, 3, EGL_CONTEXT_MINOR_VERSION, 3, EGL_NONE};
    const EGLint version3[] = {EGL_CONTEXT_MAJOR_VERSION, 3, EGL_NONE};
    EGLConfig config = nullptr;
    EGLint found = 0;
    if (!eglBindAPI(api) || !eglChooseConfig(display, wanted, &config, 1, &found) || found == 0) return false;
    context = eglCreateContext(display, config, EGL_NO_CONTEXT, api == EGL_OPENGL_API ? version33 : version3);
    if (context == EGL_NO_CONTEXT) return false;
    // Works only where the driver allows a context without a surface. Otherwise a buffer of one
    // pixel stands in.
    if (eglMakeCurrent(display, EGL_NO_SURFACE, EGL_NO_SURFACE, context)) return true;
    const EGLint smallest[] = {EGL_WIDTH, 1, EGL_HEIGHT, 1, EGL_NONE};
    surface = eglCreatePbufferSurface(display, config, smallest);
    if (surface != EGL_NO_SURFACE && eglMakeCurrent(display, surface, surface, context)) return true;
    // Resetting the handle keeps the destructor from destroying the same context twice.
    eglDestroyContext(display, std::exchange(context, EGL_NO_CONTEXT));
    return false;
  }
};

EGLDisplay DisplayWithoutSurfaces() {
  // Without a display, this asks for the extensions of the EGL library itself.
  if (!epoxy_has_egl_extension(EGL_NO_DISPLAY, "EGL_MESA_platform_surfaceless")) return EGL_NO_DISPLAY;
  return eglGetPlatformDisplayEXT(EGL_PLATFORM_SURFACELESS_MESA, EGL_DEFAULT_DISPLAY, nullptr);
}

}  // namespace

std::shared_ptr<void> MakeOffscreenContext() {
  for (const bool isPlain : {false, true}) {
    // A failed attempt is cleaned up at the end of its round, before the next display is tried.
    auto context = std::make_shared<Context>();
    if (context->Make(isPlain ? eglGetDisplay(EGL_DEFAULT_DISPLAY) : DisplayWithoutSurfaces())) return context;
  }
  return nullptr;
}

}  // namespace engine::render
