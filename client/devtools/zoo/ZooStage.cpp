/*
 * Fills the stage with models named by the rules and lays them out. OnStart picks the source by
 * kind, and each source passes pairs of a name and a model to Add, which builds a stand with
 * plinth, model and ZooEntity. Arrange runs a frame later, measures the stands, breaks them into
 * rows centred on the stage and gives each a box to touch. It relies on the order in which Add
 * creates the children.
 */
#include "client/devtools/zoo/ZooStage.h"

#include <algorithm>
#include <vector>

#include "client/assets/Assets.h"
#include "client/combat/scene/entity/Entity.h"
#include "client/devtools/zoo/ZooEntity.h"
#include "client/rules/data/BuildingRows.h"
#include "client/rules/data/CommanderRows.h"
#include "client/rules/data/EntityRows.h"
#include "client/rules/data/Rules.h"
#include "client/rules/data/RulesFacade.h"
#include "client/rules/data/WorldMapRows.h"
#include "client/rules/data/WorldRulesFacade.h"
#include "client/world/map/objects/WorldViewUtils.h"
#include "engine/physics/Collider.h"
#include "engine/render/Renderer.h"
#include "engine/scene/Layers.h"

using engine::SceneObject;
using engine::Vector3;

REGISTER_CLASS(ZooStage, engine::Component);

void ZooStage::OnStart() {
  switch (kind) {
    case Kind::Battle: AddBattle(); break;
    case Kind::World: AddWorld(); break;
    case Kind::Region: AddRegion(); break;
  }
  StartRoutine(Arrange());
}

// ---- Models

void ZooStage::AddBattle() {
  const Rules& rules = *RulesFacade::Instance().rules;
  for (const auto& [id, config] : rules.EntityConfigs) {
    // Entities without a setup have no prefab name and are left out, as are those that are neither
    // units nor buildings.
    const EntitySetupConfig* setup = rules.EntitySetupConfigs.Find(id);
    if (setup && (config.HasAttribute("Unit") || config.HasAttribute("Building"))) Add(id, setup->PrefabName);
  }
}

void ZooStage::AddWorld() {
  const WorldRules& rules = *WorldRulesFacade::Instance().worldRules;
  for (const auto& [level, row] : RulesFacade::Instance().rules->CommonsToObjectLevelConfig) {
    Add("Tehlani base " + level, row.wmBasePrefabTehlani);
    Add("Kovant base " + level, row.wmBasePrefabKovant);
  }
  Add("Tehlani raiders", WorldViewUtils::kNPCTehlaniBasePrefab);
  Add("Kovant raiders", WorldViewUtils::kNPCKovantBasePrefab);
  for (const auto& [id, commander] : rules.Commanders) Add(id, commander.worldPrefab);
  for (const auto& [id, harvest] : rules.WorldHarvestables) {
    for (const auto& [faction, data] : harvest.factionData) Add(id + " " + faction, data.prefab);
  }
}

void ZooStage::AddRegion() {
  for (const auto* building : RulesFacade::Instance().GetAllBuildingConfigs()) {
    Add(std::string(building->id), std::string(building->PrefabId));
  }
}

// Adds each model only once, because most levels of a building share a model.
void ZooStage::Add(const std::string& id, std::string_view model) {
  // The name doubles as the key for finding duplicates, so it must be the one given to the
  // instance below. The first id that uses a model names the stand.
  const std::string name = "Model " + std::string(model);
  const bool alreadyExists = std::ranges::any_of(Owner().Children(), [&](const auto& one) { return one->Find(name); });
  const SceneObject* source = model.empty() || alreadyExists ? nullptr : Hux::Assets::Load<SceneObject>(model);
  if (!source) return;
  SceneObject* object = SceneObject::Create(id, &Owner());
  object->SetLayer(engine::layers::Find("ZooSelection"));
  if (plinth) plinth->Instantiate(object)->SetName("Plinth");
  // Must come after the plinth: Arrange takes the last child of the stand as the model.
  source->Instantiate(object)->SetName(name);
  object->Add<ZooEntity>()->entityName = id;
}

// ---- Layout

static engine::Bounds BoundsOf(const SceneObject& model) {
  std::vector<engine::Renderer*> renderers;
  model.GetAllInChildren(renderers);
  // Starts as a point at the model's position, so an object without any drawn mesh still gets
  // valid bounds of size zero.
  engine::Bounds all{model.Position(), Vector3(0)};
  for (auto* renderer : renderers) {
    if (renderer->DrawnMesh()) all.Include(renderer->WorldBounds());
  }
  return all;
}

engine::Routine ZooStage::Arrange() {
  co_await engine::NextFrame();  // lets the models compute their sizes first
  struct Row {
    std::vector<ZooEntity*> models;
    float width = 0, radius = 0;
  };
  // Starts with one empty row, so that back() is valid for the first model.
  std::vector<Row> rows(1);
  for (const auto& child : Owner().Children()) {
    auto* model = child->Get<ZooEntity>();
    if (!model) continue;
    // Read before the object beside it is added, which would otherwise be the last child.
    SceneObject& visual = *child->Children().back();
    if (!visual.Get<Entity>()) {
      model->ComputeHitRadius(visual);
      // The plinth is 1 wide, so the scale is its width: a radius of 1.5 gives a plinth 3 wide.
      model->SetPlinthScale(2 * model->hitRadius);
    }
    if (beside) beside->Instantiate(child.get())->SetLocalPosition({0, 0, -model->hitRadius});
    const float modelWidth = 2 * model->hitRadius + gap;
    // With a width of 60, a gap of 1 and radii of 2, each model takes 5, so 12 fit and the 13th
    // starts a new row. A model wider than a whole row gets one to itself, since an empty row
    // always accepts.
    if (!rows.back().models.empty() && rows.back().width + modelWidth > width) rows.emplace_back();
    Row& row = rows.back();
    row.models.push_back(model);
    row.width += modelWidth;
    row.radius = std::max(row.radius, model->hitRadius);
  }
  float z = 0;
  // Half of the total depth, which centres the rows on 0. Radii of 1 and 2 with a gap of 1 give
  // 1.5 + 2.5 = 4, so the rows lie at 2.5 and -1.5 and the last one ends at -4.
  for (const Row& row : rows) z += row.radius + gap / 2;
  for (const Row& row : rows) {
    z -= row.radius + gap / 2;
    float x = -row.width / 2;
    for (ZooEntity* model : row.models) {
      x += model->hitRadius + gap / 2;
      model->Owner().SetLocalPosition({x, 0, z});
      x += model->hitRadius + gap / 2;
      auto* touchable = model->Owner().Add<engine::BoxCollider>();
      // Covers everything on the stand, so the plinth and the object beside the model can be
      // touched too. The bounds are in world coordinates, but the collider wants its centre in
      // local ones.
      const engine::Bounds bounds = BoundsOf(model->Owner());
      touchable->SetCenter(model->Owner().ToLocal(bounds.center));
      touchable->SetSize(bounds.size);
    }
    z -= row.radius + gap / 2;
  }
}
