#pragma once

#include <memory>

#include "client/kernel/Cog.h"
#include "client/rules/data/HexPos.h"
#include "client/world/render/TerrainDrawer.h"
#include "engine/core/Object.h"

class ClientContinentContext;
class TerrainChunk;
class TerrainPrefabPool;
class TerrainTables;
namespace engine {
class Camera;
class SceneObject;
}  // namespace engine

// Keeps the terrain of the continent around the point that the world camera looks at: a window of cells, with the piece
// of ground or water that each shows, and what stands on it. The window follows the camera; a worker finds out what
// belongs there. Main thread.
class TerrainChunkManager : public WylCommon::Cog<TerrainChunkManager> {
 public:
  static constexpr int kDefaultChunkWidth = 21, kDefaultChunkHeight = 20;  // in cells, with the camera closest
  static constexpr int kMaxChunkWidth = 50, kMaxChunkHeight = 40;          // and farthest
  static constexpr float kCameraUpdateThreshold = 1000;  // units a second; the window waits while the camera is faster

  TerrainChunkManager();
  ~TerrainChunkManager() override;

  // The continent that is shown from now on. Before StartRendering; again for another one.
  void Init(const std::shared_ptr<const ClientContinentContext>& continent);
  void StartRendering(const engine::Ref<engine::Camera>& camera);
  void StopRendering();  // the objects wait in their pool
  void Shutdown();       // they end

  bool IsEnabled() const { return isEnabled_; }  // else the map has no terrain, and shows nothing on it
  void SetIsEnabled(bool enabled);

  void MarkDirty(HexPos hex);  // something has changed there; nothing happens for a cell out of the window

  // A window of this size, whatever the zoom, until it is reset.
  void OverrideDimensions(int width, int height);
  void ResetDimensions() { hasOverride_ = false; }
  int ChunkWidth() const { return chunkWidth_; }
  int ChunkHeight() const { return chunkHeight_; }

  void Cog_UpdateTickMain(WylCommon::CogManager& mgrCogs, float dt) override;

  bool UseThreadedWorker = true;  // else the tick does all the work

  // How it is drawn, which looks the same each time: from lists that are made with each window, as few large meshes,
  // from lists that are made in each frame, or as the objects of a pool.
  enum class Mode { CommandBuffers, MeshCombine, GraphicsDraw, GameObjects };
  Mode GetMode() const { return mode_; }
  void SetMode(Mode mode);

 private:
  struct Refresh;

  bool IsShowing() const;
  void UpdateDimensions();
  void QueueRefresh(HexPos origin);
  void CreateResources();
  void DestroyResources();
  void ShowNext();
  void UpdateGameObjects();
  void DrawMeshes();
  void ReleaseObjects();

  std::shared_ptr<const ClientContinentContext> continent_;
  std::shared_ptr<const TerrainTables> tables_;  // of that continent
  engine::Ref<engine::Camera> camera_;
  bool isEnabled_ = true;
  bool shouldRender_ = false;
  bool isDirty_ = false;
  bool isLaborRunning_ = false;
  bool useHighLOD_ = true;

  HexPos chunkOrigin_ = HexPos::Invalid;  // the cell in the south-west corner
  int chunkWidth_ = kDefaultChunkWidth, chunkHeight_ = kDefaultChunkHeight;
  bool hasOverride_ = false;
  int chunkWidthOverride_ = kDefaultChunkWidth, chunkHeightOverride_ = kDefaultChunkHeight;

  std::shared_ptr<TerrainChunk> shown_, next_;  // the worker fills the next one
  Mode mode_ = Mode::GameObjects;
  TerrainDrawer drawer_;  // for the other modes
  engine::Ref<TerrainPrefabPool> prefabPool_;
  engine::Ref<engine::SceneObject> ground_;
};
