/*
 * Builds the mail page for a season: a picture with texts, an optional row of gift items and up to
 * two buttons. Render lays out the elements, and mounting then crops and loads the key art, which
 * needs the real image widget. Whether the mail has a gift decides the height of both the picture
 * and the floor, and the crop uses that same picture height.
 */
#include "client/social/chat/views/SeasonsStartMessageView.h"

#include "client/army/commanders/KeyArtTexture.h"
#include "client/core/runtime/Time.h"
#include "client/core/text/Localizer.h"
#include "client/sdk/chat/SeasonsMessage.h"
#include "client/session/TimeUtils.h"
#include "client/social/leaderboards/LeaderboardUtils.h"
#include "client/ui/items/ItemView.h"
#include "client/ui/kit/ScrollViewComponent.h"
#include "engine/core/Log.h"

using Hux::Localizer;

namespace SocialActivity {

const Hux::Zentro::SeasonsMessage& SeasonsStartMessageView::Message() const {
  // The cast to a reference throws std::bad_cast for another kind of message, so this view may be
  // used only with a SeasonsMessage.
  return dynamic_cast<const Hux::Zentro::SeasonsMessage&>(*props->message);
}

static std::string ExpirationText(const Hux::Zentro::SeasonsMessage& message) {
  // Both times are in seconds: an expiration at 10,000 with the clock at 6,400 leaves 3,600.
  // Render calls this only for messages that expire.
  const std::string timeLeft = TimeUtils::GameFormatSeconds(message.Expiration - Hux::Time::Now());
  return Localizer::Substitute("ID_EXPIRES", "time", timeLeft) + " " + timeLeft;
}

ReactiveViewLayer::ElementPtr SeasonsStartMessageView::Render() {
  constexpr int kButtonWidth = 314, kButtonHeight = 64;
  const auto& message = Message();
  auto root = GetComponentRoot();
  auto page = root->Add(Prefab("SeasonsStartModal", kTemplate));
  page->Add(Bind("Title", GOP().SetLabelText(message.Title)));
  const bool hasLoot = !message.Gift.Items.empty();
  auto picture = page->Add(Bind("Picture", GOP().SetWidgetHeight(PictureHeight())));
  picture->Add(Bind("Image"));
  picture->Add(Bind("Subtitle", GOP().SetLabelText(message.Subtitle)));
  picture->Add(Bind("Timestamp", GOP().SetLabelText(message.Timestamp)));
  // The floor grows as the picture shrinks: with a gift they are 240 and 190 high, without one 108
  // and 330. Change these values together with PictureHeight.
  page->Add(Bind("Floor", GOP().SetWidgetHeight(hasLoot ? 240 : 108)));
  page->Add(Bind("Expiration",
                 GOP().SetActive(message.Expires).SetLabelText(message.Expires ? ExpirationText(message) : "")));
  page->Add(Bind("Body/InfoText", GOP().SetLabelText(message.Body)));

  auto loot = page->Add(Bind("LootContainer", GOP().SetActive(hasLoot)))
                  ->Add(Element<ScrollViewComponent>("Scroller", {.elementSize = kIconWidth,
                                                                  .movement = toolkit::ScrollView::Movement::Horizontal,
                                                                  .origin = toolkit::Pivot::Left,
                                                                  .width = kScrollerWidth,
                                                                  .height = kScrollerHeight}));
  for (const RedeemerObject& good : Goods()) {
    // The number of children so far serves as the ID, which keeps the IDs distinct even if the
    // same good occurs twice.
    loot->Add(ItemView::ElementAsReward(std::to_string(loot->Children.size()), good));
  }

  // Two buttons stand side by side, one alone in the middle.
  CTAButtonProperties rankings;
  CTAButtonProperties claim = ClaimButton();
  rankings.label1 = "ID_SEASON_VIEW_LEADERBOARDS";
  rankings.onClick = &LeaderboardUtils::OpenLeaderboardPopup;
  for (CTAButtonProperties* button : {&rankings, &claim}) {
    button->width = kButtonWidth;
    button->height = kButtonHeight;
  }
  // With both buttons wanted, A and B are shown. The leaderboard button alone goes to C and the
  // claim button alone to D. With neither, all four containers are inactive.
  const bool hasBoth = message.CtaButtonA && message.CtaButtonB;
  const auto addButton = [&](const char* id, bool isShown, const CTAButtonProperties& button) {
    page->Add(Bind(id, GOP().SetActive(isShown)))->Add(CTAButtonView::Element("CTAButton", button));
  };
  addButton("CTAContainerA", hasBoth, rankings);
  addButton("CTAContainerB", hasBoth, claim);
  addButton("CTAContainerC", message.CtaButtonA && !hasBoth, rankings);
  addButton("CTAContainerD", message.CtaButtonB && !hasBoth, claim);
  return root;
}

void SeasonsStartMessageView::ComponentDidMount() {
  MailContentView::ComponentDidMount();
  constexpr float kWidth = 1008, kKeyArtAspectRatio = 16.0f / 9;
  // At the full width of 1008 a 16:9 picture would be 567 high. A view 190 high therefore shows
  // 190/567, about 0.335 of it, and one 330 high about 0.582. Showing just that share avoids
  // squeezing the picture.
  const float fraction = static_cast<float>(PictureHeight()) / kWidth * kKeyArtAspectRatio;
  // Half of the remainder is cut off at either end: for 0.335 the visible strip starts at about
  // 0.332.
  keyArtImage->SetUvRect({0, (1 - fraction) / 2, 1, fraction});  // the middle of the picture
  // The callback keeps its own copy of the image name, so it doesn't depend on the view when
  // loading ends.
  KeyArtTexture::Show(*keyArtImage, Message().Image, [tag = Message().Image](bool isLoaded) {
    if (!isLoaded) engine::log::Error("Failed to load store card image backgroundTag={}", tag);
  });
}

}  // namespace SocialActivity
