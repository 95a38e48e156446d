/*
 * Connects the bookmark screens with the managers for bookmarks, alliances and features, and keeps
 * no state of its own. A fetch first hands the current feature switch to the BookmarkManager and
 * then asks it for the bookmarks. Managing and sharing alliance marks both depend on the player
 * having an alliance.
 */
#include "client/social/bookmarks/BookmarkUtils.h"

#include "client/core/data/Encoding.h"
#include "client/core/text/Localizer.h"
#include "client/fx/FloatingTextManager.h"
#include "client/rules/data/BalanceDataFacade.h"
#include "client/sdk/hub/Hub.h"
#include "client/sdk/social/AlliancesManager.h"
#include "client/sdk/social/BookmarkManager.h"
#include "client/session/FeatureKillManager.h"
#include "client/session/LocalPlayerUtils.h"
#include "client/social/alliance/AllianceCreateOrJoinView.h"
#include "client/social/AllianceUtils.h"
#include "client/ui/UISurfaceQueueManager.h"
#include "client/ui/view/Dispatcher.h"
#include "client/world/map/SelectionActions.h"
#include "engine/core/Format.h"

using Hux::Zentro::BookmarkManager;
using Hux::Zentro::Hub;

const ClientConfig::BookmarkConfig& BookmarkUtils::Config() {
  return BalanceDataFacade::Instance().Section(&BalanceData::client_config).BookmarkConfig;
}

BookmarkUtils::Props BookmarkUtils::Icon(const ClientConfig::Bookmark& category) {
  Props props;
  props.SetSpriteName(category.Icon);
  const engine::Bytes color = Hux::Encoding::FromHexString(category.Color);
  // A color that doesn't decode to exactly three bytes leaves the sprite without a tint. FF8000
  // decodes to 255, 128 and 0, which gives the channels 1, about 0.5 and 0.
  if (color.size() != 3) return props;
  const auto channelAt = [&](std::size_t i) {
    return static_cast<float>(std::to_integer<int>(std::byte(color[i]))) / 255;
  };
  return props.SetWidgetColor({channelAt(0), channelAt(1), channelAt(2), 1});
}

std::string BookmarkUtils::Coordinates(HexPos hex) { return engine::Format("X:{0} Y:{1}", hex.q, hex.r); }

void BookmarkUtils::ApplyFeatureSwitch() {
  auto* bookmarks = Hub::Find<BookmarkManager>();
  if (bookmarks) bookmarks->DisableFetch = FeatureKillManager::IsFeatureDisabled(FeatureKillManager::BOOKMARKS);
}

void BookmarkUtils::Fetch() {
  // Must come before the request: FetchBookmarks is called even while the feature is off, and
  // DisableFetch is what tells the manager.
  ApplyFeatureSwitch();
  auto* bookmarks = Hub::Find<BookmarkManager>();
  if (bookmarks) bookmarks->FetchBookmarks(LocalPlayerUtils::uid(), AllianceUtils::LocalAID());
}

void BookmarkUtils::ShowMessageLater(const char* text) {
  // Only the pointer is captured, so the text must still exist when the queue runs the callback,
  // as a string literal does.
  UISurfaceQueueManager::Instance()->Add(
      [text](const engine::Value&, const auto&) { FloatingTextManager::SpawnTextUI(text); }, 0, 1);
}

bool BookmarkUtils::CanManageAllianceMarks() {
  const auto alliance = AllianceUtils::GetLocalAlliance();
  return alliance && BookmarkManager::CanManageAllianceBookmarks(Hux::Zentro::AlliancesManager::Instance()->DB,
                                                                 alliance->GetLocalMember().get());
}

void BookmarkUtils::ShareBookmark(const std::string& name, HexPos hex) {
  if (!AllianceUtils::IsInAlliance()) return AllianceCreateOrJoinView::Open();
  ReactiveViewLayer::Dispatcher::Dispatch(ShareHex{name, hex});
}
