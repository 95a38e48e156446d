#pragma once

#include <cstdint>
#include <memory>
#include <string>
#include <string_view>
#include <utility>

#include "client/core/runtime/Action.h"
#include "engine/core/Class.h"
#include "engine/core/RecordReader.h"

namespace Hux::Zentro {
class EndPoint;
class Response;
}  // namespace Hux::Zentro

// Messages to and from the lobby server.
namespace Vivu {

// Like engine::ReadRecordText, but ignores the case of keys.
template <class Record>
Record ReadFrayRecord(std::string_view json, std::string_view source) {
  Record record{};
  engine::RecordReader reader(source);
  reader.ignoresCase = true;
  reader.Read(engine::ParseRecordText(json, source), record);
  return record;
}

struct QueryHeader {
  static constexpr std::int32_t FRAY_ApiVersion = 20180103;

  std::int32_t verApi = FRAY_ApiVersion;
  std::string uuidQueryId;
  std::int64_t uidSender = 0;

  static QueryHeader New();  // returns the header of a new query by the local player
  std::string ToString() const;

  static void describe(auto& type) {
    Fields<&QueryHeader::verApi, &QueryHeader::uuidQueryId, &QueryHeader::uidSender>(type);
  }
};

// When a query and its reply were sent and received, in milliseconds of the battle clock. The server sets
// tsQueryRecvMillis and tsReplySentMillis.
struct Whistlestop {
  std::int64_t tsQuerySentMillis = 0, tsQueryRecvMillis = 0, tsReplySentMillis = 0, tsReplyRecvMillis = 0;

  static Whistlestop PrepForSending();
  void MarkForReceive();
  std::string ToString() const;

  static void describe(auto& type) {
    Fields<&Whistlestop::tsQuerySentMillis, &Whistlestop::tsQueryRecvMillis, &Whistlestop::tsReplySentMillis,
           &Whistlestop::tsReplyRecvMillis>(type);
  }
};

// Base of all queries. Each of them adds its route and its own fields.
struct FrayQuery {
  QueryHeader queryHeader = QueryHeader::New();
  Whistlestop whistlestop = Whistlestop::PrepForSending();

  static void describe(auto& type) { Fields<&FrayQuery::queryHeader, &FrayQuery::whistlestop>(type); }
};

struct FrayReply {
  std::string errApiResponse;  // transport error; if not empty, only the next two fields are set
  const Hux::Zentro::Response* rawApiResponse = nullptr;  // only valid during the callback
  std::shared_ptr<const FrayQuery> queryOriginator;       // the query that this answers
  std::string errFrayReply;                               // error from the lobby server
  QueryHeader queryHeader;
  Whistlestop whistlestop;
  std::string replyPayload;  // JSON, or a memo in Base64

  // Reads the reply's headers. Throws RecordError if they are missing or malformed.
  void ConsumeBoilerplateFromRawApiResponse(const engine::Json& result);
};

class FrayApiServices {
 public:
  // Receives an error (empty on success) and the reply. If the reply is malformed, it is null and the error is empty.
  using CbHandleReply = Hux::Action<const std::string&, const FrayReply*>;

  explicit FrayApiServices(Hux::Zentro::EndPoint& api) : _api(api) {}

  template <class Query>
  void SendQuery_Post(const Query& query, CbHandleReply cbHandleReply) {
    Send(Query::GetRoute(), engine::WriteRecord(query), std::make_shared<Query>(query), /*isPost=*/true,
         std::move(cbHandleReply));
  }
  template <class Query>
  void SendQuery_Get(const Query& query, CbHandleReply cbHandleReply) {
    Send(Query::GetRoute(), engine::WriteRecord(query), std::make_shared<Query>(query), /*isPost=*/false,
         std::move(cbHandleReply));
  }

 private:
  void Send(std::string_view route, const engine::Json& query, std::shared_ptr<const FrayQuery> originator, bool isPost,
            CbHandleReply cbHandleReply);

  Hux::Zentro::EndPoint& _api;
};

}  // namespace Vivu
