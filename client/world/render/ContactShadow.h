#pragma once

#include "engine/render/Mesh.h"
#include "engine/render/Texture.h"
#include "engine/scene/Component.h"

// Soft shadows below a character, for places where the sun casts none: one under the hip and, at the best quality, one
// under each foot. They grow and fade as the bone above them rises.
class ContactShadow : public engine::Component {
 public:
  enum class eSHADOW_QUALITY { TorsoAndFeet, Torso, Off };

  // Must be called before anything else. The feet may be null.
  void Init(engine::SceneObject& hip, engine::SceneObject* leftFoot, engine::SceneObject* rightFoot,
            eSHADOW_QUALITY quality);

  engine::Held<engine::Texture> TextureHip, TextureFoot;
  float DegreeOffsetHip = 0, LeftDegreeFoot = 0, RightDegreeFoot = 0;
  float MinSizeHip = 10, MaxSizeHip = 15, MinYHip = 0, MaxYHip = 4;
  float MinSizeFoot = 10, MaxSizeFoot = 30, MinYFoot = 0, MaxYFoot = 2;
  float BaseWidthFoot = 1, BaseLengthFoot = 1;  // also for the hip's shadow
  engine::Vector2 OffsetRight{0}, OffsetLeft{0};

  void SetupHipShadow() { Setup(_Hip); }
  void SetupLeftFootShadow() { Setup(_LeftFoot); }
  void SetupRightFootShadow() { Setup(_RightFoot); }
  void UpdateBasicMesh(engine::Mesh& m) const;
  void EnableShadows(bool enable);
  void HideFeetShadow();
  void ShowFeetShadow();
  void FlipFeetShadow(bool isFlipped);
  void Copy(const ContactShadow& src);

  static void describe(auto& type) {
    using Self = ContactShadow;
    Fields<&Self::TextureHip, &Self::TextureFoot, &Self::DegreeOffsetHip, &Self::LeftDegreeFoot, &Self::RightDegreeFoot,
           &Self::MinSizeHip, &Self::MaxSizeHip, &Self::MinYHip, &Self::MaxYHip, &Self::MinSizeFoot, &Self::MaxSizeFoot,
           &Self::MinYFoot, &Self::MaxYFoot, &Self::BaseWidthFoot, &Self::BaseLengthFoot, &Self::OffsetRight,
           &Self::OffsetLeft>(type);
  }

 protected:
  void OnLateUpdate() override;
  void OnDestroy() override;

 private:
  struct Shadow {
    const char* name;
    engine::Ref<engine::SceneObject> bone, object;
    engine::Held<engine::Mesh> mesh;
  };
  bool HasFeet() const { return _ShadowQuality == eSHADOW_QUALITY::TorsoAndFeet; }
  bool IsHip(const Shadow& shadow) const { return &shadow == &_Hip; }
  void Setup(Shadow& shadow);
  void Remove(Shadow& shadow);
  float HeightFraction(const Shadow& shadow) const;  // from 0 to 1
  void Place(Shadow& shadow, const engine::Vector3& position, const engine::Vector3& angles, float mirror);
  void PlaceFoot(Shadow& shadow, engine::Vector2 offset, float degrees, bool isLeft);

  Shadow _Hip{"HipShadow", {}, {}, {}}, _LeftFoot{"LeftFootShadow", {}, {}, {}},
      _RightFoot{"RightFootShadow", {}, {}, {}};
  eSHADOW_QUALITY _ShadowQuality = eSHADOW_QUALITY::Off;
  bool _Init = false, _Filpped = false;
};
