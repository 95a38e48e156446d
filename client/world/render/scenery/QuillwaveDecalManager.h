#pragma once

#include <array>
#include <cstddef>
#include <vector>

#include "client/world/render/scenery/SceneryParts.h"
#include "engine/render/Camera.h"

// Renders shadow decals on a part of the ground into textures, as seen from above; white means no shadow. Decals are
// divided among three textures by how often they change, and each texture is updated only after a change. The renderer
// on the same object shows the first one.
class QuillwaveDecalManager : public engine::Component {
 public:
  static constexpr int TEXTURE_SIZE = 256;

  engine::Rect WorldSpaceRect{0, 0, 100, 100};  // its y is the world's z

  enum class UpdateLayer { Static, Hybrid, Dynamic };
  struct LayerInfo {
    engine::Held<engine::RenderTexture> RT;

    void AddDecal(QuillwaveDecal& decal);
    void RemoveDecal(const QuillwaveDecal& decal);
    void MarkAsDirty() { m_isDirty = true; }
    void Dispose();  // destroys the texture; the layer is not drawn again

   private:
    friend QuillwaveDecalManager;
    bool m_isDirty = true;
    std::vector<engine::Ref<QuillwaveDecal>> m_decals;
  };
  LayerInfo& Layer(UpdateLayer layer) { return m_updateLayer.at(static_cast<std::size_t>(layer)); }

  // OnStart adds all decals below its object.
  void Add(QuillwaveDecal& decal) { Layer(UpdateLayer::Static).AddDecal(decal); }
  void UpdateDecal(QuillwaveDecal& decal);  // call it after moving a decal
  void OnDispose();                         // disposes of all textures

  static void describe(auto& type) { Fields<&QuillwaveDecalManager::WorldSpaceRect>(type); }

 protected:
  void OnCreate() override;
  void OnStart() override;
  void OnLateUpdate() override;

 private:
  void Draw(LayerInfo& layer);

  std::array<LayerInfo, 3> m_updateLayer;
  engine::Ref<engine::Camera> m_camera;
  engine::Held<engine::Material> m_shadowMaterial;
  engine::Held<engine::Mesh> m_mesh;
};
