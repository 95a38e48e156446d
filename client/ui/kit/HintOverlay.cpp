/*
 * Attaches an explanation to a widget, opened by a tap or shown while the widget is held. The
 * overlay sits on a holder object below the widget and subscribes to the widget's listener. A
 * press creates the hint from the template and lets SetHint fill it, and the release destroys it
 * and may report a swipe. In the other mode a tap opens ItemModal, unless OnClickOverride takes
 * over.
 */
#include "client/ui/kit/HintOverlay.h"

#include "client/assets/BundleManager.h"
#include "client/core/runtime/Util.h"
#include "client/ui/items/ItemModal.h"
#include "client/ui/kit/UIHelper.h"
#include "engine/core/Screen.h"
#include "engine/input/Input.h"
#include "engine/physics/Collider.h"
#include "toolkit/input/Listener.h"
#include "toolkit/text/Label.h"

REGISTER_CLASS(HintOverlay, engine::Component);
REGISTER_CLASS(TextHintOverlay, HintOverlay);

static constexpr const char* kHintHolder = "HintOverlay";

// ---- Lifecycle

void HintOverlay::init(toolkit::Widget& target, std::string_view templatePath, bool useTooltip, bool hideCTA,
                       bool hideIcon) {
  m_useTooltip = useTooltip;
  m_hideCTA = hideCTA;
  m_hideIcon = hideIcon;
  m_target = &target;
  placement = Placement::Top;
  m_wantsFinder = true;
  toolkit::Listener& listener = toolkit::Listener::Get(target.Owner());
  // Just one of the two events is subscribed, and the template is loaded only if hints will be
  // made from it.
  if (useTooltip) {
    m_prefab = BundleManager::Load(templatePath);
    listener.onPress += {this, &HintOverlay::OnPress};
  } else {
    listener.onClick += {this, &HintOverlay::OnClick};
  }
}

void HintOverlay::OnDestroy() {
  // The hint is a child of the target, not of the holder, so it wouldn't disappear together with
  // this overlay.
  Hux::Util::Destroy(m_hint);  // still open if a finger is down
  auto* listener = m_target ? m_target->Owner().Get<toolkit::Listener>() : nullptr;
  if (!listener) return;
  // Both handlers are removed without asking for the mode, though init added only one of them.
  listener->onPress -= {this, &HintOverlay::OnPress};
  listener->onClick -= {this, &HintOverlay::OnClick};
}

engine::SceneObject& HintOverlay::MakeHolder(toolkit::Widget& target) {
  SceneObject& object = target.Owner();
  // Touches need a collider. One that exists keeps its size, and a new one covers the widget as it
  // is now, so later changes of the widget's size don't reach it.
  if (!object.Get<engine::Collider>()) {
    auto* collider = object.Add<engine::BoxCollider>();
    collider->SetSize({target.Width(), target.Height(), 1});
    collider->SetCenter({target.Center(), 0});
  }
  return *UIHelper::CreateChild(&object, kHintHolder);
}

void HintOverlay::RemoveFrom(toolkit::Widget& target) {
  SceneObject* holder = Hux::Util::GetObjectExactMatch(&target.Owner(), kHintHolder);
  if (holder) Hux::Util::Destroy(holder);
}

// ---- The hint, while a finger is down

void HintOverlay::ForcePress(SceneObject* pressed, bool isPressed) { OnPress(pressed, isPressed); }

void HintOverlay::OnPress(SceneObject* /*pressed*/, bool isPressed) {
  // ForcePress can get here in window mode too, where no template was loaded.
  if (!m_useTooltip) return;
  if (isPressed) return ShowHint();
  if (!m_hint) return;
  constexpr float kMinSwipe = 0.1f;  // fraction of the screen's height
  const float distance = engine::input::PointerPosition().y - m_pressPosition.y;
  Hux::Util::Destroy(std::exchange(m_hint, nullptr));
  // Only an upward swipe counts, since moving down makes the distance negative. On a screen 1000
  // high, going from y 300 to 420 gives 0.12 and calls OnSwipe, while ending at 390 gives 0.09 and
  // doesn't.
  if (OnSwipe && distance / static_cast<float>(engine::screen::Height()) > kMinSwipe) OnSwipe(m_data);
}

void HintOverlay::ShowHint() {
  if (!m_target) return;
  // A second press without a release in between reuses the open hint, but restarts the swipe and
  // fills the hint again.
  if (!m_hint) {
    m_hint = Hux::Util::AddChild(&m_target->Owner(), m_prefab.Get());
    if (!m_hint) return;
    const float y = HintOffset() + m_target->Center().y;
    m_hint->SetLocalPosition({0, placement == Placement::Bottom ? -y : y, 0});
  }
  m_pressPosition = engine::input::PointerPosition();
  // The swipe part is shown only if there is something to swipe to.
  if (SceneObject* swipe = Hux::Util::GetObjectExactMatch(m_hint, "Swipe")) swipe->SetActive(bool(OnSwipe));
  SetHint();
}

float HintOverlay::HintOffset() const {
  const auto* hint = m_hint->Get<toolkit::Widget>();
  const int heights = (hint ? hint->Height() : 0) + m_target->Height();
  const float gap = OnSwipe ? 0.0375f : 0.025f;  // fraction of the screen's height
  // The distance between the two centers: half of each height plus the gap. A hint 120 high over a
  // target 80 high, on a screen 1000 high, is moved by 100 + 25 = 125, or by 137.5 with OnSwipe.
  // It reads m_hint, so the hint must have been created.
  return static_cast<float>(heights) / 2 + static_cast<float>(engine::screen::Height()) * gap;
}

// ---- The window, after a tap

void HintOverlay::OnClick(SceneObject* /*clicked*/) {
  if (m_useTooltip) return;
  // The notification comes first, so that it is sent for overridden taps as well.
  if (OnClickNotify) OnClickNotify();
  if (OnClickOverride) return OnClickOverride();
  OpenModal();
}

void HintOverlay::OpenModal() {
  ItemModal::Open({.data = m_data,
                   .cb = OnSwipe,
                   .iconOverride = m_overrideIcon,
                   .requiredAmount = m_requiredAmount,
                   .handleFind = m_wantsFinder,
                   .hideCta = m_hideCTA,
                   .hideIcon = m_hideIcon});
}

// ---- Text hints

TextHintOverlay& TextHintOverlay::Add(toolkit::Widget& target, std::string_view templatePath) {
  return AddTo<TextHintOverlay>(target, templatePath, /*useTooltip=*/true, /*hideCTA=*/false, /*hideIcon=*/false);
}

TextHintOverlay& TextHintOverlay::AddTextHint(toolkit::Widget& target, std::string_view text) {
  TextHintOverlay& hint = Add(target, "UI/SharedComponents/Widgets/ui_hintText_01_pre");
  // Add may return an overlay that was there before, so the text is set here in both cases.
  hint.populate(text);
  return hint;
}

void TextHintOverlay::SetHint() {
  // Text and visibility are read each time the hint is shown, so a populate call takes effect at
  // the next press.
  ShowPart<toolkit::Label>("Description", ShowDesc, [this](auto& label) { label.SetText(m_desc); });
}
