/*
 * Opens question windows, fills them and reports the answers. The opening functions pack their
 * arguments into an InitInfo, which travels with the window; SetupWindow reads it back and builds
 * the buttons, icon, rewards and content. The answer returns as ClosingData: CloseWith hands it
 * over on closing, and the handler made in OpenWithTwoButtons reads it and calls the callback.
 */
#include "client/ui/kit/GenericModal.h"

#include <ranges>

#include "client/core/runtime/Util.h"
#include "client/ui/items/CostItemFactory.h"
#include "client/ui/kit/QueltWindowLayer.h"
#include "client/ui/window/WindowManager.h"
#include "engine/core/Find.h"

REGISTER_CLASS(GenericModal, NoxModal);

using engine::Vector2;
using Hux::WindowInfoPtr;

static constexpr const char* kGenericModal = "GenericModal";

// ---- Opening and closing

void GenericModal::Open(const InitInfo& info, const Hux::Action<bool>& cb) {
  // Passes on only the left flag, so a tap on the right button and a "no" from beside the window
  // both arrive as false. An empty callback stays empty instead of being wrapped, so that the
  // check for a missing callback still works.
  OpenWithTwoButtons(info, cb ? Hux::Action<bool, bool>([cb](bool leftTapped, bool) { cb(leftTapped); }) : nullptr);
}

void GenericModal::OpenWithTwoButtons(const InitInfo& info, const Hux::Action<bool, bool>& cb) {
  const auto init = std::make_shared<Hux::WindowInitInfo>();
  init->sourceName = "GenericModal.Open " + info.title + " " + info.msg;  // unique, so that two questions can be open
  init->data = info;
  // Captures copies, because the handler runs long after the arguments of this call are gone.
  const auto onClosed = [cb, closingIsNo = info.closingIsNo](const WindowInfoPtr& closed) {
    const auto closingData = std::dynamic_pointer_cast<ClosingData>(closed->closingData);
    // The address ties an answer to one window; data that was made for another window counts as no
    // answer.
    const bool isAnswered = closingData && closingData->window == closed.get();
    if (!cb || (!isAnswered && !closingIsNo)) return;
    // A tap on the left button gives (true, false) and one on the right gives (false, true).
    // Closing by the back key leaves no answer, so with closingIsNo the callback gets (false,
    // false).
    cb(isAnswered && closingData->leftTapped, isAnswered && closingData->rightTapped);
  };
  Hux::WindowManager::Instance()->Open(QueltWindowLayer::Modal(), kGenericModal, init, onClosed);
}

void GenericModal::OpenSingle(const std::string& title, const std::string& msg, const std::string& leftButtonText,
                              const Hux::Action<bool>& cb, StyleColor leftButtonStyleColor) {
  // The text of the right button stays empty, so only the left button appears.
  Open({.title = title, .msg = msg, .leftButtonText = leftButtonText, .leftButtonStyleColor = leftButtonStyleColor},
       cb);
}

void GenericModal::OpenWithSprite(const std::string& title, const std::string& msg, const std::string& spriteName,
                                  const Vector2& iconSize) {
  Open({.title = title, .msg = msg, .spriteName = spriteName, .iconSize = iconSize});
}

void GenericModal::OpenWithTexture(const std::string& title, const std::string& msg, const std::string& iconPath,
                                   const Vector2& iconSize) {
  Open({.title = title, .msg = msg, .iconPath = iconPath, .iconSize = iconSize});
}

void GenericModal::OpenWithPrefab(const std::string& title, const engine::Ref<SceneObject>& prefab,
                                  const std::string& subtitle, int width, int height) {
  Open({.title = title, .subtitle = subtitle, .width = width, .height = height, .prefab = prefab});
}

void GenericModal::OpenWithObject(const std::string& title, const engine::Ref<SceneObject>& gameObjectInstance,
                                  const std::string& subtitle, int width, int height,
                                  const Hux::Action<bool>& callback) {
  Open({.title = title,
        .subtitle = subtitle,
        .width = width,
        .height = height,
        .gameObjectInstance = gameObjectInstance},
       callback);
}

// Answers from code instead of by a tap. With false, neither button counts as tapped, so a
// callback for two buttons receives (false, false) and not the (false, true) of the right button.
void GenericModal::Close(bool leftTapped) {
  auto* windows = Hux::WindowManager::Instance();
  const auto stack = windows->GetStack(QueltWindowLayer::Modal());
  // Searches from the end of the stack, because other kinds of windows may lie above the question.
  const auto top =
      engine::FindIf(std::views::reverse(stack), [](const auto& info) { return info->name == kGenericModal; });
  if (!top) return;
  if (auto* modal = dynamic_cast<GenericModal*>(top->window.Get())) {
    return modal->CloseWith(leftTapped, /*rightTapped=*/false);
  }
  windows->Close(QueltWindowLayer::Modal(), kGenericModal);  // still loading, so nobody has seen the question
}

void GenericModal::CloseWith(bool leftTapped, bool rightTapped) {
  CloseWindow(std::make_shared<ClosingData>(Info().get(), leftTapped, rightTapped));
}

// There are three outcomes: the tap is ignored, the window closes without an answer, or it closes
// with a "no". In the second case the callback is still called if closingIsNo is set.
void GenericModal::OnClickBackground(SceneObject*) {
  if (!closeOnBGTap) return;
  if (cancelCallbackOnBackgroundTap) {
    CloseWindow();
  } else {
    CloseWith(/*leftTapped=*/false, /*rightTapped=*/false);
  }
}

// ---- Content

void GenericModal::SetupWindow() {
  const auto info = Window::InitData<InitInfo>();
  // Kept as members, because OnClickBackground needs them after this local copy is gone.
  closeOnBGTap = info.closeOnBGTap;
  cancelCallbackOnBackgroundTap = info.cancelCallbackOnBackgroundTap;
  for (toolkit::Widget* frame : {ContentFrame.Get(), Background.Get()}) frame->SetDimensions(info.width, info.height);
  leftButton =
      AddButton(*CtaGrid, {info.leftButtonText, info.leftButtonSubtext, info.leftButtonIcon, info.leftButtonStyleColor},
                {this, &GenericModal::OnLeftTapped});
  rightButton = AddButton(
      *CtaGrid, {info.rightButtonText, info.rightButtonSubtext, info.rightButtonIcon, info.rightButtonStyleColor},
      {this, &GenericModal::OnRightTapped});
  // Either button may be null, since one without a text is not created.
  for (CTAButton* button : {leftButton.Get(), rightButton.Get()}) {
    if (button) button->TurnOnVfx();
  }
  const auto showPart = [this](const char* name, bool isVisible) {
    // A part that the window's layout lacks is skipped.
    if (SceneObject* part = Background->Owner().Find(name)) part->SetActive(isVisible);
  };
  showPart("Header", !info.title.empty());
  showPart("Foot", leftButton || rightButton);
  SetUpIcon(info);
  SetUpRewards(info.rewards);
  Title->SetText(info.title);
  Subtitle->SetText(info.subtitle);
  MessageText->SetText(info.msg);
  // The layout is refreshed only now, after the texts, buttons and visible parts have been
  // settled.
  Aligner->Reposition();
  CtaGrid->Reposition();
  SetUpContent(info);
  NoxModal::SetupWindow();
}

void GenericModal::SetUpIcon(const InitInfo& info) {
  const bool hasSprite = !info.spriteName.empty();
  // A sprite wins over a texture: if both are given, only the sprite is shown. If neither is
  // given, the container is hidden as well.
  const bool hasTexture = !hasSprite && !info.iconPath.empty();
  if (hasSprite) IconSprite->SetSpriteName(info.spriteName);
  if (hasTexture) IconTexture->SetBaseTexturePath(info.iconPath);
  if (hasSprite || hasTexture) {
    // The casts give the list a single element type, because the references are of different
    // classes. Both icons get the size, although only one is drawn.
    for (toolkit::Widget* icon : {static_cast<toolkit::Widget*>(IconSprite.Get()),
                                  static_cast<toolkit::Widget*>(IconTexture.Get()), IconContainer.Get()}) {
      icon->SetDimensions(static_cast<int>(info.iconSize.x), static_cast<int>(info.iconSize.y));
    }
  }
  IconSprite->SetRendering(hasSprite);
  IconTexture->SetRendering(hasTexture);
  IconContainer->Owner().SetActive(hasSprite || hasTexture);
}

void GenericModal::SetUpRewards(const std::vector<RedeemerObject>& rewards) {
  RewardsContainer->Owner().SetActive(!rewards.empty());
  for (const RedeemerObject& reward : rewards) {
    const CostButton::InitData data(reward, CostButton::LabelStyle::Reward);
    CostItemFactory::AddCostItem(RewardsGrid->Owner(), data, /*useGoTo=*/true);
  }
  RewardsGrid->Reposition();
}

void GenericModal::SetUpContent(const InitInfo& info) {
  // If both a prefab and an object are given, only the prefab is shown.
  if (info.prefab) {
    Hux::Util::AddChild(&Owner(), info.prefab);
  } else if (SceneObject* content = info.gameObjectInstance.Get()) {
    content->SetParent(&Owner());
    // The object may come from anywhere, so its transform is reset and its layer, with those of
    // its children, is matched to the window. It is activated last, so that it doesn't show up
    // before it is in place.
    content->SetLocalPosition(engine::Vector3(0));
    content->SetLocalRotation(engine::kNoRotation);
    content->SetLocalScale(engine::Vector3(1));
    Hux::Util::SetLayerRecursive(content, Owner().Layer());
    content->SetActive(true);
  }
}
