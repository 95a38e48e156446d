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

// Shows the terrain of the continent around the point that the world camera looks at: a window of cells, each with its
// piece of ground or water and the object on it. The window follows the camera; a worker determines its contents. Main
// thread.
class TerrainChunkManager : public WylCommon::Cog<TerrainChunkManager> {
 public:
  static constexpr int kDefaultChunkWidth = 21, kDefaultChunkHeight = 20;  // in cells, with the camera closest
  static constexpr int kMaxChunkWidth = 50, kMaxChunkHeight = 40;          // with the camera farthest away
  // Units per second; above this speed, the window doesn't follow the camera.
  static constexpr float kCameraUpdateThreshold = 1000;

  TerrainChunkManager();
  ~TerrainChunkManager() override;

  // Sets the continent to show. Call it before StartRendering, and again for another continent.
  void Init(const std::shared_ptr<const ClientContinentContext>& continent);
  void StartRendering(const engine::Ref<engine::Camera>& camera);
  void StopRendering();  // hides the terrain, and returns its objects to the pool
  void Shutdown();       // also destroys the pool

  bool IsEnabled() const { return isEnabled_; }  // false: the map shows no terrain, and no landmarks on it
  void SetIsEnabled(bool enabled);               // takes effect immediately, or after the running refresh

  void MarkDirty(HexPos hex);  // the hex has changed; ignored if it is outside of the window

  // Sets the size of the window regardless of the zoom, until it is reset.
  void OverrideDimensions(int width, int height);
  void ResetDimensions() { hasOverride_ = false; }
  void SetMinMaxHex(HexPos, HexPos) {}  // the window is not limited to an area
  // The size of the window in cells. Changes last only until the next tick, which derives the size from the zoom;
  // during a refresh they are ignored.
  int ChunkWidth() const { return chunkWidth_; }
  int ChunkHeight() const { return chunkHeight_; }
  void SetChunkWidth(int width);
  void SetChunkHeight(int height);
  int MaxChunkWidth() const { return kMaxChunkWidth; }
  int MaxChunkHeight() const { return kMaxChunkHeight; }
  void SetMaxChunkWidth(int) {}  // the maximum is fixed
  void SetMaxChunkHeight(int) {}

  void Cog_UpdateTickMain(WylCommon::CogManager& mgrCogs, float dt) override;

  bool UseThreadedWorker = true;  // false: the tick does all the work
  bool AllowLowLOD = false;       // true: from far away, all modes except GameObjects draw templates with less detail

  // Ways to draw the terrain, all with the same result: from command lists that are updated with the window, as a few
  // large meshes, from command lists that are updated in each frame, or as pooled objects.
  enum class Mode { CommandBuffers, MeshCombine, GraphicsDraw, GameObjects };
  Mode GetMode() const { return mode_; }
  void SetMode(Mode mode);

 private:
  struct Refresh;

  bool IsShowing() const;
  void ApplyIsEnabled();
  void UpdateDimensions();
  void QueueRefresh(HexPos origin);
  void CreateResources();
  void DestroyResources();
  void ShowNextChunk();
  void UpdateGameObjects();
  void DrawMeshes();
  void ReleaseObjects();

  std::shared_ptr<const ClientContinentContext> continent_;
  std::shared_ptr<const TerrainTables> tables_;  // of `continent_`
  engine::Ref<engine::Camera> camera_;
  bool isEnabled_ = true, wantsEnabled_ = true;
  bool shouldRender_ = false;
  bool isDirty_ = false;
  bool isLaborRunning_ = false;
  bool useHighLOD_ = true;

  HexPos chunkOrigin_ = HexPos::Invalid;  // the cell in the south-west corner
  int chunkWidth_ = kDefaultChunkWidth, chunkHeight_ = kDefaultChunkHeight;
  bool hasOverride_ = false;
  int chunkWidthOverride_ = kDefaultChunkWidth, chunkHeightOverride_ = kDefaultChunkHeight;

  std::shared_ptr<TerrainChunk> shownChunk_, nextChunk_;  // the worker fills the next one
  Mode mode_ = Mode::GameObjects;
  TerrainDrawer drawer_;  // for all modes except GameObjects
  engine::Ref<TerrainPrefabPool> prefabPool_;
  engine::Ref<engine::SceneObject> ground_;
};
