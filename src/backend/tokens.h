#pragma once
#include <optional>
#include <string>

#include "backend/server.h"

namespace backend {

// A token says itself who got it and when, so that nobody has to remember it.
struct Token {
  std::string installId;
  base::DateTime given;

  std::string ToText() const { return installId + "." + std::to_string(given.UnixSeconds()); }
  static std::optional<Token> Parse(std::string_view text);
  // Why a server doesn't take this token; nothing if it does.
  static std::optional<Response> Refuse(const std::string& text, const Options& options);
};

// How the game's own servers refuse a request.
Response Refusal(int status, int code, const std::string& message);
inline Response Malformed(const std::string& problem) { return Refusal(400, 1001, problem); }

}  // namespace backend
