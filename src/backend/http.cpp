/*
 * Turns the text of an HTTP request into a Request, has the server answer it and writes the answer
 * as text again. The connection is closed after each answer.
 */
#include "backend/http.h"

#include <curl/curl.h>

#include <chrono>
#include <sstream>
#include <thread>

namespace backend {

Request ReadHttp(const std::string& text) {
  Request request;
  request.now = base::DateTime::SystemUtcNow();
  // Without an empty line everything counts as head, and the body stays empty.
  const auto end = text.find("\r\n\r\n");
  std::istringstream head(text.substr(0, end));
  std::string path, line;
  head >> request.verb >> path;
  std::getline(head, line);
  while (std::getline(head, line)) {
    const auto colon = line.find(": ");
    if (colon == line.npos) continue;
    // The last header has no '\r' left; the length is then huge, and substr stops at the end of
    // the line.
    const auto name = line.substr(0, colon), value = line.substr(colon + 2, line.find('\r') - colon - 2);
    // The server finds its handlers by host and path together, as in "velmor.invalid/api/v4/init".
    if (name == "Host") request.address = value + path;
    if (name == "Date") request.now = base::DateTime::FromUnixSeconds(curl_getdate(value.c_str(), nullptr));
    request.headers.emplace_back(name, value);
  }
  if (end != text.npos) request.body = text.substr(end + 4);
  return request;
}

std::string WriteHttp(const Response& response) {
  // The words after the number are for people.
  return "HTTP/1.1 " + std::to_string(response.status) + " \r\nConnection: close\r\nContent-Type: " + response.type +
         "\r\nContent-Length: " + std::to_string(response.body.size()) + "\r\n\r\n" + response.body;
}

std::string AnswerHttp(Server& server, const std::string& request) {
  const auto response = server.Answer(ReadHttp(request));
  // Blocks the calling thread for the whole delay.
  std::this_thread::sleep_for(std::chrono::duration<double>(response.seconds));
  return response.status ? WriteHttp(response) : "";
}

}  // namespace backend
