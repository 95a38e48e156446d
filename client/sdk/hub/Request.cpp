/*
 * Builds the data and the URL of a backend call. Nested member lists become JSON tables, and the
 * final URL is put together again from the parsed one and the current query.
 */
#include "client/sdk/hub/Request.h"

#include "client/core/data/Dot.h"
#include "client/core/data/QueryString.h"

namespace Hux::Zentro {

engine::Json RequestData::Table(Members members) {
  engine::Json table = engine::Json::Table();
  for (const auto& [name, value] : members) table.Set(name, value.json);
  return table;
}

// Relies on the field order: _query reads _url, and _data reads _query.
Request::Request(std::string_view url, bool isPost)
    : _url(url), _isPost(isPost), _query(QueryString::Parse(_url.Query())), _data(isPost ? Json::Table() : _query) {}

void Request::AddData(const Json& table) {
  for (const auto& [key, value] : table.Members()) AddData(key, value);
}

std::string Request::urlPath() const { return _url.Scheme() + "://" + _url.HostAndPort() + _url.Path(); }

std::string Request::url() const { return urlPath() + "?" + QueryString::Stringify(Dot::Flatten(_query)); }

}  // namespace Hux::Zentro
