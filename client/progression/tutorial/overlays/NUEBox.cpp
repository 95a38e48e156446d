#include "client/progression/tutorial/overlays/NUEBox.h"

#include <algorithm>
#include <stdexcept>

#include "client/assets/BundleManager.h"
#include "client/kernel/StringUtils.h"
#include "client/progression/tours/CalloutUI.h"
#include "client/progression/tutorial/actions/StepActions.h"
#include "client/progression/tutorial/overlays/NUEHUD.h"
#include "client/progression/tutorial/overlays/NUEPointers.h"
#include "client/progression/tutorial/store/NUEStore.h"
#include "client/ui/hud/WindowHeader.h"
#include "client/ui/kit/QueltWindowLayer.h"
#include "client/ui/kit/UIUtils.h"
#include "client/ui/widgets/layout/AlignUIElements.h"
#include "client/ui/widgets/UITextureRef.h"
#include "client/ui/window/WindowManager.h"
#include "client/world/map/PanelPlace.h"
#include "client/world/render/PerformanceManager.h"
#include "engine/core/Time.h"
#include "engine/physics/Collider.h"
#include "engine/scene/Layers.h"
#include "engine/scene/World.h"
#include "toolkit/core/Root.h"
#include "toolkit/input/Listener.h"
#include "toolkit/motion/Tweens.h"

using engine::SceneObject;
using engine::Vector2;
using engine::Vector3;
using engine::Vector4;
using Hux::AlignUIElements;
using Hux::Util::FindComponentUnder;
using toolkit::Label;
using toolkit::TypewriterEffect;
using toolkit::Widget;

static constexpr float kBoxFade = 0.33f;

static bool IsTapAnywhere(const NUEStepsConfig& step) { return HasWord(step.continueType, "Anywhere"); }

// ---- Lifecycle

ReactiveViewLayer::ElementPtr NUEBox::Render() {
  shownPrefab_ = GetUIPrefab();
  return NUEBaseViewComponent::Render();
}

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
  if (curPrefab != shownPrefab_) TakeParts();
  NUEBaseViewComponent::ComponentDidUpdate();
}

void NUEBox::ComponentWillUnmount() {
  if (auto* typing = typingComplete ? nullptr : Typing()) typing->onFinished -= {this, &NUEBox::OnTypingFinished};
  NUEBaseViewComponent::ComponentWillUnmount();
}

std::string NUEBox::GetUIPrefab() const {
  const std::string& usual = Step().uiPrefab;
  return usual == "nue_box_01_pre" && Hux::UIUtils::ArePopupsOpen() ? "nue_smallBox_01_pre" : usual;
}

void NUEBox::TakeParts() {
  curPrefab = shownPrefab_;
  place_ = boxDefaultPos = Box().Owner().LocalPosition();
  untilLook_ = 0;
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
  box.Owner().SetLocalPosition(place_);
  UpdateObjectPosition(box, false);
}

void NUEBox::OnUpdatePosition() {
  constexpr float kPause = 0.25f;
  NUEBaseViewComponent::OnUpdatePosition();
  if (!gameObject) return;
  if (shownPrefab_ != GetUIPrefab()) return MarkDirty();
  untilLook_ -= engine::time::FrameTime();
  const bool isPlaced = !GetAnchorGO().empty() || !GetAnchorOffset().empty();
  if (isPlaced || untilLook_ > 0) return;
  untilLook_ = kPause;
  const Vector3 room = FindRoom();
  if (room != std::exchange(place_, room)) UpdateBoxPosition();
}

// Left, bottom, right and top of a widget, in the space of another object.
static Vector4 SidesIn(const SceneObject& space, const Widget& widget) {
  const Vector4 sides = widget.Sides();
  const Vector3 from = space.ToLocal(widget.Owner().ToWorld({sides.x, sides.y, 0}));
  const Vector3 to = space.ToLocal(widget.Owner().ToWorld({sides.z, sides.w, 0}));
  return {from.x, from.y, to.x, to.y};
}

static float SharedArea(const Vector4& a, const Vector4& b) {
  return std::max(0.f, std::min(a.z, b.z) - std::max(a.x, b.x)) *
         std::max(0.f, std::min(a.w, b.w) - std::max(a.y, b.y));
}

// Returns the areas of all texts, pictures and buttons in the open window.
static std::vector<Vector4> ThingsToSee(const SceneObject& space) {
  constexpr float kBackground = 100'000;  // square units; anything larger is not a button
  std::vector<Vector4> things;
  const auto* windows = Hux::WindowManager::Instance();
  const auto popup = windows ? windows->Peek(QueltWindowLayer::Popup()) : nullptr;
  if (!popup || !popup->screenObject) return things;
  std::vector<Widget*> widgets = Hux::Util::FindAllComponents<Widget>(popup->screenObject);
  if (auto* header = WindowHeader::Instance()) {
    const std::vector<Widget*> above = Hux::Util::FindAllComponents<Widget>(header->refGameObject);
    widgets.insert(widgets.end(), above.begin(), above.end());
  }
  for (const Widget* widget : widgets) {
    const auto* label = dynamic_cast<const Label*>(widget);
    const bool isPicture = dynamic_cast<const toolkit::TextureWidget*>(widget) != nullptr;
    const bool isThing = label ? !label->Text().empty() : isPicture || widget->Owner().Get<engine::Collider>();
    if (!isThing || !widget->Owner().IsActiveInHierarchy() || !widget->IsVisible()) continue;
    const Vector4 sides = SidesIn(space, *widget);
    if (SharedArea(sides, sides) < kBackground) things.push_back(sides);
  }
  return things;
}

static std::vector<Vector4> ButtonsOfHUD(const SceneObject& space) {
  std::vector<Vector4> buttons;
  for (const Widget* part : PanelPlace::PartsOfHUD()) buttons.push_back(SidesIn(space, *part));
  return buttons;
}

// Returns the usual position, unless the box would cover much less elsewhere. What counts is the covered area of an
// open window, of buttons and of an arrow's target.
Vector3 NUEBox::FindRoom() {
  static constexpr Vector3 kAboveButtons(0, 100, 0);      // and above the location that the map shows
  constexpr Vector2 kAroundTip(140, 60), kAtTip(24, 24);  // targets on the map may be large
  constexpr float kTipWeight = 100, kMinGain = 2000, kMargin = 12;
  const SceneObject& space = *Box().Owner().Parent();
  const toolkit::Root* screen = toolkit::Root::Of(space);
  if (!screen) return boxDefaultPos;
  std::vector<Vector4> things = ThingsToSee(space);
  const bool hasWindow = !things.empty();
  if (!hasWindow) things = ButtonsOfHUD(space);
  std::vector<Vector4> tips, arrows;
  for (const SceneObject* tip : {NUEArrow::Tip(), CalloutUI::FirstPointer()}) {
    if (!tip) continue;
    const Vector2 at(space.ToLocal(tip->Position()));
    const Vector2 around = hasWindow ? kAtTip : kAroundTip;
    tips.emplace_back(at - around, at + around);
    const engine::Bounds arrow = toolkit::CalculateBounds(*tip, space);
    arrows.emplace_back(arrow.Min().x, arrow.Min().y, arrow.Max().x, arrow.Max().y);
  }
  const auto isPointedAt = [&](const Vector4& thing) {
    return std::ranges::any_of(tips, [&](const Vector4& tip) { return SharedArea(thing, tip) > 0; });
  };
  const Vector2 half = Vector2(Box().Width(), Box().Height()) / 2.f;
  const auto covered = [&](const Vector3& position) {
    const Vector4 own(Vector2(position) - half, Vector2(position) + half);
    float area = 0;
    for (const Vector4& thing : things) area += (isPointedAt(thing) ? kTipWeight : 1) * SharedArea(own, thing);
    for (const auto* pointed : {&tips, &arrows}) {
      for (const Vector4& each : *pointed) area += kTipWeight * SharedArea(own, each);
    }
    return area;
  };
  std::vector<Vector3> positions{boxDefaultPos, boxDefaultPos * Vector3(1, -1, 1)};
  if (!hasWindow) positions.push_back(boxDefaultPos + kAboveButtons);
  if (hasWindow) {
    const Vector4 sides = screen->Sides();
    const float left = sides.x + half.x + kMargin, right = sides.z - half.x - kMargin;
    for (const float y : {boxDefaultPos.y, -boxDefaultPos.y, 0.f}) {
      for (const float x : {left, right}) positions.emplace_back(x, y, boxDefaultPos.z);
    }
  }
  std::vector<float> areas;
  for (const Vector3& position : positions) areas.push_back(covered(position));
  const float enough = *std::ranges::min_element(areas) + kMinGain;
  const auto first = std::ranges::find_if(areas, [enough](float area) { return area <= enough; });
  return positions[static_cast<std::size_t>(first - areas.begin())];
}

// ---- Speaker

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

// ---- Text

// Text that is being typed continues, whatever else changes: a tap that should only reveal it must not end the step.
void NUEBox::UpdateText() {
  auto* body = Find<Label>("LabelBody");
  const std::string& text = Step().text;
  const bool isTyped = body && !text.empty() && !IsSystemDialog();
  if (!isTyped) typingComplete = true;
  if (!body) return;
  if (!isTyped) {
    body->SetText(text);
  } else if (!std::exchange(bDidTypewriter, true)) {
    auto& typing = body->Owner().GetOrAdd<TypewriterEffect>();
    typing.charsPerSecond = 30;
    body->SetText(text);
    typing.ResetToBeginning();
    typing.onFinished -= {this, &NUEBox::OnTypingFinished};
    typing.onFinished += {this, &NUEBox::OnTypingFinished};
    typingComplete = false;
  }
  if (!text.empty()) OnTextChange();
}

// Fits the frame to the size of its text, and gives it the glow of a single color.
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

// While text is being typed, a tap only reveals all of it. But a tap on the step's button counts at once.
void NUEBox::HandleClick(SceneObject* touched) {
  const bool isReading = !typingComplete && Typing() && Step().clickGO.empty();
  if (isReading) {
    HandleBoxTap(touched);
  } else {
    NUEBaseViewComponent::HandleClick(touched);
  }
}

void NUEBox::HandleBlockerClick(SceneObject* touched) {
  if (IsTapAnywhere(Step())) {
    HandleBoxTap(touched);
  } else {
    NUEBaseViewComponent::HandleBlockerClick(touched);
  }
}

// The box keeps taps from what is behind it, even while the step waits for something else. If the speaker is a quest
// giver who also stands in the town, a tap on the box counts as a tap on them.
void NUEBox::HandleBoxTap(SceneObject* touched) {
  auto* typing = typingComplete ? nullptr : Typing();
  if (!typing) {
    const NUEStepsConfig& step = Step();
    if (IsTapAnywhere(step)) return NUEBaseViewComponent::HandleBlockerClick(touched);
    if (step.anchorObjType == "giver") StepActions::Do(NUEStore::Instance(), "TapQuestGiver", step.anchorObj);
    return;
  }
  typing->Finish();
  OnTypingFinished();
}
