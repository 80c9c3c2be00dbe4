/*
 * Answers a request with the service registered under its verb and place, trying the exact host
 * first and then wildcards for ever wider domains. One mutex is held during the lookup and the
 * service's call, so a service may keep plain mutable state but must not call Answer itself.
 */
#include "backend/server.h"

#include "backend/services.h"

namespace backend {

Server::Server(backend::Options options) : options_(std::move(options)) { AddServices(*this); }

Response Server::Answer(const Request& request) {
  std::unique_lock lock(mutex_);
  const auto path = std::string_view(request.address).substr(0, request.address.find('?'));
  const auto* service = Find(request.verb, path);
  auto response = service ? (*service)(request) : Response{404};
  // A drawing runs without the lock, so it may take long or call Answer again.
  lock.unlock();
  if (response.draw) response.body = response.draw();
  return response;
}

void Server::RefuseTokensBefore(base::DateTime moment) {
  const std::lock_guard lock(mutex_);
  options_.tokensSince = moment;
}

const Server::Service* Server::Find(const std::string& verb, std::string_view place) const {
  const auto* service = FindAtOrAbove(verb + " " + std::string(place));
  // "a.b.invalid/x" is tried next as "*.b.invalid/x", then as "*.invalid/x"; dots in the path
  // don't count.
  for (auto point = place.find('.'); !service && point < place.find('/'); point = place.find('.', point + 1))
    service = FindAtOrAbove(verb + " *" + std::string(place.substr(point)));
  return service;
}

const Server::Service* Server::FindAtOrAbove(std::string_view place) const {
  auto found = services_.find(place);
  while (found == services_.end()) {
    // A place that already ends with "/" must lose it, or the search would stand still: "GET a/b/"
    // becomes "GET a/".
    place.remove_suffix(1);
    place = place.substr(0, place.rfind('/') + 1);
    if (place.empty()) return nullptr;
    found = services_.find(place);
  }
  return &found->second;
}

}  // namespace backend
