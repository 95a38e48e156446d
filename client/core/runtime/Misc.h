#pragma once

#include <string_view>
#include <vector>

#include "client/core/runtime/Util.h"

namespace engine {
class Mesh;
}

// Finds scene objects, and describes the device. Unlike Hux::Util::GetObjectExactMatch, searches depth-first, starting
// with the object itself. Null objects are allowed.
struct Misc {
  using SceneObject = engine::SceneObject;
  using Object = engine::Ref<SceneObject>;

  static SceneObject* GetObject(const Object& obj, std::string_view name, bool bExactMatch = false);
  static SceneObject* GetObjectExactMatch(const Object& obj, std::string_view name);
  static std::vector<SceneObject*> GetObjects(const Object& obj, std::string_view name) {  // matches parts of names
    return Hux::Util::GetObjects(obj, name);
  }

  // Returns the component of `root`, and adds it if it is missing.
  template <class T>
  static T* FindOrAdd(SceneObject& root) {
    return &root.GetOrAdd<T>();
  }
  // Returns the component of `root` or of an active descendant. If there is none, adds one to `root`.
  template <class T>
  static T* FindInTreeOrAdd(SceneObject& root) {
    T* found = root.GetInChildren<T>();
    return found ? found : FindOrAdd<T>(root);
  }

  // ---- Flat meshes in the xy plane, visible from -z
  static engine::Mesh* MakeQuadMesh(float xmin, float ymin, float xmax, float ymax);
  static engine::Mesh* MakeCircleMesh(float radius, int segs);

  // ---- The device
  static bool IsPhone() { return false; }
  static bool IsTablet() { return false; }
  static bool HDAtlas() { return true; }  // whether to use the high-resolution textures
  static bool IsRetina();                 // over 300 dots per inch
  static int OSVersion() { return -1; }
  static std::string_view GetLocaleSuffix();  // by country, such as "SP_LATAM"; otherwise "ENG"

  // ---- For developers
  struct DebugSettings {
    static inline bool ClearOnDisconnect = false, No3DFECharacters = false, CleanDataOnDisconnect = false,
                       CollectOnReport = false, LoadEmptyStage = false, IgnoreAudioRequests = false,
                       StopOnStageLoad = false, StopOnPlayerLoad = false, StopOnMisc1 = false, ShowHeapGUI = false,
                       NoBuildUIGeom = false;
  };
  static void ReportHeap(std::string_view desc);  // writes the current memory use to the debug log
  // Like ReportHeap. `collect` frees unused assets first.
  static void ReportTotalUsed(std::string_view desc, bool collect);
};
