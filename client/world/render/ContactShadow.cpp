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
  _ShadowQuality = leftFoot && rightFoot ? quality : std::max(quality, eSHADOW_QUALITY::Torso);
  _Init = true;
  ShowFeetShadow();
}

// ---- Shadow objects

void ContactShadow::Setup(Mark& mark) {
  if (!mark.bone) return;
  mark.object = Hux::Util::GetObjectExactMatch(&Owner(), mark.name);
  if (!mark.object) mark.object = SceneObject::Create(mark.name, &Owner());
  SceneObject& object = *mark.object;
  object.SetActive(true);
  object.SetLayer(engine::layers::Find("TransparentFX"));
  object.SetPosition(IsHip(mark) ? (object.Position() + mark.bone->Position()) * 0.5f : mark.bone->Position());
  object.SetRotation(mark.bone->Rotation());
  ContactShadowAttachTransform::Attach(&object, mark.bone.Get());

  if (!mark.mesh) mark.mesh = engine::MakeAsset<engine::Mesh>();
  UpdateBasicMesh(*mark.mesh);
  object.GetOrAdd<engine::MeshFilter>().mesh = mark.mesh;
  auto& renderer = object.GetOrAdd<engine::MeshRenderer>();
  renderer.castShadows = engine::Renderer::Shadows::Off;
  if (renderer.SharedMaterial()) return;
  auto* material = engine::MakeAsset<engine::Material>(engine::Shader::Find("Hux/Misc/ContactShadow"));
  const auto& texture = IsHip(mark) ? TextureHip : TextureFoot;
  const float size = IsHip(mark) ? MinSizeHip : MinSizeFoot;
  if (texture) material->SetTexture("_MainTex", texture);
  material->SetVector("_Scale", {size, 1, size, 1});
  renderer.SetSharedMaterial(material);
}

void ContactShadow::Remove(Mark& mark) {
  engine::DestroyNow(mark.object);  // otherwise, Setup would reuse the old object
  mark.object = nullptr;
  mark.mesh = nullptr;
}

void ContactShadow::UpdateBasicMesh(engine::Mesh& m) const {
  constexpr float kAboveObject = 0.01f;
  const float length = BaseLengthFoot / 2, width = BaseWidthFoot / 2;
  const float first = _Filpped ? 1 : 0, last = 1 - first;
  m.SetVertices(std::initializer_list<Vector3>{{-length, kAboveObject, -width},
                                               {-length, kAboveObject, width},
                                               {length, kAboveObject, -width},
                                               {length, kAboveObject, width}});
  m.SetUv(std::initializer_list<Vector2>{{first, 0}, {first, 1}, {last, 0}, {last, 1}});
  m.SetTriangles(std::initializer_list<std::uint32_t>{0, 1, 2, 2, 1, 3});
}

void ContactShadow::EnableShadows(bool enable) {
  for (const Mark* mark : {&_Hip, &_LeftFoot, &_RightFoot}) {
    if (mark->object) mark->object->Get<engine::Renderer>()->SetEnabled(enable);
  }
}

void ContactShadow::HideFeetShadow() {
  for (const Mark* mark : {&_Hip, &_LeftFoot, &_RightFoot}) {
    if (mark->object) mark->object->SetActive(false);
  }
}

void ContactShadow::ShowFeetShadow() {
  if (!_Init) return;
  SetupHipShadow();
  if (!HasFeet()) return;
  for (Mark* mark : {&_LeftFoot, &_RightFoot}) {
    Remove(*mark);
    Setup(*mark);
  }
}

void ContactShadow::FlipFeetShadow(bool isFlipped) {
  if (!_Init) return;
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

float ContactShadow::HeightFraction(const Mark& mark) const {
  const float minY = IsHip(mark) ? MinYHip : MinYFoot;
  const float maxY = IsHip(mark) ? MaxYHip : MaxYFoot;
  return engine::Clamp01((mark.bone->Position().y - minY) / std::max(maxY - minY, 1e-4f));
}

void ContactShadow::Place(Mark& mark, const Vector3& position, const Vector3& angles, float mirror) {
  static const int toWorld = engine::Property("_ContactShadowObj2World").Id();
  static const int alpha = engine::Property("_Alpha").Id();
  const float rise = HeightFraction(mark);
  const float size = IsHip(mark) ? std::lerp(MinSizeHip, MaxSizeHip, rise) : std::lerp(MinSizeFoot, MaxSizeFoot, rise);
  engine::Material& material = *mark.object->Get<engine::Renderer>()->OwnMaterial();  // effects may have replaced it
  material.SetMatrix(toWorld, engine::Compose(position, engine::FromEuler(angles), {mirror * size, 1, size}));
  material.SetFloat(alpha, 1 - rise);
}

void ContactShadow::OnLateUpdate() {
  if (!_Init || !_Hip.bone || !_Hip.object) return;
  const Vector3 hip = _Hip.bone->Position();
  _Hip.object->SetPosition({hip.x, 0, hip.z});
  const float yaw = engine::ToEuler(_Hip.bone->LocalRotation()).y + DegreeOffsetHip;
  Place(_Hip, {hip.x, 0, hip.z}, {0, yaw, 0}, 1);
  if (!HasFeet() || !_LeftFoot.object || !_RightFoot.object) return;
  PlaceFoot(_LeftFoot, OffsetLeft, LeftDegreeFoot, true);
  PlaceFoot(_RightFoot, OffsetRight, RightDegreeFoot, false);
}

void ContactShadow::PlaceFoot(Mark& mark, Vector2 offset, float degrees, bool isLeft) {
  constexpr float kAboveGround = 0.02f;
  if (!mark.bone) return;
  const Vector3 position = mark.object->ToWorld({offset, 0});
  const float yaw = engine::ToEuler(mark.object->Rotation()).y + (_Filpped ? -degrees : degrees);
  Place(mark, {position.x, kAboveGround, position.z}, {0, yaw, isLeft ? -180.0f : 0.0f}, isLeft ? -1 : 1);
}

void ContactShadow::OnDestroy() {
  if (!_Init) return;
  for (Mark* mark : {&_Hip, &_LeftFoot, &_RightFoot}) Remove(*mark);
}
