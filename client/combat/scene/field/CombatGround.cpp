#include "client/combat/scene/field/CombatGround.h"

#include "client/kernel/WylLogger.h"
#include "engine/core/Text.h"

REGISTER_CLASS(CombatGround, engine::Component);

using engine::SceneObject;

void CombatGround::OnStart() {
  for (const auto* root :
       {&NoBaseRoot, &BaseTehlaniLeftRoot, &BaseTehlaniRightRoot, &BaseKovantLeftRoot, &BaseKovantRightRoot}) {
    if (*root) continue;
    WylCommon::WylLogger::GetLogger<CombatGround>().Error(
        "ERROR! CombatEnvironment has null reference for some root. Check Inspector!");
    return;
  }
}

void CombatGround::Init(bool isPlayer0, bool isTehlani, bool isRotatedView) {
  const bool isLeft = isPlayer0 != isRotatedView;
  const auto& base = isTehlani ? (isLeft ? BaseTehlaniLeftRoot : BaseTehlaniRightRoot)
                               : (isLeft ? BaseKovantLeftRoot : BaseKovantRightRoot);
  if (NoBaseRoot) NoBaseRoot->SetActive(false);
  if (base) base->SetActive(true);
}

static SceneObject* FindNamedLike(SceneObject& object, std::string_view part) {
  if (engine::ContainsText(object.Name(), part)) return &object;
  for (const auto& child : object.Children()) {
    if (SceneObject* found = FindNamedLike(*child, part)) return found;
  }
  return nullptr;
}

void CombatGround::InitForPlainsBattle() {
  SceneObject* plane = NoBaseRoot ? FindNamedLike(*NoBaseRoot, "GroundPlane_Rock") : nullptr;
  if (plane) plane->SetActive(false);
}
