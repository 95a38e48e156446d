#pragma once

#include "engine/render/Mesh.h"
#include "engine/render/Renderer.h"

struct MeshRendererProxy;

// On each object whose mesh was merged with others.
struct CombinedMeshElementProxy : engine::Component {
  engine::Mesh::Piece _combineInstance;  // what was merged
  bool isAtatched = false;               // whether that is set

  // Adds one to the renderer's object, and disables the renderer.
  static CombinedMeshElementProxy* AddComponent(engine::MeshRenderer& renderer);
};

// Draws renderers that share a material: each for itself, or all as one merged mesh.
class CombinedMeshRenderer {
 public:
  // Gives the renderers of `proxy` their shared material. With `enableCombining`, also merges those that have no other
  // materials and no properties of their own; the merged object is a child of `root`.
  void Init(engine::SceneObject* root, const MeshRendererProxy& proxy, bool enableCombining);
  void SwitchMaterialLOD(const engine::Held<engine::Material>& material);
  engine::MeshRenderer* Merged() const { return isMerged_ ? mr.Get() : nullptr; }  // null: nothing was merged
  void Restore(const MeshRendererProxy& proxy);  // destroys the merged object, and enables what it replaced

 private:
  engine::Ref<engine::MeshRenderer> mr;  // draws everything; null: each renderer draws itself
  bool isMerged_ = false;
};
