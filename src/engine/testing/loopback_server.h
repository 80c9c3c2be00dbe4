#pragma once
#include <functional>
#include <future>
#include <string>
#include <string_view>
#include <thread>
#include <vector>

namespace engine::testing {

// A real HTTP server on the loopback interface, for one test or a developer's tool.
class LoopbackServer {
 public:
  // Gets a whole request as it came and gives the whole answer to send, for instance a Reply; nothing hangs up. Runs on
  // a thread of its own for each request.
  using Handler = std::function<std::string(const std::string& request)>;

  // Without a port it takes a free one.
  explicit LoopbackServer(Handler handler, int port = 0);
  ~LoopbackServer();
  LoopbackServer(const LoopbackServer&) = delete;
  LoopbackServer& operator=(const LoopbackServer&) = delete;

  // "http://127.0.0.1:40123" and the path.
  std::string Url(std::string_view path = "/") const;
  // "404 Not Found"; each header ends with \r\n.
  static std::string Reply(std::string_view status, std::string_view body, std::string_view headers = {});

 private:
  void Accept();
  void Serve(int connection);

  Handler handler_;
  int socket_;
  int port_ = 0;
  std::vector<std::future<void>> connections_;
  std::thread accepting_;
};

}  // namespace engine::testing
