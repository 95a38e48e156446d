#pragma once

#include <cstdint>
#include <functional>
#include <string>
#include <string_view>
#include <type_traits>
#include <utility>

#include "client/core/runtime/Action.h"
#include "engine/assets/WebRequest.h"
#include "engine/core/Bytes.h"
#include "engine/core/Class.h"
#include "engine/scene/Component.h"

namespace Vardel::Gorvane {

struct GorvaneResponse {
  std::int32_t httpStatusCode = 0;  // from the body; the HTTP status if the body is no record; 502: no response
  std::string error;

  static void describe(auto& type) { Fields<&GorvaneResponse::httpStatusCode, &GorvaneResponse::error>(type); }
};

// Sends requests to the automation service. Its responses are GorvaneResponse records or records derived from it.
class GorvaneApi : public engine::Component {
 public:
  template <class T>
  using Handler = Hux::Action<const T&>;

  template <class T>
  engine::RoutineHandle Get(const std::string& path, Handler<T> handler) {
    return Start({.url = ApiRootUrl() + path}, Read(std::move(handler)));
  }
  template <class T>
  engine::RoutineHandle Delete(const std::string& path, Handler<T> handler) {
    return Start({.url = ApiRootUrl() + path, .method = "DELETE"}, Read(std::move(handler)));
  }
  // The payload is a string, bytes or a record.
  template <class T, class Payload>
  engine::RoutineHandle Post(const std::string& path, const Payload& payload, Handler<T> handler) {
    return Start({.url = ApiRootUrl() + path, .isPost = true, .body = BodyOf(payload)}, Read(std::move(handler)));
  }
  template <class T, class Payload>
  engine::RoutineHandle Put(const std::string& path, const Payload& payload, Handler<T> handler) {
    return Start({.url = ApiRootUrl() + path, .isPost = true, .body = BodyOf(payload), .method = "PUT"},
                 Read(std::move(handler)));
  }
  static std::string ApiRootUrl();

 protected:
  void OnCreate() override;

 private:
  // Receives the body of a response, and the response to report if the body is not a record.
  using Reader = std::function<void(const engine::Json& body, const GorvaneResponse& defaultResponse)>;
  engine::RoutineHandle Start(engine::WebCall call, Reader reader) {
    return StartRoutine(Send(std::move(call), std::move(reader)));
  }
  engine::Routine Send(engine::WebCall call, Reader reader);

  template <class T>
  static Reader Read(Handler<T> handler) {
    return [handler = std::move(handler)](const engine::Json& body, const GorvaneResponse& defaultResponse) {
      T response;
      try {
        response = engine::ReadRecord<T>(body);
      } catch (const engine::RecordError&) {
        static_cast<GorvaneResponse&>(response) = defaultResponse;
      }
      if (handler) handler(response);
    };
  }

  static engine::Bytes BodyOf(const engine::Bytes& bytes) { return bytes; }
  static engine::Bytes BodyOf(std::string_view text) { return {text.begin(), text.end()}; }
  template <class Record>
  requires(!std::is_convertible_v<Record, std::string_view>) static engine::Bytes BodyOf(const Record& record) {
    return BodyOf(std::string_view(engine::WriteRecord(record).ToText()));
  }
};

}  // namespace Vardel::Gorvane
