/*
 * Builds and walks the tree of scene objects below the root object that the first scene supplies.
 * Creating and finding both go down a colon-separated path one name at a time; creating fills
 * gaps, while finding gives up at the first one. Removal reuses the search on a shortened path.
 */
#include "client/kernel/CogGooeyTree.h"

#include <stdexcept>

#include "client/kernel/WylApparatus.h"
#include "engine/core/Text.h"
#include "engine/scene/World.h"

namespace WylApp {

CogGooeyTree::CogGooeyTree() : goGooeyRoot(engine::World::Instance().Find("WylAppCogs")) {
  if (!goGooeyRoot) throw std::runtime_error("the first scene has no object WylAppCogs");
  goGooeyRoot->KeepAcrossScenes();
}

CogGooeyTree* CogGooeyTree::GetInstance() {
  auto* apparatus = dynamic_cast<WylApparatus*>(WylCommon::IApparatus::Live());  // other root objects have no tree
  return apparatus ? &apparatus->GetGooeyTree() : nullptr;
}

engine::SceneObject* CogGooeyTree::CreateGooey(std::string_view strObjPath, std::string_view strScriptName) {
  return CreateGooeyTyped(strObjPath, engine::Class::Find(strScriptName));
}

engine::SceneObject* CogGooeyTree::CreateGooeyTyped(std::string_view strObjPath, const engine::Class* type) {
  engine::SceneObject* at = &*goGooeyRoot;
  // With "Runtime:Managers" where only Runtime exists, the first pass steps into Runtime and the
  // second creates Managers below it.
  for (const std::string_view name : engine::Split(strObjPath, ':')) {
    engine::SceneObject* child = at->Find(name);
    at = child ? child : engine::SceneObject::Create(std::string(name), at);
  }
  // The component is added only if it is absent, so repeated calls with the same path and class do
  // not stack duplicates.
  if (type && !at->Get(*type) && !at->Add(*type)) {
    engine::log::Error("{} cannot be added to {}: it is not a component", type->Name(), strObjPath);
  }
  return at;
}

engine::SceneObject* CogGooeyTree::FindGooey(std::string_view strObjPath) const {
  // An empty path yields the root itself.
  engine::SceneObject* at = goGooeyRoot.Get();
  while (at && !strObjPath.empty()) at = at->Find(engine::TakeUntil(':', strObjPath));
  return at;
}

bool CogGooeyTree::RemoveGooey(std::string_view strObjPath) {
  // For "Runtime:Managers:WindowManager" this looks up and destroys "Runtime:Managers", so
  // siblings of WindowManager go too.
  const std::size_t lastSeparator = strObjPath.rfind(':');
  if (lastSeparator == strObjPath.npos) return false;  // its parent is the root, which stays
  engine::SceneObject* parent = FindGooey(strObjPath.substr(0, lastSeparator));
  if (!parent) return false;
  engine::Destroy(parent);
  return true;
}

}  // namespace WylApp
