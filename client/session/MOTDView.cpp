/*
 * Shows one message at a time and lets the player turn pages, close the window or follow the
 * message's action. The page index selects the template that is rendered; turning a page changes
 * the index and marks the view dirty. After mounting and after updates, UpdateFromProps loads the
 * picture and fades the texts in, but only if the page has changed. The sacred sites are requested
 * on mounting and arrive through a callback, which renders again so that the countdown can appear.
 */
#include "client/session/MOTDView.h"

#include <algorithm>
#include <map>

#include "client/army/commanders/KeyArtTexture.h"
#include "client/core/runtime/Coroutines.h"
#include "client/kernel/WylLogger.h"
#include "client/progression/tours/CalloutUI.h"
#include "client/session/DeepLinkManager.h"
#include "client/ui/kit/CTAButtonView.h"
#include "client/ui/kit/PaginationView.h"
#include "client/ui/kit/TimerOverlay.h"
#include "client/world/data/WorldManager.h"
#include "engine/core/Find.h"
#include "engine/core/SetIfChanged.h"
#include "toolkit/motion/Tweens.h"
#include "toolkit/text/Markup.h"

using ReactiveViewLayer::ElementPtr;

static WylCommon::WylLogger& MOTDLog() { return WylCommon::WylLogger::GetLogger<MOTDView>(); }

// Returns an empty path for an unknown template name. Render then leaves the root empty, so a new
// kind of message needs an entry here before it can be shown.
static std::string PrefabOfMOTD(const std::string& name) {
  static const std::map<std::string, std::string> kPrefabs = {
      {"motd_generic", "UI/SharedComponents/Motd_GenericView"},
      {"motd_troop_cmdr", "UI/SharedComponents/Motd_TroopCmdrView"},
      {"motd_upcoming_ss", "UI/SharedComponents/Motd_UpcomingSacredSite"}};
  if (const std::string* prefab = engine::FindByKey(kPrefabs, name)) return *prefab;
  MOTDLog().Error("No MOTD Prefab found for template name= {0}", name);
  return {};
}

// Parses a color such as "#RRGGBB". Returns white if it is invalid.
static engine::Color ParseMOTDColor(std::string_view text) {
  // The digits are parsed without the sign, so "#FF0000" and "FF0000" give the same color.
  if (text.starts_with('#')) text.remove_prefix(1);
  return toolkit::ParseColor(text).value_or(engine::Color(1));
}

// ---- Rendering

ElementPtr MOTDView::Render() {
  auto root = GetComponentRoot();
  // Has to come before CurrentTemplate, which indexes the list without a check. It also means that
  // the page buttons exist only if there is a page, so TurnPages never divides by zero.
  if (props->templates.empty()) return root;
  const Template& message = CurrentTemplate();
  const std::string prefab = PrefabOfMOTD(message.Name);
  if (prefab.empty()) return root;
  auto page = root->Add(Prefab("MotdWidget", prefab, GOP(), Flags::LoadPrefabSync));
  page->Add(Bind("LabelTitle", GOP().SetLabelText(message.Title).SetWidgetColor(ParseMOTDColor(message.TitleColour))));
  page->Add(Bind("TitleScrim"));
  page->Add(Bind("LabelSubtitle", GOP().SetActive(!message.Subject.empty()).SetLabelText(message.Subject)));
  page->Add(Bind("ScrollingText"))->Add(Bind("LabelBody", GOP().SetLabelText(message.Body)));
  page->Add(Bind("ButtonForward", GOP().SetOnClick(this, &MOTDView::TurnPages, 1)));
  page->Add(Bind("ButtonPrevious", GOP().SetOnClick(this, &MOTDView::TurnPages, -1)));
  page->Add(Bind("InputBlocker"));
  page->Add(Bind("Backing", GOP().SetActive(!message.IsFullscreen)));
  page->Add(Bind("GlowBorderVfx", GOP().SetActive(!message.IsFullscreen)));
  // Without a hosting window there is nothing to close, so the button is hidden.
  page->Add(Bind("ButtonClose", GOP().SetActive(bool(*window)).SetOnClick(this, &MOTDView::Close)));
  if (!message.CallToAction.empty()) {
    page->Add(Bind("ButtonContainer"))
        ->Add(CTAButtonView::OneLineContainerSized(
            "CTAButton", {.label1 = message.CTAText, .onClick = {this, &MOTDView::OnAction}}));
  }
  page->Add(Bind("PaginationContainer"))
      ->Add(PaginationListView::Element(
          {.count = static_cast<int>(props->templates.size()), .activeIndex = static_cast<int>(index)}));
  page->Add(Bind("SpriteKeyart"));
  // Until the sites have arrived there is no time to show, so the first render has no countdown.
  // OnSites triggers the render that adds it.
  if (const auto seconds = SecondsToNextSite(); seconds && message.Name == "motd_upcoming_ss") {
    TimerOverlayProperties timer;
    timer.secondsRemaining = *seconds;
    timer.shortFormat = false;
    timer.style = TimerOverlay::Style::MOTDTimer;
    page->Add(Bind("SSTimerCountdown", GOP().SetActive(true)))->Add(TimerOverlay::Element("Timer", std::move(timer)));
  }
  return root;
}

// Finds the earliest expiry among the inactive sacred sites and converts the rest of the time from
// milliseconds to seconds. With expiries of 90000 and 50000 and a clock at 20000, the result is
// (50000 - 20000) / 1000 = 30. Zero stands for "none found yet", which is why sites without a
// positive expiry are skipped.
std::optional<int> MOTDView::SecondsToNextSite() const {
  std::int64_t nextExpireTS = 0;
  for (const auto& site : entities) {
    const bool isUpcoming = site->type == WorldShared::EntityType::SacredSite &&
                            site->ssState == WorldShared::SacredSiteState::Inactive && site->expireTS > 0;
    if (isUpcoming && (nextExpireTS == 0 || site->expireTS < nextExpireTS)) nextExpireTS = site->expireTS;
  }
  const auto continent = WorldManager::PrimaryContinentContext();
  if (nextExpireTS == 0 || !continent) return {};
  return static_cast<int>((nextExpireTS - continent->clock().GetTime()) / 1000);
}

// ---- Taps

void MOTDView::TurnPages(int pages) {
  const auto count = props->templates.size();
  // Adding the count first lets a step back from the first page wrap around: with three pages, (0
  // + 3 - 1) % 3 = 2. A step forward from the last gives (2 + 3 + 1) % 3 = 0.
  index = (index + count + pages) % count;
  MarkDirty();
}

void MOTDView::Close() {
  if (const auto& host = *window) host->CloseWindow();
}

void MOTDView::OnAction() {
  // Copied before closing, because the view and its props may go away together with the window.
  const std::string action = CurrentTemplate().CallToAction;
  Close();
  DeepLinkManager::DoAction(action);
}

// ---- Content that arrives later

void MOTDView::ComponentDidMount() {
  CalloutUI::HidePointers();
  // Mounting is not an update, so the first page needs its own call to get its picture and its
  // fade.
  UpdateFromProps();
  auto* world = Hux::Zentro::Hub::Find<WorldManager>();
  if (!world || props->templates.empty()) return;
  world->GetEntitiesByType(world->CID, static_cast<std::int32_t>(WorldShared::EntityType::SacredSite),
                           {this, &MOTDView::OnSites});
}

void MOTDView::OnSites(const Entities* sites) {
  if (!sites) return;
  // Copying the list of shared pointers keeps the sites alive for later renders. A null result
  // leaves the earlier list as it was.
  entities = *sites;
  MarkDirty();
}

void MOTDView::UpdateFromProps() {
  if (props->templates.empty()) return MOTDLog().Info("No MOTD data, not showing MOTD");
  // The picture widget is tested first: if it is missing, the page is not recorded as shown and
  // the next update tries again. Once recorded, a render caused by arriving sites does not reload
  // the picture or restart the fade.
  if (!keyArtTexture || !engine::SetIfChanged(shownIndex_, index)) return;
  const std::string& tag = CurrentTemplate().KeyArtTag;
  // The callback holds its own copy of the tag and touches no member, so it may run after the page
  // has been turned or the view is gone.
  KeyArtTexture::Show(*keyArtTexture, tag, [tag](bool isLoaded) {
    if (!isLoaded) MOTDLog().Error("Failed to load store card image backgroundTag={0}", tag);
  });
  for (toolkit::Label* label : Texts()) label->SetAlpha(0);
  Hux::Coroutines::NextFrame({this, &MOTDView::FadeTextsIn});
}

// Fades the texts in one after the other, once the page has its size.
void MOTDView::FadeTextsIn() {
  constexpr float kFadeSeconds = 0.3f, kSecondsBetweenTexts = 0.05f;
  if (!scroller) return;  // a page of an unknown type has already replaced this one
  float delay = 0;
  scroller->ResetPosition();
  for (const toolkit::Label* label : Texts()) {
    // The title starts at once, the subtitle after 0.05 and the body after 0.1 seconds, so the
    // whole fade takes 0.4 seconds.
    toolkit::AlphaTween::Begin(label->Owner(), kFadeSeconds, 1)->delay = delay;
    delay += kSecondsBetweenTexts;
  }
}
