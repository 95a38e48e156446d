/*
 * Draws the world as a camera sees it and converts points between world, viewport and screen.
 * Render collects the visible objects, draws shadows and lets DrawVisible draw the background, the
 * opaque objects and then the transparent ones, with callbacks and command lists in between. While
 * the static objects and the view stay the same, a cached picture with depth replaces drawing the
 * background and those objects. Projection and WorldToCamera supply the matrices for both drawing
 * and conversion, so a matrix that was set affects both.
 */
#include "engine/render/Camera.h"

#include <epoxy/gl.h>

#include <algorithm>
#include <array>
#include <bit>
#include <cmath>
#include <span>

#include "engine/core/Find.h"
#include "engine/core/NeverDestroyed.h"
#include "engine/core/Screen.h"
#include "engine/core/SetIfChanged.h"
#include "engine/render/Blit.h"
#include "engine/render/CommandList.h"
#include "engine/render/CullingGroup.h"
#include "engine/render/DrawList.h"
#include "engine/render/DrawStatistics.h"
#include "engine/render/Frame.h"
#include "engine/render/Globals.h"
#include "engine/render/PassState.h"
#include "engine/render/QualitySettings.h"
#include "engine/render/Replacement.h"
#include "engine/render/SceneSettings.h"
#include "engine/render/Shadows.h"
#include "engine/render/StaticObjects.h"
#include "engine/scene/Layers.h"
#include "engine/scene/SceneObject.h"

namespace engine {

REGISTER_CLASS(Camera, Component);

static std::vector<Camera*>& TheCameras() {  // in the order in which they were enabled
  // Never destroyed, so cameras that are disabled while the program exits can still remove
  // themselves.
  static NeverDestroyed<std::vector<Camera*>> cameras;
  return *cameras;
}

Camera::Camera()
    : cullingMask(~layers::Mask({"GUI", "GUI3D", "GUI_Rear", "GUIDisabled"})),
      drawList_(std::make_unique<DrawList>()) {}
// Defined here because the header only declares DrawList, and deleting it needs the full type.
Camera::~Camera() = default;

void Camera::OnEnable() { TheCameras().push_back(this); }
void Camera::OnDisable() { std::erase(TheCameras(), this); }

const std::vector<Camera*>& Camera::All() { return TheCameras(); }

Camera* Camera::Main() {
  return Find(TheCameras(), "MainCamera", [](Camera* camera) { return camera->Owner().tag; });
}

// ---- View and projection

Vector2 Camera::TargetSize() const {
  return target ? Vector2(target->Width(), target->Height()) : Vector2(screen::Width(), screen::Height());
}

Rect Camera::PixelRect() const {
  const Vector2 size = TargetSize();
  // Rounds the edges and not the sizes, so neighboring viewports share an edge without gap or
  // overlap. A target 101 pixels wide that is split at 0.5 gives 0 to 51 and 51 to 101.
  const float left = std::round(size.x * Clamp01(viewport.x));
  const float bottom = std::round(size.y * Clamp01(viewport.y));
  return {left, bottom, std::round(size.x * Clamp01(viewport.x + viewport.width)) - left,
          std::round(size.y * Clamp01(viewport.y + viewport.height)) - bottom};
}

float Camera::Aspect() const {
  const Rect area = PixelRect();
  // An empty viewport would otherwise divide by zero.
  return aspect_ ? *aspect_ : area.width / std::max(area.height, 1.0f);
}

Matrix Camera::Projection() const {
  if (projection_) return *projection_;
  // An aspect of zero, as in a viewport without width, would make both kinds of projection divide
  // by zero.
  const float aspect = std::max(Aspect(), 1e-3f);
  if (!isOrthographic) return glm::perspective(glm::radians(fieldOfView), aspect, nearClip, farClip);
  // A size of 5 with an aspect of 2 shows an area 20 wide and 10 high.
  const float up = orthographicSize, right = up * aspect;
  return glm::ortho(-right, right, -up, up, nearClip, farClip);
}

Matrix Camera::WorldToCamera() const {
  if (worldToCamera_) return *worldToCamera_;
  // Composed with a scale of 1, so that scaling the object does not distort the view.
  return glm::inverse(Compose(Owner().Position(), Owner().Rotation(), Vector3(1)));
}

// ---- Coordinate conversion

Vector3 Camera::WorldToViewport(const Vector3& point) const {
  const Vector4 viewPosition = WorldToCamera() * Vector4(point, 1);
  const Vector4 clipPosition = Projection() * viewPosition;
  // In a perspective view w is 0 for points level with the camera. The tiny substitute gives huge
  // but finite coordinates.
  const float width = clipPosition.w != 0 ? clipPosition.w : 1e-6f;
  // Maps -1 to 1 onto 0 to 1. z comes from the view position, because the projected depth is not a
  // distance.
  return {(clipPosition.x / width + 1) / 2, (clipPosition.y / width + 1) / 2, viewPosition.z};
}

// Returns the point on the near plane (`depth` -1) or the far plane (1) that appears at a viewport point.
static Vector3 Unproject(const Matrix& toWorld, const Vector3& point, float depth) {
  const Vector4 found = toWorld * Vector4(point.x * 2 - 1, point.y * 2 - 1, depth, 1);
  // Dividing by w undoes the perspective.
  return Vector3(found) / found.w;
}

Vector3 Camera::ViewportToWorld(const Vector3& point) const {
  const Matrix toCamera = glm::inverse(Projection());
  const Vector3 near = Unproject(toCamera, point, -1);
  const Vector3 far = Unproject(toCamera, point, 1);
  // Both points lie on the same line of sight, so z tells how far to go along it: with near at 1,
  // far at 101 and z = 26 it is a quarter of the way. Since it uses only the matrix, this works
  // for perspective, orthographic and custom projections.
  const Vector3 viewPosition = near + (far - near) * ((point.z - near.z) / (far.z - near.z));
  return Vector3(glm::inverse(WorldToCamera()) * Vector4(viewPosition, 1));
}

Ray Camera::ViewportToRay(Vector2 point) const {
  // Inverts both steps at once, so the points found are already in the world and the ray starts on
  // the near plane.
  const Matrix toWorld = glm::inverse(Projection() * WorldToCamera());
  const Vector3 near = Unproject(toWorld, Vector3(point, 0), -1);
  const Vector3 far = Unproject(toWorld, Vector3(point, 0), 1);
  return {near, glm::normalize(far - near)};
}

Vector3 Camera::ViewportToScreen(const Vector3& point) const {
  const Rect area = PixelRect();
  return {area.x + point.x * area.width, area.y + point.y * area.height, point.z};
}

Vector3 Camera::ScreenToViewport(const Vector3& point) const {
  const Rect area = PixelRect();
  // The lower limit of 1 avoids dividing by zero if the viewport is empty.
  return {(point.x - area.x) / std::max(area.width, 1.0f), (point.y - area.y) / std::max(area.height, 1.0f), point.z};
}

void Camera::CopySettings(const Camera& other) {
  for (const Field& field : Class::Of<Camera>()->Fields()) {
    // References to other objects are copied as they are, so both cameras then share the same
    // target.
    if (field.name != "enabled") field.Copy(&other, this, [](Object* object) { return object; });
  }
  // These are not among the described fields, so the loop misses them. If the other camera has
  // none set, this one loses its own.
  aspect_ = other.aspect_;
  projection_ = other.projection_;
  worldToCamera_ = other.worldToCamera_;
  Owner().SetPosition(other.Owner().Position());
  Owner().SetRotation(other.Owner().Rotation());
}

// ---- Drawing

static bool CachesStaticObjects(const Camera& camera) {
  // Only Sky and Color replace everything in the viewport, as copying the cached picture does.
  // With Depth or Nothing, the copy would cover what earlier cameras drew.
  return QualitySettings::Instance().CachesStaticObjects() && !camera.isOrthographic &&
         camera.clear <= Camera::Clear::Color && !render::ReplacementMaterial(camera);
}

void Camera::Render() {
  if (isDrawing_) return;  // called by one of its own callbacks
  // Resets the flag and the active target on every way out, even if a callback throws. The
  // previous target is remembered when the scope is created, before anything changes it.
  struct DrawingScope {
    explicit DrawingScope(bool& isDrawing) : isDrawing(isDrawing) { isDrawing = true; }
    ~DrawingScope() {
      isDrawing = false;
      RenderTexture::SetActive(previousTarget.Get());
    }
    bool& isDrawing;
    const Ref<RenderTexture> previousTarget = RenderTexture::Active();
  } const scope(isDrawing_);

  // If nothing is drawn to the screen, a camera without a target still collects its objects and
  // runs its callbacks, but skips shadows and drawing.
  const bool isDrawn = target || render::IsDrawnToScreen();
  // Comes before collecting, so callbacks can still move the camera or change what it sees.
  Owner().NotifyPreCull();
  CullingGroup::UpdateGroupsOf(*this);
  drawList_->Collect(*this, CachesStaticObjects(*this));
  if (isDrawn) render::DrawShadows(*this);
  RenderTexture::SetActive(target.Get());
  Owner().NotifyPreRender();
  RenderTexture::SetActive(target.Get());  // callbacks may have drawn elsewhere
  if (isDrawn) DrawVisible();
  Owner().NotifyPostRender();
}

// Binds the active target, fits the view to the area and counts its pixels. False means that there
// is nothing to draw to.
static bool BeginDrawing(const Rect& area) {
  if (!RenderTexture::BindActiveToDraw()) return false;
  glViewport(static_cast<int>(area.x), static_cast<int>(area.y), static_cast<int>(area.width),
             static_cast<int>(area.height));
  render::statistics.pixels += static_cast<std::int64_t>(area.width * area.height);
  return true;
}

// Returns a hash of the view, the background, the light and the shadows, which affect how all static objects look. It
// leaves out the time, which does not affect them.
static std::uint64_t HashOfView(const Rect& area, const Color& background) {
  static const Property toScreen("_WorldToScreen"), shadows("_ShadowParams"), drawn("_ShadowShare");
  const auto addToHash = [](std::uint64_t state, std::span<const Vector4> values) {
    for (const Vector4& value : values) {
      // Hashes the exact bits, so even the smallest change of a value counts.
      for (int i = 0; i < 4; ++i) state = render::CombineHashes(state, std::bit_cast<std::uint32_t>(value[i]));
    }
    return state;
  };
  const PropertyBlock& view = render::ViewValues();
  // The version numbers stand for the contents of the globals and keywords, which saves hashing
  // them all.
  std::uint64_t state = render::CombineHashes(render::Globals().Version(), render::GlobalKeywords().Version());
  if (const Held<Material>& sky = SceneSettings::Instance().skybox) {
    // The id notices a different sky, the version a change to the same one.
    state = render::CombineHashes(render::CombineHashes(state, static_cast<std::uint64_t>(sky->InstanceId())),
                                  sky->Properties().Version());
  }
  state = addToHash(state, std::array{Vector4(area.x, area.y, area.width, area.height),
                                      Vector4(background.r, background.g, background.b, background.a)});
  // Reads the view's current values, so SetGlobals must have run for this camera before.
  for (const Property part : {toScreen, shadows, drawn}) state = addToHash(state, view.GetVectors(part));
  return state;
}

// Copies a cached picture of all static objects to the target. Returns false if these objects or the view have changed
// since the last frame, because a picture that may change in every frame is not worth caching.
template <class Background>
static bool DrawStaticFromCache(DrawList& drawList, const Rect& area, std::uint64_t view,
                                const Background& drawBackground) {
  const Ref<RenderTexture> target = RenderTexture::Active();
  const RenderTexture& destination = target ? *target : RenderTexture::Screen();
  auto& [texture, state, lastState] = drawList.staticCache;
  const std::uint64_t newState = render::CombineHashes(drawList.StaticState(), view);
  // SetIfChanged comes first, so the state is remembered even for a multisampled target, which is
  // never cached. After a change, the first frame is drawn directly, the second fills the cache
  // and the third only copies it.
  if (SetIfChanged(lastState, newState) || destination.Samples() > 1) return false;
  if (!texture) texture = MakeAsset<RenderTexture>(destination.Width(), destination.Height(), 24);
  // CopyWithDepth needs both to have the same size.
  texture->Resize(destination.Width(), destination.Height());
  // The picture is drawn again if it shows another state or if the texture does not currently
  // exist on the device.
  if (state != newState || !texture->IsCreated()) {
    RenderTexture::SetActive(texture.Get());
    if (!BeginDrawing(area)) return false;
    drawBackground();
    drawList.Draw(DrawList::Static);
    state = newState;
  }
  render::CopyWithDepth(*texture, target.Get(), area);
  RenderTexture::SetActive(target.Get());
  // The copy changed what is bound, and the moving objects are drawn to the target next.
  return BeginDrawing(area);
}

void Camera::DrawVisible() const {
  const Rect area = PixelRect();
  if (area.width <= 0 || area.height <= 0 || !BeginDrawing(area)) return;
  // Has to come before the hash and the sky, which depend on the values of this view.
  SetGlobals();
  // Used for the target itself or for the cached picture, whichever is active when it runs.
  const auto drawBackground = [&] {
    ClearTarget(area);
    const Held<Material>& sky = SceneSettings::Instance().skybox;
    if (clear == Clear::Sky && sky) render::DrawFullScreen(*sky);
  };
  const bool isShown =
      CachesStaticObjects(*this) && DrawStaticFromCache(*drawList_, area, HashOfView(area, background), drawBackground);
  if (!isShown) drawBackground();
  CommandList::RunFor(*this, CommandList::When::BeforeOpaque);
  // The cached picture brings its depth along, so static objects still hide the moving ones behind
  // them.
  drawList_->Draw(isShown ? DrawList::Moving : DrawList::Static | DrawList::Moving);
  CommandList::RunFor(*this, CommandList::When::AfterOpaque);
  // Drawn after all opaque objects, so that these show through.
  drawList_->Draw(DrawList::Transparent);
  CommandList::RunFor(*this, CommandList::When::AfterAll);
}

void Camera::SetGlobals() const {
  static const int toScreen = Property("_WorldToScreen").Id();
  static const int toWorld = Property("_ScreenToWorld").Id();
  static const int position = Property("_CameraPosition").Id();
  const Matrix toCamera = WorldToCamera();
  const Matrix worldToScreen = Projection() * toCamera;
  render::ViewValues().SetMatrix(toScreen, worldToScreen);
  render::ViewValues().SetMatrix(toWorld, glm::inverse(worldToScreen));
  // The last column of the inverted matrix is the camera's position. Taking it from there also
  // suits a matrix that was set by hand.
  render::ViewValues().SetVector(position, glm::inverse(toCamera)[3]);
}

void Camera::ClearTarget(const Rect& area) const {
  if (clear == Clear::Nothing) return;
  // glClear obeys the write masks, so settings left by an earlier pass could keep parts from being
  // cleared.
  PassState::ApplyDefaults();
  // glClear ignores the viewport. The scissor keeps it from erasing what other cameras drew beside
  // this area.
  glEnable(GL_SCISSOR_TEST);
  glScissor(static_cast<int>(area.x), static_cast<int>(area.y), static_cast<int>(area.width),
            static_cast<int>(area.height));
  glClearColor(background.r, background.g, background.b, background.a);
  // Depth and stencil are cleared in each of the remaining modes; Clear::Depth keeps the colors.
  glClear(GL_DEPTH_BUFFER_BIT | GL_STENCIL_BUFFER_BIT | (clear == Clear::Depth ? 0 : GL_COLOR_BUFFER_BIT));
  glDisable(GL_SCISSOR_TEST);
}

}  // namespace engine
