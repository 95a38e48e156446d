#include "client/progression/tutorial/overlays/NUEBox.h"

#include <stdexcept>

#include "client/assets/BundleManager.h"
#include "client/kernel/StringUtils.h"
#include "client/progression/tours/CalloutUI.h"
#include "client/progression/tutorial/overlays/NUEHUD.h"
#include "client/progression/tutorial/overlays/NUEPointers.h"
#include "client/ui/kit/UIUtils.h"
#include "client/ui/widgets/UITextureRef.h"
#include "client/ui/widgets/layout/AlignUIElements.h"
#include "client/world/render/PerformanceManager.h"
#include "engine/scene/Layers.h"
#include "engine/scene/World.h"
#include "toolkit/motion/Tweens.h"

using engine::SceneObject;
using engine::Vector2;
using engine::Vector3;
using Hux::AlignUIElements;
using Hux::Util::FindComponentUnder;
using toolkit::Label;
using toolkit::TypewriterEffect;
using toolkit::Widget;

static constexpr float kBoxFade = 0.33f;

static bool IsTapAnywhere(const NUEStepsConfig& step) {
  return HasWord(step.continueType, "Anywhere");
}

// ---- Its life

void NUEBox::ComponentDidMount() {
  TakeParts();
  Box().SetAlpha(0);
  toolkit::AlphaTween::Begin(Box().Owner(), kBoxFade, 1);
  for (const char* name : {"GLOW_TOP", "GLOW_BTM"}) {
    auto* glow = Find<Widget>(name);
    if (!glow) continue;
    glow->SetColor({0, 0, 0, 1});
    toolkit::ColorTween::Begin(glow->Owner(), kBoxFade, engine::Color{});
  }
  NUEBaseViewComponent::ComponentDidMount();
}

void NUEBox::ComponentDidUpdate() {
  if (curPrefab != GetUIPrefab()) TakeParts();
  NUEBaseViewComponent::ComponentDidUpdate();
}

void NUEBox::ComponentWillUnmount() {
  if (auto* typing = typingComplete ? nullptr : Typing()) typing->onFinished -= {this, &NUEBox::OnTypingFinished};
  NUEBaseViewComponent::ComponentWillUnmount();
}

void NUEBox::TakeParts() {
  curPrefab = GetUIPrefab();
  boxDefaultPos = Box().Owner().LocalPosition();
  scrim = Find<toolkit::Sprite>("Scrim");
  continueArrow = Find<toolkit::Sprite>("ContinueClick");
  for (const auto& part : {scrim, continueArrow}) {
    if (part) part->Owner().SetActive(false);
  }
}

Widget& NUEBox::Box() const {
  if (auto* box = Find<Widget>("Box")) return *box;
  throw std::runtime_error("NUEBox.UpdateBoxPosition box == null stepConfig=" + props->nueStepId +
                           " gameObject=" + (gameObject ? gameObject->Name() : "null"));
}

void NUEBox::OnStepIDChanged() {
  bDidTypewriter = false;
  NUEBaseViewComponent::OnStepIDChanged();
}

void NUEBox::UpdateFromProps() {
  NUEBaseViewComponent::UpdateFromProps();
  const NUEStepsConfig& step = Step();
  UpdateSpeaker();
  UpdateText();
  Box().Owner().SetActive(!step.text.empty());
  for (const char* name : {"Text", "Box"}) {
    if (auto* row = Hux::Util::GetObjectExactMatch(gameObject, name)->Get<AlignUIElements>()) row->Reposition();
  }
  // With objects above it, NUEScrimManager darkens the rest of the screen.
  if (scrim) scrim->Owner().SetActive(step.wantsScrim && step.onTopOfScrim.empty());
  if (continueArrow) continueArrow->Owner().SetActive(IsTapAnywhere(step) && typingComplete);
  UpdateBoxPosition();
}

void NUEBox::UpdateBoxPosition() {
  Widget& box = Box();
  if (Step().text.empty()) return;
  box.Owner().SetLocalPosition(isAbove_ ? boxDefaultPos * Vector3(1, -1, 1) : boxDefaultPos);
  UpdateObjectPosition(box, false);
}

// Whether it would, at its usual place. What is to be touched lies around the tip, and may be a wide button.
bool NUEBox::Covers(const SceneObject* tip) const {
  constexpr Vector2 kAround(140, 60);
  if (!tip) return false;
  const Widget& box = Box();
  const Vector3 way = glm::abs(box.Owner().Parent()->ToLocal(tip->Position()) - boxDefaultPos);
  return way.x < static_cast<float>(box.Width()) / 2 + kAround.x &&
         way.y < static_cast<float>(box.Height()) / 2 + kAround.y;
}

// It gives way to what an arrow leads to, and to the buttons of the window that opens there.
void NUEBox::OnUpdatePosition() {
  NUEBaseViewComponent::OnUpdatePosition();
  if (!gameObject || curPrefab != GetUIPrefab()) return;
  const bool isPlaced = !GetAnchorGO().empty() || !GetAnchorOffset().empty();
  const bool isWindowThere = !Step().anchorObjType.empty() && Hux::UIUtils::ArePopupsOpen();
  const bool isInTheWay =
      !isPlaced && (isWindowThere || Covers(NUEArrow::Tip()) || Covers(CalloutUI::FirstPointer()));
  if (isInTheWay == std::exchange(isAbove_, isInTheWay)) return;
  UpdateBoxPosition();
}

// ---- Who speaks

std::string NUEBox::Get3DSpeakerPrefabPath() const {
  const bool isWeak = PerformanceManager::Instance().EnvironmentInfo().nueContextual == eNUE_CONTEXTUAL::Low;
  return isWeak ? "" : Step().speakerPrefab3D;
}

void NUEBox::UpdateSpeaker() {
  const NUEStepsConfig& step = Step();
  if (auto* name = Find<Label>("LabelSubhead")) {
    using enum AlignUIElements::Alignment;
    auto* row = name->Owner().Parent()->Get<AlignUIElements>();
    if (row) row->alignment = step.speakerName.empty() ? Centered : Decreasing;
    name->Owner().SetActive(!step.speakerName.empty());
    name->SetText(step.speakerName);
  }
  const std::string figure = Get3DSpeakerPrefabPath();
  if (figure != last3DSpeakerAdded) {
    Remove3DSpeaker();
    if (!figure.empty()) Add3DSpeaker(figure);
  }
  auto* picture = Find<Hux::UITextureRef>("TextureCharacter");
  if (!picture) return;
  const bool isSeen = figure.empty() && !step.speakerTexture.empty();
  picture->Owner().SetActive(isSeen);
  if (isSeen) picture->SetBaseTexturePath(step.speakerTexture);
}

void NUEBox::Remove3DSpeaker() {
  last3DSpeakerAdded.clear();
  engine::Destroy(last3DSpeakerRef);
  last3DSpeakerRef = nullptr;
}

void NUEBox::Add3DSpeaker(const std::string& path) {
  last3DSpeakerAdded = path;
  BundleManager::LoadAsync<SceneObject>(path, [self = engine::Ref<NUEBox>(this), path](SceneObject* figure) {
    if (!figure || !self || !self->gameObject || self->last3DSpeakerAdded != path || self->last3DSpeakerRef) return;
    const NUEStepsConfig& step = self->Step();
    SceneObject& speaker = *figure->Instantiate(self->gameObject.Get());
    self->last3DSpeakerRef = &speaker;
    Hux::Util::SetLayerRecursive(&speaker, engine::layers::Find("GUI"));
    speaker.SetLocalScale(Vector3(step.speaker3DScale));
    speaker.SetLocalPosition(StringUtils::GetVectorFromConfigString(step.speaker3DPos));
    speaker.SetLocalRotation(StringUtils::GetQuaternionFromConfigString(step.speaker3DRot));
    if (auto* far = Hux::Util::GetObjectExactMatch(&speaker, "ZoomOutOnly")) far->SetActive(false);
    if (auto* near = Hux::Util::GetObjectExactMatch(&speaker, "ZoomInOnly")) near->SetActive(true);
  });
}

// ---- What he says

void NUEBox::UpdateText() {
  typingComplete = true;
  auto* body = Find<Label>("LabelBody");
  if (!body) return;
  const std::string& text = Step().text;
  TypewriterEffect* typing = nullptr;
  if (!IsSystemDialog()) {
    typing = &body->Owner().GetOrAdd<TypewriterEffect>();
    typing->charsPerSecond = 30;
  }
  if (text.empty()) return body->SetText("");
  if (bDidTypewriter) {
    if (typing) typing->Finish();  // whoever taps now has seen all of it
  } else {
    body->SetText(text);
    if (typing) {
      typing->ResetToBeginning();
      typing->onFinished -= {this, &NUEBox::OnTypingFinished};
      typing->onFinished += {this, &NUEBox::OnTypingFinished};
      typingComplete = false;
      bDidTypewriter = true;
    }
  }
  OnTextChange();
}

// The frame takes the size of its text, and glows in one color.
void NUEBox::OnTextChange() {
  SceneObject* background = Hux::Util::GetObjectExactMatch(gameObject, "Background");
  if (!background) return;
  for (Widget* widget : Hux::Util::FindAllComponents<Widget>(background)) widget->UpdateAnchors();
  for (auto* picture : Hux::Util::FindAllComponents<toolkit::TextureWidget>(background)) {
    if (!glowMat && picture->GetMaterial()) {
      glowMat = engine::MakeAsset<engine::Material>(*picture->GetMaterial());
      glowMat->SetColor("_ColorTint", NUEHUD::CHARACTER_GLOW_COLOR);
    }
    picture->SetMaterial(glowMat);
  }
}

void NUEBox::OnTypingFinished() {
  typingComplete = true;
  MaybeShowContinueArrow();
}

void NUEBox::MaybeShowContinueArrow() {
  if (!continueArrow) return;
  continueArrow->Owner().SetActive(IsTapAnywhere(Step()) || Step().continueType == "TapAndCineFinished");
}

void NUEBox::HandleClick(SceneObject* touched) {
  auto* typing = typingComplete ? nullptr : Typing();
  if (!typing) return NUEBaseViewComponent::HandleClick(touched);
  typing->Finish();
  OnTypingFinished();
}
