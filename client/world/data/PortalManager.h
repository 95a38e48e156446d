#pragma once

#include <concepts>
#include <cstddef>
#include <functional>
#include <memory>
#include <string>
#include <string_view>

#include "client/core/runtime/Action.h"
#include "client/core/runtime/Deferred.h"
#include "client/sdk/hub/ProdderMessage.h"
#include "client/sdk/hub/SubSystem.h"
#include "client/sdk/hub/Updatable.h"
#include "engine/core/Class.h"

// The channel to the world server, which is part of the push socket. The server reports what happens on the player's
// continent, and answers requests.
//
//   portal.Subscribe<WorldShared::RallyStartedMessage>("rallyStarted", {this, &RallyStore::OnRallyStarted});
//   portal.SendRequest<Sectors>(MessageWorldRequestSector, data, {this, &Requester::OnSectors});
//
// Messages are parsed on a worker thread, into the record type of their handler or a Json, and delivered on the main
// thread. They may arrive out of order. Main thread only, except for HandleMessage.
class PortalManager : public Hux::Zentro::SubSystem,
                      public Hux::Zentro::Updatable,
                      public Hux::Zentro::IProdderManagerSubProtocolHandler {
 public:
  using Message = Hux::Zentro::IProdderMessage;
  using Properties = Hux::Zentro::IProdderMessageProperties;
  template <class T>
  using RequestHandler = Hux::Action<const T*>;  // receives null if the reply can't be read
  template <class T>
  using MessageHandler = Hux::Action<const Properties&, const T&>;

  static constexpr std::string_view MessageRegister = "register";
  static constexpr std::string_view MessageWorldRequestSector = "sector-request";

  PortalManager();
  ~PortalManager() override;

  Hux::Action<> OnRegistered;  // called when the continent has been sent to the server, also after each reconnect

  void Register(const std::string& cid);  // takes effect as soon as there is a connection

  void SendMessage(std::string_view type, Json table);
  // Calls back with the response, which may never arrive.
  template <class T>
  void SendRequest(std::string_view type, const Json& table, const RequestHandler<T>& onComplete) {
    SendRequest(type, table,
                Receiver::Of<T>(onComplete, [](const void* handler, const Properties&, const void* record) {
                  const auto& complete = *static_cast<const RequestHandler<T>*>(handler);
                  if (complete) complete(static_cast<const T*>(record));
                }));
  }

  // Each message type has a single handler; a second one is rejected. The handler's object must outlive the
  // subscription.
  template <class T>
  void Subscribe(const std::string& msgType, const MessageHandler<T>& onMessage) {
    Subscribe(msgType,
              Receiver::Of<T>(onMessage, [](const void* handler, const Properties& message, const void* record) {
                if (record) (*static_cast<const MessageHandler<T>*>(handler))(message, *static_cast<const T*>(record));
              }));
  }
  template <class T>
  void Unsubscribe(const std::string& msgType, const MessageHandler<T>& onMessage) {
    Unsubscribe(msgType, [&](const Receiver& receiver) {
      return receiver.read == &Read<T> && *static_cast<const MessageHandler<T>*>(receiver.handler.get()) == onMessage;
    });
  }

  int Ping() const;                 // in milliseconds; 0 without a connection
  bool HasConnectionIssue() const;  // whether there is no connection although there should be one

  // ---- For the hub and the push socket
  void Initialize(const Hux::Zentro::Config& config) override;
  void Connect() override { SetState(Hux::Zentro::SubSystemState::Connecting); }
  void Disconnect(bool isLogout) override;
  void Dispose() override;
  void Update() override { received_.Dispatch(); }
  std::string SubProtocolName() const override { return "portal"; }
  // Throws if the message has neither a type nor a request id.
  void HandleMessage(std::shared_ptr<const Message> message) override;
  void OnProdderManagerConnected() override;
  void OnProdderManagerDisconnected() override {}

 private:
  using Record = std::shared_ptr<const void>;
  // Parses a message and passes the record to its handler.
  struct Receiver {
    using Call = void (*)(const void* handler, const Properties& message, const void* record);
    template <class T, class Handler>
    static Receiver Of(const Handler& handler, Call call) {
      return {&Read<T>, std::make_shared<Handler>(handler), call};
    }
    Record (*read)(const Message&) = nullptr;
    std::shared_ptr<const void> handler;
    Call call = nullptr;
  };
  struct Receivers;
  struct ParsingJob;
  struct ResponseParsingJob;
  struct MessageParsingJob;

  // Returns null for an empty message.
  template <class T>
  static Record Read(const Message& message) {
    if constexpr (std::same_as<T, Json>) {
      const Json table = ReadTable(message);
      return table.IsNull() ? nullptr : std::make_shared<const Json>(table);
    } else {
      constexpr bool isList = requires(T list) { list.resize(1); }
      &&!std::same_as<T, std::string>;
      if (IsListOfFrames(message, isList)) {
        if constexpr (isList) return ReadList<T>(message);
      }
      const Json data = ReadWhole(message);
      return data.IsNull() ? nullptr : std::make_shared<const T>(engine::ReadRecord<T>(data, kSource));
    }
  }
  // Items that can't be read stay null; the others are still delivered.
  template <class T>
  static Record ReadList(const Message& message) {
    using Item = typename T::value_type;
    const auto list = std::make_shared<T>(CountItems(message));
    ForEachItem(message, NameOf<Item>(), [&](int index, std::string_view text) {
      (*list)[index] = engine::ReadRecordText<Item>(text, kSource);
    });
    return list;
  }
  // Returns the item's class name without its namespace. A smart pointer has the name of the class that it points to.
  template <class Item>
  static std::string NameOf() {
    if constexpr (requires { typename Item::element_type; }) {
      return NameOf<typename Item::element_type>();
    } else {
      return std::string(engine::ShortTypeName<Item>());
    }
  }
  static bool IsListOfFrames(const Message& message, bool canBeList);
  static std::size_t CountItems(const Message& message);
  static void ForEachItem(const Message& message, const std::string& type,
                          const std::function<void(int index, std::string_view text)>& read);
  static Json ReadWhole(const Message& message);
  static Json ReadTable(const Message& message);
  static constexpr std::string_view kSource = "a message of the world server";

  void SendRequest(std::string_view type, Json table, Receiver receiver);
  void Subscribe(const std::string& msgType, Receiver receiver);
  void Unsubscribe(const std::string& msgType, const std::function<bool(const Receiver&)>& matches);
  void Queue(std::shared_ptr<ParsingJob> job);

  std::string registeredCID;
  std::shared_ptr<Receivers> receivers_;  // shared with the parsing jobs
  Hux::Deferred received_{16};            // jobs from the socket's thread
};
