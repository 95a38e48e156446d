/*
 * Asks the player for a rating at a quiet moment and builds the window for it. When the trigger of
 * RateMyAppManager is updated, OfferToRate checks the feature switch and the trigger and queues
 * ShowRatingPrompt, which opens the window and resets the trigger. Yes leads to RateInStore, while
 * No just closes the modals. The properties given to Open travel with the window to SetupWindow,
 * which renders a RateMyAppView from them.
 */
#include "client/session/RateMyApp.h"

#include "client/army/commanders/KeyArtTexture.h"
#include "client/core/runtime/Canvas.h"
#include "client/progression/tours/CalloutUI.h"
#include "client/sdk/hub/Hub.h"
#include "client/sdk/login/LoginManager.h"
#include "client/sdk/services/RateMyAppManager.h"
#include "client/session/FeatureKillManager.h"
#include "client/session/NoxCriticalError.h"
#include "client/ui/kit/CTAButtonView.h"
#include "client/ui/kit/NoxModal.h"
#include "client/ui/kit/QueltWindowLayer.h"
#include "client/ui/kit/ReactHost.h"
#include "client/ui/UISurfaceQueueManager.h"
#include "toolkit/motion/Tweens.h"

REGISTER_CLASS(RateMyApp, Hux::Window);

using Hux::Zentro::Hub;
using Hux::Zentro::RateMyAppManager;

// ---- Trigger

static void RateInStore() {
  auto* manager = Hub::Find<RateMyAppManager>();
  const std::string& appId = Hub::Instance()->LoginManager->AppsflyerAppId();
  // The rating dialog of the system comes first, then the store page if the app id is known, and
  // OnUpdateApp is the last resort.
  if (manager && manager->HasOSRateMyApp()) {
    manager->DisplayOSRateMyApp();
  } else if (!appId.empty()) {
    Hux::Canvas::OpenURL("market://details?id=" + appId);
  } else {
    WylApp::NoxCriticalError::OnUpdateApp();
  }
  NoxModal::CloseAll();
}

// Calls `done` on both paths, at once if there is nothing to ask and otherwise when the window
// closes, so that the queue learns that this entry is over.
static void ShowRatingPrompt(const engine::Value&, const engine::Action<>& done) {
  auto* manager = Hub::Find<RateMyAppManager>();
  if (!manager || !manager->Trigger.IsValid()) return done();  // the question was queued twice, and is already answered
  const auto window = RateMyApp::Open({.title = "ID_UI_RATEMYAPP_TITLE",
                                       .description = "ID_UI_RATEMYAPP_BODY",
                                       .leftButton = "ID_YES",
                                       .rightButton = "ID_NO",
                                       .keyArtTag = "rateus_popup",
                                       .leftCb = &RateInStore,
                                       .rightCb = &NoxModal::CloseAll});
  UISurfaceQueueManager::CallWhenClosed(window, done);
  // A second entry that is still queued now finds an invalid trigger and ends without a window.
  manager->ResetTrigger();
}

static void OfferToRate() {
  if (!FeatureKillManager::IsFeatureActive(FeatureKillManager::RATE_MY_APP)) return;
  // The manager is not checked for null, because this function is called by the manager's own
  // event.
  if (!Hub::Find<RateMyAppManager>()->Trigger.IsValid()) return;
  constexpr float kDelaySeconds = 1.5f;
  UISurfaceQueueManager::Instance()->Add(&ShowRatingPrompt, kDelaySeconds, UISurfaceQueueManager::kNoTimeout, {},
                                         UISurfaceQueueManager::TriggerFlags::WaitForIdleView);
}

void RateMyApp::ListenToTriggers() {
  auto* manager = Hub::Find<RateMyAppManager>();
  // Assigned, not added, so calling this again does not queue the question twice.
  if (manager) manager->OnTriggerUpdated = &OfferToRate;
}

// ---- Window

Hux::WindowInfoPtr RateMyApp::Open(RateMyAppProperties properties) {
  // SetupWindow reads the properties back with InitData, which must name the same type.
  return Window::Show(QueltWindowLayer::Modal(), "RateMyApp", std::move(properties), "");
}

void RateMyApp::SetupWindow() {
  ReactHost::Render(*this,
                    ReactHost::Element<RateMyAppView>("RateMyAppWindow", kPrefab, InitData<RateMyAppProperties>()));
  CalloutUI::HidePointers();
  Window::SetupWindow();
}

// The names given to Bind must match those of the objects in the prefab.
ReactiveViewLayer::ElementPtr RateMyAppView::Render() {
  const auto button = [](std::string id, const std::string& label, const Hux::Action<>& onClick,
                         CTAButton::StyleColor color) {
    constexpr int kButtonWidth = 200, kButtonHeight = 64;
    return CTAButtonView::Element(
        std::move(id),
        {.label1 = label, .color = color, .width = kButtonWidth, .height = kButtonHeight, .onClick = onClick});
  };
  auto root = GetComponentRoot();
  root->Add(Bind("TitleLabel", GOP().SetLabelText(props->title)));
  root->Add(Bind("DescriptionLabel", GOP().SetLabelText(props->description)));
  // Bound without changes here; ComponentDidMount puts the picture in.
  root->Add(Bind("KeyArt"));
  root->Add(Bind("LeftButtonContainer"))
      ->Add(button("ButtonLeft", props->leftButton, props->leftCb, CTAButton::StyleColor::Primary));
  root->Add(Bind("RightButtonContainer"))
      ->Add(button("ButtonRight", props->rightButton, props->rightCb, CTAButton::StyleColor::Secondary));
  return root;
}

void RateMyAppView::ComponentDidMount() {
  // The picture stays invisible until it is loaded, then fades in. If loading fails, its object is
  // switched off.
  keyArt->SetAlpha(0);
  // The callback captures the widget and not the view, so it uses no member of the view when the
  // picture arrives later.
  KeyArtTexture::Show(*keyArt, props->keyArtTag, [art = engine::Ref<toolkit::TextureWidget>(keyArt)](bool isLoaded) {
    constexpr float kFadeSeconds = 0.33f;
    if (isLoaded) {
      toolkit::AlphaTween::Begin(art->Owner(), kFadeSeconds, 1);
    } else {
      art->Owner().SetActive(false);
    }
  });
}
