#pragma once

#include <openssl/types.h>

#include <cstddef>
#include <memory>
#include <mutex>
#include <string>

#include "engine/core/Bytes.h"

namespace standins {

// A connection to one client, plain or over TLS. Only one thread may read. Any thread may write or close, but only one
// at a time may write.
class Peer {
 public:
  struct Gone {};                  // thrown by Write when the client has left
  Peer(int socket, SSL_CTX* tls);  // owns the socket; without TLS if `tls` is null
  ~Peer();
  Peer(const Peer&) = delete;
  Peer& operator=(const Peer&) = delete;

  // Waits for data and appends it to `received`. Returns false if the client has left, or sends nothing for too long.
  bool Receive();
  std::string received;  // unprocessed data; readers remove what they have processed

  void Write(engine::BytesView bytes);
  bool WaitForEnd(int milliseconds) const;  // returns whether the connection ended within that time
  void Close();                             // also ends all waiting calls in other threads

 private:
  std::size_t Transfer(short event, auto plain, auto overTls);

  const int socket_;
  std::mutex mutex_;
  std::unique_ptr<SSL, void (*)(SSL*)> tls_;
};

}  // namespace standins
