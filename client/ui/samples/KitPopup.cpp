// The components that all screens are made of, and how to use them.
#include "client/ui/kit/CheckboxWithText.h"
#include "client/ui/kit/CTAButtonView.h"
#include "client/ui/kit/GenericSlider.h"
#include "client/ui/kit/MultiStateButton.h"
#include "client/ui/kit/NoxTabsView.h"
#include "client/ui/kit/NoxTag.h"
#include "client/ui/kit/StyleGuide.h"
#include "client/ui/kit/TimerOverlay.h"
#include "client/ui/kit/ToggleButtonView.h"
#include "client/ui/window/Window.h"
#include "engine/core/Enum.h"

namespace Hux::Samples {

using namespace ReactiveViewLayer;

// SetState replaces this whole, so each handler must also pass on the field that it doesn't
// change.
struct KitState {
  int presses = 0;
  bool hasSound = true;
};

struct KitView : View<GameObjectProperties, KitState> {
  using Mode = CTAButton::Mode;
  using Style = CTAButton::Style;
  using Color = CTAButton::StyleColor;

  // Fills the named places under Body from the state. A press or a toggle sets a new state, and
  // the next render shows it.
  ElementPtr Render() override {
    auto root = GetComponentRoot();
    AddButtons(*root->Add(Bind("Buttons")));
    AddLayouts(*root->Add(Bind("Layouts")));

    NoxTabsProperties tabs;
    tabs.tabInfos = {
        {"Army", "Army"}, {"Town", "Town", NoxTab::Mode::OneLineWithIcon, "ui_icn_build"}, {"Mail", "Mail"}};
    // Index 2 is Mail, so this must follow the order of the list above.
    tabs.tabInfos[2].bannerStyle = NoxTab::BannerStyle::FirstTimeReward;
    tabs.tabWidth = StyleGuide::TAB_WIDTH;
    tabs.tabHeight = StyleGuide::TAB_HEIGHT;
    tabs.margin = StyleGuide::TAB_SPACING;
    tabs.fontSize = 21;
    root->Add(Bind("Tabs"))->Add(NoxTabsView::Element("Buttons", tabs));
    // The same properties serve both rows of tabs. These two changes must come after the first
    // element is made, or the first row would get the bar style too.
    tabs.style = TabsStyle::HorizontalBar;
    // One width for each of the three entries in tabInfos; change the factor if a tab is added.
    tabs.bgWidth = 3 * StyleGuide::TAB_WIDTH;
    root->Add(Bind("Bar"))->Add(NoxTabsView::Element("Bar", tabs));

    ToggleButtonProperties sound;
    // OnSound stores the new value, so a later render keeps what the player chose.
    sound.isToggled = state->hasSound;
    sound.toggleOnSprite = "ui_icn_sound";
    sound.toggleOffSprite = "ui_icn_soundOff";
    sound.onToggled = {this, &KitView::OnSound};
    root->Add(Bind("Toggles"))->Add(Element<ToggleButtonView>("Sound", sound));

    auto timers = root->Add(Bind("Timers"));
    using Timer = TimerOverlay::Style;
    for (const Timer style : {Timer::WorldOverlay, Timer::SSWidget, Timer::MOTDTimer}) {
      TimerOverlayProperties timer;
      timer.style = style;
      // 1 hour, 2 minutes and 5 seconds, the same in each style so that they can be compared.
      timer.secondsRemaining = 3725;
      // Placed by the numeric value of the style: value 1 is at x = 0, and each step up or down
      // moves 168 to the right or left.
      timer.localPos = {(static_cast<int>(style) - 1) * 168, 0, 0};
      timers->Add(TimerOverlay::Element(std::string(engine::EnumName(style)), timer));
    }
    return root;
  }

  // Adds a button for each color and style.
  void AddButtons(ViewElement& grid) {
    // Three styles by four colors make twelve buttons.
    for (const Style style : {Style::Active, Style::Insufficient, Style::Disabled}) {
      for (const Color color : {Color::Primary, Color::Secondary, Color::Secondary2, Color::Destructive}) {
        CTAButtonProperties button;
        button.label1 = engine::EnumName(color);
        button.label2 = engine::EnumName(style);
        button.mode = Mode::TwoLines;
        button.style = style;
        button.color = color;
        button.width = 230;
        button.height = 66;
        button.contentScale = 0.8f;
        button.turnOnVfx = style == Style::Active;
        // The key joins both labels. Each pair occurs once, so no two buttons in the grid share a
        // key.
        grid.Add(CTAButtonView::Element(button.label1 + button.label2, button));
      }
    }
  }

  // Adds one button for each layout. All of them call OnPress, so a press on any of them raises
  // the count, though only the OneLine button shows it.
  void AddLayouts(ViewElement& row) {
    for (const Mode mode : {Mode::TwoLinesWithIcon, Mode::TwoLines, Mode::OneLineWithIcon, Mode::OneLine}) {
      CTAButtonProperties button;
      // A layout with one line has no room for the price, so its single label carries the count.
      button.label1 = mode == Mode::OneLine ? fmt::format("Pressed {} times", state->presses) : "Buy";
      button.label2 = "1,200";
      button.icon = "icn_pembrookpoint_01";
      button.mode = mode;
      button.showNotifBadge = mode == Mode::TwoLines;
      button.onClick = {this, &KitView::OnPress};
      if (mode == Mode::TwoLinesWithIcon) button.bannerStyle = CTAButtonView::BannerStyle::FirstTimeRewards;
      button.width = 282;
      button.height = 88;
      // The mode's name is the key and so part of the path to the button, such as
      // Body/Layouts/OneLine; the tests rely on it.
      row.Add(CTAButtonView::Element(std::string(engine::EnumName(mode)), button));
    }
  }

  void OnPress() { SetState({state->presses + 1, state->hasSound}); }
  void OnSound(bool isOn) { SetState({state->presses, isOn}); }
};

class KitPopup : public Window {
 public:
  void SetupWindow() override {
    Window::SetupWindow();
    slider->Initialize("Volume", 40, 0, 100);
    slider->SetLabelFormat("0");
    checkbox->Init("Tell me when the harvest is in");
    // The counter numbers the states 0, 1 and 2 in the order of this list.
    for (const char* sortOrder : {"By level", "By name", "By distance"})
      sorting->AddState(sortOrderCount_++, sortOrder);
    NoxTag::CreateTagsLeftAligned(*tags, {"battle", "wood", "salvage"}, 8);
    // The widgets above are set up once, while everything that KitView draws can be rendered
    // again.
    ViewContext::RenderHierarchy(ViewContext::Bind<KitView>("Body"), &Owner());
  }

  // Nothing in this class assigns these Refs. They are listed here for the engine to fill, and
  // SetupWindow uses them without a check, so a new Ref must be added here too.
  static void describe(auto& type) {
    Fields<&KitPopup::slider, &KitPopup::checkbox, &KitPopup::sorting, &KitPopup::tags>(type);
  }

 private:
  engine::Ref<GenericSlider> slider;
  engine::Ref<CheckboxWithText> checkbox;
  engine::Ref<MultiStateButton> sorting;
  engine::Ref<toolkit::Widget> tags;
  // Both the number of states added so far and the index of the next one.
  int sortOrderCount_ = 0;
};
REGISTER_CLASS(KitPopup, Window);

}  // namespace Hux::Samples
