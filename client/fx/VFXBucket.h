#pragma once

#include <string>
#include <string_view>
#include <vector>

#include "client/fx/VFXManager.h"

// The pool of copies of one effect, both active and free.
class VFXBucket {
 public:
  using SceneObject = engine::SceneObject;

  VFXBucket(const SceneObject& prefab, int initialCount, float duration, bool loop, int max);
  ~VFXBucket();
  VFXBucket(const VFXBucket&) = delete;

  SceneObject* Init(const engine::Vector3& position, const engine::Quaternion& rotation, const engine::Vector3& scale,
                    SceneObject* parent, std::string_view id);
  void Tick(float gameTime);  // returns finished copies to the pool

  bool IsActive(std::string_view id) const;
  void Prolong(const SceneObject* vfx, float seconds);
  void SetExpired(const SceneObject* vfx);
  void SetExpired(std::string_view id);

 private:
  struct VFXInfo {
    float CompleteTime = 0;  // in game time, which continues across scenes
    engine::Ref<SceneObject> FXObject;
    std::string ID;
    bool isExpired = false;
  };
  void MakeTemplate(const SceneObject& prefab);
  SceneObject* MakeCopy() const;

  engine::Ref<SceneObject> m_template;  // without the details that the current quality omits
  const float m_duration;
  const int m_maxCount;
  const bool m_loop;
  const std::string m_objName;
  std::vector<VFXInfo> m_active;
  std::vector<engine::Ref<SceneObject>> m_pool;  // the last one returned is reused first
};
