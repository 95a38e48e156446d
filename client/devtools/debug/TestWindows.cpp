/*
 * Opens three windows for checking looks: a grid of shared sprites, an empty popup and a window
 * that plays battle banners. The banner window keeps finished banners in m_vfxPool. OnStart fills
 * the pool, a tap takes a banner out through GetInstance and plays it, and the banner's OnComplete
 * event brings it back through ReturnToPool.
 */
#include "client/devtools/debug/TestWindows.h"

#include "client/core/runtime/Util.h"
#include "client/fx/rewards/DooberManager.h"
#include "client/fx/rewards/VFXUI_CombatResult.h"
#include "client/ui/kit/UIUtils.h"
#include "client/ui/widgets/UITextureRef.h"
#include "client/ui/window/WindowManager.h"
#include "client/world/camera/CameraUtils.h"
#include "engine/core/Text.h"
#include "engine/gui/DevMenu.h"
#include "engine/input/Input.h"
#include "toolkit/input/Listener.h"
#include "toolkit/sprites/Sprite.h"

using engine::SceneObject;
using engine::Vector3;

REGISTER_CLASS(DebugIconsAtlasWindow, NoxPopup);
REGISTER_CLASS(TestPopup, NoxPopup);
REGISTER_CLASS(TestVFXUIWindow, Hux::Window);
REGISTER_CLASS(TestUIManager, engine::Component);

static const engine::DevMenu sprites("Look/Sprites", [] { DebugIconsAtlasWindow::Open(); });
static const engine::DevMenu banners("Look/Banners", [] { TestVFXUIWindow::Open(); });
static const engine::DevMenu emptyPopup("Look/Empty popup", [] { TestPopup::Open(); });

// ---- Sprites

Hux::WindowInfoPtr DebugIconsAtlasWindow::Open() { return Show<DebugIconsAtlasWindow>(); }

// For a currency the texture's name is what follows the first underscore, so "currency_gold" looks
// for the texture "gold". Other ids are used whole.
std::string DebugIconsAtlasWindow::TextureFor(const std::string& spriteId) {
  const bool isCurrency = engine::ContainsText(spriteId, "currency_");
  return UIUtils::GetUITexturePath(isCurrency ? spriteId.substr(spriteId.find('_') + 1) : spriteId);
}

void DebugIconsAtlasWindow::SetupWindow() {
  SetHudState(HUDVisibilityFlags::Minimal, HUDCurrencyFlags::None, "Look for mismatches!");
  NoxPopup::SetupWindow();
  const auto* doobers = DooberManager::Instance();
  // Without a DooberManager the list is empty, and the window opens with no cards.
  for (const std::string& id : doobers ? doobers->SharedSprites() : std::vector<std::string>()) {
    SceneObject* card = id == "blank" ? nullptr : Hux::Util::AddChild(&Grid->Owner(), CardPrefab);
    if (!card) continue;
    card->SetActive(true);
    // The id is shown untranslated, so that a mismatch can be traced to its sprite.
    UIUtils::SetLabelContents(card, "Label", id, /*localize=*/false);
    if (auto* sprite = Hux::Util::FindComponentUnder<toolkit::Sprite>(card, "Sprite")) sprite->SetSpriteName(id);
    if (auto* texture = Hux::Util::FindComponentUnder<Hux::UITextureRef>(card, "Texture")) {
      texture->SetBaseTexturePath(TextureFor(id));
    }
  }
  // Once is enough, after all cards have been added.
  Grid->Reposition();
}

Hux::WindowInfoPtr TestPopup::Open() { return Show<TestPopup>(); }

void TestPopup::SetupWindow() {
  SetHudState(HUDVisibilityFlags::Minimal, HUDCurrencyFlags::None, "Test Popup");
  NoxPopup::SetupWindow();
}

// ---- Banners

Hux::WindowInfoPtr TestVFXUIWindow::Open() {
  return Hux::WindowManager::Instance()->Open(QueltWindowLayer::Popup(), "TestVFXUIWindow");
}

void TestVFXUIWindow::OnStart() {
  constexpr int kPreparedBanners = 10;
  toolkit::Listener::Get(*TapArea).onPress += {this, &TestVFXUIWindow::OnClickTapArea};
  for (int i = 0; i < kPreparedBanners; ++i) {
    // Asks for a new banner each time. With false, the second turn would take back the banner that
    // the first has just returned, and the pool would hold one instead of ten.
    VFXUI_CombatResult& banner = GetInstance(true);
    banner.ResetAndStop();
    ReturnToPool(banner);
  }
  UpdateLabel();
}

// Takes the banner that has rested longest, or makes one if the pool is empty or makeNew is set.
// The count is shared by all windows of this class and also grows on reuse, so the numbers in the
// names can have gaps.
VFXUI_CombatResult& TestVFXUIWindow::GetInstance(bool makeNew) {
  ++m_instanceCount;
  VFXUI_CombatResult* banner = nullptr;
  if (makeNew || m_vfxPool.empty()) {
    banner = Hux::Util::AddChild(&Owner(), VFXUIPrefab)->Get<VFXUI_CombatResult>();
    banner->Owner().SetName(banner->ObjectName() + "_" + std::to_string(m_instanceCount));
    // Subscribes only when the banner is made. Doing so on reuse as well would return it to the
    // pool several times per run.
    banner->OnComplete += {this, &TestVFXUIWindow::Vfx_OnComplete};
  } else {
    banner = m_vfxPool.front().Get();
    m_vfxPool.erase(m_vfxPool.begin());
  }
  banner->Owner().SetActive(true);
  UpdateLabel();
  return *banner;
}

void TestVFXUIWindow::OnClickTapArea(SceneObject*, bool isDown) {
  constexpr int kBannerStyles = 3;
  const engine::Camera* camera = CameraUtils::UICamera();
  // Reacts to the press and not to the release, so that one tap plays one banner.
  if (!isDown || !camera) return;
  const Vector3 position = camera->ScreenToWorld(Vector3(engine::input::PointerPosition(), 0));
  VFXUI_CombatResult& banner = GetInstance(false);
  const Vector3 localPosition = Owner().ToLocal(position);
  // The tap goes from screen to world to this window's own space; z = 0 keeps the banner in the
  // window's plane.
  banner.Owner().SetLocalPosition({localPosition.x, localPosition.y, 0});
  banner.DebugInitialize(static_cast<VFXUI_CombatResult::Style>(styleIndex));
  banner.Play();
  // Goes through the styles 0, 1, 2 and then 0 again.
  styleIndex = (styleIndex + 1) % kBannerStyles;
}

void TestVFXUIWindow::Vfx_OnComplete(VFXUI_CombatResult* banner) {
  ReturnToPool(*banner);
  UpdateLabel();
}

// Leaves the label to the callers, so that OnStart can update it once after its loop.
void TestVFXUIWindow::ReturnToPool(VFXUI_CombatResult& banner) {
  banner.Owner().SetActive(false);
  m_vfxPool.emplace_back(&banner);
}

void TestVFXUIWindow::UpdateLabel() {
  // Counts the resting banners only, not those that are playing.
  if (DebugText) DebugText->SetText("Pool Size: " + std::to_string(m_vfxPool.size()));
}
