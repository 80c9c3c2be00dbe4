#include "engine/testing/loopback_server.h"

#include <arpa/inet.h>
#include <netinet/in.h>
#include <sys/socket.h>
#include <unistd.h>

#include <chrono>
#include <cstdint>
#include <cstdlib>
#include <stdexcept>

namespace engine::testing {

namespace {

// Headers and as much of a body as they announce.
bool IsWhole(const std::string& request) {
  const auto end = request.find("\r\n\r\n");
  if (end == request.npos) return false;
  const auto length = request.find("Content-Length: ");
  // Without the header, find gives npos, which isn't below end, so the size is 0. 16 is the length
  // of "Content-Length: ", which has to be spelt just so.
  const auto size = length < end ? std::strtoul(request.c_str() + length + 16, nullptr, 10) : 0;
  return request.size() >= end + 4 + size;
}

}  // namespace

LoopbackServer::LoopbackServer(Handler handler, int port)
    : handler_(std::move(handler)), socket_(socket(AF_INET, SOCK_STREAM | SOCK_CLOEXEC, 0)) {
  sockaddr_in address{};
  address.sin_family = AF_INET;
  address.sin_addr.s_addr = htonl(INADDR_LOOPBACK);
  address.sin_port = htons(std::uint16_t(port));
  const int yes = 1;  // the port of a server that was just killed can be taken over
  setsockopt(socket_, SOL_SOCKET, SO_REUSEADDR, &yes, sizeof yes);
  socklen_t size = sizeof address;
  auto* any = reinterpret_cast<sockaddr*>(&address);
  if (bind(socket_, any, size) != 0 || listen(socket_, 16) != 0 || getsockname(socket_, any, &size) != 0)
    throw std::runtime_error("the server can't open its port");
  // For port 0 the system has chosen one, and getsockname has just written it into address.
  port_ = ntohs(address.sin_port);
  accepting_ = std::thread([this] { Accept(); });
}

LoopbackServer::~LoopbackServer() {
  // Makes the blocked accept4 fail, which ends the loop. The join must come before the clear,
  // since that thread changes connections_ without a lock.
  shutdown(socket_, SHUT_RDWR);
  accepting_.join();
  connections_.clear();  // waits for them
  close(socket_);
}

std::string LoopbackServer::Url(std::string_view path) const {
  return "http://127.0.0.1:" + std::to_string(port_) + std::string(path);
}

std::string LoopbackServer::Reply(std::string_view status, std::string_view body, std::string_view headers) {
  return "HTTP/1.1 " + std::string(status) + "\r\nConnection: close\r\nContent-Length: " + std::to_string(body.size()) +
         "\r\n" + std::string(headers) + "\r\n" + std::string(body);
}

void LoopbackServer::Accept() {
  const auto isOver = [](const auto& connection) {
    return connection.wait_for(std::chrono::seconds(0)) == std::future_status::ready;
  };
  for (int connection = 0; (connection = accept4(socket_, nullptr, nullptr, SOCK_CLOEXEC)) >= 0;) {
    // Drops the finished tasks, so that the list doesn't grow with every request.
    std::erase_if(connections_, isOver);
    connections_.push_back(std::async(std::launch::async, [this, connection] { Serve(connection); }));
  }
}

void LoopbackServer::Serve(int connection) {
  std::string request;
  char part[4096];
  for (ssize_t count = 1; count > 0 && !IsWhole(request);) {
    count = recv(connection, part, sizeof part, 0);
    if (count > 0) request.append(part, std::size_t(count));
  }
  const std::string answer = IsWhole(request) ? handler_(request) : "";
  for (std::size_t sent = 0; sent < answer.size();) {
    // MSG_NOSIGNAL turns a client that has hung up into an error here; otherwise SIGPIPE could end
    // the whole process.
    const ssize_t count = send(connection, answer.data() + sent, answer.size() - sent, MSG_NOSIGNAL);
    if (count <= 0) break;
    sent += std::size_t(count);
  }
  close(connection);
}

}  // namespace engine::testing
