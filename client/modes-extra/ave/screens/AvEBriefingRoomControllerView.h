/*
 * Declares the view behind the popup, which follows the manager's events and keeps the popup's
 * body and header up to date. A redraw ends in ComponentDidUpdate, which also refreshes the
 * header, so a handler calls either MarkDirty or UpdateHeader, not both.
 */
#pragma once

#include "client/modes-extra/ave/data/AvEManager.h"
#include "client/modes-extra/ave/screens/AvEBriefingRoomStartPanelView.h"
#include "client/modes-extra/ave/store/AvEStore.h"
#include "client/ui/kit/CTAButtonView.h"
#include "client/ui/view/ViewComponent.h"
#include "client/ui/window/Window.h"

// The popup for starting and entering runs.
class AvEBriefingRoomControllerView : public ReactiveViewLayer::View<> {
 public:
  static void Open();
  static CTAButtonProperties GetHistoryButtonProps();  // the button in the popup's header that opens earlier runs

  AvEBriefingRoomControllerView();
  ReactiveViewLayer::ElementPtr Render() override;
  void ComponentDidMount() override;
  void ComponentDidUpdate() override { UpdateHeader(); }

 private:
  using ContentType = AvEBriefingRoomStartPanelView::ContentType;

  void OnAvECreatedOrResolved(const AvEManager::Run&) { MarkDirty(); }
  void OnAvEUpdated(const AvEManager::Run&) { UpdateHeader(); }
  void OnInstanceUpdated(const AvEManager::Instance&) { MarkDirty(); }
  void OnStartPanelContentTypeChanged(ContentType type);
  void UpdateHeader() const;

  ReactiveViewLayer::FromStore<AvEStore> ave{this};
  ReactiveViewLayer::Context<engine::Ref<Hux::Window>> window{this, "window"};
  // Mirrors the page that the start panel is on, as reported by that panel. UpdateHeader offers
  // the history button only for StartDetails, so a value that differs from the panel's page would
  // give the wrong header.
  ContentType startContent_ = ContentType::StartDetails;
};
