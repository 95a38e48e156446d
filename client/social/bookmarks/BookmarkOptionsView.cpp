/*
 * Opens a small prompt for one hex and carries out the player's choice. Panels reach it through
 * the button that ShareButton() sets up, or call Open() directly. Each choice closes the prompt
 * first and then starts the next step: the popup that creates a bookmark, or the sharing of the
 * hex.
 */
#include "client/social/bookmarks/BookmarkOptionsView.h"

#include "client/fx/AudioClick.h"
#include "client/progression/tutorial/rules/NUEUtils.h"
#include "client/session/FeatureBlockerManager.h"
#include "client/session/FeatureKillManager.h"
#include "client/social/bookmarks/BookmarkUtils.h"
#include "client/social/bookmarks/CreateBookmarkPopup.h"
#include "client/ui/kit/CTAButtonView.h"
#include "client/ui/kit/QueltWindowLayer.h"
#include "client/ui/kit/ReactModal.h"
#include "client/ui/window/WindowManager.h"

using ReactiveViewLayer::ElementPtr;

void BookmarkOptionsView::Open(const std::string& name, HexPos hexPos) {
  // A block on the share element keeps the whole prompt shut, including its bookmark button.
  if (FeatureBlockerManager::Instance().IsElementDisabled(GameElement::WM_SHARE)) return;
  ReactModal::Open<BookmarkOptionsView>(name, "", "UI/SharedComponents/BookmarkOptionsPrompt",
                                        {.name = name, .hexPos = hexPos});
}

ElementPtr BookmarkOptionsView::ShareButton(std::string path, const std::string& name, HexPos hexPos, bool isSilent) {
  // The handler captures its own copies of the name and the hex, since it runs long after the
  // references passed in may have ended.
  return Bind(std::move(path), GOP().SetActive(NUEUtils::IsNUEIslandComplete()).SetOnClick([name, hexPos, isSilent] {
    if (!isSilent) AudioClick::Play();
    Open(name, hexPos);
  }));
}

ElementPtr BookmarkOptionsView::Render() {
  const auto button = [](const char* text, Hux::Action<> onClick) -> CTAButtonProperties {
    return {.label1 = text, .color = CTAButton::StyleColor::Secondary, .onClick = std::move(onClick)};
  };
  auto root = GetComponentRoot();
  root->Add(Bind("Coord/Label", GOP().SetLabelText(BookmarkUtils::Coordinates(props->hexPos))));
  // Hiding the bookmark feature removes only this button. Sharing a hex doesn't depend on it.
  if (!FeatureKillManager::IsFeatureHidden(FeatureKillManager::BOOKMARKS)) {
    root->Add(Bind("BookmarkButtonContainer"))
        ->Add(CTAButtonView::OneLineContainerSized("BookmarkButton",
                                                   button("ID_BOOKMARK", {this, &BookmarkOptionsView::OnBookmark})));
  }
  root->Add(Bind("ShareButtonContainer"))
      ->Add(CTAButtonView::OneLineContainerSized("ShareButton",
                                                 button("ID_SHARE", {this, &BookmarkOptionsView::OnShare})));
  return root;
}

void BookmarkOptionsView::OnBookmark() {
  // Copied before the modal closes, because the props belong to this view and may go away with it.
  // OnShare() does the same with the hex.
  const auto [name, hexPos] = std::pair(props->name, props->hexPos);
  Hux::WindowManager::Instance()->CloseTop(QueltWindowLayer::Modal());
  CreateBookmarkPopup::Open(name, hexPos);
}

void BookmarkOptionsView::OnShare() {
  const HexPos hexPos = props->hexPos;
  Hux::WindowManager::Instance()->CloseTop(QueltWindowLayer::Modal());
  BookmarkUtils::ShareBookmark("", hexPos);
}
