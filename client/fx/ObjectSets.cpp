/*
 * Switches objects on and off, copies templates and destroys objects when their time is up. The
 * components don't call each other; animation events, other callers or the engine's lifecycle
 * drive them. References to objects may be null, and such entries keep their place in the lists.
 */
#include "client/fx/ObjectSets.h"

#include "engine/core/Find.h"
#include "engine/core/Time.h"
#include "engine/scene/World.h"

REGISTER_CLASS(ToggleCharacterSets, engine::Component);
REGISTER_CLASS(HelperObjectToggler, engine::Component);
REGISTER_CLASS(ObjectInstance, engine::Component);
REGISTER_CLASS(FadeInOutPrefabs, engine::Component);
REGISTER_CLASS(SelfDestruct, engine::Component);
REGISTER_CLASS(TimedDestroy, engine::Component);

using engine::SceneObject;

// ---- Sets

void ToggleCharacterSets::Toggle() {
  if (objects.empty()) return;
  if (const auto& lastObject = objects[currentIndex]) lastObject->SetActive(false);
  // The flag is cleared even if no object has that name, so the scene is searched only once.
  if (std::exchange(startToggle, false)) {
    if (SceneObject* cover = engine::World::Instance().Find(groundCoverGOString)) cover->SetActive(false);
  }
  // Wraps around: three objects go 0, 1, 2, 0. The first call already moves on to index 1.
  currentIndex = (currentIndex + 1) % objects.size();
  if (const auto& nextObject = objects[currentIndex]) nextObject->SetActive(true);
}

// ---- Held objects

void HelperObjectToggler::HelperObjectTogglerInfo::SetObjActive(bool active) {
  m_active = active;
  if (HelperObject) HelperObject->SetActive(active);
}

void HelperObjectToggler::OnStart() {
  for (auto& held : Togglers) held.SetObjActive(held.StartsActive);
}

void HelperObjectToggler::OnToggleHelperObject(const std::string& label) {
  const bool isShown = !label.starts_with('!');
  auto* toggler = engine::Find(Togglers, label.substr(isShown ? 0 : 1), &HelperObjectTogglerInfo::Label);
  // "!Hammer" looks up "Hammer" and hides it. Asking for a crafting object outside crafting hides
  // it too, instead of leaving it as it was.
  if (toggler) toggler->SetObjActive(isShown && (m_isCrafting || !toggler->OnlyWhileCrafting));
}

void HelperObjectToggler::SetCraftingEnabled(bool enabled) {
  m_isCrafting = enabled;
  if (enabled) return;
  for (auto& held : Togglers) {
    // Only the end of crafting changes objects here. When crafting begins, they wait for the next
    // event of a clip.
    if (held.IsActive() && held.OnlyWhileCrafting) held.SetObjActive(false);
  }
}

// ---- Copies

void ObjectInstance::OnCreate() {
  for (const auto& prefab : m_ObjectPrefabs) {
    SceneObject* copy = prefab ? prefab->Instantiate(Owner().Position(), Owner().Rotation(), &Owner()) : nullptr;
    m_ObjectInstances.emplace_back(copy);
  }
}

// ---- Destruction

void SelfDestruct::OnStart() { engine::Destroy(&Owner(), static_cast<float>(Duration)); }
void SelfDestruct::OnDisable() { engine::Destroy(&Owner()); }

// The age counts from creation and is checked in each update, so unlike SelfDestruct, disabling
// doesn't destroy the object.
void TimedDestroy::OnCreate() { StartTime = engine::time::Game(); }
void TimedDestroy::OnUpdate() {
  if (engine::time::Game() - StartTime > Duration) engine::Destroy(&Owner());
}
