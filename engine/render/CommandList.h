#pragma once

#include <vector>

#include "engine/render/Material.h"
#include "engine/render/Mesh.h"

namespace engine {

class Camera;

// Draws that are made ready once and then repeated. Those of one mesh and material take one call where the material has
// `enableInstancing`; of what one can see through only neighbours do.
class CommandList {
 public:
  CommandList() = default;
  CommandList(const CommandList&) = delete;
  CommandList& operator=(const CommandList&) = delete;
  ~CommandList() { RemoveFromAll(); }

  void Draw(const Ref<Mesh>& mesh, const Ref<Material>& material, const Matrix& place, int submesh = 0);
  void Clear() { draws_.clear(); }
  void Run() const;  // now, on the active render target

  // The camera runs it at that point of each of its frames, until it is removed.
  enum class When { BeforeOpaque, AfterOpaque, AfterAll };
  void AddTo(Camera& camera, When when);
  void RemoveFromAll();

  static void RunFor(const Camera& camera, When when);  // for the camera

 private:
  struct Copies {
    Held<Mesh> mesh;
    Held<Material> material;
    int submesh;
    std::vector<Matrix> places;  // all are mirrored, or none
  };
  std::vector<Copies> draws_;
};

}  // namespace engine
