#pragma once

#include <map>
#include <memory>
#include <optional>
#include <string>
#include <string_view>
#include <vector>

#include "engine/core/Bytes.h"

namespace Hux::Zentro {

class IProdderMessageProperties {
 public:
  virtual ~IProdderMessageProperties() = default;
  virtual std::optional<std::string> GetProperty(std::string_view key) const = 0;
};

// What the push socket brings for one route. It never changes: its handler may keep it, for another thread too.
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
    const auto found = _properties.find(key);
    return found == _properties.end() ? std::nullopt : std::optional(found->second);
  }
  int DataFrameCount() const override { return static_cast<int>(_dataFrames.size()); }
  engine::BytesView GetDataFrame(int index) const override { return _dataFrames.at(static_cast<std::size_t>(index)); }

 private:
  const Properties _properties;
  const std::vector<engine::Bytes> _dataFrames;
};

// Takes what comes on one route of the push socket.
class IProdderManagerSubProtocolHandler {
 public:
  virtual ~IProdderManagerSubProtocolHandler() = default;
  virtual std::string SubProtocolName() const = 0;  // the route
  // On the socket's thread, one after the other. What it throws ends the connection. It never waits for the main
  // thread, which waits for it when the handler is taken off or the session ends: what is for that thread it defers.
  virtual void HandleMessage(std::shared_ptr<const IProdderMessage> message) = 0;
  virtual void OnProdderManagerConnected() = 0;
  virtual void OnProdderManagerDisconnected() = 0;
};

}  // namespace Hux::Zentro
