#pragma once

#include <string>
#include <utility>

#include "client/sdk/hub/EndPoint.h"
#include "client/sdk/hub/Response.h"
#include "engine/core/Log.h"

namespace Hux::Zentro {

// Requests a certificate for talking to other services in the player's name. Not used yet.
class SodaAPI {
 public:
  explicit SodaAPI(EndPoint& api) : _api(api) {}

  // The callback receives an error or "", and the certificate.
  void GenerateCertificate(Action<const std::string&, const std::string&> callback) {
    _api.Post("/wske/cert", {{"api", SodaAPIVersion}}, [callback = std::move(callback)](Response& response) {
      if (!response.sucessful) engine::log::Error("GenerateCertificate Error: {}", response.localizedError());
      callback(response.localizedError(), response.sucessful ? response.str() : "");
    });
  }

 private:
  static constexpr int SodaAPIVersion = 1;
  EndPoint& _api;
};

}  // namespace Hux::Zentro
