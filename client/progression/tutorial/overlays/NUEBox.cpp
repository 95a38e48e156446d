/*
 * Shows a tutorial step's speech box: places it beside the anchor, types its text, adds a speaker
 * and decides what a tap means. UpdateFromProps applies the step's row in order: speaker, text,
 * layout, scrim and arrow, then position. SetUpParts must have cached the template's parts before
 * that, so mounting and template changes run it ahead of the base class. Two flags connect text
 * and taps: bDidTypewriter lets the typing start once per step, and typingComplete decides whether
 * a tap reveals the text or goes on to the base class.
 */
#include "client/progression/tutorial/overlays/NUEBox.h"

#include <stdexcept>

#include "client/assets/BundleManager.h"
#include "client/kernel/StringUtils.h"
#include "client/progression/tutorial/overlays/NUEHUD.h"
#include "client/ui/widgets/layout/AlignUIElements.h"
#include "client/ui/widgets/UITextureRef.h"
#include "client/world/render/PerformanceManager.h"
#include "engine/core/Text.h"
#include "engine/scene/Layers.h"
#include "toolkit/input/Listener.h"
#include "toolkit/motion/Tweens.h"

using engine::SceneObject;
using engine::Vector3;
using Hux::AlignUIElements;
using toolkit::Label;
using toolkit::TypewriterEffect;
using toolkit::Widget;

static constexpr float kBoxFadeSeconds = 0.33f;

// Matches part of the type, so a combined "TapGOOrAnywhere" counts too, while "TapAndCineFinished"
// does not.
static bool IsTapAnywhere(const NUEStepsConfig& step) { return engine::ContainsText(step.continueType, "Anywhere"); }

// ---- Lifecycle

void NUEBox::ComponentDidMount() {
  SetUpParts();
  Box().SetAlpha(0);
  toolkit::AlphaTween::Begin(Box().Owner(), kBoxFadeSeconds, 1);
  for (const char* name : {"GLOW_TOP", "GLOW_BTM"}) {
    auto* glow = Find<Widget>(name);
    if (!glow) continue;
    glow->SetColor({0, 0, 0, 1});
    toolkit::ColorTween::Begin(glow->Owner(), kBoxFadeSeconds, engine::Color{});
  }
  NUEBaseViewComponent::ComponentDidMount();
}

void NUEBox::ComponentDidUpdate() {
  // A new template brings other objects, so the cached parts and the tap handler must be renewed
  // before the base class updates.
  if (curPrefab != GetUIPrefab()) SetUpParts();
  NUEBaseViewComponent::ComponentDidUpdate();
}

void NUEBox::ComponentWillUnmount() {
  if (auto* typing = typingComplete ? nullptr : Typing()) typing->onFinished -= {this, &NUEBox::OnTypingFinished};
  NUEBaseViewComponent::ComponentWillUnmount();
}

void NUEBox::SetUpParts() {
  curPrefab = GetUIPrefab();
  // Must be read before UpdateBoxPosition moves the box, because each later placement starts from
  // this position.
  boxDefaultPos = Box().Owner().LocalPosition();
  // The label of a new template has not shown the text yet, so typing has to start again even
  // within the same step.
  bDidTypewriter = false;
  toolkit::Listener::Get(Box().Owner()).onClick += {this, &NUEBox::HandleBoxTap};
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
  // The rows are laid out after the speaker and the text are set, since both change what has to be
  // aligned.
  for (const char* name : {"Text", "Box"}) {
    if (auto* row = Hux::Util::GetObjectExactMatch(gameObject, name)->Get<AlignUIElements>()) row->Reposition();
  }
  // If some objects stay above the scrim, NUEScrimManager shows it instead.
  if (scrim) scrim->Owner().SetActive(step.wantsScrim && step.onTopOfScrim.empty());
  if (continueArrow) continueArrow->Owner().SetActive(IsTapAnywhere(step) && typingComplete);
  UpdateBoxPosition();
}

// ---- Position

void NUEBox::UpdateBoxPosition() {
  Widget& box = Box();
  if (Step().text.empty()) return;
  // Going back to the template's position first keeps the shift of an earlier placement from
  // carrying over into this one.
  box.Owner().SetLocalPosition(boxDefaultPos);
  UpdateObjectPosition(box, /*ignoreObjDimensions=*/false);
}

// ---- Speaker

std::string NUEBox::Get3DSpeakerPrefabPath() const {
  // An empty path on these devices means no figure is loaded, and UpdateSpeaker then falls back to
  // the flat picture if the step has one.
  const bool isLowEndDevice = PerformanceManager::Instance().EnvironmentInfo().nueContextual == eNUE_CONTEXTUAL::Low;
  return isLowEndDevice ? "" : Step().speakerPrefab3D;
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
  const std::string speakerPath = Get3DSpeakerPrefabPath();
  // Updates can come often for one step; comparing paths keeps the present figure instead of
  // loading it again.
  if (speakerPath != last3DSpeakerAdded) {
    Remove3DSpeaker();
    if (!speakerPath.empty()) Add3DSpeaker(speakerPath);
  }
  auto* picture = Find<Hux::UITextureRef>("TextureCharacter");
  if (!picture) return;
  const bool hasPicture = speakerPath.empty() && !step.speakerTexture.empty();
  picture->Owner().SetActive(hasPicture);
  if (hasPicture) picture->SetBaseTexturePath(step.speakerTexture);
}

void NUEBox::Remove3DSpeaker() {
  // Clearing the path also cancels a load still under way: its callback finds a different path and
  // drops the result.
  last3DSpeakerAdded.clear();
  engine::Destroy(last3DSpeakerRef);
  last3DSpeakerRef = nullptr;
}

void NUEBox::Add3DSpeaker(const std::string& path) {
  // Recorded before the load ends, so that updates in the meantime do not request the same figure
  // again.
  last3DSpeakerAdded = path;
  BundleManager::LoadAsync<SceneObject>(path, [self = engine::Ref<NUEBox>(this), path](SceneObject* prefab) {
    // The view may be gone or want another figure by now. If the path changes from A to B and back
    // to A, two loads of A are pending: the first to arrive creates the figure, and the second
    // finds it there and stops.
    if (!prefab || !self || !self->gameObject || self->last3DSpeakerAdded != path || self->last3DSpeakerRef) return;
    const NUEStepsConfig& step = self->Step();
    SceneObject& speaker = *prefab->Instantiate(self->gameObject.Get());
    self->last3DSpeakerRef = &speaker;
    Hux::Util::SetLayerRecursive(&speaker, engine::layers::Find("GUI"));
    speaker.SetLocalScale(Vector3(step.speaker3DScale));
    speaker.SetLocalPosition(StringUtils::GetVectorFromConfigString(step.speaker3DPos));
    speaker.SetLocalRotation(StringUtils::GetQuaternionFromConfigString(step.speaker3DRot));
    if (auto* zoomedOutPart = Hux::Util::GetObjectExactMatch(&speaker, "ZoomOutOnly")) zoomedOutPart->SetActive(false);
    if (auto* zoomedInPart = Hux::Util::GetObjectExactMatch(&speaker, "ZoomInOnly")) zoomedInPart->SetActive(true);
  });
}

// ---- Text

// Begins to type the text of a new step. Any later update of the same step reveals all of the text.
void NUEBox::UpdateText() {
  // At this rate, a text of 90 characters takes about three seconds.
  constexpr int kCharsPerSecond = 30;
  auto* body = Find<Label>("LabelBody");
  const std::string& text = Step().text;
  const bool isTyped = body && !text.empty() && !IsSystemDialog();
  // Text that is not typed counts as finished at once; otherwise the arrow and the taps would wait
  // for an event that never comes.
  if (!isTyped) typingComplete = true;
  if (!body) return;
  if (!isTyped) {
    body->SetText(text);
  } else if (!std::exchange(bDidTypewriter, true)) {
    auto& typing = body->Owner().GetOrAdd<TypewriterEffect>();
    typing.charsPerSecond = kCharsPerSecond;
    body->SetText(text);
    typing.ResetToBeginning();
    // The label can serve several steps, so the handler may still be registered; removing it first
    // avoids a second call.
    typing.onFinished -= {this, &NUEBox::OnTypingFinished};
    typing.onFinished += {this, &NUEBox::OnTypingFinished};
    typingComplete = false;
  } else if (auto* typing = typingComplete ? nullptr : Typing()) {
    typing->Finish();
  }
  if (!text.empty()) OnTextChange();
}

// Fits the frame to the size of its text, and tints the frame's glow.
void NUEBox::OnTextChange() {
  SceneObject* background = Hux::Util::GetObjectExactMatch(gameObject, "Background");
  if (!background) return;
  for (Widget* widget : Hux::Util::FindAllComponents<Widget>(background)) widget->UpdateAnchors();
  for (auto* picture : Hux::Util::FindAllComponents<toolkit::TextureWidget>(background)) {
    if (!glowMat && picture->GetMaterial()) {
      // The tint goes on a copy, which leaves the template's own material unchanged. The copy is
      // made once, then shared by the pictures and reused for later texts.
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
  // The second type needs its own test because it does not contain "Anywhere".
  continueArrow->Owner().SetActive(IsTapAnywhere(Step()) || Step().continueType == "TapAndCineFinished");
}

// While text is being typed, a tap only reveals all of it.
void NUEBox::HandleClick(SceneObject* touched) {
  // Without a typing effect there is nothing to reveal, so the tap goes on to the base class
  // instead of being lost.
  if (!typingComplete && Typing()) {
    HandleBoxTap(touched);
  } else {
    NUEBaseViewComponent::HandleClick(touched);
  }
}

void NUEBox::HandleBlockerClick(SceneObject* touched) {
  // In such a step, a tap beside the box acts like one on it, so it too reveals unfinished text
  // first. In other steps the base class gets the tap even during typing.
  if (IsTapAnywhere(Step())) {
    HandleBoxTap(touched);
  } else {
    NUEBaseViewComponent::HandleBlockerClick(touched);
  }
}

// The box keeps taps from what is behind it, even while the step waits for something else.
void NUEBox::HandleBoxTap(SceneObject* touched) {
  if (auto* typing = typingComplete ? nullptr : Typing()) {
    typing->Finish();
    // Called directly, so the next tap counts whether or not the effect reports its end; a second
    // call would change nothing.
    OnTypingFinished();
  } else if (IsTapAnywhere(Step())) {
    // The class name is needed here: a plain call would reach the override above, which calls this
    // method again without end.
    NUEBaseViewComponent::HandleBlockerClick(touched);
  }
}
