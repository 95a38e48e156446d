#pragma once

#include <openssl/types.h>

#include <memory>
#include <mutex>
#include <string>

#include "engine/core/Bytes.h"

namespace standins {

// The client's end of one connection, plain or over TLS. One thread reads; any thread may write or close, whole
// messages one after the other.
class Peer {
 public:
  struct Gone {};                  // thrown by Write when the client has left
  Peer(int socket, SSL_CTX* tls);  // null: plain. It closes the socket in the end
  ~Peer();
  Peer(const Peer&) = delete;
  Peer& operator=(const Peer&) = delete;

  // Appends what comes next to `received`. False when the client has left, or says nothing for long.
  bool Receive();
  std::string received;  // and not yet taken off by those who read it

  void Write(engine::BytesView bytes);
  bool WaitForEnd(int milliseconds) const;  // whether the client left, or somebody closed, within that time
  void Close();                             // ends what waits, in all threads

 private:
  std::size_t Move(short event, auto plain, auto overTls);

  const int socket_;
  std::mutex mutex_;
  std::unique_ptr<SSL, void (*)(SSL*)> tls_;
};

}  // namespace standins
