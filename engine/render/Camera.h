#pragma once

#include <memory>
#include <optional>
#include <vector>

#include "engine/core/Math.h"
#include "engine/render/RenderTexture.h"
#include "engine/scene/Component.h"
#include "engine/scene/LayerMask.h"

namespace engine {

class DrawList;

// Looks along its object's forward axis. In each frame the enabled cameras draw one after the other.
// Screen points are in pixels, viewport points from 0, 0 to 1, 1. Their z is the distance ahead of the camera; it is
// negative for points behind the camera, whose x and y are mirrored.
class Camera : public Component {
 public:
  enum class Clear { Sky = 1, Color = 2, Depth = 3, Nothing = 4 };  // how the target is cleared before drawing

  bool isOrthographic = false;
  float fieldOfView = 60;      // vertical, in degrees
  float orthographicSize = 5;  // half the height of the view
  float nearClip = 0.3f, farClip = 1000;
  float order = 0;  // the lowest draws first
  Clear clear = Clear::Sky;
  Color background{0.19f, 0.3f, 0.47f, 0};
  LayerMask cullingMask;       // the layers that it draws; by default all but those of the user interface
  Rect viewport{0, 0, 1, 1};   // the part of the target that it draws to
  Held<RenderTexture> target;  // null: the screen

  Camera();
  ~Camera() override;

  static Camera* Main();                     // the first enabled camera whose object has the tag "MainCamera"
  static const std::vector<Camera*>& All();  // the enabled cameras, in the order in which they were enabled

  float Aspect() const;  // width divided by height; by default the viewport's
  void SetAspect(float aspect) { aspect_ = aspect; }
  Matrix Projection() const;  // computed from the fields, unless a matrix was set
  void SetProjection(const Matrix& projection) { projection_ = projection; }
  void ResetProjection() { projection_.reset(); }
  Matrix WorldToCamera() const;  // follows its object, unless a matrix was set; z is the distance ahead
  void SetWorldToCamera(const Matrix& matrix) { worldToCamera_ = matrix; }

  Vector3 WorldToViewport(const Vector3& point) const;
  Vector3 ViewportToWorld(const Vector3& point) const;
  Vector3 WorldToScreen(const Vector3& point) const { return ViewportToScreen(WorldToViewport(point)); }
  Vector3 ScreenToWorld(const Vector3& point) const { return ViewportToWorld(ScreenToViewport(point)); }
  Vector3 ViewportToScreen(const Vector3& point) const;
  Vector3 ScreenToViewport(const Vector3& point) const;
  // Returns the ray from the near plane through a point of the view.
  Ray ViewportToRay(Vector2 point) const;
  Ray ScreenToRay(Vector2 point) const { return ViewportToRay(Vector2(ScreenToViewport(Vector3(point, 0)))); }

  Rect PixelRect() const;                  // the viewport in pixels
  void CopySettings(const Camera& other);  // also copies position and rotation, but not `enabled`
  void Render();                           // renders once immediately, even if disabled

  static void describe(auto& type) {
    Fields<&Camera::isOrthographic, &Camera::fieldOfView, &Camera::orthographicSize, &Camera::nearClip,
           &Camera::farClip, &Camera::order, &Camera::clear, &Camera::background, &Camera::cullingMask,
           &Camera::viewport, &Camera::target>(type);
  }

 protected:
  void OnEnable() override;
  void OnDisable() override;

 private:
  Vector2 TargetSize() const;
  void DrawVisible() const;
  void SetGlobals() const;
  void ClearTarget(const Rect& area) const;

  std::optional<float> aspect_;
  std::optional<Matrix> projection_, worldToCamera_;
  std::unique_ptr<DrawList> drawList_;
  bool isDrawing_ = false;
};

}  // namespace engine
