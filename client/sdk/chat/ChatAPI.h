/*
 * Turns the chat's requests into posts to an EndPoint and moves the reply callbacks on to it.
 * Requests about a single player go through PostWithTarget, which adds the API version and sends
 * the id as text. Those for several players post their list directly, without a version.
 */
#pragma once

#include <string>
#include <string_view>
#include <utility>
#include <vector>

#include "client/core/data/Id.h"
#include "client/sdk/hub/EndPoint.h"

namespace Hux::Zentro {

// The chat's requests to the backend, for what the chat server itself does not handle.
class ChatAPI {
 public:
  static constexpr int ChatAPIVersion = 1;

  explicit ChatAPI(EndPoint& endPoint) : _endPoint(endPoint) {}

  void RequestToken(ReplyCallback cb) { _endPoint.Post("/chat/token", {{"api", ChatAPIVersion}}, std::move(cb)); }
  void InviteFriend(Id uid, ReplyCallback cb) { PostWithTarget("/chat/inviteFriend", uid, std::move(cb)); }
  void RemoveFriend(Id uid, ReplyCallback cb) { PostWithTarget("/chat/removeFriend", uid, std::move(cb)); }
  void CreatePrivate(const std::vector<Id>& uids, ReplyCallback cb) {
    _endPoint.Post("/chat_nox/createprivate", {{"uids", uids}}, std::move(cb));
  }
  // Takes no callback, so the caller does not learn the outcome. The key of the list differs
  // between the three requests with several players.
  void PingPrivate(const std::vector<Id>& uids) { _endPoint.Post("/chat_nox/pingprivate", {{"alluids", uids}}); }
  void BroadcastIsTyping(const std::vector<Id>& uids, const std::string& channelId, ReplyCallback cb) {
    _endPoint.Post("/chat_nox/broadcast_is_typing", {{"targetUids", uids}, {"channelId", channelId}}, std::move(cb));
  }

 private:
  void PostWithTarget(std::string_view path, Id uid, ReplyCallback cb) {
    _endPoint.Post(path, {{"api", ChatAPIVersion}, {"target", uid.ToString()}}, std::move(cb));
  }

  // Only a reference: the end point must outlive this object.
  EndPoint& _endPoint;
};

}  // namespace Hux::Zentro
