#pragma once

#include <cstdint>
#include <string>
#include <string_view>
#include <utility>

#include "client/core/runtime/Action.h"
#include "client/modes-extra/vivu/FrayData.h"
#include "engine/core/Class.h"

namespace Hux::Zentro {
class EndPoint;
class Response;
}  // namespace Hux::Zentro

// What goes to the lobbies' server and comes back.
namespace Vivu {

struct QueryHeader {
  static constexpr std::int32_t FRAY_ApiVersion = 20180103;

  std::int32_t verApi = FRAY_ApiVersion;
  std::string uuidQueryId;
  std::int64_t uidSender = 0;

  static QueryHeader New();  // of the local player

  static void describe(auto& type) {
    Fields<&QueryHeader::verApi, &QueryHeader::uuidQueryId, &QueryHeader::uidSender>(type);
  }
};

// When a query and its reply set out and arrived, in milliseconds of the clock of battles. The server sets the two in
// the middle.
struct Whistlestop {
  std::int64_t tsQuerySentMillis = 0, tsQueryRecvMillis = 0, tsReplySentMillis = 0, tsReplyRecvMillis = 0;

  static Whistlestop PrepForSending();
  void MarkForReceive();

  static void describe(auto& type) {
    Fields<&Whistlestop::tsQuerySentMillis, &Whistlestop::tsQueryRecvMillis, &Whistlestop::tsReplySentMillis,
           &Whistlestop::tsReplyRecvMillis>(type);
  }
};

// Each query names its route and lists what it says besides these.
struct FrayQuery {
  QueryHeader queryHeader = QueryHeader::New();
  Whistlestop whistlestop = Whistlestop::PrepForSending();

  static void describe(auto& type) { Fields<&FrayQuery::queryHeader, &FrayQuery::whistlestop>(type); }
};

struct FrayReply {
  std::string errApiResponse;  // the way there and back failed, and the rest is empty
  std::string errFrayReply;    // the lobbies' server refused
  QueryHeader queryHeader;
  Whistlestop whistlestop;
  std::string replyPayload;  // JSON, or a memo in Base64

  // Throws RecordError where the reply is none of that server.
  void ConsumeBoilerplateFromRawApiResponse(const engine::Json& result);
};

class FrayApiServices {
 public:
  // What went wrong, or nothing, and the reply. Null without an error: nobody could read it.
  using CbHandleReply = Hux::Action<const std::string&, const FrayReply*>;

  explicit FrayApiServices(Hux::Zentro::EndPoint& api) : _api(api) {}

  template <class Query>
  void SendQuery_Post(const Query& query, CbHandleReply cbHandleReply) {
    Send(Query::GetRoute(), engine::WriteRecord(query), true, std::move(cbHandleReply));
  }
  template <class Query>
  void SendQuery_Get(const Query& query, CbHandleReply cbHandleReply) {
    Send(Query::GetRoute(), engine::WriteRecord(query), false, std::move(cbHandleReply));
  }

 private:
  void Send(std::string_view route, const engine::Json& query, bool isPost, CbHandleReply cbHandleReply);

  Hux::Zentro::EndPoint& _api;
};

}  // namespace Vivu
