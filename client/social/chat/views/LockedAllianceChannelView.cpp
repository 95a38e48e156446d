/*
 * Builds a page with a title and two texts for a locked alliance channel.
 */
#include "client/social/chat/views/LockedAllianceChannelView.h"

ReactiveViewLayer::ElementPtr LockedAllianceChannelView::Element(const std::string& channelId,
                                                                 const std::string& name) {
  using ReactiveViewLayer::ViewContext;
  const auto labelWith = [](std::string_view id) { return ViewContext::GOP().SetLabelText(id); };
  auto page = ViewContext::Prefab("LockedAllianceChannelWidget", "UI/SharedComponents/LockedAllianceChannelWidget");
  page->Add(ViewContext::Bind("Title", labelWith(name)));
  // The text ids are made from the channel id: "ABC" gives "ID_NUE_LOCKED_OVERVIEW_ABC" here and
  // "ID_NUE_LOCKED_BODY_ABC" below. A new channel needs both texts.
  page->Add(ViewContext::Bind("Description1", labelWith("ID_NUE_LOCKED_OVERVIEW_" + channelId)));
  page->Add(ViewContext::Bind("Description2", labelWith("ID_NUE_LOCKED_BODY_" + channelId)));
  return page;
}
