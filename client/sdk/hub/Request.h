#pragma once

#include <initializer_list>
#include <memory>
#include <string>
#include <string_view>
#include <type_traits>
#include <utility>

#include "client/core/data/Uri.h"
#include "client/core/runtime/Action.h"
#include "engine/core/FieldType.h"
#include "engine/core/Json.h"

namespace Hux::Net {
class WebRequest;
}

namespace Hux::Zentro {

class Request;
class Response;
using RequestPtr = std::shared_ptr<Request>;

// The data of a request: {{"api", 1}, {"f", faction}}, or an existing table. Values can be anything that converts to
// Json, a nested table, {"at", {{"x", 1}, {"y", 2}}}, a described record, or a list or map of records.
struct RequestData {
  struct Value;
  using Members = std::initializer_list<std::pair<std::string_view, Value>>;

  RequestData() = default;
  RequestData(Members members) : table(Table(members)) {}
  RequestData(engine::Json table) : table(std::move(table)) {}

  engine::Json table;

 private:
  static engine::Json Table(Members members);
};

struct RequestData::Value {
  template <class T>
  Value(const T& value) : json(Write(value)) {}
  Value(Members members) : json(Table(members)) {}

  engine::Json json;

 private:
  template <class T>
  static engine::Json Write(const T& value) {
    if constexpr (std::is_convertible_v<const T&, engine::Json>) {
      return value;
    } else {
      return engine::FieldTypeOf<T>()->Write(&value);
    }
  }
};

// A call to the backend, created by endpoints. Its data is sent as the query of a GET or the body of a POST.
class Request {
 public:
  using Json = engine::Json;
  // Called for a reply that failed because of the network or the HTTP status; it can change the outcome. Runs on a
  // network thread.
  using ErrorHandler = Action<const Net::WebRequest&, Response&, const Request&>;

  Request(std::string_view url, bool isPost);

  void AddData(std::string_view key, Json value) { _data.Set(key, std::move(value)); }
  void AddData(const Json& table);  // adds each member of the table
  void AddQuery(std::string_view key, Json value) { _query.Set(key, std::move(value)); }
  void RemoveQuery(std::string_view key) { _query.Remove(key); }

  const Json& data() const { return _data; }
  const Json& query() const { return _query; }
  const Uri& uri() const { return _url; }
  bool isPost() const { return _isPost; }
  std::string urlPath() const;  // without the query
  std::string url() const;      // may contain the session's token, so never log it

  Action<Response&> userData;   // callback that gets the reply
  int id = 0;                   // unique within the endpoint
  int session = 0;              // the hub's session; the reply does not affect other sessions
  int numRetries = 5;           // after the first attempt
  bool retryNoNetwork = false;  // also retries while the device is offline
  bool allow400Error = false;   // treats status 400 as a success
  bool mayFail = false;         // failures end the session only if the backend has dropped it or banned the player
  ErrorHandler errorHandler;

 private:
  const Uri _url;
  const bool _isPost;
  Json _query;
  Json _data;  // for a GET, the same table as the query
};

}  // namespace Hux::Zentro
