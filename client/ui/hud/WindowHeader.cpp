/*
 * Builds the bar at the top of a window from its properties: buttons, titles, level and, in the
 * center, an upgrade bar or content supplied by the popup. Render chooses the elements and keeps
 * the popup's properties; UpdateFromProps then fills in texts and visibility and ends with
 * Reposition, which needs the final texts because it measures the labels. Taps on the back and
 * close buttons go to the window manager or, with no popup open, to the campaign's map. The latest
 * header to be mounted is the one that Instance returns.
 */
#include "client/ui/hud/WindowHeader.h"

#include <algorithm>
#include <cmath>

#include "client/fx/AudioClick.h"
#include "client/fx/AudioManager.h"
#include "client/progression/campaign/CampaignPopup.h"
#include "client/region/data/LocalBuildingUtils.h"
#include "client/rules/data/BuildingRows.h"
#include "client/ui/kit/NoxPopup.h"
#include "client/ui/kit/ScreenRatioManager.h"
#include "client/ui/kit/StyleGuide.h"
#include "client/ui/window/WindowManager.h"
#include "toolkit/input/Listener.h"
#include "toolkit/motion/Tweens.h"

using engine::SceneObject;
using ReactiveViewLayer::Dispatcher;

static engine::Ref<WindowHeader> windowHeader;

WindowHeader* WindowHeader::Instance() { return windowHeader.Get(); }

// Null if the upgrade object is empty or holds something other than a building, such as a property
// provider.
static BuildingPtr BuildingOf(const WindowHeaderProperties& props) {
  const auto* building = props.upgradeObject.GetIf<BuildingPtr>();
  return building ? *building : nullptr;
}

std::string WindowHeader::GetUpgradeBuildingType() const {
  const BuildingPtr building = BuildingOf(*props);
  return building && building->Config() ? std::string(building->Config()->BuildingType) : "";
}

// ---- Rendering

static constexpr float kHeaderMiddle = 44;  // distance from the upper edge of the screen

// Gates have the bar even at their maximum level, because it opens the window that shows their defense.
static bool HasUpgradeBar(const BuildingData& building) {
  const BuildingConfig* config = building.Config();
  return config && (LocalBuildingUtils::IsUpgradable(building) || config->BaseHealth != 0);
}

// Also called when the size of the screen changes, because the HUD then renders again.
ReactiveViewLayer::ElementPtr WindowHeader::Render() {
  constexpr float kButtonInset = 48, kLeftButtonInset = 144;  // from the sides of the screen
  const ScreenRatioManager& screen = ScreenRatioManager::Instance();
  // Positions are measured from the safe zone, so buttons stay clear of notches. With a left edge
  // at -640, the back button is at -592 and the container for a custom left button at -496.
  const float left = screen.LeftWithSafeZone();
  const float right = screen.RightWithSafeZone();
  const float y = screen.Top() - kHeaderMiddle;
  auto root = GetComponentRoot();
  root->Add(Bind("ButtonBack", GOP().SetLocalPosition({left + kButtonInset, y, 0})));
  root->Add(Bind("ButtonClose", GOP().SetLocalPosition({right - kButtonInset, y, 0})));
  auto mainContainer = root->Add(Bind("ContainerMain"));
  auto buttonContainer =
      mainContainer->Add(Bind("LeftButtonContainer", GOP().SetLocalPosition({left + kLeftButtonInset, 0, 0})));
  if (auto button = props->leftButtonProps) {
    button->useContainerBounds = true;
    buttonContainer->Add(CTAButtonView::Element("LeftButton", *button));
  }
  auto center = mainContainer->Add(Bind("ContainerCenter"));
  center->Add(Bind("Label1"));
  center->Add(Bind("Label2"));
  auto level = center->Add(Bind("LevelIndicator"));
  level->Add(Bind("LevelIndicatorLabel"));
  level->Add(Bind("LevelIndicatorStatus"));

  // Cleared on each render, since Reposition reads the title's offset from it. Otherwise the
  // offset of an earlier popup would shift the title of a building's window.
  popupProperties.reset();
  if (const BuildingPtr building = BuildingOf(*props); building && HasUpgradeBar(*building)) {
    center->Add(Element<UpgradeBarViewComponent>("UpgradeBar", "UI/SharedComponents/ui_upgradeBar_pre",
                                                 {.buildingData = building}));
  } else if (const auto* provider = props->upgradeObject.GetIf<PropertyProvider>(); provider && *provider) {
    popupProperties = (*provider)();
    if (popupProperties->centerElement) center->Add(popupProperties->centerElement);
  }
  for (const ElementPtr& child : children) center->Add(child);
  return root;
}

void WindowHeader::ComponentDidMount() {
  windowHeader = this;
  // These two handlers play their own sounds, so they are attached without AudioClick, unlike the
  // arrows below.
  const auto onClick = [this](const char* name, Hux::Action<> action) {
    toolkit::Listener::Get(*refGameObject->Find(name)).onClick += [action](SceneObject*) { action(); };
  };
  onClick("ButtonBack", {this, &WindowHeader::OnBack});
  onClick("ButtonClose", {this, &WindowHeader::OnClose});
  const auto dispatchOnClick = [&](const char* name, auto action) {
    toolkit::Listener::Get(*refGameObject->Find(name)).onClick +=
        AudioClick::Add([action](SceneObject*) { Dispatcher::Dispatch(action); });
  };
  dispatchOnClick("NavButtons/NavButtonLeft", TitleNavLeftButtonTapped());
  dispatchOnClick("NavButtons/NavButtonRight", TitleNavRightButtonTapped());
  UpdateFromProps();
}

void WindowHeader::UpdateFromProps() {
  containerMainGO->SetLocalPosition({0, ScreenRatioManager::Instance().Top() - kHeaderMiddle, 0});
  refGameObject->SetActive(props->isRendering);  // a hidden widget would still take taps
  // A custom left button takes the place of the back button, so the two are not shown together.
  refGameObject->Find("ButtonBack")->SetActive(props->wantsNavButtons && !props->leftButtonProps);
  refGameObject->Find("ButtonClose")->SetActive(props->wantsNavButtons);
  refGameObject->Find("NavButtons")->SetActive(props->wantsTitleNavButtons);
  // Starts a tween only if the target differs from the present alpha, so an update that changes
  // something else does not start a fade.
  if (refGameObject->Get<toolkit::Widget>()->Alpha() != props->alpha) {
    // A hidden header changes at once, because a fade would pause, and continue when the next window shows the header.
    toolkit::AlphaTween::Begin(*refGameObject, props->isRendering ? StyleGuide::QUICK_FADE_DURATION : 0, props->alpha);
  }
  label1->SetText(props->title);
  label2->SetText(props->subtitle);
  // A negative level means that there is none to show; level 0 is shown.
  levelIndicator->Owner().SetActive(props->upgradeLevel >= 0);
  levelIndicatorLabel->SetText(std::to_string(props->upgradeLevel));
  UpdateStatusLight();
  Reposition();
}

void WindowHeader::UpdateStatusLight() {
  constexpr engine::Color kGreen{0, 0.8f, 0.4f, 1}, kYellow{1, 0.78431374f, 0.16862746f, 1};
  const BuildingPtr building = BuildingOf(*props);
  // Content from a provider leaves the light as it is. An empty upgrade object does not return
  // here: without a building nothing is idle, so the light goes out below.
  if (!building && !props->upgradeObject.IsEmpty()) return;
  const bool isIdle = building && !building->IsUpgrading();
  const bool canUpgrade = isIdle && LocalBuildingUtils::CanUpgrade(*building);
  // Green means that the upgrade can start now, yellow that its requirements are fulfilled but
  // CanUpgrade still refuses. During an upgrade the light is off, and its color does not matter.
  levelIndicatorStatus->Owner().SetActive(canUpgrade ||
                                          (isIdle && LocalBuildingUtils::FulfillsRequirementsForUpgrade(*building)));
  levelIndicatorStatus->SetColor(canUpgrade ? kGreen : kYellow);
}

// The titles are centered, with the level on their left and the upgrade bar on their right.
void WindowHeader::Reposition() {
  constexpr float kTitleY = 13, kSubtitleY = -19, kGap = 8, kPadding = 16;
  constexpr float kArrowDistance = 204;  // from the middle to the arrows beside the title
  const bool hasTitle = !label1->Text().empty();
  const bool hasSubtitle = !label2->Text().empty();
  const bool hasBoth = hasTitle && hasSubtitle;
  const int width = std::max(hasTitle ? label1->Width() : 0, hasSubtitle ? label2->Width() : 0);
  // Half of the wider title plus a gap: widths of 200 and 120 give 100 + 8 = 108. Without any
  // title it is 0, so the level and the bar move together in the middle.
  const float halfWidth = width < 1 ? 0 : width / 2.f + kGap;

  engine::Vector3 position = popupProperties ? popupProperties->label1Offset : engine::Vector3(0);
  // With two lines the height is fixed to make room for the subtitle; only the horizontal part of
  // the popup's offset remains.
  if (hasBoth) position.y = kTitleY;
  label1->Owner().SetLocalPosition(position);
  // A shifted title comes nearer to one arrow, so the shift counts on both sides. An offset of 4
  // leaves 2 * (204 - 4) = 400, and a title 500 wide is scaled to 0.8. Without arrows there is no
  // limit.
  const float maxTitleWidth = 2 * (kArrowDistance - std::abs(position.x));
  const float titleWidth = static_cast<float>(label1->Width());
  const bool isTooLong = props->wantsTitleNavButtons && titleWidth > maxTitleWidth;
  label1->Owner().SetLocalScale(engine::Vector3(isTooLong ? maxTitleWidth / titleWidth : 1));
  label2->Owner().SetLocalPosition({0, hasBoth ? kSubtitleY : 0, 0});
  if (upgradeBar) {
    SceneObject& bar = *upgradeBar->refGameObject;
    const int barWidth = bar.Get<toolkit::Widget>()->Width();
    // The position is the bar's center. With halfWidth at 108 and a bar 60 wide, x is 108 + 76 / 2
    // = 146, so the bar begins at 116, half the padding away from the titles' gap. The level
    // mirrors this on the left.
    bar.SetLocalPosition({halfWidth + (static_cast<float>(barWidth) + kPadding) / 2, 0, 0});
  }
  if (props->upgradeLevel < 0) return;
  levelIndicator->Owner().SetLocalPosition({-(halfWidth + (levelIndicator->Width() + kPadding) / 2), 0, 0});
}

// ---- Buttons

static bool IsPopupOpen() { return Hux::WindowManager::Instance()->HasBackButtonHandler(); }

// Without a popup, the header belongs to the map of the campaign, which is on a layer without a back button.
static void GoBack() {
  if (IsPopupOpen()) {
    Hux::WindowManager::Instance()->HandleBackButton();
  } else if (CampaignPopup* campaign = CampaignPopup::Instance()) {
    campaign->OnBackClicked();
  }
}

void WindowHeader::OnBack() {
  WylGameplay::AudioManager::Play("ui_back_click");
  GoBack();
}

void WindowHeader::OnClose() {
  // Going through OnBack also gives the map the sound of the back button instead of the exit
  // sound.
  if (!IsPopupOpen()) return OnBack();  // the campaign's map
  WylGameplay::AudioManager::Play(AudioExit::id);
  // In Back mode the button leaves one step, like the back button but with the exit sound; in
  // other modes it closes the whole stack of popups.
  if (props->rightButtonMode == Properties::RightButtonMode::Back) return GoBack();
  NoxPopup::CloseAllPopups();
}
