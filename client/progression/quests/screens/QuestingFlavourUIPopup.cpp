/*
 * Tells a quest giver's story page by page and reports when the player accepts. Open packs its
 * arguments into the window's info, and SetupWindow unpacks them, splits the text into pages and
 * starts the fade-in. OnConfirmClick first completes the typing, then turns the page, and after
 * the last page runs the callback and closes the window. Closing also ends the view state that the
 * popup has pushed, and gives up the camera's focus unless the quest was accepted.
 */
#include "client/progression/quests/screens/QuestingFlavourUIPopup.h"

#include <cctype>

#include "client/progression/quests/region/QuestCameraController.h"
#include "client/progression/quests/screens/QuestScreens.h"
#include "client/rules/data/ProgressionRows.h"
#include "client/rules/data/RulesFacade.h"
#include "client/ui/window/WindowManager.h"
#include "toolkit/input/Listener.h"
#include "toolkit/text/TypewriterEffect.h"

REGISTER_CLASS(QuestingFlavourUIPopup, NoxPopup);

using toolkit::TypewriterEffect;

void QuestingFlavourUIPopup::Open(const std::string& /*title*/, const std::string& text, const std::string& giverId,
                                  const std::string& focusGiverId, const OnAccepted& closeCallback,
                                  const std::string& focusKey, const std::string& questId) {
  const auto info = std::make_shared<Hux::WindowInitInfo>();
  info->sourceName = "QuestingFlavour";
  // questId goes in before focusKey here, the reverse of their order in Open's parameters. Both
  // are strings, so the compiler wouldn't notice a swap.
  info->data = std::make_shared<InitInfo>(InitInfo{text, giverId, focusGiverId, closeCallback, questId, focusKey});
  Hux::WindowManager::Instance()->Open(QueltWindowLayer::Popup(), NAME, info);
}

void QuestingFlavourUIPopup::SetupWindow() {
  NoxPopup::SetupWindow();
  const auto windowInfo = Hux::Window::InitInfo();
  // The type asked for must match what Open stored, a shared pointer to InitInfo and not the
  // struct itself.
  const auto* data = windowInfo ? windowInfo->data.GetIf<std::shared_ptr<InitInfo>>() : nullptr;
  if (!windowInfo) engine::log::Error("QuestingFlavourUIPopup > SetupWindow > initData is missing.");
  if (windowInfo && !data)
    engine::log::Error("QuestingFlavourUIPopup > SetupWindow > initInfo data structure missing.");
  if (data) {
    initInfo = *data;
    // Hidden until DelayShow turns the giver on again after the wait.
    questGiverInfo->Owner().SetActive(false);
    toolkit::Listener& outside = toolkit::Listener::Get(*offPanelTarget);
    outside.onClick = {this, &QuestingFlavourUIPopup::HandleAnyClick};
    outside.onDragStart = {this, &QuestingFlavourUIPopup::HandleAnyClick};
    InitText();
  }
  if (auto* tracker = ReactiveViewLayer::ViewStateTracker::Instance()) {
    m_viewState = tracker->Push(ReactiveViewLayer::ViewStateTracker::ViewMode::QuestUI);
  }
  StartRoutine(QuestScreens::DelayShow(&Owner(), questGiverInfo));
}

void QuestingFlavourUIPopup::OnOutroTransitionBegin() {
  NoxPopup::OnOutroTransitionBegin();
  ReleaseCamera();
}

// Releases the camera's focus, unless the player has accepted the quest, because the next screen needs the focus. Does
// not use `initInfo`, which is null if the window closes before SetupWindow.
void QuestingFlavourUIPopup::ReleaseCamera() const {
  const auto windowInfo = Hux::Window::InitInfo();
  const auto* data = windowInfo ? windowInfo->data.GetIf<std::shared_ptr<InitInfo>>() : nullptr;
  if (data && !m_isAccepted) QuestCameraController::Release((*data)->focusKey, /*returnToPreviousLookAt=*/true);
}

void QuestingFlavourUIPopup::TeardownWindow() {
  NoxPopup::TeardownWindow();
  ReleaseCamera();  // needed if there was no outro
  if (questDetails) {
    // Undoes the subscription made in InitText.
    questDetails->Owner().GetOrAdd<TypewriterEffect>().onFinished -= {this, &QuestingFlavourUIPopup::OnTypingFinished};
  }
  auto* tracker = ReactiveViewLayer::ViewStateTracker::Instance();
  if (tracker && m_viewState) tracker->Pop(m_viewState);
  // Cleared so that a second teardown can't pop the same state again.
  m_viewState = {};
}

// ---- Pages

void QuestingFlavourUIPopup::InitText() {
  constexpr int kMinHeight = 64, kCharsPerSecond = 30;
  const QuestGiversConfig* giver = RulesFacade::Instance().GetQuestGiversConfig(initInfo->focusGiverId);
  questText.clear();
  if (!giver) return;
  QuestScreens::ShowPortrait(*questGiverInfo, *giver);
  questGiverName->SetText(giver->FlavorName());
  questDetails->SetOverflow(toolkit::Label::Overflow::ResizeHeight);
  questDetails->minHeight = kMinHeight;
  auto& typing = questDetails->Owner().GetOrAdd<TypewriterEffect>();
  typing.charsPerSecond = kCharsPerSecond;
  typing.onFinished += {this, &QuestingFlavourUIPopup::OnTypingFinished};
  questText = HandleTextOverflow(*questDetails, initInfo->questText);
  // With fewer than two pages, the whole text is used as it came. This covers a text on one line,
  // for which HandleTextOverflow returns nothing, and ensures that front() below has an element.
  if (questText.size() < 2) questText = {initInfo->questText};
  questDetails->SetText(questText.front());
  questText.pop_front();
  ResetTextBox();
}

// Returns the length of the part of `text` that fits on the page. `page` may lack the spaces at the ends of its lines.
static std::size_t LengthOnPage(std::string_view text, std::string_view page) {
  const auto isSpace = [](char character) { return std::isspace(static_cast<unsigned char>(character)) != 0; };
  std::size_t position = 0;
  // Compares the two without their whitespace, as the label may have turned a space into a line
  // break. For the text "ab cd ef" and the page "ab\ncd", five characters are matched and the
  // space after them is added, so the result is 6 and "ef" is left for the next page.
  for (const char character : page) {
    if (isSpace(character)) continue;
    while (position < text.size() && isSpace(text[position])) ++position;
    if (position == text.size() || text[position] != character) break;
    ++position;
  }
  while (position < text.size() && isSpace(text[position])) ++position;
  return position;
}

// Uses the label itself to measure: it sets the remaining text, reads back what the label shows
// and cuts that much off. Each turn removes at least one character or stops, so the loop ends. The
// pages joined give the original text, since they are cut from it and not from the label's
// version. The label is left empty, so the caller has to set its text.
std::deque<std::string> QuestingFlavourUIPopup::HandleTextOverflow(toolkit::Label& label, std::string text) {
  std::deque<std::string> pages;
  while (!text.empty()) {
    label.SetText(text);
    const std::string page = label.ProcessedText();
    const bool isOneLine = page.find('\n') == std::string::npos;
    const std::size_t length = LengthOnPage(text, page);
    // Stops if the label is too small for any text, or if all of it fits on one line.
    if (length == 0 || (isOneLine && pages.empty() && length == text.size())) break;
    pages.push_back(text.substr(0, length));
    text.erase(0, length);
  }
  label.SetText({});
  return pages;
}

// Call after the label's text has changed, and not before InitText has added the typewriter.
void QuestingFlavourUIPopup::ResetTextBox() {
  questDetails->Owner().Get<TypewriterEffect>()->ResetToBeginning();
  continueIndicator->Owner().SetActive(false);
  typingComplete = false;
}

void QuestingFlavourUIPopup::OnTypingFinished() {
  typingComplete = true;
  continueIndicator->Owner().SetActive(true);
}

void QuestingFlavourUIPopup::OnConfirmClick() {
  // Ignores clicks if the window had no data, and further clicks once the quest is accepted, so
  // the callback can't run twice.
  if (!initInfo || m_isAccepted) return;
  // The first click on a page that is still being typed just completes it. An empty page has
  // nothing to type and is passed at once.
  if (!questDetails->Text().empty() && !typingComplete) {
    questDetails->Owner().Get<TypewriterEffect>()->Finish();
    return OnTypingFinished();
  }
  if (!questText.empty()) {
    questDetails->SetText(questText.front());
    questText.pop_front();
    return ResetTextBox();
  }
  // Set before CloseWindow, because ReleaseCamera reads it during closing and must keep the focus
  // for the next screen.
  m_isAccepted = true;
  const auto answer = std::make_shared<Hux::WindowInitInfo>();
  answer->data = true;
  if (initInfo->confirmationCallback) initInfo->confirmationCallback(initInfo->questId);
  CloseWindow(answer);
}
