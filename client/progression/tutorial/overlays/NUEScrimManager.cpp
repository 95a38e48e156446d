/*
 * Gives each object that stays bright a scrim as its child, and raises the object's own widgets by
 * the depth of that scrim. Names without an object yet wait in objToFind, which OnUpdate searches
 * again every 0.1 seconds or so, up to 25 times. The entries in highlighted_ hold what RemoveScrim
 * needs to undo this.
 */
#include "client/progression/tutorial/overlays/NUEScrimManager.h"

#include "client/assets/BundleManager.h"
#include "client/core/runtime/Util.h"
#include "client/progression/tutorial/rules/NUEUtils.h"
#include "client/rules/data/RulesFacade.h"
#include "client/rules/data/TutorialRows.h"
#include "client/session/NoxTimeManager.h"
#include "engine/core/NeverDestroyed.h"
#include "engine/core/Time.h"
#include "engine/scene/World.h"

using engine::SceneObject;
using toolkit::Widget;

static constexpr float kFindDelaySeconds = 0.1f;
static constexpr int kMaxFindTries = 25;

NUEScrimManager& NUEScrimManager::Instance() {
  static engine::NeverDestroyed<NUEScrimManager> instance;
  return *instance;
}

void NUEScrimManager::Init() {
  scrimPrefab = BundleManager::Load("UI/SharedComponents/nue_scrim_01_pre");
  NoxTimeManager::Instance().OnUpdate += {this, &NUEScrimManager::OnUpdate};
}

void NUEScrimManager::ShowScrim(const NUEStepsConfig& step, const std::vector<std::string>& objects) {
  if (objects.empty()) return;
  if (!scrimPrefab) Init();
  RemoveScrim();  // a step may be shown again
  stepId_ = step.id;
  findDelay = kFindDelaySeconds;
  findTries = 0;
  for (const std::string& name : objects) {
    SceneObject* object = engine::World::Instance().Find(NUEUtils::GetObjectName(step, name));
    if (object) {
      SetupScrim(*object);
    } else {
      objToFind.push_back(name);
    }
  }
}

void NUEScrimManager::OnUpdate() {
  if (objToFind.empty()) return;
  findDelay -= engine::time::FrameTime();
  if (findDelay > 0) return;
  findDelay = kFindDelaySeconds;
  ++findTries;
  const NUEStepsConfig* step = RulesFacade::Instance().GetNUEStepsConfig(stepId_);
  std::erase_if(objToFind, [&](const std::string& name) {
    // The name is resolved again at each try, with the step found by its id. If that step has no
    // config, the plain name is used.
    SceneObject* object = engine::World::Instance().Find(step ? NUEUtils::GetObjectName(*step, name) : name);
    if (object) {
      SetupScrim(*object);
    } else if (findTries >= kMaxFindTries) {
      engine::log::Warning("Failed to find object to put on top of scrim {}", name);
    }
    // Erased when found, or at the 25th try, after about 2.5 seconds.
    return object || findTries >= kMaxFindTries;
  });
}

void NUEScrimManager::SetupScrim(SceneObject& object) {
  HighlightedObject highlighted;
  // Collected before the scrim becomes a child, or the scrim's widget would be raised too and stay
  // above the rest.
  for (Widget* widget : Hux::Util::FindAllComponents<Widget>(&object)) highlighted.widgets.emplace_back(widget);
  SceneObject* scrim = Hux::Util::AddChild(&object, scrimPrefab);
  highlighted.scrim = scrim->Get<Widget>();
  highlighted.depth = highlighted.scrim->Depth();
  // With a scrim depth of 50, a widget at 3 moves to 53, and RemoveScrim takes it back to 3.
  for (const auto& widget : highlighted.widgets) widget->SetDepth(widget->Depth() + highlighted.depth);
  highlighted_.push_back(std::move(highlighted));
}

void NUEScrimManager::RemoveScrim() {
  objToFind.clear();
  for (const HighlightedObject& highlighted : std::exchange(highlighted_, {})) {
    for (const auto& widget : highlighted.widgets) {
      // Subtracting, rather than restoring a saved depth, keeps changes made to the depth in the
      // meantime. The widget may have been destroyed since.
      if (widget) widget->SetDepth(widget->Depth() - highlighted.depth);
    }
    if (highlighted.scrim) engine::Destroy(&highlighted.scrim->Owner());
  }
}
