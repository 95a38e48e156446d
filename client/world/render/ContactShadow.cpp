/*
 * Draws a flat, textured quad on the ground below a character's hip and, if it has them, below
 * both feet. Init stores the bones and builds the shadow objects through ShowFeetShadow; from then
 * on, OnLateUpdate writes each quad's matrix and opacity into its material. Until Init has run,
 * showing, flipping and the work of each frame do nothing. Showing again rebuilds the feet's
 * objects from scratch.
 */
#include "client/world/render/ContactShadow.h"

#include <algorithm>
#include <cmath>

#include "client/core/runtime/Util.h"
#include "client/world/render/ContactShadowAttachTransform.h"
#include "engine/render/MeshFilter.h"
#include "engine/render/Renderer.h"
#include "engine/scene/Layers.h"
#include "engine/scene/World.h"

using engine::SceneObject;
using engine::Vector2;
using engine::Vector3;

REGISTER_CLASS(ContactShadow, engine::Component);

void ContactShadow::Init(SceneObject& hip, SceneObject* leftFoot, SceneObject* rightFoot, eSHADOW_QUALITY quality) {
  _Hip.bone = &hip;
  _LeftFoot.bone = leftFoot;
  _RightFoot.bone = rightFoot;
  // If a foot is missing, the quality is raised to at least Torso; a higher value is kept.
  _ShadowQuality = leftFoot && rightFoot ? quality : std::max(quality, eSHADOW_QUALITY::Torso);
  // Must be set before the next call, which returns at once otherwise.
  _Init = true;
  ShowFeetShadow();
}

// ---- Shadow objects

void ContactShadow::Setup(Shadow& shadow) {
  if (!shadow.bone) return;
  // Reuses a child of this name if there is one, so repeated calls don't pile up objects.
  shadow.object = Hux::Util::GetObjectExactMatch(&Owner(), shadow.name);
  if (!shadow.object) shadow.object = SceneObject::Create(shadow.name, &Owner());
  SceneObject& object = *shadow.object;
  object.SetActive(true);
  object.SetLayer(engine::layers::Find("TransparentFX"));
  object.SetPosition(IsHip(shadow) ? (object.Position() + shadow.bone->Position()) * 0.5f : shadow.bone->Position());
  object.SetRotation(shadow.bone->Rotation());
  ContactShadowAttachTransform::Attach(&object, shadow.bone.Get());

  if (!shadow.mesh) shadow.mesh = engine::MakeAsset<engine::Mesh>();
  // The mesh is filled again even if it already existed, since its texture coordinates depend on
  // _Filpped.
  UpdateBasicMesh(*shadow.mesh);
  object.GetOrAdd<engine::MeshFilter>().mesh = shadow.mesh;
  auto& renderer = object.GetOrAdd<engine::MeshRenderer>();
  renderer.castShadows = engine::Renderer::Shadows::Off;
  // An existing material is kept, so the texture and the initial size below are applied only to an
  // object that has none yet.
  if (renderer.SharedMaterial()) return;
  auto* material = engine::MakeAsset<engine::Material>(engine::Shader::Find("Hux/Misc/ContactShadow"));
  const auto& texture = IsHip(shadow) ? TextureHip : TextureFoot;
  const float size = IsHip(shadow) ? MinSizeHip : MinSizeFoot;
  if (texture) material->SetTexture("_MainTex", texture);
  material->SetVector("_Scale", {size, 1, size, 1});
  renderer.SetSharedMaterial(material);
}

void ContactShadow::Remove(Shadow& shadow) {
  engine::DestroyNow(shadow.object);  // otherwise, Setup would reuse the old object
  shadow.object = nullptr;
  shadow.mesh = nullptr;
}

void ContactShadow::UpdateBasicMesh(engine::Mesh& m) const {
  constexpr float kAboveObject = 0.01f;
  const float length = BaseLengthFoot / 2, width = BaseWidthFoot / 2;
  // Flipping swaps the texture's two ends along x and leaves the vertices alone, so the triangles
  // still face the same way.
  const float uStart = _Filpped ? 1 : 0, uEnd = 1 - uStart;
  m.SetVertices(std::initializer_list<Vector3>{{-length, kAboveObject, -width},
                                               {-length, kAboveObject, width},
                                               {length, kAboveObject, -width},
                                               {length, kAboveObject, width}});
  m.SetUv(std::initializer_list<Vector2>{{uStart, 0}, {uStart, 1}, {uEnd, 0}, {uEnd, 1}});
  m.SetTriangles(std::initializer_list<std::uint32_t>{0, 1, 2, 2, 1, 3});
}

// Switches only the renderers. Whether the objects are active, which HideFeetShadow controls,
// stays as it is.
void ContactShadow::EnableShadows(bool enable) {
  for (const Shadow* shadow : {&_Hip, &_LeftFoot, &_RightFoot}) {
    if (shadow->object) shadow->object->Get<engine::Renderer>()->SetEnabled(enable);
  }
}

// Hides the hip's shadow along with the feet's. ShowFeetShadow activates them again through Setup.
void ContactShadow::HideFeetShadow() {
  for (const Shadow* shadow : {&_Hip, &_LeftFoot, &_RightFoot}) {
    if (shadow->object) shadow->object->SetActive(false);
  }
}

void ContactShadow::ShowFeetShadow() {
  if (!_Init) return;
  SetupHipShadow();
  if (!HasFeet()) return;
  for (Shadow* shadow : {&_LeftFoot, &_RightFoot}) {
    // Without the removal, Setup would find the old object and keep its material, with the former
    // foot texture and size.
    Remove(*shadow);
    Setup(*shadow);
  }
}

void ContactShadow::FlipFeetShadow(bool isFlipped) {
  if (!_Init) return;
  // Set before the rebuild, because UpdateBasicMesh reads it.
  _Filpped = isFlipped;
  ShowFeetShadow();
}

void ContactShadow::Copy(const ContactShadow& src) {
  DegreeOffsetHip = src.DegreeOffsetHip;
  TextureHip = src.TextureHip;
  MinSizeHip = src.MinSizeHip;
  MaxSizeHip = src.MaxSizeHip;
  MinYHip = src.MinYHip;
  MaxYHip = src.MaxYHip;
  LeftDegreeFoot = src.LeftDegreeFoot;
  RightDegreeFoot = src.RightDegreeFoot;
  TextureFoot = src.TextureFoot;
  MinSizeFoot = src.MinSizeFoot;
  MaxSizeFoot = src.MaxSizeFoot;
  MinYFoot = src.MinYFoot;
}

// ---- Each frame

float ContactShadow::HeightFraction(const Shadow& shadow) const {
  const float minY = IsHip(shadow) ? MinYHip : MinYFoot;
  const float maxY = IsHip(shadow) ? MaxYHip : MaxYFoot;
  // With limits of 0 and 0.5, a bone at height 0.25 gives 0.5. Heights outside the limits are
  // clamped, and the lower bound of the divisor prevents a division by zero if both limits are
  // equal.
  return engine::Clamp01((shadow.bone->Position().y - minY) / std::max(maxY - minY, 1e-4f));
}

void ContactShadow::Place(Shadow& shadow, const Vector3& position, const Vector3& angles, float mirror) {
  static const int objectToWorldId = engine::Property("_ContactShadowObj2World").Id();
  static const int alphaId = engine::Property("_Alpha").Id();
  const float heightFraction = HeightFraction(shadow);
  const float size = IsHip(shadow) ? std::lerp(MinSizeHip, MaxSizeHip, heightFraction)
                                   : std::lerp(MinSizeFoot, MaxSizeFoot, heightFraction);
  // Not cached, because effects may replace it.
  engine::Material& material = *shadow.object->Get<engine::Renderer>()->OwnMaterial();
  // The quad's placement reaches the shader through this matrix, so position, angles and size here
  // are independent of the scene object's own transform.
  material.SetMatrix(objectToWorldId, engine::Compose(position, engine::FromEuler(angles), {mirror * size, 1, size}));
  // The shadow fades as the bone rises: at a fraction of 0.25 the alpha is 0.75, and at or above
  // the upper limit it is 0.
  material.SetFloat(alphaId, 1 - heightFraction);
}

void ContactShadow::OnLateUpdate() {
  if (!_Init || !_Hip.bone || !_Hip.object) return;
  const Vector3 hip = _Hip.bone->Position();
  _Hip.object->SetPosition({hip.x, 0, hip.z});
  // Only the yaw is taken over, so a leaning hip doesn't tilt its shadow out of the ground plane.
  const float yaw = engine::ToEuler(_Hip.bone->LocalRotation()).y + DegreeOffsetHip;
  Place(_Hip, {hip.x, 0, hip.z}, {0, yaw, 0}, 1);
  if (!HasFeet() || !_LeftFoot.object || !_RightFoot.object) return;
  PlaceFoot(_LeftFoot, OffsetLeft, LeftDegreeFoot, /*isLeft=*/true);
  PlaceFoot(_RightFoot, OffsetRight, RightDegreeFoot, /*isLeft=*/false);
}

void ContactShadow::PlaceFoot(Shadow& shadow, Vector2 offset, float degrees, bool isLeft) {
  constexpr float kAboveGround = 0.02f;
  if (!shadow.bone) return;
  // The offset is in the foot's own space and turns with it. Only x and z of the result are used;
  // the height is fixed, so a lifted foot still has its shadow on the ground.
  const Vector3 position = shadow.object->ToWorld({offset, 0});
  const float yaw = engine::ToEuler(shadow.object->Rotation()).y + (_Filpped ? -degrees : degrees);
  // For the left foot, the roll of -180 degrees and the mirroring cancel out along x but turn y
  // around. Its vertices, 0.01 above the object, end up at 0.02 - 0.01 = 0.01, those of the right
  // foot at 0.03. kAboveGround must therefore stay larger than kAboveObject, or the left shadow
  // would sink into the ground.
  Place(shadow, {position.x, kAboveGround, position.z}, {0, yaw, isLeft ? -180.0f : 0.0f}, isLeft ? -1 : 1);
}

void ContactShadow::OnDestroy() {
  if (!_Init) return;
  // The shadow objects and meshes were made by Setup, so they are released here.
  for (Shadow* shadow : {&_Hip, &_LeftFoot, &_RightFoot}) Remove(*shadow);
}
