#pragma once

#include <functional>
#include <map>
#include <memory>
#include <string>
#include <string_view>

#include "engine/scene/SceneObject.h"

struct HexPos;
enum class VFXLOD { High, Medium, Low };

class VFXBucket;

// Plays effects: pooled copies of templates that show sparks, smoke and the like for a while. Callers may use a copy
// until it expires or they give it back, but must never destroy it. Any call may return null, for example if too many
// copies are active or the game is shutting down. Main thread.
//
// Effects created by path have one pool per path; effects created from a template have one per template name.
class VFXManager {
 public:
  using SceneObject = engine::SceneObject;

  // Values for `max`: no copy is added while more than `max` are active.
  struct Caps {
    static constexpr int GARRISON_TOWERS = 12;
    static constexpr int WAR_CAMPS = 6;
    static constexpr int BASE_STATUS_VFX = 24;
  };
  static constexpr int defaultLayer = 1;
  static constexpr const char* ADDITIVE_BLENDING = "_ADDITIVE_BLENDING";

  // Plays an effect at a position in the world. `id`: for Dispose(). With a template instead of a URL, returns null if
  // an effect with this id is active, and the first call for each template sets `max` and `loop`. With a URL, ignores
  // both.
  static SceneObject* CreateFX(std::string_view templateURL, const engine::Vector3& position = engine::Vector3(0),
                               const engine::Quaternion& rotation = engine::kNoRotation,
                               const engine::Vector3& scale = engine::Vector3(1), std::string_view id = {},
                               int max = 50, bool loop = false);
  static SceneObject* CreateFX(SceneObject* prefab, const engine::Vector3& position,
                               const engine::Quaternion& rotation = engine::kNoRotation,
                               const engine::Vector3& scale = engine::Vector3(1), std::string_view id = {},
                               int max = 50, bool loop = false);
  static void Cache(std::string_view templateURL, int initialCount, bool loop);  // makes the first copies in advance
  // Returns the lifetime of a copy in seconds. `loop`: set to whether its last particle system loops.
  static float GetFXDuration(SceneObject& prefab, bool& loop);

  // `key`: the path, or the template's name.
  static void SetVFXDuration(std::string_view key, const SceneObject* vfx, float duration);  // adds `duration` seconds
  static void SetVFXExpired(std::string_view key, SceneObject* vfx);                         // gives a copy back
  static void Dispose(std::string_view key, std::string_view id);  // ends the first effect with that id
  static void SetVFXDuration(const SceneObject& prefab, const SceneObject* vfx, float duration) {
    SetVFXDuration(prefab.Name(), vfx, duration);
  }
  static void SetVFXExpired(const SceneObject& prefab, SceneObject* vfx) { SetVFXExpired(prefab.Name(), vfx); }

  static bool Active() { return m_active; }
  static VFXLOD LOD() { return m_lod; }
  static void SetLOD(VFXLOD lod);  // a change ends all effects
  static SceneObject* GetManagerObject() { return m_managerObj.Get(); }

  // ---- For VFXManagerBehaviour
  static void Initialization(SceneObject& managerObj);
  static void Tick(float gameTime);
  static void Dispose(const SceneObject* instanceObj);

 private:
  static VFXBucket* FindBucket(std::string_view key);

  static std::map<std::string, std::unique_ptr<VFXBucket>, std::less<>> m_bucketPool;
  static engine::Ref<SceneObject> m_managerObj;
  static bool m_active;
  static inline bool m_wasInitialized = false;  // remains true after the manager has gone
  static VFXLOD m_lod;
};

// Keeps the effects running. The first scene has one, which outlives that scene.
class VFXManagerBehaviour : public engine::Component {
 public:
  VFXLOD LOD = VFXLOD::Medium;  // replaced by the device's quality when the manager starts

  static void describe(auto& type) { Fields<&VFXManagerBehaviour::LOD>(type); }

 protected:
  void OnCreate() override;
  void OnUpdate() override;
  void OnDestroy() override;
};

// Shows an effect at its object's position.
class VFXInstance : public engine::Component {
 public:
  engine::Ref<engine::SceneObject> m_VFXPrefab;
  bool m_attachHere = false;  // the effect moves with the object, and ends with it

  static void describe(auto& type) {
    type.field("m_VFXPrefab", &VFXInstance::m_VFXPrefab).main();
    Fields<&VFXInstance::m_attachHere>(type);
  }

 protected:
  void OnCreate() override;
  void OnDestroy() override;

 private:
  engine::Ref<engine::SceneObject> m_VFXInstance, m_VFXManagerRoot;
};

// Keeps an effect at the position and rotation of another object.
class VFXFollow : public engine::Component {
 public:
  void SetNode(engine::SceneObject* node) { m_followNode = node; }

 protected:
  void OnLateUpdate() override;

 private:
  engine::Ref<engine::SceneObject> m_followNode;
};

struct WorldVFXUtils {
  // Creates an effect without a pool, for rare occasions.
  static void FireAndForget(const std::string& assetName, const engine::Vector3& position, float lifetime);
  static void FireAndForget(const std::string& assetName, const HexPos& hex, float lifetime);  // hex of the continent
};
