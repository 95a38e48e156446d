/*
 * Queues the shader variant collections that ShaderVariantHelper does not track yet, and warms
 * them up one by one if flagBeNaughtyInBackground is set. Entering fills the queue, and the
 * updates drain it at a fixed pace until it is empty. A collection is tracked only after its
 * warm-up, so a later run of this fragment queues just the ones that were not compiled.
 */
#include "client/startup/fragments/StartFrag_CompileShaderVariants.h"

#include "client/startup/fragments/StartFrag_ZentroLogin.h"
#include "client/startup/StartupSequencer.h"
#include "engine/assets/Resources.h"

namespace WylApp {

const std::vector<std::string>& StartFrag_CompileShaderVariants::ShaderVariantAssets() {
  // Built on the first call and kept, so the returned reference stays valid. An entry reads
  // "Shaders/ShaderVariantCollections/ShaderVariantCollection_QuillwaveWater".
  static const std::vector<std::string> paths = [] {
    std::vector<std::string> all;
    for (const char* name : {"QuillwavePbr",
                             "QuillwavePbrBuildings",
                             "QuillwavePbrBuildingsRmao",
                             "QuillwavePbrRegionEnvironment",
                             "QuillwaveShadowDecal",
                             "QuillwaveVfx",
                             "QuillwaveWater",
                             "QuillwaveWorldMapTehlani",
                             "QuillwaveWorldWorldMap",
                             "QuillwaveWorldWorldMapDirLight",
                             "QuillwaveWorldWorldMapTerrain",
                             "Common_A1",
                             "Common_A2",
                             "Common_A3",
                             "Common_A4",
                             "Common_A5",
                             "Common_B1",
                             "Common_B2",
                             "Common_B3",
                             "Common_B4",
                             "HuxgShaders"}) {
      all.push_back(std::string("Shaders/ShaderVariantCollections/ShaderVariantCollection_") + name);
    }
    return all;
  }();
  return paths;
}

void StartFrag_CompileShaderVariants::StartFrag_Init(StartupSequencer& cogStartSeq) {
  cogStartSeq.AddDependency<StartFrag_ZentroLogin>(*this);
}

void StartFrag_CompileShaderVariants::StartFrag_Enter(StartupSequencer&) {
  const ShaderVariantHelper& compiled = *ShaderVariantHelper::GetInstance();
  for (const std::string& path : ShaderVariantAssets()) {
    if (compiled.IsCollectionTracked(path)) continue;
    listConveyances.push_back({path, engine::resources::Load<ShaderVariantCollection>(path)});
  }
}

// Compiles one collection every few frames, so that the loading screen keeps moving.
bool StartFrag_CompileShaderVariants::StartFrag_UpdateUntilDone(StartupSequencer&, float) {
  // The collections that StartFrag_Enter loaded then stay in the queue, neither compiled nor
  // tracked.
  if (!flagBeNaughtyInBackground) return true;
  if (listConveyances.empty()) return true;
  // Starts at 4, so three updates pass and the fourth compiles. All 21 collections take 84
  // updates, and the last of these already reports that the fragment is done.
  if (--cntSkipRemain > 0) return false;
  cntSkipRemain = STAGGER_DELAY_SkipNumFrames;
  ProcessNextLoadable();
  return listConveyances.empty();
}

void StartFrag_CompileShaderVariants::ProcessNextLoadable() {
  // Needs a queue that is not empty, which the caller has checked. The item is moved out before
  // its slot is removed.
  const ConveyanceItem item = std::move(listConveyances.front());
  listConveyances.pop_front();
  // A collection that could not be loaded uses up its turn but is not tracked, so a later run
  // tries to load it again.
  if (!item.assetShaderCollection) return;
  item.assetShaderCollection->WarmUp();
  ShaderVariantHelper::GetInstance()->TrackShaderCollection(item.name, item.assetShaderCollection);
}

}  // namespace WylApp
