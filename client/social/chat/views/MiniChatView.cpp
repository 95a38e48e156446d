/*
 * Draws the continent and alliance panels side by side in one container and slides that container
 * to the mode in use. A swipe does not set the mode directly: SwitchTo dispatches actions to the
 * store, and the view then slides to the mode that the store holds. Because ComponentDidUpdate
 * compares that mode with shownMode_, a change made elsewhere moves the panels as well.
 * MiniChatNotifView is the button beside them, which sums up the news of the modes in a badge.
 */
#include "client/social/chat/views/MiniChatView.h"

#include "client/fx/AudioClick.h"
#include "client/fx/CurveManager.h"
#include "client/modes-extra/ave/rules/AvEUtils.h"
#include "client/social/chat/ChatPopup.h"
#include "client/social/chat/InviteManager.h"
#include "client/social/chat/views/MiniChatMessageView.h"
#include "engine/core/Find.h"
#include "engine/core/Text.h"
#include "toolkit/input/Listener.h"
#include "toolkit/motion/Tweens.h"

using ReactiveViewLayer::Dispatcher;
using ReactiveViewLayer::ElementPtr;

namespace SocialActivity {

// ---- Rendering

// Returns the channel to show for a mode, or null.
static std::shared_ptr<Channel> FindChannel(const Mode& mode) {
  // The continent has one default channel. The alliance does, too, except while the AvE mode is
  // active: then the channel is the one whose ID contains the active instance's id, and there may
  // be none.
  if (mode.ID == ModeType::CONTINENT) return mode.Find(Utils::DefaultContinentChannelID);
  if (!AvEUtils::IsModeActive()) return mode.Find(Utils::DefaultAllianceChannelID);
  return engine::FindIf(mode.Channels, [island = AvEUtils::ActiveInstanceId()](const auto& channel) {
    return engine::ContainsText(channel->ID, island);
  });
}

ElementPtr MiniChatView::Render() {
  const auto mode = chat_->MiniChatMode;
  mode_.Follow(mode);
  auto root = GetComponentRoot();
  root->Add(Bind("DragZone"));
  auto texts = root->Add(Bind("TextContainer"));
  auto continent = texts->Add(Bind("TextContainerContinent"));
  auto alliance = texts->Add(Bind("TextContainerAlliance"));
  // Without a mode or a current channel, the panels stay empty, but their containers are still
  // bound, since SlideTo moves and fades them.
  if (mode && mode->CurrentChannel()) {
    const auto addMessage = [&](const ElementPtr& panel, const char* id, ModeType type) {
      // Both modes must exist in the store, as the result of Find is dereferenced. The channel
      // itself may be null; MiniChatMessageView then shows a notice.
      panel->Add(Element<MiniChatMessageView>(id, "UI/SharedComponents/Chat/MiniChatMessageWidget",
                                              {.channel = FindChannel(*chat_->Find(type)), .modeID = type}));
    };
    addMessage(continent, "ContinentMessageWidget", ModeType::CONTINENT);
    addMessage(alliance, "AllianceMessageWidget", ModeType::ALLIANCE);
  }
  root->Add(Bind("NotifContainer"))
      ->Add(Element<MiniChatNotifView>("MiniChatNotifWidget", "UI/SharedComponents/Chat/MiniChatNotifWidget"));
  // Hidden, because the help channel has a button for this.
  root->Add(Bind("HelpAll", GOP().SetActive(false).SetOnClick(&InviteManager::FulfillAllTimerHelpRequests)));
  return root;
}

void MiniChatView::ComponentDidMount() {
  auto& touches = toolkit::Listener::Get(*dragZone);
  touches.onClick += AudioClick::Add({this, &MiniChatView::OnClick});
  touches.onDrag += {this, &MiniChatView::OnDrag};
  touches.onDragEnd += {this, &MiniChatView::OnDragEnd};
  // A duration of zero sets the starting position without a visible slide.
  SlideTo(chat_->MiniChatMode ? chat_->MiniChatMode->ID : shownMode_, 0);
}

// Slides to a mode that was chosen here or in the full-screen chat. The mini chat does not show private conversations.
void MiniChatView::ComponentDidUpdate() {
  const auto mode = chat_->MiniChatMode;
  // The comparison with shownMode_ keeps updates for other reasons, such as a new message, from
  // starting the slide again.
  if (mode && mode->ID != ModeType::PRIVATE && mode->ID != shownMode_) SlideTo(mode->ID, kSlideSeconds);
}

// ---- Taps and swipes

void MiniChatView::OnClick(SceneObject*) { ChatPopup::Open(); }

// The panels follow at a tenth of the finger's movement, so 50 units of drag shift them by 5.
// dragMagnitude adds up the full distance, which OnDragEnd judges.
void MiniChatView::OnDrag(SceneObject*, engine::Vector2 delta) {
  constexpr float kResistance = 10;
  dragMagnitude += delta.x;
  textContainerObject->SetLocalPosition(textContainerObject->LocalPosition() +
                                        engine::Vector3(delta.x / kResistance, 0, 0));
}

void MiniChatView::OnDragEnd(SceneObject*) {
  constexpr float kMinSwipeDistance = 20;
  // Resets the sum, so that the next drag starts from zero.
  const float distance = std::exchange(dragMagnitude, 0);
  // A drag of 35 selects the continent and one of -35 the alliance; a drag of 12 selects nothing.
  if (std::abs(distance) > kMinSwipeDistance) SwitchTo(distance > 0 ? ModeType::CONTINENT : ModeType::ALLIANCE);
  // Needed even if the mode stays the same: ComponentDidUpdate would then not slide, and the
  // panels would remain where the finger left them.
  if (distance != 0) SlideTo(chat_->MiniChatMode ? chat_->MiniChatMode->ID : shownMode_, kSlideSeconds);
}

// Switches both the mini chat and the full-screen chat.
void MiniChatView::SwitchTo(ModeType mode) {
  // The store holds the two modes separately, so each needs its own action.
  Dispatcher::Dispatch(SelectMiniChatModeAction{mode});
  Dispatcher::Dispatch(SelectModeAction{mode});
}

// Any mode other than ALLIANCE leads to the continent's position. The two positions are 740 apart,
// and the panel that leaves fades out while the other fades in.
void MiniChatView::SlideTo(ModeType mode, float seconds) {
  constexpr engine::Vector3 continentModePos{-33, -46, 0}, allianceModePos{-773, -46, 0};
  // Recorded at the start of the slide, so that an update during it does not begin another one.
  shownMode_ = mode;
  const bool isAlliance = mode == ModeType::ALLIANCE;
  toolkit::PositionTween::Begin(*textContainerObject, seconds, isAlliance ? allianceModePos : continentModePos)->curve =
      CurveManager::Instance().AutoPanMotionCurve;
  toolkit::AlphaTween::Begin(*textContainerAlliance, seconds, isAlliance ? 1 : 0);
  toolkit::AlphaTween::Begin(*textContainerContinent, seconds, isAlliance ? 0 : 1);
}

// ---- The button

ElementPtr MiniChatNotifView::Render() {
  bool hasNews = false;
  // Runs over the fixed slots rather than the store's modes, so a slot without a mode is given
  // null. It does not stop at the first news, because the remaining slots must still be updated.
  for (std::size_t i = 0; i < modes_.size(); ++i) {
    const auto mode = i < chat_->Modes.size() ? chat_->Modes[i] : nullptr;
    modes_[i].Follow(mode);
    if (mode && Utils::GetBadgeCountForMiniChat(mode->Channels) > 0) hasNews = true;
  }
  auto root = GetComponentRoot();
  root->Add(Bind("RightButton", GOP().SetOnClick(this, &MiniChatNotifView::OnClick)))
      ->Add(Bind("CenterBadge", GOP().SetActive(hasNews)));
  return root;
}

void MiniChatNotifView::OnClick() {
  const bool isAlliance = chat_->CurrentMode && chat_->CurrentMode->ID == ModeType::ALLIANCE;
  // The mini chat takes over the alliance if the full-screen chat is in that mode; in all other
  // cases, including no current mode, it goes to the continent.
  Dispatcher::Dispatch(SelectMiniChatModeAction{isAlliance ? ModeType::ALLIANCE : ModeType::CONTINENT});
  ChatPopup::Open();
}

}  // namespace SocialActivity
