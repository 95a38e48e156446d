/*
 * Fills a grid with randomly chosen shapes and moves them in a wave, to put load on the renderer.
 * The menu entry at the end creates such a field, configures its generator and adds buttons and
 * statistics; the generator then makes the shapes in OnStart and moves them in OnUpdate. m_pos and
 * m_objs share one index, counted row by row.
 */
#include <cmath>

#include "client/devtools/debug/SceneSwitches.h"
#include "client/world/camera/CameraUtils.h"
#include "engine/core/NeverDestroyed.h"
#include "engine/core/Random.h"
#include "engine/gui/DevMenu.h"
#include "engine/gui/DevTool.h"
#include "engine/physics/Rigidbody.h"
#include "engine/render/Frame.h"
#include "engine/render/MeshFilter.h"
#include "engine/render/Renderer.h"
#include "engine/render/Shapes.h"
#include "engine/scene/World.h"

using engine::DevGui;
using engine::Held;
using engine::Mesh;
using engine::SceneObject;
using engine::Vector3;

REGISTER_CLASS(generator, engine::Component);

// ---- Shapes

static void MakeCapsule(Mesh& mesh) {
  const Held<Mesh> side = engine::MakeAsset<Mesh>();
  const Held<Mesh> end = engine::MakeAsset<Mesh>();
  engine::shapes::MakePrism(*side, 16, 1, /*isRound=*/true);
  engine::shapes::MakeSphere(*end);
  const auto transform = [](float height, const Vector3& scale) {
    return engine::Compose({0, height, 0}, engine::kNoRotation, scale);
  };
  // The two ends are one sphere mesh placed twice, 0.25 above and 0.25 below the middle of the
  // side; all three pieces are scaled by one half.
  const Mesh::Piece pieces[] = {{side.Get(), 0, transform(0, {0.5f, 0.5f, 0.5f})},
                                {end.Get(), 0, transform(0.25f, Vector3(0.5f))},
                                {end.Get(), 0, transform(-0.25f, Vector3(0.5f))}};
  mesh.Combine(pieces);
}

// `kind`: 0 sphere, 1 capsule, 2 cylinder, 3 cube.
static const Held<Mesh>& Shape(int kind) {
  static engine::NeverDestroyed<std::vector<Held<Mesh>>> shapes;
  // The first call builds all four meshes and later calls reuse them. Shapes of one kind thus
  // refer to the same mesh, without which instancing could not draw them together.
  if (shapes->empty()) {
    for (int i = 0; i < 4; ++i) shapes->emplace_back(engine::MakeAsset<Mesh>());
    engine::shapes::MakeSphere(*shapes->at(0));
    MakeCapsule(*shapes->at(1));
    engine::shapes::MakePrism(*shapes->at(2), 16, 1, /*isRound=*/true);
    engine::shapes::MakeCube(*shapes->at(3));
  }
  return shapes->at(static_cast<std::size_t>(kind));
}

// ---- The field

SceneObject* generator::Make(int index) {
  // Drawn even if m_sameMaterial leaves it unused, so both modes make the same calls for random
  // numbers. m_material must not be empty here, which OnStart ensures.
  const int material = engine::random::Range(0, static_cast<int>(m_material.size()));
  SceneObject* object = SceneObject::Create("Shape", &Owner());
  object->Add<engine::MeshFilter>()->mesh = Shape(engine::random::Range(0, 4));
  auto* renderer = object->Add<engine::MeshRenderer>();
  renderer->usesLightProbes = renderer->usesReflectionProbes = false;
  renderer->castShadows = m_castShadows ? engine::Renderer::Shadows::On : engine::Renderer::Shadows::Off;
  renderer->receiveShadows = m_receiveShadows;
  if (m_sameMaterial) {
    renderer->SetSharedMaterial(m_material.front());
    return object;
  }
  renderer->SetSharedMaterial(m_material[material]);
  // The hue runs through the colour circle ten times over the field: with 1600 shapes, index 200
  // gives 2000 / 1600 = 1.25, hence 0.25.
  const float hue = std::fmod(static_cast<float>(index * 10) / static_cast<float>(m_w * m_h), 1.0f);
  const engine::Color color = engine::Color::FromHsv(hue, 0.7f, 1);
  // Shaders differ in what they call their main colour, so both names are set. The colour goes to
  // the renderer's own material, because other shapes may use the shared one.
  for (const char* name : {"_Color", "_BaseColor"}) renderer->OwnMaterial()->SetColor(name, color);
  return object;
}

void generator::OnStart() {
  if (m_material.empty()) return;
  for (int i = 0; i < m_h; ++i) {
    for (int j = 0; j < m_w; ++j) {
      // Centres the grid on the owner: with 40 columns, x runs from -20 to 19.
      m_pos.emplace_back(static_cast<float>(j) - static_cast<float>(m_w) / 2, 0,
                         static_cast<float>(i) - static_cast<float>(m_h) / 2);
      m_objs.emplace_back(Make(i * m_w + j))->SetLocalPosition(m_pos.back());
    }
  }
}

void generator::OnUpdate() {
  m_clock += engine::kPhysicsStepSeconds;  // a fixed step, so that each run shows the same pictures
  for (std::size_t k = 0; k < m_objs.size(); ++k) {
    // Recovers row and column from the index: with 40 columns, shape 85 is in row 2, column 5.
    // Both shift the phase of the sine below, so the motion travels over the field as a wave. If
    // m_w is 0 there are no objects, so nothing is divided by it.
    const auto i = static_cast<float>(k / static_cast<std::size_t>(m_w)),
               j = static_cast<float>(k % static_cast<std::size_t>(m_w));
    if (m_objs[k])
      m_objs[k]->SetLocalPosition(m_pos[k] + Vector3(0, std::sin(2 * m_clock + 0.25f * i + 0.373f * j), 0));
  }
}

// ---- Developer tool: opens a field of shapes where the camera is looking

namespace {

struct DrawCounts : engine::DevTool {
  void Draw() override {
    const DevGui::Panel panel("A frame takes", {16, 280});
    DevGui::Text(engine::render::LastStatistics().ToText());
  }
};

const engine::DevMenu shapes("Look/Many shapes", [] {
  static engine::Ref<SceneObject> open;
  // Choosing the entry again closes the field. This relies on the reference testing as empty once
  // its object is destroyed; otherwise the field could not be opened a third time.
  if (open) return engine::Destroy(open);
  const auto* camera = engine::Camera::Main();
  Vector3 center{0};
  // Nothing opens without a camera, or if the ray through the middle of the view yields no point
  // on the plane.
  if (!camera || !CameraUtils::RayToPlanePosition(camera->ViewportToRay({0.5f, 0.5f}), engine::Plane(), center)) return;
  constexpr int kEdge = 40;
  open = SceneObject::Create("Many shapes");
  // The shapes move up and down by 1, so raising the field by 3 keeps their centres between 2 and
  // 4 above the point found.
  open->SetPosition(center + Vector3(0, 3, 0));
  auto* field = open->Add<generator>();
  field->m_material = {engine::MakeAsset<engine::Material>(engine::Shader::Find("Lit"))};
  field->m_material.front()->enableInstancing = true;
  // The generator reads its fields in OnStart, so they must be set before that runs. This makes 40
  // * 40 = 1600 shapes.
  field->m_w = field->m_h = kEdge;
  field->m_sameMaterial = true;  // otherwise no two shapes could share a draw call
  // The "Toggle stats" button thereby shows and hides the panel of DrawCounts.
  open->Add<MobileSwitcher>()->m_srpProfiler = open->Add<DrawCounts>();
});

}  // namespace
