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

// Looks along its object's forward axis. Each frame the cameras that are on draw one after the other.
class Camera : public Component {
 public:
  enum class Clear { Sky = 1, Color = 2, Depth = 3, Nothing = 4 };  // what is gone before it draws

  bool isOrthographic = false;
  float fieldOfView = 60;      // from bottom to top, in degrees
  float orthographicSize = 5;  // half the height
  float nearClip = 0.3f, farClip = 1000;
  float order = 0;  // the lowest draws first
  Clear clear = Clear::Sky;
  Color background{0.19f, 0.3f, 0.47f, 0};
  LayerMask cullingMask;       // the layers that it sees: unless told, all but those of the user interface
  Rect viewport{0, 0, 1, 1};   // its part of the target
  Held<RenderTexture> target;  // null: the screen

  Camera();
  ~Camera() override;

  static Camera* Main();                     // the first that is on and whose object has the tag "MainCamera"
  static const std::vector<Camera*>& All();  // that are on, in the order in which they were switched on

  float Aspect() const;  // width by height: the target's, unless another was set
  void SetAspect(float aspect) { aspect_ = aspect; }
  Matrix Projection() const;  // unless another was set, as the fields say
  void SetProjection(const Matrix& projection) { projection_ = projection; }
  void ResetProjection() { projection_.reset(); }
  Matrix WorldToCamera() const;  // unless another was set, where its object is; z is the distance ahead
  void SetWorldToCamera(const Matrix& matrix) { worldToCamera_ = matrix; }

  // Points on the target: in pixels, or from 0, 0 to 1, 1, and the distance ahead as third value. That is negative for
  // what lies behind the camera, whose place is then mirrored.
  Vector3 WorldToViewport(const Vector3& point) const;
  Vector3 ViewportToWorld(const Vector3& point) const;
  Vector3 WorldToScreen(const Vector3& point) const { return ViewportToScreen(WorldToViewport(point)); }
  Vector3 ScreenToWorld(const Vector3& point) const { return ViewportToWorld(ScreenToViewport(point)); }
  Vector3 ViewportToScreen(const Vector3& point) const;
  Vector3 ScreenToViewport(const Vector3& point) const;
  // From the near plane on.
  Ray ViewportToRay(Vector2 point) const;
  Ray ScreenToRay(Vector2 point) const { return ViewportToRay(Vector2(ScreenToViewport(Vector3(point, 0)))); }

  Rect PixelRect() const;                  // its part of the target in pixels
  void CopySettings(const Camera& other);  // and where it is; not whether it is on
  void Render();                           // once, now, whether it is on or not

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
  void DrawSeen() const;
  void SetGlobals() const;
  void ClearTarget(const Rect& area) const;

  std::optional<float> aspect_;
  std::optional<Matrix> projection_, worldToCamera_;
  std::unique_ptr<DrawList> seen_;
  bool isDrawing_ = false;
};

}  // namespace engine
