#pragma once

#include <cstddef>
#include <functional>
#include <map>
#include <memory>
#include <optional>
#include <string>
#include <string_view>
#include <utility>
#include <vector>

#include "engine/core/Bytes.h"
#include "engine/core/Find.h"

namespace Hux::Zentro {

class IProdderMessageProperties {
 public:
  virtual ~IProdderMessageProperties() = default;
  virtual std::optional<std::string> GetProperty(std::string_view key) const = 0;
};

// A message of the push socket for one route. It never changes, so its handler may keep it and share it with other
// threads.
class IProdderMessage : public IProdderMessageProperties {
 public:
  virtual int DataFrameCount() const = 0;
  virtual engine::BytesView GetDataFrame(int index) const = 0;
};

class ProdderMessage : public IProdderMessage {
 public:
  using Properties = std::map<std::string, std::string, std::less<>>;
  ProdderMessage(Properties properties, std::vector<engine::Bytes> dataFrames)
      : _properties(std::move(properties)), _dataFrames(std::move(dataFrames)) {}

  std::optional<std::string> GetProperty(std::string_view key) const override {
    const std::string* value = engine::FindByKey(_properties, key);
    return value ? std::optional(*value) : std::nullopt;
  }
  int DataFrameCount() const override { return static_cast<int>(_dataFrames.size()); }
  engine::BytesView GetDataFrame(int index) const override { return _dataFrames.at(index); }

 private:
  const Properties _properties;
  const std::vector<engine::Bytes> _dataFrames;
};

// Handles the messages of one route of the push socket.
class IProdderManagerSubProtocolHandler {
 public:
  virtual ~IProdderManagerSubProtocolHandler() = default;
  virtual std::string SubProtocolName() const = 0;  // the route
  // Called on the socket's thread, one message at a time. Exceptions end the connection. Must never wait for the main
  // thread, which waits for this call when the handler is deregistered or the session ends: defer work for the main
  // thread.
  virtual void HandleMessage(std::shared_ptr<const IProdderMessage> message) = 0;
  virtual void OnProdderManagerConnected() = 0;
  virtual void OnProdderManagerDisconnected() = 0;
};

}  // namespace Hux::Zentro
