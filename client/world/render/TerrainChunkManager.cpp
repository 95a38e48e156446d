/*
 * Keeps the visible terrain in step with the camera by preparing one chunk while another is shown.
 * The tick computes the window around the view's center; if its origin has moved or something is
 * dirty, QueueRefresh fills nextChunk_ through a Refresh, on a worker or at once. When that
 * completes, ShowNextChunk brings the result to the screen as pooled objects or through the
 * drawer, and swaps the two chunks. At most one refresh runs on the worker at a time, and changes
 * that arrive meanwhile set isDirty_, which leads to another refresh.
 */
#include "client/world/render/TerrainChunkManager.h"

#include <algorithm>
#include <utility>

#include "client/kernel/LaborPoolCog.h"
#include "client/rules/data/WorldRulesFacade.h"
#include "client/world/camera/GroundCameraDirector.h"
#include "client/world/camera/WorldCameraStore.h"
#include "client/world/data/ClientContinentContext.h"
#include "client/world/data/HexGrid.h"
#include "client/world/render/SceneHelper.h"
#include "client/world/render/TerrainChunk.h"
#include "client/world/render/TerrainPrefabPool.h"
#include "engine/core/SetIfChanged.h"
#include "engine/render/Camera.h"
#include "engine/scene/Layers.h"
#include "engine/scene/World.h"

using engine::SceneObject;

// One computation of nextChunk_. The settings below are copied when it is created, so the worker
// doesn't read members of the manager that may change during the run. `manager` must stay the
// first field, because the initializers of the later ones use it.
struct TerrainChunkManager::Refresh : WylCommon::ILabor {
  explicit Refresh(TerrainChunkManager& manager) : manager(manager), chunk(manager.nextChunk_) {}
  void Labor_Run() override {
    chunk->DetermineCells();
    if (hasTransforms) chunk->AccumulateTransforms(useHighLOD);
  }
  void Labor_Complete() override {
    // Cleared even if ShowNextChunk then discards the result; otherwise no further refresh could
    // start.
    manager.isLaborRunning_ = false;
    manager.ShowNextChunk();
  }

  TerrainChunkManager& manager;
  const std::shared_ptr<TerrainChunk> chunk;
  const bool hasTransforms = manager.mode_ != Mode::GameObjects;
  const bool useHighLOD = manager.useHighLOD_ || !manager.AllowLowLOD;
};

TerrainChunkManager::TerrainChunkManager()
    : shownChunk_(std::make_shared<TerrainChunk>()), nextChunk_(std::make_shared<TerrainChunk>()) {}
TerrainChunkManager::~TerrainChunkManager() = default;

void TerrainChunkManager::Init(const std::shared_ptr<const ClientContinentContext>& continent) {
  const ClientContinentCacheCollection& caches = continent->caches();
  // The objects on screen belong to the previous continent. The new tables also make ShowNextChunk
  // reject a refresh that was started with the old ones.
  ReleaseObjects();
  continent_ = continent;
  tables_ = std::make_shared<TerrainTables>(caches.hexTypeMap, caches.continentWidth, caches.continentHeight,
                                            WorldRulesFacade::Instance());
  isDirty_ = true;
}

// ---- Start and stop

bool TerrainChunkManager::IsShowing() const { return isEnabled_ && shouldRender_ && tables_ && camera_; }

void TerrainChunkManager::StartRendering(const engine::Ref<engine::Camera>& camera) {
  camera_ = camera;
  shouldRender_ = true;
  isDirty_ = true;  // refreshes even an unchanged window, because its terrain is hidden
  if (IsShowing()) CreateResources();
}

void TerrainChunkManager::StopRendering() {
  camera_ = nullptr;
  shouldRender_ = false;
  ResetDimensions();  // a cinematic may have changed the window's size
  ReleaseObjects();
  if (ground_) ground_->SetActive(false);
}

void TerrainChunkManager::Shutdown() {
  StopRendering();
  DestroyResources();
}

void TerrainChunkManager::SetIsEnabled(bool enabled) {
  wantsEnabled_ = enabled;
  // During a refresh only the wish is stored; the first tick after its completion applies it.
  if (!isLaborRunning_) ApplyIsEnabled();
}

void TerrainChunkManager::ApplyIsEnabled() {
  // Returns if nothing changes, so repeated calls don't cause a refresh.
  if (!engine::SetIfChanged(isEnabled_, wantsEnabled_)) return;
  isDirty_ = true;
  if (!isEnabled_) {
    DestroyResources();
  } else if (IsShowing()) {
    CreateResources();
  }
}

void TerrainChunkManager::SetMode(Mode mode) {
  // Removes what the old mode shows, pooled objects as well as the drawer's meshes, before the new
  // mode starts from nothing.
  DestroyResources();
  mode_ = mode;
  isDirty_ = true;
  if (IsShowing()) CreateResources();
}

void TerrainChunkManager::CreateResources() {
  // Creates only what doesn't exist yet, so it can be called again after a stop, when the ground
  // is merely hidden.
  if (!prefabPool_) prefabPool_ = SceneObject::Create("TerrainPrefabPool")->Add<TerrainPrefabPool>();
  const int ground = tables_->GroundPrefab();
  if (!ground_ && ground != TerrainPrefabLookup::INVALID) ground_ = tables_->Prefabs().GetPrefab(ground)->Instantiate();
  if (ground_) ground_->SetActive(true);
}

void TerrainChunkManager::DestroyResources() {
  // The objects go back to the pool first, while it still exists.
  ReleaseObjects();
  if (ground_) engine::DestroyNow(ground_);
  if (prefabPool_) engine::DestroyNow(&prefabPool_->Owner());
}

// ---- The window

void TerrainChunkManager::MarkDirty(HexPos hex) {
  // A change outside can't affect the cells inside, because jungle density ignores neighbors
  // beyond the window.
  const int x = hex.q - chunkOrigin_.q, y = hex.r - chunkOrigin_.r;
  if (x >= 0 && y >= 0 && x < chunkWidth_ && y < chunkHeight_) isDirty_ = true;
}

void TerrainChunkManager::OverrideDimensions(int width, int height) {
  hasOverride_ = true;
  // The limits apply here already, since UpdateDimensions copies these values as they are. They
  // take effect when a tick next reaches it.
  chunkWidthOverride_ = std::clamp(width, 1, kMaxChunkWidth);
  chunkHeightOverride_ = std::clamp(height, 1, kMaxChunkHeight);
}

void TerrainChunkManager::SetChunkWidth(int width) {
  if (!isLaborRunning_) chunkWidth_ = std::clamp(width, 1, kMaxChunkWidth);
}

void TerrainChunkManager::SetChunkHeight(int height) {
  if (!isLaborRunning_) chunkHeight_ = std::clamp(height, 1, kMaxChunkHeight);
}

void TerrainChunkManager::UpdateDimensions() {
  if (hasOverride_) {
    chunkWidth_ = chunkWidthOverride_;
    chunkHeight_ = chunkHeightOverride_;
    return;
  }
  const WorldCameraStore& store = WorldCameraStore::Instance();
  const GroundCameraDirector* director = store.CameraDirector();
  if (!director || store.GetState()->mode == WorldCameraMode::Overview) return;
  const float zoom = director->CurrentZoom();
  // Interpolates between the default and the maximum size, rounding down: a zoom of 0.5 gives 35 x
  // 30 cells. In overview mode or without a director, the size stays as it was.
  chunkWidth_ = static_cast<int>(kDefaultChunkWidth + (kMaxChunkWidth - kDefaultChunkWidth) * zoom);
  chunkHeight_ = static_cast<int>(kDefaultChunkHeight + (kMaxChunkHeight - kDefaultChunkHeight) * zoom);
}

void TerrainChunkManager::Cog_UpdateTickMain(WylCommon::CogManager&, float) {
  if (!isLaborRunning_) ApplyIsEnabled();
  if (!IsShowing() || !SceneHelper::Instance()) return;
  // Comes before the checks below, because this mode must draw in every frame, even while a
  // refresh runs or the camera moves fast.
  if (mode_ == Mode::GraphicsDraw) DrawMeshes();
  const WorldCameraStore& camera = WorldCameraStore::Instance();
  if (isLaborRunning_ || camera.CameraSpeed() >= kCameraUpdateThreshold) return;
  UpdateDimensions();
  useHighLOD_ = camera.WantsHighTreeLOD();
  const engine::Ray view = camera_->ViewportToRay({0.5f, 0.5f});
  const auto [hit, distance] = engine::Plane().Intersect(view);
  // If the view misses the plane, isDirty_ remains set, so the refresh is only postponed.
  if (!hit) return;
  const HexPos center = HexGrid::WorldToHex(view.At(distance));
  // With the default 21 x 20 cells around {30, 30}, the origin is {20, 20}, and the window covers
  // columns 20 to 40 and rows 20 to 39.
  const HexPos origin{center.q - chunkWidth_ / 2, center.r - chunkHeight_ / 2};
  if (origin != chunkOrigin_ || isDirty_) QueueRefresh(origin);
}

void TerrainChunkManager::QueueRefresh(HexPos origin) {
  chunkOrigin_ = origin;
  // Reset before the work starts, so a MarkDirty during the run isn't lost.
  isDirty_ = false;
  nextChunk_->Begin(tables_, continent_->caches().openHexMap, origin, chunkWidth_, chunkHeight_);
  const auto refresh = std::make_shared<Refresh>(*this);
  if (UseThreadedWorker) {
    isLaborRunning_ = true;
    WylCommon::LaborPoolCog::GetInstance()->QueueLaborTask(refresh);
  } else {
    refresh->Labor_Run();
    refresh->Labor_Complete();
  }
}

// ---- Rendering

void TerrainChunkManager::ShowNextChunk() {
  // The result is dropped if rendering stopped or the continent changed since the refresh began.
  if (!IsShowing() || nextChunk_->Tables() != tables_) return;
  if (!prefabPool_) CreateResources();  // the pool was destroyed with a scene
  if (mode_ == Mode::GameObjects) {
    UpdateGameObjects();
  } else {
    drawer_.UpdateMeshes(*nextChunk_, mode_ != Mode::MeshCombine);
    if (mode_ == Mode::CommandBuffers) drawer_.UpdateCommandBuffers(*nextChunk_, {camera_.Get()});
  }
  // The chunk that was shown becomes the buffer for the next refresh, whose Begin resets its
  // contents.
  std::swap(shownChunk_, nextChunk_);
}

void TerrainChunkManager::DrawMeshes() {
  std::vector<engine::Camera*> cameras = engine::Camera::All();
  // Only cameras that see the "World" layer get the draw commands.
  std::erase_if(
      cameras, [world = engine::layers::Find("World")](const auto* camera) { return !camera->cullingMask.Has(world); });
  drawer_.UpdateCommandBuffers(*shownChunk_, cameras);
}

// Cells that look as before keep their objects.
void TerrainChunkManager::UpdateGameObjects() {
  // Objects move from the shown chunk to the next one by hex, not by index, since the same hex has
  // another index once the origin moves. If the window shifts from column 20 to 21, column 20 is
  // released and column 41 is filled below. If either piece of a cell differs, both its objects
  // are released.
  for (int i = 0; i < shownChunk_->Size(); ++i) {
    TerrainChunk::Objects& objects = shownChunk_->ObjectsAt(i);
    const int index = nextChunk_->IndexOf(shownChunk_->HexAt(i));
    if (index >= 0 && nextChunk_->At(index) == shownChunk_->At(i)) {
      nextChunk_->ObjectsAt(index) = std::exchange(objects, {});
    } else {
      prefabPool_->Release(objects.terrain);
      prefabPool_->Release(objects.topper);
    }
  }
  const auto acquire = [this](engine::Ref<SceneObject>& object, const TerrainPiece& piece, HexPos hex) {
    // An object that was taken over from the shown chunk already has the right place and shape.
    if (object || piece.prefab == TerrainPrefabLookup::INVALID) return;
    object = prefabPool_->Acquire(*tables_->Prefabs().GetPrefab(piece.prefab));
    object->SetLocalPosition(HexGrid::HexToWorld(hex));
    object->SetLocalRotation(engine::AngleAxis(piece.rotation, {0, 1, 0}));
    object->SetLocalScale({1, piece.height, 1});
  };
  for (int i = 0; i < nextChunk_->Size(); ++i) {
    acquire(nextChunk_->ObjectsAt(i).terrain, nextChunk_->At(i).terrain, nextChunk_->HexAt(i));
    acquire(nextChunk_->ObjectsAt(i).topper, nextChunk_->At(i).topper, nextChunk_->HexAt(i));
  }
}

void TerrainChunkManager::ReleaseObjects() {
  if (prefabPool_) {
    for (int i = 0; i < shownChunk_->Size(); ++i) {
      prefabPool_->Release(shownChunk_->ObjectsAt(i).terrain);
      prefabPool_->Release(shownChunk_->ObjectsAt(i).topper);
    }
  }
  drawer_.Clear();
  // With an empty chunk as the shown one, the next UpdateGameObjects finds nothing to keep and
  // acquires an object for each valid piece.
  shownChunk_ = std::make_shared<TerrainChunk>();
}
