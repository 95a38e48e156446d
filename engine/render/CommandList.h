#pragma once

#include <vector>

#include "engine/render/Material.h"
#include "engine/render/Mesh.h"

namespace engine {

class Camera;

// Draws that are prepared once and then repeated. Draws of the same mesh and material share one call if the material
// has `enableInstancing`. Transparent draws share one only with their neighbors in the list, because their order
// matters.
class CommandList {
 public:
  CommandList() = default;
  CommandList(const CommandList&) = delete;
  CommandList& operator=(const CommandList&) = delete;
  ~CommandList() { RemoveFromAll(); }

  void Draw(const Ref<Mesh>& mesh, const Ref<Material>& material, const Matrix& transform, int submesh = 0);
  void Clear() { batches_.clear(); }
  void Run() const;  // draws immediately, to the active render target

  // At which point of a frame a camera runs a list.
  enum class When { BeforeOpaque, AfterOpaque, AfterAll };
  void AddTo(Camera& camera, When when);
  void RemoveFromAll();

  static void RunFor(const Camera& camera, When when);  // called by the camera

 private:
  struct Batch {
    Held<Mesh> mesh;
    Held<Material> material;
    int submesh;
    std::vector<Matrix> transforms;  // either all are mirrored or none
  };
  std::vector<Batch> batches_;
};

}  // namespace engine
