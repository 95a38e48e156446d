/*
 * Recycles the copies of one effect. The constructor builds an inactive template and clones it
 * into m_pool; Init moves a copy from there to m_active and starts it; Tick moves it back once it
 * is marked as expired or, unless the effect loops, its time has run out. SetExpired only marks an
 * entry, so the copy keeps playing until the next Tick.
 */
#include "client/fx/VFXBucket.h"

#include <fmt/format.h>

#include "client/core/runtime/Util.h"
#include "engine/core/Enum.h"
#include "engine/core/Find.h"
#include "engine/core/Text.h"
#include "engine/core/Time.h"
#include "engine/render/LineRenderer.h"
#include "engine/scene/Layers.h"
#include "engine/scene/World.h"

using engine::SceneObject;

VFXBucket::VFXBucket(const SceneObject& prefab, int initialCount, float duration, bool loop, int max)
    : m_duration(duration), m_maxCount(max), m_loop(loop), m_objName(prefab.Name()) {
  MakeTemplate(prefab);
  while (std::ssize(m_pool) < initialCount) m_pool.push_back(MakeCopy());
}

VFXBucket::~VFXBucket() {
  for (const auto& copy : m_pool) Hux::Util::Destroy(copy);
  for (const VFXInfo& info : m_active) Hux::Util::Destroy(info.FXObject);
  Hux::Util::Destroy(m_template);
}

void VFXBucket::MakeTemplate(const SceneObject& prefab) {
  // Components below a template do not start, so the copy plays no effect before it is deactivated.
  SceneObject* templateParent = SceneObject::CreateTemplate(m_objName);
  m_template = prefab.Instantiate(templateParent);
  // The copy must be inactive before it leaves the temporary parent, or its components would
  // start. It must leave before that parent is destroyed, or it would go with it.
  m_template->SetActive(false);
  m_template->SetParent(VFXManager::GetManagerObject(), SceneObject::Keep::Local);
  engine::DestroyNow(templateParent);
  m_template->SetName(fmt::format("{}[TEMPLATE:{}]", m_objName, engine::EnumName(VFXManager::LOD())));
  Hux::Util::SetLayerRecursive(m_template, VFXManager::defaultLayer, engine::layers::kDefault);
  // High keeps both details, Medium drops "high", Low drops both. Only direct children count, and
  // they are destroyed after the loop because removing one changes the list being read.
  std::vector<SceneObject*> surplus;
  for (const auto& child : m_template->Children()) {
    const std::string name = engine::ToLower(child->Name());
    const bool isTooMuch =
        (name == "high" && VFXManager::LOD() != VFXLOD::High) || (name == "medium" && VFXManager::LOD() == VFXLOD::Low);
    if (isTooMuch) surplus.push_back(child.get());
  }
  for (SceneObject* child : surplus) engine::DestroyNow(child);
}

SceneObject* VFXBucket::MakeCopy() const {
  SceneObject* copy = m_template->Instantiate(VFXManager::GetManagerObject());
  copy->SetName(m_objName);
  return copy;
}

SceneObject* VFXBucket::Init(const engine::Vector3& position, const engine::Quaternion& rotation,
                             const engine::Vector3& scale, SceneObject* parent, std::string_view id) {
  // With a maximum of 1, a second copy still starts, since 1 > 1 is false, and a third is refused.
  if (std::ssize(m_active) > m_maxCount || !m_template) return nullptr;
  std::erase_if(m_pool, [](const auto& copy) { return !copy; });  // destroyed by other code
  if (m_pool.empty()) m_pool.push_back(MakeCopy());
  SceneObject* copy = m_pool.back().Get();
  m_pool.pop_back();
  // Place the copy before activating it: a VFXInstance on it reads its position in OnCreate.
  copy->SetParent(parent);
  copy->SetPosition(position);
  copy->SetRotation(rotation);
  copy->SetLocalScale(scale);
  for (auto* line : Hux::Util::FindAllComponents<engine::LineRenderer>(copy)) line->Clear();
  copy->SetActive(true);  // restarts the particles
  m_active.push_back({engine::time::Game() + m_duration, copy, std::string(id)});
  return copy;
}

void VFXBucket::Tick(float gameTime) {
  for (VFXInfo& info : m_active) {
    if (!m_loop && info.CompleteTime <= gameTime) info.isExpired = true;
  }
  // The index stays put after an erase, because the next entry moves into its place. Entries whose
  // object was destroyed are dropped without returning to the pool.
  for (std::size_t i = 0; i < m_active.size();) {
    if (!m_active[i].isExpired && m_active[i].FXObject) {
      ++i;
      continue;
    }
    const engine::Ref<SceneObject> copy = m_active[i].FXObject;
    m_active.erase(m_active.begin() + static_cast<std::ptrdiff_t>(i));
    if (!copy) continue;
    // Without this, a reused copy would jump to the object that its last user followed.
    if (auto* follow = copy->Get<VFXFollow>()) follow->SetNode(nullptr);
    copy->SetActive(false);
    m_pool.push_back(copy);
  }
}

bool VFXBucket::IsActive(std::string_view id) const { return engine::Contains(m_active, id, &VFXInfo::ID); }

// Has no effect on a looping copy, whose CompleteTime Tick ignores, nor on one already marked as
// expired.
void VFXBucket::Prolong(const SceneObject* vfx, float seconds) {
  VFXInfo* active = engine::FindIf(m_active, [&](const VFXInfo& info) { return info.FXObject.Get() == vfx; });
  if (active) active->CompleteTime += seconds;
}

void VFXBucket::SetExpired(const SceneObject* vfx) {
  for (VFXInfo& info : m_active) {
    if (info.FXObject.Get() == vfx) info.isExpired = true;
  }
}

// Skips marked entries, so two calls before the next Tick end two effects with the same id.
void VFXBucket::SetExpired(std::string_view id) {
  VFXInfo* active = engine::FindIf(m_active, [&](const VFXInfo& info) { return !info.isExpired && info.ID == id; });
  if (active) active->isExpired = true;
}
