#pragma once

#include <string>
#include <vector>

#include "client/rules/data/RedeemerObject.h"
#include "client/ui/kit/CTAButton.h"
#include "client/ui/kit/NoxModal.h"

// Tells the player something, or asks a question:
//
//   GenericModal::Open({.title = "ID_SELL", .msg = "ID_SELL_SURE",
//                       .leftButtonText = "ID_SELL", .rightButtonText = "ID_CANCEL"},
//                      [](bool leftTapped) { ... });
//
// The callback is called after a tap on a button or beside the window. If the window closes in any other way, such as
// by the back key, the callback is called only with `closingIsNo`.
class GenericModal : public NoxModal {
 public:
  using StyleColor = CTAButton::StyleColor;
  static constexpr int STANDARD_WIDTH = 674;
  static constexpr int STANDARD_HEIGHT = 448;

  struct InitInfo {
    std::string title = {}, subtitle = {}, msg = {};
    std::string leftButtonText = {}, leftButtonSubtext = {}, leftButtonIcon = {};  // no text: no button
    std::string rightButtonText = {}, rightButtonSubtext = {}, rightButtonIcon = {};
    std::string spriteName = {};  // icon
    std::string iconPath = {};    // path of a texture, used if there is no sprite
    engine::Vector2 iconSize{100, 100};
    StyleColor leftButtonStyleColor = StyleColor::Primary;
    StyleColor rightButtonStyleColor = StyleColor::Secondary;
    std::vector<RedeemerObject> rewards = {};
    int width = STANDARD_WIDTH, height = STANDARD_HEIGHT;
    // Content that replaces the message: a template, of which a copy is shown, or an object, which is destroyed with
    // the window.
    engine::Ref<SceneObject> prefab = {}, gameObjectInstance = {};
    bool cancelCallbackOnBackgroundTap = false;  // taps beside the window skip the callback; otherwise they mean "no"
    bool closeOnBGTap = true;                    // false: taps beside the window do nothing
    bool closingIsNo = false;  // closing the window in any other way, such as by the back key, means "no", too
  };
  struct ClosingData : Hux::WindowInitInfo {
    ClosingData(const Hux::WindowInfo* window, bool leftTapped, bool rightTapped)
        : window(window), leftTapped(leftTapped), rightTapped(rightTapped) {}
    const Hux::WindowInfo* window;  // the answered window; the window below must ignore this data
    bool leftTapped, rightTapped;
  };

  static void Open(const InitInfo& info, const Hux::Action<bool>& cb = {});  // `cb`: whether the left button was tapped
  static void OpenWithTwoButtons(const InitInfo& info, const Hux::Action<bool, bool>& cb);
  static void OpenSingle(const std::string& title, const std::string& msg, const std::string& leftButtonText,
                         const Hux::Action<bool>& cb = {}, StyleColor leftButtonStyleColor = StyleColor::Secondary);
  static void OpenWithSprite(const std::string& title, const std::string& msg, const std::string& spriteName,
                             const engine::Vector2& iconSize);
  static void OpenWithTexture(const std::string& title, const std::string& msg, const std::string& iconPath,
                              const engine::Vector2& iconSize);
  static void OpenWithPrefab(const std::string& title, const engine::Ref<SceneObject>& prefab,
                             const std::string& subtitle = {}, int width = STANDARD_WIDTH,
                             int height = STANDARD_HEIGHT);
  static void OpenWithObject(const std::string& title, const engine::Ref<SceneObject>& gameObjectInstance,
                             const std::string& subtitle = {}, int width = STANDARD_WIDTH, int height = STANDARD_HEIGHT,
                             const Hux::Action<bool>& callback = {});
  static void Close(bool leftTapped);  // closes the topmost question with this answer

  void SetupWindow() override;
  void OnClickBackground(SceneObject* clickedObject) override;

  static void describe(auto& type) {
    Fields<&GenericModal::Title, &GenericModal::Subtitle, &GenericModal::MessageText, &GenericModal::CtaGrid,
           &GenericModal::Aligner, &GenericModal::IconSprite, &GenericModal::IconTexture, &GenericModal::IconContainer,
           &GenericModal::RewardsContainer, &GenericModal::RewardsGrid, &GenericModal::ContentFrame,
           &GenericModal::Background>(type);
  }

 private:
  void SetUpIcon(const InitInfo& info);
  void SetUpRewards(const std::vector<RedeemerObject>& rewards);
  void SetUpContent(const InitInfo& info);
  void CloseWith(bool leftTapped, bool rightTapped);
  void OnLeftTapped() { CloseWith(/*leftTapped=*/true, /*rightTapped=*/false); }
  void OnRightTapped() { CloseWith(/*leftTapped=*/false, /*rightTapped=*/true); }

  engine::Ref<toolkit::Label> Title, Subtitle, MessageText;
  engine::Ref<toolkit::Grid> CtaGrid, RewardsGrid;
  engine::Ref<Hux::AlignUIElements> Aligner;
  engine::Ref<toolkit::Sprite> IconSprite;
  engine::Ref<Hux::UITextureRef> IconTexture;
  engine::Ref<toolkit::Widget> IconContainer, RewardsContainer, ContentFrame, Background;
  engine::Ref<CTAButton> leftButton, rightButton;
  bool closeOnBGTap = true, cancelCallbackOnBackgroundTap = false;
};
