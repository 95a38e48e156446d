#pragma once

#include <string>

#include "client/sdk/hub/Request.h"

namespace Hux::Zentro {

// The backend's reply to a request. `error` is a text or a string-table id; while there is none, all went well.
class Response {
 public:
  using Json = engine::Json;

  explicit Response(RequestPtr request) : request(std::move(request)) {}

  RequestPtr request;
  Json response;  // the whole reply
  Json result;    // what was asked for
  Json async;     // pushes that came along
  Json error;
  std::string errCode;
  Json ver;            // the versions and the maintenance that the backend tells of
  int ts = 0;          // the backend's clock; 0 when it did not say
  int timeTaken = -1;  // until the answer came, in milliseconds; negative: there is none
  float qos = -1;      // for how many seconds later requests shall wait; negative: as before

  bool sucessful = false;
  bool fatal = false;         // the session is over
  bool retry = false;         // it may go better another time
  bool banned = false;        // the player is
  bool sessionError = false;  // the backend does not know the session

  Json hashtable() const { return result.IsTable() ? result : Json(); }
  Json arrayList() const { return result.IsList() ? result : Json(); }
  std::string str() const { return std::string(result.Text()); }
  std::string responseText() const;  // the whole reply as JSON
  std::string errorStr() const;
  std::string localizedError() const;  // for the player, in the player's language; empty only without an error
  static std::string UnknownError();   // the same, where nobody knows more
  bool isLocalized() const;            // there is a text for the error

  // Reads an attempt's outcome, in place of that of the one before. On a thread of the network.
  void Parse(Net::WebRequest& webRequest);

  // For requests whose failure nobody minds.
  static void ErrorHandlerIgnoreAllNoRetry(const Net::WebRequest&, Response& response, const Request&);
  static Request::ErrorHandler ErrorHandlerIgnoreRangeNoRetry(int minStatus, int belowStatus);

 private:
  void Clear();
  void ReadFailure(const Net::WebRequest& webRequest);
  void ReadReply(const Json& reply);
  void ReadFlags();
};

}  // namespace Hux::Zentro
