#pragma once
#include <string>

#include "backend/server.h"

// The server's requests and answers as they travel, for whoever has a socket.
namespace backend {

// Without a date of its own a request is of this moment.
Request ReadHttp(const std::string& text);
std::string WriteHttp(const Response& response);

// Takes as long as the answer needs; it is empty if there is none.
std::string AnswerHttp(Server& server, const std::string& request);

}  // namespace backend
