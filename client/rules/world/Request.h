#pragma once

#include <memory>
#include <optional>
#include <stdexcept>
#include <string>
#include <string_view>
#include <utility>

#include "engine/core/Class.h"
#include "engine/core/Json.h"

// What the client and the world server send each other:
//
//   commands    plain records, sent as JSON text with the name of their class
//   responses   replies to commands, which name their own class
//   messages    sent by the server without a request, to clients that subscribed to their type
//
// An absent string is sent as null, which the server distinguishes from an empty string.
namespace WorldShared {

// A command on its way into the world server.
struct Request {
  std::optional<std::string> serviceId;  // the sender
  std::optional<std::string> requestId;  // repeated in the response
  std::optional<std::string> type;       // the command's class
  std::optional<std::string> data;       // the command as JSON text
  std::optional<std::string> recvT;
  std::optional<std::string> replyTo;

  static void describe(auto& type) {
    Fields<&Request::serviceId, &Request::requestId, &Request::type, &Request::data, &Request::recvT,
           &Request::replyTo>(type);
  }
};

struct Response {
  std::optional<std::string> requestId;
  std::optional<std::string> type;  // the full name of its class: "WorldShared.FindObjectResponse"
  std::optional<std::string> err;   // none or empty on success
  std::optional<std::string> msg;
  bool fatal = true;  // only meaningful with an error

  Response() = default;
  explicit Response(std::string err, std::optional<std::string> msg = {}, bool fatal = true)
      : err(std::move(err)), msg(std::move(msg)), fatal(fatal) {}
  virtual ~Response() = default;

  // Reads a response as an object of the class that its `type` names. Returns null if there is no such class of
  // responses; throws RecordError if the data are invalid.
  static std::shared_ptr<Response> Read(const engine::Json& response);

  static void describe(auto& type) {
    Fields<&Response::requestId, &Response::type, &Response::err, &Response::msg, &Response::fatal>(type);
  }
};

struct ErrorResponse {
  std::optional<std::string> err;
  std::optional<std::string> msg;

  static void describe(auto& type) { Fields<&ErrorResponse::err, &ErrorResponse::msg>(type); }
};

struct Message {
  std::string msgType;

  explicit Message(std::string_view msgType) : msgType(msgType) {}

  static void describe(auto& type) { Fields<&Message::msgType>(type); }
};

struct BadRequestException : std::runtime_error {
  explicit BadRequestException(std::optional<std::string> requestId)
      : std::runtime_error("a request lacks its type, its id or its sender"), requestId(std::move(requestId)) {}

  std::optional<std::string> requestId;
};

class RequestUtils {
 public:
  template <class Command>
  static std::string_view SerializeCommandType(const Command&) {  // "FindObjectCommand"
    return engine::ShortTypeName<Command>();
  }
  template <class Command>
  static std::string SerializeCommandData(const Command& cmd) {
    return engine::WriteRecord(cmd).ToText();
  }

  // Throws BadRequestException if the request lacks a required field, and RecordError if it is malformed.
  static Request Deserialize(std::string_view message, bool requestIdRequired);
};

}  // namespace WorldShared
