/*
 * Keeps textures of decal shadows up to date with a single camera that looks straight down.
 * OnCreate makes the textures, the camera and the shared mesh and material, and OnStart then
 * collects the decals. Changes to a layer only mark it as dirty; OnLateUpdate redraws the marked
 * layers, so several changes in one frame cost one drawing.
 */
#include "client/world/render/scenery/QuillwaveDecalManager.h"

#include <utility>

#include "engine/core/Find.h"
#include "engine/render/CommandList.h"
#include "engine/render/Shapes.h"
#include "engine/scene/World.h"

using engine::Camera;

REGISTER_CLASS(QuillwaveDecalManager, engine::Component);

void QuillwaveDecalManager::LayerInfo::AddDecal(QuillwaveDecal& decal) {
  // A decal that is already in the layer is not added twice and causes no redraw.
  if (engine::Contains(m_decals, &decal)) return;
  m_decals.emplace_back(&decal);
  MarkAsDirty();
}

void QuillwaveDecalManager::LayerInfo::RemoveDecal(const QuillwaveDecal& decal) {
  if (std::erase(m_decals, &decal) > 0) MarkAsDirty();
}

void QuillwaveDecalManager::LayerInfo::Dispose() {
  engine::Destroy(RT);
  RT = nullptr;
}

void QuillwaveDecalManager::OnDispose() {
  for (LayerInfo& layer : m_updateLayer) layer.Dispose();
}

// Looks through all layers, as a decal doesn't say which one it is in. For a decal in none of
// them, nothing happens.
void QuillwaveDecalManager::UpdateDecal(QuillwaveDecal& decal) {
  for (LayerInfo& layer : m_updateLayer) {
    if (engine::Contains(layer.m_decals, &decal)) layer.MarkAsDirty();
  }
}

void QuillwaveDecalManager::OnCreate() {
  for (LayerInfo& layer : m_updateLayer) {
    layer.RT = engine::MakeAsset<engine::RenderTexture>(TEXTURE_SIZE, TEXTURE_SIZE, 0,
                                                        engine::RenderTexture::Format::ARGBFloat);
  }
  m_shadowMaterial = engine::MakeAsset<engine::Material>(engine::Shader::Find("Quillwave/Multiply"));
  m_mesh = engine::MakeAsset<engine::Mesh>();
  engine::shapes::MakePlane(*m_mesh);

  constexpr float kHeight = 100;
  m_camera = engine::SceneObject::Create("DecalCamera", &Owner())->Add<Camera>();
  m_camera->SetEnabled(false);  // it draws only when Render is called
  m_camera->Owner().SetPosition(
      {WorldSpaceRect.x + WorldSpaceRect.width / 2, kHeight, WorldSpaceRect.y + WorldSpaceRect.height / 2});
  m_camera->Owner().SetRotation(engine::FromEuler({90, 0, 0}));
  m_camera->isOrthographic = true;
  // Half the height of the view, as usual for orthographic cameras. For the default rectangle, the
  // camera is at (50, 100, 50) with size 50 and aspect 1, which covers exactly 0 to 100 on both
  // axes.
  m_camera->orthographicSize = WorldSpaceRect.height / 2;
  m_camera->SetAspect(WorldSpaceRect.width / WorldSpaceRect.height);
  m_camera->clear = Camera::Clear::Color;
  m_camera->background = {1, 1, 1, 1};
  // No objects of the scene are drawn, only the command list that Draw adds.
  m_camera->cullingMask = 0u;
}

void QuillwaveDecalManager::OnStart() {
  std::vector<QuillwaveDecal*> decals;
  Owner().GetAllInChildren(decals);
  for (QuillwaveDecal* decal : decals) Add(*decal);
  auto* renderer = Owner().Get<engine::Renderer>();
  // Needs the texture from OnCreate. Later redraws go into the same texture, so this is set only
  // once.
  if (renderer) renderer->OwnMaterial()->SetTexture("_MainTex", Layer(UpdateLayer::Static).RT);
}

void QuillwaveDecalManager::OnLateUpdate() {
  for (LayerInfo& layer : m_updateLayer) {
    // Layers start out dirty, so even one without decals is drawn once, which fills its texture
    // with white.
    if (std::exchange(layer.m_isDirty, false)) Draw(layer);
  }
}

void QuillwaveDecalManager::Draw(LayerInfo& layer) {
  if (!layer.RT) return;  // the camera would draw onto the screen
  engine::CommandList shades;
  for (const auto& decal : layer.m_decals) {
    // Decals that were destroyed without RemoveDecal are skipped.
    if (decal) shades.Draw(m_mesh, m_shadowMaterial, decal->Owner().LocalToWorld());
  }
  shades.AddTo(*m_camera, engine::CommandList::When::AfterAll);
  // Set for each drawing, because all layers share the camera.
  m_camera->target = layer.RT;
  m_camera->Render();
}
