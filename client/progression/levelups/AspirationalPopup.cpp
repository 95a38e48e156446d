/*
 * Shows a strip of a building's levels that unlock something and scrolls it to the first one not
 * yet reached. Open either shows the popup or, with the feature off, asks for the upgrade UI
 * instead. SetupWindow passes the building's type, name and level to the view as props. Render
 * gets the unlocks from the AspirationalController, builds one segment per level and notes the
 * next level in focus. ComponentDidMount relies on that note, so it has to run after Render.
 */
#include "client/progression/levelups/AspirationalPopup.h"

#include "client/core/runtime/Coroutines.h"
#include "client/core/text/Localizer.h"
#include "client/progression/levelups/AspirationalCard.h"
#include "client/region/BuildingActions.h"
#include "client/region/BuildingWindow.h"
#include "client/region/data/BuildingData.h"
#include "client/rules/data/BuildingRows.h"
#include "client/rules/data/RulesFacade.h"
#include "client/session/FeatureKillManager.h"
#include "client/ui/kit/ReactHost.h"
#include "client/ui/kit/StyleGuide.h"
#include "client/ui/view/Dispatcher.h"
#include "client/world/render/ShaderLODController.h"
#include "toolkit/scroll/ScrollView.h"
#include "toolkit/scroll/SpringPanel.h"

using enum AspirationalItem::State;
using Hux::Localizer;

REGISTER_CLASS(AspirationalPopup, NoxPopup);

// Nothing else here refers to this object. Its construction at program start is what connects the
// building class COMMONS with Open.
static const BuildingWindow commons(BuildingConfig::COMMONS, GameElement::COMMONS, &AspirationalPopup::Open);

namespace {

struct LevelsProps : ReactiveViewLayer::GameObjectProperties {
  std::string buildingType, buildingName;
  // Levels up to and including this one count as reached.
  int currentLevel = 0;
};

// A strip of all levels that unlock something, each with its cards above its badge.
class AspirationalsPopupView : public ReactiveViewLayer::View<LevelsProps> {
 public:
  // ComponentWillUnmount makes the matching call to ProcessDisable.
  AspirationalsPopupView() { ShaderLODController::Initialize(); }
  ReactiveViewLayer::ElementPtr Render() override;
  void ComponentDidMount() override;
  void ComponentWillUnmount() override { ShaderLODController::ProcessDisable(); }

 private:
  static constexpr const char* kLevels = "Strip/ScrollView/Levels";

  static void ScrollTo(const engine::SceneObject& level);
  void AddLevel(ReactiveViewLayer::ViewElement& levels, int level, const std::vector<AspirationalItem>& items,
                AspirationalItem::State state);

  ReactiveViewLayer::Child<engine::SceneObject> widget{this, "AspirationalWidget"};
  std::string focus;  // the next level, to scroll to; empty if all are reached
};

ReactiveViewLayer::ElementPtr AspirationalsPopupView::Render() {
  auto root = GetComponentRoot();
  auto widget = root->Add(Prefab("AspirationalWidget", "UI/SharedComponents/Aspirationals/AspirationalWidget", GOP(),
                                 Flags::LoadPrefabSync));
  widget->Add(Bind("Description", GOP().SetLabelText(Localizer::Substitute("ID_COMMONS_ASPIRATIONAL_DESCRIPTION",
                                                                           "buildingname", props->buildingName))));
  auto levels = widget->Add(Bind(kLevels));
  bool isNextShown = false;
  for (const auto& [level, items] :
       RulesFacade::Instance().aspirationalsController->GetUnlocks(props->buildingType, IDType::BuildingType)) {
    const bool isReached = level <= props->currentLevel;
    // The map runs from low to high levels, so the first one not reached is the next. The exchange
    // is evaluated only for levels not reached: with current level 3 and unlocks at 2, 4 and 7,
    // level 2 is Unlocked, 4 is NextUnlock and 7 is Locked.
    AddLevel(*levels, level, items, isReached ? Unlocked : std::exchange(isNextShown, true) ? Locked : NextUnlock);
  }
  return root;
}

void AspirationalsPopupView::AddLevel(ReactiveViewLayer::ViewElement& levels, int level,
                                      const std::vector<AspirationalItem>& items, AspirationalItem::State state) {
  // ComponentDidMount finds the segment by this name, for example "Level4".
  const std::string id = fmt::format("Level{}", level);
  const bool isLocked = state == Locked;
  if (state == NextUnlock) focus = id;
  auto segment = levels.Add(
      Prefab(id, "UI/SharedComponents/Aspirationals/AspirationalLevelSegment", GOP(), Flags::LoadPrefabSync));
  AspirationalCard::AddCards(*segment->Add(Bind("Cards")), items, state);
  // Reached levels and the next one share their colors and badge. Only the glow and the "Next"
  // mark tell them apart.
  segment->Add(Bind("Level/Line", GOP().SetWidgetColor(isLocked ? StyleGuide::gray() : StyleGuide::secondary())));
  segment->Add(Bind("Level/Glow", GOP().SetActive(state == NextUnlock)));
  segment->Add(Bind("Level/LevelLabel", GOP().SetWidgetColor(isLocked ? StyleGuide::gray() : StyleGuide::textLight())));
  segment->Add(Bind("Level/Badge", GOP().SetSpriteName(isLocked ? "ui_01_levelDisabled_01" : "ui_01_level_01")));
  segment->Add(
      Bind("Level/Number", GOP()
                               .SetLabelText(std::to_string(level))
                               .SetWidgetColor(isLocked ? engine::Color(0, 0, 0, 1) : StyleGuide::textLight())));
  segment->Add(Bind("Level/Next", GOP().SetActive(state == NextUnlock)));
}

// Lets the strip run a short way to where the level begins near its left edge, or to its end.
void AspirationalsPopupView::ScrollTo(const engine::SceneObject& level) {
  constexpr float kLevelOffset = 118, kRun = 200, kStrength = 5;
  auto* view = level.GetInParents<toolkit::ScrollView>();
  engine::SceneObject& strip = view->Owner();
  // The corner is converted to the strip's own coordinates, so that it can be compared with the
  // region of the view.
  const float left = strip.ToLocal(level.Get<toolkit::Area>()->WorldCorners()[0]).x;
  // With the region's x at -300 and the level's left at 500, the strip moves by -300 + 118 - 500 =
  // -682.
  view->MoveRelative({view->Region().x + kLevelOffset - left, 0});
  // Near the ends of the strip the level cannot get to its offset. The correction must be instant,
  // because the next line reads the position as the target of the run.
  view->RestrictWithinBounds(/*instant=*/true);
  const engine::Vector3 end = strip.LocalPosition();
  // Sets the strip back by kRun, from where the spring carries it to the target.
  view->MoveRelative({kRun, 0});
  toolkit::SpringPanel::Begin(strip, end, kStrength);
}

void AspirationalsPopupView::ComponentDidMount() {
  constexpr int kFramesUntilPlaced = 2;
  // If all levels are reached, the strip keeps its initial position.
  if (focus.empty()) return;
  // The popup may close during the wait, so the view, its widget and the level are each checked
  // before use.
  Hux::Coroutines::WaitFrames(kFramesUntilPlaced, [self = engine::Ref(this)] {
    engine::SceneObject* levels = self && self->widget ? self->widget->Find(kLevels) : nullptr;
    const engine::SceneObject* level = levels ? levels->Find(self->focus) : nullptr;
    if (level) ScrollTo(*level);
  });
}

}  // namespace

void AspirationalPopup::Open(const std::shared_ptr<BuildingData>& building) {
  if (!FeatureKillManager::IsFeatureActive(FeatureKillManager::COMMONS_ASPIRATIONALS)) {
    return ReactiveViewLayer::Dispatcher::Dispatch(ShowBuildingUpgradeUI{building->entityId});
  }
  Show<AspirationalPopup>(building);
}

void AspirationalPopup::SetupWindow() {
  // Must name the same type that Open passes to Show.
  const auto building = InitData<std::shared_ptr<BuildingData>>();
  const BuildingConfig& config = *building->Config();
  SetHudState(HUDVisibilityFlags::Minimal_A, HUDCurrencyFlags::Minimal, building);
  ReactHost::Render(*this, ReactHost::Element<AspirationalsPopupView>(
                               "AspirationalPopup", {},
                               {.buildingType = std::string(std::string_view(config.BuildingType)),
                                .buildingName = config.FlavorName(),
                                .currentLevel = building->level}));
  NoxPopup::SetupWindow();
}
