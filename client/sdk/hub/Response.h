#pragma once

#include <string>
#include <string_view>
#include <utility>

#include "client/sdk/hub/Request.h"

namespace Hux::Zentro {

// The backend's reply to a request. `error` is a text or a string-table id, or null on success.
class Response {
 public:
  using Json = engine::Json;

  explicit Response(RequestPtr request) : request(std::move(request)) {}

  RequestPtr request;
  Json response;  // the whole reply
  Json result;    // the requested data
  Json async;     // pushes sent with the reply
  Json error;
  std::string errCode;
  Json ver;            // the backend's data on versions and maintenance
  int ts = 0;          // the backend's time; 0 if unknown
  int timeTaken = -1;  // milliseconds until the response; negative: there was none
  float qos = -1;      // seconds by which later requests must be delayed; negative: no change

  bool sucessful = false;
  bool fatal = false;         // the session is over
  bool retry = false;         // another attempt may succeed
  bool banned = false;        // the player is banned
  bool sessionError = false;  // the backend does not know the session

  Json hashtable() const { return result.IsTable() ? result : Json(); }
  Json arrayList() const { return result.IsList() ? result : Json(); }
  double number() const { return result.Number(); }
  std::string str() const { return std::string(result.Text()); }
  std::string url() const { return request->url(); }  // may contain the session's token, so never log it
  int id() const { return request->id; }
  std::string responseText() const;  // the whole reply as JSON
  std::string errorStr() const;
  std::string localizedError() const;  // in the player's language; empty only on success
  static std::string UnknownError();   // a generic error in the player's language
  bool isLocalized() const;            // whether there is a text for the error

  // Returns an error for the log, cut off at the first data that it quotes, because that may be a whole reply with a
  // session token.
  static std::string_view WithoutData(std::string_view error);

  // Reads the outcome of an attempt, which replaces the previous attempt's outcome. Runs on a network thread.
  void Parse(Net::WebRequest& webRequest);

  // Error handlers for requests whose failure does not matter: they turn it into a success.
  static void ErrorHandlerIgnoreAllNoRetry(const Net::WebRequest&, Response& response, const Request&);
  static Request::ErrorHandler ErrorHandlerIgnoreRangeNoRetry(int minStatus, int belowStatus);

 private:
  void Clear();
  void ReadFailure(const Net::WebRequest& webRequest);
  void ReadReply(const Json& reply);
  void ReadFlags();
};

}  // namespace Hux::Zentro
