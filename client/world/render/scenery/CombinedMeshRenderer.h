#pragma once

#include "engine/render/Mesh.h"
#include "engine/render/Renderer.h"

struct MeshRendererProxy;

// Marks an object whose mesh was merged with others.
struct CombinedMeshElementProxy : engine::Component {
  engine::Mesh::Piece _combineInstance;  // the object's part of the merged mesh
  bool isAtatched = false;               // whether `_combineInstance` is set

  // Adds a proxy to the renderer's object, and disables the renderer.
  static CombinedMeshElementProxy* AddComponent(engine::MeshRenderer& renderer);
};

// Draws renderers that share a material, either separately or as one merged mesh.
class CombinedMeshRenderer {
 public:
  // Gives the renderers of `proxy` their shared material. With `enableCombining`, also merges the renderers that have
  // no other materials and no property blocks; the merged object is a child of `root`.
  void Init(engine::SceneObject* root, const MeshRendererProxy& proxy, bool enableCombining);
  void SwitchMaterialLOD(const engine::Held<engine::Material>& material);
  engine::MeshRenderer* Merged() const { return isMerged_ ? mr.Get() : nullptr; }  // null: nothing was merged
  // Destroys the merged object, and enables the renderers that it replaced.
  void Restore(const MeshRendererProxy& proxy);

 private:
  engine::Ref<engine::MeshRenderer> mr;  // draws everything; null: each renderer draws itself
  bool isMerged_ = false;
};
