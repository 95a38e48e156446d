/*
 * Opens framed dialogs on the modal layer and fits the frame around the view. SetupWindow fills in
 * the titles, renders the view and starts the pause during which background taps are ignored. The
 * layout runs as the completion callback of the render, because it measures the objects that the
 * view has created.
 */
#include "client/ui/kit/ReactModal.h"

#include "client/core/runtime/Util.h"
#include "client/progression/tours/CalloutUI.h"
#include "client/ui/kit/NoxModal.h"
#include "client/ui/kit/QueltWindowLayer.h"
#include "client/ui/kit/UIUtils.h"
#include "client/ui/window/WindowManager.h"
#include "toolkit/text/Label.h"

REGISTER_CLASS(ReactModal, Hux::Window);

using engine::SceneObject;

Hux::WindowInfoPtr ReactModal::Open(const std::shared_ptr<InitInfo>& info) {
  return Hux::WindowManager::Instance()->Open(QueltWindowLayer::Modal(), "ReactModal", info);
}

void ReactModal::Close(const std::string& sourceName) {
  Hux::WindowManager::Instance()->Close(QueltWindowLayer::Modal(), "ReactModal", sourceName);
}

void ReactModal::SetupWindow() {
  // Kept in a field because the tap handler and the layout callback read it after setup.
  info_ = ReactHost::InitInfo<InitInfo>(*this);
  NoxModal::AddBackground(*this, {this, &ReactModal::OnClickBackground});
  const SceneObject* frame = Owner().Find("ModalContentFrame/ModalFrame");
  frame->Find("Title")->Get<toolkit::Label>()->SetText(info_->title);
  frame->Find("Subtitle")->Get<toolkit::Label>()->SetText(info_->subtitle);
  ReactHost::Render(*this, info_->view, {this, &ReactModal::CalculateSize});
  CalloutUI::HidePointers();
  pause_.Begin(info_->pauseSeconds);
  Window::SetupWindow();
}

void ReactModal::OnClickBackground(SceneObject*) {
  if (pause_.IsActive()) return;
  CloseWindow();
  if (info_->onCancel) info_->onCancel();
}

// Fits the frame to the view, and centers the view in it.
void ReactModal::CalculateSize() {
  SceneObject* content = Owner().Find(info_->view->ID);
  auto* contentFrame = Owner().Find("ModalContentFrame")->Get<toolkit::Widget>();
  if (!content) return;  // the view shows nothing
  const engine::Bounds bounds = toolkit::CalculateBounds(*content, contentFrame->Owner());
  // Keeps half of each length a whole number: 301 becomes 2 * 150 = 300.
  const auto roundDownToEven = [](float length) { return 2 * static_cast<int>(length / 2); };
  contentFrame->SetDimensions(roundDownToEven(bounds.size.x), roundDownToEven(bounds.size.y));
  contentFrame->Owner().SetLocalPosition(engine::Vector3(0));
  content->SetLocalPosition(-bounds.center);
  constexpr float margin = 24, titleHeight = 42, subtitleHeight = 22;
  auto* modalFrame = contentFrame->Owner().Find("ModalFrame")->Get<toolkit::Widget>();
  // Leaves room only for the texts that are shown: 24 without any, 24 + 42 = 66 with a title, and
  // 88 with a subtitle as well.
  modalFrame->topAnchor.absolute =
      margin + (info_->title.empty() ? 0 : titleHeight) + (info_->subtitle.empty() ? 0 : subtitleHeight);
  // Comes last because the anchors of the children depend on the size and the top edge set above.
  Hux::UIUtils::ResetAndUpdateAnchorsInChildren(*contentFrame);
}
